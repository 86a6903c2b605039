#include "foundation/Synchronize.h"

TEST(Synchronize, IndentsFinerCodes)
{
    const QStringList codes = {"[IO_SKILL]",
                               "01=00001 Office",
                               "[IO_INDUSTRYCODE]",
                               "DEFAULT=11=00001 F",
                               "11=00001 Farming",
                               "11111=00001 Soy=beans",
                               "=00001 none",
                               "",
                               "[IO_SOCCODE]",
                               "11=00001 Managers",
                               "11-1011=00001 Chief Executives"};
    EXPECT_EQ(CodeFileLines(codes, "IO_INDUSTRYCODE"), QStringList({"\t11 - Farming", "\t\t\t\t11111 - Soy=beans"}));
    EXPECT_EQ(CodeFileLines(codes, "io_soccode").size(), 2);
    EXPECT_EQ(CodeFileLines(codes, "IO_SOCCODE"), QStringList({"11 - Managers", "\t\t\t\t11-1011 - Chief Executives"}));
    EXPECT_EQ(CodeFileLines(codes, "IO_CREDENTIAL"), QStringList());
}
