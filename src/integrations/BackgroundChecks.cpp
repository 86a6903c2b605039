// Background checks of employees at an outside service: the request is a form that the user completes there, in the
// browser; the program asks how far it is.
#include "employees/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/user/UserSecret.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Background.h"
#include "platform/net/BrowserForm.h"
#include "platform/net/Http.h"
#include "platform/system/OpenUrl.h"
#include "platform/system/SaveFile.h"

#include <QFile>
#include <memory>

namespace
{
using TFields = QList<std::pair<QString, QString>>;

QString ServiceAddress()
{
    QString address = db1->ConfigSysReadString(Setting::BackgroundCheckTestURL);
    if (address.isEmpty())
        address = db1->ConfigSysReadString(Setting::BackgroundCheckIntegrationURL);
    if (address.isEmpty())
        throw Exception("Please enter a value into config key Employee\\BackgroundCheck\\IntegrationURL.");
    return address.endsWith('/') ? address : address + '/';
}

// The agency's account, or the user's own.
TFields Account()
{
    if (db1->ConfigSysReadString(Setting::BackgroundCheckSiteLoginType).compare(u"SINGLE", Qt::CaseInsensitive) == 0)
        return {{"ClientID", db1->ConfigSysReadString(Setting::BackgroundCheckClientID)},
                {"SubClientID", db1->ConfigSysReadString(Setting::BackgroundCheckSubClientID)},
                {"AuthKey", db1->ConfigSysReadString(Setting::BackgroundCheckAuthKey)}};
    return {{"ClientID",
             db1->ExecuteCommand(Sql("SELECT TalentWise_ClientID FROM CFG_UserProfile WHERE User_ID = ?", User.ID))},
            {"SubClientID", {}},
            {"AuthKey", ReadUserSecret(User.ID, "TalentWise_AuthKey", *db1)}};
}

// The fields of a request are a line each; the account joins them only on the way to the browser.
QString PrepareRequest(const QString &file, const QString &employee)
{
    ServiceAddress(); // or nothing is requested at all
    const QString batch = db1->ExecuteCommand(Sql("EXECUTE BC_Open_Batch ?, 'ITW'", employee));
    QString lines = "batch\t" + batch + '\n';
    for (const QStringList &field : db1->GetRows(Sql("EXECUTE BC_ITW_REQUEST_TEMPLATE ?", batch.toInt())))
        lines += field[0] + '\t' + QString(field[1]).simplified() + '\n';
    SaveFile(file, lines.toUtf8());
    return batch;
}

void ShowPage(const QString &page, const QString &, const QString &, bool isRequest)
{
    if (!isRequest) { // a report, whose address the service has given
        const QUrl report(page, QUrl::StrictMode);
        if (report.scheme() != u"https" || !OpenUrl(report))
            throw Exception("The report can't be shown because the service did not give a secure web address.");
        return;
    }
    QFile file(page);
    if (!file.open(QFile::ReadOnly))
        throw Exception(page + " can't be read.");
    QUrl address(ServiceAddress());
    TFields fields = Account();
    int batch = 0;
    for (const QString &line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts)) {
        const QString name = line.section('\t', 0, 0), value = line.section('\t', 1);
        if (name == u"action")
            address = address.resolved(QUrl(value));
        else if (name == u"batch")
            batch = value.toInt();
        else
            fields.append({name, value});
    }
    if (address.scheme() != u"https" && address.host() != u"127.0.0.1") // the account goes with it
        throw Exception("The address of the background-check service must begin with https://.");
    PostInBrowser(address, fields);
    db1->ExecuteCommand(Sql("UPDATE BC_Batch SET Status = 'SUB' WHERE Batch_ID = ?", batch));
}

// "COMPLETE https://...", as the database reads the service's answer; empty after telling why there is none.
void Status(const QString &employee, const std::function<void(const QString &status)> &then)
{
    const TFields fields = Account() + TFields{{"ClientRefID", employee}};
    const HttpRequest request{.Url = ServiceAddress() + "ats_status.php?" + QString::fromLatin1(FormBody(fields)),
                              .TimeoutSeconds = 30};
    const auto said = std::make_shared<QString>();
    InBackground(
        [request, said] {
            const HttpResponse answer = HttpSend(request);
            *said = QString::fromUtf8(answer.Body.left(100'000));
            return answer.Ok()
                       ? QString()
                       : QString("The background-check service did not return the status (%1).").arg(answer.Status);
        },
        [said, then](const QString &problem) {
            if (!problem.isEmpty())
                ShowMessageBox({.Text = problem, .Type = TMsgType::Warning});
            then(problem.isEmpty() ? db1->ExecuteCommand(Sql("EXECUTE BC_ITW_CheckStatus ?", *said)) : QString());
        });
}

const bool Offered = [] {
    EmployeeHooks::PrepareBackgroundRequest = PrepareRequest;
    EmployeeHooks::ShowBackgroundPage = ShowPage;
    EmployeeHooks::BackgroundStatus = Status;
    return true;
}();
} // namespace
