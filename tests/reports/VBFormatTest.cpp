#include "reports/dossier/VBFormat.h"

#include <gtest/gtest.h>

namespace
{
TEST(VBFormat, ReadsAndWritesAsBasicDoes)
{
    for (const auto &[text, value] : {std::pair(" 12 34 hours", 1234.0), {"-1.5e3x", -1500}, {"abc", 0}, {".", 0}})
        EXPECT_EQ(VBVal(text), value) << text;
    EXPECT_EQ(VBStrStr(5), " 5");
    EXPECT_EQ(VBStrStr(-5), "-5");
    for (const auto &[start, part, place] : {std::tuple(1, "b", 2), {3, "b", 0}, {2, "", 2}, {0, "a", 0}, {4, "a", 0}})
        EXPECT_EQ(VBInStr(start, "abc", part), place) << start << part;
    EXPECT_TRUE(VBIsDate("1/31/2026 4:05 PM"));
    EXPECT_FALSE(VBIsDate("2/30/2026") || VBIsDate("soon"));

    constexpr struct {
        const char *Value, *Format, *Result;
    } cases[] = {{"0", "Yes/No", "No"},
                 {"-1", "yes/no", "Yes"},
                 {"1", "On/Off", "On"},
                 {"as it is", "", "as it is"},
                 {"65000.0000", "General Number", "65000"},
                 {"1234.5", "Standard", "1,234.50"},
                 {"-1234.5", "Currency", "($1,234.50)"},
                 {"0.125", "Percent", "12.50%"},
                 {"12346", "Scientific", "1.235e+04"},
                 {"1234567.8", "#,##0,", "1,235"},
                 {"0.5", "0%", "50%"},
                 {"12345", "0.00E+00", "1.23E+04"},
                 {"7", "\\#000", "#007"},
                 {"1/31/2026 16:05", "Medium Date", "31-Jan-26"},
                 {"1/31/2026 16:05", "Short Time", "16:05"},
                 {"1/31/2026", "yyyy/m", "2026/1"},
                 {"ab", "@@@@", "  ab"},
                 {"ab", "!@@@@", "ab  "},
                 {"abcdef", ">&&\":\"&&", "CD:EF"}};
    for (const auto &[value, format, result] : cases)
        EXPECT_EQ(VBFormatStr(value, format), result) << value << " as " << format;
    EXPECT_THROW(VBFormatStr("1", "xz\\0"), EVBFormatError);
}
} // namespace
