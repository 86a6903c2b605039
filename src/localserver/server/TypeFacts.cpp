#include "localserver/server/TypeFacts.h"

namespace korvelsql
{
namespace
{
// Dates have other numbers in ODBC 2.
int Numbered(int sqlType, int odbcVersion)
{
    return odbcVersion == 2 && sqlType >= 91 && sqlType <= 93 ? sqlType - 82 : sqlType;
}

} // namespace

TypeFacts FactsOf(const Type &type, int odbcVersion)
{
    constexpr std::int64_t longest = 2147483647;
    if (type.length == Type::max)
        switch (type.id) {
        case TypeId::VarChar:
            return {-1, longest, 0, longest};
        case TypeId::NVarChar:
            return {-10, longest / 2, 0, longest};
        case TypeId::VarBinary:
            return {-4, longest, 0, longest};
        default:
            break;
        }
    const OdbcFacts facts = Odbc(type);
    return {Numbered(facts.sqlType, odbcVersion), facts.columnSize, facts.decimalDigits, facts.octetLength};
}

} // namespace korvelsql
