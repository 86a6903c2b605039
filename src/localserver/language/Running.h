// A prepared sentence while it runs: its parameters bound, given back at the end.
#pragma once

#include "localserver/language/Executor.h"

#include <sqlite3.h>

namespace korvelsql
{
class Executor::Running
{
public:
    // The values of variables and literals come from the current frame; copied when the statement assigns variables.
    Running(Executor &executor, Sentence &sentence, const Plan *plan, bool copies = false);
    Running(Executor &executor, Sentence &sentence, const Plan *plan, std::span<const Value> values);
    ~Running();
    Running(const Running &) = delete;
    Running &operator=(const Running &) = delete;

    bool Step(); // false at the end; throws Error
    void Bind(std::span<const Value> values, int first = 1);
    void Again(); // back to the start, to run with other values
    sqlite3_stmt *Statement() const { return statement; }
    Value Column(int column) const
    {
        return Value::Column(statement, column, sentence.types[static_cast<std::size_t>(column)]);
    }

private:
    void Prepare();

    Executor &executor;
    Sentence &sentence;
    const Plan *plan;
    sqlite3_stmt *statement = nullptr;
    bool isOwn = false; // the sentence's own statement was busy
    std::vector<Value> held;
};

} // namespace korvelsql
