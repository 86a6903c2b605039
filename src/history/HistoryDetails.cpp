#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/HistoryView.h"

namespace
{
QString Html(const QString &text)
{
    return text.toHtmlEscaped().replace('\n', "<br>");
}

QString Line(const char *label, const QString &value)
{
    if (value.trimmed().isEmpty())
        return {};
    return QString("<tr><td width='90'><b>%1</b></td><td>%2</td></tr>").arg(QLatin1String(label), Html(value));
}

// Who got the entry by mail; a person who is both caller and supervisor once.
QString Recipients(const NameValues &entry, const QString &historyId)
{
    static constexpr std::pair<const char *, const char *> flags[] = {{"IsSMTPEmployee", "Employee_Name"},
                                                                      {"IsSMTPCustomer", "Customer_Name"},
                                                                      {"IsSMTPDivision", "Division_Name"},
                                                                      {"IsSMTPContact", "Contact"}};
    QStringList names;
    for (const auto &[flag, column] : flags)
        if (entry.Value(flag) == u"1")
            names << entry.Value(column).trimmed();
    if (!entry.Value("Order_ID").isEmpty())
        names += db1->GetOneColumn(
            Sql("SELECT Contact FROM HistoryMailedContacts WHERE History_ID = ? ORDER BY Place", historyId), 1);
    names.removeDuplicates();
    return names.join(" / ");
}
} // namespace

QString HistoryDetails(const QString &historyId)
{
    if (historyId.isEmpty())
        return {};
    const QString mayAll = User.IsPayrollEdit ? "" : " AND H.IsPayrollRelated <> 1";
    const NameValues entry = db1->GetNameValuesToList(
        Sql("SELECT H.History_ID, H.InternetSMTPSubject, H.Comment, H.Actual_DateTime, H.Actual_User, "
            "H.Agenda_DateTime, H.Agenda_User, H.Event, E.Description AS EventName, H.Event_Additional, "
            "S.Description AS Classification, H.Employee_Name, H.Customer_Name, H.Division_Name, H.Contact_Name, "
            "H.SMTPOther, H.Order_ID, H.Assignment_ID, A.Start_DateTime, H.IsSMTPEmployee, H.IsSMTPCustomer, "
            "H.IsSMTPDivision, H.IsSMTPContact, RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name) AS Contact FROM History H "
            "LEFT JOIN IO_HistoryEvent E ON E.Code = H.Event "
            "LEFT JOIN IO_ContactCallClass S ON S.Code = H.SalesClassification "
            "LEFT JOIN OrderAssignment A ON A.Assignment_ID = H.Assignment_ID "
            "LEFT JOIN ContactMaster C ON C.Contact_ID = H.Contact_ID WHERE H.History_ID = ?",
            historyId) +
            mayAll,
        false);
    if (entry.Items().empty())
        return {};

    QString actual = entry.Value("Actual_DateTime") + ' ' + entry.Value("Actual_User");
    if (const QString agenda = entry.Value("Agenda_DateTime"); !agenda.isEmpty())
        actual += "   Calendar scheduled " + agenda + " for user " + entry.Value("Agenda_User");
    QString assignment = entry.Value("Assignment_ID");
    if (!assignment.isEmpty())
        assignment += "  -  Start Date/Time : " + entry.Value("Start_DateTime");

    const QString subject = Html(entry.Value("InternetSMTPSubject"));
    return (subject.isEmpty() ? QString() : "<b>" + subject + "</b><br>") + Html(entry.Value("Comment")) +
           "<hr><table>" + Line("Actual", actual) +
           Line("Event", QString("[%1] %2 %3")
                             .arg(entry.Value("Event").trimmed(), entry.Value("EventName").trimmed(),
                                  entry.Value("Event_Additional"))) +
           Line("Classification", entry.Value("Classification")) + Line("Employee", entry.Value("Employee_Name")) +
           Line("Customer", entry.Value("Customer_Name")) + Line("Division", entry.Value("Division_Name")) +
           Line("Contact", entry.Value("Contact_Name")) + Line("Emailed", Recipients(entry, historyId)) +
           Line("Other Email", entry.Value("SMTPOther")) + Line("Order", entry.Value("Order_ID")) +
           Line("Assignment", assignment) + "</table>";
}
