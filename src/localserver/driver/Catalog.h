#pragma once

#include "localserver/driver/Handles.h"

#include <optional>

namespace korvelsql
{

// ODBC's catalogue functions are system procedures of SQL Server; what was not given is NULL.
using Name = std::optional<std::string>;

SQLRETURN QueryCatalog(Statement &statement, const char *procedure,
                       std::initializer_list<std::pair<const char *, Name>> arguments);

} // namespace korvelsql
