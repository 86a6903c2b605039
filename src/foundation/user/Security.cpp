#include "foundation/user/Security.h"

#include "foundation/database/Database.h"
#include "foundation/database/ShutOut.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"

#include <algorithm>

TJexSecurityManager JexSecurityManager;

// Small dialogs, whose screens have asked, and what nobody could work without: login, main window, messages, progress.
static constexpr const char *ForEverybody[] = {"UT01", "LG01", "MN01", "SP01", "SY01", "SY02", "UT04"};

// Empty for a user who has been shut out since the login.
static QString RightsVersion(TJexDatabase &database)
{
    const bool isToBeTold = database.FDisplayErrors;
    try {
        const QuietErrors quiet(database);
        return database.ExecuteCommand(
            QStringLiteral("IF HAS_DBACCESS(DB_NAME()) = 1 SELECT RightsVersion FROM CFG_CONFIGURATION"));
    } catch (const ESQLError &error) { // the server may refuse the question itself
        if (error.Message().contains(QLatin1StringView(ShutOut)))
            return {}; // the caller tells it once
        if (isToBeTold)
            ShowText(error.Message(), mtError);
        throw;
    }
}

void TJexSecurityManager::Initialize(TJexDatabase &database)
{
    const QString version = RightsVersion(database);
    std::map<QString, TJexSecurityType> levels;
    for (const QString &row : database.GetNColumnsToList(QStringLiteral("EXECUTE SECURITY_GET_OBJECTS"))) {
        // "EM01,2"; the last row of a name counts.
        const qsizetype comma = row.lastIndexOf(u',');
        const QStringView level = QStringView(row).mid(comma + 1).trimmed();
        const bool known = level.size() == 1 && level[0] >= u'0' && level[0] <= u'4';
        levels[row.left(comma).trimmed().toUpper()] = known ? TJexSecurityType(level[0].unicode() - u'0') : stNoAccess;
    }
    levels[QStringLiteral("DEAD")] = stUnknown; // a screen without an id
    for (const char *id : ForEverybody)
        levels[QString::fromLatin1(id)] = stReadWriteChangeDelete;
    FLevels = std::move(levels);
    FVersion = version;
    FInitialized = true;
}

void TJexSecurityManager::Renew()
{
    const quint64 action = HandlerScope::Innermost();
    const bool isOwn = db1 && db1->Active() && db1->FUserName.compare(User.ID, Qt::CaseInsensitive) == 0;
    if (!FInitialized || !isOwn || StatementRunning::Any() || (action && action == std::exchange(FAction, action)))
        return;
    const QString version = RightsVersion(*db1);
    const bool isTold = std::exchange(FIsShutOut, version.isEmpty());
    if (FIsShutOut && !isTold)
        throw Exception(ShutOut);
    if (FIsShutOut)
        return; // what is open can be closed
    if (version == FVersion)
        return;
    Initialize(*db1);
    User.ReadSettings(*db1);
    Fire(OnRenewed);
    Fire(OnRenewedOpen);
}

TJexSecurityType TJexSecurityManager::GetObjSecurity(const QString &object) const
{
    const auto found = FLevels.find(object.trimmed().toUpper());
    return found == FLevels.end() ? stNoAccess : found->second;
}

bool TJexSecurityManager::HasObjectSecurity(const QString &object) const
{
    return GetObjSecurity(object) <= stRead;
}

TJexSecurityType TJexSecurityManager::GetFormIDSecurity(const QString &screenId) const
{
    if (!FInitialized)
        return stReadWriteChangeDelete;
    const auto found = FLevels.find(screenId.trimmed().toUpper());
    return found == FLevels.end() ? stUnknown : found->second;
}

QString TJexSecurityManager::ErrorMessage(const QString &screenId)
{
    const QString screen =
        screenId.trimmed().isEmpty() ? QStringLiteral("this screen") : QStringLiteral("screen ") + screenId;
    return QStringLiteral("You do not have sufficient access rights to see %1.\r\n\r\n"
                          "Please contact your System Administrator.")
        .arg(screen);
}

bool Allows(const QString &object, TJexSecurityType least)
{
    JexSecurityManager.Renew();
    return JexSecurityManager.GetFormIDSecurity(object) <= least;
}

static bool AllowsOrTells(const QString &object, TJexSecurityType least, const QString &refusal)
{
    const bool may = Allows(object, least);
    if (!may)
        ShowText(refusal, mtError);
    return may;
}

bool MayChange(const QString &screenId, const QString &refusal)
{
    return AllowsOrTells(screenId, stReadWriteChange, refusal);
}

bool MayDelete(const QString &screenId)
{
    return AllowsOrTells(screenId, stReadWriteChangeDelete,
                         QStringLiteral("You don't have permission to delete this record."));
}

QStringList OfClosedBranches(const QString &context, const QString &ids)
{
    // Each answers every record with its branches. What belongs to several records may be seen with any of them.
    static constexpr struct {
        const char *Context, *Question;
    } branches[] = {
        {"EM", "SELECT Employee_ID, branch_id FROM EmployeeMaster WHERE Employee_ID IN "},
        {"CBP", "SELECT BillingProfileKey, ProfitCenterKey FROM CustomerBillingProfile WHERE BillingProfileKey IN "},
        {"DV", "SELECT Division_ID, branch_id FROM DivisionMaster WHERE Division_ID IN "},
        {"CT",
         "SELECT C.Contact_ID, D.branch_id FROM ContactMaster C INNER JOIN DivisionMaster D ON D.Division_ID = C.Division_ID "
         "WHERE C.Contact_ID IN "},
        {"OM", "SELECT Order_ID, branch_id FROM OrderMaster WHERE Order_ID IN "},
        {"OC", "SELECT Order_ID, branch_id FROM OrderMaster WHERE Order_ID IN "},
        {"OA",
         "SELECT A.Assignment_ID, O.branch_id FROM OrderAssignment A INNER JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
         "WHERE A.Assignment_ID IN "},
        {"MERIT", "SELECT T.Merit_ID, O.branch_id FROM Tamsin_AssignmentMerit T "
                  "INNER JOIN OrderAssignment A ON A.Assignment_ID = T.Assignment_ID "
                  "INNER JOIN OrderMaster O ON O.Order_ID = A.Order_ID WHERE T.Merit_ID IN "},
        {"SATISFACTION", "SELECT T.Satisfaction_ID, O.branch_id FROM Tamsin_EmployeeSatisfaction T "
                         "INNER JOIN OrderAssignment A ON A.Assignment_ID = T.Assignment_ID "
                         "INNER JOIN OrderMaster O ON O.Order_ID = A.Order_ID WHERE T.Satisfaction_ID IN "},
        {"HISTORY", "SELECT H.History_ID, E.branch_id, D.branch_id, O.branch_id FROM dbo.History H "
                    "LEFT JOIN EmployeeMaster E ON E.Employee_ID = H.Employee_ID "
                    "LEFT JOIN DivisionMaster D ON D.Division_ID = H.Division_ID "
                    "LEFT JOIN OrderMaster O ON O.Order_ID = H.Order_ID WHERE H.History_ID IN "},
        {"PLANNER", "SELECT P.PlannerKey, E.branch_id, D.branch_id, O.branch_id FROM Planner P "
                    "LEFT JOIN EmployeeMaster E ON E.Employee_ID = P.EmployeeKey "
                    "LEFT JOIN DivisionMaster D ON D.Division_ID = P.DivisionKey "
                    "LEFT JOIN OrderMaster O ON O.Order_ID = P.OrderKey WHERE P.PlannerKey IN "},
    };
    QStringList closed;
    if (!db1->UsingBranchSecurity())
        return closed;
    const auto known = std::ranges::find_if(branches, [&](const auto &branch) {
        return context.compare(QLatin1StringView(branch.Context), Qt::CaseInsensitive) == 0;
    });
    if (known == std::end(branches))
        return closed;
    const QStringList open = db1->GetOneColumn(QStringLiteral("SELECT BranchKey FROM SecurityFilterUserBranches"), 1);
    for (const QString &keys : BuildSQLInLists(ids.split(u',')))
        for (QStringList of : db1->GetRows(QString::fromLatin1(known->Question) + u'(' + keys + u')')) {
            const QString id = of.takeFirst().trimmed();
            of.removeAll(QString());
            if (!of.isEmpty() && std::ranges::none_of(of, [&](const QString &branch) {
                    return open.contains(branch, Qt::CaseInsensitive);
                }))
                closed << id;
        }
    return closed;
}

bool IsOfOpenBranch(const QString &context, const QString &ids)
{
    return OfClosedBranches(context, ids).isEmpty();
}

bool CheckBranchSecurity(const QString &context, const QString &ids)
{
    const bool isOpen = IsOfOpenBranch(context, ids);
    if (!isOpen)
        ShowText(QStringLiteral("You are not allowed to see this screen due to branch security settings"), mtError);
    return isOpen;
}
