#pragma once

#include "localserver/Results.h"
#include "localserver/driver/Odbc.h"
#include "localserver/values/Error.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// What the driver itself has to object to.
struct Failure {
    std::string state;
    std::string text;
    int native = 0;
};

// The call has failed, and its records stand in the handle already.
struct Reported {
};

struct Diagnostic {
    std::string state;
    int native = 0;
    std::string text; // with the tags of who speaks before it
    int severity = 16;
    int line = 0;
    std::string procedure;
    SQLLEN row = SQL_NO_ROW_NUMBER;
    SQLINTEGER column = SQL_NO_COLUMN_NUMBER;
};

// "[Korvel][SQL Server Driver][SQL Server]Invalid object name 'x'."
Diagnostic DiagnosticOf(const Message &message);
Diagnostic DiagnosticOf(const Error &error);

class Diagnostics
{
public:
    void Clear()
    {
        records.clear();
        result = SQL_SUCCESS;
    }
    void Add(Diagnostic record) { records.push_back(std::move(record)); }
    void Add(const Failure &failure);
    void Warn(const char *state, const std::string &text); // the call goes well with information

    std::vector<Diagnostic> records;
    SQLRETURN result = SQL_SUCCESS; // of the last call
};

} // namespace korvelsql
