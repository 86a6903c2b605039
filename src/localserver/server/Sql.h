#pragma once

#include "localserver/values/Error.h"

#include <cstdint>
#include <sqlite3.h>
#include <string>
#include <string_view>

namespace korvelsql
{
// One statement on SQLite, for the server's own tables: Sql(db, "SELECT ... WHERE id = ?").With(id), then Row() until
// it is false.
class Sql
{
public:
    Sql(sqlite3 *db, std::string_view text) : db(db)
    {
        if (sqlite3_prepare_v2(db, text.data(), static_cast<int>(text.size()), &statement, nullptr) != SQLITE_OK)
            Fail();
    }
    ~Sql() { sqlite3_finalize(statement); }
    Sql(const Sql &) = delete;
    Sql &operator=(const Sql &) = delete;

    template <class... Values> Sql &With(const Values &...values)
    {
        int place = 0;
        (Bind(++place, values), ...);
        return *this;
    }
    Sql &Reset()
    {
        sqlite3_reset(statement);
        return *this;
    }
    bool Row()
    {
        const int code = sqlite3_step(statement);
        if (code != SQLITE_ROW && code != SQLITE_DONE)
            Fail();
        return code == SQLITE_ROW;
    }
    void Run()
    {
        while (Row()) {
        }
    }

    std::int64_t Int(int column) const { return sqlite3_column_int64(statement, column); }
    bool IsNull(int column) const { return sqlite3_column_type(statement, column) == SQLITE_NULL; }
    std::string Text(int column) const
    {
        const void *bytes = sqlite3_column_blob(statement, column);
        return bytes ? std::string(static_cast<const char *>(bytes), sqlite3_column_bytes(statement, column)) : "";
    }

private:
    void Bind(int place, std::string_view text)
    {
        sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
    }
    void Bind(int place, const std::string *text) // nullptr: NULL
    {
        text ? Bind(place, std::string_view(*text)) : Bind(place, nullptr);
    }
    void Bind(int place, const char *text) { Bind(place, std::string_view(text)); }
    void Bind(int place, const std::string &text) { Bind(place, std::string_view(text)); }
    void Bind(int place, std::int64_t number) { sqlite3_bind_int64(statement, place, number); }
    void Bind(int place, int number) { sqlite3_bind_int64(statement, place, number); }
    void Bind(int place, bool flag) { sqlite3_bind_int64(statement, place, flag); }
    void Bind(int place, std::nullptr_t) { sqlite3_bind_null(statement, place); }

    [[noreturn]] void Fail()
    {
        const int code = sqlite3_errcode(db);
        if (code == SQLITE_BUSY || code == SQLITE_LOCKED)
            throw Error(1222, "Lock request time out period exceeded.");
        throw Error(823, std::string("The server's own data could not be read or written: ") + sqlite3_errmsg(db), 24);
    }

    sqlite3 *db;
    sqlite3_stmt *statement = nullptr;
};

inline void Execute(sqlite3 *db, const std::string &text)
{
    char *message = nullptr;
    if (const int code = sqlite3_exec(db, text.c_str(), nullptr, nullptr, &message); code != SQLITE_OK) {
        const std::string reason = message ? message : sqlite3_errstr(code);
        sqlite3_free(message);
        if (code == SQLITE_BUSY || code == SQLITE_LOCKED)
            throw Error(1222, "Lock request time out period exceeded.");
        throw Error(823, "The server's own data could not be read or written: " + reason, 24);
    }
}

// Whether a foreign key is broken that PRAGMA defer_foreign_keys leaves for later.
inline bool HasBrokenKeys(sqlite3 *db)
{
    int broken = 0, most = 0;
    sqlite3_db_status(db, SQLITE_DBSTATUS_DEFERRED_FKS, &broken, &most, 0);
    return broken != 0;
}

// A name as SQLite's identifier: "it""s".
inline std::string Quoted(std::string_view name)
{
    std::string text;
    text.reserve(name.size() + 2);
    text = '"';
    text += name;
    for (std::size_t at = 0; (at = text.find('"', at + 1)) != text.npos; ++at)
        text.insert(at, 1, '"');
    return text += '"';
}

} // namespace korvelsql
