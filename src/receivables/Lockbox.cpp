#include "receivables/Lockbox.h"

#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "receivables/LockboxFile.h"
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
        HereIAm1->SetScreenID(layout == LockboxFile::Harris ? "AR05" : "AR04");
    }

    void Design() override
    {
        SetCaption(FLayout == LockboxFile::Harris ? "Lockbox Import - Harris" : "Lockbox Import");
        resize(Scaled(1100, this), Scaled(640, this));
        mnuMain->Insert(2, "Refresh", 0, [this] { Read(); });
        mnuMain->Insert(3, "Next Error", 0, [this] { Step(1); });
        mnuMain->Insert(4, "Previous Error", 0, [this] { Step(-1); });
        Page page(Content());
        page.Add(pdeFile, "Lockbox File").Length(254).Width(520).Required().Lookup([this] { ChooseFile(); });
        page.Add(pdeDate, "Accounting Date").Required();
        page.Add(gridLockbox);
        page.Add(lblSummary);
        page.Add(lblStatus);
        lblStatus->setWordWrap(true);
        gridLockbox->SetColumns({"Line", "Batch", "Check Number", "Check Amount", "Account", "Document", "Amount",
                                 "Billing Profile", "Checkbook", "Problems"});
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
        if (FFile.Checks().empty())
            return Refuse("Please choose a lockbox file", pdeFile);
        const int problems = FFile.ProblemCount();
        return problems == 0 || FLayout == LockboxFile::Harris ||
               ShowMessageBox(
                   {.Text = QString("%1 checks will not be imported for payments.\n\nContinue processing without "
                                    "the error rows?")
                                .arg(problems),
                    .Type = TMsgType::Warning,
                    .Buttons = mbYes | mbNo,
                    .Default = mbNo}) == mrYes;
    }
    bool Save() override
    {
        FFile.Save(FBatchID, pdeDate->GetDate());
        return true;
    }

private:
    const char *FolderKey() const
    {
        return FLayout == LockboxFile::Harris ? "Lockbox Harris File Path" : "Lockbox File Path";
    }
    void ChooseFile()
    {
        TIniFile settings(GetReadWritePathUser() + "/WORK.ini");
        const QString file =
            QFileDialog::getOpenFileName(this, Caption() + " - Select File", settings.ReadString("Import", FolderKey()),
                                         "Text Files (*.txt);;All Files (*)");
        if (file.isEmpty())
            return;
        settings.WriteString("Import", FolderKey(), QFileInfo(file).path());
        pdeFile->SetEditText(file);
        Read();
    }
    void Read()
    {
        const WaitCursor wait;
        gridLockbox->Clear();
        try {
            FFile.Read(pdeFile->GetEditText());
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
            for (const LockboxDocument &document : check.Documents) {
                const int row = gridLockbox->AddBlankRow();
                const auto cell = [&](const char *column, const QString &text) {
                    gridLockbox->SetCellText(column, text, row);
                };
                cell("Line", QString::number(document.Line));
                cell("Document", document.Key);
                cell("Amount", document.Amount.ToString());
                cell("Billing Profile", document.Profile.isEmpty() ? check.Profile : document.Profile);
                cell("Problems",
                     (first ? check.Problems.join(QString()) : QString()) + document.Problems.join(QString()));
                if (std::exchange(first, false)) {
                    cell("Batch", check.Batch);
                    cell("Check Number", check.Number);
                    cell("Check Amount", check.Amount.ToString());
                    cell("Account", check.Account);
                    cell("Checkbook", check.Checkbook);
                }
            }
        }
        gridLockbox->AutoFitColumns();
        lblSummary->setText(FFile.Summary());
        const int problems = FFile.ProblemCount();
        lblStatus->setText(problems ? QString("%1 checks have problems.").arg(problems) : QString());
    }
    void Step(int by)
    {
        for (int row = gridLockbox->GetRow() + by; row > 0 && row <= gridLockbox->GetRowCount(); row += by)
            if (!gridLockbox->CellText("Problems", row).isEmpty())
                return gridLockbox->SetRow(row);
    }

    TJexxEdit *pdeFile = Own<TJexxEdit>("pdeFile");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDate");
    TJexGridSQL *gridLockbox = Own<TJexGridSQL>("gridLockbox");
    QLabel *lblSummary = Own<QLabel>("lblSummary"), *lblStatus = Own<QLabel>("lblStatus");
    LockboxFile::Layout FLayout;
    LockboxFile FFile;
    QString FBatchID;
};

const ScreenEntered Entered{{.Loader = TLoader::LoadLockboxImport,
                             .ScreenID = "AR05",
                             .Open =
                                 [](const TOpenRequest &) {
                                     OpenModalInQueue<TfrmLockboxImport>([](auto &) {}, LockboxFile::Harris, QString());
                                 },
                             .Sample = {.Modal = true}}};
} // namespace

void ImportLockbox(const QString &batch)
{
    OpenModalInQueue<TfrmLockboxImport>([](auto &) {}, LockboxFile::Standard, batch);
}
