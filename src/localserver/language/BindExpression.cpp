#include "localserver/language/AtEnd.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/SqlText.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
bool IsCondition(ExprKind kind)
{
    return kind >= ExprKind::Compare && kind <= ExprKind::In;
}

} // namespace

// ---------------------------------------------------------------- terms

std::string Binder::Parameter(const PlanParameter &parameter)
{
    auto &parameters = sentence->parameters;
    if (premises && parameters.empty() && sentence == &plan->main)
        parameters = premises->parameters;
    const auto known = std::find_if(parameters.begin(), parameters.end(), [&](const PlanParameter &other) {
        return other.variable == parameter.variable && other.literal == parameter.literal;
    });
    if (known != parameters.end())
        return "?" + std::to_string(known - parameters.begin() + 1);
    parameters.push_back(parameter);
    return "?" + std::to_string(parameters.size());
}

// What stands outside of an APPLY becomes an argument of its right side.
Term Binder::Captured(const Term &outer)
{
    if (outer.constant)
        return outer;
    auto known = std::find(captured.begin(), captured.end(), outer.sql);
    if (known == captured.end())
        known = captured.insert(captured.end(), outer.sql);
    Term term = outer;
    term.sql = "?" + std::to_string(known - captured.begin() + 1);
    term.collated = false;
    term.captured = true;
    return term;
}

Term Binder::Condition(std::string sql)
{
    Term term;
    term.sql = std::move(sql);
    term.type = TypeId::Bit;
    term.condition = true;
    return term;
}

std::string Binder::Collated(const Term &term)
{
    return term.type.IsText() && !term.collated ? "(" + term.sql + CollateBy(term.collation) + ")" : term.sql;
}

Term Binder::Computed(const Computation &computation, std::span<const Term> operands)
{
    std::vector<std::string> sql;
    for (const Term &operand : operands)
        sql.push_back(operand.sql);
    Term term;
    term.type = computation.type;
    term.sql = Fill(computation.sql, sql);
    term.nullable = computation.mayBeNull ||
                    std::any_of(operands.begin(), operands.end(), [](const Term &operand) { return operand.nullable; });
    if (computation.sql == "$1" && operands.size() == 1)
        term.collated = operands[0].collated;
    for (const Term &operand : operands)
        if (term.type.IsText())
            term.sorting |= operand.sorting;
    return term;
}

Term Binder::Convert(const Term &term, const Type &type, Conversion how)
{
    if (type.IsNull() || term.type == type)
        return term;
    Term result = Computed(BindConversion(OperandOf(term), type, how), std::span(&term, 1));
    result.free = term.free;
    result.nullable = term.nullable;
    if (term.constant) {
        try { // a constant is converted once; what fails, fails when the statement runs
            Settings once = settings;
            const Value converted = korvelsql::Convert(*term.constant, type, once);
            if (result.sql != term.sql)
                result.sql = LiteralSql(converted);
            result.constant = converted;
        } catch (const Error &) {
            result.constant.reset();
        }
    }
    return result;
}

Term Binder::Assign(const Term &term, const Type &type, bool strict)
{
    Term result = Computed(BindAssignment(OperandOf(term), type, strict), std::span(&term, 1));
    result.type = type;
    return result;
}

Term Binder::AssignColumn(const Term &term, const Column &column)
{
    if (parameterGuesses) {
        Term target;
        target.type = column.type;
        target.nullable = column.nullable;
        target.userType = column.userType;
        Guess(term, target);
    }
    Term result = Assign(term, column.type, settings.ansiWarnings);
    // Made with ANSI_PADDING OFF, a column keeps no trailing blanks, and pads only a char that is NOT NULL.
    if (!column.padded && column.type.IsText() && !column.type.IsLong() && !column.type.IsUnicode() &&
        !(column.type.IsFixed() && !column.nullable))
        result.sql = "rtrim(" + result.sql + ", ' ')";
    if (!column.padded && column.type.id == TypeId::VarBinary && column.type.length != Type::max)
        result.sql = "k_without_zeros(" + result.sql + ")";
    return result;
}

// ---------------------------------------------------------------- dispatch

Term Binder::BindValue(const Expr &expr)
{
    Term term = Bind(expr);
    if (term.condition)
        throw LocatedError(expr.line, 102, "Incorrect syntax: a condition stands where a value is expected.");
    return term;
}

std::string Binder::BindCondition(const Expr &expr, bool onlyFilters)
{
    const bool before = filter;
    filter = onlyFilters;
    Term term = Bind(expr);
    filter = before;
    if (!term.condition)
        throw LocatedError(expr.line, 4145,
                           "An expression of non-boolean type specified in a context where a condition is expected.");
    return term.sql;
}

Term Binder::Bind(const Expr &expr)
{
    if (++depth > 900) {
        --depth;
        throw LocatedError(expr.line, 8631, "Internal error: Server stack limit has been reached.");
    }
    struct Leave {
        int &depth;
        ~Leave() { --depth; }
    } leave{depth};

    const std::size_t looseBefore = scope ? scope->loose.size() : 0;
    const bool filtering = filter;
    const bool isPremise = IsCondition(expr.kind) && IsPremise(expr);
    const AtEnd leavePremise{[this, before = withinPremise] { withinPremise = before; }};
    withinPremise |= isPremise;
    if (expr.kind != ExprKind::And && expr.kind != ExprKind::Or && expr.kind != ExprKind::Compare &&
        expr.kind != ExprKind::In)
        filter = false;
    Term term;
    switch (expr.kind) {
    case ExprKind::Literal:
        return filter = filtering, BindLiteral(expr);
    case ExprKind::Variable:
        return filter = filtering, BindVariable(expr);
    case ExprKind::Column:
        term = BindColumn(expr);
        break;
    case ExprKind::Star:
        throw LocatedError(expr.line, 102, "Incorrect syntax near '*'.");
    case ExprKind::Unary:
        term = BindUnary(expr);
        break;
    case ExprKind::Binary:
        term = BindBinary(expr);
        break;
    case ExprKind::Compare: {
        const Term left = BindValue(*expr.args[0]);
        const Term right = BindValue(*expr.args[1]);
        filter = filtering;
        try {
            term = Compare(expr.compare, left, right);
        } catch (const LocatedError &) {
            throw;
        } catch (const Error &error) {
            throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
        }
        break;
    }
    case ExprKind::And:
    case ExprKind::Or: {
        std::vector<std::string> parts;
        for (const ExprPtr &arg : expr.args)
            parts.push_back(BindCondition(*arg, filtering));
        if (HoldsAggregate(expr)) // it stays: without it, a SELECT over no rows would answer none
            for (std::string &part : parts)
                if (part == "0" || part == "1" || part == "NULL")
                    part = "(1 = " + part + ")";
        term = Condition(Joined(expr.kind, std::move(parts), filtering));
        break;
    }
    case ExprKind::Not:
        term = Condition("(NOT " + BindCondition(*expr.args[0], false) + ")");
        break;
    case ExprKind::IsNull:
        term = BindValue(*expr.args[0]);
        term = Condition("(" + term.sql + (expr.negated ? " IS NOT NULL)" : " IS NULL)"));
        break;
    case ExprKind::Between: {
        const Term value = BindValue(*expr.args[0]);
        const Term from = ComparePlain(CompareOp::GreaterEqual, value, BindValue(*expr.args[1]));
        const Term to = ComparePlain(CompareOp::LessEqual, value, BindValue(*expr.args[2]));
        term = Condition((expr.negated ? "(NOT (" : "(") + from.sql + " AND " + to.sql + (expr.negated ? "))" : ")"));
        break;
    }
    case ExprKind::Like:
        term = BindLike(expr, filtering);
        break;
    case ExprKind::In:
        filter = filtering;
        term = BindIn(expr);
        break;
    case ExprKind::Exists: {
        const BoundQuery query = BindQuery(*expr.query, {});
        term = Condition("EXISTS (" + query.sql + ")");
        opaque.push_back(term.sql);
        break;
    }
    case ExprKind::Quantified:
        term = BindQuantified(expr);
        break;
    case ExprKind::Subquery:
        term = BindSubquery(expr);
        break;
    case ExprKind::Case:
        term = BindChoice(expr, filtering);
        break;
    case ExprKind::Cast:
        term = BindCast(expr);
        break;
    case ExprKind::Function:
        term = BindFunction(expr, filtering);
        break;
    case ExprKind::Collate:
        term = BindCollate(expr);
        break;
    case ExprKind::FullText:
        term = BindFullText(expr);
        break;
    case ExprKind::CurrentOf:
        term = BindCurrentOf(expr);
        break;
    case ExprKind::Default:
        throw LocatedError(expr.line, 156, "Incorrect syntax near the keyword 'DEFAULT'.");
    }
    filter = filtering;
    if (isPremise)
        term.sql = Foreseen(std::move(term.sql));
    if (!term.condition || !filtering)
        term = Shallow(std::move(term));
    // An expression of GROUP BY covers the columns in it.
    if (scope && scope->loose.size() > looseBefore && scope->IsGroup(term.sql))
        scope->loose.resize(looseBefore);
    // In a total of ROLLUP or CUBE the columns over which it goes are empty.
    if (scope && scope->allowsAggregates && scope->IsEmptied(term.sql)) {
        term.sql = "NULL";
        term.nullable = true;
        term.collated = false;
    }
    return term;
}

Term Binder::BindLike(const Expr &expr, bool filtering)
{
    std::vector<Term> operands;
    for (const ExprPtr &arg : expr.args)
        operands.push_back(BindValue(*arg));
    Guess(operands[1], operands[0]);
    CheckSorting(operands[0].sorting | operands[1].sorting, "like");
    FollowCollation(operands);
    const Operand text = OperandOf(operands[0]), pattern = OperandOf(operands[1]);
    const Operand escape = operands.size() > 2 ? OperandOf(operands[2]) : Operand();
    std::string sql =
        Computed(korvelsql::BindLike(text, pattern, operands.size() > 2 ? &escape : nullptr), operands).sql;
    // What all fitting texts lie between lets SQLite look into an index.
    const auto between = [&](const std::string &low, const std::string &high) {
        sql = "(" + operands[0].sql + " BETWEEN " + low + " AND " + high + " AND " + sql + ")";
    };
    if (filtering && !expr.negated && operands.size() == 2 && operands[0].collated && operands[0].collation.empty()) {
        if (operands[1].constant && !operands[1].constant->IsNull())
            if (const auto range = RangeOfLike(*operands[1].constant))
                between(Value::Text(range->low).Literal(), Value::Text(range->high).Literal());
        const std::string &given = operands[1].sql;
        if (operands[1].type.IsText() && IsPremise(*expr.args[1]) &&
            Foreseen("(k_like_from(" + given + ") IS NOT NULL)") == "1")
            between("k_like_from(" + given + ")", "k_like_to(" + given + ")");
    }
    return Condition(expr.negated ? "(NOT " + sql + ")" : sql);
}

// ---------------------------------------------------------------- values

Term Binder::BindLiteral(const Expr &expr)
{
    Term term;
    term.type = expr.value.GetType();
    term.nullable = expr.value.IsNull();
    if (expr.slot >= 0) {
        if (parent)
            return Captured(parent->BindLiteral(expr));
        term.sql = Parameter({-1, expr.slot});
        return term;
    }
    term.constant = expr.value;
    term.sql = LiteralSql(expr.value);
    term.free = expr.value.IsNull();
    return term;
}

Term Binder::BindVariable(const Expr &expr)
{
    if (expr.name.starts_with("@@"))
        return BindSystemValue(expr.name, {}, expr.line);
    if (const auto argument = arguments.find(LowerCase(expr.name)); argument != arguments.end())
        return argument->second;
    if (parent && !inModule) {
        const Term term = parent->BindVariable(expr);
        return Captured(term);
    }
    const auto variable = inModule ? std::nullopt : around.FindVariable(expr.name);
    if (!variable || variable->isTable)
        throw LocatedError(expr.line, 137, "Must declare the scalar variable \"" + expr.name + "\".");
    Term term;
    term.type = variable->type;
    term.free = true;
    if (parameterGuesses)
        term.variable = LowerCase(expr.name);
    if (running.contains(variable->slot)) {
        term.sql = "korvel_variable(" + std::to_string(variable->slot) + ")";
        runningRead.insert(variable->slot);
    } else {
        term.sql = Parameter({variable->slot, -1});
    }
    return term;
}

std::optional<Term> Binder::Resolve(const std::vector<std::string> &parts, int line, bool &prefixKnown)
{
    const std::string &name = parts.back();
    for (Scope *at = scope; at; at = at->outer) {
        const SourceColumn *found = nullptr;
        Source *in = nullptr;
        int count = 0;
        for (const auto &source : at->sources) {
            if (parts.size() > 1) {
                const std::string &prefix = parts[parts.size() - 2];
                if (!SameWord(source->alias, prefix))
                    continue;
                if (parts.size() > 2 && (source->aliased || (!parts[parts.size() - 3].empty() &&
                                                             !SameWord(source->schema, parts[parts.size() - 3]))))
                    continue;
                prefixKnown = true;
            }
            for (const SourceColumn &column : source->columns) {
                const bool matches = name[0] == '$' && !SameWord(name, "$action")
                                         ? (name == "$IDENTITYCOL" || SameWord(name, "$identity")
                                                ? column.term.column && column.term.column->identity
                                                : column.term.column && column.term.column->rowGuid)
                                         : SameWord(column.name, name);
                if (matches) {
                    found = &column;
                    in = source.get();
                    ++count;
                }
            }
        }
        if (count > 1)
            throw LocatedError(line, 209, "Ambiguous column name '" + name + "'.", 16);
        if (found) {
            Read(*in, found->name);
            Term term = found->term;
            if (reach) {
                reach->columns.insert(term.sql);
                (at == scope ? reach->isOwn : reach->isOuter) = true;
                if (at != scope)
                    reach->outer = at;
            }
            if (at == setAsideScope && setAside) {
                auto known = std::find(setAside->begin(), setAside->end(), term.sql);
                if (known == setAside->end())
                    known = setAside->insert(setAside->end(), term.sql);
                term.sql = "s.s" + std::to_string(known - setAside->begin() + 1);
            } else {
                // An outer column stands under the outer query's GROUP BY.
                if (!at->IsGroup(term.sql)) {
                    at->loose.push_back({term.sql, in->Named(found->name), line});
                    if (reach && at != scope)
                        ++reach->outerLoose;
                }
            }
            return term;
        }
    }
    if (otherTables) {
        OtherTables &other = *std::exchange(otherTables, nullptr);
        Scope *const own = std::exchange(scope, other.scope);
        std::optional<Term> term = Resolve(parts, line, prefixKnown);
        scope = own;
        otherTables = &other;
        if (term) {
            other.columns.push_back(*term);
            term->sql = other.alias + ".c" + std::to_string(other.first + static_cast<int>(other.columns.size()) - 1);
            if (term->type.IsText())
                term->sql = "(" + term->sql + CollateBy(term->collation) + ")";
            return term;
        }
    }
    if (parent && !inModule) {
        if (auto term = parent->Resolve(parts, line, prefixKnown)) {
            if (reach) {
                reach->columns.insert(term->sql);
                reach->isOuter = true;
            }
            return Captured(*term);
        }
    }
    return {};
}

Term Binder::BindColumn(const Expr &expr)
{
    bool prefixKnown = false;
    if (auto term = Resolve(expr.parts, expr.line, prefixKnown))
        return *term;
    if (expr.parts.size() == 1 || prefixKnown)
        throw LocatedError(expr.line, 207, "Invalid column name '" + expr.parts.back() + "'.", 16);
    std::string name;
    for (const std::string &part : expr.parts)
        name += (name.empty() ? "" : ".") + part;
    throw LocatedError(expr.line, 4104, "The multi-part identifier \"" + name + "\" could not be bound.", 16);
}

Term Binder::BindUnary(const Expr &expr)
{
    const Term operand = BindValue(*expr.args[0]);
    if (expr.op == '-' && operand.constant && !operand.constant->IsNull() && operand.type.IsNumber() &&
        operand.type.id != TypeId::Bit) {
        Term term = operand;
        const Value &value = *operand.constant;
        term.constant = value.GetType().IsFloat() ? Value::Float(-value.Float(), value.GetType())
                                                  : Value::Number(value.GetType(), -value.Number());
        term.sql = LiteralSql(*term.constant);
        return term;
    }
    try {
        return Computed(korvelsql::BindUnary(expr.op == '-'   ? Operator::Negate
                                             : expr.op == '~' ? Operator::Not
                                                              : Operator::Plus,
                                             OperandOf(operand)),
                        std::span(&operand, 1));
    } catch (const Error &error) {
        throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
    }
}

// One operator of a chain. SQLite's parser wants texts side by side, not nested as in the tree, and to cut them once,
// at the end, is enough.
Term Binder::BindSum(const Expr &sum, const Term &left, JoinedTexts &joined)
{
    const Term operands[] = {left, BindValue(*sum.args[1])};
    static constexpr std::string_view signs = "+-*/%&|^";
    const auto op = static_cast<Operator>(signs.find(sum.op));
    try {
        const Computation computation = BindOperator(op, OperandOf(operands[0]), OperandOf(operands[1]), settings);
        if (!computation.joining) {
            joined = {};
            return Shallow(Computed(computation, operands));
        }
        const Joining &joining = *computation.joining;
        if (joined.list.empty())
            joined.list = joining.First(left.sql);
        else if (joined.isCut && !joining.most)
            joined.list = left.sql;
        joined.list += joining.Next(operands[1].sql);
        joined.isCut = joining.most > 0;
        Term term;
        term.type = computation.type;
        term.nullable = computation.mayBeNull;
        term.sorting = operands[0].sorting | operands[1].sorting;
        CheckSorting(term.sorting, "add");
        term.sql = joining.Whole(joined.list);
        return term;
    } catch (const Error &error) {
        throw LocatedError(sum.line, error.number, error.text, error.severity, error.state);
    }
}

Term Binder::BindBinary(const Expr &expr)
{
    // Long chains of + lean to the left: walk down once instead of calling ourselves for each.
    std::vector<const Expr *> chain{&expr};
    while (chain.back()->args[0]->kind == ExprKind::Binary && chain.back()->args[0]->args.size() == 2 &&
           chain.size() < 900)
        chain.push_back(chain.back()->args[0].get());
    const std::size_t looseBefore = scope ? scope->loose.size() : 0;
    Term left = BindValue(*chain.back()->args[0]);
    JoinedTexts joined;
    for (auto at = chain.rbegin(); at != chain.rend(); ++at) {
        left = BindSum(**at, left, joined);
        if (scope && scope->loose.size() > looseBefore && scope->IsGroup(left.sql))
            scope->loose.resize(looseBefore);
    }
    return left;
}

} // namespace korvelsql
