#include "localserver/language/Binder.h"
#include "localserver/language/Lexer.h"
#include "localserver/language/SystemFunctions.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Sql.h"

#include <algorithm>

namespace korvelsql
{

namespace
{

// Puts the operands' SQL where a computation says $1, $2 ...
std::string Fill(std::string_view pattern, std::span<const std::string> operands)
{
    std::string sql;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '$' || i + 1 == pattern.size() || pattern[i + 1] < '1' || pattern[i + 1] > '9') {
            sql += pattern[i];
            continue;
        }
        std::size_t number = 0;
        while (i + 1 < pattern.size() && pattern[i + 1] >= '0' && pattern[i + 1] <= '9')
            number = number * 10 + static_cast<std::size_t>(pattern[++i] - '0');
        if (number <= operands.size())
            sql += operands[number - 1];
    }
    return sql;
}

std::string Replaced(std::string text, std::string_view what, std::string_view with)
{
    const auto at = text.find(what);
    return at == text.npos ? text : text.replace(at, what.size(), with);
}

Operand OperandOf(const Term &term)
{
    return {term.type, term.constant ? &*term.constant : nullptr};
}

std::string LiteralSql(const Value &value)
{
    const std::string sql = value.Literal();
    return !sql.empty() && sql[0] == '-' ? "(" + sql + ")" : sql;
}

// Joins conditions as a balanced tree: SQLite bounds the depth of an expression.
std::string Join(std::span<const std::string> parts, std::string_view word)
{
    if (parts.size() == 1)
        return parts[0];
    if (parts.size() > 8) {
        const std::size_t half = parts.size() / 2;
        return "(" + Join(parts.first(half), word) + std::string(word) + Join(parts.subspan(half), word) + ")";
    }
    std::string sql = "(" + parts[0];
    for (const std::string &part : parts.subspan(1))
        sql.append(word).append(part);
    return sql + ")";
}

constexpr std::string_view compareSigns[] = {"=", "<>", "<", ">", "<=", ">="};

bool TakesDatePart(std::string_view name)
{
    return name == "DATEADD" || name == "DATEDIFF" || name == "DATEPART" || name == "DATENAME" ||
           name == "DATEDIFF_BIG";
}

} // namespace

// ---------------------------------------------------------------- terms

std::string Binder::Parameter(const PlanParameter &parameter)
{
    auto &parameters = sentence->parameters;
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
    return term.type.IsText() && !term.collated ? "(" + term.sql + " COLLATE KORVEL)" : term.sql;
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
        term = Condition(Join(parts, expr.kind == ExprKind::And ? " AND " : " OR "));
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
    case ExprKind::Like: {
        std::vector<Term> operands;
        for (const ExprPtr &arg : expr.args)
            operands.push_back(BindValue(*arg));
        Guess(operands[1], operands[0]);
        if (operands[0].sensitive || operands[1].sensitive)
            throw LocatedError(expr.line, 40510, "LIKE with a case-sensitive collation is not supported by the local server.", 16);
        const Operand text = OperandOf(operands[0]), pattern = OperandOf(operands[1]);
        const Operand escape = operands.size() > 2 ? OperandOf(operands[2]) : Operand();
        term = Computed(BindLike(text, pattern, operands.size() > 2 ? &escape : nullptr), operands);
        if (filtering && !expr.negated && operands.size() == 2 && operands[0].collated && operands[1].constant &&
            !operands[1].constant->IsNull())
            if (const auto range = RangeOfLike(*operands[1].constant)) // lets SQLite look into an index
                term.sql = "(" + operands[0].sql + " BETWEEN " + Value::Text(range->low).Literal() + " AND " +
                           Value::Text(range->high).Literal() + " AND " + term.sql + ")";
        term = Condition(expr.negated ? "(NOT " + term.sql + ")" : term.sql);
        break;
    }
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
        term = BindChoice(expr);
        break;
    case ExprKind::Cast:
        term = BindCast(expr);
        break;
    case ExprKind::Function:
        term = BindFunction(expr);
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
    if (!term.condition || !filtering)
        term = Shallow(std::move(term));
    // An expression of GROUP BY covers the columns in it.
    if (scope && scope->loose.size() > looseBefore && !scope->groups.empty() &&
        std::find(scope->groups.begin(), scope->groups.end(), term.sql) != scope->groups.end())
        scope->loose.resize(looseBefore);
    // In a total of ROLLUP or CUBE the columns over which it goes are empty.
    if (scope && scope->allowsAggregates && !scope->emptied.empty() &&
        std::find(scope->emptied.begin(), scope->emptied.end(), term.sql) != scope->emptied.end()) {
        term.sql = "NULL";
        term.nullable = true;
        term.collated = false;
    }
    return term;
}

namespace
{

constexpr int deepest = 11; // of 100 places on SQLite's parser stack each bracket takes up to five

int DepthOf(std::string_view sql)
{
    int depth = 0, most = 0;
    bool quoted = false;
    for (const char c : sql) {
        quoted ^= c == '\'';
        if (quoted)
            continue;
        depth += (c == '(') - (c == ')');
        most = std::max(most, depth);
    }
    return most;
}

bool IsWordCharacter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

} // namespace

// The part of an expression that is nested too deeply, as a statement of its own: "korvel_part"(id, its columns ...).
class PartSource : public ValueSource
{
public:
    PartSource(Connection &connection, std::string sql) : connection(connection), sql(std::move(sql)) {}
    ~PartSource() override { sqlite3_finalize(idle); }

    void Compute(sqlite3_context *context, std::span<sqlite3_value *const> arguments) override
    {
        sqlite3_stmt *statement = std::exchange(idle, nullptr);
        if (!statement && sqlite3_prepare_v2(connection.Handle(), sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
            throw connection.ErrorOf(sqlite3_errcode(connection.Handle()));
        struct GiveBack {
            sqlite3_stmt *statement;
            PartSource &part;
            ~GiveBack()
            {
                sqlite3_reset(statement);
                if (part.idle)
                    sqlite3_finalize(statement);
                else
                    part.idle = statement;
            }
        } giveBack{statement, *this};
        for (std::size_t i = 0; i < arguments.size(); ++i)
            sqlite3_bind_value(statement, static_cast<int>(i + 1), arguments[i]);
        const int code = sqlite3_step(statement);
        if (code != SQLITE_ROW)
            throw connection.ErrorOf(code);
        sqlite3_result_value(context, sqlite3_column_value(statement, 0));
    }
    void Produce(std::span<sqlite3_value *const>, const Emit &) override {}

private:
    Connection &connection;
    std::string sql;
    sqlite3_stmt *idle = nullptr;
};

Term Binder::Shallow(Term term)
{
    if (term.sql.size() < 60 || DepthOf(term.sql) <= deepest || term.sql.starts_with("korvel_part("))
        return term;
    if (const auto known = parts.find(term.sql); known != parts.end()) {
        term.sql = known->second;
        return term;
    }
    std::vector<std::string> leaves;
    std::string inner;
    const std::string &sql = term.sql;
    const auto leaf = [&](std::string text, bool isParameter) {
        auto known = std::find(leaves.begin(), leaves.end(), text);
        if (known == leaves.end())
            known = leaves.insert(leaves.end(), std::move(text));
        const std::string number = "?" + std::to_string(known - leaves.begin() + 1);
        inner += isParameter ? number : "(" + number + " COLLATE KORVEL)";
    };
    for (std::size_t i = 0; i < sql.size();) {
        const auto whole = std::find_if(opaque.begin(), opaque.end(), [&](const std::string &text) {
            return sql.compare(i, text.size(), text) == 0;
        });
        if (whole != opaque.end()) {
            leaf(*whole, false);
            i += whole->size();
        } else if (sql[i] == '\'') {
            const std::size_t start = i++;
            while (i < sql.size() && (sql[i] != '\'' || (i + 1 < sql.size() && sql[i + 1] == '\'')))
                i += sql[i] == '\'' ? 2 : 1;
            inner.append(sql, start, ++i - start);
        } else if (sql[i] == '?') {
            const std::size_t start = i++;
            while (i < sql.size() && sql[i] >= '0' && sql[i] <= '9')
                ++i;
            leaf(sql.substr(start, i - start), true);
        } else if (IsWordCharacter(sql[i]) && (sql[i] < '0' || sql[i] > '9')) {
            const std::size_t start = i;
            while (i < sql.size() && IsWordCharacter(sql[i]))
                ++i;
            if (i == sql.size() || sql[i] != '.') {
                inner.append(sql, start, i - start);
                continue;
            }
            if (sql[++i] == '"') {
                for (++i; sql[i] != '"' || sql[i + 1] == '"'; ++i)
                    i += sql[i] == '"';
                ++i;
            } else {
                while (i < sql.size() && IsWordCharacter(sql[i]))
                    ++i;
            }
            leaf(sql.substr(start, i - start), false);
        } else if (IsWordCharacter(sql[i])) { // a number
            while (i < sql.size() && (IsWordCharacter(sql[i]) || sql[i] == '.'))
                inner += sql[i++];
        } else if (sql[i] == '"') { // a column without prefix, as in a CHECK: can't be taken out
            return term;
        } else {
            inner += sql[i++];
        }
    }
    if (leaves.size() > 100)
        return term;
    const auto part = std::make_shared<PartSource>(around.GetConnection(), "SELECT " + inner);
    const int id = around.Register(part);
    sentence->sources.push_back(part);
    std::string call = "korvel_part(" + std::to_string(id);
    for (const std::string &text : leaves)
        call += ", " + text;
    call += ")";
    parts[term.sql] = call;
    term.sql = std::move(call);
    term.collated = false;
    return term;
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
    term.sql = running.contains(variable->slot) ? "korvel_variable(" + std::to_string(variable->slot) + ")"
                                                : Parameter({variable->slot, -1});
    if (term.type.IsText() && running.contains(variable->slot))
        term.collated = false;
    return term;
}

std::optional<Term> Binder::Resolve(const std::vector<std::string> &parts, int line, bool &prefixKnown)
{
    const std::string &name = parts.back();
    for (Scope *at = scope; at; at = at->outer) {
        const SourceColumn *found = nullptr;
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
                    ++count;
                }
            }
        }
        if (count > 1)
            throw LocatedError(line, 209, "Ambiguous column name '" + name + "'.", 16);
        if (found) {
            Term term = found->term;
            if (at == setAsideScope && setAside) {
                auto known = std::find(setAside->begin(), setAside->end(), term.sql);
                if (known == setAside->end())
                    known = setAside->insert(setAside->end(), term.sql);
                term.sql = "s.s" + std::to_string(known - setAside->begin() + 1);
            } else {
                at->loose.push_back({term.sql, (parts.size() > 1 ? parts[parts.size() - 2] + "." : "") + name, line});
                // An outer column stands under the outer query's GROUP BY.
                if (std::find(at->groups.begin(), at->groups.end(), term.sql) != at->groups.end())
                    at->loose.pop_back();
            }
            return term;
        }
    }
    if (parent && !inModule) {
        if (auto term = parent->Resolve(parts, line, prefixKnown))
            return Captured(*term);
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

// Texts joined by + nest in SQL as they do in the tree; SQLite's parser wants them side by side.
Term Binder::Flattened(Computation computation, std::span<const Term> operands, std::string_view &flat)
{
    std::string left = operands[0].sql;
    std::string &pattern = computation.sql;
    constexpr std::string_view orEmpty = "ifnull($1, '')", cut = "k_left((";
    if (flat == "||") {
        const bool isCut = left.starts_with(cut), cutsAgain = pattern.starts_with(cut);
        if (isCut && cutsAgain) // once, at the end, is enough
            left = left.substr(cut.size() - 1, left.rfind(',') - cut.size() + 1);
        if (const auto at = pattern.find(orEmpty); at != pattern.npos && !operands[0].nullable)
            pattern.replace(at, orEmpty.size(), "$1");
        if (const auto at = pattern.find("($1 ||"); at != pattern.npos && left.front() == '(')
            left = left.substr(1, left.size() - 2);
    }
    const std::string sql[] = {std::move(left), operands[1].sql};
    flat = pattern.find(" || ") != pattern.npos && (pattern.starts_with("(") || pattern.starts_with(cut)) ? "||" : "";
    Term term;
    term.type = computation.type;
    term.sql = Fill(pattern, sql);
    term.nullable = computation.mayBeNull ||
                    std::any_of(operands.begin(), operands.end(), [](const Term &operand) { return operand.nullable; });
    if (!computation.mayBeNull)
        term.nullable = false;
    return term;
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
    std::string_view flat; // the operator of left's SQL, when that is plainly "(a + b)": its brackets can go
    for (auto at = chain.rbegin(); at != chain.rend(); ++at) {
        const Expr &sum = **at;
        const Term operands[] = {left, BindValue(*sum.args[1])};
        static constexpr std::string_view signs = "+-*/%&|^";
        const auto op = static_cast<Operator>(signs.find(sum.op));
        try {
            Computation computation = BindOperator(op, OperandOf(operands[0]), OperandOf(operands[1]), settings);
            left = Flattened(std::move(computation), operands, flat);
        } catch (const Error &error) {
            throw LocatedError(sum.line, error.number, error.text, error.severity, error.state);
        }
        if (flat.empty())
            left = Shallow(std::move(left));
        if (scope && !scope->groups.empty() && scope->loose.size() > looseBefore &&
            std::find(scope->groups.begin(), scope->groups.end(), left.sql) != scope->groups.end())
            scope->loose.resize(looseBefore);
    }
    return left;
}

// ---------------------------------------------------------------- comparisons

// A parameter takes the type of what it is compared with or stored into.
void Binder::Guess(const Term &variable, const Term &other)
{
    if (variable.variable.empty() || !parameterGuesses || !other.variable.empty())
        return;
    ResultColumn &guess = (*parameterGuesses)[variable.variable];
    if (!guess.type.IsNull())
        return;
    guess.type = other.type;
    guess.nullable = other.nullable;
    guess.userType = other.userType;
}

Term Binder::ComparePlain(CompareOp op, const Term &left, const Term &right)
{
    Guess(left, right);
    Guess(right, left);
    const std::string_view sign = compareSigns[static_cast<int>(op)];
    if (left.sensitive || right.sensitive) { // trailing blanks don't count all the same
        const Term a = Convert(left, Type(TypeId::NVarChar, Type::max)), b = Convert(right, Type(TypeId::NVarChar, Type::max));
        return Condition("((rtrim(" + a.sql + ", ' ') COLLATE BINARY) " + std::string(sign) + " rtrim(" + b.sql + ", ' '))");
    }
    const Comparison comparison = BindComparison(OperandOf(left), OperandOf(right), sign);
    const auto side = [&](const Term &term, const std::string &pattern) {
        if (pattern == "$1")
            return term.sql;
        if (term.constant) {
            try {
                Settings once = settings;
                return LiteralSql(korvelsql::Convert(*term.constant, comparison.type, once));
            } catch (const Error &) {
            }
        }
        return Fill(pattern, std::span(&term.sql, 1));
    };
    std::string a = side(left, comparison.left), b = side(right, comparison.right);
    const bool collated = (left.collated && comparison.left == "$1") || (right.collated && comparison.right == "$1");
    if (comparison.type.IsText() && !collated)
        b = "(" + b + " COLLATE KORVEL)";
    return Condition("(" + a + " " + std::string(sign) + " " + b + ")");
}

// With ANSI_NULLS OFF, NULL or a variable equals a value that is NULL. Two columns never do.
Term Binder::Compare(CompareOp op, const Term &left, const Term &right)
{
    const bool isEquality = op == CompareOp::Equal || op == CompareOp::NotEqual;
    if (dialect.ansiNulls || !isEquality || (!left.free && !right.free))
        return ComparePlain(op, left, right);
    const Term &variable = right.free ? right : left;
    const Term &other = right.free ? left : right;
    const std::string_view isNull = op == CompareOp::Equal ? " IS NULL)" : " IS NOT NULL)";
    if (variable.constant && variable.constant->IsNull())
        return Condition("(" + other.sql + std::string(isNull));
    const Term plain = ComparePlain(op, left, right);
    if (other.constant && !other.constant->IsNull())
        return plain;
    if (op == CompareOp::Equal && filter) { // as good here, and SQLite can use an index
        std::string sql = plain.sql;
        const Comparison comparison = BindComparison(OperandOf(left), OperandOf(right), "=");
        const std::string sides[] = {Fill(comparison.left, std::span(&left.sql, 1)),
                                     Fill(comparison.right, std::span(&right.sql, 1))};
        const bool collated =
            (left.collated && comparison.left == "$1") || (right.collated && comparison.right == "$1");
        return Condition("(" + sides[0] + " IS " +
                         (comparison.type.IsText() && !collated ? "(" + sides[1] + " COLLATE KORVEL)" : sides[1]) +
                         ")");
    }
    return Condition("(CASE WHEN " + variable.sql + " IS NULL THEN (" + other.sql + std::string(isNull) + " ELSE " +
                     plain.sql + " END)");
}

Term Binder::BindIn(const Expr &expr)
{
    const bool filtering = filter && !expr.negated;
    filter = false;
    const Term value = BindValue(*expr.args[0]);
    if (expr.query) {
        const BoundQuery query = BindQuery(*expr.query, {});
        if (query.columns.size() != 1)
            throw LocatedError(
                expr.line, 116,
                "Only one expression can be specified in the select list when the subquery is not introduced "
                "with EXISTS.",
                16);
        const Term &column = query.columns[0].term;
        const Comparison comparison = BindComparison(OperandOf(value), OperandOf(column), "=");
        Term left = value;
        left.sql = Fill(comparison.left, std::span(&value.sql, 1));
        left.type = comparison.type;
        left.collated = value.collated && comparison.left == "$1";
        const std::string list =
            comparison.right == "$1"
                ? query.sql
                : "SELECT " + Fill(comparison.right, std::span(&column.sql, 1)) + " FROM (" + query.sql + ")";
        opaque.push_back("(" + Collated(left) + (expr.negated ? " NOT IN (" : " IN (") + list + "))");
        return Condition(opaque.back());
    }
    // Plain values of the same kind make a list, the others a comparison of their own.
    std::vector<std::string> list, parts;
    std::string left;
    filter = filtering;
    for (std::size_t i = 1; i < expr.args.size(); ++i) {
        filter = false;
        const Term item = BindValue(*expr.args[i]);
        Guess(item, value);
        filter = filtering;
        const Comparison comparison = BindComparison(OperandOf(value), OperandOf(item), "=");
        const bool isKnown = item.constant && !item.constant->IsNull();
        const bool isPlain = !value.sensitive && !item.sensitive && comparison.left == "$1" && (dialect.ansiNulls || isKnown || (!item.free && !value.free));
        if (!isPlain) {
            parts.push_back(Compare(CompareOp::Equal, value, item).sql);
            continue;
        }
        Term converted = item;
        if (comparison.right != "$1") {
            converted.sql = Fill(comparison.right, std::span(&item.sql, 1));
            if (item.constant) {
                try {
                    Settings once = settings;
                    converted.sql = LiteralSql(korvelsql::Convert(*item.constant, comparison.type, once));
                } catch (const Error &) {
                }
            }
        }
        left = comparison.type.IsText() && !value.collated ? "(" + value.sql + " COLLATE KORVEL)" : value.sql;
        list.push_back(converted.sql);
    }
    if (!list.empty()) {
        std::string sql = "(" + left + " IN (" + list[0];
        for (std::size_t i = 1; i < list.size(); ++i)
            sql += ", " + list[i];
        parts.push_back(sql + "))");
    }
    const std::string any = Join(parts, " OR ");
    return Condition(expr.negated ? "(NOT " + any + ")" : any);
}

Term Binder::BindQuantified(const Expr &expr)
{
    const Term value = BindValue(*expr.args[0]);
    const BoundQuery query = BindQuery(*expr.query, {});
    if (query.columns.size() != 1)
        throw LocatedError(
            expr.line, 116,
            "Only one expression can be specified in the select list when the subquery is not introduced with "
            "EXISTS.",
            16);
    Term column = query.columns[0].term;
    const std::string alias = NewAlias();
    column.sql = alias + "." + column.sql;
    const std::string holds = ComparePlain(expr.compare, value, column).sql;
    // True or false as soon as one row decides; else unknown when a row is unknown.
    return Condition("(SELECT CASE WHEN " + std::string(expr.all ? "min" : "max") + "(" + holds +
                     ") = " + (expr.all ? "0 THEN 0" : "1 THEN 1") + " WHEN count(*) > count(" + holds +
                     ") THEN NULL ELSE " + (expr.all ? "1" : "0") + " END FROM (" + query.sql + ") AS " + alias + ")");
}

Term Binder::BindSubquery(const Expr &expr)
{
    const auto aside = setAside;
    setAside = nullptr;
    const BoundQuery query = BindQuery(*expr.query, {});
    setAside = aside;
    if (query.columns.size() != 1)
        throw LocatedError(
            expr.line, 116,
            "Only one expression can be specified in the select list when the subquery is not introduced with "
            "EXISTS.",
            16);
    Term term = query.columns[0].term;
    term.constant.reset();
    term.free = false;
    term.nullable = true;
    // SQLite takes the first row of several; SQL Server refuses them.
    term.sql =
        query.singleRow ? "(" + query.sql + ")" : "(SELECT korvel_single(" + term.sql + ") FROM (" + query.sql + "))";
    term.collated = false;
    if (setAside) {
        setAside->push_back(term.sql);
        term.sql = "s.s" + std::to_string(setAside->size());
    }
    opaque.push_back(term.sql);
    return term;
}

// ---------------------------------------------------------------- choices and conversions

Term Binder::BindChoice(const Expr &expr)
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
        results.push_back(BindValue(*expr.args[at + 1]));
    }
    if (expr.hasElse)
        results.push_back(BindValue(*expr.args.back()));
    Type type;
    for (const Term &result : results)
        type = CommonType(type, result.type);
    if (type.IsNull())
        throw LocatedError(expr.line, 8133,
                           "At least one of the result expressions in a CASE specification must be an expression other "
                           "than the NULL constant.",
                           16);
    Term term;
    term.type = type;
    term.sql = "(CASE";
    term.nullable = !expr.hasElse;
    for (std::size_t i = 0; i < results.size(); ++i) {
        const Term result = Convert(results[i], type);
        term.nullable |= result.nullable;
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
    const std::string name = UpperCase(expr.name);
    const bool isBinary = name.find("_CS") != name.npos || name.find("_BIN") != name.npos;
    if (name.find("_AI") != name.npos)
        throw LocatedError(expr.line, 40510,
                           "The collation " + expr.name + " (without accents) is not supported by the local server.",
                           16);
    if (name != "DATABASE_DEFAULT" && !isBinary && name.find("_CI") == name.npos)
        throw LocatedError(expr.line, 448, "Invalid collation '" + expr.name + "'.", 16);
    term.sql = "(" + term.sql + (isBinary ? " COLLATE BINARY)" : " COLLATE KORVEL)");
    term.collated = true;
    term.sensitive = isBinary;
    term.constant.reset();
    return term;
}

// ---------------------------------------------------------------- functions

Term Binder::BindFunction(const Expr &expr)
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
        if (name == "ISNULL")
            return BindIsNull(expr);
        if (name == "COALESCE")
            return BindCoalesce(expr);
        if (name == "NULLIF")
            return BindNullIf(expr);
        if (name == "IIF" && expr.args.size() == 3) {
            const std::string condition = BindCondition(*expr.args[0], true);
            const Term yes = BindValue(*expr.args[1]), no = BindValue(*expr.args[2]);
            Term term;
            term.type = CommonType(yes.type, no.type);
            term.sql = "(CASE WHEN " + condition + " THEN " + Convert(yes, term.type).sql + " ELSE " +
                       Convert(no, term.type).sql + " END)";
            return term;
        }
        if (name == "CHOOSE" && expr.args.size() > 1) {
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
        if (name == "GROUPING" && expr.args.size() == 1 && scope) {
            const bool before = std::exchange(scope->allowsAggregates, false);
            const Term group = BindValue(*expr.args[0]);
            scope->allowsAggregates = before;
            Term term;
            term.type = TypeId::TinyInt;
            term.nullable = false;
            term.sql =
                std::find(scope->emptied.begin(), scope->emptied.end(), group.sql) != scope->emptied.end() ? "1" : "0";
            return term;
        }
        if (name == "UPDATE" && expr.args.size() == 1 && expr.args[0]->kind == ExprKind::Column) {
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

        std::vector<Term> terms;
        std::size_t first = 0;
        if (TakesDatePart(name) && !expr.args.empty() && expr.args[0]->kind == ExprKind::Column &&
            expr.args[0]->parts.size() == 1) {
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
            throw LocatedError(expr.line, 195, "'" + expr.parts[0] + "' is not a recognized built-in function name.",
                               15);
        std::vector<Operand> operands;
        for (const Term &term : terms)
            operands.push_back(OperandOf(term));
        return Computed(korvelsql::BindFunction(name, operands, settings), terms);
    } catch (const LocatedError &) {
        throw;
    } catch (const Error &error) {
        throw LocatedError(expr.line, error.number, error.text, error.severity, error.state);
    }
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

Term Binder::BindIsNull(const Expr &expr)
{
    if (expr.args.size() != 2)
        throw LocatedError(expr.line, 174, "The isnull function requires 2 argument(s).");
    const Term value = BindValue(*expr.args[0]), replacement = BindValue(*expr.args[1]);
    Term term;
    term.type = value.type.IsNull() ? replacement.type : value.type;
    term.nullable = value.nullable && replacement.nullable;
    term.sql = "ifnull(" + value.sql + ", " + Convert(replacement, term.type).sql + ")";
    return term;
}

Term Binder::BindCoalesce(const Expr &expr)
{
    std::vector<Term> terms;
    Term result;
    for (const ExprPtr &arg : expr.args) {
        terms.push_back(BindValue(*arg));
        result.type = CommonType(result.type, terms.back().type);
        result.nullable &= terms.back().nullable;
    }
    if (result.type.IsNull())
        throw LocatedError(
            expr.line, 4127,
            "At least one of the arguments to COALESCE must be an expression that is not the NULL constant.", 16);
    result.sql = "coalesce(";
    for (std::size_t i = 0; i < terms.size(); ++i)
        result.sql += (i ? ", " : "") + Convert(terms[i], result.type).sql;
    if (terms.size() == 1)
        result.sql += ", NULL";
    result.sql += ")";
    return result;
}

Term Binder::BindNullIf(const Expr &expr)
{
    if (expr.args.size() != 2)
        throw LocatedError(expr.line, 174, "The nullif function requires 2 argument(s).");
    const Term value = BindValue(*expr.args[0]), other = BindValue(*expr.args[1]);
    Term term = value;
    term.constant.reset();
    term.collated = false;
    term.nullable = true;
    term.sql =
        "(CASE WHEN " + ComparePlain(CompareOp::Equal, value, other).sql + " THEN NULL ELSE " + value.sql + " END)";
    return term;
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
                "An aggregate may not appear in the WHERE clause unless it is in a subquery contained in a HAVING "
                "clause or a select list, and the column being aggregated is an outer reference.");
        throw LocatedError(expr.line, 4108, "Windowed functions can only appear in the SELECT or ORDER BY clauses.");
    }
    const std::size_t looseBefore = scope->loose.size();
    const auto aside = setAside;
    setAside = nullptr;
    std::optional<Term> operand;
    if (!isStar) {
        if (!expr.over)
            scope->allowsAggregates = false;
        try {
            operand = BindValue(*expr.args[0]);
        } catch (...) {
            scope->allowsAggregates = true;
            throw;
        }
        scope->allowsAggregates = true;
    }
    const Operand type = operand ? OperandOf(*operand) : Operand();
    const Computation computation = korvelsql::BindAggregate(name, operand ? &type : nullptr);
    std::string sql = Replaced(computation.sql, "$d", expr.distinct ? "DISTINCT " : "");
    sql = Replaced(sql, "$o", expr.over ? " OVER (" + BindWindow(*expr.over) + ")" : "");
    Term term;
    term.type = computation.type;
    term.nullable = name != "COUNT" && name != "COUNT_BIG";
    const std::string argument = operand ? Collated(*operand) : "*";
    term.sql = Fill(sql, std::span(&argument, 1));
    if (!expr.over) {
        scope->loose.resize(std::min(looseBefore, scope->loose.size()));
        scope->hasAggregates = true;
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
    const ModuleStatement &definition = around.Parsed(*module);
    if (expr.args.size() < definition.parameters.size())
        throw LocatedError(expr.line, 313,
                           "An insufficient number of arguments were supplied for the procedure or function " +
                               module->schema + "." + module->name + ".",
                           16);
    if (expr.args.size() > definition.parameters.size())
        throw LocatedError(expr.line, 8144,
                           "Procedure or function " + module->schema + "." + module->name +
                               " has too many arguments specified.",
                           16, 2);
    Term term;
    const std::string outer = std::exchange(database, module->database);
    term.type = FindType(definition.returns, TypePlace::Declaration);
    std::vector<Type> types;
    for (const ParameterDef &parameter : definition.parameters)
        types.push_back(FindType(parameter.type, TypePlace::Declaration));
    database = outer;
    term.sql =
        "korvel_function(" + Value::Text(LowerCase(module->database) + "." + std::to_string(module->id)).Literal();
    for (std::size_t i = 0; i < expr.args.size(); ++i) {
        const Expr *argument = expr.args[i].get();
        if (argument->kind == ExprKind::Default) {
            if (!definition.parameters[i].defaultValue)
                throw LocatedError(expr.line, 313,
                                   "An insufficient number of arguments were supplied for the procedure or function " +
                                       module->schema + "." + module->name + ".",
                                   16);
            argument = definition.parameters[i].defaultValue.get();
        }
        term.sql += ", " + Assign(BindValue(*argument), types[i], false).sql;
    }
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
