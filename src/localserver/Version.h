#pragma once

namespace korvelsql
{
// The version of SQL Server whose behaviour the local server follows, as its drivers report it.
extern const char *const productVersion;

} // namespace korvelsql
