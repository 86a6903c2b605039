#pragma once

#include "localserver/driver/Handles.h"
#include "localserver/server/TypeFacts.h"

#include <variant>

namespace korvelsql
{
// The answer to SQLGetInfo: a text, a number of 16 or of 32 bits. Throws Failure HY096 for codes that don't exist.
using InfoValue = std::variant<std::string, SQLUSMALLINT, SQLUINTEGER>;
InfoValue InfoOf(Link &link, SQLUSMALLINT code);

// SQLGetFunctions
bool HasFunction(SQLUSMALLINT function);

// A field of a column: SQLColAttribute, SQLGetDescField of an IRD. A text or a number.
using FieldValue = std::variant<std::string, SQLLEN>;
FieldValue FieldOf(const ResultColumn &column, SQLUSMALLINT field, SQLINTEGER version);

} // namespace korvelsql
