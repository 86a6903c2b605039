#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/bases/RecordForm.h"
#include "screens/register/ScreenSequence.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QPushButton>
#include <QTimer>

namespace
{
// A record master as small as they come.
class TfrmCustomer : public TRecordForm
{
public:
    TfrmCustomer() : TRecordForm("CM01", "CustomerMaster") {}

    void Design() override
    {
        Page page(Content(), "CustomerMaster");
        page.Add(pdeName, "Name", "Customer_Name").Length(50).Required();
        page.Add(pdeLegal, "Legal Name", "Legal_Name").Length(50);
        page.Add(pddSource, "Source Date", "sourceDate").Null();
    }
    TTableRecord Key() const override { return {{"CUSTOMER_ID", FID}}; }

    TJexxEdit *pdeName = Own<TJexxEdit>("pdeName"), *pdeLegal = Own<TJexxEdit>("pdeLegal");
    TJexxDate *pddSource = Own<TJexxDate>("pddSource");
};

class RecordScreen : public AgencyTest
{
protected:
    RecordScreen()
    {
        Id = db1->ExecuteCommand("SELECT TOP 1 CUSTOMER_ID FROM CustomerMaster ORDER BY CUSTOMER_ID").trimmed();
    }
    TfrmCustomer *Open()
    {
        auto *form = OpenRecord<TfrmCustomer>(Id);
        Serve();
        return form;
    }
    QString Stored()
    {
        return db1->ExecuteCommand(Sql("SELECT Customer_Name FROM CustomerMaster WHERE CUSTOMER_ID = ?", Id));
    }
    int Locks() { return db1->ExecuteCommand("SELECT COUNT(*) FROM CFG_LOCK").toInt(); }
    QString Id;
    QStringList FTold;
};
} // namespace

TEST_F(RecordScreen, ComesForwardWhenItIsOpenAndGivesBackItsLock)
{
    TfrmCustomer *form = Open();
    EXPECT_TRUE(form->Locked());
    EXPECT_EQ(Locks(), 1);
    EXPECT_EQ(Open(), form);
    EXPECT_EQ(g_wq.Forms().size(), 1u);
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_EQ(Locks(), 0);
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_TRUE(Messages().isEmpty());
}

TEST_F(RecordScreen, SavesWhatWasTypedAndStaysOpenWhenAsked)
{
    TfrmCustomer *form = Open();
    Type(form, "pdeName", "O'Brien & Sons");
    Press(Qt::Key_F12, Qt::ShiftModifier);
    EXPECT_EQ(Stored(), "O'Brien & Sons");
    EXPECT_TRUE(form->Showing());
    EXPECT_FALSE(form->ChangesMade());
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
}

TEST_F(RecordScreen, AsksBeforeChangesAreLost)
{
    const QString before = Stored();
    TfrmCustomer *form = Open();
    Type(form, "pdeName", "Typed by mistake");
    Press(Qt::Key_Escape); // the field gives back what was loaded
    EXPECT_TRUE(form->Showing());
    EXPECT_EQ(TextOf(form, "pdeName"), before);

    Type(form, "pdeName", "Changed");
    Press(Qt::Key_Tab);
    Answer(mrCancel);
    Press(Qt::Key_Escape);
    EXPECT_TRUE(form->Showing());
    EXPECT_TRUE(TakeMessages().contains("Changes have not been saved."));

    // A save that fails keeps the screen and what was typed.
    db1->ExecuteCommand("ALTER TABLE CustomerMaster ADD CONSTRAINT CK_Test CHECK (Customer_Name <> 'Changed')");
    Answer(mrYes);
    Press(Qt::Key_Escape);
    EXPECT_TRUE(form->Showing());
    EXPECT_EQ(TextOf(form, "pdeName"), "Changed");
    EXPECT_EQ(Stored(), before);

    Answer(mrNo);
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Stored(), before);
}

// The agency requires a field that older records lack: who only looks at one has changed nothing.
TEST_F(RecordScreen, LookingAtAnOlderRecordIsNoChange)
{
    db1->ExecuteCommand(Sql("UPDATE CustomerMaster SET Legal_Name = NULL WHERE CUSTOMER_ID = ?", Id));
    TfrmCustomer *form = Open();
    form->pdeLegal->SetRequired(true);
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_TRUE(g_wq.Forms().empty());
}

TEST_F(RecordScreen, AnImpossibleDateStopsTheSaveWithOneMessage)
{
    const QString before = Stored();
    TfrmCustomer *form = Open();
    Type(form, "pdeName", "Changed");
    form->pddSource->SetRequired(true);
    Type(form, "pddSource", "13452026");
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), "Invalid Date");
    EXPECT_TRUE(form->Showing());
    EXPECT_EQ(Stored(), before);
    EXPECT_EQ(TextOf(form, "pdeName"), "Changed");
}

// The window system takes a moment to activate a window again whose question was answered.
TEST_F(RecordScreen, AnImpossibleNumberStaysUnsavedAlsoAfterTheQuestion)
{
    auto *contact = AgencyTest::Open<TRecordForm>(TLoader::LoadContactMasterForm, {"00000001"});
    Type(contact, "pdmeFacsimile", "12");
    Replace(MessageBoxHook, [this](const TMessageBox &box) -> std::optional<int> {
        FTold << box.Text.section('\n', 0, 0);
        if (!(box.Buttons & mbYes))
            return mrOk;
        QTimer::singleShot(0, [] { Click(QApplication::activeModalWidget()->findChild<QPushButton *>()); }); // Yes
        return {};
    });
    for (const bool behindAnother : {false, true}) {
        if (behindAnother)
            AgencyTest::Open(TLoader::LoadSkillForm, {"00000001"});
        contact->Close();
        EXPECT_EQ(std::exchange(FTold, {}).join('\n'),
                  "Invalid phone number '12'\nChanges have not been saved.\nInvalid phone number '12'");
        EXPECT_TRUE(contact->Showing());
    }
    EXPECT_NE(AgencyTest::Stored("ContactMaster.Facsimile", "00000001"), "12");
}

TEST_F(RecordScreen, IsToReadWhileAnotherWorkstationHoldsTheRecord)
{
    const auto other = Connect();
    const QString host = other->GetHostID();
    other->ExecuteCommand(Sql("INSERT INTO CFG_Lock (Table_Name, Lock_Type, ID, Host_ID, User_ID, Lock_DateTime) "
                              "VALUES (?, 'R', ?, ?, 'RUTH', GETDATE())",
                              ScreenInfo.GetFormName("CM01"), Id, host));
    TfrmCustomer *form = Open();
    EXPECT_TRUE(TakeMessages().contains("is in use by RUTH"));
    EXPECT_FALSE(form->Locked());
    const QString before = Stored();
    EXPECT_TRUE(form->pdeName->IsReadOnly()); // nothing is typed that couldn't be saved
    form->pdeName->SetEditText("Changed");
    Press(Qt::Key_F9); // Save is disabled
    EXPECT_EQ(Stored(), before);
    Press(Qt::Key_Escape); // and closing asks nothing
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_TRUE(TakeMessages().isEmpty());
    EXPECT_EQ(Locks(), 1); // the other's
}

TEST_F(RecordScreen, LooksFinished)
{
    TfrmCustomer *form = Open();
    form->resize(900, 500);
    Serve();
    SavePicture(form, "record-screen");
    EXPECT_EQ(LayoutFaults(form), "");
}

TEST_F(RecordScreen, ListSortsKeepsItsRowAndFindsCells)
{
    class TfrmList : public TBaseViewGridForm
    {
    public:
        void FormCreate() override
        {
            TBaseViewGridForm::FormCreate();
            viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_EMPLOYEE");
            viewGridSQL->SetJexSQLParameters("NULL");
        }
    };
    auto *form = MakeForm<TfrmList>();
    form->resize(1100, 600);
    form->Show();
    TJexGridSQL &grid = *form->viewGridSQL;
    grid.RefreshSQL();
    ASSERT_GT(grid.GetRowCount(), 20);
    grid.SetRow(7);
    const QString key = grid.CellText("Employee Key");
    grid.SetJexSortOrder("8 DESC,2");
    grid.RefreshSQL();
    EXPECT_EQ(grid.CellText("Employee Key"), key);
    EXPECT_TRUE(grid.IsSortedByColumn("City", sdDescending, true));
    EXPECT_GE(grid.CellText("City", 1), grid.CellText("City", grid.GetRowCount()));
    EXPECT_THROW(grid.SetJexSortOrder("1'; DROP TABLE x --"), EConvertError);
    SavePicture(form, "list-screen");
    form->Free();
}
