#pragma once

#include "localserver/values/Type.h"
#include "localserver/values/Value.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace korvelsql
{
// What the binder knows of an operand.
struct Operand {
    Type type;
    const Value *constant = nullptr; // set for a literal (and a folded constant)
};

// How two texts are joined: as a list, "a || b", that may go on, and as the value that the list is by itself.
struct Joining {
    bool leftMayLack = false, rightMayLack = false; // NULL counts as ''
    int most = 0;                                   // characters, the others are cut off; 0: no end

    std::string First(const std::string &left) const; // begins the list
    std::string Next(const std::string &right) const; // goes on with it
    std::string Whole(const std::string &list) const;
};

// How an operator, function or conversion is computed: its type, and SQL for SQLite with $1, $2 ... where the operands'
// SQL goes. Each $n stands once. The SQL is a whole primary expression: it needs no brackets around it.
struct Computation {
    Type type;
    std::string sql;
    bool isConstant = true;              // same answer for same operands: false for GETDATE, NEWID, RAND
    bool mayBeNull = true;               // false: never NULL when no operand is
    std::optional<Joining> joining = {}; // texts joined by +: what the SQL was made from
};

enum class Operator {
    Add,
    Subtract,
    Multiply,
    Divide,
    Modulo,
    And,
    Or,
    Xor, // binary
    Negate,
    Not,
    Plus, // unary: - ~ +
};

// Binary operators; the operands' conversions are part of the SQL. Throws 402, 403, 8117, 206 ... for types that don't
// go. settings: only what a statement is compiled for (CONCAT_NULL_YIELDS_NULL); a compiled statement keeps it.
Computation BindOperator(Operator op, const Operand &left, const Operand &right, const Settings &settings);
Computation BindUnary(Operator op, const Operand &operand);

// Comparison. Both sides are brought to one type: SQL to put around each side; compare the results with SQLite's = < >
// ... Plain "$1" where nothing needs doing, so that SQLite can use its indexes; a constant should be converted once, at
// binding. Throws 402 (text = ...), 206, 257.
struct Comparison {
    Type type; // a constant may be converted to it at once, in place of its SQL
    std::string left = "$1", right = "$1";
};
Comparison BindComparison(const Operand &left, const Operand &right, std::string_view op = "=");

// LIKE; escape may be null.
Computation BindLike(const Operand &text, const Operand &pattern, const Operand *escape);

// What every text like a constant pattern lies between: "column BETWEEN low AND high" next to the LIKE lets SQLite use
// an index. Nothing when the pattern begins with a wildcard. Not for patterns with ESCAPE.
struct LikeRange {
    std::string low, high;
};
std::optional<LikeRange> RangeOfLike(const Value &pattern);

// CAST, CONVERT (style) and implicit conversion. $1 alone when the representation and length stay; a style
// is $2. Throws 529 for what
// is never allowed, 257 or 206 for what needs an explicit CONVERT. Texts are cut or padded to the type's length.
enum class Conversion { Explicit, Implicit, Try /* TRY_CAST, TRY_CONVERT: NULL for what fails */ };
Computation BindConversion(const Operand &from, const Type &to, Conversion how, const Operand *style = nullptr);

// Storing into a column or variable: like an implicit conversion, but a text too long raises 8152 when strict (a column
// with ANSI_WARNINGS ON); not strict: it is cut.
Computation BindAssignment(const Operand &from, const Type &to, bool strict);

// Built-in scalar functions by name. Date parts (DATEADD(day ...) come as a first operand with the constant text 'day'.
// False from IsBuiltIn: the binder looks elsewhere (195 when nobody knows it). Throws 174, 189 for a wrong number of
// arguments, 8116 for a wrong type. ISNULL, COALESCE, NULLIF, CASE, IIF are the binder's own (CommonType), as are
// functions that ask the catalogue or the session (OBJECT_ID, USER_NAME, @@x).
bool IsBuiltIn(std::string_view name);
Computation BindFunction(std::string_view name, std::span<const Operand> operands, const Settings &settings);
// SUBSTRING of a document that a table keeps, so that it isn't read whole: $4 are the arguments by which it is found.
Computation BindStoredSubstring(std::span<const Operand> operands);

// Aggregates: COUNT, COUNT_BIG, SUM, AVG, MIN, MAX, STDEV, STDEVP, VAR, VARP, CHECKSUM_AGG. The SQL holds "$d" where
// DISTINCT goes and "$1" for the operand ("*" for COUNT(*)); "$o" where OVER (...) or FILTER goes, so that a conversion
// can stand around the call.
bool IsAggregate(std::string_view name);
Computation BindAggregate(std::string_view name, const Operand *operand);

// Makes the collation KORVEL and all functions named in the SQL above known to a connection.
void RegisterValues(sqlite3 *db, Settings &settings);

} // namespace korvelsql
