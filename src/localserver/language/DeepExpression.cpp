// SQLite's parser takes expressions of a certain depth only. What is deeper inside becomes a statement of its own.
#include "localserver/language/SqlText.h"
#include "localserver/server/Connection.h"

#include <algorithm>
#include <sqlite3.h>

namespace korvelsql
{
namespace
{
constexpr int deepest = 11; // of 100 places on SQLite's parser stack each bracket takes up to five

int DepthOf(std::string_view sql)
{
    int depth = 0, most = 0;
    bool quoted = false;
    for (const char c : sql) {
        quoted ^= c == '\'';
        if (quoted)
            continue;
        depth += (c == '(') - (c == ')');
        most = std::max(most, depth);
    }
    return most;
}

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool IsWordCharacter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || IsDigit(c) || c == '_';
}

template <class Is> std::size_t LengthOf(std::string_view text, Is is)
{
    return static_cast<std::size_t>(std::find_if_not(text.begin(), text.end(), is) - text.begin());
}

// 'text' or "name" with which this begins; a quote inside is doubled.
std::size_t QuotedLength(std::string_view text)
{
    const char quote = text[0];
    std::size_t i = 1;
    while (i < text.size() && (text[i] != quote || (i + 1 < text.size() && text[i + 1] == quote)))
        i += text[i] == quote ? 2 : 1;
    return std::min(i + 1, text.size());
}

// What an expression begins with.
struct Piece {
    enum Kind {
        Plain,     // stays as it is
        Value,     // must be handed to a statement of its own: a column
        Parameter, // the same, of the whole statement
        Bare       // a column without prefix, as in a CHECK: can't be taken out
    };
    Kind kind;
    std::size_t length;
};

Piece FirstPiece(std::string_view sql)
{
    if (sql[0] == '\'')
        return {Piece::Plain, QuotedLength(sql)};
    if (sql[0] == '"')
        return {Piece::Bare, QuotedLength(sql)};
    if (sql[0] == '?')
        return {Piece::Parameter, 1 + LengthOf(sql.substr(1), IsDigit)};
    if (IsDigit(sql[0]))
        return {Piece::Plain, LengthOf(sql, [](char c) { return IsWordCharacter(c) || c == '.'; })};
    if (!IsWordCharacter(sql[0]))
        return {Piece::Plain, 1};
    const std::size_t word = LengthOf(sql, IsWordCharacter);
    const std::string_view column = word < sql.size() && sql[word] == '.' ? sql.substr(word + 1) : std::string_view();
    if (column.empty())
        return {Piece::Plain, word};
    return {Piece::Value, word + 1 + (column[0] == '"' ? QuotedLength(column) : LengthOf(column, IsWordCharacter))};
}

} // namespace

// The part of an expression that is nested too deeply, as a statement of its own: "korvel_part"(id, its columns ...).
class PartSource : public ValueSource
{
public:
    PartSource(Connection &connection, std::string sql) : connection(connection), sql(std::move(sql)) {}
    ~PartSource() override { sqlite3_finalize(idle); }

    void Compute(sqlite3_context *context, std::span<sqlite3_value *const> arguments) override
    {
        sqlite3_stmt *statement = std::exchange(idle, nullptr);
        if (!statement && sqlite3_prepare_v2(connection.Handle(), sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
            throw connection.ErrorOf(sqlite3_errcode(connection.Handle()));
        struct GiveBack {
            sqlite3_stmt *statement;
            PartSource &part;
            ~GiveBack()
            {
                sqlite3_reset(statement);
                if (part.idle)
                    sqlite3_finalize(statement);
                else
                    part.idle = statement;
            }
        } giveBack{statement, *this};
        for (std::size_t i = 0; i < arguments.size(); ++i)
            sqlite3_bind_value(statement, static_cast<int>(i + 1), arguments[i]);
        const int code = sqlite3_step(statement);
        if (code != SQLITE_ROW)
            throw connection.ErrorOf(code);
        sqlite3_result_value(context, sqlite3_column_value(statement, 0));
    }
    void Produce(std::span<sqlite3_value *const>, const Emit &) override {}

private:
    Connection &connection;
    std::string sql;
    sqlite3_stmt *idle = nullptr;
};

Term Binder::Shallow(Term term)
{
    const auto isPart = [&](const auto &part) { return part.second == term.sql; };
    if (term.sql.size() < 60 || DepthOf(term.sql) <= deepest || std::any_of(parts.begin(), parts.end(), isPart))
        return term;
    if (const auto known = parts.find(term.sql); known != parts.end()) {
        term.sql = known->second;
        return term;
    }
    std::vector<std::string> leaves;
    std::string inner;
    const auto leaf = [&](std::string text, bool isParameter) {
        auto known = std::find(leaves.begin(), leaves.end(), text);
        if (known == leaves.end())
            known = leaves.insert(leaves.end(), std::move(text));
        const std::string number = "?" + std::to_string(known - leaves.begin() + 1);
        inner += isParameter ? number : "(" + number + " COLLATE KORVEL)";
    };
    for (std::string_view rest = term.sql; !rest.empty();) {
        const auto whole =
            std::find_if(opaque.begin(), opaque.end(), [&](const std::string &text) { return rest.starts_with(text); });
        const Piece piece = whole == opaque.end() ? FirstPiece(rest) : Piece{Piece::Value, whole->size()};
        if (piece.kind == Piece::Bare)
            return term;
        if (piece.kind == Piece::Plain)
            inner += rest.substr(0, piece.length);
        else
            leaf(std::string(rest.substr(0, piece.length)), piece.kind == Piece::Parameter);
        rest.remove_prefix(piece.length);
    }
    if (leaves.size() > 100)
        return term;
    const auto part = std::make_shared<PartSource>(around.GetConnection(), "SELECT " + inner);
    const int id = around.Register(part);
    sentence->sources.push_back(part);
    std::string call = "korvel_part(" + std::to_string(id);
    for (const std::string &text : leaves)
        call += ", " + text;
    call += ")";
    parts[term.sql] = call;
    term.sql = std::move(call);
    term.collated = false;
    return term;
}

} // namespace korvelsql
