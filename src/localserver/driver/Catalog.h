#pragma once

#include "localserver/driver/Handles.h"

#include <optional>

namespace korvelsql
{
// ODBC's catalogue functions are system procedures of SQL Server; what was not given is NULL.
using Name = std::optional<std::string>;
using CatalogArguments = std::vector<std::pair<std::string, Name>>;

SQLRETURN QueryCatalog(Statement &statement, const char *procedure, const CatalogArguments &arguments);

} // namespace korvelsql
