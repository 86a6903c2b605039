#include "localserver/driver/Info.h"

#include "localserver/Version.h"

#include <algorithm>
#include <array>

namespace korvelsql
{
namespace
{
// The word lists and limits are SQL Server's.
const char *const keywords =
    "BACKUP,BREAK,BROWSE,BULK,CHECKPOINT,CLUSTERED,COMPUTE,CONTAINS,CONTAINSTABLE,DATABASE,DBCC,DENY,DISK,DISTRIBUTED,DUMP,ERRLVL,EXIT,FILE,FILLFACTOR,FREETEXT,FREETEXTTABLE,FUNCTION,HOLDLOCK,IDENTITY_INSERT,IDENTITYCOL,IF,KILL,LINENO,LOAD,NOCHECK,NONCLUSTERED,OFF,OFFSETS,OPENDATASOURCE,OPENQUERY,OPENROWSET,OPENXML,OVER,PERCENT,PLAN,PRINT,PROC,RAISERROR,READTEXT,RECONFIGURE,REPLICATION,RESTORE,RETURN,ROWCOUNT,ROWGUIDCOL,RULE,SAVE,SETUSER,SHUTDOWN,STATISTICS,TEXTSIZE,TOP,TRAN,TRIGGER,TRUNCATE,TSEQUAL,UPDATETEXT,USE,WAITFOR,WHILE,WRITETEXT";

} // namespace

InfoValue InfoOf(Link &link, SQLUSMALLINT code)
{
    const auto text = [](std::string_view value) { return InfoValue(std::string(value)); };
    const auto small = [](SQLUSMALLINT value) { return InfoValue(value); };
    const auto wide = [](SQLUINTEGER value) { return InfoValue(value); };
    Connection *connection = link.connection.get();

    switch (code) {
    // Who is there.
    case SQL_DRIVER_NAME:
        return text("libkorvelsql.so");
    case SQL_DRIVER_VER:
        return text(productVersion);
    case SQL_DRIVER_ODBC_VER:
        return text("03.80");
    case SQL_ODBC_VER: // the driver manager's to tell
        return text("03.80.0000");
    case SQL_DBMS_NAME:
        return text("Microsoft SQL Server");
    case SQL_DBMS_VER:
        return text(productVersion);
    case SQL_SERVER_NAME:
        return text(connection ? connection->GetServer().Name() : "");
    case SQL_DATABASE_NAME:
        return text(connection ? connection->Database() : "");
    case SQL_DATA_SOURCE_NAME:
        return text(link.dataSource);
    case SQL_USER_NAME:
        return text(connection ? connection->GetUser(connection->Database()).name : "");

    // How names are written.
    case SQL_IDENTIFIER_QUOTE_CHAR:
        return text("\"");
    case SQL_CATALOG_NAME_SEPARATOR:
        return text(".");
    case SQL_CATALOG_TERM:
        return text("database");
    case SQL_SCHEMA_TERM:
        return text("owner");
    case SQL_TABLE_TERM:
        return text("table");
    case SQL_PROCEDURE_TERM:
        return text("stored procedure");
    case SQL_SEARCH_PATTERN_ESCAPE:
        return text("\\");
    case SQL_SPECIAL_CHARACTERS:
        return text("#$@_");
    case SQL_KEYWORDS:
        return text(keywords);
    case SQL_COLLATION_SEQ:
        return text("");
    case SQL_IDENTIFIER_CASE:
    case SQL_QUOTED_IDENTIFIER_CASE:
        return small(SQL_IC_MIXED);
    case SQL_CATALOG_LOCATION:
        return small(SQL_CL_START);
    case SQL_CATALOG_USAGE:
        return wide(SQL_CU_DML_STATEMENTS | SQL_CU_PROCEDURE_INVOCATION | SQL_CU_TABLE_DEFINITION);
    case SQL_SCHEMA_USAGE:
        return wide(SQL_SU_DML_STATEMENTS | SQL_SU_PROCEDURE_INVOCATION | SQL_SU_TABLE_DEFINITION |
                    SQL_SU_INDEX_DEFINITION | SQL_SU_PRIVILEGE_DEFINITION);

    // Yes and no.
    case SQL_ACCESSIBLE_PROCEDURES:
    case SQL_ACCESSIBLE_TABLES:
    case SQL_CATALOG_NAME:
    case SQL_COLUMN_ALIAS:
    case SQL_DESCRIBE_PARAMETER:
    case SQL_EXPRESSIONS_IN_ORDERBY:
    case SQL_INTEGRITY:
    case SQL_LIKE_ESCAPE_CLAUSE:
    case SQL_MULT_RESULT_SETS:
    case SQL_MULTIPLE_ACTIVE_TXN:
    case SQL_OUTER_JOINS:
    case SQL_PROCEDURES:
        return text("Y");
    case SQL_DATA_SOURCE_READ_ONLY:
    case SQL_MAX_ROW_SIZE_INCLUDES_LONG:
    case SQL_NEED_LONG_DATA_LEN:
    case SQL_ORDER_BY_COLUMNS_IN_SELECT:
    case SQL_ROW_UPDATES:
        return text("N");

    // Limits.
    case SQL_MAX_IDENTIFIER_LEN:
    case SQL_MAX_CATALOG_NAME_LEN:
    case SQL_MAX_COLUMN_NAME_LEN:
    case SQL_MAX_SCHEMA_NAME_LEN:
    case SQL_MAX_TABLE_NAME_LEN:
    case SQL_MAX_CURSOR_NAME_LEN:
    case SQL_MAX_USER_NAME_LEN:
        return small(128);
    case SQL_MAX_PROCEDURE_NAME_LEN:
        return small(134);
    case SQL_MAX_COLUMNS_IN_TABLE:
        return small(1024);
    case SQL_MAX_COLUMNS_IN_INDEX:
    case SQL_MAX_COLUMNS_IN_GROUP_BY:
    case SQL_MAX_COLUMNS_IN_ORDER_BY:
    case SQL_MAX_COLUMNS_IN_SELECT:
    case SQL_MAX_TABLES_IN_SELECT:
    case SQL_MAX_DRIVER_CONNECTIONS:
    case SQL_ACTIVE_ENVIRONMENTS:
        return small(0); // no fixed limit
    case SQL_MAX_CONCURRENT_ACTIVITIES:
        return small(1); // who wants to read two results at once takes another connection
    case SQL_MAX_INDEX_SIZE:
    case SQL_MAX_ROW_SIZE:
    case SQL_MAX_STATEMENT_LEN:
    case SQL_MAX_BINARY_LITERAL_LEN:
    case SQL_MAX_CHAR_LITERAL_LEN:
    case SQL_MAX_ASYNC_CONCURRENT_STATEMENTS:
        return wide(0);

    // Transactions.
    case SQL_TXN_CAPABLE:
        return small(SQL_TC_ALL);
    case SQL_DEFAULT_TXN_ISOLATION:
        return wide(SQL_TXN_READ_COMMITTED);
    case SQL_TXN_ISOLATION_OPTION:
        return wide(SQL_TXN_READ_UNCOMMITTED | SQL_TXN_READ_COMMITTED | SQL_TXN_REPEATABLE_READ | SQL_TXN_SERIALIZABLE);
    case SQL_CURSOR_COMMIT_BEHAVIOR:
    case SQL_CURSOR_ROLLBACK_BEHAVIOR:
        return small(SQL_CB_PRESERVE); // a result is in the driver's hands

    // Cursors.
    case SQL_CURSOR_SENSITIVITY:
        return wide(SQL_INSENSITIVE);
    case SQL_SCROLL_OPTIONS:
        return wide(SQL_SO_FORWARD_ONLY | SQL_SO_STATIC);
    case SQL_STATIC_CURSOR_ATTRIBUTES1:
        return wide(SQL_CA1_NEXT | SQL_CA1_ABSOLUTE | SQL_CA1_RELATIVE | SQL_CA1_POS_POSITION);
    case SQL_STATIC_CURSOR_ATTRIBUTES2:
        return wide(SQL_CA2_READ_ONLY_CONCURRENCY | SQL_CA2_MAX_ROWS_SELECT | SQL_CA2_CRC_EXACT);
    case SQL_FORWARD_ONLY_CURSOR_ATTRIBUTES1:
        return wide(SQL_CA1_NEXT);
    case SQL_FORWARD_ONLY_CURSOR_ATTRIBUTES2:
        return wide(SQL_CA2_READ_ONLY_CONCURRENCY | SQL_CA2_MAX_ROWS_SELECT);
    case SQL_KEYSET_CURSOR_ATTRIBUTES1:
    case SQL_KEYSET_CURSOR_ATTRIBUTES2:
    case SQL_DYNAMIC_CURSOR_ATTRIBUTES1:
    case SQL_DYNAMIC_CURSOR_ATTRIBUTES2:
    case SQL_BOOKMARK_PERSISTENCE:
    case SQL_LOCK_TYPES:
    case SQL_POSITIONED_STATEMENTS:
    case SQL_STATIC_SENSITIVITY:
        return wide(0);
    case SQL_POS_OPERATIONS:
        return wide(SQL_POS_POSITION);
    case SQL_FETCH_DIRECTION:
        return wide(SQL_FD_FETCH_NEXT | SQL_FD_FETCH_FIRST | SQL_FD_FETCH_LAST | SQL_FD_FETCH_PRIOR |
                    SQL_FD_FETCH_ABSOLUTE | SQL_FD_FETCH_RELATIVE);
    case SQL_SCROLL_CONCURRENCY:
        return wide(SQL_SCCO_READ_ONLY);
    case SQL_GETDATA_EXTENSIONS:
        return wide(SQL_GD_ANY_COLUMN | SQL_GD_ANY_ORDER | SQL_GD_BLOCK | SQL_GD_BOUND);
    case SQL_ASYNC_MODE:
        return wide(SQL_AM_STATEMENT);
    case SQL_BATCH_SUPPORT:
        return wide(SQL_BS_SELECT_EXPLICIT | SQL_BS_ROW_COUNT_EXPLICIT | SQL_BS_SELECT_PROC | SQL_BS_ROW_COUNT_PROC);
    case SQL_BATCH_ROW_COUNT:
        return wide(SQL_BRC_EXPLICIT | SQL_BRC_PROCEDURES);
    case SQL_PARAM_ARRAY_ROW_COUNTS:
        return wide(SQL_PARC_NO_BATCH);
    case SQL_PARAM_ARRAY_SELECTS:
        return wide(SQL_PAS_BATCH);

    // The language.
    case SQL_ODBC_API_CONFORMANCE:
        return small(SQL_OAC_LEVEL2);
    case SQL_ODBC_SQL_CONFORMANCE:
        return small(SQL_OSC_CORE);
    case SQL_ODBC_SAG_CLI_CONFORMANCE:
        return small(SQL_OSCC_COMPLIANT);
    case SQL_ODBC_INTERFACE_CONFORMANCE:
        return wide(SQL_OIC_CORE);
    case SQL_SQL_CONFORMANCE:
        return wide(SQL_SC_SQL92_ENTRY);
    case SQL_STANDARD_CLI_CONFORMANCE:
        return wide(SQL_SCC_XOPEN_CLI_VERSION1 | SQL_SCC_ISO92_CLI);
    case SQL_FILE_USAGE:
        return small(SQL_FILE_NOT_SUPPORTED);
    case SQL_CONCAT_NULL_BEHAVIOR:
        return small(SQL_CB_NULL);
    case SQL_CORRELATION_NAME:
        return small(SQL_CN_ANY);
    case SQL_GROUP_BY:
        return small(SQL_GB_GROUP_BY_CONTAINS_SELECT);
    case SQL_NON_NULLABLE_COLUMNS:
        return small(SQL_NNC_NON_NULL);
    case SQL_NULL_COLLATION:
        return small(SQL_NC_LOW);
    case SQL_OJ_CAPABILITIES:
        return wide(SQL_OJ_LEFT | SQL_OJ_RIGHT | SQL_OJ_FULL | SQL_OJ_NESTED | SQL_OJ_NOT_ORDERED | SQL_OJ_INNER |
                    SQL_OJ_ALL_COMPARISON_OPS);
    case SQL_SUBQUERIES:
        return wide(SQL_SQ_CORRELATED_SUBQUERIES | SQL_SQ_COMPARISON | SQL_SQ_EXISTS | SQL_SQ_IN | SQL_SQ_QUANTIFIED);
    case SQL_UNION:
        return wide(SQL_U_UNION | SQL_U_UNION_ALL);
    case SQL_ALTER_TABLE:
        return wide(SQL_AT_ADD_COLUMN | SQL_AT_DROP_COLUMN | SQL_AT_ADD_CONSTRAINT);
    case SQL_AGGREGATE_FUNCTIONS:
        return wide(SQL_AF_ALL | SQL_AF_AVG | SQL_AF_COUNT | SQL_AF_DISTINCT | SQL_AF_MAX | SQL_AF_MIN | SQL_AF_SUM);
    case SQL_SQL92_PREDICATES:
        return wide(SQL_SP_EXISTS | SQL_SP_ISNOTNULL | SQL_SP_ISNULL | SQL_SP_LIKE | SQL_SP_IN | SQL_SP_BETWEEN |
                    SQL_SP_COMPARISON | SQL_SP_QUANTIFIED_COMPARISON);
    case SQL_SQL92_RELATIONAL_JOIN_OPERATORS:
        return wide(SQL_SRJO_CROSS_JOIN | SQL_SRJO_FULL_OUTER_JOIN | SQL_SRJO_INNER_JOIN | SQL_SRJO_LEFT_OUTER_JOIN |
                    SQL_SRJO_RIGHT_OUTER_JOIN | SQL_SRJO_UNION_JOIN);
    case SQL_SQL92_VALUE_EXPRESSIONS:
        return wide(SQL_SVE_CASE | SQL_SVE_CAST | SQL_SVE_COALESCE | SQL_SVE_NULLIF);
    case SQL_NUMERIC_FUNCTIONS:
        return wide(SQL_FN_NUM_ABS | SQL_FN_NUM_ACOS | SQL_FN_NUM_ASIN | SQL_FN_NUM_ATAN | SQL_FN_NUM_CEILING |
                    SQL_FN_NUM_COS | SQL_FN_NUM_COT | SQL_FN_NUM_DEGREES | SQL_FN_NUM_EXP | SQL_FN_NUM_FLOOR |
                    SQL_FN_NUM_LOG | SQL_FN_NUM_LOG10 | SQL_FN_NUM_PI | SQL_FN_NUM_POWER | SQL_FN_NUM_RADIANS |
                    SQL_FN_NUM_RAND | SQL_FN_NUM_ROUND | SQL_FN_NUM_SIGN | SQL_FN_NUM_SIN | SQL_FN_NUM_SQRT |
                    SQL_FN_NUM_TAN | SQL_FN_NUM_TRUNCATE);
    case SQL_STRING_FUNCTIONS:
        return wide(SQL_FN_STR_ASCII | SQL_FN_STR_CHAR | SQL_FN_STR_DIFFERENCE | SQL_FN_STR_LCASE | SQL_FN_STR_LEFT |
                    SQL_FN_STR_LENGTH | SQL_FN_STR_LOCATE_2 | SQL_FN_STR_LTRIM | SQL_FN_STR_REPLACE | SQL_FN_STR_RIGHT |
                    SQL_FN_STR_RTRIM | SQL_FN_STR_SOUNDEX | SQL_FN_STR_SPACE | SQL_FN_STR_SUBSTRING | SQL_FN_STR_UCASE);
    case SQL_SYSTEM_FUNCTIONS:
        return wide(SQL_FN_SYS_DBNAME | SQL_FN_SYS_IFNULL | SQL_FN_SYS_USERNAME);
    case SQL_TIMEDATE_FUNCTIONS:
        return wide(SQL_FN_TD_NOW | SQL_FN_TD_CURDATE | SQL_FN_TD_CURTIME | SQL_FN_TD_DAYNAME | SQL_FN_TD_DAYOFMONTH |
                    SQL_FN_TD_DAYOFWEEK | SQL_FN_TD_DAYOFYEAR | SQL_FN_TD_HOUR | SQL_FN_TD_MINUTE | SQL_FN_TD_MONTH |
                    SQL_FN_TD_MONTHNAME | SQL_FN_TD_QUARTER | SQL_FN_TD_SECOND | SQL_FN_TD_WEEK | SQL_FN_TD_YEAR);
    case SQL_DATETIME_LITERALS:
    case SQL_TIMEDATE_ADD_INTERVALS:
    case SQL_TIMEDATE_DIFF_INTERVALS:
    case SQL_CONVERT_FUNCTIONS:
    case SQL_INFO_SCHEMA_VIEWS:
    case SQL_DDL_INDEX:
    case SQL_CREATE_ASSERTION:
    case SQL_CREATE_CHARACTER_SET:
    case SQL_CREATE_COLLATION:
    case SQL_CREATE_DOMAIN:
    case SQL_CREATE_SCHEMA:
    case SQL_CREATE_TRANSLATION:
    case SQL_DROP_ASSERTION:
    case SQL_DROP_CHARACTER_SET:
    case SQL_DROP_COLLATION:
    case SQL_DROP_DOMAIN:
    case SQL_DROP_SCHEMA:
    case SQL_DROP_TRANSLATION:
    case SQL_ALTER_DOMAIN:
    case SQL_SQL92_DATETIME_FUNCTIONS:
    case SQL_SQL92_FOREIGN_KEY_DELETE_RULE:
    case SQL_SQL92_FOREIGN_KEY_UPDATE_RULE:
    case SQL_SQL92_GRANT:
    case SQL_SQL92_NUMERIC_VALUE_FUNCTIONS:
    case SQL_SQL92_REVOKE:
    case SQL_SQL92_ROW_VALUE_CONSTRUCTOR:
    case SQL_SQL92_STRING_FUNCTIONS:
        return wide(0);
    case SQL_CREATE_TABLE:
        return wide(SQL_CT_CREATE_TABLE | SQL_CT_COLUMN_CONSTRAINT | SQL_CT_COLUMN_DEFAULT | SQL_CT_TABLE_CONSTRAINT);
    case SQL_CREATE_VIEW:
        return wide(SQL_CV_CREATE_VIEW | SQL_CV_CHECK_OPTION);
    case SQL_DROP_TABLE:
        return wide(SQL_DT_DROP_TABLE);
    case SQL_DROP_VIEW:
        return wide(SQL_DV_DROP_VIEW);
    case SQL_INDEX_KEYWORDS:
        return wide(SQL_IK_ASC | SQL_IK_DESC);
    case SQL_INSERT_STATEMENT:
        return wide(SQL_IS_INSERT_LITERALS | SQL_IS_INSERT_SEARCHED | SQL_IS_SELECT_INTO);
    case SQL_XOPEN_CLI_YEAR:
        return text("1995");
    default:
        if (code >= SQL_CONVERT_BIGINT && code <= SQL_CONVERT_LONGVARBINARY)
            return wide(0); // CONVERT has no escape form; T-SQL's own does it all
        throw Failure{"HY096", "Information type out of range"};
    }
}

bool HasFunction(SQLUSMALLINT function)
{
    static constexpr std::array functions = std::to_array<SQLUSMALLINT>({
        SQL_API_SQLALLOCHANDLE,     SQL_API_SQLBINDCOL,       SQL_API_SQLBINDPARAMETER,  SQL_API_SQLBULKOPERATIONS,
        SQL_API_SQLCANCEL,          SQL_API_SQLCLOSECURSOR,   SQL_API_SQLCOLATTRIBUTE,   SQL_API_SQLCOLUMNPRIVILEGES,
        SQL_API_SQLCOLUMNS,         SQL_API_SQLCONNECT,       SQL_API_SQLCOPYDESC,       SQL_API_SQLDESCRIBECOL,
        SQL_API_SQLDESCRIBEPARAM,   SQL_API_SQLDISCONNECT,    SQL_API_SQLDRIVERCONNECT,  SQL_API_SQLENDTRAN,
        SQL_API_SQLEXECDIRECT,      SQL_API_SQLEXECUTE,       SQL_API_SQLEXTENDEDFETCH,  SQL_API_SQLFETCH,
        SQL_API_SQLFETCHSCROLL,     SQL_API_SQLFOREIGNKEYS,   SQL_API_SQLFREEHANDLE,     SQL_API_SQLFREESTMT,
        SQL_API_SQLGETCONNECTATTR,  SQL_API_SQLGETCURSORNAME, SQL_API_SQLGETDATA,        SQL_API_SQLGETDESCFIELD,
        SQL_API_SQLGETDESCREC,      SQL_API_SQLGETDIAGFIELD,  SQL_API_SQLGETDIAGREC,     SQL_API_SQLGETENVATTR,
        SQL_API_SQLGETFUNCTIONS,    SQL_API_SQLGETINFO,       SQL_API_SQLGETSTMTATTR,    SQL_API_SQLGETTYPEINFO,
        SQL_API_SQLMORERESULTS,     SQL_API_SQLNATIVESQL,     SQL_API_SQLNUMPARAMS,      SQL_API_SQLNUMRESULTCOLS,
        SQL_API_SQLPARAMDATA,       SQL_API_SQLPREPARE,       SQL_API_SQLPRIMARYKEYS,    SQL_API_SQLPROCEDURECOLUMNS,
        SQL_API_SQLPROCEDURES,      SQL_API_SQLPUTDATA,       SQL_API_SQLROWCOUNT,       SQL_API_SQLSETCONNECTATTR,
        SQL_API_SQLSETCURSORNAME,   SQL_API_SQLSETDESCFIELD,  SQL_API_SQLSETDESCREC,     SQL_API_SQLSETENVATTR,
        SQL_API_SQLSETPOS,          SQL_API_SQLSETSTMTATTR,   SQL_API_SQLSPECIALCOLUMNS, SQL_API_SQLSTATISTICS,
        SQL_API_SQLTABLEPRIVILEGES, SQL_API_SQLTABLES,
    });
    return std::find(functions.begin(), functions.end(), function) != functions.end();
}

// ---------------------------------------------------------------- columns

FieldValue FieldOf(const ResultColumn &column, SQLUSMALLINT field, SQLINTEGER version)
{
    const OdbcFacts facts = Odbc(column.type);
    const TypeFacts told = FactsOf(column.type, version);
    const bool isLong = told.size >= 1073741823;
    switch (field) {
    case SQL_DESC_NAME:
    case SQL_DESC_LABEL:
    case SQL_COLUMN_NAME:
        return column.name;
    case SQL_DESC_BASE_COLUMN_NAME:
        return column.column;
    case SQL_DESC_BASE_TABLE_NAME:
    case SQL_DESC_TABLE_NAME:
        return column.table;
    case SQL_DESC_SCHEMA_NAME:
        return column.table.empty() ? "" : column.schema.empty() ? "dbo" : column.schema;
    case SQL_DESC_CATALOG_NAME:
        return column.database;
    case SQL_DESC_TYPE_NAME:
        return column.userType.empty() ? std::string(facts.typeName) : column.userType;
    case SQL_DESC_LOCAL_TYPE_NAME:
        return std::string(facts.typeName);
    case SQL_DESC_LITERAL_PREFIX:
        return std::string(facts.prefix);
    case SQL_DESC_LITERAL_SUFFIX:
        return std::string(facts.suffix);
    case SQL_DESC_CONCISE_TYPE:
        return SQLLEN(told.sqlType);
    case SQL_DESC_TYPE: {
        const int type = told.sqlType;
        return SQLLEN(type == SQL_TYPE_DATE || type == SQL_TYPE_TIME || type == SQL_TYPE_TIMESTAMP ? SQL_DATETIME
                                                                                                   : type);
    }
    case SQL_DESC_LENGTH:
    case SQL_COLUMN_PRECISION:
        return SQLLEN(told.size);
    case SQL_DESC_OCTET_LENGTH:
    case SQL_COLUMN_LENGTH:
        return isLong ? SQLLEN(2147483647) : SQLLEN(facts.octetLength);
    case SQL_DESC_DISPLAY_SIZE:
        return isLong ? SQLLEN(2147483647) : SQLLEN(facts.displaySize);
    case SQL_DESC_PRECISION:
        return column.type.IsDate() ? SQLLEN(facts.decimalDigits) : SQLLEN(told.size);
    case SQL_DESC_SCALE:
    case SQL_COLUMN_SCALE:
        return SQLLEN(facts.decimalDigits);
    case SQL_DESC_NUM_PREC_RADIX:
        return SQLLEN(facts.radix);
    case SQL_DESC_NULLABLE:
    case SQL_COLUMN_NULLABLE:
        return SQLLEN(column.nullable ? SQL_NULLABLE : SQL_NO_NULLS);
    case SQL_DESC_UNSIGNED:
        return SQLLEN(facts.isUnsigned);
    case SQL_DESC_FIXED_PREC_SCALE:
        return SQLLEN(facts.isMoney);
    case SQL_DESC_UPDATABLE:
        return SQLLEN(column.updatable ? SQL_ATTR_WRITE : SQL_ATTR_READONLY);
    case SQL_DESC_AUTO_UNIQUE_VALUE:
        return SQLLEN(column.identity);
    case SQL_DESC_CASE_SENSITIVE:
        return SQLLEN(facts.isCaseSensitive);
    case SQL_DESC_SEARCHABLE:
        return SQLLEN(facts.searchable);
    case SQL_DESC_UNNAMED:
        return SQLLEN(column.name.empty() ? SQL_UNNAMED : SQL_NAMED);
    default:
        if (field >= 1200 && field < 1300) // fields of SQL Server's own drivers: nothing to tell
            return SQLLEN(0);
        throw Failure{"HY091", "Invalid descriptor field identifier"};
    }
}

} // namespace korvelsql
