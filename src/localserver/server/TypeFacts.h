#pragma once

#include "localserver/values/Type.h"

namespace korvelsql
{
// How a type is told to programs, in the numbers of ODBC 2 or 3. A varchar(max) is told as a long text, so that callers
// read it in pieces.
struct TypeFacts {
    int sqlType;         // SQL_VARCHAR ...
    std::int64_t size;   // characters, digits or bytes
    int digits;          // after the point
    std::int64_t octets; // the most that a value takes
};
TypeFacts FactsOf(const Type &type, int odbcVersion);

} // namespace korvelsql
