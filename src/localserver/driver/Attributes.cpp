#include "localserver/driver/Attributes.h"

#include "localserver/driver/Info.h"

namespace korvelsql
{
namespace
{
SQLULEN Number(SQLPOINTER value)
{
    return reinterpret_cast<SQLULEN>(value);
}

AttributeValue Integer(SQLULEN number)
{
    return {number, sizeof(SQLUINTEGER)};
}
AttributeValue Length(SQLULEN number)
{
    return {number, sizeof(SQLULEN)};
}
AttributeValue Small(SQLULEN number)
{
    return {number, sizeof(SQLSMALLINT)};
}
AttributeValue Pointer(const void *pointer)
{
    return {const_cast<SQLPOINTER>(pointer)};
}

std::string Bracketed(const std::string &name)
{
    std::string text = "[";
    for (char c : name)
        text.append(c == ']' ? 2 : 1, c);
    return text + "]";
}

const char *IsolationOf(SQLULEN level)
{
    switch (level) {
    case SQL_TXN_READ_UNCOMMITTED:
        return "READ UNCOMMITTED";
    case SQL_TXN_READ_COMMITTED:
        return "READ COMMITTED";
    case SQL_TXN_REPEATABLE_READ:
        return "REPEATABLE READ";
    case SQL_TXN_SERIALIZABLE:
        return "SERIALIZABLE";
    default:
        throw Failure{"HY024", "Invalid attribute value"};
    }
}

} // namespace

// ---------------------------------------------------------------- connections

void SetLinkAttribute(Link &link, SQLINTEGER attribute, SQLPOINTER value, const TextReader &text)
{
    switch (attribute) {
    case SQL_ATTR_AUTOCOMMIT: {
        const bool on = Number(value) != SQL_AUTOCOMMIT_OFF;
        if (link.connection && on != link.autocommit) {
            if (on)
                EndTransaction(link, SQL_COMMIT);
            link.RunQuietly(on ? "SET IMPLICIT_TRANSACTIONS OFF" : "SET IMPLICIT_TRANSACTIONS ON");
        }
        link.autocommit = on;
        return;
    }
    case SQL_ATTR_CURRENT_CATALOG:
        if (link.connection)
            link.RunQuietly("USE " + Bracketed(text()));
        else
            link.database = text();
        return;
    case SQL_ATTR_TXN_ISOLATION:
        if (link.connection)
            link.RunQuietly(std::string("SET TRANSACTION ISOLATION LEVEL ") + IsolationOf(Number(value)));
        break;
    case SQL_ATTR_RESET_CONNECTION:
        if (link.session)
            link.session->Reset();
        return;
    case SQL_ATTR_TRACEFILE:
    case SQL_ATTR_TRANSLATE_LIB:
    case SQL_ATTR_CONNECTION_DEAD:
        throw Failure{"HY092", "Invalid attribute/option identifier"};
    default: // the time-outs and sizes have no effect on a server of this computer, but are told as set
        break;
    }
    link.attributes[attribute] = Number(value);
}

AttributeValue LinkAttribute(Link &link, SQLINTEGER attribute)
{
    switch (attribute) {
    case SQL_ATTR_AUTOCOMMIT:
        return Integer(link.autocommit ? SQL_AUTOCOMMIT_ON : SQL_AUTOCOMMIT_OFF);
    case SQL_ATTR_CURRENT_CATALOG:
        return {link.connection ? link.connection->Database() : link.database};
    case SQL_ATTR_CONNECTION_DEAD:
        return Integer(link.connection ? SQL_CD_FALSE : SQL_CD_TRUE);
    case SQL_ATTR_AUTO_IPD:
        return Integer(SQL_FALSE);
    case 1203: // connected as the user of the operating system
        return Integer(link.isTrusted);
    default:
        break;
    }
    if (const auto known = link.attributes.find(attribute); known != link.attributes.end())
        return Integer(known->second);
    switch (attribute) {
    case SQL_ATTR_TXN_ISOLATION:
        return Integer(SQL_TXN_READ_COMMITTED);
    case SQL_ATTR_PACKET_SIZE:
        return Integer(4096);
    case SQL_ATTR_ACCESS_MODE:
    case SQL_ATTR_LOGIN_TIMEOUT:
    case SQL_ATTR_CONNECTION_TIMEOUT:
    case SQL_ATTR_ASYNC_ENABLE:
    case SQL_ATTR_METADATA_ID:
    case SQL_ATTR_QUIET_MODE:
    case SQL_ATTR_TRANSLATE_OPTION:
        return Integer(0);
    default:
        if (attribute >= 1200 && attribute < 1300) // settings that only SQL Server's own drivers have
            return Integer(0);
        throw Failure{"HY092", "Invalid attribute/option identifier"};
    }
}

void EndTransaction(Link &link, SQLSMALLINT completion)
{
    if (!link.session || link.session->OpenTransactions() == 0)
        return;
    link.RunQuietly(completion == SQL_COMMIT ? "WHILE @@TRANCOUNT > 0 COMMIT TRANSACTION"
                                             : "IF @@TRANCOUNT > 0 ROLLBACK TRANSACTION");
}

// ---------------------------------------------------------------- statements

void SetStatementAttribute(Statement &statement, SQLINTEGER attribute, SQLPOINTER value)
{
    const SQLULEN number = Number(value);
    const auto changed = [&statement](const char *what) {
        statement.diagnostics.Warn("01S02", std::string("Option value changed: ") + what);
    };
    switch (attribute) {
    case SQL_ATTR_QUERY_TIMEOUT:
        statement.timeout = number;
        break;
    case SQL_ATTR_MAX_ROWS:
        statement.maxRows = number;
        break;
    case SQL_ATTR_MAX_LENGTH:
        statement.maxLength = number;
        break;
    case SQL_ATTR_NOSCAN:
        statement.noScan = number;
        break;
    case SQL_ATTR_KEYSET_SIZE:
        statement.keysetSize = number;
        break;
    case SQL_ATTR_RETRIEVE_DATA:
        statement.retrieveData = number;
        break;
    case SQL_ATTR_METADATA_ID:
        statement.metadataId = number;
        break;
    case SQL_ATTR_ASYNC_ENABLE:
        statement.asynchronous = number != SQL_ASYNC_ENABLE_OFF;
        break;
    case SQL_ATTR_CURSOR_TYPE:
        statement.cursorType = number == SQL_CURSOR_FORWARD_ONLY ? SQL_CURSOR_FORWARD_ONLY : SQL_CURSOR_STATIC;
        if (statement.cursorType != number)
            changed("the cursor is static");
        break;
    case SQL_ATTR_CURSOR_SCROLLABLE:
        statement.cursorType = number == SQL_SCROLLABLE ? SQL_CURSOR_STATIC : SQL_CURSOR_FORWARD_ONLY;
        break;
    case SQL_ATTR_CURSOR_SENSITIVITY:
        if (number == SQL_SENSITIVE)
            throw Failure{"HYC00", "Optional feature not implemented"};
        break;
    case SQL_ATTR_CONCURRENCY:
        if (number != SQL_CONCUR_READ_ONLY)
            changed("the cursor is read-only");
        break;
    case SQL_ATTR_USE_BOOKMARKS:
        if (number != SQL_UB_OFF)
            throw Failure{"HYC00", "Optional feature not implemented"};
        break;
    case SQL_ATTR_SIMULATE_CURSOR:
    case SQL_ATTR_ENABLE_AUTO_IPD:
        break;
    case SQL_ATTR_ROW_ARRAY_SIZE:
    case SQL_ROWSET_SIZE:
        statement.rows->arraySize = std::max<SQLULEN>(number, 1);
        break;
    case SQL_ATTR_ROW_BIND_TYPE:
        statement.rows->bindType = number;
        break;
    case SQL_ATTR_ROW_BIND_OFFSET_PTR:
        statement.rows->offset = static_cast<SQLLEN *>(value);
        break;
    case SQL_ATTR_ROW_OPERATION_PTR:
        statement.rows->status = static_cast<SQLUSMALLINT *>(value);
        break;
    case SQL_ATTR_ROW_STATUS_PTR:
        statement.columnsDescriptor.status = static_cast<SQLUSMALLINT *>(value);
        break;
    case SQL_ATTR_ROWS_FETCHED_PTR:
        statement.columnsDescriptor.processed = static_cast<SQLULEN *>(value);
        break;
    case SQL_ATTR_PARAMSET_SIZE:
        statement.parameters->arraySize = std::max<SQLULEN>(number, 1);
        break;
    case SQL_ATTR_PARAM_BIND_TYPE:
        statement.parameters->bindType = number;
        break;
    case SQL_ATTR_PARAM_BIND_OFFSET_PTR:
        statement.parameters->offset = static_cast<SQLLEN *>(value);
        break;
    case SQL_ATTR_PARAM_OPERATION_PTR:
        statement.parameters->status = static_cast<SQLUSMALLINT *>(value);
        break;
    case SQL_ATTR_PARAM_STATUS_PTR:
        statement.parameterTypes.status = static_cast<SQLUSMALLINT *>(value);
        break;
    case SQL_ATTR_PARAMS_PROCESSED_PTR:
        statement.parameterTypes.processed = static_cast<SQLULEN *>(value);
        break;
    case SQL_ATTR_APP_ROW_DESC:
        statement.rows = value ? static_cast<Descriptor *>(value) : &statement.ownRows;
        break;
    case SQL_ATTR_APP_PARAM_DESC:
        statement.parameters = value ? static_cast<Descriptor *>(value) : &statement.ownParameters;
        break;
    case SQL_ATTR_IMP_ROW_DESC:
    case SQL_ATTR_IMP_PARAM_DESC:
        throw Failure{"HY017", "Invalid use of an automatically allocated descriptor handle"};
    case rowsEarlyAttribute:
        statement.rowsEarly = number != 0;
        break;
    default:
        if (attribute >= 1200 && attribute < 1300) // settings that only SQL Server's own drivers have
            break;
        throw Failure{"HY092", "Invalid attribute/option identifier"};
    }
}

AttributeValue StatementAttribute(Statement &statement, SQLINTEGER attribute)
{
    switch (attribute) {
    case SQL_ATTR_QUERY_TIMEOUT:
        return Length(statement.timeout);
    case SQL_ATTR_MAX_ROWS:
        return Length(statement.maxRows);
    case SQL_ATTR_MAX_LENGTH:
        return Length(statement.maxLength);
    case SQL_ATTR_NOSCAN:
        return Length(statement.noScan);
    case SQL_ATTR_KEYSET_SIZE:
        return Length(statement.keysetSize);
    case SQL_ATTR_RETRIEVE_DATA:
        return Length(statement.retrieveData);
    case SQL_ATTR_METADATA_ID:
        return Length(statement.metadataId);
    case SQL_ATTR_ASYNC_ENABLE:
        return Length(statement.asynchronous ? SQL_ASYNC_ENABLE_ON : SQL_ASYNC_ENABLE_OFF);
    case SQL_ATTR_CURSOR_TYPE:
        return Length(statement.cursorType);
    case SQL_ATTR_CURSOR_SCROLLABLE:
        return Length(statement.cursorType == SQL_CURSOR_FORWARD_ONLY ? SQL_NONSCROLLABLE : SQL_SCROLLABLE);
    case SQL_ATTR_CURSOR_SENSITIVITY:
        return Length(SQL_INSENSITIVE);
    case SQL_ATTR_CONCURRENCY:
        return Length(SQL_CONCUR_READ_ONLY);
    case SQL_ATTR_USE_BOOKMARKS:
        return Length(SQL_UB_OFF);
    case SQL_ATTR_SIMULATE_CURSOR:
    case SQL_ATTR_ENABLE_AUTO_IPD:
        return Length(0);
    case SQL_ATTR_ROW_NUMBER:
        return Length(statement.RowNumber());
    case SQL_ATTR_ROW_ARRAY_SIZE:
    case SQL_ROWSET_SIZE:
        return Length(statement.rows->arraySize);
    case SQL_ATTR_ROW_BIND_TYPE:
        return Length(statement.rows->bindType);
    case SQL_ATTR_ROW_BIND_OFFSET_PTR:
        return Pointer(statement.rows->offset);
    case SQL_ATTR_ROW_OPERATION_PTR:
        return Pointer(statement.rows->status);
    case SQL_ATTR_ROW_STATUS_PTR:
        return Pointer(statement.columnsDescriptor.status);
    case SQL_ATTR_ROWS_FETCHED_PTR:
        return Pointer(statement.columnsDescriptor.processed);
    case SQL_ATTR_PARAMSET_SIZE:
        return Length(statement.parameters->arraySize);
    case SQL_ATTR_PARAM_BIND_TYPE:
        return Length(statement.parameters->bindType);
    case SQL_ATTR_PARAM_BIND_OFFSET_PTR:
        return Pointer(statement.parameters->offset);
    case SQL_ATTR_PARAM_OPERATION_PTR:
        return Pointer(statement.parameters->status);
    case SQL_ATTR_PARAM_STATUS_PTR:
        return Pointer(statement.parameterTypes.status);
    case SQL_ATTR_PARAMS_PROCESSED_PTR:
        return Pointer(statement.parameterTypes.processed);
    case SQL_ATTR_APP_ROW_DESC:
        return Pointer(statement.rows);
    case SQL_ATTR_APP_PARAM_DESC:
        return Pointer(statement.parameters);
    case SQL_ATTR_IMP_ROW_DESC:
        return Pointer(&statement.columnsDescriptor);
    case SQL_ATTR_IMP_PARAM_DESC:
        return Pointer(&statement.parameterTypes);
    default:
        if (attribute >= 1200 && attribute < 1300)
            return Length(0);
        throw Failure{"HY092", "Invalid attribute/option identifier"};
    }
}

// ---------------------------------------------------------------- descriptors

void SetDescriptorField(Descriptor &descriptor, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value,
                        const TextReader &text)
{
    const SQLULEN number = Number(value);
    switch (field) {
    case SQL_DESC_ARRAY_SIZE:
        descriptor.arraySize = std::max<SQLULEN>(number, 1);
        return;
    case SQL_DESC_ARRAY_STATUS_PTR:
        descriptor.status = static_cast<SQLUSMALLINT *>(value);
        return;
    case SQL_DESC_BIND_OFFSET_PTR:
        descriptor.offset = static_cast<SQLLEN *>(value);
        return;
    case SQL_DESC_BIND_TYPE:
        descriptor.bindType = number;
        return;
    case SQL_DESC_ROWS_PROCESSED_PTR:
        descriptor.processed = static_cast<SQLULEN *>(value);
        return;
    case SQL_DESC_COUNT:
        descriptor.bindings.resize(number);
        return;
    default:
        break;
    }
    if (descriptor.role == Descriptor::Role::Columns)
        throw Failure{"HY016", "Cannot modify an implementation row descriptor"};
    if (record < 1)
        throw Failure{"07009", "Invalid descriptor index"};
    Binding &binding = descriptor.At(static_cast<std::size_t>(record));
    switch (field) {
    case SQL_DESC_TYPE:
    case SQL_DESC_CONCISE_TYPE:
        binding.type = static_cast<SQLSMALLINT>(number);
        binding.isBound = binding.isBound || descriptor.role == Descriptor::Role::ParameterTypes;
        break;
    case SQL_DESC_DATA_PTR:
        binding.data = value;
        binding.isBound = value || binding.length;
        break;
    case SQL_DESC_OCTET_LENGTH:
        binding.room = static_cast<SQLLEN>(number);
        break;
    case SQL_DESC_OCTET_LENGTH_PTR:
        binding.length = static_cast<SQLLEN *>(value);
        break;
    case SQL_DESC_INDICATOR_PTR:
        binding.indicator = static_cast<SQLLEN *>(value);
        break;
    case SQL_DESC_LENGTH:
        binding.size = number;
        break;
    case SQL_DESC_PRECISION:
        binding.precision = static_cast<SQLSMALLINT>(number);
        if (binding.type == SQL_NUMERIC || binding.type == SQL_DECIMAL)
            binding.size = number;
        break;
    case SQL_DESC_SCALE:
        binding.scale = static_cast<SQLSMALLINT>(number);
        break;
    case SQL_DESC_PARAMETER_TYPE:
        binding.direction = static_cast<SQLSMALLINT>(number);
        break;
    case SQL_DESC_NAME:
        binding.name = text();
        break;
    case SQL_DESC_UNNAMED:
    case SQL_DESC_DATETIME_INTERVAL_CODE:
    case SQL_DESC_DATETIME_INTERVAL_PRECISION:
    case SQL_DESC_NUM_PREC_RADIX:
        break;
    default:
        throw Failure{"HY091", "Invalid descriptor field identifier"};
    }
}

AttributeValue DescriptorField(Descriptor &descriptor, SQLSMALLINT record, SQLSMALLINT field)
{
    const bool isColumns = descriptor.role == Descriptor::Role::Columns;
    switch (field) {
    case SQL_DESC_ALLOC_TYPE:
        return Small(descriptor.isExplicit ? SQL_DESC_ALLOC_USER : SQL_DESC_ALLOC_AUTO);
    case SQL_DESC_ARRAY_SIZE:
        return Length(descriptor.arraySize);
    case SQL_DESC_ARRAY_STATUS_PTR:
        return Pointer(descriptor.status);
    case SQL_DESC_BIND_OFFSET_PTR:
        return Pointer(descriptor.offset);
    case SQL_DESC_BIND_TYPE:
        return Integer(descriptor.bindType);
    case SQL_DESC_ROWS_PROCESSED_PTR:
        return Pointer(descriptor.processed);
    case SQL_DESC_COUNT:
        return Small(isColumns ? descriptor.statement->Columns().size() : descriptor.bindings.size());
    default:
        break;
    }
    if (isColumns) {
        FieldValue value = FieldOf(descriptor.statement->Column(static_cast<SQLUSMALLINT>(record)),
                                   static_cast<SQLUSMALLINT>(field), descriptor.link.environment.version);
        if (std::string *text = std::get_if<std::string>(&value))
            return {std::move(*text)};
        const auto number = static_cast<SQLULEN>(std::get<SQLLEN>(value));
        switch (field) {
        case SQL_DESC_LENGTH:
        case SQL_DESC_OCTET_LENGTH:
        case SQL_DESC_DISPLAY_SIZE:
            return Length(number);
        case SQL_DESC_AUTO_UNIQUE_VALUE:
        case SQL_DESC_CASE_SENSITIVE:
        case SQL_DESC_NUM_PREC_RADIX:
            return Integer(number);
        default:
            return Small(number);
        }
    }
    if (record < 1 || static_cast<std::size_t>(record) > descriptor.bindings.size())
        throw Failure{"07009", "Invalid descriptor index"};
    const Binding &binding = descriptor.bindings[static_cast<std::size_t>(record) - 1];
    switch (field) {
    case SQL_DESC_TYPE:
    case SQL_DESC_CONCISE_TYPE:
        return Small(static_cast<SQLULEN>(binding.type));
    case SQL_DESC_DATA_PTR:
        return Pointer(binding.data);
    case SQL_DESC_OCTET_LENGTH:
        return Length(static_cast<SQLULEN>(binding.room));
    case SQL_DESC_OCTET_LENGTH_PTR:
        return Pointer(binding.length);
    case SQL_DESC_INDICATOR_PTR:
        return Pointer(binding.indicator);
    case SQL_DESC_LENGTH:
        return Length(binding.size);
    case SQL_DESC_PRECISION:
        return Small(binding.precision ? static_cast<SQLULEN>(binding.precision) : binding.size);
    case SQL_DESC_SCALE:
        return Small(binding.scale < 0 ? 0 : static_cast<SQLULEN>(binding.scale));
    case SQL_DESC_PARAMETER_TYPE:
        return Small(static_cast<SQLULEN>(binding.direction));
    case SQL_DESC_NAME:
        return {binding.name};
    case SQL_DESC_UNNAMED:
        return Small(binding.name.empty() ? SQL_UNNAMED : SQL_NAMED);
    case SQL_DESC_NULLABLE:
        return Small(SQL_NULLABLE);
    default:
        throw Failure{"HY091", "Invalid descriptor field identifier"};
    }
}

} // namespace korvelsql
