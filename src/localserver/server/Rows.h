#pragma once

#include "localserver/Results.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace korvelsql
{
// Types that the server's own tables are made of.
inline const Type sysname(TypeId::NVarChar, 128);
inline Type Characters(int length)
{
    return {TypeId::NVarChar, length};
}

using NamedTypes = std::vector<std::pair<const char *, Type>>;

inline std::vector<ResultColumn> ColumnsOf(const NamedTypes &columns)
{
    std::vector<ResultColumn> result;
    for (const auto &[name, type] : columns) {
        ResultColumn column;
        column.name = name;
        column.type = type;
        result.push_back(column);
    }
    return result;
}

// A cell as it is written down in C++, turned into a column's type.
class Cell
{
public:
    Cell(std::string text) : text(std::move(text)), kind(Kind::Text) {}
    Cell(std::string_view text) : Cell(std::string(text)) {}
    Cell(const char *text) : Cell(std::string(text)) {}
    Cell(std::int64_t number) : number(number), kind(Kind::Number) {}
    Cell(int number) : number(number), kind(Kind::Number) {}
    Cell(std::nullptr_t) {}
    Value As(const Type &type) const
    {
        if (kind == Kind::Text)
            return Value::Bytes(type, text);
        return kind == Kind::Number ? Value::Number(type, number) : Value(type);
    }

private:
    enum class Kind { Null, Text, Number };
    std::string text;
    std::int64_t number = 0;
    Kind kind = Kind::Null;
};

// A row set that a system procedure answers.
class RowsOut
{
public:
    RowsOut(Results &results, const NamedTypes &columns) : results(results), columns(ColumnsOf(columns))
    {
        results.Columns(this->columns);
    }
    ~RowsOut() { results.EndRows(); }
    RowsOut(const RowsOut &) = delete;
    RowsOut &operator=(const RowsOut &) = delete;
    void Row(const std::vector<Cell> &cells)
    {
        std::vector<Value> values;
        for (const Cell &cell : cells)
            values.push_back(cell.As(columns[values.size()].type));
        results.Row(values);
    }

private:
    Results &results;
    std::vector<ResultColumn> columns;
};

// "2026-05-01 08:00:00" and seconds since 1970 as a datetime: 1/300 seconds since 1900, local time.
std::int64_t DateTimeOf(const std::string &text);
std::int64_t DateTimeOf(std::int64_t secondsSince1970);

} // namespace korvelsql
