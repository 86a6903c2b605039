#include "localserver/driver/Answer.h"

#include <algorithm>

namespace korvelsql
{
bool HasError(const std::vector<Diagnostic> &messages)
{
    return std::any_of(messages.begin(), messages.end(), [](const Diagnostic &each) { return each.severity > 10; });
}

Outcome &Answer::Next()
{
    EndRows(); // an error may have cut them off
    if (outcomes.empty() || outcomes.back().rows || outcomes.back().count >= 0 || HasError(outcomes.back().messages))
        outcomes.emplace_back();
    return outcomes.back();
}

void Answer::Columns(std::vector<ResultColumn> columns)
{
    Outcome &next = Next();
    next.rows = std::make_shared<RowStore>(std::move(columns));
    inRows = true;
    if (onFirstRows && outcomes.size() == 1)
        onFirstRows(next);
}

void Answer::Row(sqlite3_stmt *row)
{
    outcomes.back().rows->Add(row);
}
void Answer::Row(std::span<const Value> row)
{
    outcomes.back().rows->Add(row);
}

void Answer::EndRows()
{
    if (!inRows)
        return;
    outcomes.back().rows->Finish(); // an error still belongs to the rows
    inRows = false;
}

void Answer::Count(std::int64_t rows)
{
    Next().count = static_cast<SQLLEN>(rows);
}

void Answer::Show(const Message &message)
{
    if (inRows) {
        outcomes.back().messagesAtEnd.push_back(DiagnosticOf(message));
        return;
    }
    if (outcomes.empty() || outcomes.back().rows || outcomes.back().count >= 0)
        outcomes.emplace_back();
    outcomes.back().messages.push_back(DiagnosticOf(message));
}

void Answer::JoinCounts()
{
    if (outcomes.size() < 2 || !std::all_of(outcomes.begin(), outcomes.end(), [](const Outcome &each) {
            return !each.rows && each.count >= 0 && each.messages.empty();
        }))
        return;
    SQLLEN sum = 0;
    for (const Outcome &each : outcomes)
        sum += each.count;
    outcomes.resize(1);
    outcomes.front().count = sum;
}

} // namespace korvelsql
