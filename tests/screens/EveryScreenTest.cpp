#include "foundation/user/User.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

namespace
{
class EveryScreenTest : public AgencyTest
{
protected:
    EveryScreenTest() { User.IsPayrollEdit = User.IsBillingEdit = true; }
    ~EveryScreenTest() override { User = {}; }
};

// Opens every screen that is entered in the register on its sample record, looks at it as a person would, at the usual
// font size and at 150 %, and closes it again. build/pictures holds a picture of each afterwards.
TEST_F(EveryScreenTest, OpensLooksRightAndCloses)
{
    if (RegisteredScreens().empty())
        GTEST_SKIP() << "No screen is entered in the register";
    for (const TScreenEntry &entry : std::vector(RegisteredScreens())) {
        if (entry.ScreenID.isEmpty())
            continue; // a command, no screen
        SCOPED_TRACE(NameOf(entry.Loader));
        const std::vector<TForm *> before = OpenForms();
        const auto look = [&](TForm &form) {
            SavePicture(&form, NameOf(entry.Loader)); // first: larger fonts leave their mark
            EXPECT_EQ(LayoutFaults(&form), "");
        };
        WhenModal([&](TForm &form) { // some screens open so
            look(form);
            form.SetModalResult(mrCancel);
        });
        EXPECT_NO_THROW(entry.Open(entry.Sample));
        Serve();
        if (TakeBackModals()) {
            EXPECT_GT(OpenForms().size(), before.size()) << "No screen has opened";
        }
        for (TForm *form : std::vector(OpenForms()))
            if (std::find(before.begin(), before.end(), form) == before.end()) {
                look(*form);
                form->Free();
            }
        Serve();
        EXPECT_EQ(TakeMessages(), "");
    }
    printf("Not built yet:\n    %s\n", qPrintable(LoadersNotBuilt().join("\n    ")));
}
} // namespace
