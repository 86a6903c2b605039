#include "history/BranchTamsin.h"
#include "history/history.h"
#include "support/AgencyTest.h"

class BranchTamsinTest : public AgencyTest
{
};

TEST_F(BranchTamsinTest, OnlyOkGivesTheLinesBack)
{
    std::array<QString, 3> lines{"Thank you for your time.", "", "Springfield"};
    const auto before = lines;
    for (const bool ok : {false, true}) {
        WhenModal([=](TForm &form) {
            SavePicture(&form, "branch-tamsin");
            EXPECT_EQ(LayoutFaults(&form), "");
            Type(&form, "tamsinline2", QString(130, 'x'));
            Click(&form, ok ? "bOK" : "bCancel");
        });
        EXPECT_EQ(EditBranchTamsin(lines), ok);
        EXPECT_EQ(lines[1], QString(ok ? 120 : 0, 'x'));
    }
    EXPECT_EQ(lines[0] + lines[2], before[0] + before[2]);
}
