// A session on a server of its own, and what batches answer, as text: a line a result.
#pragma once

#include "localserver/Session.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Folder.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

namespace korvelsql
{
inline std::string Shown(const Value &value)
{
    const Type &type = value.GetType();
    if (value.IsNull())
        return "NULL";
    if (type.IsBinary() && type.id != TypeId::UniqueIdentifier) {
        std::string text = "0x";
        char digits[3];
        for (unsigned char byte : value.Bytes())
            text.append((std::snprintf(digits, sizeof digits, "%02X", byte), digits));
        return text;
    }
    if (type.IsText())
        return value.Bytes().empty() ? "''" : value.Bytes();
    if (type.IsFloat()) {
        char text[40];
        std::snprintf(text, sizeof text, "%.15g", value.Float());
        return text;
    }
    Settings settings;
    if (type.IsMoney())
        return Convert(value, Type(TypeId::VarChar, 40), settings, 2).Bytes();
    if (type.id == TypeId::Date)
        return Convert(value, Type(TypeId::VarChar, 40), settings, 23).Bytes();
    if (type.id == TypeId::DateTime || type.id == TypeId::SmallDateTime)
        return Convert(Convert(value, TypeId::DateTime, settings), Type(TypeId::VarChar, 40), settings, 121).Bytes();
    return value.ToString();
}

// What a caller sees that reads all results and stops at the first error.
class Answers : public Results
{
public:
    void Columns(std::vector<ResultColumn> given) override
    {
        columns = std::move(given);
        std::string names;
        for (const ResultColumn &column : columns)
            names += (names.empty() ? "" : " | ") + (column.name.empty() ? "''" : column.name);
        Line("columns: " + names);
    }
    void Row(sqlite3_stmt *row) override
    {
        std::vector<Value> values;
        for (const ResultColumn &column : columns)
            values.push_back(Value::Column(row, static_cast<int>(values.size()), column.type));
        Row(values);
    }
    void Row(std::span<const Value> row) override
    {
        std::string line;
        for (const Value &value : row)
            line += (&value == row.data() ? "" : " | ") + Shown(value);
        Line(line);
    }
    void EndRows() override {}
    void Count(std::int64_t rows) override
    {
        if (rows > 0)
            Line("rows: " + std::to_string(rows));
    }
    void Show(const Message &message) override
    {
        messages += message.text + "\n";
        if (message.IsError() && !failed) {
            Line("error: " + std::to_string(message.number));
            lastError = message;
            failed = true;
        }
    }

    std::string text, messages;
    Message lastError;
    bool failed = false;

private:
    void Line(const std::string &line)
    {
        if (!failed)
            text += line + "\n";
    }
    std::vector<ResultColumn> columns;
};

// A folder that becomes a server with the first connection, and goes with this object.
class TestServer
{
public:
    TestServer()
    {
        char name[] = "/tmp/korvelsql-XXXXXX";
        folder = mkdtemp(name);
        setenv("KORVELSQL_FOLDER", folder.c_str(), 1);
    }
    ~TestServer() { std::filesystem::remove_all(folder); }
    std::unique_ptr<Connection> Connect(const std::string &database = "cases") const
    {
        return std::make_unique<Connection>(
            ConnectRequest{.server = "(local)", .database = database, .user = "sa", .password = "secret"});
    }
    std::string folder;
};

class Client
{
public:
    explicit Client(const TestServer &server) : connection(server.Connect()), session(*connection) {}
    std::string operator()(std::string_view batch)
    {
        Answers answers;
        session.Run(batch, {}, answers);
        messages = answers.messages;
        lastError = answers.lastError;
        return answers.text;
    }
    std::unique_ptr<Connection> connection;
    Session session;
    std::string messages;
    Message lastError;
};

} // namespace korvelsql
