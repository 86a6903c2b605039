// Runs T-SQL for one connection and keeps what lives between its batches: settings, temporary tables, cursors, the
// count of open transactions. The driver talks to the language through this header alone.
#pragma once

#include "localserver/Results.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
class Connection;

class Session
{
public:
    explicit Session(Connection &connection);
    ~Session(); // rolls back what is open
    Session(const Session &) = delete;
    Session &operator=(const Session &) = delete;

    // Runs a batch to its end; never throws: errors go to the results, and the batch goes on or ends as on SQL Server.
    // The parameters are variables of the batch: "@P1". Outputs are changed in place. Answers the value of a RETURN.
    int Run(std::string_view batch, std::span<Parameter> parameters, Results &results);

    // The columns of the first result set that the batch would give, without running it; none when it gives none.
    // Throws Error for what does not compile.
    std::vector<ResultColumn> Describe(std::string_view batch, std::span<const Parameter> parameters);

    // The type that a parameter is compared with, assigned to or given to, for SQLDescribeParam; in the order of the
    // names given. Type Null where nothing tells.
    std::vector<ResultColumn> DescribeParameters(std::string_view batch, std::span<const std::string> names);

    int OpenTransactions() const; // @@TRANCOUNT

    // As after connecting: no transaction, no temporary tables, cursors closed, settings at their defaults.
    void Reset();

private:
    std::unique_ptr<class Executor> executor;
};

} // namespace korvelsql
