#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "foundation/user/Security.h"
#include "ledger/batches/Batches.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>
#include <deque>

namespace
{
// The week's batches go to the ledger at once. Those that are finished are ticked.
class TfrmPostGLBatches : public TBaseOKCancelForm
{
public:
    TfrmPostGLBatches() { SetScreenID("GL13"); }
    void Design() override
    {
        SetCaption("Approve and Post Batches");
        resize(Scaled(900, this), Scaled(460, this));
        mnuMain->SaveMenu()->SetCaption("Post");
        mnuMain->Insert(2, "Select All", 0, [this] { TickAll(true); });
        mnuMain->Insert(3, "Unselect All", 0, [this] { TickAll(false); });
        Page page(Content());
        page.New<QLabel>("lblWhat", "The selected batches are approved and posted to the general ledger.");
        page.Add(gridBatches);
        gridBatches->SetJexSQLProcedure("GRID_GL_POST_BATCHES");
        gridBatches->AfterCheckboxEvent = [this](bool, int, int) { ShowCount(); };
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        gridBatches->RefreshSQL();
        ShowCount();
        SetControlFocus(gridBatches);
    }

protected:
    bool Save() override
    {
        const WaitCursor wait;
        FCloseAgain.clear();
        const QString approved = TGLConfiguration::GetBatchStatusForPosting();
        std::deque<RecordLock> locks;
        for (int row = 1; row <= gridBatches->GetRowCount(); ++row) {
            if (gridBatches->CellText("Select", row) != u"1")
                continue;
            const QString key = gridBatches->CellText("Batch ID", row);
            if (const QString problem = gridBatches->CellText("Problem", row); !problem.isEmpty()) {
                gridBatches->SetRow(row);
                return Refuse(QString("Batch %1 can't be posted. %2").arg(key, problem), gridBatches);
            }
            locks.emplace_back(*db1, "GL_BATCH", key);
            if (const QString status = GLBatchStatus(key.toInt()); status != approved) {
                if (!MayChange("GL12", "You don't have permission to approve batches."))
                    return false;
                db1->ExecuteCommand(
                    Sql("UPDATE GL_PENDING_BATCH SET Status = ? WHERE batch_id = ?", approved, key.toInt()));
                SetClearGLBatchApprovedBy(status, approved, key.toInt());
            }
            if (const QString day = PostGLBatch(key.toInt()); !day.isEmpty())
                FCloseAgain = day;
        }
        return true;
    }
    void Saved() override { TellToCloseAgain(FCloseAgain); }

private:
    void TickAll(bool tick)
    {
        for (int row = 1; row <= gridBatches->GetRowCount(); ++row)
            gridBatches->SetCellText("Select", tick && gridBatches->CellText("Problem", row).isEmpty() ? "1" : "0",
                                     row);
        ShowCount();
    }
    void ShowCount()
    {
        const int count = gridBatches->GetRowCount() > 0 ? gridBatches->ColumnCheckCount("Select") : 0;
        StatusBar1->SetText(QString(" %1  %2 selected").arg(count).arg(count == 1 ? "batch" : "batches"));
        mnuMain->SaveMenu()->SetEnabled(HereIAm1->MaySave() && count > 0);
    }
    TJexGridSQL *gridBatches = Own<TJexGridSQL>("gridBatches");
    QString FCloseAgain;
};
} // namespace

void PostGLBatches()
{
    OpenModalInQueue<TfrmPostGLBatches>([](auto &) {});
}
