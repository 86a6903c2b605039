// The timesheet service: it mirrors employees, customers and their orders, and collects the hours. It is only told what
// has changed, and fetches the record itself.
#include "desktop/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Background.h"
#include "platform/net/Http.h"
#include "screens/bases/RecordOwner.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/RecordNames.h"

#include <QScopeGuard>

namespace
{
// That a record was created, or has changed: the service then fetches it by its key.
HttpRequest Notification(const char *type, const char *event, const QString &id)
{
    return {.Url = g_sZozuDudideeWebURL,
            .Body = FormBody({{"ProviderType", "Korvel"},
                              {"ProviderKey", g_sZozuDudidAPIKey},
                              {"DataType", type},
                              {"EventType", event},
                              {"ParameterName", "id"},
                              {"ParameterValue", id.trimmed()}}),
            .ContentType = "application/x-www-form-urlencoded",
            .UserName = g_sZozuDudidAPIUserName,
            .Password = g_sZozuDudidAPIPassword};
}

HttpRequest ZozuDudid_PostEmployee(const QString &id, bool updated)
{
    return Notification("Candidate", updated ? "CandidateUpdated" : "CandidateCreated", id);
}

HttpRequest ZozuDudid_PostDivision(const QString &id, bool updated)
{
    return Notification("Location", updated ? "Updated" : "Created", id);
}

HttpRequest ZozuDudid_PostContact(const QString &id, bool updated)
{
    return Notification("Contact", updated ? "Updated" : "Created", id);
}

HttpRequest SendCustomerToZozuDudid(const QString &id, bool updated)
{
    return Notification("Company", updated ? "Updated" : "Created", id);
}

HttpRequest SendOrderToZozuDudid(const QString &id, bool)
{
    return Notification("Job", "Updated", id);
}

HttpRequest SendAssignmentToZozuDudid(const QString &id, bool)
{
    return Notification("Assignment", "Updated", id);
}

struct TKind {
    const char *Owner;
    HttpRequest (*Request)(const QString &id, bool updated);
    const char *Name = "", *Plural = "", *Choose = "", *Requirements = "";
};
constexpr TKind Kinds[] = {
    {"Employee_ID", ZozuDudid_PostEmployee, "Employee", "employees", "employee(s)", "HALVERN_REQUIREMENTS_EMPLOYEE"},
    {"Division_ID", ZozuDudid_PostDivision, "Division", "divisions", "Division(s)", "HALVERN_REQUIREMENTS_DIVISION"},
    {"Contact_ID", ZozuDudid_PostContact, "Contact", "contacts", "contact(s)", "HALVERN_REQUIREMENTS_CONTACT"},
    {"Customer_ID", SendCustomerToZozuDudid},
    {"Order_ID", SendOrderToZozuDudid},
    {"Assignment_ID", SendAssignmentToZozuDudid}};
constexpr const TKind &Employee = Kinds[0], &Division = Kinds[1], &Contact = Kinds[2];

// Empty when the service has taken it. Raises EHttp when it takes no other one now, either.
QString Post(const HttpRequest &request)
{
    const HttpResponse answer = HttpSend(request);
    if (answer.Status > 500) // what stands before it says so
        throw EHttp(QString("The timesheet service is not available (%1).").arg(answer.Status));
    const QString refusal = QString("The timesheet service rejected the request (%1).").arg(answer.Status);
    if (answer.Status == 401 || answer.Status == 429) // another password, too many at once
        throw EHttp(refusal);
    return answer.Ok() ? QString() : refusal;
}

// A record that the service mirrors and that has changed.
struct TChange {
    const TRecordOwner &Kind;
    QString Key, Last;
    HttpRequest Request;
    bool IsDeleted, IsTold = false;
    QString Refusal = {};
};

// Takes what the service has heard off the list. Answers what it has refused, for the user.
QStringList Refused(const std::vector<TChange> &changes)
{
    const QuietErrors quiet(*db1); // he may have logged out
    QStringList records;
    QString reason;
    for (const TChange &change : changes) {
        if (change.IsTold)
            db1->ExecuteCommand(Sql("EXECUTE ZOZUDUDID_TOLD ?, ?, ?", change.Kind.Context, change.Key, change.Last));
        if (!change.Refusal.isEmpty()) {
            records << QString("%1 - %2 could not be sent to ZozuDudid")
                           .arg(change.Kind.Name, change.Kind.NameOf(change.Key));
            reason = change.Refusal;
        }
    }
    return records.isEmpty() ? records : QStringList{Listed(records), reason};
}

void Told(const std::vector<TChange> &changes, const QString &silence)
{
    static bool wasSilent = false; // then the user knows
    QStringList texts = Refused(changes);
    if (!silence.isEmpty() && !wasSilent)
        texts << "The latest changes could not be sent to ZozuDudid. Korvel will send them again by itself." << silence;
    wasSilent = !silence.isEmpty();
    if (!texts.isEmpty())
        ShowMessageBox({.Text = texts.join("\n\n"), .Caption = "Information"});
}

// The service hears of a change some seconds later, whoever has made it and how (RecordChange_Added). The user goes on.
// What it doesn't answer to waits.
void TellOfChanges()
{
    static bool isTelling = false;
    if (isTelling || g_sZozuDudideeWebURL.isEmpty()) // the agency has left the service
        return;
    const auto changes = std::make_shared<std::vector<TChange>>();
    for (const TNamedRow &row : db1->Rows("EXECUTE ZOZUDUDID_CHANGES")) {
        const TKind &kind = *std::ranges::find(Kinds, row.Text("Context"),
                                               [](const TKind &each) { return RecordOwner(each.Owner).Context; });
        const QString key = row.Text("RecordKey");
        changes->push_back({.Kind = RecordOwner(kind.Owner),
                            .Key = key,
                            .Last = row.Text("LastKey"),
                            .Request = kind.Request(key, true),
                            .IsDeleted = !row.Flag("IsKnown")});
    }
    isTelling = !changes->empty();
    if (isTelling)
        InBackground(
            [changes] {
                for (TChange &change : *changes) { // without an answer the rest isn't tried
                    if (QCoreApplication::closingDown())
                        break; // a colleague tells of the rest
                    if (!change.IsDeleted)
                        change.Refusal = Post(change.Request);
                    change.IsTold = true;
                }
                return QString();
            },
            [changes](const QString &silence) {
                const auto done = qScopeGuard([] { isTelling = false; }); // one message at a time
                Told(*changes, silence);
            });
}
const bool Tells = (DesktopHooks::TellServices = TellOfChanges, true);

// What a record lacks for the service; empty when it is complete.
QString Lacks(const TKind &kind, const QString &id, const QString &name)
{
    const QString answer = db1->ExecuteCommand(Sql("EXECUTE ? ?, ?", SqlName(kind.Requirements), id, name));
    return answer == u"GOOD" ? QString() : answer;
}

void Tell(const QString &text)
{
    ShowMessageBox({.Text = text, .Caption = "Information"});
}

void SendOne(const TKind &kind, const QString &id, const QString &name)
{
    const WaitCursor wait;
    const QString what = kind.Name;
    if (const QString missing = Lacks(kind, id, name); !missing.isEmpty())
        return Tell(what + " could not be sent to ZozuDudid. " + missing);
    InBackground([request = kind.Request(id, false)] { return Post(request); },
                 [what, name](const QString &problem) {
                     Tell(what + " - " + name +
                          (problem.isEmpty() ? QString(" has been sent to ZozuDudid")
                                             : " could not be sent to ZozuDudid\n\n" + problem));
                 });
}

// A record of a list: what it lacks, or the request that sends it.
struct TOfMany {
    QString Name, Missing;
    HttpRequest Request;
};

// Sends them and tells of each what became of it. When the service does not answer, the rest isn't tried.
QString Sent(const TKind &kind, const std::vector<TOfMany> &records)
{
    QStringList sent, unsent;
    QString silence;
    for (const TOfMany &record : records) {
        QString problem = record.Missing.isEmpty() ? silence : record.Missing;
        try {
            if (problem.isEmpty())
                problem = Post(record.Request);
        } catch (const EHttp &error) {
            problem = silence = error.Message();
        }
        if (problem.isEmpty())
            sent << record.Name;
        else
            unsent << (record.Missing.isEmpty() ? record.Name : record.Missing);
    }
    QStringList texts;
    if (!sent.isEmpty())
        texts << QString("The following %1 were sent to ZozuDudid \n").arg(kind.Plural) + sent.join('\n');
    if (!unsent.isEmpty())
        texts << QString("The following %1 could not be sent to ZozuDudid \n").arg(kind.Plural) + unsent.join('\n');
    if (!silence.isEmpty())
        texts << silence;
    return texts.join("\n\n");
}

// Records as "id=name".
void SendAll(const TKind &kind, const QString &context, const QStringList &records)
{
    if (records.isEmpty())
        return Tell(QString("Please select %1 to send to ZozuDudid.").arg(kind.Choose));
    QStringList ids;
    for (const QString &record : records)
        ids << record.section('=', 0, 0);
    const QStringList open = OfOpenBranches(context, ids);
    const WaitCursor wait;
    std::vector<TOfMany> all;
    for (const QString &record : records) {
        const QString id = record.section('=', 0, 0), name = record.section('=', 1);
        if (open.contains(id))
            all.push_back({name, Lacks(kind, id, name), kind.Request(id, false)});
    }
    if (!all.empty())
        InBackground([&kind, all] { return Sent(kind, all); }, Tell);
}

ScreenEntered Many(TLoader loader, const char *screenId, const TKind &kind)
{
    return {{.Loader = loader,
             .ScreenID = screenId,
             .Open = [&kind, context = QString(screenId).left(2)](
                         const TOpenRequest &records) { SendAll(kind, context, records.More); },
             .IsCommand = true}};
}

const ScreenEntered Entered[] = {
    Many(TLoader::ZozuDudid_SendEmployees, "EM01", Employee),
    Many(TLoader::ZozuDudid_SendDivisions, "DV02", Division),
    Many(TLoader::ZozuDudid_SendContacts, "CT03", Contact),
    {{.Loader = TLoader::ZozuDudid_SendEmployee,
      .ScreenID = "EM01",
      .Open =
          [](const TOpenRequest &record) {
              const auto [first, last] = GetEmployeeFirstLastName(record.Key);
              SendOne(Employee, record.Key, first + ' ' + last);
          },
      .Of = KeyOf("EM"),
      .IsCommand = true}},
    {{.Loader = TLoader::ZozuDudid_SendContact,
      .ScreenID = "CT03",
      .Open = [](const TOpenRequest &record) { SendOne(Contact, record.Key, ContactNameFromID(record.Key)); },
      .Of = KeyOf("CT"),
      .IsCommand = true}},
    {{.Loader = TLoader::PostDivisionToZozuDudid,
      .ScreenID = "DV02",
      .Open =
          [](const TOpenRequest &record) {
              SendOne(Division, record.Key,
                      db1->ExecuteCommand(
                          Sql("SELECT Division_Name FROM DivisionMaster WHERE Division_ID = ?", record.Key)));
          },
      .Of = KeyOf("DV"),
      .IsCommand = true}}};
} // namespace
