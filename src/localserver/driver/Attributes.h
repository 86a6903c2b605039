#pragma once

#include "localserver/driver/Handles.h"

#include <variant>

namespace korvelsql
{
// An attribute or a descriptor's field as it is read: a text, a number with its size in the caller's memory, a pointer.
struct AttributeValue {
    std::variant<std::string, SQLULEN, SQLPOINTER> value;
    SQLINTEGER size = sizeof(SQLULEN); // of a number: 2, 4 or 8 bytes
};

// Texts come as they are handed in: `text` reads them when the attribute is one.
using TextReader = std::function<std::string()>;

void SetLinkAttribute(Link &link, SQLINTEGER attribute, SQLPOINTER value, const TextReader &text);
AttributeValue LinkAttribute(Link &link, SQLINTEGER attribute);

void SetStatementAttribute(Statement &statement, SQLINTEGER attribute, SQLPOINTER value);
AttributeValue StatementAttribute(Statement &statement, SQLINTEGER attribute);

void SetDescriptorField(Descriptor &descriptor, SQLSMALLINT record, SQLSMALLINT field, SQLPOINTER value,
                        const TextReader &text);
AttributeValue DescriptorField(Descriptor &descriptor, SQLSMALLINT record, SQLSMALLINT field);

void EndTransaction(Link &link, SQLSMALLINT completion);

} // namespace korvelsql
