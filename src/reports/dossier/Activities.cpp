#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Formats.h"
#include "platform/system/IniFile.h"
#include "reports/dossier/Dossier.h"
#include "reports/dossier/Sections.h"
#include "reports/dossier/VBFormat.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/CriterionText.h"

// ---- History

// Entries without a record of this kind. With IS NULL the server would read all that lack one, whosever they are.
static QString NoneOf(const char *column)
{
    return Sql(" AND ISNULL(?, '') = ''", SqlName(column));
}

// What a detail section prints with its own history isn't printed here.
static QString HistoryOf(const TDossier &dossier, const QString &kind, const QString &key)
{
    const char *column = kind == "frmEmployeeMaster"   ? "Employee_ID"
                         : kind == "frmCustomerMaster" ? "Customer_ID"
                         : kind == "frmDivisionMaster" ? "Division_ID"
                         : kind == "frmContactMaster"  ? "Contact_ID"
                         : kind == "frmOrderMaster"    ? "Order_ID"
                                                       : "Assignment_ID"; // its own, or an evaluation's
    const auto detail = [&](const char *name) { return dossier.Details.contains(name); };
    QString statement = Sql("SELECT Actual_DateTime, History_ID, Event, Employee_Name, Customer_Name, Contact_Name, "
                            "Comment FROM History WHERE ? = ? AND (IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)",
                            SqlName(column), key);
    const bool employee = kind == "frmEmployeeMaster", customer = kind == "frmCustomerMaster",
               division = kind == "frmDivisionMaster";
    if (customer && detail("Division"))
        statement += NoneOf("Division_ID");
    if ((customer || division) && detail("Contact"))
        statement += NoneOf("Contact_ID");
    if (employee && detail("OrderCareer"))
        statement += Sql(" AND (ISNULL(Order_ID, '') = '' "
                         "OR Order_ID NOT IN (SELECT Order_ID FROM OrderCareer WHERE Employee_ID = ?))",
                         key);
    else if ((customer || division) && detail("Order") && detail("OrderCareer"))
        statement += NoneOf("Order_ID");
    else if ((customer || division) && (detail("Order") || detail("OrderCareer")))
        statement += Sql(" AND (ISNULL(Order_ID, '') = '' "
                         "OR Order_ID NOT IN (SELECT Order_ID FROM OrderMaster WHERE ? = ? AND OrderType = ?))",
                         SqlName(column), key, detail("Order") ? "T" : "C");
    if ((employee || customer || division || kind == "frmOrderMaster") && detail("Assignment"))
        statement += NoneOf("Assignment_ID");
    return statement + (kind == "frmOrderAssignment" ? " ORDER BY Actual_DateTime" : " ORDER BY Actual_DateTime DESC");
}

void Print_History(TDossier &dossier, const QString &kind, const QString &key)
{
    if (!MayOpen(TLoader::LoadHistoryView) || dossier.Aborted() || key.isEmpty())
        return;
    const DossierRows rows(dossier.Database(), HistoryOf(dossier, kind, key));
    if (!rows.Count())
        return;
    dossier.PrintSubHeading("History Listing");
    for (int row = 0; row < rows.Count() && !dossier.Aborted(); ++row) {
        dossier.ListingLine({rows.Value(row, "Actual_DateTime"), rows.Value(row, "History_ID"),
                             dossier.TranslateCode("IO_HistoryEvent", rows.Value(row, "Event")),
                             rows.Value(row, "Employee_Name"), rows.Value(row, "Customer_Name")},
                            {22, 8, 20, 26, 31}, {"Actual Date/Time", "ID", "Event", "Employee", "Customer/Contact"},
                            row == 0);
        if (const QString contact = rows.Value(row, "Contact_Name"); !contact.isEmpty())
            dossier.WordWrap(QString(80, u' '), contact); // below the customer
        if (const QString comment = rows.Value(row, "Comment"); !comment.isEmpty()) {
            dossier.PrintBlankLines(1);
            dossier.WordWrap(QString(53, u' '), comment); // below the employee
            dossier.PrintBlankLines(1);
        }
    }
    dossier.EndListing(rows.Count(), " history items on file.");
}

void Print_HistoryMaster(TDossier &dossier, const QString &history)
{
    if (!MayOpen(TLoader::LoadHistoryView))
        return;
    const DossierRows rows(dossier.Database(), Sql("SELECT * FROM History WHERE History_ID = ?", history));
    if (!rows.Count())
        return;
    constexpr std::pair<const char *, const char *> recipients[] = {{"IsSMTPEmployee", "Employee"},
                                                                    {"IsSMTPCustomer", "Customer"},
                                                                    {"IsSMTPDivision", "Division"},
                                                                    {"IsSMTPContact", "Contact"},
                                                                    {"IsSMTPOrderTaken", "Caller Contact"},
                                                                    {"IsSMTPOrderStart", "Report To Contact"},
                                                                    {"IsSMTPOrderSupervisor", "Supervisor Contact"}};
    QStringList sent;
    for (const auto &[column, name] : recipients)
        if (rows.Value(0, column) == "1")
            sent << name;
    if (const QString other = rows.Value(0, "SMTPOther"); !other.isEmpty())
        sent << other;
    dossier.Define("sent", sent.join(", "));
    dossier.Define("planned", rows.Value(0, "AutoPlanningStatus") == "YES" ? "Yes" : "No");
    dossier.Lines(rows, 0, {18, 37}, R"(
Actual Date/Time: Actual_DateTime | Employee Name: Employee_Name
Actual User: Actual_User>CFG_UserProfile | Customer Name: Customer_Name
Event: Event>IO_HistoryEvent | Division Name: Division_Name
Method: Event_Method>IO_HistoryMethod | Contact Name: Contact_Name
Subject: InternetSMTPSubject [95]
Satisfies Auto Planning [24]: {planned}
Classification: SalesClassification>IO_ContactCallClass
* Email Sent To: {sent}

* Comment: Comment
-15
)");
}

// ---- Matches and prospect lists

namespace
{
void PrintQuillonCriteria(TDossier &dossier, const QString &match)
{
    int count = 0;
    std::map<QString, QString> own = CustomCriteriaNames();
    for (const char *table : {"QuillonCriteriaQuick", "QuillonCriteriaAdvance"}) {
        const DossierRows rows(
            dossier.Database(),
            Sql("SELECT Column_ID, Group_Number, Label, Condition, DataValue, SearchDataType, SearchIOTable "
                "FROM ? UMC, QuillonColumn WHERE QuillonKey = ? AND UMC.Column_ID = QuillonColumn.ColumnKey "
                "ORDER BY Group_Number, SortPriority",
                SqlName(table), match));
        if (rows.Count() && !count)
            dossier.PrintSubHeading("Quillon Criteria Listing");
        for (int row = 0; row < rows.Count() && !dossier.Aborted(); ++row) {
            const QString condition = rows.Value(row, "Condition"), type = rows.Value(row, "SearchDataType"),
                          value = rows.Value(row, "DataValue");
            const QString shown =
                type == "CUSTOMERID"
                    ? dossier.Ask(Sql("SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?", value)) +
                          " - " + value
                : type == "YESNO" ? VBFormatStr(value, "Yes/No")
                : condition == "IN"
                    ? value
                    : (type == "MONEY" ? "$ " : "") + CriterionText(value, type, rows.Value(row, "SearchIOTable"));
            const QString &name = own[rows.Value(row, "Column_ID")];
            dossier.ListingLine({rows.Value(row, "Group_Number"), name.isEmpty() ? rows.Value(row, "Label") : name,
                                 ConditionText(condition, type), shown},
                                {5, 25, 38, -31}, {"Group", "Column Name", "Condition", "Value"}, !count++);
        }
    }
    if (count)
        dossier.EndListing(count, " selection criteria on file.");
}

QString QuillonColumnTitle(TDossier &dossier, const QString &match, int number)
{
    const QString key = dossier.Ask(
        Sql("SELECT ColumnKey FROM QuillonColumnMaster WHERE QuillonKey = ? AND Column_Number = ?", match, number));
    if (const QString own = CustomCriteriaNames()[key]; !own.isEmpty())
        return own;
    const QString title = key.isEmpty()
                              ? QString()
                              : GetIniFileValue(GetReadOnlyPathApplication() + "QuillonDOMAINFORMAT.INI", key, "Title");
    const QString plain = title.isEmpty() && !key.isEmpty()
                              ? dossier.Ask(Sql("SELECT Label FROM QuillonColumn WHERE ColumnKey = ?", key))
                              : title;
    return plain.contains("_UD_") ? dossier.GetCustomLabel(plain) : plain;
}

void PrintQuillonCandidates(TDossier &dossier, const QString &match, const QString &order)
{
    const DossierRows rows(dossier.Database(), Sql("EXECUTE GRID_vwQuillon '3', ?, ?", match, order));
    if (!rows.Count()) {
        dossier.PrintBlankLines(1);
        dossier.PrintReportData("No employees meet the criteria.");
        return;
    }
    dossier.PrintSubHeading("Quillon Candidate Listing");
    QStringList titles = {"Employee Name", "Phone", "Last Response"};
    for (const int column : {1, 2, 3})
        titles << QuillonColumnTitle(dossier, match, column);
    for (int row = 0; row < rows.Count() && !dossier.Aborted(); ++row)
        dossier.ListingLine({rows.Value(row, "Employee Name"), dossier.Text(rows, row, "phone(Phone)"),
                             rows.Value(row, "Response"), rows.Value(row, "ChangeColumn A"),
                             rows.Value(row, "ChangeColumn B"), rows.Value(row, "ChangeColumn C")},
                            {27, 14, 13, 16, 16, 16}, titles, row == 0);
    dossier.EndListing(rows.Count(), " employees meet the criteria.", true);
}
} // namespace

void Print_Quillon(TDossier &dossier, const QString &match)
{
    if (!MayOpen(TLoader::LoadQuillonOrderForm))
        return;
    const TNamedRow order = dossier.Database().Row(Sql("SELECT OM.Order_ID, OM.OrderType "
                                                       "FROM OrderMaster OM, QuillonSearches UMS "
                                                       "WHERE UMS.QuillonKey = ? AND UMS.OrderKey = OM.Order_ID",
                                                       match));
    const bool temporary = order.Text("OrderType") == "T";
    dossier.Title = temporary                        ? "Temp Quillon Dossier Report"
                    : order.Text("OrderType") == "C" ? "Career Quillon Dossier Report"
                                                     : "Quillon From DeskTop Dossier Report";
    dossier.PrintTitle();
    PrintQuillonCriteria(dossier, match);
    PrintQuillonCandidates(dossier, match, order.Text("Order_ID"));
    if (temporary) {
        Print_OrderMaster(dossier, order.Text("Order_ID"));
        Print_Assign(dossier, "frmOrderMaster", order.Text("Order_ID"));
    } else if (!order.Text("Order_ID").isEmpty()) {
        Print_OrderCareerMaster(dossier, order.Text("Order_ID"));
    }
    dossier.PrintFooter();
}

void Print_Tobrin(TDossier &dossier, const QString &list)
{
    if (!MayOpen(TLoader::ShowTobrinForm))
        return;
    dossier.Title = "Tobrin Dossier Report";
    dossier.PrintTitle();
    dossier.Card("General Options", Sql("SELECT * FROM USList WHERE USListKey = ?", list.toInt()), {11, 40, 33, 20}, R"(
List Name: ListName | Make visible to everyone: IsPublic?
List Owner: UserOwner>CFG_UserProfile | Expand list to all possible names: IsExpanded?
List Number: USListKey | Combine with my existing list: IsMerge?
)");
    dossier.Listing("Tobrin Selection Criteria",
                    Sql("SELECT Description, Condition, ConditionValue, CASE Grouping WHEN 0 THEN 'Required' "
                        "ELSE 'Group ' + CONVERT(varchar(10), Grouping) END AS MyGrouping "
                        "FROM USListCriteria USLC, USCriteria USC "
                        "WHERE USLC.USListKey = ? AND USLC.USCriteriaKey = USC.USCriteriaKey ORDER BY Grouping",
                        list.toInt()),
                    {.Columns = R"(
Description 35: Description
Condition 15: Condition
Condition Value 25: ConditionValue
Grouping 24: MyGrouping
)",
                     .Count = " selection criteria on file."});
    dossier.Listing("Tobrin List Results",
                    Sql("SELECT CustomerName, DivisionName, ContactName, OrderKey, Phone FROM USListResult "
                        "WHERE USListKey = ? ORDER BY CustomerName, DivisionName, ContactName",
                        list.toInt()),
                    {.Columns = R"(
Customer Name 28: CustomerName
Division Name 25: DivisionName
Contact Name 25: ContactName
Order Key 9: OrderKey
Phone 20: Phone
)",
                     .Count = " list results on file."});
    dossier.PrintFooter();
}

void Print_Timeslips(TDossier &dossier)
{
    dossier.Title = "Timeslip Validation Report";
    dossier.PrintTitle();
    dossier.Listing({},
                    "SELECT Employee_Name, Customer_Name, Hours_Regular, Hours_Overtime, Week_Ending "
                    "FROM GPS_Timeslip ORDER BY Employee_Name",
                    {.Columns = R"(
Employee Name 30: Employee_Name
Customer Name 45: Customer_Name
Reg Hours 9: Hours_Regular
OT Hours 8: Hours_Overtime
Week Ending 12: Week_Ending
)",
                     .Count = " new timeslips on file.",
                     .Empty = "No timeslips have been entered.",
                     .SignedCount = true});
    dossier.PrintFooter();
}
