#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
std::string OutputName(std::size_t position)
{
    return "c" + std::to_string(position + 1);
}

std::string OutputNames(std::size_t count)
{
    std::vector<std::string> names;
    for (std::size_t i = 0; i < count; ++i)
        names.push_back(OutputName(i));
    return Listed(names);
}

std::string UnionOf(const std::vector<std::vector<Term>> &rows)
{
    constexpr std::size_t mostParts = 400; // SQLite takes 500
    std::string sql;
    std::size_t count = 0;
    for (const std::vector<Term> &row : rows) {
        if (++count % mostParts == 0)
            sql = "SELECT * FROM (" + sql + ")";
        sql += sql.empty() ? "SELECT " : " UNION ALL SELECT ";
        for (std::size_t i = 0; i < row.size(); ++i)
            sql += (i ? ", " : "") + row[i].sql + " AS " + OutputName(i);
    }
    return sql;
}

void CheckOrder(const Query &query)
{
    if (!query.order.empty() && !query.top && !query.offset && !query.xmlPath)
        throw LocatedError(
            query.line, 1033,
            "The ORDER BY clause is invalid in views, inline functions, derived tables, subqueries, and common table expressions, unless TOP, OFFSET or FOR XML is also specified.");
}

std::string Listed(std::span<const std::string> parts)
{
    std::string sql;
    for (const std::string &part : parts)
        sql += (sql.empty() ? "" : ", ") + part;
    return sql;
}

std::string Binder::NewAlias()
{
    Binder *outermost = this;
    while (outermost->parent)
        outermost = outermost->parent;
    return "t" + std::to_string(++outermost->aliases);
}

BoundQuery Binder::BindQuery(const Query &query, const QueryUse &use)
{
    if (!use.ordered)
        CheckOrder(query);
    const std::size_t before = common.size();
    for (const CommonTable &table : query.with)
        common.push_back({&table, common.size(), "", {}});
    BoundQuery bound = query.operation == SetOperation::None ? BindSelect(query, use) : BindCompound(query);
    common.resize(before);
    return query.xmlPath ? AsXml(query, std::move(bound)) : bound;
}

static std::string InElement(const std::string &name, const std::string &sql)
{
    return name.empty() ? sql
                        : Value::Text("<" + name + ">").Literal() + " || " + sql + " || " +
                              Value::Text("</" + name + ">").Literal();
}

// FOR XML PATH: one text of all rows. Columns without a name, or called text() or data(), stand there as they are.
BoundQuery Binder::AsXml(const Query &query, BoundQuery rows)
{
    std::string row;
    for (const OutputColumn &column : rows.columns) {
        if (column.name.starts_with("@") || column.name.find('/') != column.name.npos)
            throw LocatedError(query.line, 40510,
                               "Attributes and paths in FOR XML PATH are not supported by the local server.", 16);
        const Term text = Convert(column.term, Type(TypeId::NVarChar, Type::max));
        const bool isPlain =
            column.name.empty() || column.name == "text()" || column.name == "data()" || column.name == "*";
        if (query.isXmlText && (!isPlain || !query.xmlPath->empty()))
            throw LocatedError(query.line, 40510,
                               "The method value for XML with elements is not supported by the local server.", 16);
        const std::string written = query.isXmlText
                                        ? text.sql
                                        : "replace(replace(replace(replace(" + text.sql +
                                              ", '&', '&amp;'), '<', '&lt;'), '>', '&gt;'), char(13), '&#x0D;')";
        row += (row.empty() ? "ifnull(" : " || ifnull(") + InElement(isPlain ? "" : column.name, written) + ", '')";
    }
    row = InElement(*query.xmlPath, row);
    BoundQuery all;
    all.sql = "SELECT nullif(group_concat(" + row + ", ''), '') COLLATE KORVEL AS c1 FROM (SELECT * FROM (" + rows.sql +
              ") LIMIT -1 OFFSET 0)";
    OutputColumn column;
    column.term.type = Type(TypeId::NVarChar, Type::max);
    column.term.sql = "c1";
    column.term.collated = true;
    all.columns.push_back(std::move(column));
    all.singleRow = true;
    return all;
}

std::string Binder::BindCount(const Expr &count)
{
    const Term term = BindValue(count);
    if (term.constant && term.type.IsInteger() && term.constant->Int64() >= 0)
        return std::to_string(term.constant->Int64());
    return "korvel_count(" + Convert(term, TypeId::BigInt).sql + ")";
}

std::string Binder::BindLimit(const Query &query, bool always)
{
    const bool isFirst = query.top && !query.topPercent && !query.topWithTies;
    if (!isFirst && !query.offset && !always)
        return "";
    const std::string most = isFirst ? BindCount(*query.top) : query.fetch ? BindCount(*query.fetch) : "-1";
    const std::string offset = query.offset ? " OFFSET " + BindCount(*query.offset) : always ? " OFFSET 0" : "";
    return " LIMIT " + most + offset;
}

// ---------------------------------------------------------------- UNION and its like

// The query with its columns brought to other types.
std::string Binder::Recast(const BoundQuery &query, const std::vector<Type> &types)
{
    std::string list;
    bool changes = false;
    for (std::size_t i = 0; i < types.size(); ++i) {
        const Term term = Convert(query.columns[i].term, types[i]);
        changes |= term.sql != query.columns[i].term.sql;
        list += (i ? ", " : "") + Collated(term) + " AS " + OutputName(i);
    }
    return changes ? "SELECT " + list + " FROM (" + query.sql + ")" : query.sql;
}

// One of the queries of a UNION, and how it joins those before it.
// Chains lean to the left; all their parts are brought to one type at once.
std::vector<Binder::CompoundPart> Binder::BindParts(const Query &query)
{
    std::vector<CompoundPart> parts;
    const Query *at = &query;
    while (at->operation != SetOperation::None && (at == &query || (at->with.empty() && at->order.empty())) &&
           !(at != &query && at->operation == SetOperation::Intersect)) {
        parts.push_back({at->operation, at->right.get(), {}});
        at = at->left.get();
    }
    parts.push_back({SetOperation::None, at, {}});
    std::reverse(parts.begin(), parts.end());
    for (CompoundPart &part : parts) {
        part.bound = BindQuery(*part.query, {});
        if (part.bound.columns.size() != parts.front().bound.columns.size())
            throw LocatedError(
                query.line, 205,
                "All queries combined using a UNION, INTERSECT or EXCEPT operator must have an equal number of expressions in their target lists.",
                16);
        for (const OutputColumn &column : part.bound.columns)
            if (column.variable >= 0)
                throw LocatedError(
                    query.line, 10734,
                    "Variable assignment is not allowed in a statement containing a top level UNION, INTERSECT or EXCEPT operator.");
    }
    return parts;
}

// Not for UNION ALL alone.
bool Binder::Compares(const std::vector<CompoundPart> &parts)
{
    return std::any_of(parts.begin(), parts.end(), [](const CompoundPart &part) {
        return part.operation != SetOperation::None && part.operation != SetOperation::UnionAll;
    });
}

// The type that the values of all parts go into.
Type Binder::CommonColumn(const std::vector<CompoundPart> &parts, std::size_t position, int line)
{
    Type type;
    try {
        for (const CompoundPart &part : parts)
            type = CommonType(type, part.bound.columns[position].term.type);
    } catch (const Error &error) {
        throw LocatedError(line, error.number, error.text, error.severity, error.state);
    }
    if (type.IsLong() && Compares(parts))
        throw LocatedError(
            line, 5335,
            "The data type " + std::string(type.Name()) +
                " cannot be used as an operand to the UNION, INTERSECT or EXCEPT operators because it is not comparable.",
            16);
    return type;
}

BoundQuery Binder::BindCompound(const Query &query)
{
    const std::vector<CompoundPart> parts = BindParts(query);
    BoundQuery bound;
    bound.compound = true;
    const bool compares = Compares(parts);
    std::vector<Type> types;
    for (const OutputColumn &first : parts[0].bound.columns) {
        const std::size_t position = types.size();
        types.push_back(CommonColumn(parts, position, query.line));
        OutputColumn &column = bound.columns.emplace_back();
        column.name = first.name;
        column.term.sql = first.term.sql;
        column.term.collated = first.term.collated;
        column.term.collation = first.term.collation;
        for (const CompoundPart &part : parts)
            column.term.sorting |= part.bound.columns[position].term.sorting;
        if (compares)
            CheckSorting(column.term.sorting, "UNION");
        column.term.type = types.back().IsNull() ? Type(TypeId::Int) : types.back();
        column.term.nullable = std::any_of(parts.begin(), parts.end(), [&](const CompoundPart &part) {
            return part.bound.columns[position].term.nullable;
        });
    }
    constexpr std::size_t mostParts = 400; // SQLite takes 500
    std::size_t count = 0;
    for (const CompoundPart &part : parts) {
        static constexpr std::string_view words[] = {"", " UNION ", " UNION ALL ", " EXCEPT ", " INTERSECT "};
        std::string text = Recast(part.bound, types);
        if (part.bound.compound || !part.query->order.empty() || part.query->top)
            text = "SELECT * FROM (" + text + ")";
        if (++count == mostParts) {
            bound.sql = "SELECT * FROM (" + bound.sql + ")";
            count = 2;
        }
        bound.sql.append(words[static_cast<int>(part.operation)]).append(text);
    }
    for (const OrderItem &item : query.order) {
        bound.sql += (bound.sorted ? ", " : " ORDER BY ") + std::to_string(PositionOf(*item.expr, bound.columns)) +
                     (item.descending ? " DESC" : "");
        bound.sorted = true;
    }
    bound.sql += BindLimit(query);
    return bound;
}

// A UNION is sorted by its columns alone, by number or name.
std::size_t Binder::PositionOf(const Expr &expr, const std::vector<OutputColumn> &columns)
{
    std::int64_t position = 0;
    const bool isText = expr.kind == ExprKind::Literal && expr.value.GetType().IsText(); // ORDER BY 'Number of'
    if (expr.kind == ExprKind::Literal && expr.value.GetType().IsInteger()) {
        position = expr.value.Int64();
    } else if (expr.kind == ExprKind::Column || isText) {
        const std::string &name = isText ? expr.value.Bytes() : expr.parts.back();
        const auto named = std::find_if(columns.begin(), columns.end(),
                                        [&](const OutputColumn &column) { return SameWord(column.name, name); });
        if (named != columns.end())
            return static_cast<std::size_t>(named - columns.begin()) + 1;
        if (expr.parts.size() == 1)
            throw LocatedError(expr.line, 207, "Invalid column name '" + expr.parts[0] + "'.", 16);
    }
    if (!position)
        throw LocatedError(expr.line, 104,
                           "ORDER BY items must appear in the select list if the statement contains a "
                           "UNION, INTERSECT or EXCEPT operator.");
    if (position < 1 || position > std::ssize(columns))
        throw LocatedError(expr.line, 108,
                           "The ORDER BY position number " + std::to_string(position) +
                               " is out of range of the number of items in the select list.",
                           16);
    return static_cast<std::size_t>(position);
}

// ---------------------------------------------------------------- plans

std::unique_ptr<Plan> Binder::Select(const Query &query)
{
    std::unique_ptr<Plan> plain = SelectPlainly(query);
    return query.options.isFast ? SelectSoon(query, std::move(plain)) : std::move(plain);
}

std::unique_ptr<Plan> Binder::SelectPlainly(const Query &query)
{
    auto made = std::make_unique<Plan>();
    plan = made.get();
    sentence = &plan->main;
    maxRecursion = query.options.maxRecursion.value_or(100);
    plan->isInto = query.into.IsGiven();
    QueryUse use;
    use.ordered = true;
    const BoundQuery bound = BindQuery(query, use);
    plan->main.sql = bound.sql;
    if (dialect.rowCount > 0 && (bound.columns.empty() || bound.columns[0].variable < 0))
        plan->main.sql = "SELECT * FROM (" + bound.sql + ") LIMIT " + std::to_string(dialect.rowCount);
    // SELECT INTO takes over an identity, but not from a join or from groups.
    const bool losesIdentity =
        plan->isInto && ((query.from && query.from->kind == TableSource::Kind::Join) || !query.groupBy.empty());
    for (const OutputColumn &output : bound.columns) {
        const Term &term = output.term;
        ResultColumn column;
        column.name = output.name;
        column.type = term.type.IsNull() ? Type(TypeId::Int) : term.type;
        column.nullable = term.nullable;
        column.foreign = term.sorting == Term::AsTempdb;
        column.collation = term.collation;
        if (term.column && term.table) {
            column.identity = term.column->identity && !losesIdentity;
            column.updatable = output.updatable && !term.column->identity && !term.column->IsComputed();
            column.userType = term.column->userType;
            column.database = term.table->temporary ? "tempdb" : term.table->database;
            column.schema = term.table->schema;
            column.table = term.table->name;
            column.column = term.column->name;
        }
        column.identity |= term.isNewIdentity;
        plan->main.types.push_back(column.type);
        if (output.variable >= 0) {
            plan->assigned.push_back(output.variable);
            plan->assignedTypes.push_back(column.type);
        }
        plan->columns.push_back(std::move(column));
    }
    return Finish(std::move(made));
}

// A query with the rowids of its tables behind its columns.
std::unique_ptr<Plan> Binder::WithKeys(const Query &query, const Plan &plain, BoundQuery &bound, bool unsorted)
{
    auto keyed = std::make_unique<Plan>();
    plan = keyed.get();
    sentence = &plan->main;
    QueryUse use;
    use.ordered = true;
    use.withKeys = true;
    use.unsorted = unsorted;
    keysForAll = true;
    bound = BindQuery(query, use);
    keysForAll = false;
    keyed->main.sql = bound.sql;
    keyed->main.types = plain.main.types;
    keyed->columns = plain.columns;
    keyed->permissions = plain.permissions;
    return keyed;
}

// Whether SQLite has to read all rows before it knows the first: no index has them in order.
static bool IsSorted(const Plan &plan, Connection &connection)
{
    Sql steps(connection.Handle(), "EXPLAIN QUERY PLAN " + plan.main.sql);
    while (steps.Row())
        if (steps.Text(3) == "USE TEMP B-TREE FOR ORDER BY")
            return true;
    return false;
}

// The first rows of many are wanted soon. Perhaps they are found by going through the first table, which an index has
// in order. Else the rowids alone are sorted, and what else a row has is read when its turn comes.
std::unique_ptr<Plan> Binder::SelectSoon(const Query &query, std::unique_ptr<Plan> plain)
{
    Connection &connection = around.GetConnection();
    if (query.order.empty() || query.top || query.offset || query.operation != SetOperation::None || plain->isInto ||
        !plain->assigned.empty() || dialect.rowCount > 0 || !IsSorted(*plain, connection))
        return plain;
    keepsOrder = true;
    std::unique_ptr<Plan> inOrder = SelectPlainly(query);
    keepsOrder = false;
    std::unique_ptr<Plan> sorted = SelectSorted(query, std::move(plain));
    if (!IsSorted(*inOrder, connection))
        sorted->inOrder = std::move(inOrder);
    return sorted;
}

std::unique_ptr<Plan> Binder::SelectSorted(const Query &query, std::unique_ptr<Plan> plain)
{
    BoundQuery bound;
    std::unique_ptr<Plan> keyed = WithKeys(query, *plain, bound, true);
    if (!bound.isApart || bound.keys.empty())
        return plain;
    std::string keys, same;
    for (const RowKey &key : bound.keys) {
        if (key.isGiven)
            continue;
        keys += (keys.empty() ? "" : ", ") + key.sql;
        same += (same.empty() ? "r." : " AND r.") + key.sql + " IS s." + key.sql;
    }
    // Beside a function SQLite leaves the sorted rows a query of their own. Else the limit would be theirs, too, and
    // what has a limit is sorted by putting row after row into a tree, which takes much longer.
    const std::string sorted = "SELECT " + keys + " FROM (" + bound.sql + ") ORDER BY " + Listed(bound.order);
    keyed->main.sql = "SELECT " + OutputNames(bound.columns.size()) + " FROM (SELECT *, likely(1) FROM (" + sorted +
                      ") LIMIT -1 OFFSET 0) AS s CROSS JOIN (" + bound.sql + ") AS r ON " + same;
    return Finish(std::move(keyed));
}

std::unique_ptr<Plan> Binder::CursorQuery(const Query &query, std::vector<TablePtr> &tables, Sentence &again)
{
    std::unique_ptr<Plan> made = Select(query);
    if (!made->assigned.empty())
        throw LocatedError(query.line, 154, "A variable assignment is not allowed in a cursor declaration.");
    if (query.operation != SetOperation::None || query.top || query.distinct || !query.groupBy.empty() ||
        query.offset || !query.from)
        return made;
    BoundQuery bound;
    std::unique_ptr<Plan> keyed = WithKeys(query, *made, bound);
    if (bound.keys.empty())
        return made;
    std::string condition;
    for (const RowKey &key : bound.keys) {
        keyed->main.types.push_back(TypeId::BigInt);
        tables.push_back(key.table);
        condition += (condition.empty() ? "" : " AND ") + key.sql + " IS ?" +
                     std::to_string(keyed->main.parameters.size() + tables.size());
    }
    again.sql = "SELECT * FROM (" + bound.sql + ") WHERE " + condition;
    again.types = keyed->main.types;
    again.sources = keyed->main.sources;
    return Finish(std::move(keyed));
}

std::unique_ptr<Plan> Binder::Values(const std::vector<const Expr *> &expressions, const std::vector<Type> &types)
{
    auto made = std::make_unique<Plan>();
    plan = made.get();
    sentence = &plan->main;
    std::string sql;
    for (std::size_t i = 0; i < expressions.size(); ++i) {
        Term term = BindValue(*expressions[i]);
        if (!types[i].IsNull())
            term = Assign(term, types[i], false);
        plan->main.types.push_back(term.type.IsNull() ? Type(TypeId::Int) : term.type);
        sql += (i ? ", " : "SELECT ") + term.sql;
    }
    plan->main.sql = std::move(sql);
    return Finish(std::move(made));
}

std::unique_ptr<Plan> Binder::Condition(const Expr &condition)
{
    auto made = std::make_unique<Plan>();
    plan = made.get();
    sentence = &plan->main;
    plan->main.sql = "SELECT " + BindCondition(condition, true);
    plan->main.types.push_back(TypeId::Bit);
    return Finish(std::move(made));
}

std::unique_ptr<Plan> Binder::Finish(std::unique_ptr<Plan> made)
{
    made->stamp = around.GetCatalog().Stamp();
    plan = nullptr;
    sentence = nullptr;
    return made;
}

} // namespace korvelsql
