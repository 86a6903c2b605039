#include "controls/fields/JexCheckbox.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
// One status is the one that posting asks for: it stays.
class TfrmGLBatchStatuses : public TSetupForm
{
public:
    TfrmGLBatchStatuses()
        : TSetupForm("GL80", QString(GLConfigurationTitle) + "Batch Status", "GRID_GL_BATCH_STATUS", "Code")
    {
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 380;
        resize(Scaled(880, this), Scaled(420, this));
        Page page(place, "GL_BATCH_STATUS");
        page.New<QLabel>("lblApproved", "Batch Status Code for Posting = " + FApproved)
            .Hint("See system key JexSysConfig\\" + QString(APPROVED_BATCH_STATUS_KEY));
        page.Add(pdeCode, "Code").Length(3).NotSaved();
        page.New<TJexxEdit>("pdeDescription", "Description", "Description").Length(50).Required();
        page.Add(pdckDefault, "Default", "IsDefault");
        FParts.push_back({.Table = "GL_BATCH_STATUS", .Fields = place, .Key = [this] {
                              return TTableRecord{{"Code", FKey}};
                          }});
    }
    TJexxEdit *KeyField() const override { return pdeCode; }
    void Loaded() override { pdeCode->LoadValue(FKey); }
    void ShowMode() override { FDelete->SetEnabled(FDelete->Enabled() && FKey != FApproved); }
    void SaveRelated(int) override
    {
        if (pdckDefault->GetChecked())
            db1->ExecuteCommand(Sql("UPDATE GL_BATCH_STATUS SET IsDefault = 0 WHERE Code <> ?", FKey));
    }
    void Saved(int) override { TellWhenTooFew(); }
    QString DeleteQuestion() const override { return "Delete batch status '" + FKey + "' ?"; }
    void DeleteRecord() override { db1->ExecuteDeleteCommand(Sql("DELETE FROM GL_BATCH_STATUS WHERE Code = ?", FKey)); }
    void Deleted() override { TellWhenTooFew(); }

private:
    void TellWhenTooFew() const
    {
        if (viewGridSQL->GetRowCount() < 2)
            ShowMessageBox({.Text =
                                "At least two batch statuses are required for\nthe general ledger batch approval "
                                "process.\n\nThis is because only unapproved batches may be\nedited and only approved "
                                "batches may be posted.\n\nPlease enter at least two batch statuses.",
                            .Type = TMsgType::Warning});
    }
    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode");
    TJexCheckbox *pdckDefault = Own<TJexCheckbox>("pdckDefault");
    const QString FApproved = GLConfiguration.GetBatchStatusForPosting();
};
} // namespace

void SetUpBatchStatuses()
{
    OpenModalInQueue<TfrmGLBatchStatuses>([](auto &) {});
}
