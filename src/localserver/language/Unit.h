// What one statement changes: kept as a whole or undone as a whole.
#pragma once

#include "localserver/language/Executor.h"

namespace korvelsql
{
// Others have changed tables or triggers since a statement was planned, as an update of the agency's database does
// while people work: it is planned again.
struct DefinitionsChanged : Error {
    DefinitionsChanged() : Error(2801, "The definition of an object has changed since it was compiled.") {}
};

struct Executor::Unit {
    // database: the one that is written to; empty for temporary tables. hasSteps: more than one SQLite statement.
    Unit(Executor &executor, const std::string &database, bool hasSteps);
    ~Unit();
    Unit(const Unit &) = delete;
    Unit &operator=(const Unit &) = delete;
    void Keep();
    void Undo(); // may go on afterwards

private:
    Executor &executor;
    bool isTransaction = false; // begun for this statement alone
    std::string savepoint;
    bool isOpen = true;
    std::uint64_t stamp; // of the catalogue before
    int lastTable;       // #tables have ids below 0, each new one the next
};

// Steps into a procedure, function, trigger or text, and out again with the settings, the database and the temporary
// tables as they were.
class Executor::Visit
{
public:
    Visit(Executor &executor, Frame &inner);
    ~Visit();
    Visit(const Visit &) = delete;
    Visit &operator=(const Visit &) = delete;

private:
    Executor &executor;
    Frame &inner;
    Frame *caller;
    Options options;
    std::string database;
    std::string identityInsert;
};

} // namespace korvelsql
