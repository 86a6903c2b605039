#pragma once

#include "foundation/database/Database.h"

// Many statements in few questions: on a slow line each one counts. For whoever has a transaction open.
inline void ExecuteMany(TJexDatabase &database, const QStringList &statements)
{
    constexpr qsizetype atOnce = 100;
    for (qsizetype first = 0; first < statements.size(); first += atOnce)
        database.ExecuteCommand(statements.mid(first, atOnce).join(u'\n'));
}
