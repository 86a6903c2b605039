#include "localserver/driver/Catalog.h"

#include <array>

namespace korvelsql
{
namespace
{
// The server's procedures name their columns as ODBC 2 did.
struct Renamed {
    std::string_view older, newer;
};
constexpr std::array renamed = std::to_array<Renamed>({
    {"TABLE_QUALIFIER", "TABLE_CAT"},
    {"TABLE_OWNER", "TABLE_SCHEM"},
    {"PROCEDURE_QUALIFIER", "PROCEDURE_CAT"},
    {"PROCEDURE_OWNER", "PROCEDURE_SCHEM"},
    {"PKTABLE_QUALIFIER", "PKTABLE_CAT"},
    {"PKTABLE_OWNER", "PKTABLE_SCHEM"},
    {"FKTABLE_QUALIFIER", "FKTABLE_CAT"},
    {"FKTABLE_OWNER", "FKTABLE_SCHEM"},
    {"PRECISION", "COLUMN_SIZE"},
    {"LENGTH", "BUFFER_LENGTH"},
    {"SCALE", "DECIMAL_DIGITS"},
    {"RADIX", "NUM_PREC_RADIX"},
    {"SEQ_IN_INDEX", "ORDINAL_POSITION"},
    {"COLLATION", "ASC_OR_DESC"},
    {"MONEY", "FIXED_PREC_SCALE"},
    {"AUTO_INCREMENT", "AUTO_UNIQUE_VALUE"},
});

void UseNewNames(Answer &answer)
{
    for (Outcome &outcome : answer.outcomes)
        for (std::size_t i = 0; outcome.rows && i < outcome.rows->Columns().size(); ++i)
            for (const Renamed &each : renamed)
                if (outcome.rows->Columns()[i].name == each.older)
                    outcome.rows->Rename(i, std::string(each.newer));
}

} // namespace

SQLRETURN QueryCatalog(Statement &statement, const char *procedure, const CatalogArguments &arguments)
{
    if (statement.IsRunning())
        return statement.Poll();
    std::string batch = std::string("EXECUTE ") + procedure;
    std::vector<Parameter> values;
    for (const auto &[name, value] : arguments) {
        if (!value)
            continue;
        Parameter parameter;
        parameter.name = "@P" + std::to_string(values.size() + 1);
        parameter.type = Type(TypeId::NVarChar, 384);
        parameter.value = Value::Bytes(parameter.type, *value);
        batch += (values.empty() ? " " : ", ") + name + " = " + parameter.name;
        values.push_back(std::move(parameter));
    }
    return statement.Query(std::move(batch), std::move(values),
                           statement.link.environment.version == SQL_OV_ODBC2 ? nullptr : UseNewNames);
}

} // namespace korvelsql
