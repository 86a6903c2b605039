#include "receivables/Lockbox.h"

#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Money.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/StringGrid.h"
#include "platform/system/IniFile.h"
#include "receivables/LockboxFile.h"
#include "receivables/receivables.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QFileDialog>

namespace
{
class TfrmLockboxImport : public TBaseOKCancelForm
{
public:
    TfrmLockboxImport(LockboxFile::Layout layout, const QString &batch)
        : FLayout(layout), FFile(layout), FBatchID(batch)
    {
        SetScreenID(layout == LockboxFile::Harris ? "AR05" : "AR04");
    }

    void Design() override
    {
        SetCaption(FLayout == LockboxFile::Harris ? "Lockbox Import - Harris" : "Lockbox Import");
        resize(Scaled(1100, this), Scaled(640, this));
        mnuMain->Insert(2, "Refresh", 0, [this] { Read(); });
        const QString problem = FLayout == LockboxFile::Harris ? "Out of Proof" : "error";
        FSteps = {mnuMain->Insert(3, "Next " + problem, 0, [this] { Step(1); }),
                  mnuMain->Insert(4, "Previous " + problem, 0, [this] { Step(-1); })};
        for (TMenuItem *step : FSteps)
            step->SetEnabled(false); // until a file is read
        Page page(Content());
        page.Add(pdeFile, "Lockbox File")
            .Length(254)
            .Width(520)
            .Required()
            .Lookup([this] { ChooseFile(); })
            .OnExit([this] {
                if (!IsRead() && QFileInfo(pdeFile->GetEditText()).isFile())
                    Read();
            })
            .OnKeyDown([this](QKeyEvent &key) {
                if (IsEnter(key.key()))
                    ChooseFile();
            });
        page.Add(pdeDate, "Accounting Date").Required();
        page.Add(gridLockbox);
        page.Add(lblSummary);
        page.Add(lblStatus);
        lblStatus->setWordWrap(true);
        gridLockbox->SetColumns({"Status", "Line", "Batch", "Check Number", "Check Amount", "Account", "Document",
                                 "Amount", "Customer", "Billing Profile", "Checkbook", "Problems"});
        for (const char *figures : {"Line", "Check Amount", "Amount"})
            gridLockbox->Grid().SetColAlignment(gridLockbox->Metrics().IndexByName(figures), Qt::AlignRight);
        gridLockbox->OnClick = [this] { lblStatus->setText(gridLockbox->CellText("Problems")); };
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdeDate->SetDate(QDate::currentDate());
    }

protected:
    bool MayBeSaved() override
    {
        if (!IsRead()) {
            Read(); // what is in it should be seen first
            return false;
        }
        if (FFile.Checks().empty())
            return Refuse("Please choose a lockbox file", pdeFile);
        const int problems = FFile.ProblemCount();
        return problems == 0 || FLayout == LockboxFile::Harris ||
               Confirmed(Left() + "\n\nContinue processing without the error rows?", mbNo, TMsgType::Warning);
    }
    bool Save() override
    {
        FFile.Save(FBatchID, pdeDate->GetDate());
        return true;
    }

private:
    bool IsRead() const { return pdeFile->GetEditText() == FRead; }
    QString Left() const
    {
        return QString("%1 Document items will not be imported for payments.").arg(FFile.ProblemCount());
    }
    const char *FolderKey() const
    {
        return FLayout == LockboxFile::Harris ? "Lockbox Harris File Path" : "Lockbox File Path";
    }
    void ChooseFile()
    {
        TIniFile settings(WorkFile());
        const QString file = QFileDialog::getOpenFileName(this, Caption() + " - Select File",
                                                          settings.ReadString("Import", FolderKey(), PathDocuments()),
                                                          "Text Files (*.txt);;All Files (*)");
        if (file.isEmpty())
            return;
        settings.WriteString("Import", FolderKey(), QFileInfo(file).path());
        pdeFile->SetEditText(file);
        Read();
    }
    void Read()
    {
        if (pdeFile->GetEditText().isEmpty())
            return void(Refuse("Please choose a lockbox file", pdeFile));
        const WaitCursor wait;
        FRead = pdeFile->GetEditText();
        gridLockbox->Clear();
        try {
            FFile.Read(pdeFile->GetEditText(), [](const QString &question) {
                return ShowMessageBox({.Text = question, .Type = TMsgType::Error, .Buttons = mbOK | mbCancel}) == mrOk;
            });
        } catch (const ESQLError &) {
            throw;
        } catch (const Exception &error) {
            ShowMessageBox({.Text = QString("Error during import: \n\n") + error.what(), .Type = TMsgType::Error});
            FFile = LockboxFile(FLayout);
        }
        ShowChecks();
    }
    void ShowChecks()
    {
        for (const LockboxCheck &check : FFile.Checks()) {
            bool first = true;
            const std::vector<LockboxDocument> none{{.Line = check.Line}}; // it pays nothing that the bank names
            for (const LockboxDocument &document : check.Documents.empty() ? none : check.Documents) {
                const int row = gridLockbox->AddBlankRow();
                const auto cell = [&](const char *column, const QString &text) {
                    gridLockbox->SetCellText(column, text, row);
                };
                cell("Status", Status(check, document));
                cell("Line", QString::number(document.Line));
                cell("Document", document.Key);
                cell("Amount", JexFormatCurr(document.Amount));
                cell("Billing Profile", document.Profile.isEmpty() ? check.Profile : document.Profile);
                const QString own =
                    (first ? check.Problems.join(QString()) : QString()) + document.Problems.join(QString());
                cell("Problems", own.isEmpty() && FLayout == LockboxFile::Standard && check.HasProblems()
                                     ? "- One or more errors for MICR Check Number"
                                     : own);
                if (std::exchange(first, false)) {
                    cell("Batch", check.Batch);
                    cell("Check Number", check.Number);
                    cell("Check Amount", JexFormatCurr(check.Amount));
                    cell("Account", check.Account);
                    cell("Customer", check.Customer);
                    cell("Checkbook", check.Checkbook);
                }
            }
        }
        gridLockbox->SetUnedited(); // it is the file's
        gridLockbox->Grid().FitColumns(20);
        if (gridLockbox->GetRowCount() > 0)
            gridLockbox->SetRowWithNoEvent(1);
        lblSummary->setText(FFile.Summary());
        for (TMenuItem *step : FSteps)
            step->SetEnabled(FFile.ProblemCount() > 0);
        lblStatus->setText(FFile.ProblemCount() == 0          ? QString()
                           : FLayout == LockboxFile::Standard ? Left()
                                                              : "Some checks don't match the documents they refer to.");
    }
    // Left out; or of the bank's own layout: out of proof, or paid too much.
    QString Status(const LockboxCheck &check, const LockboxDocument &document) const
    {
        if (FLayout == LockboxFile::Standard)
            return check.HasProblems() ? "<>" : "";
        return !check.Problems.isEmpty() ? "P" : document.Problems.isEmpty() ? "" : "O";
    }
    void Step(int by)
    {
        gridLockbox->StepToRow(by, [this](int row) {
            return FLayout == LockboxFile::Harris ? gridLockbox->CellText("Status", row) == u"P" // not what is overpaid
                                                  : !gridLockbox->CellText("Problems", row).isEmpty();
        });
    }

    TJexxEdit *pdeFile = Own<TJexxEdit>("pdeFile");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDate");
    TJexGridSQL *gridLockbox = Own<TJexGridSQL>("gridLockbox");
    QLabel *lblSummary = Own<QLabel>("lblSummary"), *lblStatus = Own<QLabel>("lblStatus");
    LockboxFile::Layout FLayout;
    LockboxFile FFile;
    std::vector<TMenuItem *> FSteps; // from one problem to the next
    QString FBatchID, FRead;         // the name of the file that is shown
};

const ScreenEntered Entered{{.Loader = TLoader::LoadLockboxImport,
                             .ScreenID = "AR05",
                             .Open =
                                 [](const TOpenRequest &) {
                                     OpenModalInQueue<TfrmLockboxImport>([](auto &) {}, LockboxFile::Harris, QString());
                                 },
                             .Sample = {.Modal = true},
                             .Needs = {&TUser::IsBillingEdit}}};
} // namespace

void ImportLockbox(const QString &batch)
{
    OpenModalInQueue<TfrmLockboxImport>([](auto &) {}, LockboxFile::Standard, batch);
}
