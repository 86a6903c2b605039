// Queries with a name: views and common tables.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"

#include <algorithm>

namespace korvelsql
{
std::string Binder::AddView(Source &source, const ModulePtr &view, bool withKeys, int line)
{
    const ModuleStatement &definition = around.Parsed(*view);
    source.view = view;
    if (depth > 600)
        throw LocatedError(
            line, 4429,
            "View or function '" + view->name +
                "' contains a self-reference. Views or functions cannot reference themselves directly or indirectly.",
            16);
    // The view's text is read with its own settings, in its own database, and sees no variables.
    BindContext text = OwnText(view->database);
    text.dialect.ansiNulls = view->ansiNulls;
    text.dialect.rowCount = 0;
    text.depth += 45; // 14 views may stand on each other: more is too much for SQLite's parser
    text.keysForAll = withKeys;
    const Within own(*this, std::move(text));
    QueryUse use;
    use.withKeys = withKeys;
    use.ordered = definition.query->top != nullptr;
    BoundQuery query = BindQuery(*definition.query, use);
    // A view keeps the columns that it was made with, whatever a * in it would give today.
    if (query.columns.size() < view->columns.size())
        throw LocatedError(
            line, 4502, "View or function '" + view->name + "' has more column names specified than columns defined.",
            16);
    query.columns.resize(view->columns.size());
    std::vector<std::string> names;
    for (const Column &column : view->columns)
        names.push_back(column.name);
    if (definition.checkOption)
        for (RowKey &key : query.keys)
            key.holder = view;
    return AddQuery(source, query, names, line);
}

// A common table that is its own source stands at the right side of a UNION ALL.
static bool Names(const TableSource *from, const std::string &table)
{
    if (!from)
        return false;
    if (from->kind == TableSource::Kind::Join)
        return Names(from->left.get(), table) || Names(from->right.get(), table);
    return from->kind == TableSource::Kind::Named && from->name.schema.empty() && SameWord(from->name.name, table);
}

static bool IsRecursive(const Query &query, const std::string &table)
{
    return query.operation == SetOperation::None ? Names(query.from.get(), table)
                                                 : IsRecursive(*query.left, table) || IsRecursive(*query.right, table);
}

std::string Binder::AddCommonTable(Source &source, std::size_t index, bool withKeys, int line)
{
    const CommonTable &table = *common[index].table;
    if (!common[index].recursion.empty()) { // within its own recursive part
        const std::string alias = NewAlias();
        for (const OutputColumn &output : common[index].columns) {
            SourceColumn column;
            column.name = output.name;
            column.term = output.term;
            column.term.sql = alias + "." + output.term.sql;
            source.columns.push_back(std::move(column));
        }
        source.keys.push_back(
            {nullptr, "korvel_level(" + alias + ".level, " + std::to_string(maxRecursion) + ")", nullptr});
        return common[index].recursion + " AS " + alias;
    }
    std::vector<Common> hidden(common.begin() + static_cast<std::ptrdiff_t>(common[index].visible), common.end());
    common.resize(common[index].visible);
    Scope *const outerScope = std::exchange(scope, nullptr);
    const AtEnd restore{[&] {
        common.insert(common.end(), hidden.begin(), hidden.end());
        scope = outerScope;
    }};

    if (IsRecursive(*table.query, table.name))
        return AddRecursive(source, table, line);
    QueryUse use;
    use.withKeys = withKeys;
    const BoundQuery query = BindQuery(*table.query, use);
    return AddQuery(source, query, table.columns, line);
}

// What all parts of a recursive table give: the columns of the first one.
static std::vector<OutputColumn> RecursiveColumns(const BoundQuery &first, const CommonTable &table, int line)
{
    std::vector<OutputColumn> columns = first.columns;
    if (!table.columns.empty() && table.columns.size() != columns.size())
        throw LocatedError(line, columns.size() > table.columns.size() ? 8158 : 8159,
                           "'" + table.name + "' has " + (columns.size() > table.columns.size() ? "more" : "fewer") +
                               " columns than were specified in the column list.",
                           16);
    for (std::size_t i = 0; i < columns.size(); ++i) {
        OutputColumn &column = columns[i];
        if (!table.columns.empty())
            column.name = table.columns[i];
        column.term.nullable = true;
        column.term.constant.reset();
        column.key = -1;
        column.updatable = false;
        if (column.term.type.IsNull())
            column.term.type = TypeId::Int;
        column.term.type.precision = column.term.type.IsDecimal() ? column.term.type.precision : 0;
    }
    return columns;
}

// Rows that are joined to nothing would go on for ever.
static bool HasOuterJoin(const TableSource *source)
{
    return source && source->kind == TableSource::Kind::Join &&
           (source->join == JoinKind::Left || source->join == JoinKind::Right || source->join == JoinKind::Full ||
            HasOuterJoin(source->left.get()) || HasOuterJoin(source->right.get()));
}

std::string Binder::AddRecursive(Source &source, const CommonTable &table, int line)
{
    if (table.query->operation != SetOperation::UnionAll)
        throw LocatedError(line, 252,
                           "Recursive common table expression '" + table.name +
                               "' does not contain a top-level UNION ALL operator.",
                           16);
    // The parts up to the first that names the table are the anchor.
    std::vector<const Query *> parts;
    const Query *at = table.query.get();
    for (; at->operation == SetOperation::UnionAll; at = at->left.get())
        parts.push_back(at->right.get());
    parts.push_back(at);
    std::reverse(parts.begin(), parts.end());
    const std::string name = "r" + NewAlias();
    std::string sql;
    std::vector<OutputColumn> columns;
    for (const Query *part : parts) {
        const bool isRecursive = part->operation == SetOperation::None && Names(part->from.get(), table.name);
        if (isRecursive && columns.empty())
            throw LocatedError(line, 246, "No anchor member was specified for recursive query \"" + table.name + "\".",
                               16);
        if (isRecursive && HasOuterJoin(part->from.get()))
            throw LocatedError(
                line, 462,
                "Outer join is not allowed in the recursive part of a recursive common table expression '" +
                    table.name + "'.",
                16);
        if (isRecursive)
            common.push_back({&table, common.size(), name, columns});
        QueryUse use;
        use.withLevel = isRecursive;
        const BoundQuery bound = BindQuery(*part, use);
        if (isRecursive)
            common.pop_back();
        if (columns.empty())
            columns = RecursiveColumns(bound, table, line);
        sql += (sql.empty() ? "" : " UNION ALL ") + RecursivePart(bound, columns, isRecursive, table.name, line);
    }
    BoundQuery all;
    all.columns = columns;
    std::string outputs;
    for (const OutputColumn &column : columns)
        outputs += (outputs.empty() ? "" : ", ") + column.term.sql;
    all.sql = "WITH RECURSIVE " + name + " AS (" + sql + ") SELECT " + outputs + " FROM " + name;
    return AddQuery(source, all, {}, line);
}

// The last column counts how deep the recursion is.
std::string Binder::RecursivePart(const BoundQuery &part, const std::vector<OutputColumn> &columns, bool isRecursive,
                                  const std::string &table, int line)
{
    if (part.columns.size() != columns.size())
        throw LocatedError(
            line, 205,
            "All queries combined using a UNION, INTERSECT or EXCEPT operator must have an equal number of expressions in their target lists.",
            16);
    std::string list;
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const Term &term = part.columns[i].term;
        if (isRecursive && !term.type.IsNull() && !(term.type == columns[i].term.type))
            throw LocatedError(line, 240,
                               "Types don't match between the anchor and the recursive part in column \"" +
                                   columns[i].name + "\" of recursive query \"" + table + "\".",
                               16);
        list += Convert(term, columns[i].term.type).sql + " AS " + columns[i].term.sql + ", ";
    }
    if (!isRecursive)
        return "SELECT " + list + "0 AS level FROM (" + part.sql + ")";
    if (part.keys.empty())
        throw LocatedError(
            line, 460,
            "DISTINCT, GROUP BY, HAVING, TOP and aggregates are not allowed in the recursive part of a recursive common table expression '" +
                table + "'.",
            16);
    return part.sql; // SQLite wants the recursive table in the part's own FROM
}

} // namespace korvelsql
