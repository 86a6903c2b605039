#include "controls/layout/Page.h"
#include "foundation/database/Settings.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/setup/CodeList.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
// One status is the one that posting asks for: it stays.
class TfrmGLBatchStatuses : public TGLCodeList
{
public:
    TfrmGLBatchStatuses() : TGLCodeList("GL_BATCH_STATUS", "Batch Status", "GRID_GL_BATCH_STATUS") {}

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 380;
        resize(Scaled(880, this), Scaled(420, this));
        Page page(place, "GL_BATCH_STATUS");
        page.New<QLabel>("lblApproved", "Batch Status Code for Posting = " + FApproved)
            .Hint("See system key JexSysConfig\\" + QString(Setting::GLBatchApproved));
        DesignCode(page, place);
    }
    void ShowMode() override
    {
        TGLCodeList::ShowMode();
        if (!FKey.isEmpty() && FKey == FApproved) {
            FDelete->SetEnabled(false);
            SetEnabled(pdeCode, false);
        }
    }
    void Saved(int) override { TellWhenTooFew(); }
    QString DeleteQuestion() const override { return "Delete batch status '" + FKey + "' ?"; }
    void Deleted() override { TellWhenTooFew(); }

private:
    void TellWhenTooFew() const
    {
        if (viewGridSQL->GetRowCount() < 2)
            ShowMessageBox(
                {.Text =
                     "At least two batch statuses are required for\nthe general ledger batch approval process.\n\nThis is because only unapproved batches may be\nedited and only approved batches may be posted.\n\nPlease enter at least two batch statuses.",
                 .Type = TMsgType::Warning});
    }
    const QString FApproved = TGLConfiguration::GetBatchStatusForPosting();
};
} // namespace

void SetUpBatchStatuses()
{
    OpenModalInQueue<TfrmGLBatchStatuses>([](auto &) {});
}
