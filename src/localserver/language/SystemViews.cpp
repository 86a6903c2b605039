#include "localserver/language/SystemViews.h"

#include "localserver/language/Lexer.h"

#include <unordered_map>

namespace korvelsql
{

namespace
{

const Type name128(TypeId::NVarChar, 128), integer(TypeId::Int), small(TypeId::SmallInt), tiny(TypeId::TinyInt),
    flag(TypeId::Bit), time(TypeId::DateTime), two(TypeId::Char, 2), text(TypeId::NVarChar, 4000),
    longText(TypeId::NVarChar, Type::max), binary85(TypeId::VarBinary, 85), big(TypeId::BigInt),
    upto(TypeId::VarChar, 60);

// K stands for PRIMARY KEY and UNIQUE in the old tables.
constexpr std::string_view oldType = "CASE type WHEN 'PK' THEN 'K ' WHEN 'UQ' THEN 'K ' WHEN 'IF' THEN 'IF' "
                                     "WHEN 'TF' THEN 'TF' WHEN 'FN' THEN 'FN' WHEN 'TR' THEN 'TR' ELSE type || ' ' "
                                     "END";

const std::string wideType = "CASE length(type) WHEN 1 THEN type || ' ' ELSE type END";
const std::string objectText =
    "SELECT name, id, " + wideType + ", 1, 0, 0, 0, 0, 0, parent, created, 0, 0, 0, " + std::string(oldType) +
    ", CASE WHEN type IN ('U') THEN 3 ELSE 2 END, flags, created, 0, 0, 0, 0, 0, 0, 0 FROM $\"sys$objects\"";
const std::string typeWords =
    "CASE type WHEN 'U' THEN 'USER_TABLE' WHEN 'V' THEN 'VIEW' WHEN 'P' THEN 'SQL_STORED_PROCEDURE' "
    "WHEN 'FN' THEN 'SQL_SCALAR_FUNCTION' WHEN 'IF' THEN 'SQL_INLINE_TABLE_VALUED_FUNCTION' "
    "WHEN 'TF' THEN 'SQL_TABLE_VALUED_FUNCTION' WHEN 'TR' THEN 'SQL_TRIGGER' "
    "WHEN 'PK' THEN 'PRIMARY_KEY_CONSTRAINT' WHEN 'UQ' THEN 'UNIQUE_CONSTRAINT' "
    "WHEN 'F' THEN 'FOREIGN_KEY_CONSTRAINT' WHEN 'C' THEN 'CHECK_CONSTRAINT' ELSE 'DEFAULT_CONSTRAINT' END";
const std::string newObject =
    "SELECT name, id, NULL, ifnull((SELECT id + 5 FROM $\"sys$schemas\" s WHERE s.name = owner), 1), parent, " +
    wideType + ", " + typeWords + ", created, changed, 0, 0, 0";
const std::vector<SystemView::Column> objectColumns = {
    {"name", name128},       {"object_id", integer},        {"principal_id", integer},
    {"schema_id", integer},  {"parent_object_id", integer}, {"type", two},
    {"type_desc", upto},     {"create_date", time},         {"modify_date", time},
    {"is_ms_shipped", flag}, {"is_published", flag},        {"is_schema_published", flag}};
const std::vector<SystemView::Column> columnColumns = {
    {"object_id", integer},      {"name", name128},     {"column_id", integer},        {"system_type_id", tiny},
    {"user_type_id", integer},   {"max_length", small}, {"precision", tiny},           {"scale", tiny},
    {"collation_name", name128}, {"is_nullable", flag}, {"is_ansi_padded", flag},      {"is_rowguidcol", flag},
    {"is_identity", flag},       {"is_computed", flag}, {"default_object_id", integer}};
std::vector<SystemView::Column> With(std::vector<SystemView::Column> columns,
                                     std::initializer_list<SystemView::Column> more)
{
    columns.insert(columns.end(), more);
    return columns;
}
const std::string objects = newObject + " FROM $\"sys$objects\"";
const std::string tables = newObject + " FROM $\"sys$objects\" WHERE type = 'U'";
const std::string views = newObject + " FROM $\"sys$objects\" WHERE type = 'V'";
const std::string procedures = newObject + " FROM $\"sys$objects\" WHERE type = 'P'";
const std::string triggers =
    "SELECT name, id, 1, 'OBJECT_OR_COLUMN', parent, 'TR', 'SQL_TRIGGER', created, changed, 0, flags & 1, 0, "
    "(flags & 64) <> 0 FROM $\"sys$objects\" WHERE type = 'TR'";
const std::string keys =
    newObject +
    ", (SELECT i.id FROM $\"sys$indexes\" i WHERE i.constraintId = o.id), 0 FROM $\"sys$objects\" o WHERE type IN ('PK', 'UQ')";
const std::string checks = newObject + ", flags & 1, 0, 0, 0, text FROM $\"sys$objects\" WHERE type = 'C'";
const std::string defaults =
    newObject +
    ", (SELECT c.id FROM $\"sys$columns\" c WHERE c.object = o.parent AND c.defaultId = o.id), text, 0 FROM $\"sys$objects\" o WHERE type = 'D'";
const std::string foreign =
    "SELECT o.name, o.id, NULL, 1, o.parent, 'F ', 'FOREIGN_KEY_CONSTRAINT', o.created, o.changed, 0, 0, 0, "
    "f.otherObject, 1, o.flags & 1, 0, 0, f.onDelete, CASE f.onDelete WHEN 1 THEN 'CASCADE' "
    "WHEN 2 THEN 'SET_NULL' WHEN 3 THEN 'SET_DEFAULT' ELSE 'NO_ACTION' "
    "END, f.onUpdate, CASE f.onUpdate WHEN 1 THEN 'CASCADE' WHEN 2 THEN 'SET_NULL' WHEN 3 THEN 'SET_DEFAULT' "
    "ELSE 'NO_ACTION' END FROM $\"sys$objects\" o JOIN $\"sys$foreignKeys\" f ON f.id = o.id";
const std::string columnFacts =
    "ifnull((SELECT t.id FROM $\"sys$types\" t WHERE t.name = c.userType), korvel_type(c.type, 'xtype')), korvel_type(c.type, 'length'), korvel_type(c.type, 'precision'), korvel_type(c.type, 'scale')";
const std::string columnValues =
    "SELECT c.object, c.name, c.id, korvel_type(c.type, 'xtype'), " + columnFacts +
    ", CASE WHEN korvel_type(c.type, 'characters') IS NULL THEN NULL ELSE 'SQL_Latin1_General_CP1_CI_AS' END, c.isNullable, c.isPadded, c.isRowGuid, c.isIdentity, c.computed IS NOT NULL, c.defaultId";
const std::string columns = columnValues + " FROM $\"sys$columns\" c WHERE c.id > 0 ORDER BY 1, 3";
const std::string identityColumns =
    columnValues + ", c.seed, c.increment, (SELECT last FROM $\"sys$identity\" i WHERE i.object = c.object) "
                   "FROM $\"sys$columns\" c WHERE c.isIdentity";
const std::string computedColumns =
    columnValues + ", c.computed, 0 FROM $\"sys$columns\" c WHERE c.computed IS NOT NULL";
const std::string parameters = "SELECT c.object, c.name, c.id, korvel_type(c.type, 'xtype'), " + columnFacts +
                               ", c.isOutput, c.hasDefault FROM $\"sys$parameters\" c";
const std::string oldColumns =
    "SELECT c.name, c.object, korvel_type(c.type, 'xtype'), 0, "
    "ifnull((SELECT t.id FROM $\"sys$types\" t WHERE t.name = c.userType), korvel_type(c.type, 'xtype')), "
    "korvel_type(c.type, 'length'), korvel_type(c.type, 'precision'), c.id, 0, 0, 0, c.defaultId, 0, 0, c.id, "
    "(c.isIdentity * 128) | (c.isNullable * 8), korvel_type(c.type, 'type'), "
    "ifnull((SELECT t.id FROM $\"sys$types\" t WHERE t.name = c.userType), korvel_type(c.type, 'usertype')), "
    "korvel_type(c.type, 'precision'), korvel_type(c.type, 'scale'), c.computed IS NOT NULL, 0, c.isNullable "
    "FROM $\"sys$columns\" c WHERE c.id > 0 "
    "UNION ALL SELECT c.name, c.object, korvel_type(c.type, 'xtype'), 0, "
    "ifnull((SELECT t.id FROM $\"sys$types\" t WHERE t.name = c.userType), korvel_type(c.type, 'xtype')), "
    "korvel_type(c.type, 'length'), korvel_type(c.type, 'precision'), c.id, 0, 0, 1, 0, 0, 0, c.id, "
    "c.isOutput * 64, korvel_type(c.type, 'type'), "
    "ifnull((SELECT t.id FROM $\"sys$types\" t WHERE t.name = c.userType), korvel_type(c.type, 'usertype')), "
    "korvel_type(c.type, 'precision'), korvel_type(c.type, 'scale'), 0, c.isOutput, 1 FROM $\"sys$parameters\" c "
    "ORDER BY 2, 8";
const std::string isColumns =
    "SELECT @, o.owner, o.name, c.name, c.id, c.defaultText, CASE c.isNullable WHEN 1 THEN 'YES' ELSE 'NO' "
    "END, korvel_type(c.type, 'name'), korvel_type(c.type, 'characters'), korvel_type(c.type, 'octets'), "
    "korvel_type(c.type, 'digits'), korvel_type(c.type, 'radix'), korvel_type(c.type, 'places'), "
    "korvel_type(c.type, 'seconds'), NULL, NULL, CASE WHEN korvel_type(c.type, 'characters') IS NULL THEN NULL "
    "ELSE 'iso_1' END, NULL, NULL, CASE WHEN korvel_type(c.type, 'characters') IS NULL THEN NULL "
    "ELSE 'SQL_Latin1_General_CP1_CI_AS' END, CASE WHEN c.userType <> '' THEN @ "
    "END, CASE WHEN c.userType <> '' THEN 'dbo' END, nullif(c.userType, '') FROM $\"sys$columns\" c "
    "JOIN $\"sys$objects\" o ON o.id = c.object WHERE c.id > 0 AND o.type IN ('U', 'V') ORDER BY 3, 5";
const std::string isParameters =
    "SELECT @, o.owner, o.name, c.id, CASE WHEN c.id = 0 THEN 'OUT' WHEN c.isOutput THEN 'INOUT' ELSE 'IN' "
    "END, CASE c.id WHEN 0 THEN 'YES' ELSE 'NO' "
    "END, 'NO', c.name, korvel_type(c.type, 'name'), korvel_type(c.type, 'characters'), "
    "korvel_type(c.type, 'octets'), korvel_type(c.type, 'digits'), korvel_type(c.type, 'radix'), "
    "korvel_type(c.type, 'places'), korvel_type(c.type, 'seconds'), CASE WHEN c.userType <> '' THEN @ "
    "END, CASE WHEN c.userType <> '' THEN 'dbo' END, nullif(c.userType, '') FROM $\"sys$parameters\" c "
    "JOIN $\"sys$objects\" o ON o.id = c.object";
const std::string constraintType =
    "CASE o.type WHEN 'PK' THEN 'PRIMARY KEY' WHEN 'UQ' THEN 'UNIQUE' WHEN 'F' THEN 'FOREIGN KEY' ELSE 'CHECK' END";
const std::string isConstraints =
    "SELECT @, o.owner, o.name, @, t.owner, t.name, " + constraintType +
    ", 'NO', 'NO' FROM $\"sys$objects\" o JOIN $\"sys$objects\" t ON t.id = o.parent WHERE o.type IN ('PK', 'UQ', 'F', 'C')";
const std::string isKeyColumns =
    "SELECT @, o.owner, o.name, @, t.owner, t.name, c.name, c.position FROM $\"sys$objects\" o "
    "JOIN $\"sys$objects\" t ON t.id = o.parent "
    "JOIN $\"sys$indexes\" i ON i.constraintId = o.id AND i.object = t.id "
    "JOIN $\"sys$indexColumns\" c ON c.object = i.object AND c.id = i.id "
    "UNION ALL SELECT @, o.owner, o.name, @, t.owner, t.name, c.name, c.position FROM $\"sys$objects\" o "
    "JOIN $\"sys$objects\" t ON t.id = o.parent JOIN $\"sys$foreignKeyColumns\" c ON c.id = o.id";

// "sysobjects" and its like.
std::vector<SystemView> OldTables()
{
    return {
        {"sysobjects",
         {{"name", name128},
          {"id", integer},
          {"xtype", two},
          {"uid", small},
          {"info", small},
          {"status", integer},
          {"base_schema_ver", integer},
          {"replinfo", integer},
          {"parent_status", integer},
          {"parent_obj", integer},
          {"crdate", time},
          {"ftcatid", small},
          {"schema_ver", integer},
          {"stats_schema_ver", integer},
          {"type", two},
          {"userstat", small},
          {"sysstat", small},
          {"refdate", time},
          {"version", integer},
          {"deltrig", integer},
          {"instrig", integer},
          {"updtrig", integer},
          {"seltrig", integer},
          {"category", integer},
          {"cache", small}},
         objectText},
        {"syscolumns",
         {{"name", name128},       {"id", integer},         {"xtype", tiny},        {"typestat", tiny},
          {"xusertype", small},    {"length", small},       {"xprec", tiny},        {"colid", small},
          {"xoffset", small},      {"bitpos", tiny},        {"number", small},      {"cdefault", integer},
          {"domain", integer},     {"reserved", tiny},      {"colorder", small},    {"status", tiny},
          {"type", tiny},          {"usertype", small},     {"prec", small},        {"scale", integer},
          {"iscomputed", integer}, {"isoutparam", integer}, {"isnullable", integer}},
         oldColumns},
        {"systypes",
         {{"name", name128},
          {"xtype", tiny},
          {"status", tiny},
          {"xusertype", small},
          {"length", small},
          {"xprec", tiny},
          {"xscale", tiny},
          {"tdefault", integer},
          {"domain", integer},
          {"uid", small},
          {"usertype", small},
          {"variable", flag},
          {"allownulls", flag},
          {"type", tiny},
          {"printfmt", name128},
          {"prec", small},
          {"scale", tiny}},
         "SELECT name, korvel_type(type, 'xtype'), 0, id, korvel_type(type, 'length'), "
         "korvel_type(type, 'precision'), korvel_type(type, 'scale'), 0, 0, 1, id, 0, isNullable, "
         "korvel_type(type, 'type'), NULL, korvel_type(type, 'precision'), korvel_type(type, 'scale') "
         "FROM $\"sys$types\" "
         "UNION ALL SELECT korvel_type(value, 'name'), korvel_type(value, 'xtype'), 0, korvel_type(value, 'xtype'), "
         "korvel_type(value, 'length'), korvel_type(value, 'precision'), korvel_type(value, 'scale'), 0, 0, 4, "
         "korvel_type(value, 'usertype'), 0, 1, korvel_type(value, 'type'), NULL, korvel_type(value, 'precision'), "
         "korvel_type(value, 'scale') FROM json_each(korvel_type(0, 'all'))"},
        {"sysindexes",
         {{"id", integer},
          {"status", integer},
          {"first", binary85},
          {"indid", small},
          {"root", binary85},
          {"minlen", small},
          {"keycnt", small},
          {"groupid", small},
          {"dpages", integer},
          {"reserved", integer},
          {"used", integer},
          {"rowcnt", big},
          {"rowmodctr", integer},
          {"name", name128},
          {"rows", integer}},
         "SELECT object, (isUnique * 2) | (isClustered * 16) | CASE kind WHEN 1 THEN 2048 WHEN 2 THEN 4096 ELSE 0 "
         "END, NULL, id, NULL, 0, "
         "(SELECT count(*) FROM $\"sys$indexColumns\" k WHERE k.object = i.object AND k.id = i.id), 1, 0, 0, 0, "
         "korvel_rowcount(@, object), 0, name, korvel_rowcount(@, object) FROM $\"sys$indexes\" i "
         "UNION ALL SELECT id, 0, NULL, 0, NULL, 0, 0, 1, 0, 0, 0, korvel_rowcount(@, id), 0, name, "
         "korvel_rowcount(@, id) FROM $\"sys$objects\" o "
         "WHERE type = 'U' AND NOT EXISTS (SELECT 1 FROM $\"sys$indexes\" i WHERE i.object = o.id AND i.id = 1)"},
        {"sysindexkeys",
         {{"id", integer}, {"indid", small}, {"colid", small}, {"keyno", small}},
         "SELECT k.object, k.id, c.id, k.position FROM $\"sys$indexColumns\" k "
         "JOIN $\"sys$columns\" c ON c.object = k.object AND c.name = k.name AND c.id > 0"},
        {"syscomments",
         {{"id", integer},
          {"number", small},
          {"colid", small},
          {"status", small},
          {"ctext", Type(TypeId::VarBinary, 8000)},
          {"texttype", small},
          {"language", small},
          {"encrypted", flag},
          {"compressed", flag},
          {"text", text}},
         "SELECT o.id, 1, part.value, 0, NULL, 2, 0, 0, 0, substr(o.text, (part.value - 1) * 4000 + 1, 4000) "
         "FROM $\"sys$objects\" o "
         "JOIN json_each('[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19,20]') part "
         "ON length(o.text) > (part.value - 1) * 4000"},
        {"sysforeignkeys",
         {{"constid", integer},
          {"fkeyid", integer},
          {"rkeyid", integer},
          {"fkey", small},
          {"rkey", small},
          {"keyno", small}},
         "SELECT f.id, f.object, f.otherObject, c.id, r.id, k.position FROM $\"sys$foreignKeys\" f "
         "JOIN $\"sys$foreignKeyColumns\" k ON k.id = f.id "
         "JOIN $\"sys$columns\" c ON c.object = f.object AND c.name = k.name AND c.id > 0 "
         "JOIN $\"sys$columns\" r ON r.object = f.otherObject AND r.name = k.otherName AND r.id > 0"},
        {"sysreferences",
         {{"constid", integer}, {"fkeyid", integer}, {"rkeyid", integer}, {"rkeyindid", small}, {"keycnt", small}},
         "SELECT id, object, otherObject, 1, (SELECT count(*) FROM $\"sys$foreignKeyColumns\" k WHERE k.id = f.id) "
         "FROM $\"sys$foreignKeys\" f"},
        {"sysconstraints",
         {{"constid", integer},
          {"id", integer},
          {"colid", small},
          {"spare1", tiny},
          {"status", integer},
          {"actions", integer},
          {"error", integer}},
         "SELECT o.id, o.parent, "
         "ifnull((SELECT c.id FROM $\"sys$columns\" c WHERE c.defaultId = o.id AND c.object = o.parent), 0), 0, "
         "CASE type WHEN 'PK' THEN 1 WHEN 'UQ' THEN 2 WHEN 'F' THEN 3 WHEN 'C' THEN 4 ELSE 5 END, 4096, 0 "
         "FROM $\"sys$objects\" o WHERE type IN ('PK', 'UQ', 'F', 'C', 'D')"}};
}

// "sys.objects" and its like.
std::vector<SystemView> CatalogViews()
{
    return {
        {"sys.objects", objectColumns, objects},
        {"sys.all_objects", objectColumns, objects},
        {"sys.tables", objectColumns, tables},
        {"sys.views", objectColumns, views},
        {"sys.procedures", objectColumns, procedures},
        {"sys.triggers",
         {{"name", name128},
          {"object_id", integer},
          {"parent_class", tiny},
          {"parent_class_desc", upto},
          {"parent_id", integer},
          {"type", two},
          {"type_desc", upto},
          {"create_date", time},
          {"modify_date", time},
          {"is_ms_shipped", flag},
          {"is_disabled", flag},
          {"is_not_for_replication", flag},
          {"is_instead_of_trigger", flag}},
         triggers},
        {"sys.key_constraints", With(objectColumns, {{"unique_index_id", integer}, {"is_system_named", flag}}), keys},
        {"sys.check_constraints",
         With(objectColumns, {{"is_disabled", flag},
                              {"is_not_for_replication", flag},
                              {"is_not_trusted", flag},
                              {"parent_column_id", integer},
                              {"definition", longText}}),
         checks},
        {"sys.default_constraints",
         With(objectColumns, {{"parent_column_id", integer}, {"definition", longText}, {"is_system_named", flag}}),
         defaults},
        {"sys.foreign_keys",
         With(objectColumns, {{"referenced_object_id", integer},
                              {"key_index_id", integer},
                              {"is_disabled", flag},
                              {"is_not_for_replication", flag},
                              {"is_not_trusted", flag},
                              {"delete_referential_action", tiny},
                              {"delete_referential_action_desc", upto},
                              {"update_referential_action", tiny},
                              {"update_referential_action_desc", upto}}),
         foreign},
        {"sys.foreign_key_columns",
         {{"constraint_object_id", integer},
          {"constraint_column_id", integer},
          {"parent_object_id", integer},
          {"parent_column_id", integer},
          {"referenced_object_id", integer},
          {"referenced_column_id", integer}},
         "SELECT f.id, k.position, f.object, c.id, f.otherObject, r.id FROM $\"sys$foreignKeys\" f "
         "JOIN $\"sys$foreignKeyColumns\" k ON k.id = f.id "
         "JOIN $\"sys$columns\" c ON c.object = f.object AND c.name = k.name AND c.id > 0 "
         "JOIN $\"sys$columns\" r ON r.object = f.otherObject AND r.name = k.otherName AND r.id > 0"},
        {"sys.columns", columnColumns, columns},
        {"sys.identity_columns",
         With(columnColumns, {{"seed_value", big}, {"increment_value", big}, {"last_value", big}}), identityColumns},
        {"sys.computed_columns", With(columnColumns, {{"definition", longText}, {"is_persisted", flag}}),
         computedColumns},
        {"sys.extended_properties",
         {{"class", tiny},
          {"class_desc", upto},
          {"major_id", integer},
          {"minor_id", integer},
          {"name", name128},
          {"value", longText}},
         "SELECT 0, '', 0, 0, '', '' WHERE 0"}, // nobody can add any
        {"sys.parameters",
         {{"object_id", integer},
          {"name", name128},
          {"parameter_id", integer},
          {"system_type_id", tiny},
          {"user_type_id", integer},
          {"max_length", small},
          {"precision", tiny},
          {"scale", tiny},
          {"is_output", flag},
          {"has_default_value", flag}},
         parameters},
        {"sys.types",
         {{"name", name128},
          {"system_type_id", tiny},
          {"user_type_id", integer},
          {"schema_id", integer},
          {"max_length", small},
          {"precision", tiny},
          {"scale", tiny},
          {"is_nullable", flag},
          {"is_user_defined", flag}},
         "SELECT name, korvel_type(type, 'xtype'), id, 1, korvel_type(type, 'length'), "
         "korvel_type(type, 'precision'), korvel_type(type, 'scale'), isNullable, 1 FROM $\"sys$types\" "
         "UNION ALL SELECT korvel_type(value, 'name'), korvel_type(value, 'xtype'), korvel_type(value, 'xtype'), 4, "
         "korvel_type(value, 'length'), korvel_type(value, 'precision'), korvel_type(value, 'scale'), 1, 0 "
         "FROM json_each(korvel_type(0, 'all'))"},
        {"sys.indexes",
         {{"object_id", integer},
          {"name", name128},
          {"index_id", integer},
          {"type", tiny},
          {"type_desc", upto},
          {"is_unique", flag},
          {"data_space_id", integer},
          {"is_primary_key", flag},
          {"is_unique_constraint", flag},
          {"is_disabled", flag},
          {"has_filter", flag},
          {"filter_definition", longText}},
         "SELECT object, name, id, CASE isClustered WHEN 1 THEN 1 ELSE 2 "
         "END, CASE isClustered WHEN 1 THEN 'CLUSTERED' ELSE 'NONCLUSTERED' "
         "END, isUnique, 1, kind = 1, kind = 2, 0, filter > '', NULLIF(filter, '') FROM $\"sys$indexes\" "
         "UNION ALL SELECT id, NULL, 0, 0, 'HEAP', 0, 1, 0, 0, 0, 0, NULL FROM $\"sys$objects\" o "
         "WHERE type = 'U' AND NOT EXISTS (SELECT 1 FROM $\"sys$indexes\" i WHERE i.object = o.id AND i.id = 1)"},
        {"sys.index_columns",
         {{"object_id", integer},
          {"index_id", integer},
          {"index_column_id", integer},
          {"column_id", integer},
          {"key_ordinal", tiny},
          {"is_descending_key", flag},
          {"is_included_column", flag}},
         "SELECT k.object, k.id, k.position, c.id, k.position, k.isDescending, 0 FROM $\"sys$indexColumns\" k "
         "JOIN $\"sys$columns\" c ON c.object = k.object AND c.name = k.name AND c.id > 0"},
        {"sys.schemas",
         {{"name", name128}, {"schema_id", integer}, {"principal_id", integer}},
         "SELECT 'dbo', 1, 1 UNION ALL SELECT 'INFORMATION_SCHEMA', 3, 3 UNION ALL SELECT 'sys', 4, 4 "
         "UNION ALL SELECT name, id + 5, 1 FROM $\"sys$schemas\""},
        {"sys.sql_modules",
         {{"object_id", integer},
          {"definition", longText},
          {"uses_ansi_nulls", flag},
          {"uses_quoted_identifier", flag}},
         "SELECT id, text, (flags & 2) <> 0, (flags & 4) <> 0 FROM $\"sys$objects\" "
         "WHERE type IN ('P', 'V', 'FN', 'IF', 'TF', 'TR')"},
        {"sys.fulltext_indexes",
         {{"object_id", integer}, {"unique_index_id", integer}, {"is_enabled", flag}, {"stoplist_id", integer}},
         "SELECT object, 1, 1, CASE WHEN max(position) < 2000 THEN 0 END FROM $\"sys$fullText\" WHERE object > 0 "
         "GROUP BY object"},
        {"sys.fulltext_catalogs",
         {{"fulltext_catalog_id", integer}, {"name", name128}, {"is_default", flag}},
         "SELECT position, name, position = 1 FROM $\"sys$fullText\" WHERE object = 0"}};
}

// The standard's own.
std::vector<SystemView> InformationSchema()
{
    return {
        {"information_schema.tables",
         {{"TABLE_CATALOG", name128},
          {"TABLE_SCHEMA", name128},
          {"TABLE_NAME", name128},
          {"TABLE_TYPE", Type(TypeId::VarChar, 10)}},
         "SELECT @, owner, name, CASE type WHEN 'U' THEN 'BASE TABLE' ELSE 'VIEW' END FROM $\"sys$objects\" "
         "WHERE type IN ('U', 'V')"},
        {"information_schema.columns",
         {{"TABLE_CATALOG", name128},
          {"TABLE_SCHEMA", name128},
          {"TABLE_NAME", name128},
          {"COLUMN_NAME", name128},
          {"ORDINAL_POSITION", integer},
          {"COLUMN_DEFAULT", text},
          {"IS_NULLABLE", Type(TypeId::VarChar, 3)},
          {"DATA_TYPE", name128},
          {"CHARACTER_MAXIMUM_LENGTH", integer},
          {"CHARACTER_OCTET_LENGTH", integer},
          {"NUMERIC_PRECISION", tiny},
          {"NUMERIC_PRECISION_RADIX", small},
          {"NUMERIC_SCALE", integer},
          {"DATETIME_PRECISION", small},
          {"CHARACTER_SET_CATALOG", name128},
          {"CHARACTER_SET_SCHEMA", name128},
          {"CHARACTER_SET_NAME", name128},
          {"COLLATION_CATALOG", name128},
          {"COLLATION_SCHEMA", name128},
          {"COLLATION_NAME", name128},
          {"DOMAIN_CATALOG", name128},
          {"DOMAIN_SCHEMA", name128},
          {"DOMAIN_NAME", name128}},
         isColumns},
        {"information_schema.parameters",
         {{"SPECIFIC_CATALOG", name128},
          {"SPECIFIC_SCHEMA", name128},
          {"SPECIFIC_NAME", name128},
          {"ORDINAL_POSITION", integer},
          {"PARAMETER_MODE", Type(TypeId::NVarChar, 10)},
          {"IS_RESULT", Type(TypeId::NVarChar, 10)},
          {"AS_LOCATOR", Type(TypeId::NVarChar, 10)},
          {"PARAMETER_NAME", name128},
          {"DATA_TYPE", name128},
          {"CHARACTER_MAXIMUM_LENGTH", integer},
          {"CHARACTER_OCTET_LENGTH", integer},
          {"NUMERIC_PRECISION", tiny},
          {"NUMERIC_PRECISION_RADIX", small},
          {"NUMERIC_SCALE", integer},
          {"DATETIME_PRECISION", small},
          {"USER_DEFINED_TYPE_CATALOG", name128},
          {"USER_DEFINED_TYPE_SCHEMA", name128},
          {"USER_DEFINED_TYPE_NAME", name128}},
         isParameters},
        {"information_schema.routines",
         {{"SPECIFIC_CATALOG", name128},
          {"SPECIFIC_SCHEMA", name128},
          {"SPECIFIC_NAME", name128},
          {"ROUTINE_CATALOG", name128},
          {"ROUTINE_SCHEMA", name128},
          {"ROUTINE_NAME", name128},
          {"ROUTINE_TYPE", Type(TypeId::NVarChar, 20)},
          {"ROUTINE_DEFINITION", text},
          {"CREATED", time},
          {"LAST_ALTERED", time}},
         "SELECT @, owner, name, @, owner, name, CASE type WHEN 'P' THEN 'PROCEDURE' ELSE 'FUNCTION' "
         "END, substr(text, 1, 4000), created, changed FROM $\"sys$objects\" WHERE type IN ('P', 'FN', 'IF', 'TF')"},
        {"information_schema.views",
         {{"TABLE_CATALOG", name128},
          {"TABLE_SCHEMA", name128},
          {"TABLE_NAME", name128},
          {"VIEW_DEFINITION", text},
          {"CHECK_OPTION", Type(TypeId::VarChar, 7)},
          {"IS_UPDATABLE", Type(TypeId::VarChar, 2)}},
         "SELECT @, owner, name, substr(text, 1, 4000), 'NONE', 'NO' FROM $\"sys$objects\" WHERE type = 'V'"},
        {"information_schema.table_constraints",
         {{"CONSTRAINT_CATALOG", name128},
          {"CONSTRAINT_SCHEMA", name128},
          {"CONSTRAINT_NAME", name128},
          {"TABLE_CATALOG", name128},
          {"TABLE_SCHEMA", name128},
          {"TABLE_NAME", name128},
          {"CONSTRAINT_TYPE", Type(TypeId::VarChar, 11)},
          {"IS_DEFERRABLE", Type(TypeId::VarChar, 2)},
          {"INITIALLY_DEFERRED", Type(TypeId::VarChar, 2)}},
         isConstraints},
        {"information_schema.key_column_usage",
         {{"CONSTRAINT_CATALOG", name128},
          {"CONSTRAINT_SCHEMA", name128},
          {"CONSTRAINT_NAME", name128},
          {"TABLE_CATALOG", name128},
          {"TABLE_SCHEMA", name128},
          {"TABLE_NAME", name128},
          {"COLUMN_NAME", name128},
          {"ORDINAL_POSITION", integer}},
         isKeyColumns},
        {"information_schema.referential_constraints",
         {{"CONSTRAINT_CATALOG", name128},
          {"CONSTRAINT_SCHEMA", name128},
          {"CONSTRAINT_NAME", name128},
          {"UNIQUE_CONSTRAINT_CATALOG", name128},
          {"UNIQUE_CONSTRAINT_SCHEMA", name128},
          {"UNIQUE_CONSTRAINT_NAME", name128},
          {"MATCH_OPTION", Type(TypeId::VarChar, 7)},
          {"UPDATE_RULE", Type(TypeId::VarChar, 11)},
          {"DELETE_RULE", Type(TypeId::VarChar, 11)}},
         "SELECT @, o.owner, o.name, @, 'dbo', "
         "(SELECT i.name FROM $\"sys$indexes\" i WHERE i.object = f.otherObject AND i.kind > 0 "
         "ORDER BY i.kind LIMIT 1), 'SIMPLE', CASE f.onUpdate WHEN 1 THEN 'CASCADE' WHEN 2 THEN 'SET NULL' "
         "WHEN 3 THEN 'SET DEFAULT' ELSE 'NO ACTION' "
         "END, CASE f.onDelete WHEN 1 THEN 'CASCADE' WHEN 2 THEN 'SET NULL' WHEN 3 THEN 'SET DEFAULT' "
         "ELSE 'NO ACTION' END FROM $\"sys$foreignKeys\" f JOIN $\"sys$objects\" o ON o.id = f.id"},
        {"information_schema.check_constraints",
         {{"CONSTRAINT_CATALOG", name128},
          {"CONSTRAINT_SCHEMA", name128},
          {"CONSTRAINT_NAME", name128},
          {"CHECK_CLAUSE", text}},
         "SELECT @, owner, name, text FROM $\"sys$objects\" WHERE type = 'C'"},
        {"information_schema.schemata",
         {{"CATALOG_NAME", name128}, {"SCHEMA_NAME", name128}, {"SCHEMA_OWNER", name128}},
         "SELECT @, 'dbo', 'dbo' UNION ALL SELECT @, name, 'dbo' FROM $\"sys$schemas\""}};
}

const std::vector<SystemView> &Views()
{
    static const std::vector<SystemView> list = [] {
        std::vector<SystemView> all = OldTables();
        for (const auto &views : {CatalogViews(), InformationSchema()})
            all.insert(all.end(), views.begin(), views.end());
        return all;
    }();
    return list;
}

} // namespace

const SystemView *FindSystemView(std::string_view name)
{
    static const auto byName = [] {
        std::unordered_map<std::string_view, const SystemView *> views;
        for (const SystemView &view : Views())
            views.emplace(view.name, &view);
        return views;
    }();
    auto found = byName.find(name);
    if (found == byName.end() && name.starts_with("sys."))
        found = byName.find(name.substr(4));
    return found == byName.end() ? nullptr : found->second;
}

std::string OutputColumnName(int position)
{
    return "c" + std::to_string(position + 1);
}

std::string SystemViewText(const SystemView &view, std::string_view database, std::string_view schema)
{
    std::string names, text;
    for (std::size_t i = 0; i < view.columns.size(); ++i)
        names += (i ? ", " : "") + OutputColumnName(static_cast<int>(i));
    for (std::size_t i = 0; i < view.text.size(); ++i) {
        if (view.text[i] == '$' && view.text[i + 1] == '"')
            text += schema;
        else if (view.text[i] == '@')
            text += Value::Text(std::string(database)).Literal();
        else
            text += view.text[i];
    }
    return "WITH v(" + names + ") AS (" + text + ") SELECT * FROM v";
}

} // namespace korvelsql
