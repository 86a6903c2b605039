#pragma once

#include "foundation/database/SqlText.h"

// What the server works out by itself: SqlCode("GETDATE()").
struct SqlCode : SqlValue {
    explicit SqlCode(const char *code) { FText = QLatin1StringView(code); }
};

struct SqlColumn {
    const char *Name;
    SqlValue Value;
};

// An INSERT in which each value stands beside its column:
//
//     db1->ExecuteCommand(SqlInsert("GL_PENDING_TRANSACTION", {{"journal_id", journal}, {"dr_amount", amount}}));
//
// It ends with a blank, so that another statement can follow.
QString SqlInsert(const QString &table, std::initializer_list<SqlColumn> columns);
