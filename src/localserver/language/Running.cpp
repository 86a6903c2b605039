#include "localserver/language/Running.h"

#include "localserver/server/Connection.h"

namespace korvelsql
{
Sentence::Sentence(Sentence &&other) noexcept
{
    *this = std::move(other);
}

Sentence &Sentence::operator=(Sentence &&other) noexcept
{
    std::swap(sql, other.sql);
    std::swap(parameters, other.parameters);
    std::swap(types, other.types);
    std::swap(sources, other.sources);
    std::swap(statement, other.statement);
    std::swap(running, other.running);
    return *this;
}

Sentence::~Sentence()
{
    sqlite3_finalize(statement);
}

Plan::~Plan() = default;

void Executor::Running::Prepare()
{
    if (plan && !plan->locks.empty() && executor.transactions > 0)
        executor.BeginWriting(plan->locks);
    if (sentence.running || !sentence.statement) {
        isOwn = sentence.running;
        if (sqlite3_prepare_v3(executor.connection.Handle(), sentence.sql.c_str(),
                               static_cast<int>(sentence.sql.size() + 1), isOwn ? 0 : SQLITE_PREPARE_PERSISTENT,
                               &statement, nullptr) != SQLITE_OK)
            throw executor.ErrorOf(sqlite3_extended_errcode(executor.connection.Handle()), plan);
        if (!isOwn)
            sentence.statement = statement;
    } else {
        statement = sentence.statement;
    }
    if (executor.activeSentences++ == 0) {
        executor.connection.GetSettings().TakeTime();
        executor.pending = nullptr;
    }
    if (!isOwn)
        sentence.running = true;
}

Executor::Running::Running(Executor &executor, Sentence &sentence, const Plan *plan, bool copies)
    : executor(executor), sentence(sentence), plan(plan)
{
    Prepare();
    const Frame &frame = *executor.frame;
    if (copies)
        held.reserve(sentence.parameters.size());
    int number = 0;
    for (const PlanParameter &parameter : sentence.parameters) {
        const Value *value = parameter.variable >= 0 ? &frame.variables[static_cast<std::size_t>(parameter.variable)]
                                                     : &frame.literals[static_cast<std::size_t>(parameter.literal)];
        if (copies)
            value = &held.emplace_back(*value);
        value->Bind(statement, ++number);
    }
}

Executor::Running::Running(Executor &executor, Sentence &sentence, const Plan *plan, std::span<const Value> values)
    : executor(executor), sentence(sentence), plan(plan)
{
    Prepare();
    Bind(values);
}

Executor::Running::~Running()
{
    --executor.activeSentences;
    if (isOwn) {
        sqlite3_finalize(statement);
        return;
    }
    sqlite3_reset(statement);
    sentence.running = false;
}

void Executor::Running::Bind(std::span<const Value> values, int first)
{
    for (const Value &value : values)
        value.Bind(statement, first++);
}

void Executor::Running::Again()
{
    sqlite3_reset(statement);
}

bool Executor::Running::Step()
{
    const int code = sqlite3_step(statement);
    if (code == SQLITE_ROW)
        return true;
    if (code == SQLITE_DONE)
        return false;
    throw executor.ErrorOf(code, plan);
}

} // namespace korvelsql
