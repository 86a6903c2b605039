// The Print command of the record screens: the choices, the pages, and where they go.
#include "controls/fields/JexCheckbox.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/PrintPreview.h"
#include "reports/dossier/Run.h"
#include "reports/dossier/VBFormat.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Dossier.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QFile>
#include <QLabel>
#include <QPrinterInfo>
#include <QPushButton>
#include <QVBoxLayout>

// ---- Messages

DossierMessage GetMessage(int number)
{
    QFile file(GetReadOnlyPathApplication() + "error.dat");
    if (!file.open(QIODevice::ReadOnly))
        return {QString("Unable to open ERROR.DAT file while reporting error %1.").arg(number), 'F'};
    const QString mark = u'~' + VBStrStr(number).trimmed() + u'~';
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n'))
        if (const int at = VBInStr(1, line, mark))
            if (const QString found = line.mid(at - 1 + mark.size()).trimmed(); found.size() > 1)
                return {found.mid(1), found[0]};
    return {};
}

void Message_NED(int number)
{
    struct Kind {
        const char *Word;
        TMsgType Type;
    };
    static const QMap<QChar, Kind> kinds = {{'I', {"Informational", TMsgType::Information}},
                                            {'W', {"Warning", TMsgType::Warning}},
                                            {'F', {"Critical", TMsgType::Error}},
                                            {'Q', {"Query", TMsgType::Confirmation}}};
    const DossierMessage message = GetMessage(number);
    const Kind kind = kinds.value(message.Type, {"Unknown", TMsgType::Error});
    const QString text = (message.Text.isEmpty() ? "Unable to locate message - ERROR.DAT missing?" : message.Text) +
                         QString("\n\n%1 message %2").arg(kind.Word).arg(number);
    LogCmd("Printfrm: " + text);
    ShowMessageBox({.Text = text, .Caption = gKorvelMessage, .Type = kind.Type});
}

namespace
{
// What takes long can be cancelled. What doesn't shows no window.
class TfrmMessage : public TForm
{
public:
    explicit TfrmMessage(bool preview)
    {
        SetCaption("Printing");
        Label1->setText(preview ? "Generating Preview..." : "Printing to " + UsualPrinter().printerName());
        Command1->setText("&Minimize");
        setWindowModality(Qt::ApplicationModal);
        pbCancel->setText("&Cancel");
        auto *layout = new QVBoxLayout(this);
        layout->setContentsMargins(24, 20, 24, 16);
        layout->setSpacing(16);
        layout->addWidget(Label1);
        auto *buttons = new QHBoxLayout;
        layout->addLayout(buttons);
        buttons->addStretch();
        buttons->addWidget(Command1);
        buttons->addWidget(pbCancel);
        SetCancelButton(pbCancel);
        SetActiveControl(pbCancel);
        connect(Command1, &QPushButton::clicked, this, &QWidget::showMinimized);
        connect(pbCancel, &QPushButton::clicked, this, [this] { FCanceled = true; });
        FSince.start();
    }
    bool Canceled()
    {
        constexpr int patience = 700, often = 50; // milliseconds
        if (!Showing() && FSince.elapsed() > patience)
            Show();
        if (Showing() && FSince.elapsed() - FServed > often) {
            FServed = FSince.elapsed();
            QApplication::processEvents();
        }
        return FCanceled;
    }
    void FormClose(TCloseAction &) override { FCanceled = true; }

private:
    QLabel *Label1 = Own<QLabel>("Label1");
    QPushButton *Command1 = Own<QPushButton>("Command1"), *pbCancel = Own<QPushButton>("pbCancel");
    QElapsedTimer FSince;
    qint64 FServed = 0;
    bool FCanceled = false;
};

// What is to be in a dossier. Kinds without choices only ask whether to look at it first.
class TfrmGenDossier : public TBaseOKCancelForm
{
public:
    TfrmGenDossier(const DossierKind &kind, const DossierHooks::Request &request)
        : FKind(kind), FKey(request.FormKey.section(u'*', 0, 0))
    {
        if (*kind.Dialog)
            setObjectName(kind.Dialog);
        const qsizetype evaluations = request.Evaluations.size();
        SetCaption(*kind.Caption      ? QString(kind.Caption)
                   : FKey != "X"      ? QString("Print %1 Dossier: %2").arg(kind.Name, FKey)
                   : evaluations > 1  ? "Print Tamsin List"
                   : evaluations == 1 ? "Print Tamsin for: " + request.Evaluations[0].left(8)
                                      : QString("Print List"));
        mnuMain->SaveMenu()->SetCaption("Print");
    }

    void Design() override
    {
        resize(Scaled(460, this), Scaled(150 + 27 * int(FKind.Choices.size()), this));
        Page page(Content());
        if (!FKind.Choices.empty()) {
            Page &details = page.Group(" Details ");
            for (const DossierKind::Choice &choice : FKind.Choices) {
                const QString count = *choice.Count ? db1->ExecuteCommand(Sql(choice.Count, FKey)) : QString();
                const QString name = "cb" + QString(choice.Caption).remove(u' ');
                auto box = details
                               .New<TJexCheckbox>(
                                   name, choice.Caption +
                                             (*choice.Count ? " (" + (count.isEmpty() ? "0" : count) + ")" : QString()))
                               .CaptionRight();
                const bool isOffered = (!*choice.Count || count.toInt() > 0) && MayPrint(choice);
                box->SetLChecked(choice.Ticked && isOffered);
                if (!isOffered)
                    box.Disabled();
                FBoxes.push_back(box);
            }
        }
        page.Add(cbPreview, "Preview").CaptionRight();
        SetActiveControl(cbPreview);
    }

    QSet<QString> Chosen() const
    {
        QSet<QString> chosen;
        for (size_t i = 0; i < FBoxes.size(); ++i)
            if (FBoxes[i]->GetChecked())
                chosen << FKind.Choices[i].Caption;
        return chosen;
    }
    bool Preview() const { return cbPreview->GetChecked(); }

private:
    const DossierKind &FKind;
    const QString FKey;
    std::vector<TJexCheckbox *> FBoxes;
    TJexCheckbox *cbPreview = Own<TJexCheckbox>("cbPreview");
};

// An evaluation counts as printed when all of its pages have reached the printer.
void StampEvaluations(const QList<std::pair<QString, int>> &forms, bool merit, int first, int last)
{
    int begin = 1;
    for (const auto &[assignment, end] : forms) {
        if (begin >= first && end <= last)
            db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET ? = ? WHERE Assignment_ID = ?",
                                    SqlName(merit ? "Tamsin_Merit_Printed" : "Tamsin_Satisfaction_Printed"),
                                    QDate::currentDate(), assignment));
        begin = end + 1;
    }
    TellOpenScreens(merit ? "PM02" : "PS02", {}); // the list that they were chosen from
}

void Print(const DossierHooks::Request &request)
{
    struct RunOver { // the next evaluations may come
        ~RunOver() { GlobalTamsinList.clear(); }
    } over;
    const DossierKind *kind = FindDossier(request.FormName);
    const QString key = request.FormKey.section(u'*', 0, 0).trimmed();
    if (!kind || key.isEmpty())
        return Message_NED(kind ? 5102 : 5105);
    if (!AskToOpen(kind->Of, {.Key = request.Evaluations.isEmpty() ? key : request.Evaluations.join(',')}))
        return;
    if (kind->Missing && !db1->DoesTableRowExist(kind->Table, Sql("? = ?", SqlName(kind->Key), key)))
        return Message_NED(kind->Missing);
    const auto choices = MakeDialog<TfrmGenDossier>(*kind, request);
    if (choices->ShowModal() != mrOk)
        return;

    const auto progress = MakeDialog<TfrmMessage>(choices->Preview());
    DossierRun run(*db1);
    {
        const WaitCursor wait;
        run.Key = key;
        run.SecondKey = request.FormKey.section(u'*', 1).trimmed();
        run.Chosen = choices->Chosen();
        run.Evaluations = request.Evaluations;
        run.UserName = User.Name.isEmpty() ? User.ID : User.Name;
        run.Canceled = [&progress] { return progress->Canceled(); };
        run.Title = kind->Title;
        if (!kind->TitlesItself) {
            run.PrintTitle();
            run.PositionAtTopOfPrintableArea();
        }
        kind->Print(run);
        if (!kind->TitlesItself)
            run.PrintFooter();
        progress->Hide();
    }
    if (!run.Document.Count() || (run.Aborted() && !choices->Preview()))
        return;
    TPrintJob job{.Title = *kind->Preview ? kind->Preview + key : choices->Caption(),
                  .Document = std::make_shared<const Pages>(std::move(run.Document)),
                  .Modal = QApplication::activeModalWidget() != nullptr,
                  .IsPart = run.Aborted()};
    if (!run.Forms.isEmpty())
        job.Done = [forms = run.Forms, merit = request.FormName == "frmPrepareMeritEvaluation"](int first, int last) {
            StampEvaluations(forms, merit, first, last);
        };
    if (choices->Preview())
        ShowPrintPreview(job);
    else
        PrintNow(job, false);
}

// The key is the record's, the context the name of its screen or of the evaluation.
const ScreenEntered Entered[] = {
    {{.Loader = TLoader::PrintDossier,
      .ScreenID = ForEverybody, // each asks for the screen that it is printed of
      .Open = [](const TOpenRequest &request) { PrintDossier(request.Context, request.Key); },
      .Needs = {&TUser::IsPrintDossier},
      .IsCommand = true}},
    {{.Loader = TLoader::PrintSingleTamsin,
      .ScreenID = "PM02",
      .Open =
          [](const TOpenRequest &request) {
              PrintSingleTamsin(request.Context == "MERIT" ? tmMerit : tmSatisfaction, request.Key);
          },
      .Needs = {&TUser::IsPrintDossier},
      .Of = KeyOf("OA")}}};
const bool Hooked = (DossierHooks::PrintDossier = Print, true);
} // namespace
