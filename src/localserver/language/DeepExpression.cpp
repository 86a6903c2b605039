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

bool IsWordCharacter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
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
    const std::string &sql = term.sql;
    const auto leaf = [&](std::string text, bool isParameter) {
        auto known = std::find(leaves.begin(), leaves.end(), text);
        if (known == leaves.end())
            known = leaves.insert(leaves.end(), std::move(text));
        const std::string number = "?" + std::to_string(known - leaves.begin() + 1);
        inner += isParameter ? number : "(" + number + " COLLATE KORVEL)";
    };
    for (std::size_t i = 0; i < sql.size();) {
        const auto whole = std::find_if(opaque.begin(), opaque.end(), [&](const std::string &text) {
            return sql.compare(i, text.size(), text) == 0;
        });
        if (whole != opaque.end()) {
            leaf(*whole, false);
            i += whole->size();
        } else if (sql[i] == '\'') {
            const std::size_t start = i++;
            while (i < sql.size() && (sql[i] != '\'' || (i + 1 < sql.size() && sql[i + 1] == '\'')))
                i += sql[i] == '\'' ? 2 : 1;
            inner.append(sql, start, ++i - start);
        } else if (sql[i] == '?') {
            const std::size_t start = i++;
            while (i < sql.size() && sql[i] >= '0' && sql[i] <= '9')
                ++i;
            leaf(sql.substr(start, i - start), true);
        } else if (IsWordCharacter(sql[i]) && (sql[i] < '0' || sql[i] > '9')) {
            const std::size_t start = i;
            while (i < sql.size() && IsWordCharacter(sql[i]))
                ++i;
            if (i == sql.size() || sql[i] != '.') {
                inner.append(sql, start, i - start);
                continue;
            }
            if (sql[++i] == '"') {
                for (++i; sql[i] != '"' || sql[i + 1] == '"'; ++i)
                    i += sql[i] == '"';
                ++i;
            } else {
                while (i < sql.size() && IsWordCharacter(sql[i]))
                    ++i;
            }
            leaf(sql.substr(start, i - start), false);
        } else if (IsWordCharacter(sql[i])) { // a number
            while (i < sql.size() && (IsWordCharacter(sql[i]) || sql[i] == '.'))
                inner += sql[i++];
        } else if (sql[i] == '"') { // a column without prefix, as in a CHECK: can't be taken out
            return term;
        } else {
            inner += sql[i++];
        }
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
