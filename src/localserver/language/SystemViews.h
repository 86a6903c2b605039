// The tables and views that tell of a database's objects: sysobjects, sys.columns, INFORMATION_SCHEMA.TABLES ... over
// the catalogue's own tables.
#pragma once

#include "localserver/values/Type.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{

struct SystemView {
    struct Column {
        std::string_view name;
        Type type;
    };
    std::string_view name; // in lower case: "sysobjects", "sys.objects", "information_schema.tables"
    std::vector<Column> columns;
    std::string_view text; // for SQLite; $ stands for the database's schema, @ for its name as a text
};

const SystemView *FindSystemView(std::string_view name);
std::string SystemViewText(const SystemView &view, std::string_view database, std::string_view schema);
std::string OutputColumnName(int position); // counts from 0

} // namespace korvelsql
