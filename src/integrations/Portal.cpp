// The agency's web portal: it welcomes employees and contacts, and asks supervisors for their approval.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Background.h"
#include "platform/net/Http.h"
#include "screens/register/ScreenRegister.h"

namespace
{
// What employees and contacts don't share.
struct TWelcome {
    const char *Person, *Table, *Key;
    const char *Switch; // whether new ones are welcomed
    const char *Procedure, *Option, *OptionKey;
};
constexpr TWelcome Employee{"employee",
                            "EmployeeMaster",
                            "Employee_ID",
                            "Wrenlow\\SendEmployeeWelcomeEmail",
                            "portal_notifications_helper_employee_welcome",
                            "candidate_welcome",
                            "candidate_id"};
constexpr TWelcome Contact{"contact",
                           "ContactMaster",
                           "Contact_ID",
                           "Wrenlow\\SendContactWelcomeEmail",
                           "portal_notifications_helper_contact_welcome",
                           "contact_welcome",
                           "contact_id"};

// A form for the portal's service page. Answers what went wrong when it is sent.
std::function<QString()> Form(const QList<std::pair<QString, QString>> &option)
{
    const QString address = db1->ConfigSysReadString("Wrenlow\\UtilityURL").trimmed();
    if (!address.contains("//"))
        return [] { return QString("Error: Invalid URL in system key Wrenlow\\UtilityURL"); };
    const QList<std::pair<QString, QString>> password{
        {"password", db1->ConfigSysReadString("Wrenlow\\UtilityPassword")}};
    const HttpRequest request{
        .Url = address, .Body = FormBody(password + option), .ContentType = "application/x-www-form-urlencoded"};
    return [request] {
        const HttpResponse answer = HttpSend(request);
        return answer.Ok() ? QString() : QString("The web portal refused the request (%1).").arg(answer.Status);
    };
}

void TellUnsent(const QString &problem)
{
    if (!problem.isEmpty())
        ShowMessageBox({.Text = "No welcome letter sent.\n\n" + problem, .Type = TMsgType::Error});
}

// What went wrong. Who has entered a new person doesn't wait for the portal, and is told later.
QString SendWelcome(const TWelcome &kind, const QString &key, const QString &site, const QString &address, bool isNew)
{
    if (db1->ExecuteCommand(Sql("SELECT U.Active FROM ? R JOIN CFG_UserProfile U ON U.User_ID = R.UserOwner WHERE R.? "
                                "= ?",
                                SqlName(kind.Table), SqlName(kind.Key), key))
            .trimmed() != u"1")
        return QString("User Owner for %1 is not active. Please choose an active user and resend welcome letter.")
            .arg(kind.Person);
    if (address.isEmpty())
        return QString(kind.Person).replace(0, 1, QChar(kind.Person[0]).toUpper()) +
               " does not have a valid email address.";
    if (db1->ConfigSysReadString("Wrenlow\\site_id").trimmed().isEmpty()) {
        const auto form = Form({{"option", kind.Option}, {kind.OptionKey, key}, {"email", address}});
        if (!isNew)
            return ProblemOf(form);
        InBackground(form, TellUnsent);
        return {};
    }
    // The portal shares the database, and brings its own procedures.
    if (db1->ExecuteCommand(Sql("SELECT OBJECT_ID(?)", kind.Procedure)).isEmpty())
        return "The web portal is not installed in this database.";
    db1->ExecuteCommand(Sql("EXECUTE ? ?, NULL, ?, ?", SqlName(kind.Procedure), OrNull(site), key, isNew));
    return {};
}

// More has the portal's site and the address. Nothing follows a letter that wasn't sent, but the record of a new person
// stays.
void Welcome(const TWelcome &kind, const TOpenRequest &request)
{
    const bool isNew = request.Context == u"NEW";
    if (isNew && !db1->ConfigSysYesNo(kind.Switch))
        return;
    const WaitCursor wait;
    const QString problem =
        SendWelcome(kind, request.Key, request.More.value(0), request.More.value(1).trimmed(), isNew);
    TellUnsent(problem);
    if (!problem.isEmpty() && !isNew)
        throw EAbort();
}

const ScreenEntered Entered[] = {
    {{.Loader = TLoader::SendEmployeeWelcomeLetter,
      .Open = [](const TOpenRequest &request) { Welcome(Employee, request); }}},
    {{.Loader = TLoader::SendContactWelcomeLetter,
      .Open = [](const TOpenRequest &request) { Welcome(Contact, request); }}},
    {{.Loader = TLoader::SendSupervisorEmails, .Open = [](const TOpenRequest &) {
          const WaitCursor wait;
          if (const QString problem = ProblemOf(Form({{"option", "timecard_make_pending"}})); !problem.isEmpty()) {
              ShowMessageBox({.Text = "Emails not sent.\n\n" + problem, .Type = TMsgType::Error});
              throw EAbort();
          }
      }}}};
} // namespace
