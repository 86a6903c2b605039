#include "matching/export/CandidateExport.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/TextLib.h"
#include "matching/matching.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/RichEdit.h"
#include "platform/system/SysInfoFiles.h"
#include "screens/bases/BForm.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QLabel>
#include <QListWidget>
#include <QTemporaryFile>

std::function<bool(const MatchingHooks::TCallService &)> MatchingHooks::CallService;

namespace
{
constexpr char Custom[] = "000", InstaStaff[] = "I01", CallEmAll[] = "C05";
constexpr int LongestDescription = 128, RowsInOneStatement = 300;

struct TExportFormat {
    QString Text, Code;
    int MaxLength;
    QString Description, Extension;
    bool IsForCalls() const { return Code == QLatin1String(InstaStaff) || Code == QLatin1String(CallEmAll); }
};

// A file can't be called so; empty when it can.
QString ProblemOf(const QString &description, int maximum)
{
    if (description.isEmpty())
        return "Please enter a description.";
    QString problem;
    if (std::ranges::any_of(description, [](QChar c) { return QString("\"*/:<>?\\|").contains(c); }))
        problem =
            "The description contains one or more invalid characters.  Invalid characters are \" * / : < > ? \\ and |.";
    if (description.size() > maximum)
        problem += QString("  The length of the description must be less than or equal to %1.").arg(maximum);
    return problem.trimmed();
}

// Step by step: the format, whom to call, the file.
class TExportForm : public TBForm
{
public:
    TExportForm(const QString &orderId, const QString &match, QList<TExportCandidate> candidates)
        : FOrderID(orderId), FMatch(match), FCandidates(std::move(candidates))
    {
        SetScreenID("SY05");
        SetCaption("Export");
        resize(Scaled(560, this), Scaled(460, this));
    }
    void Design() override;
    void FormShow() override;
    void ShowSteps(const QString &exportId); // what comes after a list was sent

private:
    void ShowPage(TTabSheet *page);
    void Next();
    void FormatChosen();
    bool Answered(const TExportCandidate &candidate) const;
    void MakeFile();
    QString Record() const;
    void Send(const QString &exportId, const QString &file);
    void TakeBack(const QString &exportId);
    void Finish(const QString &text);
    const TExportFormat &Format() const { return FFormats[std::max(0, FList->currentRow())]; }
    bool IsSent() const { return Format().Code == QLatin1String(CallEmAll) && MatchingHooks::CallService; }

    const QString FOrderID, FMatch;
    const QList<TExportCandidate> FCandidates;
    QList<TExportFormat> FFormats;
    TPageControl *FPages = Own<TPageControl>("pcExport");
    TTabSheet *tsFormat = Own<TTabSheet>("tsFormat", FPages, "Format"),
              *tsResponses = Own<TTabSheet>("tsResponses", FPages, "Responses"),
              *tsDescription = Own<TTabSheet>("tsDescription", FPages, "Description"),
              *tsFinished = Own<TTabSheet>("tsFinished", FPages, "Finished");
    QListWidget *FList = Own<QListWidget>("lbFormats");
    QLabel *lblOptions = Own<QLabel>("lblOptions"), *lblEnter = Own<QLabel>("lblEnter"),
           *lblFormat = Own<QLabel>("lblFormat"), *lblProblem = Own<QLabel>("lblProblem"),
           *lblFinished = Own<QLabel>("lblFinished");
    std::array<TJexCheckbox *, 4> FResponses;
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeFolder = Own<TJexxEdit>("pdeFolder");
    TJexButton *ButtonPrint = Own<TJexButton>("ButtonPrint"), *ButtonNext = Own<TJexButton>("ButtonNext"),
               *ButtonCancel = Own<TJexButton>("ButtonCancel");
};

constexpr const char *Responses[] = {"Accepted", "Considering", "Declined", "Other"};

void TExportForm::Design()
{
    Page screen(this);
    screen.Add(FPages);
    FPages->SetTabsVisible(false);
    Page format(tsFormat), responses(tsResponses), description(tsDescription), finished(tsFinished);
    format.Add(new QLabel, "Format");
    format.Add(FList);
    format.Group(" Description ").Add(lblFormat);
    lblFormat->setWordWrap(true);
    lblFormat->setMinimumHeight(Scaled(60, this));
    On(FList, &QListWidget::currentRowChanged, [this] { FormatChosen(); });
    On(FList, &QListWidget::itemDoubleClicked, [this] { Next(); });
    responses.Add(lblOptions);
    responses.Add(new QLabel, "Include candidates whose last response to this order was:");
    for (std::size_t i = 0; i < FResponses.size(); ++i) {
        FResponses[i] = Own<TJexCheckbox>((QByteArray("ckb") + Responses[i]).constData());
        responses.Add(FResponses[i], Responses[i]).CaptionRight();
        FResponses[i]->SetStateWithNoEvent(i % 2 == 1);
    }
    responses.Add(new QLabel, "Candidates who haven't responded yet are always included.");
    description.Add(lblEnter);
    description.Add(pdeDescription, "Description").Width(360);
    description.Add(pdeFolder, "Output Folder").Width(360).Lookup([this] {
        QString folder = pdeFolder->GetEditText();
        if (BrowseForPath(folder))
            pdeFolder->SetEditText(folder);
    });
    pdeDescription->A_OnChange = [this] { SetVisible(lblProblem, false); };
    description.Add(lblProblem);
    lblProblem->setWordWrap(true);
    lblProblem->setStyleSheet("color: #c0392b");
    finished.Add(lblFinished);
    lblFinished->setWordWrap(true);
    lblFinished->setTextInteractionFlags(Qt::TextBrowserInteraction);
    Page &buttons = screen.Buttons();
    buttons.Add(ButtonPrint, "&Print").Hint("Print this information").OnClick([this] {
        TRichEdit steps;
        steps.setHtml(lblFinished->text());
        steps.Print("Call-Em-All");
    });
    SetVisible(ButtonPrint, false);
    buttons.Add(ButtonNext, "&Next").OnClick([this] { Next(); });
    buttons.Add(ButtonCancel, "Cancel").OnClick([this] { Close(); });
    ButtonNext->setDefault(true);

    for (const TNamedRow &row : db1->Rows("EXECUTE GRID_EXPORT_DEFINITION")) {
        FFormats.append({row.Text("Format"), row.Text("Code"),
                         row.Number("Length") > 0 ? int(row.Number("Length")) : LongestDescription,
                         row.Text("Description"), row.Text("Extension")});
        FList->addItem(row.Text("Format"));
    }
}

void TExportForm::FormShow()
{
    TBForm::FormShow();
    if (FCandidates.isEmpty() || FFormats.isEmpty())
        return;
    const auto last = std::ranges::find(FFormats, WorkStation.ExportFormat, &TExportFormat::Code);
    FList->setCurrentRow(last == FFormats.end() ? 0 : int(last - FFormats.begin()));
    pdeDescription->SetEditText((FMatch.isEmpty() ? "" : "Quillon [" + FMatch + "] ") + db1->FUserName);
    pdeFolder->SetEditText(WorkStation.ExportFolder.isEmpty() ? TSysInfoFiles::PathDesktop()
                                                              : WorkStation.ExportFolder);
    ShowPage(tsFormat);
}

void TExportForm::ShowPage(TTabSheet *page)
{
    FPages->SetActivePage(page);
    const bool isLast = page == tsFinished;
    SetVisible(ButtonNext, !isLast);
    ButtonCancel->setText(isLast ? "Close" : "Cancel");
    if (page == tsDescription) {
        SetVisible(lblProblem, false);
        SetVisible(pdeFolder, !IsSent());
        lblEnter->setText(IsSent() ? "<b>Enter Description</b>" : "<b>Enter Description and Output Folder</b>");
    }
    SetControlFocus(page == tsFormat        ? static_cast<QWidget *>(FList)
                    : page == tsDescription ? static_cast<QWidget *>(pdeDescription)
                    : isLast                ? static_cast<QWidget *>(ButtonCancel)
                                            : ButtonNext);
}

void TExportForm::FormatChosen()
{
    lblFormat->setText(Format().Description);
    lblOptions->setText("<b>" + Format().Text.toHtmlEscaped() + " Options</b>");
}

void TExportForm::Next()
{
    const TTabSheet *page = FPages->ActivePage();
    if (page == tsFormat && Format().Code == QLatin1String(Custom))
        return Finish(
            "<b>Professional Services - Additional Export Formats</b><br><br>Custom export formats can be created for your agency. Please contact product support.");
    if (page == tsFormat && Format().IsForCalls() && !FOrderID.isEmpty())
        return ShowPage(tsResponses);
    if (page != tsDescription)
        return ShowPage(tsDescription);
    const QString problem = ProblemOf(pdeDescription->GetEditText(), Format().MaxLength);
    lblProblem->setText(problem);
    SetVisible(lblProblem, !problem.isEmpty());
    if (problem.isEmpty())
        MakeFile();
    else
        SetControlFocus(pdeDescription);
}

// ---- The file

bool TExportForm::Answered(const TExportCandidate &candidate) const
{
    if (!Format().IsForCalls() || FOrderID.isEmpty())
        return true;
    for (std::size_t i = 0; i < FResponses.size(); ++i)
        if (candidate.Response.startsWith(QLatin1String(Responses[i]), Qt::CaseInsensitive))
            return FResponses[i]->GetChecked();
    return true;
}

// The database remembers who was on the list, and with which number: the results of the calls name it.
QString TExportForm::Record() const
{
    Transaction transaction(*db1);
    const QString id =
        db1->ExecuteCommand(Sql("EXECUTE EXPORT_CREATE ?, ?, ?", Format().Code, pdeDescription->GetEditText(), FMatch));
    QStringList rows;
    for (const TExportCandidate &candidate : FCandidates)
        if (Answered(candidate))
            rows << Sql("(?, ?)", id.toInt(), candidate.EmployeeID);
    for (int first = 0; first < rows.size(); first += RowsInOneStatement)
        db1->ExecuteCommand("INSERT INTO EXPORT_LIST_MEMBERSHIP (export_id, employee_id) VALUES " +
                            rows.mid(first, RowsInOneStatement).join(", "));
    db1->ExecuteCommand(Sql("UPDATE M SET Phone = R.Phone FROM EXPORT_LIST_MEMBERSHIP M "
                            "JOIN ExportRows R ON R.MemberKey = M.MemberKey WHERE M.export_id = ?",
                            id.toInt()));
    transaction.Commit();
    return id;
}

void TExportForm::MakeFile()
{
    const WaitCursor wait;
    WorkStation.ExportFormat = Format().Code;
    QTemporaryFile sent(GetReadWritePathUser() + "CEA_XXXXXX.txt");
    QString file;
    if (IsSent()) {
        if (!sent.open())
            throw Exception("The list could not be written: " + sent.errorString());
        sent.close();
        file = sent.fileName();
    } else {
        WorkStation.ExportFolder = pdeFolder->GetEditText();
        file = QDir(WorkStation.ExportFolder).filePath(pdeDescription->GetEditText() + '.' + Format().Extension);
        if (!TSysInfoFiles::MayReplace(file))
            return;
    }
    SaveInternalConfigurationIntoLocalINIs();
    const QString id = Record();
    // EXPORT_FORMAT_A01, EXPORT_FORMAT_C05, EXPORT_FORMAT_I01: the agency may have more.
    if (!db1->ExecuteToFile(Sql("EXECUTE ? ?", SqlName("EXPORT_FORMAT_" + Format().Code), id.toInt()), file)) {
        TakeBack(id);
        QFile::remove(file);
        return Finish(
            "<b>Nothing was exported.</b><br><br>Everyone has given another response or has no phone number.");
    }
    if (IsSent())
        Send(id, file);
    else
        Finish("<b>Export Completed</b><br><br>" + file.toHtmlEscaped());
}

// Nobody got the list: the match doesn't tell of it.
void TExportForm::TakeBack(const QString &exportId)
{
    db1->ExecuteCommand(Sql("UPDATE EXPORT_LIST SET QuillonKey = NULL WHERE export_id = ?", exportId.toInt()));
}

void TExportForm::Send(const QString &exportId, const QString &file)
{
    if (MatchingHooks::CallService({.Service = CallEmAll,
                                    .Match = FMatch,
                                    .ExportID = exportId,
                                    .File = file,
                                    .Description = pdeDescription->GetEditText()}))
        return ShowSteps(exportId);
    TakeBack(exportId);
    Finish("<b>The list could not be sent.</b>");
}

void TExportForm::ShowSteps(const QString &exportId)
{
    Finish(db1->ExecuteCommand(Sql("EXECUTE CALLEMALL_UPLOAD_RESULT ?", exportId.toInt())));
    SetVisible(ButtonPrint, true);
}

void TExportForm::Finish(const QString &text)
{
    lblFinished->setText(text);
    ShowPage(tsFinished);
}
} // namespace

void ExportCandidates(const QString &orderId, const QString &match, const QList<TExportCandidate> &candidates)
{
    if (candidates.isEmpty())
        ShowMessageBox({.Text = "The candidate grid is empty. Please add an employee."});
    else if (g_wq.NewWindow() >= 0)
        MakeDialog<TExportForm>(orderId, match, candidates)->ShowModal();
}

void ShowCallEmAll(const QString &exportId, const QString &match)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto form = MakeDialog<TExportForm>(QString(), match, QList<TExportCandidate>());
    form->ShowSteps(exportId);
    form->ShowModal();
}
