// A statement of T-SQL as SQLite runs it: what the binder makes and the executor keeps.
#pragma once

#include "localserver/Results.h"
#include "localserver/language/Catalog.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <utility>
#include <vector>

struct sqlite3_stmt;
struct sqlite3_value;
struct sqlite3_context;

namespace korvelsql
{
// Rows that SQLite asks us for through "korvel_rows"(id, ...): the right side of an APPLY, a table function, inserted
// and deleted, a table of the server.
inline constexpr std::string_view noArgument = "4B4F5256454C"; // bytes in place of NULL

class RowSource
{
public:
    virtual ~RowSource() = default;
    // Calls emit for each row, values as they are kept in SQLite.
    using Emit = std::function<void(std::span<const Value>)>;
    virtual void Produce(std::span<sqlite3_value *const> arguments, const Emit &emit) = 0;
};

// The same for single values: "korvel_part"(id, ...).
class ValueSource : public RowSource
{
public:
    virtual void Compute(sqlite3_context *context, std::span<sqlite3_value *const> arguments) = 0;
};

// Where the value of "?n" comes from: a variable of the batch or procedure, or a literal that was lifted out of the
// text.
struct PlanParameter {
    int variable = -1;
    int literal = -1;
};

// A table whose meaning may change while the text stays: #work, @list.
struct Dependency {
    std::string name;
    TablePtr table;
};

struct Permission {
    std::string database, object;
    const char *right;
    std::set<std::string> columns = {}; // that are read
};

// A text for SQLite with its parameters.
struct Sentence {
    std::string sql;
    std::vector<PlanParameter> parameters;
    std::vector<Type> types;                         // of its columns
    std::vector<std::shared_ptr<RowSource>> sources; // "korvel_rows" knows them as long as they live
    sqlite3_stmt *statement = nullptr;
    bool running = false;

    Sentence() = default;
    Sentence(Sentence &&other) noexcept;
    Sentence &operator=(Sentence &&other) noexcept;
    ~Sentence();
};

struct Plan {
    std::uint64_t stamp = 0; // of the catalogue when it was made
    std::vector<Dependency> dependencies;
    std::vector<Permission> permissions;

    Sentence main;
    std::vector<ResultColumn> columns; // of a SELECT
    std::vector<int> assigned;         // SELECT @x = ...: the variable of each column; else empty
    std::vector<Type> assignedTypes;
    std::unique_ptr<Plan> inOrder; // the same with no need to sort: quick where the first rows are easy to find
    bool isInto = false;
    std::string locks; // the database that is to be locked although nothing is written yet: WITH (UPDLOCK)
    struct NewIdentity {
        std::int64_t seed, increment;
    };
    std::optional<NewIdentity> newIdentity; // SELECT IDENTITY(int, 1, 1) ... INTO

    // ---- INSERT, UPDATE, DELETE
    // An UPDATE or DELETE that SQLite can do alone is one sentence (direct). Else main reads the rows to be changed:
    // rowid, new values of `changed`, values for `variables`, and withRows all stored columns as they were; then write
    // changes row after row. An INSERT always writes by main; withRows it hands back the new rows.
    TablePtr target;
    std::string database; // to be locked; empty: a temporary table
    bool direct = false;
    bool withRows = false;
    bool instead = false;       // INSTEAD OF triggers do the work
    bool identityGiven = false; // SET IDENTITY_INSERT is on
    std::vector<int> changed;   // positions in target->columns
    std::vector<int> variables;
    std::vector<Type> variableTypes;
    Sentence write;
    std::unique_ptr<Sentence> rows; // a direct UPDATE as the reading of its rows, for keys that change places
    std::string viewName;           // WITH CHECK OPTION: viewCheck finds a rowid while its row belongs to the view
    Sentence viewCheck;
    std::unique_ptr<Plan> output;  // OUTPUT: a SELECT over the changed rows
    std::vector<Type> besideTypes; // of the columns of other tables in it: they come last in main
    // MERGE: main gives rowid, number of the action (from 1), the values of all actions, all stored columns.
    struct Action {
        MergeAction::What what;
        int first = 0;            // of its values
        std::vector<int> changed; // UPDATE: positions in target->columns
        std::vector<Type> types;
        Sentence write;
    };
    std::vector<Action> actions;
    // What changes with it by foreign keys and has triggers for that; the farthest first.
    struct Cascade {
        TablePtr table;
        StatementKind kind;
        std::vector<int> columns; // UPDATE: ids of those that are set
    };
    std::vector<Cascade> cascades;

    // #tables that a subquery searches again for each row around it, with the column: an index is made for that.
    std::vector<std::pair<TablePtr, std::string>> searched;

    // Conditions over variables alone, and the plans for their answers: Premises.cpp.
    std::vector<std::string> premises;
    Sentence premiseQuery;
    std::map<std::string, std::shared_ptr<Plan>> variants;

    ~Plan();
};

// What is known when a plan is made once more.
struct Premises {
    const std::vector<std::string> &texts;
    std::string answers;                          // '1', '0' and '?' for unknown
    const std::vector<PlanParameter> &parameters; // numbered as in the texts
};

} // namespace korvelsql
