// The bridge to the outside payroll library, with a library of the test's own.
#include "payroll/run/Payroll01.h"
#include "support/DatabaseTest.h"

class Payroll01 : public DatabaseTest
{
protected:
    Payroll01() { Payroll01Folder = KORVEL_BUILD_DIR "/test-libraries/"; }
};

TEST_F(Payroll01, PassesTextsInBothDirections)
{
    db1->FDataSource = "Agency";
    db1->FPassword = "Secret";
    TGnisCodes codes{"12-345", "6", "7"};
    EXPECT_EQ(Payroll01GnisSelect(*db1, 3, "00000187", codes), 3);
    EXPECT_EQ(codes.Location, "new-00000187");
    EXPECT_EQ(codes.Municipality, "Agency|sa|Secret|0");
    EXPECT_EQ(codes.School, QString(255, u'x'));

    EXPECT_EQ(Payroll01GnisFullLocationHtml(*db1, {}), QStringList{"Press the 'Setup' button to assign"});
    EXPECT_EQ(Payroll01GnisFullLocationHtml(*db1, {"1", "2", "3"}),
              (QStringList{"1: 1// && 7", "<br>", "2: ", "1/2/ && 5", "<br>", "3: ", "1//3 && 6"}));
    Payroll01Calculate(*db1, 5); // the library has no such entry: nothing happens
}

TEST_F(Payroll01, NumbersTheStatesByTheirNames)
{
    EXPECT_EQ(StateAbbreviationToCode("AL"), 0);
    EXPECT_EQ(StateAbbreviationToCode("il"), 15);
    EXPECT_EQ(StateAbbreviationToCode("WY"), 55);
    EXPECT_EQ(StateAbbreviationToCode(""), 56);
    EXPECT_EQ(StateAbbreviationToCode("XX"), -1);
}
