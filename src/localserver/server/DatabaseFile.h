#pragma once

#include <string>

struct sqlite3;

namespace korvelsql
{
// An empty database: a file that only its owner reads, with a write-ahead log, its users, roles and rights.
void CreateDatabaseFile(const std::string &path);

// Gives a file of another origin, attached under a name, the same.
void PrepareDatabase(sqlite3 *handle, const std::string &name, const std::string &path);

} // namespace korvelsql
