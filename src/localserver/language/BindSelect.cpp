// SELECT: its clauses, looked at in SQL Server's order, and the one statement that SQLite gets for them.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"

#include <algorithm>

namespace korvelsql
{
// ---------------------------------------------------------------- What is selected

std::vector<const SourceColumn *> Binder::StarColumns(const Expr &star)
{
    if (scope->sources.empty())
        throw LocatedError(star.line, 263, "Must specify table to select from.", 16);
    std::vector<const SourceColumn *> columns;
    bool found = false;
    for (const auto &source : scope->sources) {
        if (!star.parts.empty() && !SameWord(source->alias, star.parts.back()))
            continue;
        found = true;
        for (const SourceColumn &column : source->columns) {
            if (column.name.empty() || std::ranges::any_of(star.args, [&](const ExprPtr &without) {
                    return SameWord(column.name, without->parts[0]);
                }))
                continue;
            if (!scope->IsGroup(column.term.sql))
                scope->loose.push_back({column.term.sql, source->Named(column.name), star.line});
            Read(*source, column.name);
            columns.push_back(&column);
        }
    }
    if (!found)
        throw LocatedError(star.line, 107,
                           "The column prefix '" + star.parts.back() +
                               "' does not match with a table name or alias name used in the query.");
    return columns;
}

// What a variable gets: "@x = value" or "@x += value".
Term Binder::BindAssigned(const SelectItem &item)
{
    Term value = BindValue(*item.expr);
    if (!item.op)
        return value;
    Expr self(ExprKind::Variable, item.expr->line);
    self.name = item.variable;
    return Calculated(item.op, BindVariable(self), value);
}

void Binder::BindItems(const std::vector<SelectItem> &items, BoundQuery &bound, std::vector<std::string> &outputs)
{
    const auto add = [&](Term term, std::string name, const SourceColumn *from = nullptr) {
        OutputColumn column;
        column.name = std::move(name);
        const std::string sql = Collated(term);
        column.term = std::move(term);
        column.term.collated = column.term.type.IsText();
        column.term.free = column.term.captured = false;
        column.term.sql = OutputName(outputs.size());
        column.key = from ? from->key : -1;
        column.updatable = from && from->updatable;
        outputs.push_back(sql);
        bound.columns.push_back(std::move(column));
    };
    std::vector<std::set<int>> read; // by each item
    std::set<int> readBefore = std::exchange(runningRead, {});
    for (const SelectItem &item : items) {
        const Expr &expr = *item.expr;
        if (expr.kind == ExprKind::Star) {
            for (const SourceColumn *column : StarColumns(expr))
                add(column->term, column->name, column);
        } else if (!item.variable.empty()) {
            const auto variable = around.FindVariable(item.variable);
            if (!variable || variable->isTable)
                throw LocatedError(expr.line, 137, "Must declare the scalar variable \"" + item.variable + "\".");
            add(Assign(BindAssigned(item), variable->type, false), "");
            bound.columns.back().variable = variable->slot;
            bound.columns.back().term.type = variable->type;
        } else if (expr.kind == ExprKind::Column) {
            const std::string &own = expr.parts.back();
            const bool isNamed = own[0] != '$' || SameWord(own, "$action"); // $identity has its column's name
            Term term = BindValue(expr);
            const SourceColumn *from = nullptr;
            for (const auto &source : scope->sources)
                for (const SourceColumn &column : source->columns)
                    if (column.term.sql == term.sql)
                        from = &column;
            add(std::move(term), item.alias.empty() && isNamed ? own : item.alias, from);
        } else {
            Term term = BindValue(expr);
            term.column = nullptr;
            add(std::move(term), item.alias);
        }
        readBefore.insert(runningRead.begin(), runningRead.end());
        read.push_back(std::exchange(runningRead, {}));
    }
    runningRead = std::move(readBefore);
    const auto assigns = [](const OutputColumn &column) { return column.variable >= 0; };
    const auto assigned = std::count_if(bound.columns.begin(), bound.columns.end(), assigns);
    if (assigned && assigned != std::ssize(bound.columns))
        throw LocatedError(
            items.front().expr->line, 141,
            "A SELECT statement that assigns a value to a variable must not be combined with data-retrieval operations.");
    // SELECT @a = 1, @b = @a + 1: the later one sees what the earlier one got.
    for (std::size_t i = 0; i < outputs.size() && assigned; ++i) {
        const int slot = bound.columns[i].variable;
        if (std::any_of(read.begin() + static_cast<std::ptrdiff_t>(i) + 1, read.end(),
                        [&](const std::set<int> &later) { return later.contains(slot); }))
            outputs[i] = "korvel_assign(" + std::to_string(slot) + ", " + outputs[i] + ")";
    }
}

// ---------------------------------------------------------------- The clauses

static void RefuseLong(const Type &type, int line)
{
    if (type.IsLong())
        throw LocatedError(
            line, 306,
            "The text, ntext, and image data types cannot be compared or sorted, except when using IS NULL or LIKE operator.",
            16);
}

// One SELECT on its way to SQLite's. While it lives, the binder looks names up among this query's tables.
class SelectBinder
{
public:
    SelectBinder(Binder &binder, const Query &query, const Binder::QueryUse &use, std::optional<unsigned> kept);
    ~SelectBinder();
    SelectBinder(const SelectBinder &) = delete;
    SelectBinder &operator=(const SelectBinder &) = delete;
    BoundQuery Bind();

private:
    void BindGroups();
    void LeaveOutGroups();
    void ReadUnnamed();
    void BindOutputs();
    void BindHaving();
    void BindOrder();
    struct SortKey {
        std::string sql;
        std::size_t column = 0; // the number of a selected one, in place of SQL
        bool isDescending = false;
        std::string Text() const { return (column ? std::to_string(column) : sql) + (isDescending ? " DESC" : ""); }
    };
    SortKey SortedBy(const Expr &expr);
    std::size_t SelectedAs(const std::string &name, int line) const;
    SortKey SortedByPosition(const Expr &expr);
    void HandOnKeys();
    void NameGroupsFromOutside();
    std::string Head();
    std::vector<std::string> KeysByName(std::string &head);
    std::string Names() const;
    std::string Ranked(std::string head, const std::string &tail);
    std::string ByNames(std::string head, const std::string &tail);
    std::string Unsorted(std::string head, const std::string &tail);
    std::string Limited(std::string sql);
    void RefuseLoose(int number, const std::string &clause) const;
    bool IsGrouped() const { return inner.hasAggregates || !query.groupBy.empty(); }

    Binder &binder;
    const Query &query;
    const Binder::QueryUse use;
    const std::optional<unsigned> kept; // of ROLLUP and CUBE: the groups that this total still has
    Scope inner;

    // What the binder goes back to.
    const std::set<int> running;
    std::vector<std::string> *const setAside;
    Scope *const setAsideScope;
    const bool filter;

    BoundQuery bound;
    std::vector<std::string> outputs; // the SQL of its columns
    // A variable that is assigned from itself is computed after sorting, over columns that are set aside until then.
    std::vector<std::string> aside;
    bool usesAside = false;
    std::string from, where, totals, having;
    std::vector<std::string> groups;
    std::vector<SortKey> order;
    std::vector<std::size_t> groupsFromOutside; // that name columns of the query around this one
    bool looksOutside = false;                  // to group or sort
};

SelectBinder::SelectBinder(Binder &binder, const Query &query, const Binder::QueryUse &use,
                           std::optional<unsigned> kept)
    : binder(binder), query(query), use(use), kept(kept), running(binder.running), setAside(binder.setAside),
      setAsideScope(binder.setAsideScope), filter(binder.filter)
{
    inner.outer = binder.scope;
    binder.scope = &inner;
    binder.filter = false;
}

SelectBinder::~SelectBinder()
{
    binder.scope = inner.outer;
    binder.running = running;
    binder.setAside = setAside;
    binder.setAsideScope = setAsideScope;
    binder.filter = filter;
}

BoundQuery SelectBinder::Bind()
{
    if (query.from)
        from = " FROM " + binder.BindFrom(*query.from);
    if (query.where)
        where = " WHERE " + binder.BindCondition(*query.where, true);
    bound.sorted =
        std::any_of(inner.sources.begin(), inner.sources.end(), [](const auto &each) { return each->sorted; });
    BindGroups();
    BindOutputs();
    BindHaving();
    RefuseLoose(8120, "select list");
    BindOrder();
    ReadUnnamed();
    bound.sorted |= !order.empty();
    HandOnKeys();

    NameGroupsFromOutside();
    const std::string tail = from + where + (groups.empty() ? "" : " GROUP BY " + Listed(groups)) + having;
    const bool byRank = !kept && query.top && (query.topPercent || query.topWithTies);
    bound.sql = byRank         ? Ranked(Head(), tail)
                : looksOutside ? ByNames(Head(), tail)
                : use.unsorted ? Unsorted(Head(), tail)
                               : Limited(Head() + tail);
    const bool isTopOne = query.top && !byRank && query.top->kind == ExprKind::Literal && query.top->slot < 0 &&
                          query.top->value.GetType().IsInteger() && query.top->value.Int64() <= 1;
    bound.singleRow = !query.from || isTopOne || (inner.hasAggregates && query.groupBy.empty());
    return std::move(bound);
}

// Whoever counts the rows of a table, or asks whether there are any, without naming a column needs the right to all.
void SelectBinder::ReadUnnamed()
{
    for (const auto &source : inner.sources)
        if (!source->isRead)
            for (const SourceColumn &column : source->columns)
                binder.Read(*source, column.name);
}

void SelectBinder::BindGroups()
{
    inner.loose.clear();
    const auto add = [&](const Term &term, int line) {
        RefuseLong(term.type, line);
        inner.groups.push_back(term.sql);
        groups.push_back(Binder::Collated(term));
    };
    for (const ExprPtr &expr : query.groupBy) {
        if (expr->kind == ExprKind::Star) { // of PIVOT
            for (const SourceColumn *column : binder.StarColumns(*expr))
                add(column->term, expr->line);
            continue;
        }
        if (HoldsQueryOrAggregate(*expr))
            throw LocatedError(
                expr->line, 144,
                "Cannot use an aggregate or a subquery in an expression used for the group by list of a GROUP BY clause.");
        Binder::Reach columns;
        binder.reach = &columns;
        const AtEnd noMore{[&] { binder.reach = nullptr; }};
        const Term term = binder.BindValue(*expr);
        if (!columns.isOwn)
            throw LocatedError(
                expr->line, 164,
                "Each GROUP BY expression must contain at least one column that is not an outer reference.");
        add(term, expr->line);
        if (columns.isOuter && inner.outer && !kept)
            groupsFromOutside.push_back(groups.size() - 1);
    }
    inner.loose.clear();
    inner.allowsAggregates = true;
    if (kept)
        LeaveOutGroups();
}

// One of the totals of ROLLUP and its like. It stands behind what it adds up: f1 g1 f2 g2 ... sort all of them.
void SelectBinder::LeaveOutGroups()
{
    std::set<std::string> names; // GROUPING SETS may name an expression several times
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (*kept >> i & 1)
            names.insert(groups[i]);
    std::vector<std::string> rest;
    for (std::size_t i = 0; i < groups.size(); ++i) {
        const bool isKept = names.contains(groups[i]);
        (isKept ? rest : inner.emptied).push_back(isKept ? groups[i] : inner.groups[i]);
        const std::string number = std::to_string(i + 1);
        totals += isKept ? ", 0 AS f" + number + ", " + groups[i] + " AS g" + number
                         : ", 1 AS f" + number + ", NULL AS g" + number;
    }
    groups = rest.empty() ? std::vector<std::string>{"NULL"} : rest;
}

void SelectBinder::BindOutputs()
{
    bool assigns = false;
    for (const SelectItem &item : query.items)
        if (const auto variable = item.variable.empty() ? std::nullopt : binder.around.FindVariable(item.variable)) {
            binder.running.insert(variable->slot);
            assigns = true;
        }
    usesAside = assigns && !kept && (!query.order.empty() || query.distinct || bound.sorted);
    if (usesAside) {
        binder.setAside = &aside;
        binder.setAsideScope = &inner;
    }
    binder.BindItems(query.items, bound, outputs);
    binder.running = running;
    binder.setAside = setAside;
    binder.setAsideScope = setAsideScope;
    for (const OutputColumn &column : bound.columns)
        if (query.distinct && column.term.type.IsLong())
            throw LocatedError(query.line, 421,
                               "The " + std::string(column.term.type.Name()) +
                                   " data type cannot be selected as DISTINCT because it is not comparable.",
                               16);
}

void SelectBinder::BindHaving()
{
    if (!query.having)
        return;
    const auto selected = std::exchange(inner.loose, {});
    // SQLite takes it for a condition on all rows together only where a selected column is about them.
    if (groups.empty() && !inner.hasAggregates && !outputs.empty())
        outputs[0] = "(CASE WHEN count(*) >= 0 THEN " + outputs[0] + " END)";
    having = " HAVING " + binder.BindCondition(*query.having, true);
    RefuseLoose(8121, "HAVING clause");
    inner.loose = selected;
}

void SelectBinder::RefuseLoose(int number, const std::string &clause) const
{
    if (inner.loose.empty() || !(IsGrouped() || query.having))
        return;
    const Scope::Loose &column = inner.loose.front();
    throw LocatedError(column.line, number,
                       "Column '" + column.name + "' is invalid in the " + clause +
                           " because it is not contained in either an aggregate function or the GROUP BY clause.",
                       16);
}

// ---------------------------------------------------------------- ORDER BY

void SelectBinder::BindOrder()
{
    inner.loose.clear();
    std::set<std::string, std::less<>> sorted;
    int place = 0;
    for (const OrderItem &item : query.order) {
        SortKey key = SortedBy(*item.expr);
        if (kept) { // all totals are sorted together
            totals += ", " + (key.column ? outputs[key.column - 1] : key.sql) + " AS o" + std::to_string(++place);
            continue;
        }
        if (!sorted.insert(key.Text()).second)
            throw LocatedError(
                item.expr->line, 169,
                "A column has been specified more than once in the order by list. Columns in the order by list must be unique.");
        key.isDescending = item.descending;
        order.push_back(std::move(key));
    }
    RefuseLoose(8127, "ORDER BY clause");
}

// The number of a selected column, or an expression of its own.
SelectBinder::SortKey SelectBinder::SortedBy(const Expr &expr)
{
    const std::string place = std::to_string(order.size() + 1);
    if (expr.kind == ExprKind::Variable)
        throw LocatedError(expr.line, 1008,
                           "The SELECT item identified by the ORDER BY number " + place +
                               " contains a variable as part of the expression identifying a column position. "
                               "Variables are only allowed when ordering by an expression referencing a column name.",
                           16);
    if (expr.kind == ExprKind::Literal) {
        if (expr.value.GetType().IsInteger())
            return SortedByPosition(expr);
        if (const std::size_t named = expr.value.GetType().IsText() ? SelectedAs(expr.value.Bytes(), expr.line) : 0)
            return {"", named}; // ORDER BY 'Number of'
        throw LocatedError(expr.line, 408,
                           "A constant expression was encountered in the ORDER BY list, position " + place + ".", 16);
    }
    if (expr.kind == ExprKind::Column && expr.parts.size() == 1 && !usesAside)
        if (const std::size_t named = SelectedAs(expr.parts[0], expr.line))
            return {"", named};
    Binder::Reach columns;
    binder.reach = &columns;
    const AtEnd noMore{[&] { binder.reach = nullptr; }};
    const Term term = binder.BindValue(expr);
    RefuseLong(term.type, expr.line);
    const std::string sql = Binder::Collated(term);
    const std::vector<std::string> &selected = usesAside ? aside : outputs;
    const auto output = std::find(selected.begin(), selected.end(), sql);
    if (output != selected.end())
        return {"", static_cast<std::size_t>(output - selected.begin() + 1)};
    if (query.distinct)
        throw LocatedError(expr.line, 145,
                           "ORDER BY items must appear in the select list if SELECT DISTINCT is specified.");
    looksOutside |= inner.outer && columns.isOuter;
    return {term.constant ? "(" + sql + ")" : sql}; // a constant sorts nothing
}

// The number of the selected column with this name; 0: none.
std::size_t SelectBinder::SelectedAs(const std::string &name, int line) const
{
    std::size_t found = 0;
    for (std::size_t i = 0; i < bound.columns.size(); ++i) {
        const OutputColumn &column = bound.columns[i];
        if (!SameWord(column.name, name) || column.variable >= 0)
            continue;
        if (found)
            throw LocatedError(line, 209, "Ambiguous column name '" + name + "'.", 16);
        RefuseLong(column.term.type, line);
        found = i + 1;
    }
    return found;
}

SelectBinder::SortKey SelectBinder::SortedByPosition(const Expr &expr)
{
    const std::int64_t position = expr.value.Int64();
    if (position < 1 || position > std::ssize(outputs))
        throw LocatedError(expr.line, 108,
                           "The ORDER BY position number " + std::to_string(position) +
                               " is out of range of the number of items in the select list.",
                           16);
    const auto at = static_cast<std::size_t>(position - 1);
    RefuseLong(bound.columns[at].term.type, expr.line);
    // What is assigned is computed after sorting: the rows are sorted by what it is computed from.
    return usesAside ? SortedBy(*query.items[at].expr) : SortKey{"", at + 1};
}

// ---------------------------------------------------------------- The text

// The rowids of the base tables behind the rows, where somebody wants them.
void SelectBinder::HandOnKeys()
{
    const bool hasKeys = !query.distinct && !IsGrouped();
    if (use.withLevel && hasKeys && !query.top) {
        for (const auto &source : inner.sources)
            for (const RowKey &key : source->keys)
                if (!key.table)
                    bound.keys.push_back(key);
        return;
    }
    if (!use.withKeys || !hasKeys) {
        for (OutputColumn &column : bound.columns)
            column.updatable = column.updatable && !query.distinct && query.groupBy.empty();
        return;
    }
    bound.joined = inner.sources.size() > 1 || (!inner.sources.empty() && inner.sources[0]->joined);
    bound.isApart = std::ranges::all_of(inner.sources, [](const auto &each) { return each->isApart; });
    std::vector<int> offsets;
    for (const auto &source : inner.sources) {
        offsets.push_back(static_cast<int>(bound.keys.size()));
        bound.keys.insert(bound.keys.end(), source->keys.begin(), source->keys.end());
    }
    // Columns count the keys of their own source; here they count those of all sources.
    for (std::size_t i = 0; i < outputs.size(); ++i)
        for (std::size_t s = 0; s < offsets.size() && bound.columns[i].key >= 0; ++s)
            for (const SourceColumn &candidate : inner.sources[s]->columns)
                if (candidate.term.sql == outputs[i])
                    bound.columns[i].key = offsets[s] + candidate.key;
}

std::string SelectBinder::Head()
{
    std::vector<std::string> columns;
    if (usesAside) {
        if (aside.empty())
            aside.push_back("1");
        for (const std::string &sql : aside)
            columns.push_back(sql + " AS s" + std::to_string(columns.size() + 1));
    } else {
        for (const std::string &sql : outputs)
            columns.push_back(sql + " AS " + OutputName(columns.size()));
        for (std::size_t i = 0; i < bound.keys.size(); ++i) {
            const std::string name = "k" + std::to_string(i + 1);
            columns.push_back(std::exchange(bound.keys[i].sql, name) + " AS " + name);
        }
    }
    return (query.distinct ? "SELECT DISTINCT " : "SELECT ") + Listed(columns) + totals;
}

// What the rows are sorted by, as columns that follow the selected ones.
std::vector<std::string> SelectBinder::KeysByName(std::string &head)
{
    std::vector<std::string> sorted;
    for (SortKey key : order) {
        if (key.column) {
            key.sql = OutputName(std::exchange(key.column, 0) - 1);
        } else {
            const std::string name = "o" + std::to_string(sorted.size() + 1);
            head += ", " + std::exchange(key.sql, name) + " AS " + name;
        }
        sorted.push_back(key.Text());
    }
    return sorted;
}

std::string SelectBinder::Names() const
{
    std::string names = OutputNames(outputs.size());
    for (const RowKey &key : bound.keys)
        names += ", " + key.sql;
    return names;
}

// TOP n PERCENT and WITH TIES: rows are numbered within their order, and the first are taken.
std::string SelectBinder::Ranked(std::string head, const std::string &tail)
{
    if (query.topWithTies && order.empty())
        throw LocatedError(query.line, 1062,
                           "The TOP N WITH TIES clause is not allowed without a corresponding ORDER BY clause.");
    const Term top = binder.BindValue(*query.top);
    const std::vector<std::string> sorted = KeysByName(head);
    const std::string limit = query.topPercent
                                  ? "(all_rows * " + binder.Convert(top, TypeId::Float).sql + " + 99.9999999) / 100"
                                  : binder.Convert(top, TypeId::BigInt).sql;
    return "SELECT " + Names() + " FROM (SELECT *, " + (query.topWithTies ? "rank()" : "row_number()") + " OVER (" +
           (sorted.empty() ? "" : "ORDER BY " + Listed(sorted)) + ") AS place, count(*) OVER () AS all_rows FROM (" +
           head + tail + ")) WHERE place <= CAST(" + limit + " AS INTEGER) ORDER BY place";
}

// SQLite knows the columns of the query around this one everywhere but in GROUP BY and ORDER BY. There it takes the
// numbers and names of selected columns, which are left out again.
void SelectBinder::NameGroupsFromOutside()
{
    std::size_t number = outputs.size();
    for (const std::size_t group : groupsFromOutside)
        totals += ", " + std::exchange(groups[group], std::to_string(++number));
    looksOutside |= !groupsFromOutside.empty();
}

std::string SelectBinder::ByNames(std::string head, const std::string &tail)
{
    const std::vector<std::string> sorted = KeysByName(head);
    return "SELECT " + Names() + " FROM (" + head + tail + ")" + (sorted.empty() ? "" : " ORDER BY " + Listed(sorted)) +
           binder.BindLimit(query);
}

std::string SelectBinder::Unsorted(std::string head, const std::string &tail)
{
    bound.order = KeysByName(head);
    return head + tail;
}

std::string SelectBinder::Limited(std::string sql)
{
    for (const SortKey &key : order)
        sql += (&key == &order.front() ? " ORDER BY " : ", ") + key.Text();
    // What is set aside has a limit in any case: it keeps SQLite from joining the two into one, which would compute
    // before it sorts.
    sql += !kept ? binder.BindLimit(query, usesAside) : usesAside ? " LIMIT -1 OFFSET 0" : "";
    if (!usesAside)
        return sql;
    std::vector<std::string> assigned;
    for (const std::string &output : outputs)
        assigned.push_back(output + " AS " + OutputName(assigned.size()));
    return "SELECT " + Listed(assigned) + " FROM (" + sql + ") AS s";
}

BoundQuery Binder::BindSelect(const Query &query, const QueryUse &use)
{
    if (query.top && query.offset)
        throw LocatedError(query.line, 10741, "A TOP can not be used in the same query or sub-query as a OFFSET.");
    const std::optional<unsigned> kept = std::exchange(total, {});
    if (!query.totals.empty() && !kept)
        return BindTotals(query);
    return SelectBinder(*this, query, use, kept).Bind();
}

// ---------------------------------------------------------------- ROLLUP, CUBE and GROUPING SETS

BoundQuery Binder::BindTotals(const Query &query)
{
    const auto isWindow = [](const Expr &part) { return part.over != nullptr; };
    if (std::ranges::any_of(query.items, [&](const SelectItem &item) { return item.expr->Holds(isWindow); }) ||
        std::ranges::any_of(query.order, [&](const OrderItem &item) { return item.expr->Holds(isWindow); }))
        throw LocatedError(query.line, 40510, // each total is a SELECT of its own, and would see its own rows only
                           "A window function beside ROLLUP and its like is not supported by the local server. Put the "
                           "totals into a derived table.",
                           16);
    BoundQuery all;
    for (const unsigned kept : query.totals) {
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
    for (const OrderItem &item : query.order)
        order.push_back("o" + std::to_string(order.size() + 1) + (item.descending ? " DESC" : ""));
    for (std::size_t i = 1; query.order.empty() && i <= query.groupBy.size(); ++i)
        order.insert(order.end(), {"f" + std::to_string(i), "g" + std::to_string(i)});
    all.sql = "SELECT " + OutputNames(all.columns.size()) + " FROM (" + all.sql + ")" +
              (order.empty() ? "" : " ORDER BY " + Listed(order));
    all.sql += BindLimit(query);
    all.compound = true;
    all.sorted = true;
    all.singleRow = false;
    return all;
}

} // namespace korvelsql
