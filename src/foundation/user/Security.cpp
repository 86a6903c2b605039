#include "foundation/user/Security.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"

TJexSecurityManager JexSecurityManager;

// Empty for a user who has been shut out since the login.
static QString RightsVersion(TJexDatabase &database)
{
    return database.ExecuteCommand(
        QStringLiteral("IF HAS_DBACCESS(DB_NAME()) = 1 SELECT RightsVersion FROM CFG_CONFIGURATION"));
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
    levels[QStringLiteral("DEAD")] = stUnknown;               // a screen without an id
    levels[QStringLiteral("UT01")] = stReadWriteChangeDelete; // small dialogs: their screens have asked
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
    if (version.isEmpty())
        throw Exception("You have no access to this database any more.\n\nPlease contact your System Administrator.");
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

bool TJexSecurityManager::Allows(const QString &object, TJexSecurityType least) const
{
    return !FInitialized || GetObjSecurity(object) <= least;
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

bool MaySee(const QString &screenId)
{
    JexSecurityManager.Renew();
    return JexSecurityManager.GetFormIDSecurity(screenId) <= stRead;
}

bool MayChange(const QString &screenId, const QString &refusal)
{
    JexSecurityManager.Renew();
    const bool may = JexSecurityManager.GetFormIDSecurity(screenId) <= stReadWriteChange;
    if (!may)
        ShowText(refusal, mtError);
    return may;
}

bool MayDelete(const QString &screenId)
{
    JexSecurityManager.Renew();
    const bool may = JexSecurityManager.GetFormIDSecurity(screenId) == stReadWriteChangeDelete;
    if (!may)
        ShowText(QStringLiteral("You may not delete this record."), mtError);
    return may;
}

bool CheckBranchSecurity(const QString &context, const QString &id)
{
    static constexpr struct {
        const char *Context, *Question;
    } branches[] = {
        {"EM", " SELECT branch_id FROM EmployeeMaster WHERE EMPLOYEE_ID = ?"},
        {"CBP", " SELECT ProfitCenterKey FROM CustomerBillingProfile WHERE BillingProfileKey = ?"},
        {"DV", " SELECT branch_id FROM DivisionMaster WHERE DIVISION_ID = ?"},
        {"CT", " SELECT D.branch_id FROM ContactMaster C INNER JOIN DivisionMaster D ON D.Division_ID = C.Division_ID "
               "WHERE C.CONTACT_ID = ?"},
        {"OM", " SELECT branch_id FROM OrderMaster WHERE ORDER_ID = ?"},
        {"OA", " SELECT O.branch_id FROM OrderAssignment A INNER JOIN OrderMaster O ON O.ORDER_ID = A.ORDER_ID "
               "WHERE A.ASSIGNMENT_ID = ?"},
    };
    if (!db1->UsingBranchSecurity())
        return true;
    for (const auto &known : branches) {
        if (context.compare(QLatin1StringView(known.Context), Qt::CaseInsensitive) != 0)
            continue;
        const QString branch = db1->OKExecuteCommand(Sql(known.Question, id));
        if (branch.isEmpty() ||
            !db1->OKExecuteCommand(
                    Sql(" SELECT BranchKey FROM SecurityFilterUserBranches  WHERE BranchKey = ?", branch))
                 .isEmpty())
            return true;
        ShowText(QStringLiteral("You are not allowed to see this screen due to branch security settings"), mtError);
        return false;
    }
    return true;
}
