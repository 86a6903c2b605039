#include "orders/assignments/PrognosExport.h"

#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"

namespace
{
class TPrognosExportFrom : public TBaseOKCancelForm
{
public:
    explicit TPrognosExportFrom(const QString &assignmentId) : FAssignmentID(assignmentId)
    {
        SetScreenID("SY05");
        SetTitle("Export to Prognos");
        resize(Scaled(520, this), Scaled(140, this));
    }

    void Design() override
    {
        Page page(Content());
        page.Add(FCompany, "Prognos Company").NoClear().Width(300).OnClick([this] { OfferSave(); });
        const WaitCursor wait;
        QStringList companies;
        for (const QStringList &row : db1->GetRows("EXECUTE PROGNOS_COMPANY_LIST")) {
            FCodes << row[0].trimmed();
            companies << QString("%1 (%2)").arg(row[1].trimmed(), row[2].trimmed());
        }
        FCompany->SetItems(companies);
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        OfferSave();
    }

protected:
    bool MayBeSaved() override
    {
        return FCompany->GetItemIndex() >= 0 ||
               Refuse("You must select a Prognos company prior to exporting.", FCompany);
    }
    bool Save() override
    {
        db1->ExecuteCommand(Sql("EXECUTE PROGNOS_EXPORT ?, ?", FAssignmentID, FCodes[FCompany->GetItemIndex()]));
        return true;
    }
    void Saved() override { ShowMessageBox({.Text = "The file has been transferred to Prognos"}); }

private:
    void OfferSave() { mnuMain->SaveMenu()->SetEnabled(FCompany->GetItemIndex() >= 0); }
    TJexCombo *FCompany = Own<TJexCombo>("cbCompany");
    const QString FAssignmentID;
    QStringList FCodes;
};
} // namespace

void ExportToPrognos(const QString &assignmentId)
{
    MakeDialog<TPrognosExportFrom>(assignmentId)->ShowModal();
}
