#pragma once

#include "localserver/server/Connection.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// "DSN=payroll;UID=sa;PWD={a;b}": the keys in their order, each found without case.
class ConnectionString
{
public:
    explicit ConnectionString(std::string_view text);

    const std::string *Find(std::string_view key) const;
    void Add(std::string_view key, std::string value); // unless the key is there already

    // With what the data source's entry in the driver manager's files adds.
    void AddDataSource();
    ConnectRequest Request() const;
    std::string Text() const; // what SQLDriverConnect hands back

private:
    struct Entry {
        std::string key, value;
    };
    std::vector<Entry> entries;
};

} // namespace korvelsql
