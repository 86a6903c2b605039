// Damaged T-SQL: the parser refuses it with an error, and a session survives it. Two seconds each as a test; by hand as
// long as KORVEL_FUZZ_SECONDS says, best under the sanitizers. KORVEL_FUZZ_SEED repeats a run.
#include "Batches.h"
#include "localserver/driver/Watchdog.h"

#include "localserver/language/Parser.h"

#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <random>
#include <sstream>

using namespace korvelsql;

namespace
{
std::vector<std::string> Samples()
{
    std::vector<std::string> samples;
    for (const auto &file : std::filesystem::directory_iterator(KORVEL_SOURCE_DIR "/tests/localserver/cases")) {
        if (file.path().extension() != ".sql")
            continue;
        std::ifstream stream(file.path());
        std::string batch;
        for (std::string line; std::getline(stream, line);) {
            if (line != "GO") {
                batch += line + "\n";
                continue;
            }
            samples.push_back(std::move(batch));
            batch.clear();
        }
    }
    std::sort(samples.begin(), samples.end());
    return samples;
}

class Damage
{
public:
    explicit Damage(unsigned seed) : random(seed), samples(Samples()) {}

    std::string Next()
    {
        std::string text = Pick(samples);
        for (std::size_t count = Below(4) + 1; count > 0; --count)
            Change(text);
        return text;
    }

private:
    std::size_t Below(std::size_t limit) { return limit ? random() % limit : 0; }
    const std::string &Pick(const std::vector<std::string> &from) { return from[Below(from.size())]; }

    void Change(std::string &text)
    {
        static const std::vector<std::string> pieces = {
            "(",          ")",         "'",        "\"",     "[",
            "]",          ",",         ";",        "--",     "/*",
            "*/",         "@",         "@@",       "#",      ".",
            "..",         "=",         "<",        ">=",     "+",
            "-",          "~",         " SELECT ", " FROM ", " WHERE ",
            " NOT ",      " NULL ",    " CASE ",   " WHEN ", " END ",
            " BEGIN ",    " UNION ",   " JOIN ",   " ON ",   " GROUP BY ",
            " ORDER BY ", " TOP ",     " INTO ",   " EXEC ", " DECLARE ",
            " SET ",      " IF ",      " ELSE ",   " AS ",   " OVER (",
            " IN (",      " EXISTS (", "0x",       "1e",     "1.",
            "$",          "N'",        "\xff",     "\xc3",   "99999999999999999999999999999999999999999"};
        const std::size_t from = Below(text.size() + 1), to = std::min(text.size(), from + Below(20));
        switch (Below(5)) {
        case 0:
            text.erase(from, to - from);
            break;
        case 1:
            text.insert(from, Pick(pieces));
            break;
        case 2:
            text.insert(Below(text.size() + 1), text.substr(from, to - from));
            break;
        case 3: { // a piece of another batch
            const std::string &other = Pick(samples);
            const std::size_t start = Below(other.size());
            text.insert(from, other.substr(start, Below(80)));
            break;
        }
        default:
            if (!text.empty())
                text[Below(text.size())] = static_cast<char>(Below(256));
        }
    }

    std::mt19937 random;
    std::vector<std::string> samples;
};

// The same damage each time, so that nobody's work fails by an old fault; KORVEL_FUZZ_SEED looks for new ones.
unsigned Seed()
{
    const char *seed = std::getenv("KORVEL_FUZZ_SEED");
    return seed ? static_cast<unsigned>(std::strtoul(seed, nullptr, 10)) : 1;
}

template <typename Work> void Repeat(Work work)
{
    const char *given = std::getenv("KORVEL_FUZZ_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(given ? std::atoi(given) : 2);
    while (std::chrono::steady_clock::now() < end)
        for (int i = 0; i < 20; ++i)
            work();
}

} // namespace

TEST(Fuzz, TheParserTakesOrRefusesAnyText)
{
    const unsigned seed = Seed();
    SCOPED_TRACE("KORVEL_FUZZ_SEED=" + std::to_string(seed));
    Damage damage(seed);
    Repeat([&] {
        const std::string text = damage.Next();
        try {
            const std::vector<Token> tokens = Cut(text, {});
            Parser(text, tokens).ParseBatch();
        } catch (const Error &error) {
            ASSERT_NE(error.number, 0) << text;
        }
    });
}

TEST(Fuzz, ASessionSurvivesAnyBatch)
{
    const unsigned seed = Seed();
    SCOPED_TRACE("KORVEL_FUZZ_SEED=" + std::to_string(seed));
    Damage damage(seed);
    const TestServer server;
    Client client(server);
    const char *trace = std::getenv("KORVEL_FUZZ_TRACE"); // a file that holds the batch which is running
    Repeat([&] {
        std::string text = damage.Next();
        if (text.find("WAITFOR") != text.npos || text.find("WHILE") != text.npos || text.find("GOTO") != text.npos)
            return; // could run for ever
        if (trace)
            std::ofstream(trace) << text;
        const Watchdog watchdog(*client.connection, 5); // nor may a join of everything with everything
        client(text);
    });
    EXPECT_EQ(client("IF @@TRANCOUNT > 0 ROLLBACK SELECT 1 AS one"), "columns: one\n1\n") << client.messages;
}

// What the one above has found.
TEST(Fuzz, ARollbackLeavesTheTemporaryDatabase)
{
    const TestServer server;
    Client client(server);
    client("CREATE TABLE t (a int)");
    client("BEGIN TRANSACTION INSERT t VALUES (1) EXEC sp_help ROLLBACK");
    EXPECT_EQ(client("SELECT 1 AS one"), "columns: one\n1\n") << client.messages;
}
