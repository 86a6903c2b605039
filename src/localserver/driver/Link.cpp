#include "localserver/driver/Handles.h"
#include "localserver/driver/Watchdog.h"

namespace korvelsql
{
void Link::Connect(const ConnectRequest &request)
{
    connection = std::make_unique<Connection>(request);
    session = std::make_unique<Session>(*connection);
    isTrusted = request.isTrusted;
    if (!autocommit)
        RunQuietly("SET IMPLICIT_TRANSACTIONS ON");
}

void Link::Disconnect()
{
    statements.clear();
    descriptors.clear();
    session.reset();
    connection.reset();
}

Connection &Link::Open()
{
    if (!connection)
        throw Failure{"08003", "Connection not open"};
    return *connection;
}

void Link::Run(std::string_view batch, std::span<Parameter> parameters, Answer &answer, SQLULEN timeout)
{
    const std::lock_guard guard(running);
    const Watchdog watchdog(Open(), timeout);
    session->Run(batch, parameters, answer);
    answer.EndRows(); // an error may have cut them off
    if (!watchdog.HasBitten())
        return;
    for (Outcome &outcome : answer.outcomes)
        for (auto *messages : {&outcome.messages, &outcome.messagesAtEnd})
            for (Diagnostic &each : *messages)
                if (each.state == "HY008") {
                    each.state = "HYT00";
                    each.text = "[Korvel][SQL Server Driver]Query timeout expired";
                }
}

void Link::RunQuietly(const std::string &batch)
{
    Answer answer;
    Run(batch, {}, answer);
    for (const Outcome &outcome : answer.outcomes)
        for (const Diagnostic &each : outcome.messages)
            if (each.severity > 10) {
                diagnostics.records = outcome.messages;
                throw Reported();
            }
}

// ---------------------------------------------------------------- descriptors

Binding &Descriptor::At(std::size_t number)
{
    if (bindings.size() < number)
        bindings.resize(number);
    return bindings[number - 1];
}

const Binding *Descriptor::Find(std::size_t number) const
{
    return number >= 1 && number <= bindings.size() && bindings[number - 1].isBound ? &bindings[number - 1] : nullptr;
}

void *Place(const Binding &, const Descriptor &descriptor, void *base, SQLLEN elementSize, SQLULEN row)
{
    if (!base)
        return nullptr;
    const SQLLEN step =
        descriptor.bindType == SQL_BIND_BY_COLUMN ? elementSize : static_cast<SQLLEN>(descriptor.bindType);
    return static_cast<char *>(base) + (descriptor.offset ? *descriptor.offset : 0) + static_cast<SQLLEN>(row) * step;
}

} // namespace korvelsql
