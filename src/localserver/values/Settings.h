#pragma once

#include "localserver/values/Error.h"

#include <array>
#include <cstdint>
#include <optional>

namespace korvelsql
{
// The settings of a session that change what expressions give, and the place where a function that SQLite calls leaves
// its error. One for each SQLite connection; it must outlive the connection.
struct Settings {
    bool ansiWarnings = true;
    bool arithAbort = true;
    bool concatNullYieldsNull = true;
    int dateFirst = 7;
    std::array<char, 3> dateOrder = {'m', 'd', 'y'}; // SET DATEFORMAT

    // Now, in 100 nanoseconds since 0001-01-01, local time and UTC: taken once a statement, so GETDATE() is the same in
    // all rows.
    int64_t now = 0;
    int64_t utcNow = 0;
    void TakeTime();

    // Set when a function failed: SQLite itself only carries the text. Take it after sqlite3_step gave SQLITE_ERROR.
    std::optional<Error> error;

    // Overflow and division by zero answer NULL when both settings are off.
    bool OverflowIsNull() const { return !ansiWarnings && !arithAbort; }
    bool overflowed =
        false; // some value became NULL so: "Arithmetic overflow occurred." (3606), 3607 for division by zero
    bool dividedByZero = false;
};

} // namespace korvelsql
