// Operators, functions and conversions computed as the translator has them computed: bound to their types, then by
// SQLite.
#include "localserver/values/DateTime.h"
#include "localserver/values/Decimal.h"
#include "localserver/values/Functions.h"
#include "localserver/values/Settings.h"
#include "localserver/values/Text.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <string>
#include <vector>

using namespace korvelsql;

namespace
{
class ValuesTest : public testing::Test
{
protected:
    ValuesTest()
    {
        sqlite3_open(":memory:", &db);
        RegisterValues(db, settings);
        settings.TakeTime();
    }
    ~ValuesTest() override { sqlite3_close(db); }

    // 'text'  N'text'  12  1.50  1e3  0xFF  NULL  and VALUE:type, as in 3/7/2011:datetime or 5:money
    Value Literal(std::string text)
    {
        if (const size_t colon = text.rfind(':'); colon != std::string::npos && text.back() != '\'') {
            std::string name = text.substr(colon + 1);
            std::optional<int> first, second;
            if (const size_t open = name.find('('); open != std::string::npos) {
                first = std::stoi(name.substr(open + 1));
                if (const size_t comma = name.find(','); comma != std::string::npos)
                    second = std::stoi(name.substr(comma + 1));
                name.resize(open);
            }
            const Type type = *TypeNamed(name, first, second, TypePlace::Conversion);
            const std::string value = text.substr(0, colon);
            return value == "NULL" ? Value(type) : Convert(Value::Text(value), type, settings);
        }
        if (text == "NULL")
            return {};
        if (text[0] == 'N')
            return Value::Bytes(Type(TypeId::NVarChar, static_cast<int>(text.size()) - 3),
                                text.substr(2, text.size() - 3));
        if (text[0] == '\'')
            return Value::Text(text.substr(1, text.size() - 2));
        if (text.starts_with("0x"))
            return Convert(Value::Text(text), Type(TypeId::VarBinary, static_cast<int>(text.size() / 2 - 1)), settings,
                           1);
        if (text.find('e') != std::string::npos)
            return Value::Float(std::stod(text));
        const ParsedDecimal parsed = *ParseDecimal(text);
        const size_t point = text.find('.');
        const int places = point == std::string::npos ? 0 : static_cast<int>(text.size() - point - 1);
        if (point != std::string::npos || parsed.number > 2147483647)
            return Value::Number(Type::Decimal(std::max(parsed.digits, std::max(places, 1)), places), parsed.number);
        Type type = TypeId::Int;
        type.precision = static_cast<uint8_t>(std::max(parsed.digits, 1));
        return Value::Number(type, parsed.number);
    }

    std::string Answer(const Computation &computation, const std::vector<Value> &values)
    {
        std::string sql = "SELECT ";
        for (size_t at = 0; at < computation.sql.size(); at++) {
            const char next = computation.sql[at + 1];
            if (computation.sql[at] != '$')
                sql += computation.sql[at];
            else if (at++; next != 'd' && next != 'o')
                sql += values[static_cast<size_t>(next - '1')].Literal();
        }
        sqlite3_stmt *statement = nullptr;
        if (sqlite3_prepare_v2(db, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
            return std::string("SQLite: ") + sqlite3_errmsg(db) + " in " + sql;
        std::string answer;
        settings.error.reset();
        if (sqlite3_step(statement) == SQLITE_ROW) {
            const Value value = Value::Column(statement, 0, computation.type);
            const bool isText = value.GetType().IsText();
            answer = value.IsNull() ? "NULL" : isText ? "[" + value.Bytes() + "]" : value.ToString();
            if (value.GetType().IsBinary())
                answer =
                    value.IsNull() ? "NULL" : Convert(value, Type(TypeId::VarChar, Type::max), settings, 1).Bytes();
            else if (value.GetType().IsMoney() && !value.IsNull())
                answer = Convert(value, Type(TypeId::VarChar, 40), settings, 2).Bytes();
            else if (value.GetType().In(TypeId::SmallDateTime, TypeId::DateTime) && !value.IsNull())
                answer = *FormatMoment(value, 121);
        } else {
            answer = settings.error ? "error " + std::to_string(settings.error->number) : sqlite3_errmsg(db);
        }
        sqlite3_finalize(statement);
        return answer;
    }

    std::vector<Operand> Operands(const std::vector<Value> &values)
    {
        std::vector<Operand> operands;
        for (const Value &value : values)
            operands.push_back({value.GetType(), &value});
        return operands;
    }

    // "7 / 2", "round(2.5, 0)", "12.50 as varchar(10)", "'x' like '%'", "1 = '1'"
    std::string Compute(const std::string &text)
    {
        try {
            std::vector<std::string> words;
            bool quoted = false;
            int depth = 0;
            const size_t open = text.find('(');
            const bool isCall = open != std::string::npos && text.back() == ')' && text.find(' ') > open;
            const std::string inner = isCall ? text.substr(open + 1, text.size() - open - 2) : text;
            const char separator = isCall ? ',' : ' ';
            words.emplace_back();
            for (const char c : inner) {
                quoted = quoted != (c == '\'');
                depth += (c == '(') - (c == ')');
                if (c == separator && !quoted && depth == 0)
                    words.emplace_back();
                else if (c != ' ' || quoted)
                    words.back() += c;
            }
            if (isCall) {
                std::vector<Value> values;
                for (const std::string &word : words) {
                    if (!word.empty())
                        values.push_back(DatePartNamed(word) && values.empty() ? Value::Text(word) : Literal(word));
                }
                return Answer(BindFunction(text.substr(0, open), Operands(values), settings), values);
            }
            if (words[0] == "-")
                return Answer(BindUnary(Operator::Negate, Operands({Literal(words[1])})[0]), {Literal(words[1])});
            if (words[1] == "as") {
                std::vector<Value> values = {Literal(words[0])};
                if (words.size() > 3)
                    values.push_back(Literal(words[3]));
                const auto operands = Operands(values);
                const Value target = Literal("NULL:" + words[2]);
                return Answer(BindConversion(operands[0], target.GetType(), Conversion::Explicit,
                                             words.size() > 3 ? &operands[1] : nullptr),
                              values);
            }
            const std::vector<Value> values = {Literal(words[0]), Literal(words[2])};
            const auto operands = Operands(values);
            constexpr std::string_view signs = "+-*/%&|^";
            if (const size_t sign = signs.find(words[1]); sign != std::string_view::npos)
                return Answer(BindOperator(static_cast<Operator>(sign), operands[0], operands[1], settings), values);
            if (words[1] == "like")
                return Answer(BindLike(operands[0], operands[1], nullptr), values);
            const Comparison comparison = BindComparison(operands[0], operands[1], words[1]);
            std::string right = comparison.right;
            right.replace(right.find("$1"), 2, "$2");
            return Answer({TypeId::Bit, "(" + comparison.left + " " + words[1] + " " + right + ")"}, values);
        } catch (const Error &error) {
            return "error " + std::to_string(error.number);
        }
    }

    struct Case {
        const char *expression, *answer;
    };
    void Check(std::initializer_list<Case> cases)
    {
        for (const Case &row : cases)
            EXPECT_EQ(Compute(row.expression), row.answer) << row.expression;
    }

    Settings settings;
    sqlite3 *db = nullptr;
};

TEST_F(ValuesTest, Arithmetic)
{
    Check({
        {"7 / 2", "3"},
        {"-7 / 2", "-3"},
        {"-7 % 3", "-1"},
        {"1.0 / 3", "0.333333"},
        {"2.0 / 3", "0.666666"},
        {"1.2345678 / 3", "0.411522600"},
        {"100.00 / 7", "14.285714"},
        {"1.0 / 3:int", "0.333333333333"},
        {"10.00 / 3:tinyint", "3.333333"},
        {"1.50 * 2.25", "3.3750"},
        {"7.5 % 2", "1.5"},
        {"10 - 0.125", "9.875"},
        {"20:money / 3", "6.6666"},
        {"20:money * 1.5", "30.00000"},
        {"20:money / 1.5", "13.3333333"},
        {"20:money + 0.125", "20.1250"},
        {"100:money / 339:money", "0.2949"},
        {"'5' + 3", "8"},
        {"'5' + '3'", "[53]"},
        {"10 - ' 4 '", "6"},
        {"'abc' * 2", "error 245"},
        {"'x' - 'y'", "error 8117"},
        {"2147483648 + 1", "2147483649"},
        {"2147483647:int + 1", "error 8115"},
        {"200:tinyint + 100:tinyint", "error 8115"},
        {"200:tinyint + 100", "300"},
        {"10 / 0", "error 8134"},
        {"5.0 / 0.0", "error 8134"},
        {"1:bit + 1", "2"},
        {"1:bit + 1:bit", "error 8117"},
        {"0x10 + 1", "17"},
        {"5 ^ 3", "6"},
        {"12345678901234567890.12 * 2.5", "30864197253086419725.300"},
        {"99999999999999999999999999999999999999 + 1", "error 8115"},
        {"2026-02-28T18:00:datetime + 1", "2026-03-01 18:00:00.000"},
        {"2/28/2026:datetime + 0.5", "2026-02-28 12:00:00.000"},
        {"7/5/2026:date + 1", "error 206"},
        {"'Due ' + 7/5/2026:datetime", "error 241"},
    });
}

TEST_F(ValuesTest, OverflowGivesNullWhenTheSessionAsksForNoError)
{
    settings.ansiWarnings = settings.arithAbort = false;
    Check({{"10 / 0", "NULL"},
           {"2147483647:int + 1", "NULL"},
           {"1234.5 as decimal(5,2)", "NULL"},
           {"'x' as int", "error 245"}});
}

TEST_F(ValuesTest, NumberFunctions)
{
    Check({
        {"round(2.5, 0)", "3.0"},
        {"round(-2.5, 0)", "-3.0"},
        {"round(123.456, 2, 1)", "123.450"},
        {"round(1250, -2)", "1300"},
        {"round(49, -2)", "0"},
        {"round(10.125:money, 2)", "10.1300"},
        {"round(995.55, -1)", "error 8115"},
        {"round(2.675e0, 2)", "2.68"},
        {"ceiling(12.01)", "13"},
        {"ceiling(-12.01)", "-12"},
        {"floor(-12.01)", "-13"},
        {"ceiling(12.01:money)", "13.0000"},
        {"abs(-12.50)", "12.50"},
        {"sign(-5)", "-1"},
        {"power(2, 10)", "1024"},
        {"power(2, -1)", "0"},
        {"power(2, 0.5)", "1"},
        {"power(2.3, 2)", "5.3"},
        {"power(2.30, 2)", "5.29"},
        {"power(2, 31)", "error 232"},
        {"sqrt(-1)", "error 3623"},
        {"log10(1000)", "3"},
        {"str(123.45)", "[       123]"},
        {"str(12.567, 8, 2)", "[   12.57]"},
        {"str(12345, 3)", "[***]"},
        {"str(123.456, 5, 3)", "[123.5]"},
        {"isnumeric('1,234')", "1"},
        {"isnumeric('$')", "1"},
        {"isnumeric('1E5')", "1"},
        {"isnumeric('')", "0"},
        {"isnumeric('12a')", "0"},
        {"isnumeric(' -5 ')", "1"},
        {"isnumeric('.')", "1"},
        {"datalength(12345)", "4"},
    });
}

TEST_F(ValuesTest, Conversions)
{
    Check({
        {"2.9:money as int", "3"},
        {"-2.9:money as int", "-3"},
        {"2.9 as int", "2"},
        {"-2.9e0 as int", "-2"},
        {"2.345 as decimal(5,2)", "2.35"},
        {"-2.345 as decimal(5,2)", "-2.35"},
        {"2.5 as decimal", "3"},
        {"'12.345' as decimal(5,2)", "12.35"},
        {"1.23456 as money", "1.2346"},
        {"1234.5 as decimal(5,2)", "error 8115"},
        {"'REG' as int", "error 245"},
        {"'12.5' as int", "error 245"},
        {"'99999999999' as int", "error 248"},
        {"'300' as tinyint", "error 244"},
        {"300 as tinyint", "error 220"},
        {"3e10 as int", "error 232"},
        {"'' as int", "0"},
        {"'' as money", "0.0000"},
        {"'' as float", "0"},
        {"'' as decimal(8,2)", "error 8114"},
        {"'$1,234.50' as money", "1234.5000"},
        {"'REG' as money", "error 235"},
        {"'1E3' as float", "1000"},
        {"'x' as float", "error 8114"},
        {"'TRUE' as bit", "1"},
        {"0.5 as bit", "1"},
        {"'yes' as bit", "error 245"},
        {"12.50 as varchar(10)", "[12.50]"},
        {"-0.5 as varchar(10)", "[-0.5]"},
        {"1234.5678:money as varchar(20)", "[1234.57]"},
        {"1234567.891:money as varchar(20) 1", "[1,234,567.89]"},
        {"-234.5:money as varchar(20) 1", "[-234.50]"},
        {"1234.5678:money as varchar(20) 2", "[1234.5678]"},
        {"123456.789e0 as varchar(20)", "[123457]"},
        {"1234567.8e0 as varchar(20)", "[1.23457e+006]"},
        {"0.00001e0 as varchar(20)", "[1e-005]"},
        {"1e0 as varchar(30) 1", "[1.0000000e+000]"},
        {"12345 as varchar(3)", "[*]"},
        {"12345 as nvarchar(3)", "error 8115"},
        {"123.45 as varchar(3)", "error 8115"},
        {"'ab' as char(5)", "[ab   ]"},
        {"'abcdef' as char(3)", "[abc]"},
        {"'abc' as varbinary(8)", "0x616263"},
        {"N'ab' as varbinary(8)", "0x61006200"},
        {"258 as binary(4)", "0x00000102"},
        {"258 as binary(1)", "0x02"},
        {"258 as binary(6)", "0x000000000102"},
        {"0x01 as binary(4)", "0x01000000"},
        {"0x4142 as varchar(10)", "[AB]"},
        {"0x4142 as varchar(10) 1", "[0x4142]"},
        {"'0x4142' as varbinary(4) 1", "0x4142"},
        {"0x00000102 as int", "258"},
        {"0xFFFFFFFF as int", "-1"},
        {"'6F9619FF-8B86-D011-B42D-00C04FC964FF' as uniqueidentifier", "6F9619FF-8B86-D011-B42D-00C04FC964FF"},
        {"'A1' as uniqueidentifier", "error 8169"},
        {"12 as text", "error 529"},
        {"7/5/2026:date as int", "error 529"},
        {"0 as datetime", "1900-01-01 00:00:00.000"},
        {"-1 as datetime", "1899-12-31 00:00:00.000"},
        {"1900-01-02T18:00:datetime as int", "2"},
        {"1900-01-02T18:00:datetime as float", "1.75"},
        {"1/2/1900:datetime as binary(8)", "0x0000000100000000"},
    });
}

TEST_F(ValuesTest, Texts)
{
    Check({
        {"'abc' = 'ABC   '", "1"},
        {"' abc' = 'abc'", "0"},
        {"'e' = '\xC3\xA9'", "0"},
        {"'\xC3\xA9' = '\xC3\x89'", "1"},
        {"'10' < '9'", "1"},
        {"'10' < 9", "0"},
        {"'012' = 12", "1"},
        {"'12.0' = 12.00", "1"},
        {"'$12' = 12:money", "1"},
        {"'10' < 9.00", "error 8115"},
        {"12.5:money > 12", "1"},
        {"0x = 0x0000", "1"},
        {"0x01 = 0x0100", "1"},
        {"0x01 < 0x0101", "1"},
        {"'x':text = 'x'", "error 402"},
        {"'9' < 'a'", "1"},
        {"'_' < '9'", "1"},
        {"'Muller' < 'M\xC3\xBCller'", "1"},
        {"'M\xC3\xBCller' < 'Mutter'", "1"},
        {"len('ab  ')", "2"},
        {"len(12345)", "5"},
        {"datalength('ab  ')", "4"},
        {"datalength(N'ab')", "4"},
        {"datalength('\xC3\xA9')", "1"},
        {"len('x':text)", "error 8116"},
        {"left('abc', 10)", "[abc]"},
        {"left('abc', -1)", "error 537"},
        {"right('000123', 3)", "[123]"},
        {"right('\xC3\xA9t\xC3\xA9', 2)", "[t\xC3\xA9]"},
        {"substring('abcdef', 5, 10)", "[ef]"},
        {"substring('abcdef', 0, 3)", "[ab]"},
        {"substring('abcdef', -1, 4)", "[ab]"},
        {"substring('abc', 9, 2)", "[]"},
        {"substring(0x010203, 2, 1)", "0x02"},
        {"substring(NULL, 2, 1)", "error 8116"},
        {"datalength(5:money)", "8"},
        {"charindex('B', 'abcb')", "2"},
        {"charindex('b', 'abcb', 3)", "4"},
        {"charindex('%', '50%')", "3"},
        {"patindex('%[0-9]%', 'AB12')", "3"},
        {"patindex('b', 'abc')", "0"},
        {"replace('ABCabc', 'b', 'x')", "[AxCaxc]"},
        {"replace('abc', '', 'x')", "[abc]"},
        {"stuff('abcdef', 2, 3, 'XY')", "[aXYef]"},
        {"stuff('123456789', 4, 0, '-')", "[123-456789]"},
        {"stuff('abc', 4, 1, 'x')", "NULL"},
        {"replicate('x', -1)", "NULL"},
        {"reverse('ab ')", "[ ba]"},
        {"ascii('\xC3\xA9')", "233"},
        {"char(128)", "[\xE2\x82\xAC]"},
        {"char(256)", "NULL"},
        {"quotename('a]b')", "[[a]]b]]"},
        {"soundex('Smith')", "[S530]"},
        {"soundex('Ashcraft')", "[A261]"},
        {"difference('Smith', 'Smythe')", "4"},
        {"rtrim(12.50)", "[12.50]"},
        {"rtrim(5:money)", "[5.00]"},
        {"N'\xC4\x80 \xE6\x97\xA5' as varchar(9)", "[A ?]"},
    });
}

TEST_F(ValuesTest, LikePatterns)
{
    const auto like = [](std::string_view text, std::string_view pattern, char32_t escape = 0) {
        return Like(text, pattern, escape);
    };
    EXPECT_TRUE(like("O'Brien", "o'b%"));
    EXPECT_TRUE(like("SQL:E19-04", "SQL:E[0-9][0-9]-%"));
    EXPECT_TRUE(like("Q5", "[^a-m]_"));
    EXPECT_FALSE(like("ab", "a_b"));
    EXPECT_TRUE(like("A-1", "A[-/]1"));
    EXPECT_TRUE(like("50% off", "50[%]%"));
    EXPECT_FALSE(like("500 off", "50[%]%"));
    EXPECT_TRUE(like("[x]", "[[]x]"));
    EXPECT_TRUE(like("a_b", "a!_b", '!'));
    EXPECT_FALSE(like("axb", "a!_b", '!'));
    EXPECT_FALSE(like("abc", "abc "));
    EXPECT_TRUE(like("abc  ", "abc"));
    EXPECT_TRUE(like("AB    ", "%B"));
    EXPECT_TRUE(like("aXbXc", "%x%c"));
    EXPECT_FALSE(like("abc", "ab[c"));
    EXPECT_TRUE(like("", "%"));
}

TEST_F(ValuesTest, ReadingDates)
{
    Check({
        {"'3/7/2011 2:35:00 PM' as datetime", "2011-03-07 14:35:00.000"},
        {"'12/31/2020  8:00 AM' as datetime", "2020-12-31 08:00:00.000"},
        {"'12-31-2026' as datetime", "2026-12-31 00:00:00.000"},
        {"'20260705' as datetime", "2026-07-05 00:00:00.000"},
        {"'2026-07-05T13:05:09' as datetime", "2026-07-05 13:05:09.000"},
        {"'2026/7/5' as datetime", "2026-07-05 00:00:00.000"},
        {"'' as datetime", "1900-01-01 00:00:00.000"},
        {"'5pm' as datetime", "1900-01-01 17:00:00.000"},
        {"'12:15 AM' as datetime", "1900-01-01 00:15:00.000"},
        {"'Mar 7 2011' as datetime", "2011-03-07 00:00:00.000"},
        {"'7 march 2011' as datetime", "2011-03-07 00:00:00.000"},
        {"'March 7, 2011 2:35PM' as datetime", "2011-03-07 14:35:00.000"},
        {"'Apr 2011' as datetime", "2011-04-01 00:00:00.000"},
        {"'1/2/49' as datetime", "2049-01-02 00:00:00.000"},
        {"'1/2/50' as datetime", "1950-01-02 00:00:00.000"},
        {"'7.3.2011' as datetime 104", "2011-03-07 00:00:00.000"},
        {"'31/12/2020' as datetime 103", "2020-12-31 00:00:00.000"},
        {"'31/12/2020' as datetime", "error 242"},
        {"'2/29/2026' as datetime", "error 242"},
        {"'2026-02-29' as date", "error 241"},
        {"'12/31/1752' as datetime", "error 242"},
        {"'soon' as datetime", "error 241"},
        {"'soon' as smalldatetime", "error 295"},
        {"'1/1/2026 10:00:00.002' as datetime", "2026-01-01 10:00:00.003"},
        {"'1/1/2026 10:00:00.005' as datetime", "2026-01-01 10:00:00.007"},
        {"'12/31/2026 23:59:59.999' as datetime", "2027-01-01 00:00:00.000"},
        {"'12:30:20:9' as datetime", "1900-01-01 12:30:20.010"},
        {"'12:30:20.9' as datetime", "1900-01-01 12:30:20.900"},
        {"'1/1/2026 10:00:00.1234' as datetime", "error 241"},
        {"'7/5/2026 12:35:29.998' as smalldatetime", "2026-07-05 12:35:00.000"},
        {"'7/5/2026 12:35:29.999' as smalldatetime", "2026-07-05 12:36:00.000"},
        {"'2026-07-05 13:05:09.1234567' as datetime2(3)", "2026-07-05 13:05:09.123"},
        {"'2026-07-05 13:05:09 +02:00' as datetimeoffset(0)", "2026-07-05 13:05:09 +02:00"},
        {"'13:05:09.5' as time(0)", "13:05:10"},
        {"isdate('12/31/2026')", "1"},
        {"isdate('31/12/2026')", "0"},
    });
    settings.dateOrder = {'d', 'm', 'y'};
    Check({{"'7/3/2011' as datetime", "2011-03-07 00:00:00.000"},
           {"'2011-07-03' as datetime", "2011-03-07 00:00:00.000"},
           {"'2011-07-03' as date", "2011-07-03"},
           {"'20110703' as datetime", "2011-07-03 00:00:00.000"}});
}

TEST_F(ValuesTest, WritingDates)
{
    const Value date = Convert(Value::Text("3/7/2011 14:05:09.120"), TypeId::DateTime, settings);
    const std::vector<std::pair<int, const char *>> styles = {{0, "Mar  7 2011  2:05PM"},
                                                              {1, "03/07/11"},
                                                              {2, "11.03.07"},
                                                              {3, "07/03/11"},
                                                              {6, "07 Mar 11"},
                                                              {7, "Mar 07, 11"},
                                                              {8, "14:05:09"},
                                                              {9, "Mar  7 2011  2:05:09:120PM"},
                                                              {10, "03-07-11"},
                                                              {12, "110307"},
                                                              {13, "07 Mar 2011 14:05:09:120"},
                                                              {14, "14:05:09:120"},
                                                              {20, "2011-03-07 14:05:09"},
                                                              {22, "03/07/11  2:05:09 PM"},
                                                              {101, "03/07/2011"},
                                                              {104, "07.03.2011"},
                                                              {107, "Mar 07, 2011"},
                                                              {111, "2011/03/07"},
                                                              {112, "20110307"},
                                                              {121, "2011-03-07 14:05:09.120"},
                                                              {126, "2011-03-07T14:05:09.120"}};
    for (const auto &[style, text] : styles)
        EXPECT_EQ(FormatMoment(date, style), text) << style;
    EXPECT_FALSE(FormatMoment(date, 99));
    Check({{"7/5/2026:date as varchar(20)", "[2026-07-05]"},
           {"7/5/2026:date as varchar(20) 100", "[Jul  5 2026]"},
           {"3/7/2011:datetime as varchar(6) 112", "[201103]"},
           {"3/7/2011:datetime as varchar(20) 99", "error 281"}});
}

TEST_F(ValuesTest, ReckoningWithDates)
{
    Check({
        {"dateadd(month, 1, '1/31/2026')", "2026-02-28 00:00:00.000"},
        {"dateadd(month, 1, '1/31/2024')", "2024-02-29 00:00:00.000"},
        {"dateadd(mm, -1, '3/31/2026')", "2026-02-28 00:00:00.000"},
        {"dateadd(year, 1, '2/29/2024')", "2025-02-28 00:00:00.000"},
        {"dateadd(quarter, 1, '11/30/2025')", "2026-02-28 00:00:00.000"},
        {"dateadd(day, 1.9, '7/5/2026')", "2026-07-06 00:00:00.000"},
        {"dateadd(minute, -1, '7/5/2026')", "2026-07-04 23:59:00.000"},
        {"dateadd(ms, 2, '7/5/2026')", "2026-07-05 00:00:00.003"},
        {"dateadd(day, 1, '12/31/9999')", "error 517"},
        {"dateadd(day, 1, 7/5/2026:date)", "2026-07-06"},
        {"dateadd(hour, 1, 7/5/2026:date)", "error 9810"},
        {"dateadd(fortnight, 1, '7/5/2026')", "error 155"},
        {"datediff(year, '12/31/2025 23:59', '1/1/2026')", "1"},
        {"datediff(month, '1/31/2026', '2/1/2026')", "1"},
        {"datediff(hour, '8:59', '9:01')", "1"},
        {"datediff(day, '7/5/2026', '6/30/2026')", "-5"},
        {"datediff(week, '7/4/2026', '7/5/2026')", "1"},
        {"datediff(week, '7/5/2026', '7/11/2026')", "0"},
        {"datediff(second, '1/1/1900', '1/1/2026')", "error 535"},
        {"datepart(week, '7/5/2026')", "28"},
        {"datepart(wk, '12/31/2026')", "53"},
        {"datepart(dw, '7/5/2026')", "1"},
        {"datepart(isowk, '1/1/2026')", "1"},
        {"datepart(isowk, '1/1/2027')", "53"},
        {"datepart(dayofyear, '7/5/2026')", "186"},
        {"datename(month, '7/5/2026')", "[July]"},
        {"datename(weekday, '7/5/2026')", "[Sunday]"},
        {"year('')", "1900"},
        {"month(31)", "2"},
        {"eomonth('2/10/2024')", "2024-02-29"},
        {"datefromparts(2026, 2, 30)", "error 289"},
    });
    settings.dateFirst = 1;
    Check({{"datepart(dw, '7/5/2026')", "7"}, {"datediff(week, '7/4/2026', '7/5/2026')", "1"}});
}

TEST_F(ValuesTest, Aggregates)
{
    sqlite3_exec(db,
                 "CREATE TABLE t (i, m, d, w, f); INSERT INTO t "
                 "VALUES (1, 100000, 800, NULL, 0.5), (2, 125000, 750, NULL, 0.25), (2, 115000, 425, NULL, NULL), "
                 "(NULL, NULL, NULL, NULL, NULL)",
                 nullptr, nullptr, nullptr);
    const auto over = [&](const char *name, const Type &type, const std::string &column) {
        Operand operand{type};
        Computation computation = BindAggregate(name, &operand);
        computation.sql.replace(computation.sql.find("$1"), 2, column);
        computation.sql += " FROM t";
        return Answer(computation, {});
    };
    EXPECT_EQ(over("SUM", Type::Decimal(5, 2), "d"), "19.75");
    EXPECT_EQ(over("AVG", Type::Decimal(5, 2), "d"), "6.583333");
    EXPECT_EQ(over("SUM", TypeId::Money, "m"), "34.0000");
    EXPECT_EQ(over("AVG", TypeId::Money, "m"), "11.3333");
    EXPECT_EQ(over("AVG", TypeId::Int, "i"), "1");
    EXPECT_EQ(over("SUM", TypeId::Int, "i * 1000000000"), "error 8115");
    EXPECT_EQ(over("AVG", TypeId::Float, "f"), "0.375");
    EXPECT_EQ(over("VAR", TypeId::Int, "i"), "0.333333");
    EXPECT_EQ(over("SUM", TypeId::Money, "w"), "NULL");
    EXPECT_THROW(over("SUM", TypeId::Bit, "i"), Error);
}

// Values keep their order in SQLite, so that indexes and comparisons need no functions.
TEST_F(ValuesTest, StoredValuesComeBackAndKeepTheirOrder)
{
    const std::vector<std::vector<Value>> ascending = {
        {Literal("-99999999999999999999.5:decimal(38,1)"), Literal("-1:decimal(38,1)"), Literal("0:decimal(38,1)"),
         Literal("7.5:decimal(38,1)")},
        {Literal("1/1/1753:datetime"), Literal("1/1/1900:datetime"), Literal("12/31/9999:datetime")},
        {Literal("2026-01-01T10:00:00+02:00:datetimeoffset"), Literal("2026-01-01T09:00:00+00:00:datetimeoffset")},
        {Literal("FFFFFFFF-0000-0000-0000-000000000001:uniqueidentifier"),
         Literal("00000000-0000-0000-0000-000000000002:uniqueidentifier")},
    };
    for (const auto &values : ascending) {
        for (size_t i = 0; i < values.size(); i++) {
            const Type &type = values[i].GetType();
            EXPECT_EQ(Answer({type, "$1"}, {values[i]}), Answer({type, values[i].Literal()}, {}));
            EXPECT_EQ(Compare(values[i], values[i]), 0);
            if (i > 0) {
                EXPECT_EQ(Compare(values[i - 1], values[i]), -1);
                EXPECT_EQ(Answer({TypeId::Bit, "($1 < $2)"}, {values[i - 1], values[i]}), "1")
                    << type.Declaration() << i;
            }
        }
    }
}

} // namespace
