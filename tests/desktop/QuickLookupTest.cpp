#include "desktop/window/QuickLookup.h"

#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class QuickLookupTest : public AgencyTest
{
protected:
    QuickLookupTest()
    {
        Configure("Korvel\\HideDOT");
        User = {};
        User.IsBillingView = true;
        for (TLoader loader : {TLoader::LoadInvoiceDetails, TLoader::LoadCustBillingProfileSummaryFormFromCustomerID,
                               TLoader::ContactTravelDirections})
            if (!FindScreen(loader))
                RegisterScreen({loader, "UT01", [](const TOpenRequest &) {}});
        Open();
    }
    ~QuickLookupTest() override { FreeForms(); }

    void Open()
    {
        FreeForms();
        FLookup = MakeForm<TfrmQuickLookup>();
        FLookup->Show();
        Serve(); // until it is the active window
    }
    void Search(const QString &text) const
    {
        Type(FLookup->pdcbSearch->GetEdt(), text);
        Press(Qt::Key_Return);
        ASSERT_GT(FLookup->viewGridSQL->GetRowCount(), 0) << text.toStdString();
    }

    TfrmQuickLookup *FLookup;
};

TEST_F(QuickLookupTest, EachRowOffersTheCommandsOfItsKind)
{
    struct Case {
        const char *Search, *Command;
        bool Allowed;
    };
    for (const Case &row : {Case{"/IVC000000000001", "Document Details", true},
                            {"/PMT000000000001", "Document Details", false},
                            {"/IVC000000000001", "Billing Summary", true},
                            {"hargrove, elena", "Event Details", true},
                            {"hargrove, elena", "Travel Directions", true},
                            {"hargrove, ingrid", "Education", true},
                            {"ingrid.hargrove@", "Education", true},
                            {"hargrove, ingrid", "DOT Codes", false}}) {
        SCOPED_TRACE(std::string(row.Search) + ": " + row.Command);
        Search(row.Search);
        const QAction *command = FLookup->viewGridSQL->PopupMenu->ItemByCaption(row.Command);
        ASSERT_TRUE(command);
        EXPECT_EQ(command->isEnabled() && command->isVisible(), row.Allowed);
    }
}

// An assignment's row offers the assignment's commands, and opens its employee.
TEST_F(QuickLookupTest, EnterOpensTheRecord)
{
    Search(")A");
    EXPECT_TRUE(FLookup->viewGridSQL->PopupMenu->ItemByCaption("Convert To Career Order"));
    for (const auto &[search, screen] : std::initializer_list<std::pair<const char *, const char *>>{
             {")A", "Employee Master"},
             {")#4403", "Employee Master"}, // the order's PO number, which is the assignment's too
             {")&&4403", "Order Master 000"},
             {"&welder", "Order Master 000"},
             {"Sangamon Tool Works", "Customer Master"}}) {
        Open();
        Search(search);
        Press(Qt::Key_Down);
        Press(Qt::Key_Return);
        Serve();
        EXPECT_TRUE(g_wq.NewestForm()->Caption().startsWith(screen)) << g_wq.NewestForm()->Caption().toStdString();
        EXPECT_TRUE(FLookup->Showing());
    }
}

// Also where the text is in most jobs, and the first employees are shown before the others are found.
TEST_F(QuickLookupTest, FindsAssignmentsByTheirJobs)
{
    for (const char *text : {"e", "welder"}) {
        Search(QStringLiteral(")&") + text);
        EXPECT_EQ(QString::number(FLookup->viewGridSQL->GetRowCount()),
                  db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM OrderAssignment A "
                                          "JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
                                          "WHERE CHARINDEX(?, Position_Title + ISNULL(Job_Description, '')) > 0",
                                          text)));
    }
}

// Digits alone are a social security number; a company's name may begin with one.
TEST_F(QuickLookupTest, FindsNamesThatBeginWithADigit)
{
    db1->ExecuteCommand("UPDATE CustomerMaster SET Customer_Name = '3 Rivers Tape' "
                        "WHERE Customer_ID = (SELECT MIN(Customer_ID) FROM CustomerMaster)");
    Search("3 riv");
    EXPECT_EQ(FLookup->viewGridSQL->CellText("Name"), "3 Rivers Tape");
}

TEST_F(QuickLookupTest, RemembersTwentySearches)
{
    for (int i = 0; i < 21; ++i)
        Type(FLookup->pdcbSearch->GetEdt(), QStringLiteral("name %1").arg(i)), Press(Qt::Key_Return);
    Type(FLookup->pdcbSearch->GetEdt(), "NAME 5");
    Press(Qt::Key_Return);
    const QStringList searches = FLookup->pdcbSearch->GetItems();
    EXPECT_EQ(searches.size(), 20);
    EXPECT_EQ(searches.first().toLower(), "name 5");
    EXPECT_EQ(searches.filter("name 5", Qt::CaseInsensitive).size(), 1);
    EXPECT_FALSE(searches.contains("name 0"));
}
} // namespace
