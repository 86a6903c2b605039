#include "history/MergeFields.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/CodePage.h"
#include "support/AgencyTest.h"

#include <QRegularExpression>

class MergeFields : public AgencyTest
{
protected:
    static QString Filled(QString text, TJexContext context, const QString &key, const QString &employee = {})
    {
        FMissing = FillMergeFields(text, context, key, employee);
        return text;
    }
    static inline bool FMissing = false;
};

TEST_F(MergeFields, AreFilledFromTheRecordAndWhatBelongsToIt)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Phone = '5035550100' WHERE Employee_ID = '00000004'");
    db1->ExecuteCommand("UPDATE OrderAssignment SET RateRGPay = 18.5, PurchaseOrder = NULL "
                        "WHERE Assignment_ID = '00000006'");
    EXPECT_EQ(Filled("Dear $$$EmployeeFirstName$$$ $$$EMPLOYEELASTNAME$$$, $$$EmployeePhone$$$ $$$Unknown$$$",
                     ctEmployee, "00000004"),
              "Dear Rachel Prescott, (503) 555-0100 $$$Unknown$$$");
    EXPECT_FALSE(FMissing);
    EXPECT_EQ(
        Filled(
            "$$$EmployeeLastName$$$ at $$$CustomerName$$$ for $$$AssignmentPayRate$$$ ($$$AssignmentPayRate4$$$)$$$AssignmentPONumber$$$",
            ctAssignment, "00000006"),
        "Prescott at Tallgrass Software for 18.50 (18.5000)");
    db1->ExecuteCommand(
        "UPDATE OrderAssignment SET Start_DateTime = '2026-05-04 14:30' WHERE Assignment_ID = '00000006'");
    EXPECT_EQ(Filled("$$$AssignmentStartDate$$$ at $$$AssignmentStartTime$$$", ctAssignment, "00000006"),
              "05/04/2026 at 2:30 PM");
    for (const char *missing :
         {"$$$VendorName$$$", "$$$CareerActualFee$$$", "$$$AssignmentVendorChargeRate$$$", "$$$Tamsin_Last_Eval$$$"}) {
        EXPECT_EQ(Filled(missing, ctAssignment, "00000006"), MergeError) << missing;
        EXPECT_TRUE(FMissing);
    }
}

// Every field is a column that there is.
TEST_F(MergeFields, AllCanBeRead)
{
    QFile source(KORVEL_SOURCE_DIR "/src/history/MergeFields.cpp");
    ASSERT_TRUE(source.open(QFile::ReadOnly));
    QString all;
    int count = 0;
    static const QRegularExpression field("\\{\"(\\w+)\",");
    for (auto found = field.globalMatch(source.readAll()); found.hasNext(); ++count)
        all += "$$$" + found.next().captured(1) + "$$$ ";
    EXPECT_GT(count, 150);
    db1->ExecuteCommand("UPDATE OrderAssignment SET VendorKey = (SELECT MIN(Vendor_ID) FROM VendorAffiliated) "
                        "WHERE Assignment_ID = '00000006'");
    EXPECT_FALSE(Filled(all, ctAssignment, "00000006").contains("$$$"));
    const QString career =
        db1->ExecuteCommand("SELECT MIN(O.Order_ID) FROM OrderMaster O JOIN OrderCareer C ON C.Order_ID = O.Order_ID");
    EXPECT_FALSE(Filled(all, ctOrder, career).contains("$$$"));
}

TEST_F(MergeFields, OfAPlacementsInvoiceAreComplete)
{
    const QString order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderCareer");
    db1->ExecuteCommand(
        Sql("UPDATE OrderCareer SET Employee_ID = '00000004', InvoiceAmount = 12500, InvoiceReference = 'P-17', "
            "InvoiceDate = '2026-05-04', StartDate = '2026-04-27' WHERE Order_ID = ?",
            order));
    const QString letter = ReadTextFile(KORVEL_SOURCE_DIR "/resources/letters/Invoice for a Placement.dot");
    const TMergedText invoice = MergeMessage(letter, ctOrder, order);
    EXPECT_EQ(invoice.Missing.join(' '), "");
    EXPECT_TRUE(invoice.Text.contains("Invoice number\\tab P-17\\line Invoice date\\tab 05/04/2026"));
    EXPECT_TRUE(invoice.Text.contains("Placement fee\\tab $12,500.00")) << invoice.Text.toStdString();
    EXPECT_TRUE(invoice.Text.contains(
        db1->ExecuteCommand(Sql("SELECT P.Address1 FROM OrderMaster O JOIN CustomerBillingProfile P "
                                "ON P.BillingProfileKey = O.BillingProfileKey WHERE O.Order_ID = ?",
                                order))));
    EXPECT_TRUE(invoice.Text.contains("Larkfield Staffing"));
}
