#include "foundation/values/Money.h"

namespace
{
Currency Amount(const char *text)
{
    return Currency::FromText(text).value();
}

} // namespace

TEST(Currency, CountsExactly)
{
    Currency sum;
    for (int i = 0; i < 1000; ++i)
        sum += Amount("0.1");
    EXPECT_EQ(sum, Currency(100));
    EXPECT_EQ(Amount("17.35") * Decimal::FromText("37.75").value(), Amount("654.9625"));
    EXPECT_EQ(Currency(100) / 3, Amount("33.3333"));
    EXPECT_EQ(Currency(-200) / 3, Amount("-66.6667"));
    EXPECT_EQ(Currency(1) / Currency(8), Decimal::FromText("0.125"));
    EXPECT_EQ(Currency::FromDouble(0.1 + 0.2), Amount("0.3"));
}

TEST(Currency, RoundsHalfCentsAwayFromZeroForBothSigns)
{
    const std::pair<const char *, const char *> cases[] = {
        {"1.225", "1.23"},     {"1.235", "1.24"},  {"1.2245", "1.22"},  {"-1.225", "-1.23"},
        {"-12.345", "-12.35"}, {"0.0049", "0.00"}, {"-0.0049", "0.00"},
    };
    for (const auto &[amount, cents] : cases)
        EXPECT_EQ(Amount(amount).RoundedToCents().ToString(), cents) << amount;
}

TEST(Currency, RefusesWhatDoesNotFit)
{
    const Currency most = Amount("922337203685477");
    EXPECT_THROW(most + most, std::overflow_error);
    EXPECT_THROW(most * 2, std::overflow_error);
    EXPECT_THROW(most / 0, std::domain_error);
    EXPECT_THROW(Currency(std::int64_t(1) << 60), std::overflow_error);
    EXPECT_FALSE(Currency::FromText("922337203685478"));
}

TEST(Decimal, ReadsAndWritesText)
{
    const std::pair<const char *, const char *> cases[] = {
        {" -1234.50 ", "-1234.5"},
        {".5", "0.5"},
        {"5.", "5"},
        {"+7", "7"},
        {"0.12345678905", "0.1234567891"},
        {"-0", "0"},
        {"", "none"},
        {".", "none"},
        {"1,000", "none"},
        {"1.2.3", "none"},
        {"12x", "none"},
        {"- 5", "none"},
        {"99999999999999999999999999999999999999", "none"},
    };
    for (const auto &[text, expected] : cases) {
        const auto value = Decimal::FromText(text);
        EXPECT_EQ(value ? value->ToString() : "none", expected) << text;
    }
    EXPECT_EQ(Decimal::FromDouble(1e15 / 7).ToString(), "142857142857143");
    EXPECT_EQ(Decimal::FromDouble(-0.0765).ToDouble(), -0.0765);
}

TEST(Decimal, MultipliesAndDividesLargeNumbers)
{
    auto number = [](const char *text) { return Decimal::FromText(text).value(); };
    const Decimal large = number("-123456789012345.6789");
    EXPECT_EQ((large * large).ToString(), "15241578753238836750190519987.50190521");
    EXPECT_EQ((number("-0.0000123457") * number("0.0005")).ToString(), "-0.0000000062");
    EXPECT_EQ((number("9876543210987654321") / number("0.0000123")).ToString(), "802970992763223928536585.3658536585");
}

TEST(Money, ReadsWhatPeopleType)
{
    const std::pair<const char *, const char *> cases[] = {
        {"", "0.00"},           {"abc", "0.00"},        {"$1,000", "1000.00"},
        {"(12.345)", "-12.35"}, {"12.345", "12.35"},    {"$ (1,234.50)", "-1234.50"},
        {"-5", "-5.00"},        {"(-5)", "-5.00"},      {"1.2.3", "0.00"},
        {"12-", "-12.00"},      {"1.00499999", "1.00"},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(JexStrToCurr(text).ToString(), expected) << text;

    EXPECT_EQ(CurrencyFormat("-1234567.5", "none"), "-1,234,567.50");
    EXPECT_EQ(CurrencyFormat("$", "none"), "none");
    EXPECT_EQ(CurrencyText("$1,234.5"), "1234.50");
    EXPECT_EQ(CurrencyText("(12)"), "-12.00");
    EXPECT_EQ(JexStrToCurrency("1,000"), Currency());
    EXPECT_EQ(JexFormatCurr(Amount("-0.001")), "0.00");
    EXPECT_EQ(CompareCurrency(1, 2), -1);
}

// As people write them. What is anything else is no number: nothing is left out to make it one.
TEST(Money, ReadsNumbersThatPeopleWrite)
{
    const std::pair<const char *, const char *> numbers[] = {{"", "0"},
                                                             {"$1,234.50", "1234.5"},
                                                             {"(75.50)", "-75.5"},
                                                             {"75.50-", "-75.5"},
                                                             {"-$75.50", "-75.5"},
                                                             {"12.5 %", "12.5"},
                                                             {".5", "0.5"},
                                                             {"1,5", ""},
                                                             {"1,234,56", ""},
                                                             {"12 50", ""},
                                                             {"1.2.3", ""},
                                                             {"(12", ""},
                                                             {"-12-", ""},
                                                             {"-", ""},
                                                             {"12x", ""}};
    for (const auto &[text, number] : numbers)
        EXPECT_EQ(ReadNumber(text).value_or(999).ToString(), QString(*number ? number : "999")) << text;
    const std::pair<const char *, const char *> hours[] = {{"38:30", "38.5"}, {"38:30:00", "38.5"}, {"40 h", "40"},
                                                           {"7.5", "7.5"},    {"38:60", ""},        {"h", ""}};
    for (const auto &[text, number] : hours)
        EXPECT_EQ(ReadHours(text).value_or(999).ToString(), QString(*number ? number : "999")) << text;
}
