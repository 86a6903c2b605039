#include "localserver/server/CatalogProcedures.h"

#include "localserver/language/Lexer.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Names.h"
#include "localserver/server/Rows.h"
#include "localserver/server/Sql.h"
#include "localserver/server/TypeFacts.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <set>

namespace korvelsql
{
namespace
{
using Arguments = std::span<Value>;

const Type number(TypeId::Int), small(TypeId::SmallInt), remarks(TypeId::VarChar, 254);

// The columns with which most of these answers begin.
const NamedTypes tableNames = {{"TABLE_QUALIFIER", sysname}, {"TABLE_OWNER", sysname}, {"TABLE_NAME", sysname}};

template <class Part> std::vector<Part> operator+(std::vector<Part> first, const std::vector<Part> &rest)
{
    first.insert(first.end(), rest.begin(), rest.end());
    return first;
}

Cell OrNull(bool present, const Cell &cell)
{
    return present ? cell : Cell(nullptr);
}

struct Object {
    std::int64_t id;
    std::string name, owner, type;
};

// The database that a procedure was asked about: the qualifier, or the current one.
class Source
{
public:
    Source(Connection &connection, const Value &qualifier)
        : connection(connection),
          database(qualifier.IsNull() || qualifier.Bytes().empty() ? connection.Database() : qualifier.Bytes())
    {
        if (const auto known = connection.GetServer().FindDatabase(database)) {
            database = known->name;
            schema = connection.Schema(database);
        }
        const std::string bare = schema.size() > 2 ? schema.substr(1, schema.size() - 3) : "";
        isEmpty = schema.empty() || schema == "temp." ||
                  sqlite3_table_column_metadata(connection.Handle(), bare.c_str(), "sys$objects", nullptr, nullptr,
                                                nullptr, nullptr, nullptr, nullptr) != SQLITE_OK;
    }

    std::string In(std::string text) const
    {
        for (std::size_t at = 0; (at = text.find("$$", at)) != text.npos;)
            text.replace(at, 2, schema + "\"sys$"), at += schema.size() + 5;
        return text;
    }

    // Objects by a pattern with % and _ and \ before what stands for itself. A name that is one object's own means only
    // it: most names hold a _.
    std::vector<Object> Find(std::string_view types, const Value &name, const Value &owner) const
    {
        std::vector<Object> objects;
        if (isEmpty)
            return objects;
        const auto read = [&](const char *condition) {
            Sql row(
                connection.Handle(),
                In("SELECT id, name, owner, trim(type) FROM $$objects\" WHERE instr(?1, ',' || trim(type) || ',') " +
                   std::string(condition) + " ORDER BY name, owner"));
            row.With(types, name.IsNull() ? std::string() : name.Bytes());
            while (row.Row())
                if (owner.IsNull() || Like(row.Text(2), owner.Bytes(), U'\\'))
                    objects.push_back({row.Int(0), row.Text(1), row.Text(2), row.Text(3)});
        };
        if (!name.IsNull())
            read("AND name = ?2");
        if (objects.empty()) {
            read("");
            if (!name.IsNull())
                std::erase_if(objects, [&](const Object &each) { return !Like(each.name, name.Bytes(), U'\\'); });
        }
        return objects;
    }

    Connection &connection;
    std::string database, schema;
    bool isEmpty;
};

std::string Plain(const Value &value)
{
    return value.IsNull() ? "" : value.Bytes();
}

int Version(const Value &value)
{
    return !value.IsNull() && value.Int64() == 3 ? 3 : 2;
}

// ---------------------------------------------------------------- tables

int Tables(Connection &connection, Arguments arguments, Results &results)
{
    const Value &name = arguments[0], &owner = arguments[1], &qualifier = arguments[2], &type = arguments[3];
    RowsOut rows(results, tableNames + NamedTypes{{"TABLE_TYPE", {TypeId::VarChar, 32}}, {"REMARKS", remarks}});
    // Three questions of their own: which databases, which owners, which kinds.
    const bool noName = !name.IsNull() && name.Bytes().empty(), noOwner = !owner.IsNull() && owner.Bytes().empty(),
               noQualifier = !qualifier.IsNull() && qualifier.Bytes().empty();
    if (Plain(qualifier) == "%" && noName && noOwner) {
        std::vector<std::string> names;
        for (const DatabaseInfo &each : connection.GetServer().Databases())
            names.push_back(each.name);
        std::sort(names.begin(), names.end(),
                  [](const std::string &a, const std::string &b) { return Lower(a) < Lower(b); });
        for (const std::string &each : names)
            rows.Row({each, nullptr, nullptr, nullptr, nullptr});
        return 0;
    }
    if (Plain(owner) == "%" && noName && noQualifier) {
        std::set<std::string> owners = {"dbo"};
        for (const Object &each : Source(connection, Value()).Find(",U,V,", Value(), Value()))
            owners.insert(each.owner);
        for (const std::string &each : owners)
            rows.Row({nullptr, each, nullptr, nullptr, nullptr});
        return 0;
    }
    if (Plain(type) == "%" && noName && noOwner) {
        for (const char *each : {"SYSTEM TABLE", "TABLE", "VIEW"})
            rows.Row({nullptr, nullptr, nullptr, each, nullptr});
        return 0;
    }

    // "TABLE,VIEW" or "'TABLE','VIEW'"
    std::string types = ",";
    for (char c : Plain(type))
        if (c != '\'' && !(c == ' ' && types.back() == ','))
            types += c;
    types = UpperCase(types) + ',';
    const auto isWanted = [&](const std::string &kind) {
        return type.IsNull() || types == ",," || types == ",%," || types.find("," + kind + ",") != types.npos;
    };
    const Source source(connection, Plain(qualifier) == "%" ? Value() : qualifier);
    const std::string kinds = std::string(isWanted("TABLE") ? ",U" : "") + (isWanted("VIEW") ? ",V" : "") + ",";
    std::vector<Object> objects = source.Find(kinds, name, owner);
    std::stable_sort(objects.begin(), objects.end(), [](const Object &a, const Object &b) { return a.type < b.type; });
    for (const Object &each : objects)
        rows.Row({source.database, each.owner, each.name, each.type == "U" ? "TABLE" : "VIEW", nullptr});
    return 0;
}

// What sp_columns and its sisters tell of a type.
struct TypeColumns {
    TypeColumns(const Type &type, const std::string &userType, bool isIdentity, int version)
        : facts(FactsOf(type, version)), odbc(Odbc(type)), isText(type.IsText() || type.IsBinary()),
          isDate(type.IsDate()),
          name(!userType.empty() ? userType : std::string(odbc.typeName) + (isIdentity ? " identity" : ""))
    {
    }
    Cell Scale() const { return OrNull(!isText && (odbc.radix == 10 || isDate), facts.digits); }
    Cell Radix() const { return OrNull(odbc.radix != 0, odbc.radix); }
    int VerboseType() const { return isDate && odbc.sqlType >= 91 ? 9 : facts.sqlType; }
    Cell DateCode() const { return OrNull(isDate && odbc.sqlType >= 91, odbc.sqlType - 90); }
    Cell CharacterOctets() const { return OrNull(isText, facts.octets); }

    static inline const NamedTypes headings = {{"DATA_TYPE", small},
                                               {"TYPE_NAME", sysname},
                                               {"PRECISION", number},
                                               {"LENGTH", number},
                                               {"SCALE", small},
                                               {"RADIX", small},
                                               {"NULLABLE", small},
                                               {"REMARKS", remarks},
                                               {"COLUMN_DEF", Characters(4000)},
                                               {"SQL_DATA_TYPE", small},
                                               {"SQL_DATETIME_SUB", small},
                                               {"CHAR_OCTET_LENGTH", number},
                                               {"ORDINAL_POSITION", number},
                                               {"IS_NULLABLE", remarks},
                                               {"SS_DATA_TYPE", {TypeId::TinyInt}}};
    std::vector<Cell> Cells(bool isNullable, const Cell &byDefault, std::int64_t position) const
    {
        return {facts.sqlType,     name,
                facts.size,        facts.octets,
                Scale(),           Radix(),
                int(isNullable),   nullptr,
                byDefault,         VerboseType(),
                DateCode(),        CharacterOctets(),
                position,          isNullable ? "YES" : "NO",
                odbc.sqlServerType};
    }

    TypeFacts facts;
    OdbcFacts odbc;
    bool isText, isDate;
    std::string name;
};

int Columns(Connection &connection, Arguments arguments, Results &results)
{
    const int version = Version(arguments[4]);
    const Source source(connection, arguments[2]);
    const std::vector<Object> objects = source.Find(",U,V,IF,TF,", arguments[0], arguments[1]);
    RowsOut rows(results, tableNames + NamedTypes{{"COLUMN_NAME", sysname}} + TypeColumns::headings);
    if (objects.empty())
        return 0;
    Sql column(connection.Handle(),
               source.In("SELECT c.name, c.type, c.userType, c.isNullable, c.isIdentity, d.text FROM $$columns\" c "
                         "LEFT JOIN $$objects\" d ON d.id = c.defaultId AND c.defaultId <> 0 "
                         "WHERE c.object = ? AND c.id > 0 ORDER BY c.id"));
    for (const Object &object : objects) {
        column.Reset().With(object.id);
        for (int position = 1; column.Row(); ++position) {
            if (!arguments[3].IsNull() && !Like(column.Text(0), arguments[3].Bytes(), U'\\'))
                continue;
            const TypeColumns type(Type::FromCode(column.Int(1)), column.Text(2), column.Int(4), version);
            const bool isNullable = column.Int(3);
            rows.Row(std::vector<Cell>{source.database, object.owner, object.name, column.Text(0)} +
                     type.Cells(isNullable, OrNull(!column.IsNull(5), column.Text(5)), position));
        }
    }
    return 0;
}

// ---------------------------------------------------------------- procedures

int Procedures(Connection &connection, Arguments arguments, Results &results)
{
    const Source source(connection, arguments[2]);
    RowsOut rows(results, {{"PROCEDURE_QUALIFIER", sysname},
                           {"PROCEDURE_OWNER", sysname},
                           {"PROCEDURE_NAME", Characters(134)},
                           {"NUM_INPUT_PARAMS", number},
                           {"NUM_OUTPUT_PARAMS", number},
                           {"NUM_RESULT_SETS", number},
                           {"REMARKS", remarks},
                           {"PROCEDURE_TYPE", small}});
    for (const Object &each : source.Find(",P,FN,IF,TF,", arguments[0], arguments[1]))
        rows.Row({source.database, each.owner, each.name + (each.type == "P" ? ";1" : ";0"), -1, -1, -1, nullptr, 2});
    return 0;
}

int ProcedureColumns(Connection &connection, Arguments arguments, Results &results)
{
    const int version = Version(arguments[4]);
    const Source source(connection, arguments[2]);
    Value name = arguments[0];
    if (!name.IsNull() && (name.Bytes().ends_with(";1") || name.Bytes().ends_with(";0")))
        name = Value::Bytes(name.GetType(), name.Bytes().substr(0, name.Bytes().size() - 2));
    const std::vector<Object> objects = source.Find(",P,FN,IF,TF,", name, arguments[1]);
    RowsOut rows(results, NamedTypes{{"PROCEDURE_QUALIFIER", sysname},
                                     {"PROCEDURE_OWNER", sysname},
                                     {"PROCEDURE_NAME", Characters(134)},
                                     {"COLUMN_NAME", sysname},
                                     {"COLUMN_TYPE", small}} +
                              TypeColumns::headings);
    if (objects.empty())
        return 0;
    const auto isWanted = [&](const std::string &column) {
        return arguments[3].IsNull() || Like(column, arguments[3].Bytes(), U'\\');
    };
    constexpr int in = 1, inOut = 2, table = 3, returned = 5; // COLUMN_TYPE
    Sql parameter(
        connection.Handle(),
        source.In("SELECT id, name, type, userType, isOutput FROM $$parameters\" WHERE object = ? ORDER BY id"));
    for (const Object &object : objects) {
        const auto row = [&](const std::string &column, int kind, const TypeColumns &type, std::int64_t position) {
            if (isWanted(column))
                rows.Row(std::vector<Cell>{source.database, object.owner,
                                           object.name + (object.type == "P" ? ";1" : ";0"), column, kind} +
                         type.Cells(kind != returned, nullptr, position));
        };
        if (object.type == "P")
            row("@RETURN_VALUE", returned, TypeColumns(TypeId::Int, "", false, version), 0);
        else if (object.type != "FN")
            row("@TABLE_RETURN_VALUE", table, TypeColumns(TypeId::Int, "", false, version), 0);
        parameter.Reset().With(object.id);
        while (parameter.Row()) {
            const bool isReturn = parameter.Int(0) == 0;
            row(isReturn ? "@RETURN_VALUE" : parameter.Text(1),
                isReturn           ? returned
                : parameter.Int(4) ? inOut
                                   : in,
                TypeColumns(Type::FromCode(parameter.Int(2)), parameter.Text(3), false, version), parameter.Int(0));
        }
    }
    return 0;
}

// ---------------------------------------------------------------- keys and indexes

int PrimaryKeys(Connection &connection, Arguments arguments, Results &results)
{
    const Source source(connection, arguments[2]);
    RowsOut rows(results, tableNames + NamedTypes{{"COLUMN_NAME", sysname}, {"KEY_SEQ", small}, {"PK_NAME", sysname}});
    for (const Object &object : source.Find(",U,", arguments[0], arguments[1])) {
        Sql column(connection.Handle(), source.In("SELECT c.name, i.name FROM $$indexes\" i "
                                                  "JOIN $$indexColumns\" c ON c.object = i.object AND c.id = i.id "
                                                  "WHERE i.object = ? AND i.kind = 1 ORDER BY c.position"));
        column.With(object.id);
        for (int position = 1; column.Row(); ++position)
            rows.Row({source.database, object.owner, object.name, column.Text(0), position, column.Text(1)});
    }
    return 0;
}

int ForeignKeys(Connection &connection, Arguments arguments, Results &results)
{
    const Source source(connection, arguments[2].IsNull() ? arguments[5] : arguments[2]);
    RowsOut rows(results, {{"PKTABLE_QUALIFIER", sysname},
                           {"PKTABLE_OWNER", sysname},
                           {"PKTABLE_NAME", sysname},
                           {"PKCOLUMN_NAME", sysname},
                           {"FKTABLE_QUALIFIER", sysname},
                           {"FKTABLE_OWNER", sysname},
                           {"FKTABLE_NAME", sysname},
                           {"FKCOLUMN_NAME", sysname},
                           {"KEY_SEQ", small},
                           {"UPDATE_RULE", small},
                           {"DELETE_RULE", small},
                           {"FK_NAME", sysname},
                           {"PK_NAME", sysname},
                           {"DEFERRABILITY", small}});
    if (source.isEmpty)
        return 0;
    const auto isWanted = [](const Value &wanted, const std::string &name) {
        return wanted.IsNull() || wanted.Bytes().empty() || SameName(wanted.Bytes(), name);
    };
    // In the catalogue 0 does nothing, 1 cascades, 2 sets NULL, 3 the default; ODBC says 3 (no action), 0, 2, 4.
    const auto rule = [](std::int64_t action) { return action == 0 ? 3 : action == 1 ? 0 : action == 2 ? 2 : 4; };
    Sql key(
        connection.Handle(),
        source.In(
            "SELECT p.owner, p.name, c.otherName, t.owner, t.name, c.name, c.position, f.onUpdate, f.onDelete, "
            "o.name, (SELECT i.name FROM $$indexes\" i WHERE i.object = p.id AND i.kind = 1) FROM $$foreignKeys\" f "
            "JOIN $$objects\" o ON o.id = f.id JOIN $$objects\" t ON t.id = f.object "
            "JOIN $$objects\" p ON p.id = f.otherObject JOIN $$foreignKeyColumns\" c ON c.id = f.id "
            "ORDER BY 5, 2, o.name, c.position"));
    std::string last;
    for (int position = 1; key.Row(); ++position) {
        if (std::exchange(last, key.Text(9)) != key.Text(9))
            position = 1;
        if (isWanted(arguments[0], key.Text(1)) && isWanted(arguments[1], key.Text(0)) &&
            isWanted(arguments[3], key.Text(4)) && isWanted(arguments[4], key.Text(3)))
            rows.Row({source.database, key.Text(0), key.Text(1), key.Text(2), source.database, key.Text(3), key.Text(4),
                      key.Text(5), position, rule(key.Int(7)), rule(key.Int(8)), key.Text(9),
                      OrNull(!key.IsNull(10), key.Text(10)), 7});
    }
    return 0;
}

int Statistics(Connection &connection, Arguments arguments, Results &results)
{
    const Source source(connection, arguments[2]);
    const bool onlyUnique = SameName(Plain(arguments[4]), "Y");
    RowsOut rows(results, tableNames + NamedTypes{{"NON_UNIQUE", small},
                                                  {"INDEX_QUALIFIER", sysname},
                                                  {"INDEX_NAME", sysname},
                                                  {"TYPE", small},
                                                  {"SEQ_IN_INDEX", small},
                                                  {"COLUMN_NAME", sysname},
                                                  {"COLLATION", {TypeId::Char, 1}},
                                                  {"CARDINALITY", number},
                                                  {"PAGES", number},
                                                  {"FILTER_CONDITION", {TypeId::VarChar, 128}}});
    for (const Object &object : source.Find(",U,", arguments[0], arguments[1])) {
        rows.Row({source.database, object.owner, object.name, nullptr, nullptr, nullptr, 0, nullptr, nullptr, nullptr,
                  nullptr, nullptr, nullptr});
        Sql column(connection.Handle(), source.In("SELECT i.isUnique, i.name, i.isClustered, c.name, c.isDescending, "
                                                  "i.id FROM $$indexes\" i "
                                                  "JOIN $$indexColumns\" c ON c.object = i.object AND c.id = i.id "
                                                  "WHERE i.object = ? "
                                                  "ORDER BY i.isUnique DESC, i.isClustered DESC, i.name, c.position"));
        column.With(object.id);
        std::int64_t last = -1;
        for (int position = 1; column.Row(); ++position) {
            if (std::exchange(last, column.Int(5)) != column.Int(5))
                position = 1;
            if (column.Int(0) || !onlyUnique)
                rows.Row({source.database, object.owner, object.name, int(!column.Int(0)), object.name, column.Text(1),
                          column.Int(2) ? 1 : 3, position, column.Text(3), column.Int(4) ? "D" : "A", nullptr, nullptr,
                          nullptr});
        }
    }
    return 0;
}

// What tells a row from all others: the primary key, else the first unique index; or the column that changes with each
// change.
int SpecialColumns(Connection &connection, Arguments arguments, Results &results)
{
    const int version = Version(arguments[6]);
    const Source source(connection, arguments[2]);
    RowsOut rows(results, {{"SCOPE", small},
                           {"COLUMN_NAME", sysname},
                           {"DATA_TYPE", small},
                           {"TYPE_NAME", sysname},
                           {"PRECISION", number},
                           {"LENGTH", number},
                           {"SCALE", small},
                           {"PSEUDO_COLUMN", small}});
    const bool ofVersion = SameName(Plain(arguments[3]), "V");
    for (const Object &object : source.Find(",U,", arguments[0], arguments[1])) {
        Sql column(
            connection.Handle(),
            source.In(ofVersion ? "SELECT name, type, userType, isIdentity FROM $$columns\" WHERE object = ? AND id > 0"
                                : "SELECT c.name, c.type, c.userType, c.isIdentity FROM $$indexColumns\" k "
                                  "JOIN $$columns\" c ON c.object = k.object AND c.name = k.name AND c.id > 0 "
                                  "WHERE k.object = ?1 "
                                  "AND k.id = (SELECT id FROM $$indexes\" WHERE object = ?1 AND isUnique "
                                  "ORDER BY kind = 1 DESC, id LIMIT 1) ORDER BY k.position"));
        column.With(object.id);
        while (column.Row()) {
            const Type declared = Type::FromCode(column.Int(1));
            if (ofVersion && declared.id != TypeId::Timestamp)
                continue;
            const TypeColumns type(declared, column.Text(2), column.Int(3), version);
            rows.Row({OrNull(!ofVersion, 2), column.Text(0), type.facts.sqlType, type.name, type.facts.size,
                      type.facts.octets, type.Scale(), 1});
        }
    }
    return 0;
}

int Privileges(Connection &connection, Arguments arguments, Results &results, bool ofColumns)
{
    using Cells = std::vector<Cell>;
    const Source source(connection, arguments[2]);
    RowsOut rows(results, tableNames + (ofColumns ? NamedTypes{{"COLUMN_NAME", sysname}} : NamedTypes()) +
                              NamedTypes{{"GRANTOR", sysname},
                                         {"GRANTEE", sysname},
                                         {"PRIVILEGE", {TypeId::VarChar, 32}},
                                         {"IS_GRANTABLE", {TypeId::VarChar, 3}}});
    for (const Object &object : source.Find(",U,V,", arguments[0], arguments[1])) {
        std::vector<Cells> columns;
        if (ofColumns) {
            Sql column(connection.Handle(),
                       source.In("SELECT name FROM $$columns\" WHERE object = ? AND id > 0 ORDER BY id"));
            column.With(object.id);
            while (column.Row())
                if (arguments[3].IsNull() || Like(column.Text(0), arguments[3].Bytes(), U'\\'))
                    columns.push_back({column.Text(0)});
        } else {
            columns.push_back({});
        }
        Sql grant(connection.Handle(),
                  source.In("SELECT 'dbo', value "
                            "FROM json_each('[\"DELETE\",\"INSERT\",\"REFERENCES\",\"SELECT\",\"UPDATE\"]') "
                            "UNION SELECT u.name, upper(p.action) FROM $$permissions\" p "
                            "JOIN $$users\" u ON u.id = p.grantee "
                            "WHERE p.object IN (?, ?, '') AND NOT p.isDenied "
                            "AND upper(p.action) IN ('DELETE', 'INSERT', 'REFERENCES', 'SELECT', 'UPDATE')"));
        for (const Cells &column : columns) {
            grant.Reset().With(GuardedName(object.owner, object.name), object.owner + ".");
            while (grant.Row())
                if (!ofColumns || grant.Text(1) != "DELETE")
                    rows.Row(Cells{source.database, object.owner, object.name} + column +
                             Cells{"dbo", grant.Text(0), grant.Text(1), grant.Text(0) == "dbo" ? "YES" : "NO"});
        }
    }
    return 0;
}

// ---------------------------------------------------------------- types

int DataTypes(Connection &, Arguments arguments, Results &results)
{
    const int version = Version(arguments[1]);
    const std::int64_t wanted = arguments[0].IsNull() ? 0 : arguments[0].Int64();
    RowsOut rows(results, {{"TYPE_NAME", sysname},
                           {"DATA_TYPE", small},
                           {"PRECISION", number},
                           {"LITERAL_PREFIX", {TypeId::VarChar, 32}},
                           {"LITERAL_SUFFIX", {TypeId::VarChar, 32}},
                           {"CREATE_PARAMS", {TypeId::VarChar, 32}},
                           {"NULLABLE", small},
                           {"CASE_SENSITIVE", small},
                           {"SEARCHABLE", small},
                           {"UNSIGNED_ATTRIBUTE", small},
                           {"MONEY", small},
                           {"AUTO_INCREMENT", small},
                           {"LOCAL_TYPE_NAME", sysname},
                           {"MINIMUM_SCALE", small},
                           {"MAXIMUM_SCALE", small},
                           {"SQL_DATA_TYPE", small},
                           {"SQL_DATETIME_SUB", small},
                           {"NUM_PREC_RADIX", number},
                           {"INTERVAL_PRECISION", small},
                           {"USERTYPE", small}});
    struct Row {
        Type type;
        const char *parameters = nullptr;
        int largestScale = 0;
    };
    Type numeric = Type::Decimal(38, 0);
    numeric.spelledNumeric = true;
    std::vector<Row> types = {
        {{TypeId::NVarChar, 4000}, "max length"},
        {{TypeId::NChar, 4000}, "length"},
        {{TypeId::NText}},
        {{TypeId::Bit}},
        {{TypeId::TinyInt}},
        {{TypeId::BigInt}},
        {{TypeId::Image}},
        {{TypeId::VarBinary, 8000}, "max length"},
        {{TypeId::Binary, 8000}, "length"},
        {{TypeId::Timestamp}},
        {{TypeId::Text}},
        {{TypeId::Char, 8000}, "length"},
        {numeric, "precision,scale", 38},
        {Type::Decimal(38, 0), "precision,scale", 38},
        {{TypeId::Money}, nullptr, 4},
        {{TypeId::SmallMoney}, nullptr, 4},
        {{TypeId::Int}},
        {{TypeId::SmallInt}},
        {{TypeId::Float}},
        {{TypeId::Real}},
        {{TypeId::VarChar, 8000}, "max length"},
        {{TypeId::Date}},
        {{TypeId::DateTime}, nullptr, 3},
        {{TypeId::SmallDateTime}},
        {Type::Seconds(TypeId::DateTime2), "scale", 7},
        {Type::Seconds(TypeId::Time), "scale", 7},
        {{TypeId::UniqueIdentifier}},
    };
    std::stable_sort(types.begin(), types.end(),
                     [](const Row &a, const Row &b) { return Odbc(a.type).sqlType < Odbc(b.type).sqlType; });
    for (const Row &each : types) {
        const TypeColumns type(each.type, "", false, version);
        if (wanted != 0 && wanted != type.facts.sqlType && wanted != type.odbc.sqlType)
            continue;
        const std::string prefix = type.odbc.prefix, suffix = type.odbc.suffix;
        const bool isNumber = each.type.IsNumber();
        rows.Row({type.odbc.typeName,
                  type.facts.sqlType,
                  type.facts.size,
                  OrNull(!prefix.empty(), prefix),
                  OrNull(!suffix.empty(), suffix),
                  OrNull(each.parameters, each.parameters ? each.parameters : ""),
                  1,
                  int(type.odbc.isCaseSensitive),
                  type.odbc.searchable,
                  OrNull(isNumber, int(type.odbc.isUnsigned)),
                  int(type.odbc.isMoney),
                  OrNull(isNumber, 0),
                  type.odbc.typeName,
                  OrNull(isNumber || type.isDate, each.type.IsMoney()               ? 4
                                                  : type.isDate && !each.parameters ? each.largestScale
                                                                                    : 0),
                  OrNull(isNumber || type.isDate, each.largestScale),
                  type.VerboseType(),
                  type.DateCode(),
                  type.Radix(),
                  nullptr,
                  type.odbc.userType});
    }
    return 0;
}

int Databases(Connection &connection, Arguments, Results &results)
{
    RowsOut rows(results, {{"DATABASE_NAME", sysname}, {"DATABASE_SIZE", number}, {"REMARKS", remarks}});
    for (const DatabaseInfo &each : connection.GetServer().Databases()) {
        const std::string schema = each.id == 3 ? "" : connection.Schema(each.name);
        std::int64_t size = 0;
        if (!schema.empty()) {
            Sql pages(connection.Handle(), "PRAGMA " + schema + "page_count");
            size = pages.Row() ? pages.Int(0) * 4 : 0;
        }
        rows.Row({each.name, size, nullptr});
    }
    return 0;
}

} // namespace

std::vector<SystemProcedure> CatalogProcedures()
{
    using Argument = SystemProcedure::Argument;
    const Type name = Characters(384), letter(TypeId::Char, 1);
    const Argument version{"@ODBCVer", number}, pattern{"@fUsePattern", TypeId::Bit};
    return {
        {"sp_tables",
         {{"@table_name", name},
          {"@table_owner", name},
          {"@table_qualifier", sysname},
          {"@table_type", Characters(100)},
          pattern},
         Tables},
        {"sp_columns",
         {{"@table_name", name, false},
          {"@table_owner", name},
          {"@table_qualifier", sysname},
          {"@column_name", name},
          version},
         Columns},
        {"sp_stored_procedures",
         {{"@sp_name", name}, {"@sp_owner", name}, {"@sp_qualifier", sysname}, pattern},
         Procedures},
        {"sp_sproc_columns",
         {{"@procedure_name", name},
          {"@procedure_owner", name},
          {"@procedure_qualifier", sysname},
          {"@column_name", name},
          version,
          pattern},
         ProcedureColumns},
        {"sp_pkeys",
         {{"@table_name", sysname, false}, {"@table_owner", sysname}, {"@table_qualifier", sysname}},
         PrimaryKeys},
        {"sp_fkeys",
         {{"@pktable_name", sysname},
          {"@pktable_owner", sysname},
          {"@pktable_qualifier", sysname},
          {"@fktable_name", sysname},
          {"@fktable_owner", sysname},
          {"@fktable_qualifier", sysname}},
         ForeignKeys},
        {"sp_statistics",
         {{"@table_name", sysname, false},
          {"@table_owner", sysname},
          {"@table_qualifier", sysname},
          {"@index_name", sysname},
          {"@is_unique", letter},
          {"@accuracy", letter}},
         Statistics},
        {"sp_special_columns",
         {{"@table_name", sysname, false},
          {"@table_owner", sysname},
          {"@table_qualifier", sysname},
          {"@col_type", letter},
          {"@scope", letter},
          {"@nullable", letter},
          version},
         SpecialColumns},
        {"sp_table_privileges",
         {{"@table_name", name, false}, {"@table_owner", name}, {"@table_qualifier", sysname}, pattern},
         [](Connection &connection, Arguments arguments, Results &results) {
             return Privileges(connection, arguments, results, false);
         }},
        {"sp_column_privileges",
         {{"@table_name", sysname, false},
          {"@table_owner", sysname},
          {"@table_qualifier", sysname},
          {"@column_name", name}},
         [](Connection &connection, Arguments arguments, Results &results) {
             return Privileges(connection, arguments, results, true);
         }},
        {"sp_datatype_info", {{"@data_type", number}, version}, DataTypes},
        {"sp_databases", {}, Databases},
    };
}

} // namespace korvelsql
