#include "history/TravelDirections.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/OpenUrl.h"
#include "screens/register/ScreenRegister.h"

namespace
{
// Street, city, state, postal code and country of the start, and then of the end.
TDirections Way(const QStringList &row)
{
    if (MapQuestURL.isEmpty())
        return {
            {},
            "No map service is set up. An administrator can enter its address in the configuration key Internet\\MapURL."};
    QStringList escaped, ends;
    for (const QString &part : row)
        escaped << QString::fromLatin1(QUrl::toPercentEncoding(part.trimmed(), " ")).replace(u' ', u'+');
    for (const int at : {0, 5}) {
        if (row.value(at).trimmed().isEmpty() || row.value(at + 1).trimmed().isEmpty())
            return {{}, at ? "The destination address is incomplete." : "The starting address is incomplete."};
        QStringList parts = row.mid(at, 5);
        parts.removeIf([](const QString &part) { return part.trimmed().isEmpty(); });
        ends << QString::fromLatin1(QUrl::toPercentEncoding(parts.join(", ")));
    }
    QString link = MapQuestURL;
    if (link.contains("{to}"))
        return {link.replace("{from}", ends[0]).replace("{to}", ends[1])};
    link += "/directions/main.adp?go=1";
    static constexpr const char *names[] = {"1a", "1c", "1s", "1z", "1y", "2a", "2c", "2s", "2z", "2y"};
    for (int i = 0; i < 10; ++i)
        link += '&' + QString(names[i]) + '=' + escaped.value(i);
    return {link};
}

void Show(const TDirections &way)
{
    if (!way.Problem.isEmpty())
        ShowMessageBox({.Text = way.Problem, .Type = TMsgType::Error});
    else if (!OpenUrl(QUrl(way.Link)))
        ShowMessageBox({.Text = "No web browser could be started.", .Type = TMsgType::Error});
}

const ScreenEntered Entered[] = {{{.Loader = TLoader::AssignmentTravelDirections,
                                   .ScreenID = "OA02",
                                   .Open =
                                       [](const TOpenRequest &request) {
                                           const TNamedRow row =
                                               db1->Row(Sql("SELECT Employee_ID, Division_ID FROM OrderAssignment "
                                                            "WHERE Assignment_ID = ?",
                                                            request.Key));
                                           Show(WayToWork(row.Text("Employee_ID"), row.Text("Division_ID")));
                                       },
                                   .Of = KeyOf("OA"),
                                   .IsCommand = true}},
                                 {{.Loader = TLoader::ContactTravelDirections,
                                   .ScreenID = "CT03",
                                   .Open = [](const TOpenRequest &request) { Show(WayToContact(request.Key)); },
                                   .Of = KeyOf("CT"),
                                   .IsCommand = true}}};
} // namespace

#define FROM_HOME                                                                                                      \
    "SELECT E.ResidenceAddress1, E.ResidenceCity, E.ResidenceStateCode, E.ResidencePostalCode, E.ResidenceCountry, "

TDirections WayToWork(const QString &employeeId, const QString &divisionId)
{
    return Way(db1->GetArrayString(Sql(
        FROM_HOME
        "D.Address1, D.City, D.StateCode, D.PostalCode, D.Country FROM EmployeeMaster E CROSS JOIN DivisionMaster D WHERE E.Employee_ID = ? AND D.Division_ID = ?",
        employeeId, divisionId)));
}

TDirections WayToBilling(const QString &employeeId, const QString &orderId)
{
    return Way(db1->GetArrayString(Sql(
        FROM_HOME
        "B.Address1, B.City, B.StateCode, B.PostalCode, B.Country FROM EmployeeMaster E CROSS JOIN OrderMaster O JOIN CustomerBillingProfile B ON B.BillingProfileKey = O.BillingProfileKey WHERE E.Employee_ID = ? AND O.Order_ID = ?",
        employeeId, orderId)));
}
#undef FROM_HOME

TDirections WayToContact(const QString &contactId)
{
    return Way(db1->GetArrayString(
        Sql("SELECT B.Address1, B.City, B.StateCode, B.PostalCode, B.Country, A.Address1, A.City, A.StateCode, "
            "A.PostalCode, A.Country FROM ContactMaster C JOIN DivisionMaster D ON D.Division_ID = C.Division_ID "
            "JOIN ContactAddress A ON A.Contact_ID = C.Contact_ID "
            "LEFT JOIN CFG_BranchProfile B ON B.Branch_ID = D.branch_id WHERE C.Contact_ID = ?",
            contactId)));
}
