// The system procedures that are written in T-SQL.
#include "localserver/server/Names.h"
#include "localserver/server/System.h"

namespace korvelsql
{

std::optional<std::string_view> FindSystemProcedureText(std::string_view)
{
    return {};
}

} // namespace korvelsql
