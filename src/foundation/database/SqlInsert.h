#pragma once

#include "foundation/database/SqlText.h"

#include <vector>

// What the server works out by itself: SqlCode("GETDATE()").
struct SqlCode : SqlValue {
    explicit SqlCode(const char *code) { FText = QLatin1StringView(code); }
};

struct SqlColumn {
    const char *Name;
    SqlValue Value;
};
using SqlColumns = std::vector<SqlColumn>;

// An INSERT in which each value stands beside its column:
//
//     db1->ExecuteCommand(SqlInsert("GL_PENDING_TRANSACTION", {{"journal_id", journal}, {"dr_amount", amount}}));
//
// With a "FROM ..." it writes a row for each that is found there. It ends with a blank, so that another statement can
// follow.
QString SqlInsert(const QString &table, const SqlColumns &columns, const QString &from = {});

// An UPDATE in the same way; the condition comes without its WHERE.
QString SqlUpdate(const QString &table, const SqlColumns &columns, const QString &condition);

// A call of a procedure with many parameters, each beside its name, without the "@":
//
//     db1->ExecuteCommand(SqlExecute("AR_FINANCE_CHARGE_BUILD", {{"batch", batch}, {"minimumCharge", charge}}));
QString SqlExecute(const QString &procedure, const SqlColumns &parameters);
