// Small pieces from which the binder puts SQL for SQLite together.
#pragma once

#include "localserver/language/Binder.h"

#include <span>
#include <string>
#include <string_view>

namespace korvelsql
{
// Puts the operands' SQL where a computation says $1, $2 ...
std::string Fill(std::string_view pattern, std::span<const std::string> operands);
std::string LiteralSql(const Value &value);
// Joins conditions as a balanced tree: SQLite bounds the depth of an expression.
std::string Join(std::span<const std::string> parts, std::string_view word);

inline Operand OperandOf(const Term &term)
{
    return {term.type, term.constant ? &*term.constant : nullptr};
}

} // namespace korvelsql
