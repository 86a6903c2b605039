#include "localserver/driver/Diagnostics.h"

#include <algorithm>
#include <array>

namespace korvelsql
{
namespace
{
struct StateOf {
    int native;
    const char *state;
};

// SQLSTATEs of SQL Server's errors; 42000 is for all others.
constexpr std::array states = std::to_array<StateOf>({
    {17, "08001"},    {207, "42S22"},   {208, "42S02"},   {213, "21S01"},   {220, "22003"},  {232, "22003"},
    {235, "22018"},   {241, "22007"},   {242, "22007"},   {245, "22018"},   {266, "25000"},  {295, "22007"},
    {296, "22007"},   {512, "21000"},   {515, "23000"},   {517, "22008"},   {547, "23000"},  {701, "HY001"},
    {1205, "40001"},  {1222, "HYT00"},  {1505, "23000"},  {1913, "42S11"},  {2601, "23000"}, {2627, "23000"},
    {2705, "42S21"},  {2714, "42S01"},  {3701, "42S02"},  {3902, "25000"},  {3903, "25000"}, {3930, "25000"},
    {4902, "42S02"},  {4924, "42S22"},  {8114, "22018"},  {8115, "22003"},  {8134, "22012"}, {8152, "22001"},
    {16916, "34000"}, {17809, "08004"}, {18456, "28000"}, {18470, "28000"},
});

std::string StateFor(int number, int severity)
{
    if (severity <= 10)
        return "01000";
    const auto found = std::lower_bound(states.begin(), states.end(), number,
                                        [](const StateOf &each, int wanted) { return each.native < wanted; });
    return found != states.end() && found->native == number ? found->state : "42000";
}

const char *const driverTags = "[Korvel][SQL Server Driver]";

} // namespace

Diagnostic DiagnosticOf(const Message &message)
{
    Diagnostic record;
    record.state = message.sqlState.empty() ? StateFor(message.number, message.severity) : message.sqlState;
    record.native = message.number;
    if (message.number == 0 && message.IsError())
        record.state = "HY008"; // cancelled
    record.severity = message.severity;
    record.text = std::string(driverTags) + "[SQL Server]" + message.text;
    record.line = message.line;
    record.procedure = message.procedure;
    return record;
}

Diagnostic DiagnosticOf(const Error &error)
{
    return DiagnosticOf(
        Message{.number = error.number, .severity = error.severity, .state = error.state, .text = error.text});
}

void Diagnostics::Add(const Failure &failure)
{
    Diagnostic record;
    record.state = failure.state;
    record.native = failure.native;
    record.text = driverTags + failure.text;
    records.push_back(std::move(record));
}

void Diagnostics::Warn(const char *state, const std::string &text)
{
    Add(Failure{state, text});
    records.back().severity = 10;
}

} // namespace korvelsql
