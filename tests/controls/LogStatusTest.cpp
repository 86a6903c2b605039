#include "controls/services/LogStatus.h"
#include "support/ScreenTest.h"

class LogStatusTest : public ScreenTest
{
};

TEST_F(LogStatusTest, TellsHowFarTheWorkIs)
{
    auto status = MakeDialog<Tfrmlogstatus>();
    status->InitializeGauge(100);
    status->SetStatus("Collecting System Information");
    status->SetProgress(40);
    EXPECT_TRUE(status->Showing());
    EXPECT_EQ(TextOf(status.get(), "lblStatus"), "Collecting System Information");
    EXPECT_EQ(LayoutFaults(status.get()), "");
    SavePicture(status.get(), "LogStatus");
}
