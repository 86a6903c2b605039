// ODBC's functions for diagnostics and descriptors.
#pragma GCC visibility push(default)
#include "localserver/driver/Odbc.h"
#pragma GCC visibility pop

#include "localserver/driver/Enter.h"
#include "localserver/driver/Give.h"

using namespace korvelsql;

namespace
{
Handle *HandleOf(SQLSMALLINT kind, SQLHANDLE handle)
{
    switch (kind) {
    case SQL_HANDLE_ENV:
        return static_cast<Environment *>(handle);
    case SQL_HANDLE_DBC:
        return static_cast<Link *>(handle);
    case SQL_HANDLE_STMT:
        return static_cast<Statement *>(handle);
    case SQL_HANDLE_DESC:
        return static_cast<Descriptor *>(handle);
    default:
        return nullptr;
    }
}

template <class Char>
SQLRETURN GetDiagRec(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, Char *state, SQLINTEGER *native,
                     Char *text, SQLSMALLINT room, SQLSMALLINT *length)
{
    const Handle *own = HandleOf(kind, handle);
    if (!own)
        return SQL_INVALID_HANDLE;
    if (number < 1 || room < 0)
        return SQL_ERROR;
    if (static_cast<std::size_t>(number) > own->diagnostics.records.size())
        return SQL_NO_DATA;
    const Diagnostic &record = own->diagnostics.records[static_cast<std::size_t>(number) - 1];
    SQLSMALLINT ignored = 0;
    if (state)
        TextOut(record.state, state, 6, &ignored);
    if (native)
        *native = record.native;
    return TextOut(record.text, text, room, length ? length : &ignored) || !text ? SQL_SUCCESS : SQL_SUCCESS_WITH_INFO;
}

template <class Char>
SQLRETURN GetDiagField(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, SQLSMALLINT field, SQLPOINTER buffer,
                       SQLSMALLINT room, SQLSMALLINT *length)
{
    const Handle *own = HandleOf(kind, handle);
    if (!own)
        return SQL_INVALID_HANDLE;
    const auto &records = own->diagnostics.records;
    const auto *statement = kind == SQL_HANDLE_STMT ? static_cast<Statement *>(handle) : nullptr;
    AttributeValue value;
    switch (field) {
    case SQL_DIAG_NUMBER:
        value = {SQLULEN(records.size()), sizeof(SQLINTEGER)};
        break;
    case SQL_DIAG_RETURNCODE:
        value = {static_cast<SQLULEN>(own->diagnostics.result), sizeof(SQLRETURN)};
        break;
    case SQL_DIAG_ROW_COUNT:
    case SQL_DIAG_CURSOR_ROW_COUNT:
        value = {static_cast<SQLULEN>(statement ? statement->RowCount() : -1), sizeof(SQLLEN)};
        break;
    case SQL_DIAG_DYNAMIC_FUNCTION:
        value = {std::string()};
        break;
    case SQL_DIAG_DYNAMIC_FUNCTION_CODE:
        value = {SQLULEN(0), sizeof(SQLINTEGER)};
        break;
    default: {
        if (number < 1)
            return SQL_ERROR;
        if (static_cast<std::size_t>(number) > records.size())
            return SQL_NO_DATA;
        const Diagnostic &record = records[static_cast<std::size_t>(number) - 1];
        const Link *link = statement                ? &statement->link
                           : kind == SQL_HANDLE_DBC ? static_cast<Link *>(handle)
                                                    : nullptr;
        switch (field) {
        case SQL_DIAG_SQLSTATE:
            value = {record.state};
            break;
        case SQL_DIAG_NATIVE:
            value = {static_cast<SQLULEN>(record.native), sizeof(SQLINTEGER)};
            break;
        case SQL_DIAG_MESSAGE_TEXT:
            value = {record.text};
            break;
        case SQL_DIAG_CLASS_ORIGIN:
        case SQL_DIAG_SUBCLASS_ORIGIN:
            value = {std::string(record.state.starts_with("HY") || record.state.starts_with("IM") ? "ODBC 3.0"
                                                                                                  : "ISO 9075")};
            break;
        case SQL_DIAG_SERVER_NAME:
        case SQL_DIAG_CONNECTION_NAME:
            value = {link && link->connection ? link->connection->GetServer().Name() : std::string()};
            break;
        case SQL_DIAG_ROW_NUMBER:
            value = {static_cast<SQLULEN>(record.row), sizeof(SQLLEN)};
            break;
        case SQL_DIAG_COLUMN_NUMBER:
            value = {static_cast<SQLULEN>(record.column), sizeof(SQLINTEGER)};
            break;
        default:
            return SQL_ERROR;
        }
    }
    }
    Diagnostics cut;
    Give<Char>(cut, value, buffer, room, length);
    return cut.records.empty() ? SQL_SUCCESS : SQL_SUCCESS_WITH_INFO;
}

// ---------------------------------------------------------------- descriptors

template <class Char>
SQLRETURN GetDescField(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER room,
                       SQLINTEGER *length)
{
    return Enter<Descriptor>(handle, [&](Descriptor &descriptor) {
        if (field != SQL_DESC_COUNT && descriptor.role == Descriptor::Role::Columns &&
            record > SQLSMALLINT(descriptor.statement->Columns().size()))
            return SQL_NO_DATA;
        Give<Char>(descriptor.diagnostics, DescriptorField(descriptor, record, field), value, room, length);
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN SetDescField(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER length)
{
    return Enter<Descriptor>(handle, [&](Descriptor &descriptor) {
        SetDescriptorField(descriptor, record, field, value, ReaderOf<Char>(value, length));
        return SQL_SUCCESS;
    });
}

template <class Char>
SQLRETURN GetDescRec(SQLHDESC handle, SQLSMALLINT record, Char *name, SQLSMALLINT room, SQLSMALLINT *length,
                     SQLSMALLINT *type, SQLSMALLINT *subType, SQLLEN *octets, SQLSMALLINT *precision,
                     SQLSMALLINT *scale, SQLSMALLINT *nullable)
{
    return Enter<Descriptor>(handle, [&](Descriptor &descriptor) {
        const std::size_t count = std::get<SQLULEN>(DescriptorField(descriptor, 0, SQL_DESC_COUNT).value);
        if (record > static_cast<SQLSMALLINT>(count))
            return SQL_NO_DATA;
        const auto number = [&](SQLSMALLINT field) {
            return std::get<SQLULEN>(DescriptorField(descriptor, record, field).value);
        };
        Give(descriptor.diagnostics, std::get<std::string>(DescriptorField(descriptor, record, SQL_DESC_NAME).value),
             name, room, length);
        if (type)
            *type = static_cast<SQLSMALLINT>(number(SQL_DESC_TYPE));
        if (subType)
            *subType = 0;
        if (octets)
            *octets = static_cast<SQLLEN>(number(SQL_DESC_OCTET_LENGTH));
        if (precision)
            *precision = static_cast<SQLSMALLINT>(number(SQL_DESC_PRECISION));
        if (scale)
            *scale = static_cast<SQLSMALLINT>(number(SQL_DESC_SCALE));
        if (nullable)
            *nullable = static_cast<SQLSMALLINT>(number(SQL_DESC_NULLABLE));
        return SQL_SUCCESS;
    });
}

} // namespace

extern "C" {

SQLRETURN SQLGetDiagRec(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, SQLCHAR *state, SQLINTEGER *native,
                        SQLCHAR *text, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetDiagRec(kind, handle, number, state, native, text, room, length);
}

SQLRETURN SQLGetDiagRecW(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, SQLWCHAR *state, SQLINTEGER *native,
                         SQLWCHAR *text, SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetDiagRec(kind, handle, number, state, native, text, room, length);
}

SQLRETURN SQLGetDiagField(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, SQLSMALLINT field, SQLPOINTER buffer,
                          SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetDiagField<SQLCHAR>(kind, handle, number, field, buffer, room, length);
}

SQLRETURN SQLGetDiagFieldW(SQLSMALLINT kind, SQLHANDLE handle, SQLSMALLINT number, SQLSMALLINT field, SQLPOINTER buffer,
                           SQLSMALLINT room, SQLSMALLINT *length)
{
    return GetDiagField<SQLWCHAR>(kind, handle, number, field, buffer, room, length);
}

SQLRETURN SQLGetDescField(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER room,
                          SQLINTEGER *length)
{
    return GetDescField<SQLCHAR>(handle, record, field, value, room, length);
}

SQLRETURN SQLGetDescFieldW(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER room,
                           SQLINTEGER *length)
{
    return GetDescField<SQLWCHAR>(handle, record, field, value, room, length);
}

SQLRETURN SQLSetDescField(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER length)
{
    return SetDescField<SQLCHAR>(handle, record, field, value, length);
}

SQLRETURN SQLSetDescFieldW(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value, SQLINTEGER length)
{
    return SetDescField<SQLWCHAR>(handle, record, field, value, length);
}

SQLRETURN SQLGetDescRec(SQLHDESC handle, SQLSMALLINT record, SQLCHAR *name, SQLSMALLINT room, SQLSMALLINT *length,
                        SQLSMALLINT *type, SQLSMALLINT *subType, SQLLEN *octets, SQLSMALLINT *precision,
                        SQLSMALLINT *scale, SQLSMALLINT *nullable)
{
    return GetDescRec(handle, record, name, room, length, type, subType, octets, precision, scale, nullable);
}

SQLRETURN SQLGetDescRecW(SQLHDESC handle, SQLSMALLINT record, SQLWCHAR *name, SQLSMALLINT room, SQLSMALLINT *length,
                         SQLSMALLINT *type, SQLSMALLINT *subType, SQLLEN *octets, SQLSMALLINT *precision,
                         SQLSMALLINT *scale, SQLSMALLINT *nullable)
{
    return GetDescRec(handle, record, name, room, length, type, subType, octets, precision, scale, nullable);
}

SQLRETURN SQLSetDescRec(SQLHDESC handle, SQLSMALLINT record, SQLSMALLINT type, SQLSMALLINT, SQLLEN octets,
                        SQLSMALLINT precision, SQLSMALLINT scale, SQLPOINTER data, SQLLEN *length, SQLLEN *indicator)
{
    return Enter<Descriptor>(handle, [&](Descriptor &descriptor) {
        if (descriptor.role == Descriptor::Role::Columns)
            throw Failure{"HY016", "Cannot modify an implementation row descriptor"};
        if (record < 1)
            throw Failure{"07009", "Invalid descriptor index"};
        Binding &binding = descriptor.At(static_cast<std::size_t>(record));
        binding.type = type;
        binding.room = octets;
        binding.precision = precision;
        binding.scale = scale;
        binding.data = data;
        binding.length = length;
        binding.indicator = indicator;
        binding.isBound = true;
        return SQL_SUCCESS;
    });
}

SQLRETURN SQLCopyDesc(SQLHDESC from, SQLHDESC to)
{
    if (!from)
        return SQL_INVALID_HANDLE;
    return Enter<Descriptor>(to, [&](Descriptor &target) {
        if (target.role == Descriptor::Role::Columns)
            throw Failure{"HY016", "Cannot modify an implementation row descriptor"};
        const Descriptor &source = *static_cast<Descriptor *>(from);
        target.bindings = source.bindings;
        target.arraySize = source.arraySize;
        target.status = source.status;
        target.offset = source.offset;
        target.bindType = source.bindType;
        target.processed = source.processed;
        return SQL_SUCCESS;
    });
}
}
