// Runs the T-SQL of cases/*.sql and compares the answers with the .out beside it. A line "GO" ends a batch; all batches
// of a file share a connection with the settings that the program makes after connecting.
#include "Batches.h"

#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <sstream>

using namespace korvelsql;

namespace
{
std::string Read(const std::filesystem::path &path)
{
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

std::vector<std::string> Batches(const std::string &text)
{
    std::vector<std::string> batches{""};
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (std::regex_match(line, std::regex("\\s*[gG][oO]\\s*")))
            batches.emplace_back();
        else
            batches.back() += line + "\n";
    }
    std::erase_if(batches, [](const std::string &batch) { return batch.find_first_not_of(" \t\r\n") == batch.npos; });
    return batches;
}

// The answers to each batch: "== name" and what follows it.
std::vector<std::string> Expected(const std::string &text)
{
    std::vector<std::string> answers;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("== "))
            answers.emplace_back();
        else
            answers.back() += line + "\n";
    }
    return answers;
}

class Cases : public testing::TestWithParam<std::string>
{
};

} // namespace

TEST_P(Cases, AnswerLikeSqlServer)
{
    const std::filesystem::path file = std::string(KORVEL_SOURCE_DIR "/tests/localserver/cases/") + GetParam();
    if (GetParam() == "refused")
        setenv("KORVELSQL_STRICT", "1", 1);
    const TestServer server;
    Client client(server);
    unsetenv("KORVELSQL_STRICT");
    for (const char *setting : {"SET ANSI_NULLS OFF", "SET ANSI_PADDING OFF", "SET ANSI_WARNINGS OFF",
                                "SET XACT_ABORT ON", "SET CONCAT_NULL_YIELDS_NULL OFF"})
        client(setting);
    const std::vector<std::string> batches = Batches(Read(file.string() + ".sql"));
    const std::vector<std::string> expected = Expected(Read(file.string() + ".out"));
    ASSERT_EQ(batches.size(), expected.size());
    for (std::size_t i = 0; i < batches.size(); ++i) {
        const std::string answer = client(batches[i]);
        EXPECT_EQ(answer, expected[i]) << batches[i] << client.messages;
    }
}

INSTANTIATE_TEST_SUITE_P(Files, Cases,
                         testing::Values("expressions", "strings", "dates", "queries", "changes", "control",
                                         "procedures", "errors", "transactions", "schema", "payroll", "fulltext",
                                         "functions", "more", "planning", "details", "refused"),
                         [](const auto &info) { return info.param; });
