#pragma once

#include "localserver/driver/Diagnostics.h"
#include "localserver/driver/RowStore.h"

#include <deque>
#include <functional>
#include <memory>

namespace korvelsql
{
// What SQLExecute or SQLMoreResults makes the current result: rows, or a count of changed rows, or only messages.
struct Outcome {
    std::shared_ptr<RowStore> rows;
    SQLLEN count = -1;
    std::vector<Diagnostic> messages;      // before it, or all there is
    std::vector<Diagnostic> messagesAtEnd; // told when the rows have been read
};

bool HasError(const std::vector<Diagnostic> &messages);

// Everything that a batch handed back, read to its end.
class Answer : public Results
{
public:
    void Columns(std::vector<ResultColumn> columns) override;
    void Row(sqlite3_stmt *row) override;
    void Row(std::span<const Value> row) override;
    void EndRows() override;
    void Count(std::int64_t rows) override;
    void Show(const Message &message) override;

    // An array of parameters runs its statement many times; their counts become one.
    void JoinCounts();

    std::deque<Outcome> outcomes;

    // Called when the batch begins with rows: they can be read while it goes on.
    std::function<void(const Outcome &)> onFirstRows;

private:
    Outcome &Next(); // takes over messages that are no error
    bool inRows = false;
};

} // namespace korvelsql
