// Open orders as a small web site: a page for each, and lists of them by place and by job title.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/system/OpenUrl.h"
#include "platform/system/SaveFile.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFile>
#include <QFileDialog>
#include <QHash>
#include <QLocale>
#include <QRegularExpression>

namespace
{
// ---- Texts with fields like $$City$$

using TValues = QHash<QString, QString>; // by the field's name in lower case

// Safe in a page of any encoding, whatever was typed into the order.
QString Html(const QString &text)
{
    QString safe;
    for (const char32_t letter : text.toHtmlEscaped().toStdU32String())
        safe += letter < 128 ? QString(QChar(char16_t(letter))) : QString("&#%1;").arg(uint(letter));
    return safe.replace("\r\n", "\n").replace('\n', "<br>\n");
}

// One pass: what an order says is never taken for a field. Names that aren't known stay.
QString Filled(const QString &text, const TValues &values)
{
    static const QRegularExpression field("\\$\\$(\\w+)\\$\\$");
    QString filled;
    qsizetype end = 0;
    for (auto match = field.globalMatch(text); match.hasNext();) {
        const auto found = match.next();
        const auto value = values.constFind(found.captured(1).toLower());
        if (value == values.constEnd())
            continue;
        filled += text.mid(end, found.capturedStart() - end) + Html(*value);
        end = found.capturedEnd();
    }
    return filled + text.mid(end);
}

// ---- The pages

constexpr char RepeatRow[] = "$$RepeatRow$$";
constexpr char OrderPage[] =
    "<!DOCTYPE html>\n<html><head><title>$$BestJobTitle$$</title></head><body>\n<h1>$$BestJobTitle$$</h1>\n"
    "<p>$$OrderType$$ position in $$Location$$, $$PostalCode$$</p>\n<p>$$JobDescription$$</p>\n"
    "<p>$$AdditionalWebPosting$$</p>\n<p>$$Schedule$$</p>\n"
    "<p>Order $$OrderKey$$. Apply to <a href=\"mailto:$$ReplyEmail$$\">$$ReplyEmail$$</a></p>\n</body></html>\n";

// A list of orders: what stands before, for and behind them.
struct TIndex {
    QString Header, Row, Trailer;
};

// The agency's own page, else a plain table whose cells come in this order.
TIndex IndexOf(const QString &page, const QStringList &headings)
{
    const qsizetype first = page.indexOf(RepeatRow, 0, Qt::CaseInsensitive),
                    second = first < 0 ? -1 : page.indexOf(RepeatRow, first + 1, Qt::CaseInsensitive),
                    length = qsizetype(strlen(RepeatRow));
    if (second > 0)
        return {page.left(first), page.mid(first + length, second - first - length), page.mid(second + length)};
    const QHash<QString, QString> cells{{"State", "$$StateCode$$"},
                                        {"Postal Code", "$$PostalCode$$"},
                                        {"City", "$$City$$"},
                                        {"Job Title", "<a href=\"orders/om$$OrderKey$$.htm\">$$BestJobTitle$$</a>"}};
    TIndex index{
        "<!DOCTYPE html>\n<html><head><title>$$OrderType$$ Orders</title></head><body>\n<table border=\"0\" width=\"100%\">\n<tr>",
        "<tr>", "</table>\n</body></html>\n"};
    for (const QString &heading : headings) {
        index.Header += "<th align=\"left\">" + heading + "</th>";
        index.Row += "<td>" + cells[heading] + "</td>";
    }
    index.Header += "</tr>\n";
    index.Row += "</tr>\n";
    return index;
}

constexpr const char *OrderFields[] = {"OrderKey",
                                       "CustomerName",
                                       "DivisionName",
                                       "StateCode",
                                       "City",
                                       "PostalCode",
                                       "Location",
                                       "ProfitCenter",
                                       "StartDate",
                                       "Schedule",
                                       "EndEstimateDate",
                                       "EndEstimateComment",
                                       "BillingCode",
                                       "BillingCodeDescription",
                                       "ClientJobTitle",
                                       "BestJobTitle",
                                       "EssentialFunctions",
                                       "ReplyEmail",
                                       "OrderStatus",
                                       "",
                                       "OrderPayRate",
                                       "OrderLowerSalary",
                                       "OrderUpperSalary",
                                       "CareerOrderAdditional",
                                       "OrderScheduleHours",
                                       "PositionTitle"};
constexpr int TypeColumn = 19, FirstAmount = 20, LastAmount = 23, HoursColumn = 24, IncompleteColumn = 26;

constexpr const char *SitePages[] = {"index.htm", "index.html", "default.htm"};

class TOrderSite
{
public:
    TOrderSite(const QString &folder, const QString &siteTemplate, const QString &geoTemplate,
               const QString &titleTemplate, const QString &tempTemplate, const QString &careerTemplate)
        : FFolder(folder), FSite(Read(siteTemplate)), FTemp(Read(tempTemplate)), FCareer(Read(careerTemplate)),
          FByPlace(IndexOf(Read(geoTemplate), {"State", "Postal Code", "City", "Job Title"})),
          FByTitle(IndexOf(Read(titleTemplate), {"Job Title", "State", "Postal Code", "City"}))
    {
        FStandard = {{"authorizedname", db1->ConfigSysReadString(Setting::AuthorizedName)},
                     {"publishdate", QLocale::c().toString(QDate::currentDate(), "MMMM d, yyyy")}};
    }

    QStringList Published() const;       // of an earlier site, in this folder
    bool Write();                        // true when orders were left out
    int Count() const { return FCount; } // of the orders that were written

private:
    static QString Read(const QString &fileName); // the bytes as they are
    void WritePage(const QString &name, const QString &page) const;
    TValues ValuesOf(const QStringList &order) const;
    void WriteIndexes(const QList<QStringList> &orders, const TIndex &index, const char *name);

    const QDir FFolder;
    QString FSite, FTemp, FCareer;
    TIndex FByPlace, FByTitle;
    TValues FStandard;
    QHash<QString, std::pair<QString, QString>> FDescriptions;
    int FCount = 0;
};

QString TOrderSite::Read(const QString &fileName)
{
    if (fileName.isEmpty())
        return {};
    QFile file(fileName);
    if (!file.open(QFile::ReadOnly))
        throw Exception("Error Loading: " + fileName + "\nWeb Publishing Aborted");
    return QString::fromLatin1(file.readAll());
}

void TOrderSite::WritePage(const QString &name, const QString &page) const
{
    try {
        SaveFile(FFolder.filePath(name), page.toLatin1());
    } catch (const Exception &error) {
        throw Exception("Error Writing: " + FFolder.filePath(name) + "\nWeb Publishing Aborted\n\n" + error.Message());
    }
}

QStringList TOrderSite::Published() const
{
    QStringList names;
    for (const char *name : {"CareerIndexCity.htm", "TempIndexCity.htm", "CareerIndexJob.htm", "TempIndexJob.htm"})
        names << name;
    if (!FSite.isEmpty())
        for (const char *name : SitePages)
            names << name;
    names.removeIf([this](const QString &name) { return !FFolder.exists(name); });
    static const QRegularExpression page("^om\\w+\\.htm$");
    for (const QString &name : QDir(FFolder.filePath("orders")).entryList({"om*.htm"}, QDir::Files))
        if (page.match(name).hasMatch())
            names << "orders/" + name;
    return names;
}

TValues TOrderSite::ValuesOf(const QStringList &order) const
{
    TValues values = FStandard;
    for (int column = 0; column < int(std::size(OrderFields)); ++column)
        values[QString(OrderFields[column]).toLower()] =
            column >= FirstAmount && column <= LastAmount && !order[column].isEmpty()
                ? '$' + CurrencyFormat(order[column], {})
                : order[column].trimmed();
    values["orderschedulehours"] = QString::number(order[HoursColumn].toDouble()); // 40, not 40.00
    values["ordertype"] = order[TypeColumn] == u"C" ? "Career" : "Temporary";
    const auto [description, posting] = FDescriptions.value(order[0]);
    values["jobdescription"] = description;
    values["additionalwebposting"] = posting;
    return values;
}

void TOrderSite::WriteIndexes(const QList<QStringList> &orders, const TIndex &index, const char *name)
{
    for (const bool isCareer : {true, false}) {
        TValues standard = FStandard;
        standard["ordertype"] = isCareer ? "Career" : "Temporary";
        QString page = Filled(index.Header, standard);
        for (const QStringList &order : orders)
            if ((order[TypeColumn] == u"C") == isCareer)
                page += Filled(index.Row, ValuesOf(order));
        WritePage((isCareer ? "Career" : "Temp") + QString(name), page + Filled(index.Trailer, standard));
    }
}

bool TOrderSite::Write()
{
    if (!FFolder.mkpath("orders"))
        throw Exception("Error Writing: " + FFolder.filePath("orders") + "\nWeb Publishing Aborted");
    for (const QString &name : Published())
        QFile::remove(FFolder.filePath(name));

    const QList<QStringList> byPlace = db1->GetRows("EXECUTE Jex_OM_WEBTEMP 'GEO'");
    for (const TNamedRow &row :
         db1->Rows("SELECT Order_ID, Job_Description, WebPublishDescription FROM OrderMaster WHERE WebIsPublished = 1"))
        FDescriptions[row.Text("Order_ID")] = {row.Text("Job_Description"), row.Text("WebPublishDescription")};
    QStringList keys;
    for (const QStringList &order : byPlace) {
        const QString &page = order[TypeColumn] == u"C" ? FCareer : FTemp;
        WritePage("orders/om" + order[0] + ".htm", Filled(page.isEmpty() ? QString(OrderPage) : page, ValuesOf(order)));
        keys << order[0];
    }
    FCount = int(keys.size());
    WriteIndexes(byPlace, FByPlace, "IndexCity.htm");
    WriteIndexes(db1->GetRows("EXECUTE Jex_OM_WEBTEMP 'JOB'"), FByTitle, "IndexJob.htm");
    if (!FSite.isEmpty())
        for (const char *name : SitePages)
            WritePage(name, Filled(FSite, FStandard));
    const QString logo = GetReadOnlyPathApplication() + "WWWlogo.gif";
    if (QFile::exists(logo)) {
        QFile::remove(FFolder.filePath("WWWlogo.gif"));
        if (!QFile::copy(logo, FFolder.filePath("WWWlogo.gif")))
            throw Exception("Error Copying: " + logo + " to " + FFolder.path());
    }
    if (!keys.isEmpty())
        db1->ExecuteCommand("UPDATE OrderMaster SET WebPublishDate = GETDATE() WHERE Order_ID IN (" +
                            BuildSQLInList(keys) + ")");
    return !byPlace.isEmpty() && byPlace[0][IncompleteColumn] == u"1";
}

// ---- The screen

class TfrmOrderPublish : public TBaseOKCancelForm
{
public:
    TfrmOrderPublish()
    {
        SetScreenID("WP01");
        SetTitle("Publish Orders to the Web");
        CheckForChanges();
        mnuMain->SaveMenu()->SetHint("Create the web pages of all orders to be published");
        resize(Scaled(660, this), Scaled(400, this));
    }
    void Design() override;
    void FormShow() override;
    bool ChangesMade() override;

protected:
    bool Finish() override;
    int AskToSave() override;

private:
    struct TOption {
        TJexxEdit *Field;
        QString TWorkstation::*Stored;
        const char *Caption;
    };
    const std::array<TOption, 6> FSettings{
        {{Own<TJexxEdit>("pdeFolder"), &TWorkstation::OrderOutputDir, "Publishing Work Directory"},
         {Own<TJexxEdit>("pdeSite"), &TWorkstation::OrderSiteTemplate, "Master Site"},
         {Own<TJexxEdit>("pdeGeoIndex"), &TWorkstation::OrderGeoIndexTemplate, "Geographic Index"},
         {Own<TJexxEdit>("pdeTitleIndex"), &TWorkstation::OrderTitleIndexTemplate, "Job Title Index"},
         {Own<TJexxEdit>("pdeTemp"), &TWorkstation::OrderTempTemplate, "Temp Order"},
         {Own<TJexxEdit>("pdeCareer"), &TWorkstation::OrderCareerTemplate, "Career Order"}}};
    TJexxEdit *Folder() const { return FSettings[0].Field; }
    QString Entered(int setting) const { return FSettings[std::size_t(setting)].Field->GetEditText().trimmed(); }
    static QString Stored(const TOption &setting);
    void StoreSettings();
    void ChooseTemplate(const TOption &setting);
    void CheckTemplate(const TOption &setting);
    TJexCheckbox *pdckOpen = Own<TJexCheckbox>("pdckOpenFolder");
};

void TfrmOrderPublish::Design()
{
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    Page &orders = left.Group(" Orders "), &rules = right.Group(" Rules ");
    const auto count = [](const char *type) {
        return db1
            ->ExecuteCommand(Sql("SELECT COUNT(*) FROM OrderMaster WHERE WebIsPublished = 1 AND OrderType = ?", type))
            .toInt();
    };
    const auto line = [&](const QString &text) { orders.Add(new QLabel, text); };
    const int career = count("C"), temp = count("T");
    const auto possible = [](int number, const char *kind) {
        return number == 0 ? QString("(No %1s to Publish)").arg(kind)
                           : QString("%1 Possible %2%3 to Publish").arg(number).arg(kind, number == 1 ? "" : "s");
    };
    line(possible(career, "Career Order"));
    line(possible(temp, "Temp Order"));
    line(career + temp == 0 ? QString("(No Orders to Publish)")
                            : QString("(%1 Total Possible Orders to Publish)").arg(career + temp));
    for (const auto &[text, setting] :
         {std::pair("Publish Active Temporary Orders: ", Setting::PublishTemporaryActive),
          std::pair("Publish Unfilled Temporary Orders: ", Setting::PublishTemporaryUnfilled),
          std::pair("Publish Inquiry Temporary Orders: ", Setting::PublishTemporaryInquiry),
          std::pair("Publish Open Career Orders: ", Setting::PublishCareerOpen)})
        rules.Add(new QLabel, text + db1->ConfigSysReadString(setting));

    Page &files = page.Group(" Files ");
    files.Add(Folder(), FSettings[0].Caption).Wide().Required().NotSaved().Lookup([this] {
        QString folder = Folder()->GetEditText();
        if (BrowseForPath(folder))
            Folder()->SetEditText(folder);
    });
    for (std::size_t i = 1; i < FSettings.size(); ++i) {
        const TOption &setting = FSettings[i];
        files.Add(setting.Field, setting.Caption)
            .Wide()
            .NotSaved()
            .Hint(setting.Caption)
            .Lookup([this, &setting] { ChooseTemplate(setting); })
            .OnExit([this, &setting] { CheckTemplate(setting); });
    }
    page.Add(pdckOpen, "Open the folder when finished").CaptionRight().NotSaved();
}

QString TfrmOrderPublish::Stored(const TOption &setting)
{
    const QString &value = WorkStation.*setting.Stored;
    return value == u"NONE" ? QString() : value;
}

void TfrmOrderPublish::FormShow()
{
    TBaseOKCancelForm::FormShow();
    for (const TOption &setting : FSettings)
        setting.Field->SetEditText(Stored(setting));
    pdckOpen->SetChecked(true);
}

void TfrmOrderPublish::ChooseTemplate(const TOption &setting)
{
    QFileDialog dialog(this, setting.Caption);
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setNameFilter("HTML Document (*.htm *.html)");
    PrepStandardOpenDlg(dialog, GetScreenID() + "_A");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, GetScreenID() + "_A");
    setting.Field->SetEditText(dialog.selectedFiles().value(0));
}

void TfrmOrderPublish::CheckTemplate(const TOption &setting)
{
    const QString file = setting.Field->GetEditText().trimmed();
    if (file.isEmpty() || QFileInfo(file).isFile())
        return;
    ShowMessageBox(
        {.Text = QString("The %1 template file was not found at this location.\nPlease correct this before proceeding.")
                     .arg(setting.Caption),
         .Type = TMsgType::Warning});
    setting.Field->SetFocus();
}

bool TfrmOrderPublish::ChangesMade()
{
    if (!CommitEdit())
        return true; // what was typed last
    return std::ranges::any_of(
        FSettings, [](const TOption &setting) { return setting.Field->GetEditText().trimmed() != Stored(setting); });
}

void TfrmOrderPublish::StoreSettings()
{
    for (const TOption &setting : FSettings) {
        const QString text = setting.Field->GetEditText().trimmed();
        WorkStation.*setting.Stored = text.isEmpty() ? "NONE" : text;
    }
    SaveInternalConfigurationIntoLocalINIs();
}

bool TfrmOrderPublish::Finish()
{
    TOrderSite site(Entered(0), Entered(1), Entered(2), Entered(3), Entered(4), Entered(5));
    if (const QStringList old = site.Published();
        !old.isEmpty() && !Confirmed("You are about to replace the pages that were published in\n\n" + Entered(0) +
                                         "\n\n" + Listed(old) + "\n\nAre you sure that you want to do this?",
                                     mbNo))
        return false;
    if (site.Write())
        ShowMessageBox(
            {.Text =
                 "Some orders have been removed from the Web Publishing list.\n\nThese orders are missing either Purchase Order or Invoice Field \ninformation that the billing profiles for these orders require."});
    StoreSettings();
    ShowMessageBox(
        {.Text =
             site.Count() > 0
                 ? "The selected orders have been created in the specified \nPublishing Work Directory\n"
                 : "There were no orders to publish, so the lists in the \nPublishing Work Directory are now empty.\n\n"
                   "Please check whether the estimated end of the orders is over, and whether they have the \npurchase "
                   "order and invoice fields that their billing profiles require."});
    if (pdckOpen->GetChecked())
        ShowFolder(Entered(0));
    return true;
}

// Of the settings alone: nothing is published by closing.
int TfrmOrderPublish::AskToSave()
{
    const int answer = Message5185(Caption());
    if (answer == mrYes)
        StoreSettings();
    return answer == mrCancel ? mrCancel : mrNo;
}

const ScreenEntered Entered{
    {.Loader = TLoader::PublishOrders,
     .ScreenID = "WP01",
     .Open = [](const TOpenRequest &) { OpenInQueue<TfrmOrderPublish>([](auto &) { return true; }, [](auto &) {}); },
     .Needs = {&TUser::IsWebPublisher}}};
} // namespace
