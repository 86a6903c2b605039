#include "localserver/driver/Catalog.h"

namespace korvelsql
{

SQLRETURN QueryCatalog(Statement &statement, const char *procedure,
                       std::initializer_list<std::pair<const char *, Name>> arguments)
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
        batch += (values.empty() ? " " : ", ") + std::string(name) + " = " + parameter.name;
        values.push_back(std::move(parameter));
    }
    return statement.Query(std::move(batch), std::move(values));
}

} // namespace korvelsql
