#include "localserver/Session.h"

#include "localserver/language/Executor.h"

namespace korvelsql
{
Session::Session(Connection &connection) : executor(std::make_unique<Executor>(connection)) {}
Session::~Session() = default;

int Session::Run(std::string_view batch, std::span<Parameter> parameters, Results &results)
{
    return executor->Run(batch, parameters, results);
}

std::vector<ResultColumn> Session::Describe(std::string_view batch, std::span<const Parameter> parameters)
{
    return executor->Describe(batch, parameters);
}

std::vector<ResultColumn> Session::DescribeParameters(std::string_view batch, std::span<const std::string> names)
{
    return executor->DescribeParameters(batch, names);
}

int Session::OpenTransactions() const
{
    return executor->transactions;
}

void Session::Reset()
{
    executor->Reset();
}

} // namespace korvelsql
