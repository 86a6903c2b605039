#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{

namespace
{

// A query's outputs have names of their own, so that no alias can be mistaken for a column: c1, c2 ...
std::string OutputName(std::size_t position)
{
    return "c" + std::to_string(position + 1);
}

std::string Listed(std::span<const std::string> parts, std::string_view separator = ", ")
{
    std::string sql;
    for (const std::string &part : parts)
        sql += (sql.empty() ? "" : std::string(separator)) + part;
    return sql;
}

[[noreturn]] void RefuseOrder(int line)
{
    throw LocatedError(
        line, 1033,
        "The ORDER BY clause is invalid in views, inline functions, derived tables, subqueries, and common table "
        "expressions, unless TOP, OFFSET or FOR XML is also specified.");
}

} // namespace

std::string Binder::NewAlias()
{
    Binder *outermost = this;
    while (outermost->parent)
        outermost = outermost->parent;
    return "t" + std::to_string(++outermost->aliases);
}

BoundQuery Binder::BindQuery(const Query &query, const QueryUse &use)
{
    const std::size_t before = common.size();
    for (const CommonTable &table : query.with)
        common.push_back({&table, common.size(), "", {}});
    QueryUse inner = use;
    inner.ordered |= query.xmlPath.has_value();
    BoundQuery bound = query.operation == SetOperation::None ? BindSelect(query, inner) : BindCompound(query, inner);
    common.resize(before);
    return query.xmlPath ? AsXml(query, std::move(bound)) : bound;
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
        const std::string escaped =
            "replace(replace(replace(replace(" + text.sql +
            ", '&', '&amp;'), '<', '&lt;'), '>', '&gt;'), char(13), '&#x0D;')";
        row += (row.empty() ? "ifnull(" : " || ifnull(") +
               (isPlain ? escaped
                        : Value::Text("<" + column.name + ">").Literal() + " || " + escaped + " || " +
                              Value::Text("</" + column.name + ">").Literal()) +
               ", '')";
    }
    if (!query.xmlPath->empty())
        row = Value::Text("<" + *query.xmlPath + ">").Literal() + " || " + row + " || " +
              Value::Text("</" + *query.xmlPath + ">").Literal();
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

std::string Binder::BindLimit(const Query &query)
{
    std::string limit;
    if (query.top && !query.topPercent && !query.topWithTies)
        limit = " LIMIT " + BindCount(*query.top);
    if (query.offset)
        limit = " LIMIT " + (query.fetch ? BindCount(*query.fetch) : "-1") + " OFFSET " + BindCount(*query.offset);
    return limit;
}

// ---------------------------------------------------------------- SELECT

void Binder::BindItems(const std::vector<SelectItem> &items, BoundQuery &bound, std::vector<std::string> &outputs)
{
    const auto add = [&](Term term, std::string name) {
        OutputColumn column;
        column.name = std::move(name);
        const std::string sql = Collated(term);
        column.term = std::move(term);
        column.term.collated = column.term.type.IsText();
        column.term.free = false;
        column.term.sql = OutputName(outputs.size());
        outputs.push_back(sql);
        bound.columns.push_back(std::move(column));
    };
    for (const SelectItem &item : items) {
        if (item.expr->kind == ExprKind::Star) {
            if (scope->sources.empty())
                throw LocatedError(item.expr->line, 263, "Must specify table to select from.", 16);
            bool found = false;
            for (std::size_t s = 0; s < scope->sources.size(); ++s) {
                const auto source = scope->sources[s];
                if (!item.expr->parts.empty() && !SameWord(source->alias, item.expr->parts.back()))
                    continue;
                found = true;
                for (const SourceColumn &sourceColumn : source->columns) {
                    if (sourceColumn.name.empty())
                        continue;
                    scope->loose.push_back({sourceColumn.term.sql, source->Named(sourceColumn.name), item.expr->line});
                    if (std::find(scope->groups.begin(), scope->groups.end(), sourceColumn.term.sql) !=
                        scope->groups.end())
                        scope->loose.pop_back();
                    add(sourceColumn.term, sourceColumn.name);
                    bound.columns.back().updatable = sourceColumn.updatable;
                    bound.columns.back().key = sourceColumn.key;
                }
            }
            if (!found)
                throw LocatedError(item.expr->line, 107,
                                   "The column prefix '" + item.expr->parts.back() +
                                       "' does not match with a table name or alias name used in the query.");
            continue;
        }
        std::string name = item.alias;
        if (name.empty() && item.expr->kind == ExprKind::Column &&
            (item.expr->parts.back()[0] != '$' || SameWord(item.expr->parts.back(), "$action")))
            name = item.expr->parts.back();
        if (item.variable.empty()) {
            Term term = BindValue(*item.expr);
            const bool isColumn = item.expr->kind == ExprKind::Column;
            if (!isColumn)
                term.column = nullptr;
            int key = -1;
            bool updatable = false;
            if (isColumn) {
                for (const auto &source : scope->sources)
                    for (const SourceColumn &column : source->columns)
                        if (column.term.sql == term.sql) {
                            key = column.key;
                            updatable = column.updatable;
                        }
            }
            add(std::move(term), std::move(name));
            bound.columns.back().key = key;
            bound.columns.back().updatable = updatable;
            continue;
        }
        const auto variable = around.FindVariable(item.variable);
        if (!variable || variable->isTable)
            throw LocatedError(item.expr->line, 137, "Must declare the scalar variable \"" + item.variable + "\".");
        Term value = BindValue(*item.expr);
        if (item.op) {
            Expr self(ExprKind::Variable, item.expr->line);
            self.name = item.variable;
            const Term operands[] = {BindVariable(self), value};
            static constexpr std::string_view signs = "+-*/%&|^";
            const Operand left{operands[0].type},
                right{operands[1].type, operands[1].constant ? &*operands[1].constant : nullptr};
            value = Computed(BindOperator(static_cast<Operator>(signs.find(item.op)), left, right, settings), operands);
        }
        add(Assign(value, variable->type, false), "");
        bound.columns.back().variable = variable->slot;
        bound.columns.back().term.type = variable->type;
    }
    // SELECT @a = 1, @b = @a + 1: the later one sees what the earlier one got.
    for (std::size_t i = 0; i < outputs.size(); ++i) {
        if (bound.columns[i].variable < 0)
            continue;
        const std::string slot = std::to_string(bound.columns[i].variable);
        if (std::any_of(
                outputs.begin() + static_cast<std::ptrdiff_t>(i) + 1, outputs.end(),
                [&](const std::string &later) { return later.find("korvel_variable(" + slot + ")") != later.npos; }))
            outputs[i] = "korvel_assign(" + slot + ", " + outputs[i] + ")";
    }
    const bool assigns = std::any_of(bound.columns.begin(), bound.columns.end(),
                                     [](const OutputColumn &column) { return column.variable >= 0; });
    if (assigns && std::any_of(bound.columns.begin(), bound.columns.end(),
                               [](const OutputColumn &column) { return column.variable < 0; }))
        throw LocatedError(items.front().expr->line, 141,
                           "A SELECT statement that assigns a value to a variable must not be combined with "
                           "data-retrieval operations.");
}

void Binder::BindOrder(const Query &query, const BoundQuery &bound, const std::vector<std::string> &outputs,
                       std::vector<std::string> &order)
{
    std::set<std::string, std::less<>> sorted;
    for (const OrderItem &item : query.order) {
        const Expr &expr = *item.expr;
        std::string sql;
        if (expr.kind == ExprKind::Variable)
            throw LocatedError(expr.line, 1008,
                               "The SELECT item identified by the ORDER BY number " + std::to_string(order.size() + 1) +
                                   " contains a variable as part of the expression identifying a column position. "
                                   "Variables are only allowed when ordering by an expression referencing a column "
                                   "name.",
                               16);
        if (expr.kind == ExprKind::Literal && expr.value.GetType().IsInteger()) {
            const std::int64_t position = expr.value.Int64();
            if (position < 1 || position > static_cast<std::int64_t>(outputs.size()))
                throw LocatedError(expr.line, 108,
                                   "The ORDER BY position number " + std::to_string(position) +
                                       " is out of range of the number of items in the select list.",
                                   16);
            sql = outputs[static_cast<std::size_t>(position - 1)];
            if (bound.columns[static_cast<std::size_t>(position - 1)].term.type.IsLong())
                throw LocatedError(expr.line, 306,
                                   "The text, ntext, and image data types cannot be compared or sorted, except when "
                                   "using IS NULL or LIKE operator.",
                                   16);
            if (!setAside)
                sql = std::to_string(position);
        } else {
            if (expr.kind == ExprKind::Literal)
                throw LocatedError(expr.line, 408,
                                   "A constant expression was encountered in the ORDER BY list, position " +
                                       std::to_string(order.size() + 1) + ".",
                                   16);
            if (expr.kind == ExprKind::Column && expr.parts.size() == 1) {
                int found = -1;
                for (std::size_t i = 0; i < bound.columns.size(); ++i) {
                    if (!SameWord(bound.columns[i].name, expr.parts[0]) || bound.columns[i].variable >= 0)
                        continue;
                    if (found >= 0)
                        throw LocatedError(expr.line, 209, "Ambiguous column name '" + expr.parts[0] + "'.", 16);
                    found = static_cast<int>(i);
                }
                if (found >= 0) {
                    if (bound.columns[static_cast<std::size_t>(found)].term.type.IsLong())
                        throw LocatedError(expr.line, 306,
                                           "The text, ntext, and image data types cannot be compared or sorted, except "
                                           "when using IS NULL or LIKE operator.",
                                           16);
                    sql = std::to_string(found + 1);
                }
            }
            if (sql.empty()) {
                const Term term = BindValue(expr);
                if (term.type.IsLong())
                    throw LocatedError(expr.line, 306,
                                       "The text, ntext, and image data types cannot be compared or sorted, except "
                                       "when using IS NULL or LIKE operator.",
                                       16);
                sql = Collated(term);
                const auto output = std::find(outputs.begin(), outputs.end(), sql);
                if (query.distinct && output == outputs.end())
                    throw LocatedError(
                        expr.line, 145,
                        "ORDER BY items must appear in the select list if SELECT DISTINCT is specified.");
                if (output != outputs.end())
                    sql = std::to_string(output - outputs.begin() + 1);
                else if (term.constant) // sorts nothing
                    sql = "(" + sql + ")";
            }
        }
        if (!sorted.insert(sql).second)
            throw LocatedError(expr.line, 169,
                               "A column has been specified more than once in the order by list. Columns in the order "
                               "by list must be unique.");
        order.push_back(sql + (item.descending ? " DESC" : ""));
    }
}

BoundQuery Binder::BindSelect(const Query &query, const QueryUse &use)
{
    if (!query.order.empty() && !use.ordered && !query.top && !query.offset)
        RefuseOrder(query.line);
    if (query.top && query.offset)
        throw LocatedError(query.line, 10741, "A TOP can not be used in the same query or sub-query as a OFFSET.");
    const std::optional<unsigned> kept = std::exchange(total, {});
    if (query.grouping != Query::Grouping::Plain && !kept)
        return BindTotals(query, use);

    Scope inner;
    inner.outer = scope;
    scope = &inner;
    struct Restore {
        Binder &binder;
        Scope *outer;
        std::set<int> running;
        std::vector<std::string> *setAside;
        Scope *setAsideScope;
        bool filter;
        ~Restore()
        {
            binder.scope = outer;
            binder.running = std::move(running);
            binder.setAside = setAside;
            binder.setAsideScope = setAsideScope;
            binder.filter = filter;
        }
    } restore{*this, inner.outer, running, setAside, setAsideScope, filter};
    filter = false;

    std::string from, where, totalOrder;
    if (query.from)
        from = " FROM " + BindFrom(*query.from);
    if (query.where)
        where = " WHERE " + BindCondition(*query.where, true);
    inner.loose.clear();

    std::vector<std::string> groups;
    for (const ExprPtr &expr : query.groupBy) {
        if (HoldsQueryOrAggregate(*expr))
            throw LocatedError(expr->line, 144,
                               "Cannot use an aggregate or a subquery in an expression used for the group by list of a "
                               "GROUP BY clause.");
        const Term term = BindValue(*expr);
        if (term.type.IsLong())
            throw LocatedError(expr->line, 306,
                               "The text, ntext, and image data types cannot be compared or sorted, except when using "
                               "IS NULL or LIKE operator.",
                               16);
        if (term.constant)
            throw LocatedError(
                expr->line, 164,
                "Each GROUP BY expression must contain at least one column that is not an outer reference.");
        inner.groups.push_back(term.sql);
        groups.push_back(Collated(term));
    }
    inner.loose.clear();
    inner.allowsAggregates = true;
    if (kept) {
        std::vector<std::string> rest;
        for (std::size_t i = 0; i < groups.size(); ++i)
            (*kept >> i & 1 ? rest : inner.emptied).push_back(*kept >> i & 1 ? groups[i] : inner.groups[i]);
        for (std::size_t i = 0; i < groups.size(); ++i) { // totals stand behind what they add up
            const std::string number = std::to_string(i + 1);
            totalOrder += *kept >> i & 1 ? ", 0 AS f" + number + ", " + groups[i] + " AS g" + number
                                         : ", 1 AS f" + number + ", NULL AS g" + number;
        }
        groups = rest.empty() ? std::vector<std::string>{"NULL"} : rest;
    }

    // A variable that is assigned from itself is read anew for each row, after sorting.
    std::set<int> assigned;
    for (const SelectItem &item : query.items)
        if (!item.variable.empty())
            if (const auto variable = around.FindVariable(item.variable))
                assigned.insert(variable->slot);
    std::vector<std::string> aside;
    if (!assigned.empty()) {
        running.insert(assigned.begin(), assigned.end());
        if (!query.order.empty() || query.distinct || from.find("ORDER BY") != from.npos) {
            setAside = &aside;
            setAsideScope = &inner;
        }
    }

    BoundQuery bound;
    std::vector<std::string> outputs;
    BindItems(query.items, bound, outputs);
    running = restore.running;

    const bool usesAside = setAside == &aside;
    setAside = restore.setAside;
    setAsideScope = restore.setAsideScope;

    std::string having;
    const auto refuseLoose = [&](int number, std::string_view clause) {
        if (inner.loose.empty() || !(inner.hasAggregates || !query.groupBy.empty() || query.having))
            return;
        const Scope::Loose &column = inner.loose.front();
        throw LocatedError(column.line, number,
                           "Column '" + column.name + "' is invalid in the " + std::string(clause) +
                               " because it is not contained in either an aggregate function or the GROUP BY clause.",
                           16);
    };
    if (query.having) {
        const auto selected = std::exchange(inner.loose, {});
        having = " HAVING " + BindCondition(*query.having, true);
        refuseLoose(8121, "HAVING clause");
        inner.loose = selected;
    }
    refuseLoose(8120, "select list");

    std::vector<std::string> order;
    const std::vector<std::string> &selected = usesAside ? aside : outputs;
    inner.loose.clear();
    if (!kept)
        BindOrder(query, usesAside ? BoundQuery() : bound, selected, order);
    refuseLoose(8127, "ORDER BY clause");

    if (query.distinct)
        for (const OutputColumn &column : bound.columns)
            if (column.term.type.IsLong())
                throw LocatedError(query.line, 421,
                                   "The " + std::string(column.term.type.Name()) +
                                       " data type cannot be selected as DISTINCT because it is not comparable.",
                                   16);

    if (use.withLevel && !query.distinct && query.groupBy.empty() && !inner.hasAggregates && !query.top) {
        for (const auto &source : inner.sources)
            for (const RowKey &key : source->keys)
                if (!key.table)
                    bound.keys.push_back(key);
    } else if (use.withKeys && !query.distinct && query.groupBy.empty() && !inner.hasAggregates && !query.top) {
        std::vector<int> offsets;
        for (const auto &source : inner.sources) {
            offsets.push_back(static_cast<int>(bound.keys.size()));
            for (const RowKey &key : source->keys)
                bound.keys.push_back(key);
        }
        // Columns count the keys of their own source; here they count those of all sources.
        for (OutputColumn &column : bound.columns) {
            if (column.key < 0)
                continue;
            const std::string &sql = outputs[static_cast<std::size_t>(&column - bound.columns.data())];
            for (std::size_t s = 0; s < inner.sources.size(); ++s)
                for (const SourceColumn &candidate : inner.sources[s]->columns)
                    if (candidate.term.sql == sql)
                        column.key = offsets[s] + candidate.key;
        }
    } else {
        for (OutputColumn &column : bound.columns)
            column.updatable = column.updatable && !query.distinct && query.groupBy.empty();
    }

    std::string sql = query.distinct ? "SELECT DISTINCT " : "SELECT ";
    if (usesAside) {
        if (aside.empty())
            aside.push_back("1");
        for (std::size_t i = 0; i < aside.size(); ++i)
            sql += (i ? ", " : "") + aside[i] + " AS s" + std::to_string(i + 1);
    } else {
        for (std::size_t i = 0; i < outputs.size(); ++i)
            sql += (i ? ", " : "") + outputs[i] + " AS " + OutputName(i);
        sql += totalOrder;
        for (std::size_t i = 0; i < bound.keys.size(); ++i) {
            sql += ", " + bound.keys[i].sql + " AS k" + std::to_string(i + 1);
            bound.keys[i].sql = "k" + std::to_string(i + 1);
        }
    }
    std::string tail = from + where;
    if (!groups.empty())
        tail += " GROUP BY " + Listed(groups);
    tail += having;

    const bool byRank = !kept && query.top && (query.topPercent || query.topWithTies);
    if (byRank) {
        // TOP n PERCENT and WITH TIES: rows are numbered within their order, and the first are taken.
        if (query.topWithTies && order.empty())
            throw LocatedError(query.line, 1062,
                               "The TOP N WITH TIES clause is not allowed without a corresponding ORDER BY clause.");
        const Term top = BindValue(*query.top);
        std::string keys;
        std::vector<std::string> sorted;
        for (std::string &item : order) { // positions become names
            const bool descending = item.ends_with(" DESC");
            std::string key = descending ? item.substr(0, item.size() - 5) : item;
            if (std::all_of(key.begin(), key.end(), [](char c) { return c >= '0' && c <= '9'; }))
                key = OutputName(static_cast<std::size_t>(std::stoi(key) - 1));
            else if (!query.distinct) {
                const std::string name = "o" + std::to_string(sorted.size() + 1);
                sql += ", " + key + " AS " + name;
                key = name;
            }
            sorted.push_back(key + (descending ? " DESC" : ""));
        }
        keys = sorted.empty() ? "" : "ORDER BY " + Listed(sorted);
        const std::string number = query.topWithTies ? "rank()" : "row_number()";
        const std::string limit = query.topPercent
                                      ? "(all_rows * " + Convert(top, TypeId::Float).sql + " + 99.9999999) / 100"
                                      : Convert(top, TypeId::BigInt).sql;
        std::string names;
        for (std::size_t i = 0; i < outputs.size(); ++i)
            names += (i ? ", " : "") + OutputName(i);
        sql = "SELECT " + names + " FROM (SELECT *, " + number + " OVER (" + keys +
              ") AS place, count(*) OVER () AS all_rows FROM (" + sql + tail + ")) WHERE place <= CAST(" + limit +
              " AS INTEGER) ORDER BY place";
        bound.singleRow = false;
    } else {
        sql += tail;
        if (!order.empty())
            sql += " ORDER BY " + Listed(order);
        std::string limit = kept ? "" : BindLimit(query);
        if (usesAside) {
            sql += limit.empty()                        ? " LIMIT -1 OFFSET 0"
                   : limit.find("OFFSET") == limit.npos ? limit + " OFFSET 0"
                                                        : limit;
            std::string outer;
            for (std::size_t i = 0; i < outputs.size(); ++i)
                outer += (i ? ", " : "") + outputs[i] + " AS " + OutputName(i);
            sql = "SELECT " + outer + " FROM (" + sql + ") AS s";
        } else {
            sql += limit;
        }
    }
    bound.singleRow = (inner.hasAggregates && query.groupBy.empty()) || (!query.from) ||
                      (query.top && !byRank && query.top->kind == ExprKind::Literal && query.top->slot < 0 &&
                       query.top->value.GetType().IsInteger() && query.top->value.Int64() <= 1);
    bound.sql = std::move(sql);
    return bound;
}

// ROLLUP and CUBE: the groups, then the totals over ever fewer of the columns.
BoundQuery Binder::BindTotals(const Query &query, const QueryUse &)
{
    const std::size_t count = query.groupBy.size();
    if (count > 10)
        throw LocatedError(query.line, 10706,
                           "Too many expressions are specified in the GROUP BY clause. The maximum number is 10 when "
                           "ROLLUP or CUBE is specified.");
    std::vector<unsigned> totals;
    for (unsigned kept = (1u << count) - 1;; --kept) {
        if (query.grouping == Query::Grouping::Cube || (kept & (kept + 1)) == 0)
            totals.push_back(kept);
        if (kept == 0)
            break;
    }
    BoundQuery all;
    for (const unsigned kept : totals) {
        total = kept;
        QueryUse inside;
        inside.ordered = true; // the order is that of all together
        BoundQuery one = BindSelect(query, inside);
        if (all.sql.empty())
            all = std::move(one);
        else
            all.sql += " UNION ALL " + one.sql;
    }
    for (OutputColumn &column : all.columns) {
        column.term.nullable = true;
        column.updatable = false;
    }
    std::vector<std::string> order;
    for (const OrderItem &item : query.order) {
        std::int64_t position = item.expr->kind == ExprKind::Literal ? item.expr->value.Int64() : 0;
        for (std::size_t i = 0; i < all.columns.size() && item.expr->kind == ExprKind::Column && !position; ++i)
            if (SameWord(all.columns[i].name, item.expr->parts.back()))
                position = static_cast<std::int64_t>(i + 1);
        if (position < 1 || position > static_cast<std::int64_t>(all.columns.size()))
            throw LocatedError(item.expr->line, 40510,
                               "With ROLLUP and CUBE the local server sorts by selected columns only.", 16);
        order.push_back(std::to_string(position) + (item.descending ? " DESC" : ""));
    }
    std::string names;
    for (std::size_t i = 0; i < all.columns.size(); ++i)
        names += (i ? ", " : "") + OutputName(i);
    for (std::size_t i = 1; order.empty() && i <= count; ++i)
        names +=
            (i == 1 ? " FROM (" + all.sql + ") ORDER BY f" : ", f") + std::to_string(i) + ", g" + std::to_string(i);
    all.sql = "SELECT " + names + (order.empty() ? "" : " FROM (" + all.sql + ") ORDER BY " + Listed(order));
    all.sql += BindLimit(query);
    all.compound = true;
    all.singleRow = false;
    return all;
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

BoundQuery Binder::BindCompound(const Query &query, const QueryUse &use)
{
    if (!query.order.empty() && !use.ordered && !query.offset)
        RefuseOrder(query.line);
    // Chains lean to the left; all their parts are brought to one type at once.
    struct Part {
        SetOperation operation;
        const Query *query;
        BoundQuery bound;
    };
    std::vector<Part> parts;
    const Query *at = &query;
    while (at->operation != SetOperation::None && at->with.empty() && (at == &query || at->order.empty()) &&
           !(at != &query && at->operation == SetOperation::Intersect)) {
        parts.push_back({at->operation, at->right.get(), {}});
        at = at->left.get();
    }
    parts.push_back({SetOperation::None, at, {}});
    std::reverse(parts.begin(), parts.end());

    std::vector<Type> types;
    for (Part &part : parts) {
        part.bound = BindQuery(*part.query, {});
        if (&part == &parts.front()) {
            types.resize(part.bound.columns.size());
        } else if (part.bound.columns.size() != types.size()) {
            throw LocatedError(query.line, 205,
                               "All queries combined using a UNION, INTERSECT or EXCEPT operator must have an equal "
                               "number of expressions in their target lists.",
                               16);
        }
        for (std::size_t i = 0; i < types.size(); ++i) {
            if (part.bound.columns[i].variable >= 0)
                throw LocatedError(query.line, 10734,
                                   "Variable assignment is not allowed in a statement containing a top level UNION, "
                                   "INTERSECT or EXCEPT operator.");
            try {
                types[i] = CommonType(types[i], part.bound.columns[i].term.type);
            } catch (const Error &error) {
                throw LocatedError(query.line, error.number, error.text, error.severity, error.state);
            }
        }
    }

    BoundQuery bound;
    bound.compound = true;
    bound.columns = parts[0].bound.columns;
    for (std::size_t i = 0; i < types.size(); ++i) {
        OutputColumn &column = bound.columns[i];
        column.term.nullable = false;
        for (const Part &part : parts)
            column.term.nullable |= part.bound.columns[i].term.nullable;
        column.term.type = types[i].IsNull() ? Type(TypeId::Int) : types[i];
        column.term.constant.reset();
        column.term.column = nullptr;
        column.term.table = nullptr;
        column.term.userType.clear();
        column.updatable = false;
        column.key = -1;
        if (types[i].IsLong() && std::any_of(parts.begin(), parts.end(), [](const Part &part) {
                return part.operation != SetOperation::None && part.operation != SetOperation::UnionAll;
            }))
            throw LocatedError(query.line, 5335,
                               "The data type " + std::string(types[i].Name()) +
                                   " cannot be used as an operand to the UNION, INTERSECT or EXCEPT operators because "
                                   "it is not comparable.",
                               16);
    }
    constexpr std::size_t mostParts = 400; // SQLite takes 500
    std::size_t count = 0;
    std::string sql;
    for (const Part &part : parts) {
        static constexpr std::string_view words[] = {"", " UNION ", " UNION ALL ", " EXCEPT ", " INTERSECT "};
        std::string text = Recast(part.bound, types);
        const bool plain =
            !part.bound.compound && part.query->order.empty() && !part.query->top && text.starts_with("SELECT");
        if (!plain)
            text = "SELECT * FROM (" + text + ")";
        if (++count == mostParts) {
            sql = "SELECT * FROM (" + sql + ")";
            count = 2;
        }
        sql.append(words[static_cast<int>(part.operation)]).append(text);
    }

    std::vector<std::string> order;
    for (const OrderItem &item : query.order) {
        const Expr &expr = *item.expr;
        std::int64_t position = 0;
        if (expr.kind == ExprKind::Literal && expr.value.GetType().IsInteger()) {
            position = expr.value.Int64();
        } else if (expr.kind == ExprKind::Column) {
            for (std::size_t i = 0; i < bound.columns.size() && !position; ++i)
                if (SameWord(bound.columns[i].name, expr.parts.back()))
                    position = static_cast<std::int64_t>(i + 1);
            if (!position && expr.parts.size() == 1)
                throw LocatedError(expr.line, 207, "Invalid column name '" + expr.parts[0] + "'.", 16);
        }
        if (!position)
            throw LocatedError(expr.line, 104,
                               "ORDER BY items must appear in the select list if the statement contains a UNION, "
                               "INTERSECT or EXCEPT operator.");
        if (position < 1 || position > static_cast<std::int64_t>(types.size()))
            throw LocatedError(expr.line, 108,
                               "The ORDER BY position number " + std::to_string(position) +
                                   " is out of range of the number of items in the select list.",
                               16);
        order.push_back(std::to_string(position) + (item.descending ? " DESC" : ""));
    }
    if (!order.empty())
        sql += " ORDER BY " + Listed(order);
    sql += BindLimit(query);
    bound.sql = std::move(sql);
    return bound;
}

// ---------------------------------------------------------------- plans

std::unique_ptr<Plan> Binder::Select(const Query &query)
{
    auto made = std::make_unique<Plan>();
    plan = made.get();
    sentence = &plan->main;
    maxRecursion = query.maxRecursion.value_or(100);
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

std::unique_ptr<Plan> Binder::CursorQuery(const Query &query, std::vector<TablePtr> &tables, Sentence &again)
{
    std::unique_ptr<Plan> made = Select(query);
    if (!made->assigned.empty())
        throw LocatedError(query.line, 154, "A variable assignment is not allowed in a cursor declaration.");
    if (query.operation != SetOperation::None || query.top || query.distinct || !query.groupBy.empty() ||
        query.offset || !query.from)
        return made;
    // The same with rowids behind it.
    auto keyed = std::make_unique<Plan>();
    plan = keyed.get();
    sentence = &plan->main;
    QueryUse use;
    use.ordered = true;
    use.withKeys = true;
    keysForAll = true;
    const BoundQuery bound = BindQuery(query, use);
    keysForAll = false;
    if (bound.keys.empty())
        return made;
    keyed->main.sql = bound.sql;
    keyed->main.types = made->main.types;
    keyed->columns = made->columns;
    keyed->permissions = made->permissions;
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
