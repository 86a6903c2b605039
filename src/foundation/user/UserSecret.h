#pragma once

#include "foundation/database/Database.h"

// A user's own password or key at an outside service: the profile only tells that there is one, by "(set)".
inline QString ReadUserSecret(const QString &user, const char *column, TJexDatabase &database)
{
    return database.ConfigSysReadNamed("CFG_UserProfile\\" + user + u'\\' + QLatin1StringView(column));
}
