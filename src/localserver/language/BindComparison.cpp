#include "localserver/language/Lexer.h"
#include "localserver/language/SqlText.h"
#include "localserver/server/Sql.h"
#include "localserver/values/Settings.h"

#include <algorithm>

namespace korvelsql
{
namespace
{
constexpr std::string_view compareSigns[] = {"=", "<>", "<", ">", "<=", ">="};

} // namespace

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

const Source *Binder::TableOf(const Term &term) const
{
    if (!term.table || !term.column)
        return nullptr;
    for (const Scope *at = scope; at; at = at->outer)
        for (const auto &source : at->sources)
            if (source->table == term.table && !source->prefix.empty() &&
                term.sql == source->prefix + Quoted(term.column->stored))
                return source.get();
    return nullptr;
}

// Is it a #table's column that a subquery compares with what stands around it? SQLite makes itself an index for joins,
// but not for these.
void Binder::NoteSearch(const Term &column, const Term &other)
{
    if (!plan || !scope || !column.column || !column.table || !column.table->temporary || other.constant)
        return;
    const auto belongs = [&](const Term &term) {
        return std::any_of(scope->sources.begin(), scope->sources.end(), [&](const auto &source) {
            return std::any_of(source->columns.begin(), source->columns.end(),
                               [&](const SourceColumn &candidate) { return candidate.term.sql == term.sql; });
        });
    };
    const bool isOuter = parent ? other.captured : scope->outer && other.column && !belongs(other);
    if (!isOuter || !belongs(column) || !TableOf(column) ||
        std::any_of(column.table->indexes.begin(), column.table->indexes.end(),
                    [&](const Index &index) { return SameWord(index.columns.front().name, column.column->name); }))
        return;
    plan->searched.emplace_back(column.table, column.column->stored);
}

// Texts whose columns sort by different rules can't be compared until one of them says COLLATE.
void Binder::CheckSorting(std::uint8_t sorting, std::string_view operation)
{
    if (sorting == Term::Undecided)
        throw Error(468, "Cannot resolve the collation conflict between the database's collation and that of tempdb in "
                         "the " +
                             std::string(operation) + " operation. A text of a #table takes COLLATE DATABASE_DEFAULT.");
}

const std::string &Binder::CommonCollation(const Term &left, const Term &right)
{
    const bool isLeft = left.isCollationSaid || (!right.isCollationSaid && !left.collation.empty());
    return (isLeft ? left : right).collation;
}

// Whatever looks for one text in another knows the database's collation alone. For the collation of these two it gets
// texts with other letters (values/Text.h). True when it has.
bool Binder::FollowCollation(std::vector<Term> &texts, bool alsoWithoutAccents)
{
    const std::string collation = CollateBy(CommonCollation(texts[0], texts[1]));
    const bool isWithoutAccents = collation.ends_with("_AI");
    if (collation == CollateBy({}) || (isWithoutAccents && !alsoWithoutAccents))
        return false;
    for (Term &text : texts)
        if (text.type.IsText()) {
            text.sql = (isWithoutAccents ? "k_without_accents(" : "k_with_case(") + text.sql + ")";
            text.constant.reset();
        }
    return true;
}

Term Binder::ComparePlain(CompareOp op, const Term &left, const Term &right)
{
    static constexpr std::string_view words[] = {"equal to",     "not equal to",          "less than",
                                                 "greater than", "less than or equal to", "greater than or equal to"};
    CheckSorting(left.sorting | right.sorting, words[static_cast<int>(op)]);
    Guess(left, right);
    Guess(right, left);
    if (op == CompareOp::Equal) {
        NoteSearch(left, right);
        NoteSearch(right, left);
    }
    const std::string_view sign = compareSigns[static_cast<int>(op)];
    if (!left.collation.empty() || !right.collation.empty()) {
        const Term a = Convert(left, Type(TypeId::NVarChar, Type::max)),
                   b = Convert(right, Type(TypeId::NVarChar, Type::max));
        return Condition("((" + a.sql + CollateBy(CommonCollation(left, right)) + ") " + std::string(sign) + " " +
                         b.sql + ")");
    }
    const Comparison comparison = BindComparison(OperandOf(left), OperandOf(right), sign);
    const auto side = [&](const Term &term, const std::string &pattern) {
        if (pattern == "$1")
            return term.sql;
        if (term.constant && !comparison.type.IsBinary()) { // whose pattern does more than convert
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
    const std::string isNull = op == CompareOp::Equal ? " IS NULL)" : " IS NOT NULL)";
    if (variable.constant && variable.constant->IsNull())
        return Condition("(" + other.sql + isNull);
    const Term plain = ComparePlain(op, left, right);
    const bool hasColumn = !other.free && !other.constant;
    if (!left.collation.empty() || !right.collation.empty() || (hasColumn && !(op == CompareOp::Equal && filter)))
        return Condition("(CASE WHEN " + variable.sql + " IS NULL THEN (" + other.sql + isNull + " ELSE " + plain.sql +
                         " END)");
    // Without a column the answer is never unknown; in a filter IS is as good, and SQLite can use an index.
    const Comparison comparison = BindComparison(OperandOf(left), OperandOf(right), "=");
    const std::string a = Fill(comparison.left, std::span(&left.sql, 1)),
                      b = Fill(comparison.right, std::span(&right.sql, 1));
    const bool collated = (left.collated && comparison.left == "$1") || (right.collated && comparison.right == "$1");
    return Condition("(" + a + (op == CompareOp::Equal ? " IS " : " IS NOT ") +
                     (comparison.type.IsText() && !collated ? "(" + b + " COLLATE KORVEL)" : b) + ")");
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
                "Only one expression can be specified in the select list when the subquery is not introduced with EXISTS.",
                16);
        const Term &column = query.columns[0].term;
        CheckSorting(value.sorting | column.sorting, "equal to");
        const Comparison comparison = BindComparison(OperandOf(value), OperandOf(column), "=");
        Term left = value;
        left.sql = Fill(comparison.left, std::span(&value.sql, 1));
        left.type = comparison.type;
        left.collation = CommonCollation(value, column);
        left.collated = value.collated && left.collation == value.collation && comparison.left == "$1";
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
        CheckSorting(value.sorting | item.sorting, "equal to");
        filter = filtering;
        const Comparison comparison = BindComparison(OperandOf(value), OperandOf(item), "=");
        const bool isKnown = item.constant && !item.constant->IsNull();
        const bool isPlain = value.collation.empty() && item.collation.empty() && comparison.left == "$1" &&
                             (dialect.ansiNulls || (!value.free && (isKnown || !item.free)));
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
            "Only one expression can be specified in the select list when the subquery is not introduced with EXISTS.",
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
            "Only one expression can be specified in the select list when the subquery is not introduced with EXISTS.",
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

} // namespace korvelsql
