#include "foundation/values/TextLib.h"
#include "foundation/database/FullText.h"

TEST(TextLib, ReadsWholeNumbers)
{
    const std::pair<const char *, int> cases[] = {
        {"", 0},
        {" 42 ", 42},
        {"12.50", 12},
        {"-7 days", -7},
        {"-12.50", -12},
        {"+3", 3},
        {"$1F", 31},
        {"0x1f", 31},
        {"Xavier", 0},
        {"word", 0},
        {"2147483647", 2147483647},
        {"-2147483648", INT_MIN},
        {"5035550100", 0},
        {"99999999999999999999", 0},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(JexStrToInt(text), expected) << text;
    EXPECT_EQ(AccountText("1200 Cash", true), "1200");
    EXPECT_EQ(AccountText(" ", true), "NULL");
    EXPECT_EQ(AccountText(" ", false), "0");
}

TEST(TextLib, ReadsFractions)
{
    const std::pair<const char *, double> cases[] = {
        {"$1,234.50", 1234.5}, {"($1,234.50)", -1234.5}, {" (12)", -12}, {"1e3", 1000}, {"", 0}, {"n/a", 0}, {"nan", 0},
        {"12 hours", 0},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(JexStrToFloat(text), expected) << text;
}

// Banks and offices refuse or misread what isn't a letter of theirs.
TEST(TextLib, NamesInFilesWithFixedPlacesKeepTheirLetters)
{
    EXPECT_EQ(PlainLetters("O\u2019Keefe\u2013\u00d0uri\u0107 \u02bbIolani \u201cNguy\u1ec5n\u201d"),
              "O'Keefe-Duric 'Iolani \"Nguyen\"");
}

TEST(TextLib, QuotesForSQL)
{
    EXPECT_EQ(dquote("O'Brien "), "O''Brien");
    EXPECT_EQ(NULLorQuotedStr(" O'Brien ", false), "' O''Brien '");
    EXPECT_EQ(NULLorQuotedStr(" O'Brien "), "'O''Brien'");
    EXPECT_EQ(NULLorQuotedStr("Null"), "'Null'") << "a surname";
    EXPECT_EQ(QuotedStr("C:\\in\\\r\nC:\\out"), "'C:\\in\\\\\r\n\r\nC:\\out'") << "or the server joins the lines";
    EXPECT_EQ(NULLorQuotedStr("  ", true, "0"), "0");
    EXPECT_EQ(ReQuote("O''Brien"), "O'Brien");
    EXPECT_EQ(BuildSQLInList({"a ", "b'c"}), "'a','b''c' ");
    EXPECT_EQ(BuildSQLInList({}), "");
}

TEST(TextLib, TakesTokens)
{
    QString text = "a; b";
    EXPECT_EQ(GetSemicolonToken(text), "a");
    EXPECT_EQ(text, " b");
    text = "a   b";
    EXPECT_EQ(GetToken(text, " "), "a");
    EXPECT_EQ(GetToken(text, " "), "b");
    EXPECT_EQ(text, "");

    EXPECT_EQ(GetLastToken("one two  ", ' '), "two");
    EXPECT_EQ(GetLastToken("one", ';'), "one");
    EXPECT_EQ(GetBracketedValue("Smith (Bob) (1234)", '(', ')'), "1234");
    EXPECT_EQ(GetBracketedValue("Smith (12", '(', ')'), "12");
    EXPECT_EQ(GetBracketedValue("Smith", '(', ')'), "");
    EXPECT_EQ(GetCode("OR - Oregon"), "OR");
}

TEST(TextLib, FiltersAndPads)
{
    EXPECT_EQ(DoubleAmpersand("A & B && C"), "A && B && C");
    EXPECT_EQ(NoAmpersand("&Save "), "Save");
    EXPECT_EQ(RemoveLastComma("a, b, "), "a, b ");
    EXPECT_EQ(TranslateStr("Yes yes", "YES", "no"), "no no");
    EXPECT_EQ(CharCount("Banana", 'A', true), 3);
    EXPECT_EQ(LeftPad("12345", 3, '0'), "345");
    EXPECT_EQ(LeftPad("7", 3, '0'), "007");
    EXPECT_EQ(RightPad("12345", 3), "123");
    EXPECT_EQ(Right("ab", 5), "ab");
    EXPECT_EQ(Pluralize("day", "s", true, 0), "days");
    EXPECT_EQ(Pluralize("child", "children", false, 2), "children");
    EXPECT_EQ(Pluralize("day", "s", true, 1), "day");
    EXPECT_EQ(WordWrap("the quick brown fox", 10), "the quick\rbrown fox");
    EXPECT_EQ(WordWrap("incomprehensible", 10), "incomprehe\rnsible");
}

TEST(TextLib, TestsTexts)
{
    EXPECT_TRUE(IsNumeric("-1.5"));
    EXPECT_FALSE(IsNumeric("1 "));
    EXPECT_FALSE(IsInteger("2147483648"));
    EXPECT_FALSE(IsInteger("-1"));
    EXPECT_TRUE(IsAlphaNumeric(" A1 "));
    EXPECT_FALSE(IsAlphaNumeric("A-1"));
    int next = -1;
    EXPECT_TRUE(StringBeginsWith("SELECT 1", "select ", &next));
    EXPECT_EQ(next, 7);
    EXPECT_TRUE(SubStringsSame("abcdef", "xxcd", 2, 3, 3));
    EXPECT_FALSE(SubStringsSame("abcdef", "", 2, 3, 3));
}

TEST(TextLib, KeepsMostRecentEntries)
{
    QStringList list = {"one", "two", "three"};
    AddToBeginOfList("TWO", list, 0, 3);
    EXPECT_EQ(list, QStringList({"two", "one", "three"}));
    AddToBeginOfList("four", list, 0, 3);
    EXPECT_EQ(list, QStringList({"four", "two", "one"}));
    AddToBeginOfList("  ", list, 0, 1);
    EXPECT_EQ(list.size(), 3);
}

TEST(TextLib, ScramblesBothWays)
{
    const QString text = QString("A rather long password of forty letters!") + QChar(0x20AC);
    EXPECT_NE(Encrypt(text), text);
    EXPECT_EQ(Encrypt(Encrypt(text)), text);
    EXPECT_EQ(Encrypt(Encrypt(text, 77), 77), text);
}

TEST(FullText, FindsTheLanguageC)
{
    EXPECT_EQ(ReplaceCAndCPlusPlus("Knows C and C++"), "KNOWS JexCee AND CJEXPLUSJEXPLUS");
    EXPECT_EQ(RTFasTXT("Basic, C\r\nC, C#\r\n"), "BASIC, JexCee JexCee, C### ");
    EXPECT_EQ(ReplaceCPlusPlusWithMoreDetails(ReplaceCAndCPlusPlusInCriteria("\"C++\" AND \"C\"")),
              "(\"CJexPlusJexPlus\" OR \"C++\") AND \"JexCee\"");
    EXPECT_EQ(ReplaceCPlusPlusWithMoreDetails(ReplaceCAndCPlusPlusInCriteria("\"Visual C++\" AND NOT c++")),
              "(\"Visual CJexPlusJexPlus\" OR \"Visual C++\") AND NOT (\"CJexPlusJexPlus\" OR \"C++\")");
    EXPECT_EQ(ReplaceCPlusPlusWithMoreDetails(ReplaceCAndCPlusPlusInCriteria("(forklift NEAR C++) OR Basic")),
              "((forklift NEAR \"CJexPlusJexPlus\" OR forklift NEAR \"C++\")) OR Basic");
}
