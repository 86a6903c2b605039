#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SaveFile.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/dialogs/AskFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFileInfo>

namespace
{
QString PositivePayPath; // where the last file went

// Tells the bank which checks were written, so that it pays no others.
class TfrmBrevanePositivePay : public TBaseOKCancelForm
{
public:
    TfrmBrevanePositivePay() { SetScreenID("EX14"); }

    void Design() override
    {
        SetCaption("Brevane - Positive Pay");
        resize(Scaled(820, this), Scaled(480, this));
        mnuMain->Insert(2, "Refresh", 0, [this] { Refresh(); });
        mnuMain->Insert(3, "Select All", 0, [this] { TickAll(true); });
        mnuMain->Insert(4, "Unselect All", 0, [this] { TickAll(false); });
        Page page(Content());
        page.Add(pdcbCheckbook, "Checkbook").Codes("GL_CHECKBOOK").NoClear().Required().Width(280).OnClick([this] {
            Refresh();
        });
        page.Add(pdckPrevious, "Include Previous Pay Batches").OnClick([this] { Refresh(); });
        page.Add(gridBatches);
        gridBatches->SetJexSQLProcedure("GRID_POSITIVE_PAY");
        gridBatches->AfterCheckboxEvent = [this](bool, int, int) { EnableSave(); };
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        OfferCheckbooks(*pdcbCheckbook, "GL_CHECKBOOK", "PR");
        if (pdcbCheckbook->GetCDCode().isEmpty())
            pdcbCheckbook->SetItemIndex(0);
        Refresh();
        SetControlFocus(gridBatches);
    }

protected:
    bool Finish() override;

private:
    void TickAll(bool tick)
    {
        gridBatches->SetCheckbox(tick, "Select");
        EnableSave();
    }
    void EnableSave()
    {
        mnuMain->SaveMenu()->SetEnabled(gridBatches->GetRowCount() > 0 && gridBatches->ColumnCheckCount("Select") > 0);
    }
    void Refresh()
    {
        gridBatches->SetJexSQLParameters(Sql("?, ?", pdcbCheckbook->GetCDCode(), pdckPrevious->GetChecked()));
        gridBatches->RefreshSQL();
        EnableSave();
    }

    TJexCombo *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook");
    TJexCheckbox *pdckPrevious = Own<TJexCheckbox>("pdckIncludePrevious");
    TJexGridSQL *gridBatches = Own<TJexGridSQL>("gridBatches");
};

bool TfrmBrevanePositivePay::Finish()
{
    QStringList batches;
    for (int row = 1; row <= gridBatches->GetRowCount(); ++row)
        if (gridBatches->CellText("Select", row) == u"1")
            batches << gridBatches->CellText("Batch ID", row);
    if (batches.isEmpty())
        return Refuse(
            "No checks were selected for output.\n\nClick on an appropriate box to generate a positive pay file for that set of checks");
    const QString fileName =
        AskExportFile(this, Caption(), "Text files (*.txt)",
                      QDir(PositivePayPath.isEmpty() ? PathDocuments() : PositivePayPath).filePath("positive pay.txt"));
    if (fileName.isEmpty())
        return false;
    PositivePayPath = QFileInfo(fileName).path();
    {
        const WaitCursor wait;
        Transaction transaction(*db1); // the batches count as reported once the file is there
        QByteArray file;
        for (const char *section : {"HEADER", "DATA", "FOOTER"})
            for (const QString &line : db1->GetOneColumn(
                     Sql("EXECUTE GL_POSITIVE_PAY ?, ?, ?", batches.join(", "), pdcbCheckbook->GetCDCode(), section), 2,
                     true))
                file += PlainLetters(line) + "\r\n";
        SaveFile(fileName, file);
        transaction.Commit();
    }
    ShowMessageBox({.Text = "Positive Pay file created."});
    Refresh();
    return false;
}

const ScreenEntered Entered{
    {.Loader = TLoader::LoadPositivePay,
     .ScreenID = "EX14",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmBrevanePositivePay>([](auto &) {}); },
     .Sample = {.Modal = true},
     .Needs = SeesBooks}};
} // namespace
