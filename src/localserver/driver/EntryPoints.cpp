// The functions that the driver manager calls, but for those of the catalogue, of diagnostics and of descriptors.
// Narrow and wide ones share their bodies.
#pragma GCC visibility push(default)
#include "localserver/driver/Odbc.h"
#pragma GCC visibility pop

#include "localserver/driver/Attributes.h"
#include "localserver/driver/ConnectionString.h"
#include "localserver/driver/Enter.h"
#include "localserver/driver/Give.h"
#include "localserver/driver/Info.h"
#include "localserver/driver/Strings.h"

#include <algorithm>
#include <cstring>
#include <utility>

using namespace korvelsql;

namespace
{
void ConnectTo(Link &link, ConnectionString &text)
{
    text.AddDataSource();
    if (const std::string *source = text.Find("DSN"))
        link.dataSource = *source;
    ConnectRequest request = text.Request();
    if (request.database.empty())
        request.database = link.database;
    link.Connect(request);
}

template <class Char>
SQLRETURN Connect(SQLHDBC handle, const Char *source, SQLSMALLINT sourceLength, const Char *user,
                  SQLSMALLINT userLength, const Char *password, SQLSMALLINT passwordLength)
{
    return Enter<Link>(handle, [&](Link &link) {
        ConnectionString text("");
        text.Add("DSN", TextIn(source, sourceLength));
        if (user && userLength != 0 && *user)
            text.Add("UID", TextIn(user, userLength));
        if (password && passwordLength != 0)
            text.Add("PWD", TextIn(password, passwordLength));
        ConnectTo(link, text);
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN DriverConnect(SQLHDBC handle, const Char *in, SQLSMALLINT inLength, Char *out, SQLSMALLINT room,
                        SQLSMALLINT *outLength)
{
    return Enter<Link>(handle, [&](Link &link) {
        ConnectionString text(TextIn(in, inLength));
        ConnectTo(link, text);
        Give(link.diagnostics, text.Text(), out, room, outLength);
        return SQL_SUCCESS;
    });
}

// Step by step: what is still missing is asked for.
template <class Char>
SQLRETURN BrowseConnect(SQLHDBC handle, const Char *in, SQLSMALLINT inLength, Char *out, SQLSMALLINT room,
                        SQLSMALLINT *outLength)
{
    return Enter<Link>(handle, [&](Link &link) {
        ConnectionString text(TextIn(in, inLength));
        text.AddDataSource();
        const ConnectRequest request = text.Request();
        if (!request.isTrusted && request.user.empty()) {
            Give(link.diagnostics,
                 "SERVER:Server=?;UID:Login ID=?;PWD:Password=?;*APP:AppName=?;*WSID:WorkStation ID=?", out, room,
                 outLength);
            return SQL_NEED_DATA;
        }
        ConnectTo(link, text);
        Give(link.diagnostics, text.Text(), out, room, outLength);
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN GetInfo(SQLHDBC handle, SQLUSMALLINT code, SQLPOINTER buffer, SQLSMALLINT room, SQLSMALLINT *length)
{
    return Enter<Link>(handle, [&](Link &link) {
        const InfoValue value = InfoOf(link, code);
        AttributeValue attribute;
        if (const std::string *text = std::get_if<std::string>(&value))
            attribute = {*text};
        else if (const SQLUSMALLINT *small = std::get_if<SQLUSMALLINT>(&value))
            attribute = {SQLULEN(*small), sizeof *small};
        else
            attribute = {SQLULEN(std::get<SQLUINTEGER>(value)), sizeof(SQLUINTEGER)};
        Give<Char>(link.diagnostics, attribute, buffer, room, length);
        return SQL_SUCCESS;
    });
}

template <class Char> SQLRETURN SetLink(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER length)
{
    return Enter<Link>(handle, [&](Link &link) {
        SetLinkAttribute(link, attribute, value, ReaderOf<Char>(value, length));
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN GetLink(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room, SQLINTEGER *length)
{
    return Enter<Link>(handle, [&](Link &link) {
        Give<Char>(link.diagnostics, LinkAttribute(link, attribute), value, room, length);
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN GetStatement(SQLHSTMT handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room, SQLINTEGER *length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        Give<Char>(statement.diagnostics, StatementAttribute(statement, attribute), value, room, length);
        return SQL_SUCCESS;
    });
}

template <class Char> SQLRETURN Prepare(SQLHSTMT handle, const Char *text, SQLINTEGER length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        statement.Prepare(TextIn(text, length));
        return SQL_SUCCESS;
    });
}

template <class Char> SQLRETURN ExecDirect(SQLHSTMT handle, const Char *text, SQLINTEGER length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        return statement.IsRunning() ? statement.Poll() : statement.ExecuteDirect(TextIn(text, length));
    });
}

template <class Char>
SQLRETURN NativeSql(SQLHDBC handle, const Char *in, SQLINTEGER inLength, Char *out, SQLINTEGER room,
                    SQLINTEGER *outLength)
{
    return Enter<Link>(handle, [&](Link &link) {
        const Template text(TextIn(in, inLength));
        Give(link.diagnostics, text.Text([](std::size_t) { return Template::Use::Input; }), out, room, outLength);
        return SQL_SUCCESS;
    });
}

void Tell(const Type &type, bool isNullable, const Statement &statement, SQLSMALLINT *sqlType, SQLULEN *size,
          SQLSMALLINT *digits, SQLSMALLINT *nullable)
{
    const TypeFacts facts = FactsOf(type, statement.link.environment.version);
    if (sqlType)
        *sqlType = static_cast<SQLSMALLINT>(facts.sqlType);
    if (size)
        *size = static_cast<SQLULEN>(facts.size);
    if (digits)
        *digits = static_cast<SQLSMALLINT>(facts.digits);
    if (nullable)
        *nullable = isNullable ? SQL_NULLABLE : SQL_NO_NULLS;
}

template <class Char>
SQLRETURN DescribeCol(SQLHSTMT handle, SQLUSMALLINT number, Char *name, SQLSMALLINT room, SQLSMALLINT *length,
                      SQLSMALLINT *type, SQLULEN *size, SQLSMALLINT *digits, SQLSMALLINT *nullable)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        const ResultColumn &column = statement.Column(number);
        Give(statement.diagnostics, column.name, name, room, length);
        Tell(column.type, column.nullable, statement, type, size, digits, nullable);
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN ColAttribute(SQLHSTMT handle, SQLUSMALLINT number, SQLUSMALLINT field, SQLPOINTER text, SQLSMALLINT room,
                       SQLSMALLINT *length, SQLLEN *value)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        if (field == SQL_DESC_COUNT || field == SQL_COLUMN_COUNT) {
            if (value)
                *value = static_cast<SQLLEN>(statement.Columns().size());
            return SQL_SUCCESS;
        }
        const FieldValue answer = FieldOf(statement.Column(number), field, statement.link.environment.version);
        if (const std::string *found = std::get_if<std::string>(&answer))
            Give<Char>(statement.diagnostics, AttributeValue{*found}, text, room, length);
        else if (value)
            *value = std::get<SQLLEN>(answer);
        return SQL_SUCCESS;
    });
}

template <class Char> SQLRETURN GetCursorName(SQLHSTMT handle, Char *name, SQLSMALLINT room, SQLSMALLINT *length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        Give(statement.diagnostics, statement.cursorName, name, room, length);
        return SQL_SUCCESS;
    });
}

template <class Char> SQLRETURN SetCursorName(SQLHSTMT handle, const Char *name, SQLSMALLINT length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        statement.cursorName = TextIn(name, length);
        return SQL_SUCCESS;
    });
}

} // namespace

extern "C" {

// ---------------------------------------------------------------- handles

SQLRETURN SQLAllocHandle(SQLSMALLINT kind, SQLHANDLE parent, SQLHANDLE *made)
{
    if (!made)
        return SQL_ERROR;
    *made = SQL_NULL_HANDLE;
    switch (kind) {
    case SQL_HANDLE_ENV:
        *made = new Environment();
        return SQL_SUCCESS;
    case SQL_HANDLE_DBC:
        return Enter<Environment>(parent, [&](Environment &environment) {
            const std::lock_guard guard(environment.lock);
            *made = environment.links.emplace_back(std::make_unique<Link>(environment)).get();
            return SQL_SUCCESS;
        });
    case SQL_HANDLE_STMT:
        return Enter<Link>(parent, [&](Link &link) {
            link.Open();
            Statement &statement = *link.statements.emplace_back(std::make_unique<Statement>(link));
            if (const auto set = link.attributes.find(SQL_ATTR_ASYNC_ENABLE); set != link.attributes.end())
                statement.asynchronous = set->second != SQL_ASYNC_ENABLE_OFF;
            *made = &statement;
            return SQL_SUCCESS;
        });
    case SQL_HANDLE_DESC:
        return Enter<Link>(parent, [&](Link &link) {
            Descriptor &descriptor =
                *link.descriptors.emplace_back(std::make_unique<Descriptor>(link, Descriptor::Role::Rows));
            descriptor.isExplicit = true;
            *made = &descriptor;
            return SQL_SUCCESS;
        });
    default:
        return SQL_ERROR;
    }
}

SQLRETURN SQLFreeHandle(SQLSMALLINT kind, SQLHANDLE handle)
{
    if (!handle)
        return SQL_INVALID_HANDLE;
    const auto remove = [](auto &list, const auto *each) {
        std::erase_if(list, [each](const auto &own) { return own.get() == each; });
    };
    switch (kind) {
    case SQL_HANDLE_ENV:
        delete static_cast<Environment *>(handle);
        return SQL_SUCCESS;
    case SQL_HANDLE_DBC: {
        Link *link = static_cast<Link *>(handle);
        Environment &environment = link->environment;
        link->Disconnect();
        const std::lock_guard guard(environment.lock);
        remove(environment.links, link);
        return SQL_SUCCESS;
    }
    case SQL_HANDLE_STMT: {
        Statement *statement = static_cast<Statement *>(handle);
        remove(statement->link.statements, statement);
        return SQL_SUCCESS;
    }
    case SQL_HANDLE_DESC: {
        Descriptor *descriptor = static_cast<Descriptor *>(handle);
        Link &link = descriptor->link;
        for (const auto &statement : link.statements) {
            if (statement->rows == descriptor)
                statement->rows = &statement->ownRows;
            if (statement->parameters == descriptor)
                statement->parameters = &statement->ownParameters;
        }
        remove(link.descriptors, descriptor);
        return SQL_SUCCESS;
    }
    default:
        return SQL_ERROR;
    }
}

SQLRETURN SQLSetEnvAttr(SQLHENV handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER)
{
    return Enter<Environment>(handle, [&](Environment &environment) {
        if (attribute == SQL_ATTR_ODBC_VERSION)
            environment.version = static_cast<SQLINTEGER>(reinterpret_cast<SQLLEN>(value));
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLGetEnvAttr(SQLHENV handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER, SQLINTEGER *length)
{
    return Enter<Environment>(handle, [&](Environment &environment) {
        Give<SQLCHAR>(environment.diagnostics,
                      AttributeValue{SQLULEN(attribute == SQL_ATTR_ODBC_VERSION ? environment.version
                                                                                : attribute == SQL_ATTR_OUTPUT_NTS),
                                     sizeof(SQLINTEGER)},
                      value, 0, length);
        return SQL_SUCCESS;
    });
}

// ---------------------------------------------------------------- connections

SQLRETURN SQLConnect(SQLHDBC handle, SQLCHAR *source, SQLSMALLINT sourceLength, SQLCHAR *user, SQLSMALLINT userLength,
                     SQLCHAR *password, SQLSMALLINT passwordLength)
{
    return Connect(handle, source, sourceLength, user, userLength, password, passwordLength);
}

SQLRETURN SQLConnectW(SQLHDBC handle, SQLWCHAR *source, SQLSMALLINT sourceLength, SQLWCHAR *user,
                      SQLSMALLINT userLength, SQLWCHAR *password, SQLSMALLINT passwordLength)
{
    return Connect(handle, source, sourceLength, user, userLength, password, passwordLength);
}

SQLRETURN SQLDriverConnect(SQLHDBC handle, SQLHWND, SQLCHAR *in, SQLSMALLINT inLength, SQLCHAR *out, SQLSMALLINT room,
                           SQLSMALLINT *outLength, SQLUSMALLINT)
{
    return DriverConnect(handle, in, inLength, out, room, outLength);
}

SQLRETURN SQLDriverConnectW(SQLHDBC handle, SQLHWND, SQLWCHAR *in, SQLSMALLINT inLength, SQLWCHAR *out,
                            SQLSMALLINT room, SQLSMALLINT *outLength, SQLUSMALLINT)
{
    return DriverConnect(handle, in, inLength, out, room, outLength);
}

SQLRETURN SQLBrowseConnect(SQLHDBC handle, SQLCHAR *in, SQLSMALLINT inLength, SQLCHAR *out, SQLSMALLINT room,
                           SQLSMALLINT *outLength)
{
    return BrowseConnect(handle, in, inLength, out, room, outLength);
}

SQLRETURN SQLBrowseConnectW(SQLHDBC handle, SQLWCHAR *in, SQLSMALLINT inLength, SQLWCHAR *out, SQLSMALLINT room,
                            SQLSMALLINT *outLength)
{
    return BrowseConnect(handle, in, inLength, out, room, outLength);
}

SQLRETURN SQLDisconnect(SQLHDBC handle)
{
    return Enter<Link>(handle, [](Link &link) {
        if (!link.autocommit && link.session && link.session->OpenTransactions() > 0)
            throw Failure{"25000", "Invalid transaction state"};
        link.Disconnect();
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLGetInfo(SQLHDBC handle, SQLUSMALLINT code, SQLPOINTER buffer, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetInfo<SQLCHAR>(handle, code, buffer, room, length);
}

SQLRETURN SQLGetInfoW(SQLHDBC handle, SQLUSMALLINT code, SQLPOINTER buffer, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetInfo<SQLWCHAR>(handle, code, buffer, room, length);
}

SQLRETURN SQLGetFunctions(SQLHDBC handle, SQLUSMALLINT function, SQLUSMALLINT *supported)
{
    return Enter<Link>(handle, [&](Link &) {
        if (function == SQL_API_ODBC3_ALL_FUNCTIONS) {
            std::fill_n(supported, SQL_API_ODBC3_ALL_FUNCTIONS_SIZE, SQLUSMALLINT(0));
            for (SQLUSMALLINT each = 1; each < SQL_API_ODBC3_ALL_FUNCTIONS_SIZE * 16; ++each)
                if (HasFunction(each))
                    supported[each >> 4] |= static_cast<SQLUSMALLINT>(1 << (each & 15));
        } else if (function == SQL_API_ALL_FUNCTIONS) {
            for (SQLUSMALLINT each = 0; each < 100; ++each)
                supported[each] = HasFunction(each);
        } else {
            *supported = HasFunction(function);
        }
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLSetConnectAttr(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER length)
{
    return SetLink<SQLCHAR>(handle, attribute, value, length);
}

SQLRETURN SQLSetConnectAttrW(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER length)
{
    return SetLink<SQLWCHAR>(handle, attribute, value, length);
}

SQLRETURN SQLGetConnectAttr(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room, SQLINTEGER *length)
{
    return GetLink<SQLCHAR>(handle, attribute, value, room, length);
}

SQLRETURN SQLGetConnectAttrW(SQLHDBC handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room,
                             SQLINTEGER *length)
{
    return GetLink<SQLWCHAR>(handle, attribute, value, room, length);
}

SQLRETURN SQLEndTran(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT completion)
{
    if (kind == SQL_HANDLE_DBC)
        return Enter<Link>(handle, [&](Link &link) {
            EndTransaction(link, completion);
            return SQL_SUCCESS;
        });
    return Enter<Environment>(handle, [&](Environment &environment) {
        for (const auto &link : environment.links)
            EndTransaction(*link, completion);
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLNativeSql(SQLHDBC handle, SQLCHAR *in, SQLINTEGER inLength, SQLCHAR *out, SQLINTEGER room,
                       SQLINTEGER *outLength)
{
    return NativeSql(handle, in, inLength, out, room, outLength);
}

SQLRETURN SQLNativeSqlW(SQLHDBC handle, SQLWCHAR *in, SQLINTEGER inLength, SQLWCHAR *out, SQLINTEGER room,
                        SQLINTEGER *outLength)
{
    return NativeSql(handle, in, inLength, out, room, outLength);
}

// ---------------------------------------------------------------- statements

SQLRETURN SQLSetStmtAttr(SQLHSTMT handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        SetStatementAttribute(statement, attribute, value);
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLSetStmtAttrW(SQLHSTMT handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        SetStatementAttribute(statement, attribute, value);
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLGetStmtAttr(SQLHSTMT handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room, SQLINTEGER *length)
{
    return GetStatement<SQLCHAR>(handle, attribute, value, room, length);
}

SQLRETURN SQLGetStmtAttrW(SQLHSTMT handle, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER room, SQLINTEGER *length)
{
    return GetStatement<SQLWCHAR>(handle, attribute, value, room, length);
}

SQLRETURN SQLPrepare(SQLHSTMT handle, SQLCHAR *text, SQLINTEGER length)
{
    return Prepare(handle, text, length);
}
SQLRETURN SQLPrepareW(SQLHSTMT handle, SQLWCHAR *text, SQLINTEGER length)
{
    return Prepare(handle, text, length);
}
SQLRETURN SQLExecDirect(SQLHSTMT handle, SQLCHAR *text, SQLINTEGER length)
{
    return ExecDirect(handle, text, length);
}
SQLRETURN SQLExecDirectW(SQLHSTMT handle, SQLWCHAR *text, SQLINTEGER length)
{
    return ExecDirect(handle, text, length);
}

SQLRETURN SQLExecute(SQLHSTMT handle)
{
    return Enter<Statement>(
        handle, [](Statement &statement) { return statement.IsRunning() ? statement.Poll() : statement.Execute(); });
}

SQLRETURN SQLCancel(SQLHSTMT handle)
{
    return handle ? static_cast<Statement *>(handle)->Cancel() : SQL_INVALID_HANDLE;
}

SQLRETURN SQLNumParams(SQLHSTMT handle, SQLSMALLINT *count)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        *count = statement.prepared ? static_cast<SQLSMALLINT>(statement.prepared->Markers()) : SQLSMALLINT(0);
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLDescribeParam(SQLHSTMT handle, SQLUSMALLINT number, SQLSMALLINT *type, SQLULEN *size, SQLSMALLINT *digits,
                           SQLSMALLINT *nullable)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        Tell(statement.ParameterType(number), true, statement, type, size, digits, nullable);
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLBindParameter(SQLHSTMT handle, SQLUSMALLINT number, SQLSMALLINT direction, SQLSMALLINT cType,
                           SQLSMALLINT sqlType, SQLULEN size, SQLSMALLINT digits, SQLPOINTER data, SQLLEN room,
                           SQLLEN *length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        if (number < 1)
            throw Failure{"07009", "Invalid descriptor index"};
        Binding &held = statement.parameters->At(number);
        held = Binding();
        held.type = cType;
        held.data = data;
        held.room = room;
        held.length = held.indicator = length;
        held.isBound = true;
        Binding &wanted = statement.parameterTypes.At(number);
        wanted = Binding();
        wanted.type = sqlType;
        wanted.size = size;
        wanted.scale = digits;
        wanted.direction = direction;
        wanted.isBound = true;
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLParamData(SQLHSTMT handle, SQLPOINTER *token)
{
    return Enter<Statement>(handle, [&](Statement &statement) { return statement.ParameterData(token); });
}

SQLRETURN SQLPutData(SQLHSTMT handle, SQLPOINTER data, SQLLEN length)
{
    return Enter<Statement>(handle, [&](Statement &statement) { return statement.PutData(data, length); });
}

SQLRETURN SQLFreeStmt(SQLHSTMT handle, SQLUSMALLINT option)
{
    if (option == SQL_DROP)
        return SQLFreeHandle(SQL_HANDLE_STMT, handle);
    return Enter<Statement>(handle, [&](Statement &statement) {
        if (option == SQL_CLOSE)
            statement.CloseCursor();
        else if (option == SQL_UNBIND)
            statement.rows->bindings.clear();
        else if (option == SQL_RESET_PARAMS)
            statement.parameters->bindings.clear(), statement.parameterTypes.bindings.clear();
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLCloseCursor(SQLHSTMT handle)
{
    return Enter<Statement>(handle, [](Statement &statement) {
        statement.CloseCursor();
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLGetCursorName(SQLHSTMT handle, SQLCHAR *name, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetCursorName(handle, name, room, length);
}
SQLRETURN SQLGetCursorNameW(SQLHSTMT handle, SQLWCHAR *name, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetCursorName(handle, name, room, length);
}
SQLRETURN SQLSetCursorName(SQLHSTMT handle, SQLCHAR *name, SQLSMALLINT length)
{
    return SetCursorName(handle, name, length);
}
SQLRETURN SQLSetCursorNameW(SQLHSTMT handle, SQLWCHAR *name, SQLSMALLINT length)
{
    return SetCursorName(handle, name, length);
}

// ---------------------------------------------------------------- results

SQLRETURN SQLNumResultCols(SQLHSTMT handle, SQLSMALLINT *count)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        *count = static_cast<SQLSMALLINT>(statement.Columns().size());
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLDescribeCol(SQLHSTMT handle, SQLUSMALLINT number, SQLCHAR *name, SQLSMALLINT room, SQLSMALLINT *length,
                         SQLSMALLINT *type, SQLULEN *size, SQLSMALLINT *digits, SQLSMALLINT *nullable)
{
    return DescribeCol(handle, number, name, room, length, type, size, digits, nullable);
}

SQLRETURN SQLDescribeColW(SQLHSTMT handle, SQLUSMALLINT number, SQLWCHAR *name, SQLSMALLINT room, SQLSMALLINT *length,
                          SQLSMALLINT *type, SQLULEN *size, SQLSMALLINT *digits, SQLSMALLINT *nullable)
{
    return DescribeCol(handle, number, name, room, length, type, size, digits, nullable);
}

SQLRETURN SQLColAttribute(SQLHSTMT handle, SQLUSMALLINT number, SQLUSMALLINT field, SQLPOINTER text, SQLSMALLINT room,
                          SQLSMALLINT *length, SQLLEN *value)
{
    return ColAttribute<SQLCHAR>(handle, number, field, text, room, length, value);
}

SQLRETURN SQLColAttributeW(SQLHSTMT handle, SQLUSMALLINT number, SQLUSMALLINT field, SQLPOINTER text, SQLSMALLINT room,
                           SQLSMALLINT *length, SQLLEN *value)
{
    return ColAttribute<SQLWCHAR>(handle, number, field, text, room, length, value);
}

SQLRETURN SQLBindCol(SQLHSTMT handle, SQLUSMALLINT number, SQLSMALLINT cType, SQLPOINTER data, SQLLEN room,
                     SQLLEN *length)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        if (number < 1)
            throw Failure{"07009", "Invalid descriptor index"};
        Binding &binding = statement.rows->At(number);
        binding = Binding();
        binding.type = cType;
        binding.data = data;
        binding.room = room;
        binding.length = binding.indicator = length;
        binding.isBound = data || length;
        auto &bindings = statement.rows->bindings;
        while (!bindings.empty() && !bindings.back().isBound)
            bindings.pop_back();
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLFetch(SQLHSTMT handle)
{
    return Enter<Statement>(handle, [](Statement &statement) { return statement.Fetch(SQL_FETCH_NEXT, 0); });
}

SQLRETURN SQLFetchScroll(SQLHSTMT handle, SQLSMALLINT orientation, SQLLEN offset)
{
    return Enter<Statement>(handle, [&](Statement &statement) { return statement.Fetch(orientation, offset); });
}

SQLRETURN SQLExtendedFetch(SQLHSTMT handle, SQLUSMALLINT orientation, SQLLEN offset, SQLULEN *count,
                           SQLUSMALLINT *status)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        Descriptor &columns = statement.columnsDescriptor;
        const auto ownCount = std::exchange(columns.processed, count);
        const auto ownStatus = std::exchange(columns.status, status);
        SQLRETURN result = SQL_ERROR;
        try {
            result = statement.Fetch(static_cast<SQLSMALLINT>(orientation), offset);
        } catch (const Failure &failure) {
            statement.diagnostics.Add(failure);
        }
        columns.processed = ownCount;
        columns.status = ownStatus;
        return result;
    });
}

SQLRETURN SQLGetData(SQLHSTMT handle, SQLUSMALLINT number, SQLSMALLINT cType, SQLPOINTER data, SQLLEN room,
                     SQLLEN *length)
{
    return Enter<Statement>(handle,
                            [&](Statement &statement) { return statement.GetData(number, cType, data, room, length); });
}

SQLRETURN SQLMoreResults(SQLHSTMT handle)
{
    return Enter<Statement>(handle, [](Statement &statement) { return statement.MoreResults(); });
}

SQLRETURN SQLRowCount(SQLHSTMT handle, SQLLEN *count)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        *count = statement.RowCount();
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLSetPos(SQLHSTMT handle, SQLSETPOSIROW row, SQLUSMALLINT operation, SQLUSMALLINT)
{
    return Enter<Statement>(handle, [&](Statement &statement) {
        if (operation != SQL_POSITION && operation != SQL_REFRESH)
            throw Failure{"HYC00", "Optional feature not implemented: the rows of a cursor can't be changed"};
        return statement.SetPosition(row);
    });
}

SQLRETURN SQLBulkOperations(SQLHSTMT handle, SQLSMALLINT)
{
    return Enter<Statement>(handle, [](Statement &) -> SQLRETURN {
        throw Failure{"HYC00", "Optional feature not implemented"};
    });
}
}
