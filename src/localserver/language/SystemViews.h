// The tables and views that tell of a database's objects: sysobjects, sys.columns, INFORMATION_SCHEMA.TABLES ... over
// the catalogue's own tables.
#pragma once

#include "localserver/values/Type.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// Its SQL is for SQLite: $"sys$objects" stands for that table of the database, @ for the database's name as a text.
struct SystemView {
    struct Column {
        std::string_view name;
        Type type;
        std::string sql;
        std::string other = {}; // for the rows of `more`, where they need something else
    };
    std::string_view name; // in lower case: "sysobjects", "sys.objects", "information_schema.tables"
    std::vector<Column> columns;
    std::string from;
    std::string more = {};       // where further rows come from
    std::string_view order = {}; // numbers of columns
};

const SystemView *FindSystemView(std::string_view name);
// A query with columns c1, c2 ... named: what is written for one of the catalogue's own tables.
using TableNamer = std::function<std::string(std::string_view table)>;
std::string SystemViewText(const SystemView &view, std::string_view database, const TableNamer &named);

} // namespace korvelsql
