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

// What people get in their mailboxes: both lines of an address, no line for nothing, a country where it is another one.
TEST_F(MergeFields, AddressesAreThoseOfAnEnvelope)
{
    const char *const own = "$$$EmployeeMailingAddress1$$$\n$$$EmployeeMailingAddress2$$$\n$$$EmployeeMailingCity$$$";
    db1->ExecuteCommand(
        "UPDATE EmployeeMaster SET Address1 = '12 Mill Lane', Address2 = 'Apartment 4B', City = 'Salem', "
        "StateCode = 'OR', PostalCode = '97301', Country = 'US' WHERE Employee_ID = '00000004'");
    EXPECT_EQ(Filled("$$$EmployeeMailingAddress$$$", ctEmployee, "00000004"),
              "12 Mill Lane\nApartment 4B\nSalem, OR 97301");
    EXPECT_EQ(Filled(own, ctEmployee, "00000004"), "12 Mill Lane\nApartment 4B\nSalem");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Address2 = NULL, Country = 'CA' WHERE Employee_ID = '00000004'");
    EXPECT_EQ(Filled("$$$EmployeeMailingAddress$$$", ctEmployee, "00000004"), "12 Mill Lane\nSalem, OR 97301\nCANADA");
    EXPECT_EQ(Filled(own, ctEmployee, "00000004"), "12 Mill Lane\nSalem");
    EXPECT_FALSE(FMissing);

    // A contact has an office of her own, or is at her division. The evaluation goes where her letters go.
    db1->ExecuteCommand("UPDATE DivisionMaster SET Address1 = '1 Works Road', Address2 = NULL, City = 'Peoria' "
                        "UPDATE ContactMaster SET Address1 = '500 Lake Shore Drive', City = 'Chicago', "
                        "PostalCode = '60611'");
    const auto evaluation = [] {
        const TNamedRow row = db1->Row("EXEC EP_GET_TAMSIN_PRINT 'Merit Evaluation', '00000110'");
        return row.Text("Address_1") + '\n' + row.Text("CityStateZIP");
    };
    const auto letter = [] { return Filled("$$$ContactMailingAddress$$$", ctAssignment, "00000110"); };
    EXPECT_EQ(letter(), "500 Lake Shore Drive\nChicago, IL 60611");
    EXPECT_EQ(evaluation(), letter());
    db1->ExecuteCommand("UPDATE ContactMaster SET Address1 = ''");
    EXPECT_TRUE(letter().startsWith("1 Works Road\nPeoria, ")) << letter().toStdString();
    EXPECT_EQ(evaluation(), letter());
}

TEST_F(MergeFields, NobodyIsPromisedMidnightOrNothing)
{
    db1->ExecuteCommand("UPDATE OrderAssignment SET Start_DateTime = '2026-05-04', RateRGPay = 0 "
                        "WHERE Assignment_ID = '00000006' UPDATE OrderMaster SET Start_DateTime = '2026-04-06 06:30'");
    EXPECT_EQ(Filled("$$$AssignmentStartDate$$$ $$$AssignmentStartTime$$$", ctAssignment, "00000006"),
              "05/04/2026 6:30 AM");
    EXPECT_EQ(Filled("$$$AssignmentPayRate$$$", ctAssignment, "00000006"), MergeError);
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
    db1->ExecuteCommand(Sql("UPDATE OrderCareer SET InvoiceAmount = 0, ActualFee = NULL WHERE Order_ID = ?", order));
    EXPECT_EQ(MergeMessage(letter, ctOrder, order).Missing, QStringList("CareerInvoiceAmount"));
}

TEST_F(MergeFields, AnOfferTellsWhereToGo)
{
    const QString assignment = db1->ExecuteCommand("SELECT MAX(Assignment_ID) FROM OrderAssignment");
    db1->ExecuteCommand("UPDATE DivisionMaster SET Address1 = '7 Mill Drive', Address2 = 'Suite 400'");
    const TMergedText offer = MergeMessage(
        ReadTextFile(KORVEL_SOURCE_DIR "/resources/letters/Offer of an Assignment.dot"), ctAssignment, assignment);
    EXPECT_TRUE(offer.Text.contains(", 7 Mill Drive, Suite 400, ")) << offer.Text.toStdString();
}
