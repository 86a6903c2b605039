#pragma once

#include <QString>
#include <sql.h>
#include <sqlext.h>
#include <sqlucode.h>

// Only the database layer's own sources include this: ODBC in its Unicode form, with texts as QString.

inline SQLWCHAR *Wide(const QString &text)
{
    return reinterpret_cast<SQLWCHAR *>(const_cast<ushort *>(text.utf16()));
}

inline QString FromWide(const SQLWCHAR *text, qsizetype length)
{
    return QString(reinterpret_cast<const QChar *>(text), length);
}

// ODBC 3 numbers dates, wide texts and the newer types anew; the program knows the older numbers.
constexpr int LONG_TEXT = SQL_LONGVARCHAR, LONG_BINARY = SQL_LONGVARBINARY;

// An attribute of statements: the local server goes on finding rows while the first ones are read.
constexpr int LOCAL_SERVER_ROWS_EARLY = 1290;

constexpr int OlderTypeNumber(int type)
{
    switch (type) {
    case SQL_TYPE_DATE:
        return SQL_DATE;
    case SQL_TYPE_TIME:
    case -154: // time with a fraction
        return SQL_TIME;
    case SQL_TYPE_TIMESTAMP:
        return SQL_TIMESTAMP;
    case SQL_WCHAR:
        return SQL_CHAR;
    case SQL_WVARCHAR:
    case SQL_GUID:
    case -155: // date and time with an offset
        return SQL_VARCHAR;
    case SQL_WLONGVARCHAR:
    case -152: // xml
        return LONG_TEXT;
    default:
        return type;
    }
}
