#pragma once

// The local server as programs see it: through the driver manager.

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <sql.h>
#include <sqlext.h>
#include <string>
#include <vector>

struct OdbcError {
    std::string state;
    int native = 0;
    std::string text;
};

inline std::vector<OdbcError> ErrorsOf(SQLSMALLINT kind, SQLHANDLE handle)
{
    std::vector<OdbcError> errors;
    SQLCHAR state[6], text[1024];
    SQLINTEGER native;
    SQLSMALLINT length;
    for (SQLSMALLINT i = 1; SQL_SUCCEEDED(SQLGetDiagRec(kind, handle, i, state, &native, text, sizeof text, &length));
         ++i)
        errors.push_back({reinterpret_cast<char *>(state), native, reinterpret_cast<char *>(text)});
    return errors;
}

inline SQLCHAR *Narrow(const std::string &text)
{
    return reinterpret_cast<SQLCHAR *>(const_cast<char *>(text.c_str()));
}

class OdbcStatement
{
public:
    explicit OdbcStatement(SQLHDBC connection) { SQLAllocHandle(SQL_HANDLE_STMT, connection, &handle); }
    ~OdbcStatement() { SQLFreeHandle(SQL_HANDLE_STMT, handle); }
    OdbcStatement(const OdbcStatement &) = delete;
    OdbcStatement &operator=(const OdbcStatement &) = delete;
    operator SQLHSTMT() const { return handle; }

    SQLRETURN Run(const std::string &text) { return SQLExecDirect(handle, Narrow(text), SQL_NTS); }
    std::vector<OdbcError> Errors() const { return ErrorsOf(SQL_HANDLE_STMT, handle); }
    int Number() const // of the first error
    {
        const auto errors = Errors();
        return errors.empty() ? 0 : errors.front().native;
    }
    std::string Text(SQLUSMALLINT column) const
    {
        std::string text;
        char part[256];
        SQLLEN length = 0;
        for (;;) {
            const SQLRETURN result = SQLGetData(handle, column, SQL_C_CHAR, part, sizeof part, &length);
            if (!SQL_SUCCEEDED(result))
                return result == SQL_NO_DATA ? text : "(error)";
            if (length == SQL_NULL_DATA)
                return "NULL";
            text += part;
            if (result == SQL_SUCCESS)
                return text;
        }
    }

private:
    SQLHSTMT handle = nullptr;
};

class OdbcConnection
{
public:
    explicit OdbcConnection(const std::string &folder, const std::string &more = "Database=payroll;UID=sa;PWD=secret",
                            SQLINTEGER version = SQL_OV_ODBC3)
    {
        SQLAllocHandle(SQL_HANDLE_ENV, nullptr, &environment);
        SQLSetEnvAttr(environment, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQLLEN(version)), 0);
        SQLAllocHandle(SQL_HANDLE_DBC, environment, &handle);
        const std::string text = "Driver=" KORVEL_BUILD_DIR "/lib/libkorvelsql.so;Server=" + folder + ";" + more;
        result = SQLDriverConnect(handle, nullptr, Narrow(text), SQL_NTS, nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT);
        if (!SQL_SUCCEEDED(result))
            errors = ErrorsOf(SQL_HANDLE_DBC, handle);
    }
    ~OdbcConnection()
    {
        if (SQL_SUCCEEDED(result))
            SQLDisconnect(handle);
        SQLFreeHandle(SQL_HANDLE_DBC, handle);
        SQLFreeHandle(SQL_HANDLE_ENV, environment);
    }
    OdbcConnection(const OdbcConnection &) = delete;
    OdbcConnection &operator=(const OdbcConnection &) = delete;
    operator SQLHDBC() const { return handle; }

    void Run(const std::string &text)
    {
        OdbcStatement statement(handle);
        SQLRETURN result = statement.Run(text);
        for (;; result = SQLMoreResults(statement)) {
            if (result == SQL_ERROR)
                FAIL() << text << "\n" << statement.Errors().front().text;
            if (result == SQL_NO_DATA)
                return;
        }
    }
    // The first value of the first row; the error's number, when there is one.
    std::string Value(const std::string &text)
    {
        OdbcStatement statement(handle);
        if (!SQL_SUCCEEDED(statement.Run(text)))
            return "error " + std::to_string(statement.Number());
        return SQL_SUCCEEDED(SQLFetch(statement)) ? statement.Text(1) : "(no row)";
    }

    SQLRETURN result = SQL_ERROR;
    std::vector<OdbcError> errors;

private:
    SQLHENV environment = nullptr;
    SQLHDBC handle = nullptr;
};

// A server of its own for each test.
class OdbcTest : public testing::Test
{
protected:
    void SetUp() override
    {
        char name[] = "/tmp/korvelsql-XXXXXX";
        folder = mkdtemp(name);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    std::string folder;
};
