#include "foundation/Security.h"

#include "foundation/Database.h"

TJexSecurityManager JexSecurityManager;

void TJexSecurityManager::Initialize(TJexDatabase &database)
{
    std::map<QString, TJexSecurityType> levels;
    for (const QString &row : database.GetNColumnsToList(QStringLiteral("EXECUTE SECURITY_GET_OBJECTS"))) {
        // "EM01,2"; the last row of a name counts.
        const qsizetype comma = row.lastIndexOf(u',');
        const QStringView level = QStringView(row).mid(comma + 1).trimmed();
        const bool known = level.size() == 1 && level[0] >= u'0' && level[0] <= u'4';
        levels[row.left(comma).trimmed().toUpper()] = known ? TJexSecurityType(level[0].unicode() - u'0') : stNoAccess;
    }
    levels[QStringLiteral("DEAD")] = stUnknown; // a screen without an id
    FLevels = std::move(levels);
    FInitialized = true;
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
