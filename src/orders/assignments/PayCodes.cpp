#include "orders/assignments/PayCodes.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"
#include "screens/register/ScreenRegister.h"

#include <QLabel>

int NumberOfDefaultPayCodes()
{
    return db1
        ->ExecuteCommand("SELECT COUNT(*) FROM CodePayBill "
                         "WHERE IsShowOnOMAndOA = 1 "
                         "AND Code NOT IN (SELECT ValueString FROM JexSysConfig "
                         "WHERE ValueString IS NOT NULL AND ConfigKey IN ('TimeCardManager\\PayCode\\RegularCode', "
                         "'TimeCardManager\\PayCode\\OvertimeCode', 'TimeCardManager\\PayCode\\DoubletimeCode'))")
        .toInt();
}

QString PayCodeCount(const QString &assignmentId, const QString &orderId, bool enabled)
{
    const auto count = [](const QString &statement) { return db1->ExecuteCommand(statement).toInt(); };
    int codes = count(Sql("SELECT COUNT(*) FROM OrderAssignmentPayCodes "
                          "WHERE ASSIGNMENT_ID = ? "
                          "AND ISNULL(RatePay, 0) + ISNULL(RateBill, 0) + ISNULL(VendorPay, 0) > 0",
                          assignmentId));
    if (codes == 0)
        codes = count(Sql("SELECT COUNT(*) FROM OrderMasterPayCodes "
                          "WHERE ORDER_ID = ? AND ISNULL(RatePay, 0) + ISNULL(RateBill, 0) > 0",
                          orderId));
    return QString("%1 Other Non-Zero Pay %2")
        .arg(enabled && codes > 0 ? QString::number(codes) : "No", enabled && codes == 1 ? "Code" : "Codes");
}

TPayCodeButton::TPayCodeButton(TForm &screen, bool ofVendor)
    : FOfVendor(ofVendor), FButton(screen.Own<TJexButton>(ofVendor ? "pbVendorPayCodes" : "pbPayCodes")),
      FCount(screen.Own<QLabel>(ofVendor ? "lblVendorPayCodes" : "lblPayCodes"))
{
}

void TPayCodeButton::Design(Page &group)
{
    if (!FOfVendor)
        group.Add(new QLabel, "Additional Pay Bill Codes:");
    group.Add(FButton, "Other Pay Codes").Hint("Assign Default Rates to Pay Codes").OnClick([this] {
        OpenScreen(TLoader::LoadOrderDefaultPayCodeRateForm,
                   {.Key = FOrderID, .Context = FAssignmentID, .More = {FOfVendor ? "VENDOR" : ""}});
    });
    group.Add(FCount);
}

void TPayCodeButton::Show(const QString &orderId, const QString &assignmentId, bool allowed)
{
    FOrderID = orderId;
    FAssignmentID = assignmentId;
    const bool enabled = allowed && !orderId.isEmpty() && MayOpen(TLoader::LoadOrderDefaultPayCodeRateForm) &&
                         NumberOfDefaultPayCodes() > 0;
    SetEnabled(FButton, enabled);
    FCount->setText(PayCodeCount(assignmentId, orderId, !FOfVendor || enabled));
}
