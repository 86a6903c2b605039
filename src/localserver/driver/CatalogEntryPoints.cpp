// ODBC's catalogue functions: each asks a catalogue procedure of the server.
#pragma GCC visibility push(default)
#include "localserver/driver/Odbc.h"
#pragma GCC visibility pop

#include "localserver/driver/Catalog.h"
#include "localserver/driver/Enter.h"
#include "localserver/driver/Strings.h"

using namespace korvelsql;

namespace
{
template <class Char> Name NameIn(const Char *text, SQLSMALLINT length)
{
    return text ? Name(TextIn(text, length)) : Name();
}

// An object as these functions name it: by three texts, each of which may be left out.
struct ObjectTexts {
    template <class Char>
    ObjectTexts(const Char *catalog, SQLSMALLINT catalogLength, const Char *schema, SQLSMALLINT schemaLength,
                const Char *name, SQLSMALLINT nameLength)
        : catalog(NameIn(catalog, catalogLength)), schema(NameIn(schema, schemaLength)), name(NameIn(name, nameLength))
    {
    }
    Name catalog, schema, name;
};

// "@table_name", "@table_owner", "@table_qualifier", and what else the procedure takes.
CatalogArguments Naming(const std::string &kind, const ObjectTexts &object, CatalogArguments others = {})
{
    CatalogArguments arguments = {{"@" + kind + "_name", object.name},
                                  {"@" + kind + "_owner", object.schema},
                                  {"@" + kind + "_qualifier", object.catalog}};
    arguments.insert(arguments.end(), others.begin(), others.end());
    return arguments;
}

SQLRETURN Ask(SQLHSTMT handle, const char *procedure, const CatalogArguments &arguments)
{
    return Enter<Statement>(handle,
                            [&](Statement &statement) { return QueryCatalog(statement, procedure, arguments); });
}

// The same of procedures that tell types: in the numbers of the caller's version of ODBC.
SQLRETURN AskForTypes(SQLHSTMT handle, const char *procedure, CatalogArguments arguments)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        arguments.emplace_back("@ODBCVer", statement.link.environment.version == SQL_OV_ODBC2 ? "2" : "3");
        return QueryCatalog(statement, procedure, arguments);
    });
}

ObjectTexts AnyWithoutName(ObjectTexts table)
{
    if (!table.name)
        table.name = "%";
    return table;
}

SQLRETURN Tables(SQLHSTMT handle, const ObjectTexts &table, Name types)
{
    if (types && types->empty())
        types.reset();
    return Ask(handle, "sp_tables", Naming("table", table, {{"@table_type", types}}));
}

SQLRETURN Columns(SQLHSTMT handle, const ObjectTexts &table, const Name &column)
{
    return AskForTypes(handle, "sp_columns", Naming("table", AnyWithoutName(table), {{"@column_name", column}}));
}

SQLRETURN ForeignKeys(SQLHSTMT handle, const ObjectTexts &primary, const ObjectTexts &foreign)
{
    return Ask(handle, "sp_fkeys", Naming("pktable", primary, Naming("fktable", foreign)));
}

SQLRETURN Statistics(SQLHSTMT handle, const ObjectTexts &table, SQLUSMALLINT unique)
{
    return Ask(handle, "sp_statistics",
               Naming("table", table, {{"@is_unique", unique == SQL_INDEX_UNIQUE ? "Y" : "N"}}));
}

SQLRETURN SpecialColumns(SQLHSTMT handle, SQLUSMALLINT type, const ObjectTexts &table, SQLUSMALLINT scope,
                         SQLUSMALLINT nullable)
{
    return AskForTypes(handle, "sp_special_columns",
                       Naming("table", table,
                              {{"@col_type", type == SQL_ROWVER ? "V" : "R"},
                               {"@scope", scope == SQL_SCOPE_CURROW ? "C" : "T"},
                               {"@nullable", nullable == SQL_NO_NULLS ? "O" : "U"}}));
}

SQLRETURN ProcedureColumns(SQLHSTMT handle, const ObjectTexts &procedure, const Name &column)
{
    return AskForTypes(handle, "sp_sproc_columns", Naming("procedure", procedure, {{"@column_name", column}}));
}

SQLRETURN Privileges(SQLHSTMT handle, const char *procedure, const ObjectTexts &table, const Name &column)
{
    return Ask(handle, procedure, Naming("table", AnyWithoutName(table), {{"@column_name", column}}));
}

SQLRETURN TypeInfo(SQLHSTMT handle, SQLSMALLINT type)
{
    return AskForTypes(handle, "sp_datatype_info", {{"@data_type", std::to_string(type)}});
}

} // namespace

extern "C" {

SQLRETURN SQLTables(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                    SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength, SQLCHAR *type,
                    SQLSMALLINT typeLength)
{
    return Tables(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength}, NameIn(type, typeLength));
}

SQLRETURN SQLTablesW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                     SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength, SQLWCHAR *type,
                     SQLSMALLINT typeLength)
{
    return Tables(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength}, NameIn(type, typeLength));
}

SQLRETURN SQLColumns(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                     SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength, SQLCHAR *column,
                     SQLSMALLINT columnLength)
{
    return Columns(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength},
                   NameIn(column, columnLength));
}

SQLRETURN SQLColumnsW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                      SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength, SQLWCHAR *column,
                      SQLSMALLINT columnLength)
{
    return Columns(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength},
                   NameIn(column, columnLength));
}

SQLRETURN SQLPrimaryKeys(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                         SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength)
{
    return Ask(handle, "sp_pkeys", Naming("table", {catalog, catalogLength, schema, schemaLength, table, tableLength}));
}

SQLRETURN SQLPrimaryKeysW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                          SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength)
{
    return Ask(handle, "sp_pkeys", Naming("table", {catalog, catalogLength, schema, schemaLength, table, tableLength}));
}

SQLRETURN SQLForeignKeys(SQLHSTMT handle, SQLCHAR *pkCatalog, SQLSMALLINT pkCatalogLength, SQLCHAR *pkSchema,
                         SQLSMALLINT pkSchemaLength, SQLCHAR *pkTable, SQLSMALLINT pkTableLength, SQLCHAR *fkCatalog,
                         SQLSMALLINT fkCatalogLength, SQLCHAR *fkSchema, SQLSMALLINT fkSchemaLength, SQLCHAR *fkTable,
                         SQLSMALLINT fkTableLength)
{
    return ForeignKeys(handle, {pkCatalog, pkCatalogLength, pkSchema, pkSchemaLength, pkTable, pkTableLength},
                       {fkCatalog, fkCatalogLength, fkSchema, fkSchemaLength, fkTable, fkTableLength});
}

SQLRETURN SQLForeignKeysW(SQLHSTMT handle, SQLWCHAR *pkCatalog, SQLSMALLINT pkCatalogLength, SQLWCHAR *pkSchema,
                          SQLSMALLINT pkSchemaLength, SQLWCHAR *pkTable, SQLSMALLINT pkTableLength, SQLWCHAR *fkCatalog,
                          SQLSMALLINT fkCatalogLength, SQLWCHAR *fkSchema, SQLSMALLINT fkSchemaLength,
                          SQLWCHAR *fkTable, SQLSMALLINT fkTableLength)
{
    return ForeignKeys(handle, {pkCatalog, pkCatalogLength, pkSchema, pkSchemaLength, pkTable, pkTableLength},
                       {fkCatalog, fkCatalogLength, fkSchema, fkSchemaLength, fkTable, fkTableLength});
}

SQLRETURN SQLStatistics(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                        SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength, SQLUSMALLINT unique,
                        SQLUSMALLINT)
{
    return Statistics(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength}, unique);
}

SQLRETURN SQLStatisticsW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                         SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength, SQLUSMALLINT unique,
                         SQLUSMALLINT)
{
    return Statistics(handle, {catalog, catalogLength, schema, schemaLength, table, tableLength}, unique);
}

SQLRETURN SQLSpecialColumns(SQLHSTMT handle, SQLUSMALLINT type, SQLCHAR *catalog, SQLSMALLINT catalogLength,
                            SQLCHAR *schema, SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength,
                            SQLUSMALLINT scope, SQLUSMALLINT nullable)
{
    return SpecialColumns(handle, type, {catalog, catalogLength, schema, schemaLength, table, tableLength}, scope,
                          nullable);
}

SQLRETURN SQLSpecialColumnsW(SQLHSTMT handle, SQLUSMALLINT type, SQLWCHAR *catalog, SQLSMALLINT catalogLength,
                             SQLWCHAR *schema, SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength,
                             SQLUSMALLINT scope, SQLUSMALLINT nullable)
{
    return SpecialColumns(handle, type, {catalog, catalogLength, schema, schemaLength, table, tableLength}, scope,
                          nullable);
}

SQLRETURN SQLProcedures(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                        SQLSMALLINT schemaLength, SQLCHAR *procedure, SQLSMALLINT procedureLength)
{
    return Ask(handle, "sp_stored_procedures",
               Naming("sp", {catalog, catalogLength, schema, schemaLength, procedure, procedureLength}));
}

SQLRETURN SQLProceduresW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                         SQLSMALLINT schemaLength, SQLWCHAR *procedure, SQLSMALLINT procedureLength)
{
    return Ask(handle, "sp_stored_procedures",
               Naming("sp", {catalog, catalogLength, schema, schemaLength, procedure, procedureLength}));
}

SQLRETURN SQLProcedureColumns(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                              SQLSMALLINT schemaLength, SQLCHAR *procedure, SQLSMALLINT procedureLength,
                              SQLCHAR *column, SQLSMALLINT columnLength)
{
    return ProcedureColumns(handle, {catalog, catalogLength, schema, schemaLength, procedure, procedureLength},
                            NameIn(column, columnLength));
}

SQLRETURN SQLProcedureColumnsW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                               SQLSMALLINT schemaLength, SQLWCHAR *procedure, SQLSMALLINT procedureLength,
                               SQLWCHAR *column, SQLSMALLINT columnLength)
{
    return ProcedureColumns(handle, {catalog, catalogLength, schema, schemaLength, procedure, procedureLength},
                            NameIn(column, columnLength));
}

SQLRETURN SQLTablePrivileges(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                             SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength)
{
    return Privileges(handle, "sp_table_privileges", {catalog, catalogLength, schema, schemaLength, table, tableLength},
                      {});
}

SQLRETURN SQLTablePrivilegesW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                              SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength)
{
    return Privileges(handle, "sp_table_privileges", {catalog, catalogLength, schema, schemaLength, table, tableLength},
                      {});
}

SQLRETURN SQLColumnPrivileges(SQLHSTMT handle, SQLCHAR *catalog, SQLSMALLINT catalogLength, SQLCHAR *schema,
                              SQLSMALLINT schemaLength, SQLCHAR *table, SQLSMALLINT tableLength, SQLCHAR *column,
                              SQLSMALLINT columnLength)
{
    return Privileges(handle, "sp_column_privileges",
                      {catalog, catalogLength, schema, schemaLength, table, tableLength}, NameIn(column, columnLength));
}

SQLRETURN SQLColumnPrivilegesW(SQLHSTMT handle, SQLWCHAR *catalog, SQLSMALLINT catalogLength, SQLWCHAR *schema,
                               SQLSMALLINT schemaLength, SQLWCHAR *table, SQLSMALLINT tableLength, SQLWCHAR *column,
                               SQLSMALLINT columnLength)
{
    return Privileges(handle, "sp_column_privileges",
                      {catalog, catalogLength, schema, schemaLength, table, tableLength}, NameIn(column, columnLength));
}

SQLRETURN SQLGetTypeInfo(SQLHSTMT handle, SQLSMALLINT type)
{
    return TypeInfo(handle, type);
}

SQLRETURN SQLGetTypeInfoW(SQLHSTMT handle, SQLSMALLINT type)
{
    return TypeInfo(handle, type);
}
}
