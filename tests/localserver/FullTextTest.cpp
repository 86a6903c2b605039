#include "localserver/values/FullText.h"
#include "localserver/values/Error.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <zip.h>

#include <fstream>
#include <string>
#include <vector>

using namespace korvelsql;

namespace
{
class FullTextTest : public testing::Test
{
protected:
    FullTextTest()
    {
        sqlite3_open(":memory:", &db);
        Do("CREATE VIRTUAL TABLE t USING fts5(text, " + std::string(FullTextTokenizer()) + ")");
        Do("INSERT INTO t "
           "VALUES ('Certified welder, managed a crew of 12 at the shipyard'),('Tax accountant. Manages audits; CJexPlusJexPlus programmer'),('Project manager for tax software'),('Running a local winery')");
    }
    ~FullTextTest() override { sqlite3_close(db); }
    void Do(const std::string &sql)
    {
        ASSERT_EQ(sqlite3_exec(db, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sql;
    }

    // The numbers of the rows found: "1 3"
    std::string Find(const std::string &query)
    {
        sqlite3_stmt *statement = nullptr;
        sqlite3_prepare_v2(db, "SELECT rowid FROM t WHERE t MATCH ?1 ORDER BY rowid", -1, &statement, nullptr);
        sqlite3_bind_text(statement, 1, query.c_str(), -1, SQLITE_TRANSIENT);
        std::string found;
        int result;
        while ((result = sqlite3_step(statement)) == SQLITE_ROW)
            found += (found.empty() ? "" : " ") + std::to_string(sqlite3_column_int(statement, 0));
        if (result != SQLITE_DONE)
            found = std::string(sqlite3_errmsg(db)) + " in " + query;
        sqlite3_finalize(statement);
        return found;
    }
    std::string Contains(const char *condition)
    {
        try {
            return Find(ContainsQuery(condition, [](std::string_view prefix) {
                return prefix == "loc" ? std::vector<std::string>{"local"} : std::vector<std::string>{};
            }));
        } catch (const Error &error) {
            return "error " + std::to_string(error.number);
        }
    }

    sqlite3 *db = nullptr;
};

TEST_F(FullTextTest, Conditions)
{
    const std::vector<std::pair<const char *, const char *>> cases = {
        {"tax", "2 3"},
        {"TAX AND accountant", "2"},
        {"tax AND NOT manager", "2"},
        {"tax & ! manager", "2"},
        {"welder OR accountant AND audits", "1 2"},
        {"(welder OR accountant) AND tax", "2"},
        {"\"project manager\"", "3"},
        {"\"manager project\"", ""},
        {"\"manag*\"", "1 2 3"},
        {"manag*", ""},
        {"\"loc win*\"", "4"},
        {"(\"CJexPlusJexPlus\" OR \"C++\")", "2"},
        {"welder NEAR shipyard", "1"},
        {"NEAR((tax, software), 1)", "3"},
        {"NEAR((project, software), 1)", ""},
        {"FORMSOF(INFLECTIONAL, manage)", "1 2"},
        {"FORMSOF(INFLECTIONAL, ran)", "4"},
        {"ISABOUT(tax WEIGHT(0.8), winery WEIGHT(0.2))", "2 3 4"},
        {"tax accountant", "error 7603"},
        {"tax AND", "error 7603"},
        {"\"tax", "error 7603"},
        {"the AND tax", "error 7619"},
        {"", "error 7645"},
    };
    for (const auto &[condition, found] : cases)
        EXPECT_EQ(Contains(condition), found) << condition;
}

TEST_F(FullTextTest, FreeText)
{
    EXPECT_EQ(Find(FreeTextQuery("who runs the audit?")), "2 4");
    EXPECT_THROW(FreeTextQuery("the and of"), Error);
}

TEST_F(FullTextTest, DocumentsAreReadWithoutTheirCodes)
{
    EXPECT_EQ(
        DocumentText(
            "{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}}{\\*\\generator x;}\\f0 Welder\\par \\b caf\\'e9\\b0  \\u8364?5}",
            ""),
        "Welder\ncaf\xC3\xA9 \xE2\x82\xAC"
        "5");
    EXPECT_EQ(DocumentText("<style>p{}</style><p>A &amp; B</p>", ".html"), "  A & B ");
    EXPECT_EQ(DocumentText("caf\xE9", "txt"), "caf\xC3\xA9");
    EXPECT_EQ(DocumentText("\x01\x02", "jpg"), "");
    EXPECT_EQ(DocumentText("PK\x03\x04 damaged", "docx"), "");
}

TEST_F(FullTextTest, OfficeFilesAreUnpacked)
{
    const std::string name = testing::TempDir() + "resume.docx";
    const std::string page = "<w:p><w:r><w:t>Wel</w:t></w:r><w:r><w:t>der</w:t></w:r></w:p><w:p>R&amp;D</w:p>";
    zip_t *archive = zip_open(name.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(archive, "word/document.xml", zip_source_buffer(archive, page.data(), page.size(), 0), 0);
    ASSERT_EQ(zip_close(archive), 0);
    std::ifstream file(name, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator(file)), std::istreambuf_iterator<char>());
    EXPECT_EQ(DocumentText(bytes, ".docx"), "\nWelder\n\nR&D\n");

    const std::string pdf = DocumentText(
        "%PDF-1.1\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj\n"
        "3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>endobj\n"
        "4 0 obj<</Length 33>>stream\nBT /F 12 Tf 9 9 Td(Welder)Tj ET\nendstream endobj\n"
        "5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj\ntrailer<</Root 1 0 R>>",
        "pdf");
    EXPECT_TRUE(pdf.starts_with("Welder")) << pdf;
}

} // namespace
