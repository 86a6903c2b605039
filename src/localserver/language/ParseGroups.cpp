// GROUP BY with its totals; PIVOT and UNPIVOT, which become queries of their own.
#include "localserver/language/Parser.h"

#include <utility>

namespace korvelsql
{
// Sets of the expressions by which rows are grouped, a bit for each: ROLLUP leaves out ever more of its parts from the
// end, CUBE has every choice.
static std::vector<unsigned> TotalsOver(const std::vector<unsigned> &parts, bool isCube, int line)
{
    if (parts.size() > 10)
        throw LocatedError(
            line, 10706,
            "Too many expressions are specified in the GROUP BY clause. The maximum number is 10 when ROLLUP or CUBE is specified.");
    std::vector<unsigned> sets;
    for (unsigned choice = (1u << parts.size()) - 1;; --choice) {
        if (isCube || (choice & (choice + 1)) == 0) {
            unsigned &set = sets.emplace_back(0);
            for (std::size_t i = 0; i < parts.size(); ++i)
                set |= choice >> i & 1 ? parts[i] : 0;
        }
        if (choice == 0)
            return sets;
    }
}

void Parser::ParseGroupBy(Query &query)
{
    const int line = Peek().line;
    Take("ALL");
    std::vector<unsigned> sets{0};
    do { // each total of one part goes with each of the others
        const std::vector<unsigned> before = std::exchange(sets, {}), next = ParseTotals(query);
        for (const unsigned first : before)
            for (const unsigned second : next)
                sets.push_back(first | second);
    } while (TakeSign(","));
    if (query.totals.empty() && Is("WITH") && (Is("ROLLUP", 1) || Is("CUBE", 1))) {
        Next();
        std::vector<unsigned> parts;
        for (std::size_t i = 0; i < query.groupBy.size(); ++i)
            parts.push_back(1u << i % 32);
        sets = TotalsOver(parts, Is("CUBE"), line);
        Next();
    } else if (query.totals.empty()) {
        return;
    }
    constexpr std::size_t mostSets = 400; // each is a SELECT of its own, and SQLite joins 500
    if (query.groupBy.size() > 32 || sets.size() > mostSets)
        Refuse("A GROUP BY with so many totals");
    query.totals = std::move(sets);
}

std::vector<unsigned> Parser::ParseTotals(Query &query)
{
    Nesting nesting(*this);
    const int line = Peek().line;
    const bool isCube = Is("CUBE"), isSets = Is("GROUPING") && Is("SETS", 1);
    if (!isSets && !((isCube || Is("ROLLUP")) && IsSign("(", 1)))
        return {ParseGroup(query, !query.totals.empty())};
    query.totals = {0}; // until all are known
    Next();
    if (isSets)
        Next();
    ExpectSign("(");
    std::vector<unsigned> all;
    do {
        if (isSets)
            for (const unsigned set : ParseTotals(query))
                all.push_back(set);
        else
            all.push_back(ParseGroup(query, true));
    } while (TakeSign(","));
    ExpectSign(")");
    return isSets ? all : TotalsOver(all, isCube, line);
}

// An expression; in totals also several in brackets. Nothing in brackets is one total over everything.
unsigned Parser::ParseGroup(Query &query, bool inTotals)
{
    const auto add = [&] {
        query.groupBy.push_back(ParseExpression());
        return 1u << (query.groupBy.size() - 1) % 32;
    };
    if (IsSign("(") && IsSign(")", 1)) {
        Next();
        Next();
        query.totals = {0};
        return 0;
    }
    if (!inTotals || !IsSign("(") || StartsQuery())
        return add();
    Next();
    unsigned group = 0;
    do {
        group |= add();
    } while (TakeSign(","));
    ExpectSign(")");
    return group;
}

// ---------------------------------------------------------------- PIVOT and UNPIVOT

static ExprPtr Named(std::vector<std::string> parts, int line)
{
    auto column = std::make_unique<Expr>(ExprKind::Column, line);
    column->parts = std::move(parts);
    return column;
}

static ExprPtr TextOf(const std::string &text, int line)
{
    auto literal = std::make_unique<Expr>(ExprKind::Literal, line);
    literal->value = Value::Text(text);
    return literal;
}

// All columns of the source but these.
static ExprPtr AllBut(const std::vector<std::string> &names, int line)
{
    auto star = std::make_unique<Expr>(ExprKind::Star, line);
    for (const std::string &name : names)
        star->args.push_back(Named({name}, line));
    return star;
}

SourcePtr Parser::ParsePivot(SourcePtr from)
{
    auto pivot = std::make_unique<TableSource>();
    pivot->kind = TableSource::Kind::Derived;
    pivot->line = Peek().line;
    pivot->query = std::make_unique<Query>();
    pivot->query->line = Peek().line;
    const bool isPivot = Is("PIVOT");
    Next();
    ExpectSign("(");
    if (isPivot)
        ParsePivotColumns(*pivot->query, std::move(from));
    else
        ParseUnpivotColumns(*pivot->query, std::move(from));
    ExpectSign(")");
    ParseTableAlias(*pivot, false);
    if (pivot->alias.empty())
        Fail();
    return pivot;
}

// SUM (pay) FOR day IN ([1], [2]): SELECT others, SUM (CASE day WHEN '1' THEN pay END) AS [1] ... GROUP BY others
void Parser::ParsePivotColumns(Query &query, SourcePtr from)
{
    const int line = Peek().line;
    const std::size_t aggregateAt = at;
    const auto aggregate = [&] {
        at = aggregateAt;
        ExprPtr call = ParsePrimary();
        if (call->kind != ExprKind::Function || call->args.size() != 1 || call->args[0]->kind != ExprKind::Column)
            Fail();
        return call;
    };
    std::vector<std::string> used{aggregate()->args[0]->parts.back()};
    Expect("FOR");
    const ExprPtr by = ParsePrimary();
    if (by->kind != ExprKind::Column)
        Fail();
    used.push_back(by->parts.back());
    Expect("IN");
    const std::vector<std::string> names = NameList();
    const std::size_t end = at;
    query.items.push_back({AllBut(used, line)});
    query.groupBy.push_back(AllBut(used, line));
    for (const std::string &name : names) {
        ExprPtr call = aggregate();
        auto chosen = std::make_unique<Expr>(ExprKind::Case, line);
        chosen->hasOperand = true;
        chosen->args.push_back(Named(by->parts, line));
        chosen->args.push_back(TextOf(name, line));
        chosen->args.push_back(std::move(call->args[0]));
        call->args[0] = std::move(chosen);
        query.items.push_back({std::move(call), name});
    }
    at = end;
    query.from = std::move(from);
}

// hours FOR day IN (Monday, Tuesday): SELECT others, hours, day FROM ...
// CROSS APPLY (VALUES (Monday, 'Monday'), (Tuesday, 'Tuesday')) AS [unpivot] (hours, day) WHERE hours IS NOT NULL
void Parser::ParseUnpivotColumns(Query &query, SourcePtr from)
{
    const int line = Peek().line;
    const std::string value = Name();
    Expect("FOR");
    const std::string name = Name();
    Expect("IN");
    const std::vector<std::string> columns = NameList();
    auto rows = std::make_unique<TableSource>();
    rows->kind = TableSource::Kind::Values;
    rows->line = line;
    rows->isUnpivot = true;
    rows->alias = "unpivot";
    rows->columnAliases = {value, name};
    for (const std::string &column : columns) {
        auto label = std::make_unique<Expr>(ExprKind::Cast, line);
        label->type.name = "sysname";
        label->args.push_back(TextOf(column, line));
        auto &row = rows->rows.emplace_back();
        row.push_back(Named({column}, line));
        row.push_back(std::move(label));
    }
    query.from = std::make_unique<TableSource>();
    query.from->kind = TableSource::Kind::Join;
    query.from->line = line;
    query.from->join = JoinKind::CrossApply;
    query.from->left = std::move(from);
    query.from->right = std::move(rows);
    query.items.push_back({AllBut(columns, line)});
    query.where = std::make_unique<Expr>(ExprKind::IsNull, line);
    query.where->negated = true;
    query.where->args.push_back(Named({"unpivot", value}, line));
}

} // namespace korvelsql
