// The timesheet service: it mirrors employees, customers and their orders, and collects the hours. It is only told what
// has changed, and fetches the record itself.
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

namespace
{
struct TKind {
    const char *DataType, *Created, *Updated;
    const char *Changed; // whose update did not arrive, unless the screen names it
    const char *Name = "", *Plural = "", *Choose = "", *Requirements = "";
};
constexpr TKind Employee{"Candidate", "CandidateCreated", "CandidateUpdated", "Payroll Master",
                         "Employee",  "employees",        "employee(s)",      "HALVERN_REQUIREMENTS_EMPLOYEE"};
constexpr TKind Division{"Location", "Created",   "Updated",     "Division",
                         "Division", "divisions", "Division(s)", "HALVERN_REQUIREMENTS_DIVISION"};
constexpr TKind Contact{"Contact", "Created",  "Updated",    "Contact",
                        "Contact", "contacts", "contact(s)", "HALVERN_REQUIREMENTS_CONTACT"};
constexpr TKind Customer{"Company", "Created", "Updated", "Customer"};
constexpr TKind Order{"Job", "Updated", "Updated", "Order"};
constexpr TKind Assignment{"Assignment", "Updated", "Updated", "Assignment"};

HttpRequest Notification(const TKind &kind, const char *event, const QString &id)
{
    return {.Url = g_sZozuDudideeWebURL,
            .Body = FormBody({{"ProviderType", "Korvel"},
                              {"ProviderKey", g_sZozuDudidAPIKey},
                              {"DataType", kind.DataType},
                              {"EventType", event},
                              {"ParameterName", "id"},
                              {"ParameterValue", id.trimmed()}}),
            .ContentType = "application/x-www-form-urlencoded",
            .UserName = g_sZozuDudidAPIUserName,
            .Password = g_sZozuDudidAPIPassword};
}

// Empty when the service has taken it. Raises EHttp when there is no service.
QString Post(const HttpRequest &request)
{
    const HttpResponse answer = HttpSend(request);
    return answer.Ok() ? QString() : QString("The timesheet service rejected the request (%1).").arg(answer.Status);
}

// A record that the service knows was saved, or several. Whoever saved them goes on working.
void TellOfChange(const TKind &kind, const TOpenRequest &record)
{
    if (g_sZozuDudideeWebURL.isEmpty())
        return; // the agency has left the service
    const bool isNew = record.Context.startsWith(u'C', Qt::CaseInsensitive);
    const QString name = &kind == &Contact        ? "Contact - " + ContactNameFromID(record.Key.section(',', 0, 0))
                         : !record.More.isEmpty() ? record.More.first()
                                                  : QString(QLatin1String(kind.Changed));
    std::vector<HttpRequest> requests;
    for (const QString &id : record.Key.split(','))
        requests.push_back(Notification(kind, isNew ? kind.Created : kind.Updated, id));
    InBackground(
        [requests] {
            QString problem;
            for (const HttpRequest &request : requests) // when there is no service, the rest isn't tried
                if (const QString refusal = Post(request); problem.isEmpty())
                    problem = refusal;
            return problem;
        },
        [name](const QString &problem) {
            if (!problem.isEmpty())
                ShowMessageBox(
                    {.Text = name + " could not be sent to ZozuDudid\n\n" + problem, .Caption = "Information"});
        });
}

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
    InBackground([request = Notification(kind, kind.Created, id)] { return Post(request); },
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
            all.push_back({name, Lacks(kind, id, name), Notification(kind, kind.Created, id)});
    }
    if (!all.empty())
        InBackground([&kind, all] { return Sent(kind, all); }, Tell);
}

// The save of a record tells of it, whoever has saved.
ScreenEntered Changes(TLoader loader, const TKind &kind)
{
    return {{.Loader = loader,
             .ScreenID = ForEverybody,
             .Open = [&kind](const TOpenRequest &record) { TellOfChange(kind, record); },
             .IsCommand = true}};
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
    Changes(TLoader::ZozuDudid_PostEmployee, Employee),
    Changes(TLoader::ZozuDudid_PostDivision, Division),
    Changes(TLoader::ZozuDudid_PostContact, Contact),
    Changes(TLoader::SendCustomerToZozuDudid, Customer),
    Changes(TLoader::SendOrderToZozuDudid, Order),
    Changes(TLoader::SendAssignmentToZozuDudid, Assignment),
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
