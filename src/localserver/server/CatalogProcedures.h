#pragma once

#include "localserver/server/System.h"

namespace korvelsql
{
// sp_tables, sp_columns, sp_sproc_columns ...: what ODBC's catalogue functions ask for.
std::vector<SystemProcedure> CatalogProcedures();

} // namespace korvelsql
