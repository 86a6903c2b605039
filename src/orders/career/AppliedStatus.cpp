// How far an employee's application on the web for an order has come.
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "orders/orders.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
class TfrmEmployeeOrderApplyStatus : public TBaseOKCancelForm
{
public:
    TfrmEmployeeOrderApplyStatus(const QString &orderId, const QString &employeeId)
        : FOrderID(orderId), FEmployeeID(employeeId)
    {
        SetScreenID("OM01");
        SetTitle("Change Status " + GetEmployeeFullName(employeeId));
    }

    void Design() override
    {
        resize(Scaled(600, this), Scaled(140, this));
        Page page(Content(), "portal_jobs_applied");
        page.Add(pdcbStatus, "Status", "Review_Status").Codes("CodeEmployeeAppliedStatus");
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        GetFields(JexPanelFieldNames(this, "portal_jobs_applied",
                                     Sql("Order_ID = ? AND Employee_ID = ?", FOrderID, FEmployeeID), true),
                  {}, this);
        FStatus = pdcbStatus->GetCDCode();
    }

protected:
    // Who has been looked at no longer waits for approval.
    bool Save() override
    {
        const QString status = pdcbStatus->GetCDCode();
        if (status == FStatus)
            return true;
        db1->ExecuteCommand(Sql("UPDATE portal_jobs_applied "
                                "SET Review_Status = ?, ApprovalPending = CASE WHEN ? IS NULL THEN ApprovalPending "
                                "END, ApprovalPendingType = CASE WHEN ? IS NULL THEN ApprovalPendingType END "
                                "WHERE Order_ID = ? AND Employee_ID = ?",
                                OrNull(status), OrNull(status), OrNull(status), FOrderID, FEmployeeID));
        return true;
    }

    void Saved() override
    {
        RefreshVelmora();
        UpdateOrderInformation(FOrderID);
    }

private:
    const QString FOrderID, FEmployeeID;
    QString FStatus; // as it is stored
    TJexCombo *pdcbStatus = Own<TJexCombo>("pdcbStatus");
};

// The key is the order, the context the employee.
const ScreenEntered Entered{
    {.Loader = TLoader::LoadEmployeeOrderApplyChangeStatusForm,
     .ScreenID = "OM01",
     .Open =
         [](const TOpenRequest &request) {
             if (g_wq.NewWindow() >= 0)
                 MakeDialog<TfrmEmployeeOrderApplyStatus>(request.Key, request.Context)->ShowModal();
         },
     .Of = KeyOf("OM"),
     .Level = stReadWriteChange}};
} // namespace
