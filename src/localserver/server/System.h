#pragma once

#include "localserver/Results.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The procedures and tables of the server itself. What concerns a database's objects (sysobjects, sp_rename ...) is the
// language's.

namespace korvelsql
{
class Connection;

// A procedure written in C++: sp_addlogin, sp_adduser, sp_start_job ...
struct SystemProcedure {
    struct Argument {
        std::string_view name; // "@loginame"
        Type type;
        bool optional = true; // missing: NULL
        bool output = false;
    };
    std::string_view name;
    std::vector<Argument> arguments;
    // Values by position, converted to their types; answers the return value; throws Error.
    std::function<int(Connection &, std::span<Value> arguments, Results &)> run;
};
const SystemProcedure *FindSystemProcedure(std::string_view name); // without case; nullptr: not one of these

// A table that is computed when it is read: sysprocesses, syslogins, sysdatabases (master), sysjobs (msdb), sysusers
// (all). In SQLite it is a table-valued function that Connection has registered: SELECT name FROM
// "sys$sysusers"('payroll').
struct SystemTable {
    using Emit = std::function<void(std::span<const Value>)>;

    std::string_view name;
    std::string_view database; // the only one that has it; empty: each has its own
    std::vector<ResultColumn> columns;
    std::function<void(Connection &, const std::string &database, const Emit &)> rows;
};
const SystemTable *FindSystemTable(std::string_view database, std::string_view name);

void RegisterSystemTables(Connection &connection);

} // namespace korvelsql
