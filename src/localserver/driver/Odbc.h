#pragma once

// ODBC's own headers, for the driver's sources only.
#include <sql.h>
#include <sqlext.h>
#include <sqltypes.h>
#include <sqlucode.h>

namespace korvelsql
{
// Of a statement, and our own: 1 lets its first rows be read while the server still finds the others, as on a network.
constexpr SQLINTEGER rowsEarlyAttribute = 1290;
} // namespace korvelsql
