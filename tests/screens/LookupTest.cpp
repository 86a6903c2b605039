// The lists that fill a field.
#include "controls/fields/JexCombo.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Synchronize.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/lookups/Bank.h"
#include "screens/lookups/BillingCode.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/EmployeeSelect.h"
#include "screens/lookups/List.h"
#include "screens/lookups/LookUpDirectory.h"
#include "screens/lookups/LookupSelection.h"
#include "screens/lookups/PickLists.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QDir>
#include <QFile>
#include <QTest>

namespace
{
// The screen that asks.
class TfrmAsking : public TBForm
{
public:
    TJexxEdit *Field = Own<TJexxEdit>("Field"), *Key = Own<TJexxEdit>("Key");
    TJexGridSQL *Grid = Own<TJexGridSQL>("Grid");
    QLabel *City = Own<QLabel>("City"), *County = Own<QLabel>("County");
};

class Lookup : public AgencyTest
{
protected:
    Lookup()
    {
        Asking = MakeForm<TfrmAsking>();
        Asking->Show();
    }
    // What the next dialog is like, and what a person does with it.
    template <class T> void Do(const char *picture, std::function<void(T &)> work)
    {
        WhenModal([this, picture, work](TForm &form) {
            auto &dialog = dynamic_cast<T &>(form);
            Serve();
            SavePicture(&dialog, picture);
            EXPECT_EQ(LayoutFaults(&dialog), "") << picture;
            work(dialog);
        });
    }
    static void WriteCodes(const char *name, const char *text)
    {
        QDir().mkpath(db1->ReadWritePathConfigUserDSN());
        QFile file(db1->ReadWritePathConfigUserDSN() + name);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text);
    }

    TfrmAsking *Asking;
};
} // namespace

TEST_F(Lookup, SelectionGivesTheChosenCode)
{
    const ControlHooks::LookupRequest request{.Label = "&Status:",
                                              .CurrentValue = "*2",
                                              .ScreenId = "IO01",
                                              .Caption = {},
                                              .Parameters = Sql("?, NULL", "IO_EmployeeStatus"),
                                              .Procedure = "GRID_LOOKUP_IOCODEDESCRIPTION"};
    Do<TfrmLookUp>("lookup-selection", [](auto &list) {
        EXPECT_EQ(list.Caption(), "Lookup Status");
        EXPECT_EQ(list.viewGridSQL->CellText("Code"), "2");
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(ControlHooks::LookupSelection(request), "2 - Inactive");

    WhenModal([](TForm &list) { list.Close(); });
    EXPECT_EQ(LookupSelection(request), std::nullopt);

    WhenModal([](TForm &form) {
        auto &list = dynamic_cast<TfrmLookUp &>(form);
        list.mnuMain->Click(list.mnuMain->MenuItemByCaption("Clear"));
    });
    EXPECT_EQ(LookupSelection(request), "");
}

TEST_F(Lookup, SelectionShowsTheLinesOfAField)
{
    Do<TfrmLookUp>("lookup-lines", [](auto &list) {
        EXPECT_EQ(list.viewGridSQL->GetRowCount(), 3);
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(LookupSelection({.Label = "Size",
                               .CurrentValue = "Middle",
                               .ScreenId = "IO01",
                               .Caption = {},
                               .Parameters = "\\nSmall\\nMiddle\\nLarge\\n",
                               .Procedure = "BOGUS_LOOKUP_SELECTION"}),
              "Middle");
}

// Filtered lists and entries that a screen has added can't be found in any table.
TEST_F(Lookup, SelectionOffersWhatTheFieldDoes)
{
    TJexCombo branch;
    branch.SetCodes("CFG_BRANCHPROFILE", ioCodeDescription);
    branch.FillCombo();
    branch.AddItem("(ALL) - All Branches", 0);
    branch.SetItemIndex(1);
    const QStringList items = branch.GetItems();
    Do<TfrmLookUp>("lookup-own-list", [&](auto &list) {
        EXPECT_EQ(list.viewGridSQL->GetRowCount(), items.size());
        EXPECT_EQ(list.viewGridSQL->GetRow(), 2); // the current one
        EXPECT_EQ(list.viewGridSQL->CellText("Code", 1), "(ALL)");
        EXPECT_EQ(list.viewGridSQL->CellText("Description", 1), "All Branches");
        list.viewGridSQL->SetRow(1);
        Press(Qt::Key_F9);
    });
    branch.LoadLookupSelection();
    EXPECT_EQ(branch.GetEditText(), "(ALL) - All Branches");
}

TEST_F(Lookup, CodeListsAreReadOnce)
{
    EXPECT_EQ(GetLocalValue("IO_EmployeeStatus", "1"), "Active");
    db1->ExecuteCommand("UPDATE IO_EmployeeStatus SET Description = 'Changed' WHERE Code = '1'");
    EXPECT_EQ(GetLocalValue("io_employeestatus", "1"), "Active");
    for (const char *other : {"IO_Weight", "IO_Transportation", "IO_NoticeRequired"})
        ReadFromTable(other);
    EXPECT_EQ(GetLocalValue("IO_EmployeeStatus", "1"), "Changed");
}

TEST_F(Lookup, PostalCodeFindsItsPlace)
{
    QLabel country;
    TPostalFields place{Asking->Key, Asking->Field, Asking->City, &country, Asking->County};
    Asking->Field->SetEditText("62701");
    LeavePostalCode(place);
    EXPECT_EQ(Asking->City->text(), "Springfield / IL");
    EXPECT_EQ(Asking->County->text(), "Sangamon");
    EXPECT_TRUE(Asking->Field->CheckChange());
    Asking->Field->SetEditText("61801-"); // what there is room for of 61801-1234
    LeavePostalCode(place);
    EXPECT_EQ(Asking->City->text(), "Urbana / IL");
    EXPECT_EQ(Asking->Field->GetEditText(), "61801");

    Do<TfrmPostalCode>("postal-codes", [](auto &list) {
        Type(&list, "pdePostal", "627");
        Press(Qt::Key_Return);
        EXPECT_GT(list.viewGridSQL->GetRowCount(), 10);
        EXPECT_TRUE(list.viewGridSQL->SelectRow({"Postal Code"}, {"62704"}));
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(LookupPostalCode(place));
    EXPECT_EQ(Asking->Field->GetEditText(), "62704");
    EXPECT_EQ(country.text(), "US") << "as on a stored record";
    EXPECT_EQ(
        Stored(Sql("SELECT PostalCode FROM CodeGeoLocation WHERE GeoLocationKey = ?", Asking->Key->GetEditText())),
        "62704");
}

TEST_F(Lookup, PostalCodeThatIsMissingCanBeAdded)
{
    TPostalFields place{Asking->Key, Asking->Field, Asking->City};
    Asking->Field->SetEditText("00001");
    Answer(mrYes);
    Do<TfrmEpostal>("postal-code", [](auto &form) {
        EXPECT_EQ(form.lblPCode->GetCaption(), "00001");
        Type(&form, "pdeCity", "Newtown");
        form.pdcbState->SelectCode("IL");
        form.ListCounties();
        form.pdcbCounty->SelectDescription("Sangamon");
        Press(Qt::Key_F9);
    });
    LeavePostalCode(place);
    EXPECT_EQ(Asking->City->text(), "Newtown / IL");
}

TEST_F(Lookup, SkillsAreFoundInTheirTree)
{
    WriteCodes("SKILLS.INI",
               "05 - Office\n\t0501 - Word processing\n\t0502 - Filing & sorting\n\t0503 - \n07 - Trades\n");
    Do<TDialogLookupOccupationalTitle>("code-tree", [](auto &tree) {
        EXPECT_EQ(tree.TreeView1->currentItem()->text(1), "Word processing");
        for (const int letter : {Qt::Key_S, Qt::Key_O, Qt::Key_R, Qt::Key_T}) // whoever types is searching
            Press(letter);
        EXPECT_EQ(tree.lvFindResult->topLevelItemCount(), 1);
        Press(Qt::Key_Return);
        Press(Qt::Key_F9);
    });
    Asking->Field->SetEditText("0501");
    EXPECT_TRUE(LoadSkillLookUp(*Asking->Field, Asking->City));
    EXPECT_EQ(Asking->Field->GetEditText(), "0502");
    EXPECT_EQ(Asking->City->text(), "Filing & sorting");

    Do<TDialogLookupOccupationalTitle>("", [](auto &) { Press(Qt::Key_F9); });
    Asking->Field->SetEditText("0503");
    EXPECT_TRUE(LoadSkillLookUp(*Asking->Field, Asking->City));
    EXPECT_EQ(Asking->Field->GetEditText(), "0503") << "a code without a description";

    EXPECT_FALSE(LoadDOTLookUp(*Asking->Field));
    EXPECT_TRUE(TakeMessages().contains("DOT code file does not exist"));
}

TEST_F(Lookup, TreesHoldTheCodesOfTheAgency)
{
    SynchronizeWorkstation(*db1, {}, [](const QString &, int) {});
    for (const auto &[type, table] : {std::pair(ltSkillCode, "IO_Skill"),
                                      {ltIndustryCode, "IO_IndustryCode"},
                                      {ltSOCCode, "IO_SOCCode"},
                                      {ltCredentialCode, "IO_Credential"},
                                      {ltAssignmentRequirements, "IO_AssignmentRequirements"}}) {
        const QString code = Stored(Sql("SELECT MAX(Code) FROM ?", SqlName(table)));
        Do<TDialogLookupOccupationalTitle>(table, [](auto &tree) {
            EXPECT_GT(tree.TreeView1->topLevelItemCount(), 1);
            Press(Qt::Key_F9);
        });
        Asking->Field->SetEditText(code);
        Asking->City->clear();
        EXPECT_TRUE(LookupCodeTree(type, *Asking->Field, Asking->City)) << table;
        EXPECT_EQ(Asking->Field->GetEditText(), code);
        EXPECT_FALSE(Asking->City->text().isEmpty()) << table;
    }
    Do<TDialogLookupOccupationalTitle>("IO_DOTCode", [](auto &) { Press(Qt::Key_F9); });
    Asking->Field->SetEditText("921683050");
    EXPECT_TRUE(LoadDOTLookUp(*Asking->Field, Asking->City));
    EXPECT_EQ(Asking->City->text(), "Industrial truck operator");
}

TEST_F(Lookup, SkillsAreWrittenIntoTheGridThatAsks)
{
    const QString skill = Stored("SELECT MIN(Code) FROM IO_Skill"), other = Stored("SELECT MAX(Code) FROM IO_Skill");
    TJexGridSQL &grid = *Asking->Grid;
    grid.SetJexSQLProcedure("GRID_vwEmployeeSkill");
    grid.AddBlankRow();
    Do<TfrmCodeRow>("skill", [&](auto &form) {
        Type(&form, "pdeCode", skill);
        Type(&form, "pdeYears", "4");
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(EditSkill(grid, false));
    EXPECT_EQ(grid.CellText("Skill ID"), skill);
    EXPECT_EQ(grid.CellText("Years"), "4");

    Do<TfrmManyCodeSelection>("many-codes", [&](auto &form) {
        EXPECT_EQ(form.Caption(), "Insert Many DOT or Skill Codes");
        Type(&form, "memoCodes", skill + "=18M; " + other + ", 99999");
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(AddManyCodes(grid, ltSkillCode));
    EXPECT_EQ(grid.GetRowCount(), 2);
    EXPECT_EQ(grid.CellText("Years", 1), "2");
    EXPECT_TRUE(TakeMessages().startsWith("1 invalid skill codes"));
}

TEST_F(Lookup, AnOccupationThatIsThereIsEditedInsteadOfEnteredAgain)
{
    TJexGridSQL &grid = *Asking->Grid;
    grid.SetJexSQLProcedure("GRID_vwEmployeeDOT");
    grid.AddBlankRow();
    grid.SetCellText("DOT Code", "921683050");
    grid.SetCellText("Years", "3");
    grid.AddBlankRow();
    Do<TfrmCodeRow>("occupation", [&](auto &form) {
        Type(&form, "pdeCode", "921683050");
        form.pdeIndustry->SetFocus();
        Press(Qt::Key_Tab);
        EXPECT_EQ(TextOf(&form, "pdeYears"), "3");
        Type(&form, "pdeYears", "4");
        Type(&form, "pdeIndustry", "ZZZ");
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("industry code is not valid"));
        Type(&form, "pdeIndustry", "");
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(EditDOT(grid));
    EXPECT_EQ(grid.GetRowCount(), 1);
    EXPECT_EQ(grid.CellText("Years", 1), "4");
}

TEST_F(Lookup, TypedCodesHaveYears)
{
    QStringList texts;
    for (const TTypedCode &typed : ParseTypedCodes("a1=18m;b2=30M c3=42M/d4=3Y,e5=7\\f6"))
        texts << typed.Code + ':' + (typed.Years ? QString::number(*typed.Years) : "-");
    EXPECT_EQ(texts.join(' '), "A1:2 B2:2 C3:4 D4:3 E5:7 F6:-");
}

TEST_F(Lookup, BanksAreCheckedAndAdded)
{
    for (const char *good : {"011000015", "121000358", "211370545", "321081669"})
        EXPECT_TRUE(IsRoutingNumber(good)) << good;
    for (const char *bad : {"", "12100035", "1210003580", "001000015", "131000015", "331000015", "12100035X"})
        EXPECT_FALSE(IsRoutingNumber(bad)) << bad;

    Asking->Field->setLEditText("");
    Asking->Field->SetEditText("121000358");
    Answer(mrYes);
    Do<TfrmBankMaster>("bank", [](auto &form) {
        Type(&form, "pdeBank_Name", "Prairie Bank");
        Type(&form, "pdePostalCode", "62701");
        Press(Qt::Key_F9);
    });
    ShowBankName(true, *Asking->City, *Asking->Field);
    EXPECT_EQ(Asking->City->text(), "Prairie Bank");
    EXPECT_EQ(Asking->Field->GetEditText(), "121000358");

    Do<TfrmBankLookup>("banks", [](auto &list) {
        EXPECT_TRUE(list.viewGridSQL->SelectRow({"Bank Name"}, {"Prairie Bank"}));
        Press(Qt::Key_F9);
    });
    Asking->Field->SetEditText("");
    BankNumber(Field<TJexxEdit>(Asking->Field), *Asking->City);
    Asking->Field->CallLookup();
    EXPECT_EQ(Asking->Field->GetEditText(), "121000358");
}

TEST_F(Lookup, BillingAndCompensationCodes)
{
    const QString branch = Stored("SELECT MIN(Branch_ID) FROM JobBillRate WHERE IsVisible = 1");
    QString code;
    Do<TdlgLookupList>("billing-codes", [&](auto &list) {
        EXPECT_GT(list.ListView1->RowCount(), 3);
        code = list.ListView1->Cell(0, 2);
        Type(&list, "dfFind", code);
        Press(Qt::Key_F9);
    });
    BillingCodeLookUp(*Asking->Field, branch);
    EXPECT_EQ(Asking->Field->GetEditText(), code);

    Do<TfrmBillingCode>("billing-code", [](auto &form) { form.Close(); });
    ShowBillingCode(code, branch);

    BillingCodeLookUp(*Asking->Field, "NONE");
    EXPECT_TRUE(TakeMessages().contains("No temp order bill codes are available for this branch ('NONE')"));

    Do<TfrmLookUpWorkerComp>("worker-comp", [](auto &list) {
        EXPECT_GT(list.viewGridSQL->GetRowCount(), 0);
        Press(Qt::Key_F9);
    });
    const auto chosen = LookUpWorkerComp(branch);
    ASSERT_TRUE(chosen);
    EXPECT_FALSE(chosen->Description.isEmpty());
}

TEST_F(Lookup, EmployeesComeWithTheirAssignments)
{
    const auto dialog = MakeDialog<TdlgEmployeeSelect>();
    const QString name = Stored("SELECT TOP 1 E.Last_Name FROM EmployeeMaster E "
                                "JOIN OrderAssignment A ON A.Employee_ID = E.Employee_ID ORDER BY A.Assignment_ID");
    dialog->Initialize({}, name, {}, db1);
    Do<TdlgEmployeeSelect>("employee-select", [](auto &form) {
        EXPECT_GT(form.gridAssignments->GetRowCount(), 0);
        form.bSaveClick();
    });
    EXPECT_EQ(dialog->ShowModal(), mrOk);
    EXPECT_FALSE(dialog->Chosen().AssignmentKey.isEmpty());

    const auto without = MakeDialog<TdlgEmployeeSelect>();
    without->Initialize({}, name, {}, db1);
    WhenModal([](TForm &form) {
        Type(&form, "pdeEmpCriteria", "nobody is called so");
        Press(Qt::Key_Return);
        EXPECT_EQ(dynamic_cast<TdlgEmployeeSelect &>(form).gridAssignments->GetRowCount(), 0);
        Press(Qt::Key_Escape);
    });
    EXPECT_EQ(without->ShowModal(), mrCancel);
    EXPECT_EQ(TakeMessages(), "") << "a search without a result is no change";
}

TEST_F(Lookup, CodesJoinedBySlashes)
{
    const QStringList areas =
        db1->GetOneColumn("SELECT TOP 2 Code FROM IO_ServiceArea WHERE type = 'T' ORDER BY Code", 1);
    Asking->Field->SetEditText(areas.join('/'));
    Do<TSvcArea>("service-areas", [](auto &list) {
        EXPECT_EQ(list.viewGridSQL->ColumnCheckCount("Select"), 2);
        Press(Qt::Key_F9);
    });
    LookUpServiceArea(*Asking->Field);
    EXPECT_EQ(QSet<QString>(areas.begin(), areas.end()).size(), Asking->Field->GetEditText().split('/').size());

    Do<TEmpSalutation>("salutations", [](auto &list) {
        EXPECT_GT(list.empgrid->RowCount(), 2);
        Press(Qt::Key_F9);
    });
    LookupSalutation(*Asking->Field);
    EXPECT_EQ(Asking->Field->GetEditText(), Stored("SELECT MIN(Literal) FROM io_salutation"));
}

TEST_F(Lookup, PastEmployersAreChosenByKey)
{
    const QStringList last = db1->GetArrayString("SELECT TOP 1 employee_id, Past_Employer_ID, Company_Name "
                                                 "FROM EmployeePastEmployer ORDER BY Past_Employer_ID DESC");
    ASSERT_EQ(last.size(), 3);
    Do<TvwL>("past-employers", [&](auto &list) {
        EXPECT_TRUE(list.viewGridSQL->SelectRow({"Past Employer ID"}, {last[1]}));
        Press(Qt::Key_F9);
    });
    QString name;
    EXPECT_TRUE(LookUpPastEmployer(last[0], *Asking->Field, name));
    EXPECT_EQ(Asking->Field->GetEditText(), last[1]);
    EXPECT_EQ(name, last[2]);
}

TEST_F(Lookup, FoldersAndFiles)
{
    const QString folder = QDir::tempPath() + '/';
    Do<TFormLookUpDirectory>("folders", [&](auto &dialog) {
        EXPECT_TRUE(dialog.lblDirectoryName->text().contains(folder));
        EXPECT_EQ(dialog.GetDirectoryFolder(), folder);
        QTest::mouseDClick(dialog.lblDirectoryName, Qt::LeftButton);
        EXPECT_EQ(ClipboardText(), folder);
        dialog.Close();
    });
    EXPECT_EQ(LookUpDirectory(folder + "missing.txt"), "") << "nothing was chosen";
}

TEST_F(Lookup, RecordsAreChosenFromTheGeneralList)
{
    QString name;
    const QString customer = Stored("SELECT TOP 1 Customer_Name FROM CustomerMaster ORDER BY Customer_Name");
    Do<TvwL>("customer-lookup", [&](auto &list) {
        EXPECT_EQ(list.viewGridSQL->GetRowCount(), 0);
        Type(&list, "pdeCriteria", customer);
        Press(Qt::Key_Return);
        EXPECT_EQ(list.viewGridSQL->GetRowCount(), 1);
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(LookUpCustomer(*Asking->Key, name));
    EXPECT_EQ(name, customer);
    EXPECT_EQ(Stored(Sql("SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?", Asking->Key->GetEditText())),
              customer);

    TContactChoice contact;
    const QString key = Stored("SELECT MIN(Division_ID) FROM ContactMaster WHERE INACTIVE = 0");
    Do<TvwL>("contacts-of-division", [](auto &list) {
        const int last = list.viewGridSQL->GetRowCount(); // what is typed finds its row
        QTest::keyClicks(QApplication::focusWidget(), list.viewGridSQL->CellText("Name", last));
        EXPECT_EQ(list.viewGridSQL->GetRow(), last);
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(LookUpContact({}, key, contact));
    EXPECT_EQ(contact.Name, Stored(Sql("SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) FROM ContactMaster "
                                       "WHERE Contact_ID = ?",
                                       contact.Key)));
}

TEST_F(Lookup, DesktopListsComeForwardAndOpenRecords)
{
    ASSERT_TRUE(OpenScreen(TLoader::LoadVendorLookup));
    ASSERT_TRUE(OpenScreen(TLoader::LoadVendorLookup));
    EXPECT_EQ(g_wq.Forms().size(), 2u); // the asking screen and one list
    auto *list = g_wq.FindForm<TvwL>();
    Serve();
    Answer(mrYes); // all rows
    Click(list, "bSearch");
    EXPECT_GT(list->viewGridSQL->GetRowCount(), 1);
    SavePicture(list, "vendor-list");
    TakeMessages();
    Press(Qt::Key_F5);
    EXPECT_EQ(TakeMessages(), "") << "who sees all rows isn't asked again";
    const int all = list->viewGridSQL->GetRowCount();
    list->pdeCriteria->SetFocus();
    list->pdeCriteria->Box()->setText("zz");
    ASSERT_TRUE(OpenScreen(TLoader::LoadVendorLookup));
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), all) << "nobody has searched for that yet";
    EXPECT_TRUE(list->pdeCriteria->isAncestorOf(list->ActiveControl()));
    Press(Qt::Key_Return);
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), 0);
    db1->ExecuteCommand("UPDATE VendorAffiliated SET Vendor_Name = 'Zzyx' WHERE Vendor_ID = '00000001'");
    ASSERT_TRUE(OpenScreen(TLoader::LoadVendorLookup));
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), 1) << "it has been entered since";
    list->viewGridSQL->setFocus();
    QString opened;
    list->OnOpen = [&](const QString &chosen) {
        opened = chosen;
        return true;
    };
    const QString key = list->Key();
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(opened, key);
    EXPECT_EQ(g_wq.Forms().size(), 1u);
}

TEST_F(Lookup, DesktopListsOfferTheCommandsOfTheirRecords)
{
    for (TLoader loader : {TLoader::LoadCustomerLookup, TLoader::LoadDivisionLookup, TLoader::LoadContactLookup}) {
        ASSERT_TRUE(OpenScreen(loader, {.Key = "a"}));
        auto *list = g_wq.FindForm<TvwL>();
        EXPECT_GT(list->viewGridSQL->GetRowCount(), 0) << NameOf(loader);
        EXPECT_FALSE(list->popCommands->isEmpty()) << NameOf(loader);
        EXPECT_TRUE(list->mnuMain->OptionsMenu()->Enabled()) << NameOf(loader);
        SavePicture(list, NameOf(loader));
        list->Free();
        Serve();
    }
}
