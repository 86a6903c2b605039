// CASE, CAST, built-in and user-defined functions, aggregates and windows.
#include "localserver/language/AtEnd.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/SqlText.h"
#include "localserver/language/SystemFunctions.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
std::string Replaced(std::string text, std::string_view what, std::string_view with)
{
    const auto at = text.find(what);
    return at == text.npos ? text : text.replace(at, what.size(), with);
}

bool TakesDatePart(std::string_view name)
{
    return name == "DATEADD" || name == "DATEDIFF" || name == "DATEPART" || name == "DATENAME" ||
           name == "DATEDIFF_BIG";
}

} // namespace

// ---------------------------------------------------------------- choices and conversions

Term Binder::BindChoice(const Expr &expr, bool filtering)
{
    std::size_t at = 0;
    std::optional<Term> operand;
    if (expr.hasOperand)
        operand = BindValue(*expr.args[at++]);
    std::vector<std::string> conditions;
    std::vector<Term> results;
    const std::size_t pairsEnd = expr.args.size() - expr.hasElse;
    for (; at + 1 < pairsEnd; at += 2) {
        conditions.push_back(operand ? Compare(CompareOp::Equal, *operand, BindValue(*expr.args[at])).sql
                                     : BindCondition(*expr.args[at], true));
        if (operand && IsPremise(*expr.args[0]) && expr.args[at]->kind == ExprKind::Literal)
            conditions.back() = Foreseen(std::move(conditions.back()));
        results.push_back(BindValue(*expr.args[at + 1]));
    }
    if (expr.hasElse)
        results.push_back(BindValue(*expr.args.back()));
    Type type;
    for (const Term &result : results)
        type = CommonType(type, result.type);
    if (type.IsNull())
        throw LocatedError(
            expr.line, 8133,
            "At least one of the result expressions in a CASE specification must be an expression other than the NULL constant.",
            16);
    if (premises && filtering) { // an index serves the one result that is left
        std::size_t chosen = 0;
        while (chosen < conditions.size() && (conditions[chosen] == "0" || conditions[chosen] == "NULL"))
            ++chosen;
        if (chosen < results.size() && (chosen == conditions.size() || conditions[chosen] == "1")) {
            Term only = Convert(results[chosen], type);
            only.constant.reset();
            only.free = false;
            return only;
        }
    }
    Term term;
    term.type = type;
    term.sql = "(CASE";
    term.nullable = !expr.hasElse;
    for (std::size_t i = 0; i < results.size(); ++i) {
        const Term result = Convert(results[i], type);
        term.nullable |= result.nullable;
        term.sorting |= result.sorting;
        term.sql += i < conditions.size() ? " WHEN " + conditions[i] + " THEN " + result.sql : " ELSE " + result.sql;
    }
    term.sql += " END)";
    return term;
}

Term Binder::BindCast(const Expr &expr)
{
    const Type type = FindType(expr.type, TypePlace::Conversion);
    std::vector<Term> operands{BindValue(*expr.args[0])};
    std::optional<Operand> style;
    if (expr.args.size() > 1) {
        operands.push_back(BindValue(*expr.args[1]));
        style = OperandOf(operands[1]);
    }
    try {
        if (!style && !expr.tryCast) {
            Term term = Convert(operands[0], type, Conversion::Explicit);
            term.type = type;
            term.free = false;
            return term;
        }
        Computation computation =
            BindConversion(OperandOf(operands[0]), type, Conversion::Explicit, style ? &*style : nullptr);
        Term term = Computed(computation, operands);
        term.type = type;
        if (expr.tryCast) {
            std::string list =
                operands[0].sql + ", " + std::to_string(operands[0].type.Code()) + ", " + std::to_string(type.Code());
            if (style)
                list += ", " + operands[1].sql;
            term.sql = "korvel_try(" + list + ")";
            term.nullable = true;
            term.collated = false;
        }
        return term;
    } catch (const LocatedError &) {
        throw;
    } catch (const Error &error) {
        throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
    }
}

Term Binder::BindCollate(const Expr &expr)
{
    Term term = BindValue(*expr.args[0]);
    if (!term.type.IsText())
        throw LocatedError(expr.line, 447,
                           "Expression type " + std::string(term.type.Name()) + " is invalid for COLLATE clause.", 16);
    try {
        term.collation = OwnCollation(expr.name);
    } catch (const Error &error) {
        throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
    }
    term.isCollationSaid = true;
    term.sql = "(" + term.sql + CollateBy(term.collation) + ")";
    term.collated = true;
    term.sorting = Term::Anyhow;
    term.captured = false;
    term.constant.reset();
    return term;
}

// ---------------------------------------------------------------- functions

// The arguments by which "k_stored_substring" finds the document that a column of a table holds; empty for other terms.
std::string Binder::StoredDocument(const Term &term) const
{
    const Source *source = term.type.IsBinary() ? TableOf(term) : nullptr;
    if (!source)
        return {};
    const Table &table = *source->table;
    std::string schema = table.location.substr(0, table.location.size() - Quoted(table.stored).size() - 1);
    if (schema.starts_with('"'))
        schema = schema.substr(1, schema.size() - 2);
    std::string arguments;
    for (const std::string &name : {schema, table.stored, term.column->stored})
        arguments += LiteralSql(Value::Text(name)) + ", ";
    return arguments + source->keys[0].sql;
}

Term Binder::BindFunction(const Expr &expr, bool filtering)
{
    if (expr.parts.size() > 1)
        return BindUserFunction(expr);
    const std::string name = UpperCase(expr.parts[0]);
    try {
        if (IsAggregate(name))
            return BindAggregate(expr, name);
        if (expr.over)
            return BindWindowFunction(expr, name);
        if (expr.distinct)
            throw LocatedError(expr.line, 102, "Incorrect syntax near 'DISTINCT'.");
        if (name == "IDENTITY")
            return BindNewIdentity(expr);
        if (name == "ISNULL")
            return BindIsNull(expr, filtering);
        if (name == "COALESCE")
            return BindCoalesce(expr, filtering);
        if (name == "NULLIF")
            return BindNullIf(expr);
        if (name == "IIF" && expr.args.size() == 3)
            return BindIif(expr);
        if (name == "CHOOSE" && expr.args.size() > 1)
            return BindChoose(expr);
        if (scope && ((name == "GROUPING" && expr.args.size() == 1) || name == "GROUPING_ID"))
            return BindGrouping(expr);
        if (name == "UPDATE" && expr.args.size() == 1 && expr.args[0]->kind == ExprKind::Column)
            return BindIsUpdated(expr);
        return BindBuiltIn(expr, name);
    } catch (const LocatedError &) {
        throw;
    } catch (const Error &error) {
        throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
    }
}

Term Binder::BindBuiltIn(const Expr &expr, const std::string &name)
{
    std::vector<Term> terms;
    std::size_t first = 0;
    if (TakesDatePart(name) && !expr.args.empty()) {
        if (expr.args[0]->kind != ExprKind::Column || expr.args[0]->parts.size() != 1)
            throw LocatedError(expr.line, 1023, "Invalid parameter 1 specified for " + LowerCase(name) + ".");
        Term part;
        part.constant = Value::Text(LowerCase(expr.args[0]->parts[0]));
        part.type = part.constant->GetType();
        part.sql = LiteralSql(*part.constant);
        terms.push_back(std::move(part));
        first = 1;
    }
    for (std::size_t i = first; i < expr.args.size(); ++i)
        terms.push_back(BindValue(*expr.args[i]));

    if (FindSystemFunction(name) >= 0)
        return BindSystemValue(name, std::move(terms), expr.line);
    if (!IsBuiltIn(name))
        throw LocatedError(expr.line, 195, "'" + expr.parts[0] + "' is not a recognized built-in function name.", 15);
    const bool isReplace = name == "REPLACE"; // whose answer keeps its accents
    const bool hasOtherLetters = (isReplace || name == "CHARINDEX" || name == "PATINDEX") && terms.size() > 1 &&
                                 FollowCollation(terms, !isReplace);
    std::vector<Operand> operands;
    for (const Term &term : terms)
        operands.push_back(OperandOf(term));
    if (name == "SUBSTRING" && terms.size() == 3)
        if (const std::string document = StoredDocument(terms[0]); !document.empty()) {
            terms.emplace_back().sql = document;
            return Computed(BindStoredSubstring(operands), terms);
        }
    Term term = Computed(korvelsql::BindFunction(name, operands, settings), terms);
    if (isReplace && hasOtherLetters)
        term.sql = "k_without_case(" + term.sql + ")";
    return term;
}

// IDENTITY(int, 1, 1) of a SELECT INTO: given out as the rows come.
Term Binder::BindNewIdentity(const Expr &expr)
{
    const auto number = [&](std::size_t place) {
        if (place >= expr.args.size())
            return std::int64_t{1};
        const Term term = BindValue(*expr.args[place]);
        if (!term.constant || !term.type.IsExact())
            throw LocatedError(expr.line, 102, "Incorrect syntax near 'IDENTITY'.");
        return term.constant->Int64();
    };
    if (!plan || !plan->isInto || plan->newIdentity)
        throw LocatedError(expr.line, 177,
                           "The IDENTITY function can only be used when the SELECT statement has an INTO clause.");
    plan->newIdentity = Plan::NewIdentity{number(0), number(1)};
    Term term;
    term.type = FindType(expr.type, TypePlace::Declaration);
    term.sql = "NULL";
    term.nullable = false;
    term.isNewIdentity = true;
    return term;
}

Term Binder::BindIif(const Expr &expr)
{
    const std::string condition = BindCondition(*expr.args[0], true);
    const Term yes = BindValue(*expr.args[1]), no = BindValue(*expr.args[2]);
    Term term;
    term.type = CommonType(yes.type, no.type);
    term.sql = "(CASE WHEN " + condition + " THEN " + Convert(yes, term.type).sql + " ELSE " +
               Convert(no, term.type).sql + " END)";
    return term;
}

Term Binder::BindChoose(const Expr &expr)
{
    const Term index = Convert(BindValue(*expr.args[0]), TypeId::Int);
    std::vector<Term> values;
    Term term;
    for (std::size_t i = 1; i < expr.args.size(); ++i) {
        values.push_back(BindValue(*expr.args[i]));
        term.type = CommonType(term.type, values.back().type);
    }
    term.sql = "(CASE " + index.sql;
    for (std::size_t i = 0; i < values.size(); ++i)
        term.sql += " WHEN " + std::to_string(i + 1) + " THEN " + Convert(values[i], term.type).sql;
    term.sql += " END)";
    return term;
}

// Is the column left out by this total of ROLLUP and its like? Of several columns: a bit for each, the last is 1.
Term Binder::BindGrouping(const Expr &expr)
{
    const bool before = std::exchange(scope->allowsAggregates, false);
    const AtEnd restore{[&] { scope->allowsAggregates = before; }};
    const bool isOne = SameWord(expr.parts[0], "GROUPING");
    int isLeftOut = 0;
    for (const ExprPtr &arg : expr.args) {
        const Term group = BindValue(*arg);
        if (!scope->IsGroup(group.sql))
            throw LocatedError(expr.line, 8161,
                               "Argument " + std::to_string(&arg - expr.args.data() + 1) + " of the " +
                                   (isOne ? "GROUPING" : "GROUPING_ID") +
                                   " function does not match any of the expressions in the GROUP BY clause.",
                               16);
        isLeftOut = 2 * isLeftOut + scope->IsEmptied(group.sql);
    }
    Term term;
    term.type = isOne ? TypeId::TinyInt : TypeId::Int;
    term.nullable = false;
    term.sql = std::to_string(isLeftOut);
    return term;
}

// UPDATE(column) in a trigger
Term Binder::BindIsUpdated(const Expr &expr)
{
    const TablePtr table = around.TriggerTable();
    const Column *column = table ? table->Find(expr.args[0]->parts.back()) : nullptr;
    if (!table)
        throw LocatedError(expr.line, 157, "UPDATE() can only be used within a trigger.", 15);
    if (!column)
        throw LocatedError(expr.line, 207, "Invalid column name '" + expr.args[0]->parts.back() + "'.", 16);
    Term id;
    id.type = TypeId::Int;
    id.sql = std::to_string(column->id);
    return Condition("(" + BindSystemValue("UPDATE", {id}, expr.line).sql + " = 1)");
}

Term Binder::BindSystemValue(std::string_view name, std::vector<Term> terms, int line)
{
    const int number = FindSystemFunction(name);
    if (number < 0)
        throw LocatedError(line, 137, "Must declare the scalar variable \"" + std::string(name) + "\".");
    const SystemFunction &function = SystemFunctionAt(number);
    if (terms.size() < function.required || terms.size() > function.arguments.size())
        throw LocatedError(line, 174,
                           "The " + LowerCase(name) + " function requires " + std::to_string(function.required) +
                               " argument(s).");
    Term term;
    term.type = function.type;
    term.sql = "korvel_system(" + std::to_string(number);
    for (std::size_t i = 0; i < terms.size(); ++i)
        term.sql += ", " + Convert(terms[i], function.arguments[i]).sql;
    term.sql += ")";
    return term;
}

Term Binder::BindIsNull(const Expr &expr, bool filtering)
{
    if (expr.args.size() != 2)
        throw LocatedError(expr.line, 174, "The isnull function requires 2 argument(s).");
    const Term value = BindValue(*expr.args[0]), replacement = BindValue(*expr.args[1]);
    Term term;
    term.type = value.type.IsNull() ? replacement.type : value.type;
    term.nullable = value.nullable && replacement.nullable;
    term.sorting = value.sorting | replacement.sorting;
    if (filtering && IsPremise(*expr.args[0])) { // User_ID = ISNULL(@user, User_ID)
        const std::string isNull = Foreseen("(" + value.sql + " IS NULL)");
        if (isNull == "0" || isNull == "1") {
            const Term only = isNull == "1" ? Convert(replacement, term.type) : value;
            term.sql = only.sql;
            term.collated = only.collated;
            return term;
        }
    }
    term.sql = "ifnull(" + value.sql + ", " + Convert(replacement, term.type).sql + ")";
    return term;
}

Term Binder::BindCoalesce(const Expr &expr, bool filtering)
{
    if (expr.args.size() < 2)
        throw LocatedError(expr.line, 102, "Incorrect syntax near ')'.");
    std::vector<Term> terms;
    Term result;
    for (const ExprPtr &arg : expr.args) {
        terms.push_back(BindValue(*arg));
        result.type = CommonType(result.type, terms.back().type);
        result.nullable &= terms.back().nullable;
        result.sorting |= terms.back().sorting;
    }
    if (result.type.IsNull())
        throw LocatedError(
            expr.line, 4127,
            "At least one of the arguments to COALESCE must be an expression that is not the NULL constant.", 16);
    if (filtering && IsPremise(*expr.args[0]) && Foreseen("(" + terms[0].sql + " IS NULL)") == "0") {
        const Term only = Convert(terms[0], result.type);
        result.sql = only.sql;
        result.collated = only.collated;
        return result;
    }
    result.sql = "coalesce(";
    for (std::size_t i = 0; i < terms.size(); ++i)
        result.sql += (i ? ", " : "") + Convert(terms[i], result.type).sql;
    result.sql += ")";
    return result;
}

Term Binder::BindNullIf(const Expr &expr)
{
    if (expr.args.size() != 2)
        throw LocatedError(expr.line, 174, "The nullif function requires 2 argument(s).");
    const Term value = BindValue(*expr.args[0]), other = BindValue(*expr.args[1]);
    if (value.type.IsNull())
        throw LocatedError(
            expr.line, 4151,
            "The type of the first argument to NULLIF cannot be the NULL constant because the type of the first argument has to be known.",
            16);
    Term term = value;
    term.constant.reset();
    term.collated = term.captured = false;
    term.nullable = true;
    term.sql =
        "(CASE WHEN " + ComparePlain(CompareOp::Equal, value, other).sql + " THEN NULL ELSE " + value.sql + " END)";
    return term;
}

static bool IsTotal(const Expr &part)
{
    return part.kind == ExprKind::Function && !part.over && part.parts.size() == 1 &&
           IsAggregate(UpperCase(part.parts[0]));
}

bool HoldsAggregate(const Expr &expr)
{
    return expr.Holds(IsTotal);
}

static bool IsQueryOrAggregate(const Expr &part)
{
    return part.query || IsTotal(part);
}

bool HoldsQueryOrAggregate(const Expr &expr)
{
    return expr.Holds(IsQueryOrAggregate);
}

// A IN (SELECT Code FROM Codes): SQLite makes the list once.
static bool IsPlainList(const Expr &expr)
{
    const Query *const query = expr.kind == ExprKind::In ? expr.query.get() : nullptr;
    return query && query->operation == SetOperation::None && query->with.empty() && query->from &&
           query->from->kind == TableSource::Kind::Named && !query->where && query->groupBy.empty() && !query->having &&
           !query->top && query->items.size() == 1 && query->items[0].expr->kind == ExprKind::Column;
}

bool MayBeRepeated(const Expr &expr)
{
    return !expr.Holds([](const Expr &part) {
        return (IsQueryOrAggregate(part) && !IsPlainList(part)) || part.over || part.kind == ExprKind::Star ||
               part.kind == ExprKind::FullText ||
               (part.kind == ExprKind::Function &&
                (part.parts.size() > 1 || SameWord(part.parts[0], "NEWID") || SameWord(part.parts[0], "RAND")));
    });
}

Term Binder::BindAggregate(const Expr &expr, const std::string &name)
{
    const bool isStar = expr.args.size() == 1 && expr.args[0]->kind == ExprKind::Star;
    if (expr.args.size() != 1)
        throw LocatedError(expr.line, 174, "The " + LowerCase(name) + " function requires 1 argument(s).");
    if (!scope || !scope->allowsAggregates) {
        if (!expr.over)
            throw LocatedError(
                expr.line, 147,
                "An aggregate may not appear in the WHERE clause unless it is in a subquery contained in a HAVING clause or a select list, and the column being aggregated is an outer reference.");
        throw LocatedError(expr.line, 4108, "Windowed functions can only appear in the SELECT or ORDER BY clauses.");
    }
    const std::size_t looseBefore = scope->loose.size();
    const auto aside = setAside;
    setAside = nullptr;
    std::optional<Term> operand;
    Scope *owner = scope; // the query whose rows it takes together
    if (!isStar) {
        if (!expr.over && HoldsQueryOrAggregate(*expr.args[0]))
            throw LocatedError(
                expr.line, 130,
                "Cannot perform an aggregate function on an expression containing an aggregate or a subquery.");
        Reach columns, *const around = reach;
        if (!expr.over) {
            scope->allowsAggregates = false;
            reach = &columns;
        }
        try {
            operand = BindValue(*expr.args[0]);
        } catch (...) {
            scope->allowsAggregates = true;
            reach = around;
            throw;
        }
        scope->allowsAggregates = true;
        reach = around;
        if (columns.isOuter && columns.columns.size() > 1)
            throw LocatedError(
                expr.line, 8124,
                "Multiple columns are specified in an aggregated expression containing an outer reference. If an expression being aggregated contains an outer reference, then that outer reference must be the only column referenced in the expression.",
                16);
        if (columns.isOuter) {
            owner = columns.outer;
            if (!owner)
                throw LocatedError(
                    expr.line, 4101,
                    "Aggregates on the right side of an APPLY cannot reference columns from the left side.");
            if (!owner->allowsAggregates)
                throw LocatedError(
                    expr.line, 147,
                    "An aggregate may not appear in the WHERE clause unless it is in a subquery contained in a HAVING clause or a select list, and the column being aggregated is an outer reference.");
            owner->loose.resize(owner->loose.size() - columns.outerLoose);
        }
    }
    const Operand type = operand ? OperandOf(*operand) : Operand();
    const Computation computation = korvelsql::BindAggregate(name, operand ? &type : nullptr);
    std::string sql = Replaced(computation.sql, "$d", expr.distinct ? "DISTINCT " : "");
    sql = Replaced(sql, "$o", expr.over ? " OVER (" + BindWindow(*expr.over) + ")" : "");
    Term term;
    term.type = computation.type;
    term.nullable = name != "COUNT" && name != "COUNT_BIG";
    const std::string argument = operand ? Collated(*operand) : "*";
    if (operand && term.type.IsText())
        term.sorting = operand->sorting;
    term.sql = Fill(sql, std::span(&argument, 1));
    if (!expr.over) {
        scope->loose.resize(std::min(looseBefore, scope->loose.size()));
        owner->hasAggregates = true;
    }
    setAside = aside;
    if (setAside) {
        setAside->push_back(term.sql);
        term.sql = "s.s" + std::to_string(setAside->size());
    }
    opaque.push_back(term.sql);
    return term;
}

std::string Binder::BindWindow(const Window &window)
{
    std::string sql;
    const auto list = [&](std::string_view word, const auto &items, const auto &term) {
        if (items.empty())
            return;
        sql += (sql.empty() ? "" : " ") + std::string(word);
        for (std::size_t i = 0; i < items.size(); ++i)
            sql += (i ? ", " : " ") + term(items[i]);
    };
    list("PARTITION BY", window.partition, [&](const ExprPtr &expr) { return Collated(BindValue(*expr)); });
    list("ORDER BY", window.order, [&](const OrderItem &item) {
        if (item.expr->kind == ExprKind::Literal && !item.expr->value.IsNull())
            throw LocatedError(item.expr->line, 5308,
                               "Windowed functions do not support integer indices as ORDER BY clause expressions.", 16);
        return Collated(BindValue(*item.expr)) + (item.descending ? " DESC" : "");
    });
    if (window.frame) {
        const WindowFrame &frame = *window.frame;
        const auto bound = [](WindowFrame::Bound bound, int count) -> std::string {
            switch (bound) {
            case WindowFrame::Bound::UnboundedPreceding:
                return "UNBOUNDED PRECEDING";
            case WindowFrame::Bound::Preceding:
                return std::to_string(count) + " PRECEDING";
            case WindowFrame::Bound::CurrentRow:
                return "CURRENT ROW";
            case WindowFrame::Bound::Following:
                return std::to_string(count) + " FOLLOWING";
            default:
                return "UNBOUNDED FOLLOWING";
            }
        };
        sql += std::string(frame.rows ? " ROWS" : " RANGE") + " BETWEEN " + bound(frame.from, frame.fromCount) +
               " AND " + bound(frame.to, frame.toCount);
    }
    return sql;
}

Term Binder::BindWindowFunction(const Expr &expr, const std::string &name)
{
    if (!scope || !scope->allowsAggregates)
        throw LocatedError(expr.line, 4108, "Windowed functions can only appear in the SELECT or ORDER BY clauses.");
    static constexpr std::string_view numbers[] = {"ROW_NUMBER", "RANK", "DENSE_RANK", "NTILE"};
    static constexpr std::string_view shares[] = {"PERCENT_RANK", "CUME_DIST"};
    static constexpr std::string_view values[] = {"LAG", "LEAD", "FIRST_VALUE", "LAST_VALUE"};
    const auto isIn = [&](const auto &names) {
        return std::find(std::begin(names), std::end(names), name) != std::end(names);
    };
    std::vector<Term> terms;
    for (const ExprPtr &arg : expr.args)
        terms.push_back(BindValue(*arg));
    Term term;
    term.nullable = false;
    if (isIn(numbers)) {
        term.type = TypeId::BigInt;
    } else if (isIn(shares)) {
        term.type = TypeId::Float;
    } else if (isIn(values) && !terms.empty()) {
        term.type = terms[0].type;
        term.nullable = true;
        if (terms.size() == 3)
            terms[2] = Convert(terms[2], term.type);
    } else {
        throw LocatedError(expr.line, 195, "'" + expr.parts[0] + "' is not a recognized built-in function name.", 15);
    }
    if (expr.over->order.empty())
        throw LocatedError(expr.line, 4112,
                           "The function '" + expr.parts[0] + "' must have an OVER clause with ORDER BY.", 15);
    term.sql = LowerCase(name) + "(";
    for (std::size_t i = 0; i < terms.size(); ++i)
        term.sql += (i ? ", " : "") + terms[i].sql;
    term.sql += ") OVER (" + BindWindow(*expr.over) + ")";
    opaque.push_back(term.sql);
    return term;
}

// What a function returns that does nothing else.
static const Expr *OnlyExpression(const ModuleStatement &function)
{
    const Block *body = &function.body;
    while (body->size() == 1 && body->front()->kind == StatementKind::Block)
        body = &static_cast<const BlockStatement &>(*body->front()).body;
    if (body->size() != 1 || body->front()->kind != StatementKind::Return)
        return nullptr;
    const auto &result = static_cast<const ValuesStatement &>(*body->front());
    return result.values.size() == 1 && MayBeRepeated(*result.values[0]) ? result.values[0].get() : nullptr;
}

// SQLite computes it without a call. Not in the text of a table, which stays when the function changes.
std::optional<Term> Binder::InPlaceOfCall(const Module &function, const Expr &call, const std::vector<Term> &given)
{
    constexpr std::size_t longest = 2000; // parameters are named more than once
    const ModuleStatement &definition = around.Parsed(function);
    const Expr *const result = OnlyExpression(definition);
    if (!result || ofTable || !std::ranges::all_of(call.args, [](const ExprPtr &arg) { return MayBeRepeated(*arg); }))
        return {};
    Term term;
    {
        const Within own(*this, FunctionText(function, given));
        term = Assign(BindValue(*result), FindType(definition.returns, TypePlace::Declaration), false);
    }
    term.constant.reset();
    term.column = nullptr;
    term.free = false;
    return term.sql.size() <= longest ? std::optional(term) : std::nullopt;
}

Term Binder::BindUserFunction(const Expr &expr)
{
    ObjectName name;
    name.name = expr.parts.back();
    name.schema = expr.parts[expr.parts.size() - 2];
    if (expr.parts.size() > 2)
        name.database = expr.parts[expr.parts.size() - 3];
    const auto module = std::dynamic_pointer_cast<const Module>(FindObject(name));
    if (!module || module->kind != ObjectKind::ScalarFunction)
        throw LocatedError(expr.line, 4121,
                           "Cannot find either column \"" + name.schema +
                               "\" or the user-defined function or aggregate \"" + name.schema + "." + name.name +
                               "\", or the name is ambiguous.",
                           16);
    Use(*module, "EXECUTE");
    const std::vector<Term> arguments = FunctionArguments(*module, expr.args, expr.line);
    if (const auto computed = InPlaceOfCall(*module, expr, arguments))
        return *computed;
    Term term;
    const std::string outer = std::exchange(database, module->database);
    term.type = FindType(around.Parsed(*module).returns, TypePlace::Declaration);
    database = outer;
    const std::string function = LowerCase(module->database) + "." + std::to_string(module->id);
    const bool once = ofTable || !std::ranges::any_of(expr.args, [this](auto &arg) { return DependsOnRow(*arg); });
    term.sql = (once ? "korvel_function(" : "korvel_function_of_row(") + Value::Text(function).Literal();
    for (const Term &argument : arguments)
        term.sql += ", " + argument.sql;
    term.sql += ")";
    return term;
}

Term Binder::BindCurrentOf(const Expr &expr)
{
    if (!scope || scope->sources.empty() || scope->sources[0]->keys.empty())
        throw LocatedError(expr.line, 16929, "The cursor is READ ONLY.", 16);
    return Condition("(" + scope->sources[0]->keys[0].sql + " = korvel_current(" + Value::Text(expr.name).Literal() +
                     ", " + std::to_string(scope->sources[0]->keys[0].table->id) + "))");
}

} // namespace korvelsql
