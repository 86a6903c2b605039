#pragma once

#include "localserver/driver/Diagnostics.h"
#include "localserver/driver/RowStore.h"
#include "localserver/values/Settings.h"

namespace korvelsql
{
// ---- from the server to the caller

// Where a value goes: a bound column, or the buffer of SQLGetData.
struct Target {
    SQLSMALLINT cType = SQL_C_DEFAULT;
    void *data = nullptr;
    SQLLEN room = 0;             // bytes
    SQLLEN *length = nullptr;    // bytes of the whole rest
    SQLLEN *indicator = nullptr; // often the same place
    int scale = -1;              // of a SQL_C_NUMERIC: -1 as the column's
};

// How much of a value SQLGetData has handed out already.
struct Progress {
    std::size_t given = 0;
    bool isDone = false;
    bool isPrepared = false;
    std::string text;
    std::u16string wide;
};

// Hands a value out. SQL_NO_DATA when all of it was given before. Throws Failure for conversions that don't exist or
// don't fit; a cut value is a warning.
SQLRETURN Deliver(const Cell &cell, const Type &type, const Target &target, Progress &progress,
                  Diagnostics &diagnostics);

// The C type that SQL_C_DEFAULT means.
SQLSMALLINT DefaultCType(int sqlType);
SQLLEN FixedSize(SQLSMALLINT cType); // 0 for texts and binaries

Cell CellOf(const Value &value); // points into the value

// ---- from the caller to the server

Type TypeOf(SQLSMALLINT sqlType, SQLULEN columnSize, int digits);

// A parameter's value. `length` is its bytes, SQL_NTS or SQL_NULL_DATA.
Value ValueIn(SQLSMALLINT cType, const void *data, SQLLEN length, const Type &type, Settings &settings);

} // namespace korvelsql
