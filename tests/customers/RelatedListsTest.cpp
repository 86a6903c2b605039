#include "customers/ContMaster.h"
#include "customers/DivMaster.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/ListForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class RelatedLists : public AgencyTest
{
};
} // namespace

TEST_F(RelatedLists, ShowWhatTheOwnerHas)
{
    int filled = 0;
    for (const TScreenEntry &entry : std::vector(RegisteredScreens())) {
        if (!entry.ScreenID.startsWith("VW") || !OpenScreen(entry.Loader, entry.Sample))
            continue;
        Serve();
        auto *list = g_wq.FindForm<TListForm>();
        if (!list)
            continue; // of another area
        EXPECT_TRUE(list->Caption().contains(" - ")) << NameOf(entry.Loader);
        filled += list->viewGridSQL->GetRowCount() > 0;
        if (entry.Loader == TLoader::LoadCustomerOrderList)
            SavePicture(list, "related-list");
        list->Free();
        Serve();
    }
    EXPECT_GT(filled, 12);
    EXPECT_EQ(TakeMessages() + TakeShown(), "");
}

TEST_F(RelatedLists, OpenTheirRecordsAndNewOnesOfTheOwner)
{
    ASSERT_TRUE(OpenScreen(TLoader::LoadCustomerDivisionList, {.Key = "00000002"}));
    Serve();
    Press(Qt::Key_F9);
    Serve();
    auto *division = g_wq.FindForm<TfrmDivMaster>();
    ASSERT_TRUE(division);
    EXPECT_EQ(division->pdeCustomer->GetEditText(), "00000002");
    EXPECT_FALSE(g_wq.FindForm<TListForm>()); // it has closed

    ASSERT_TRUE(OpenScreen(TLoader::LoadDivisionContactList, {.Key = division->ID()}));
    Serve();
    Press(Qt::Key_F4);
    Serve();
    auto *contact = g_wq.FindForm<TfrmContMaster>();
    ASSERT_TRUE(contact);
    EXPECT_EQ(contact->pdeDivision->GetEditText(), division->ID());
    EXPECT_TRUE(contact->ID().isEmpty());
}
