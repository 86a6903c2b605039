// The agency's web portal: it welcomes employees and contacts, and asks supervisors for their approval.
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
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
    TSetting Switch; // whether new ones are welcomed
    const char *Procedure, *Option, *OptionKey;
};
constexpr TWelcome Employee{"employee",
                            "EmployeeMaster",
                            "Employee_ID",
                            Setting::SendEmployeeWelcomeEmail,
                            "portal_notifications_helper_employee_welcome",
                            "candidate_welcome",
                            "candidate_id"};
constexpr TWelcome Contact{"contact",
                           "ContactMaster",
                           "Contact_ID",
                           Setting::SendContactWelcomeEmail,
                           "portal_notifications_helper_contact_welcome",
                           "contact_welcome",
                           "contact_id"};

// A form for the portal's service page. Answers what went wrong when it is sent.
std::function<QString()> Form(const QList<std::pair<QString, QString>> &option)
{
    const QString address = db1->ConfigSysReadString(Setting::WrenlowUtilityURL);
    if (!address.contains("//"))
        return [] { return QString("Error: Invalid URL in system key Wrenlow\\UtilityURL"); };
    const QList<std::pair<QString, QString>> password{
        {"password", db1->ConfigSysReadString(Setting::WrenlowUtilityPassword)}};
    const HttpRequest request{
        .Url = address, .Body = FormBody(password + option), .ContentType = "application/x-www-form-urlencoded"};
    return [request] {
        const HttpResponse answer = HttpSend(request);
        return answer.Ok() ? QString() : QString("The web portal rejected the request (%1).").arg(answer.Status);
    };
}

// Nobody waits for the portal, and nobody gets two letters because it is slow.
void Send(const QList<std::pair<QString, QString>> &option, const std::function<void(const QString &problem)> &tell)
{
    static QByteArrayList underWay;
    const QByteArray name = FormBody(option);
    if (underWay.contains(name))
        return void(ShowMessageBox({.Text = "This has already been sent. The web portal has not responded yet."}));
    underWay << name;
    InBackground(Form(option), [name, tell](const QString &problem) {
        underWay.removeOne(name);
        tell(problem);
    });
}

// Why there can be no letter; empty when it may go out.
QString Refusal(const TWelcome &kind, const QString &key, const QString &address)
{
    if (db1->ExecuteCommand(Sql("SELECT U.Active FROM ? R JOIN CFG_UserProfile U ON U.User_ID = R.UserOwner "
                                "WHERE R.? = ?",
                                SqlName(kind.Table), SqlName(kind.Key), key)) != u"1")
        return QString("User Owner for %1 is not active. Please choose an active user and resend welcome letter.")
            .arg(kind.Person);
    if (address.isEmpty())
        return QString(kind.Person).replace(0, 1, QChar(kind.Person[0]).toUpper()) +
               " does not have a valid email address.";
    return {};
}

// The portal shares the database, and brings its own procedures.
QString SendByDatabase(const TWelcome &kind, const QString &key, const QString &site, bool isNew)
{
    if (db1->ExecuteCommand(Sql("SELECT OBJECT_ID(?)", kind.Procedure)).isEmpty())
        return "The web portal is not installed in this database.";
    db1->ExecuteCommand(Sql("EXECUTE ? ?, NULL, ?, ?", SqlName(kind.Procedure), OrNull(site), key, isNew));
    return {};
}

// More has the portal's site and the address. Of new people only what went wrong is told.
void Welcome(const TWelcome &kind, const TOpenRequest &request)
{
    const bool isNew = request.Context == u"NEW";
    if (isNew && !db1->ConfigSysYesNo(kind.Switch))
        return;
    const QString address = request.More.value(1).trimmed();
    const auto tell = [isNew, address](const QString &problem) { // the user may be elsewhere by then
        if (!problem.isEmpty())
            ShowMessageBox({.Text = ("No welcome letter sent.\n\n" + problem + "\n\n" + address).trimmed(),
                            .Type = TMsgType::Error});
        else if (!isNew)
            ShowMessageBox({.Text = "Welcome letter sent\n\n" + address});
    };
    const WaitCursor wait;
    if (const QString refusal = Refusal(kind, request.Key, address); !refusal.isEmpty())
        tell(refusal);
    else if (!db1->ConfigSysReadString(Setting::WrenlowSiteID).isEmpty())
        tell(SendByDatabase(kind, request.Key, request.More.value(0), isNew));
    else
        Send({{"option", kind.Option}, {kind.OptionKey, request.Key}, {"email", address}}, tell);
}

const ScreenEntered Entered[] = {
    {{.Loader = TLoader::SendEmployeeWelcomeLetter, // the save of a new person sends it, too
      .ScreenID = ForEverybody,
      .Open = [](const TOpenRequest &request) { Welcome(Employee, request); },
      .IsCommand = true}},
    {{.Loader = TLoader::SendContactWelcomeLetter,
      .ScreenID = ForEverybody,
      .Open = [](const TOpenRequest &request) { Welcome(Contact, request); },
      .IsCommand = true}},
    {{.Loader = TLoader::SendSupervisorEmails,
      .ScreenID = "EC02",
      .Open =
          [](const TOpenRequest &) {
              Send({{"option", "timecard_make_pending"}}, [](const QString &problem) {
                  if (!problem.isEmpty())
                      ShowMessageBox({.Text = "Emails not sent.\n\n" + problem, .Type = TMsgType::Error});
                  else
                      ShowMessageBox({.Text = "The supervisors were asked for their approval.\n\n"
                                              "Refresh (F5) to see which timecards are waiting."});
              });
          },
      .Needs = {&TUser::IsPennonEdit},
      .Level = stReadWriteChange,
      .IsCommand = true}}};
} // namespace
