#include "controls/Hooks.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Synchronize.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QLineEdit>
#include <QTest>
#include <set>

namespace
{
// F2 in a drop-down field offers what the field itself does.
void LookUp(TForm &form)
{
    static std::set<QString> known;
    for (TJexCombo *field : form.All<TJexCombo>()) {
        const QString list = field->LookupTableName() + ' ' + field->KeyType();
        if (field->Count() == 0 || field->A_OnLookup || !known.insert(list.toUpper()).second)
            continue;
        std::optional<ControlHooks::LookupRequest> asked;
        const auto usual =
            std::exchange(ControlHooks::LookupSelection, [&](const auto &request) -> std::optional<QString> {
                asked = request;
                return {};
            });
        field->LoadLookupSelection();
        ControlHooks::LookupSelection = usual;
        if (!asked || asked->Procedure.startsWith(u"BOGUS"))
            continue;
        QStringList offered, own;
        for (const QStringList &row : db1->GetRows("EXECUTE " + asked->Procedure + " '1', " + asked->Parameters))
            offered << row[0].trimmed().toUpper();
        for (const QString &item : field->GetItems())
            own << (field->A_JexLookupType == ioDescription ? item : field->CodeOrDescription(item, false)).toUpper();
        offered.sort();
        own.sort();
        EXPECT_EQ(offered.join(", "), own.join(", ")) << qPrintable(Name(field) + ": " + list);
    }
}

// What is ticked and marked in a list belongs to its records, and stays with them when a heading is clicked.
void Sort(TForm &form)
{
    for (TJexGridSQL *list : form.All<TJexGridSQL>()) {
        TJexGridMetrics &columns = list->Metrics();
        int heading = 0;
        for (int i = 1; i < columns.GetColumnCount(); ++i) {
            const TGridColumn &column = *columns.GetColumn(i);
            for (int row = 1; column.FIsCheckbox && row <= list->GetRowCount(); row += 2)
                list->Tick(column.FName, true, row);
            if (column.FSortable && !column.FHidden && !list->IsSortedByColumn(column.FName, sdAny, false))
                heading = i;
        }
        if (list->GetRowCount() < 2 || heading == 0)
            continue;
        const auto rows = [list] {
            QStringList texts;
            for (int row = 1; row <= list->GetRowCount(); ++row)
                texts << list->RowAsString(row);
            texts.sort();
            return texts;
        };
        list->SetRowWithNoEvent(2);
        list->Mark();
        const QStringList before = rows();
        const QString second = list->RowAsString(2);
        list->Grid().OnHeadingClick(heading);
        EXPECT_EQ(rows(), before) << qPrintable(Name(list));
        EXPECT_EQ(list->RowAsString(list->MarkedRow()), second) << qPrintable(Name(list));
        EXPECT_EQ(list->RowAsString(list->GetRow()), second) << qPrintable(Name(list));
        list->RefreshSQL(); // which gives it up
    }
}

class EveryScreenTest : public AgencyTest
{
protected:
    // What is typed after a click into a number field is its value, or the field says why not.
    void ClickAndType(TForm &form)
    {
        for (TJexNumEdit *field : form.All<TJexNumEdit>()) {
            if (!field->isVisible() || !field->GetEn() || field->BoxIsReadOnly())
                continue;
            const Decimal before = field->GetValue();
            if (field->Box()->hasFocus())
                field->Box()->clearFocus(); // a further click would set the caret
            Click(field->Box());
            QTest::keyClicks(field->Box(), "12.50");
            const QString typed = field->GetEditText();
            const bool fits = field->ValidDataValue(); // a field for whole numbers tells so, when it is left
            EXPECT_TRUE(typed == u"12.50" && (!fits || field->GetValue().Rounded(1) == *Decimal::FromText("12.5")))
                << qPrintable(Name(field) + ": " + typed);
            field->SetValue(before + Decimal(1)); // the value may be the same as before, and the text isn't
            field->SetValue(before);
        }
    }

    EveryScreenTest() { User.IsPayrollEdit = User.IsBillingEdit = true; }
    ~EveryScreenTest() override { User = {}; }
};

// Opens every screen that is entered in the register on its sample record, looks at it as a person would, at the usual
// font size and at 150 %, and closes it again. build/pictures holds a picture of each afterwards.
TEST_F(EveryScreenTest, OpensLooksRightAndCloses)
{
    if (RegisteredScreens().empty())
        GTEST_SKIP() << "No screen is entered in the register";
    SynchronizeWorkstation(*db1, {"1/2/2026", "00017", "28-S8"}, [](const QString &, int) {}); // the list of skills
    for (const TScreenEntry &entry : std::vector(RegisteredScreens())) {
        if (entry.IsCommand)
            continue;
        SCOPED_TRACE(NameOf(entry.Loader));
        const std::vector<TForm *> before = OpenForms();
        const auto look = [&](TForm &form) {
            SavePicture(&form, NameOf(entry.Loader)); // first: larger fonts leave their mark
            EXPECT_EQ(LayoutFaults(&form), "");
            LookUp(form);
            ClickAndType(form);
            TakeMessages();
            Sort(form);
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

// A recruiter whose group may do nothing comes to no screen, by no way that leads there; one who may only read finds
// nothing to save or to delete with. Nor does he come to a record of a branch that isn't his.
TEST_F(EveryScreenTest, AsksForTheRight)
{
    const auto administrator = Connect();
    LogIn("OWEN", {{"EM01", stNoAccess}});
    const auto allow = [&](TJexSecurityType level) {
        administrator->ExecuteCommand(Sql("UPDATE SECURITY_GROUP SET DefaultAccess = ? WHERE Name = 'Test' "
                                          "DELETE SECURITY_GROUP_OBJECT "
                                          "WHERE GroupKey IN (SELECT GroupKey FROM SECURITY_GROUP "
                                          "WHERE Name = 'Test')",
                                          int(level)));
        JexSecurityManager.Initialize(*db1);
        for (const TPermissionColumn &own : Permissions())
            if (own.Field)
                User.*own.Field = true; // the group alone decides
    };
    const auto open = [&](const TScreenEntry &entry, const std::function<void(TForm &)> &look) {
        const std::vector<TForm *> before = OpenForms();
        WhenModal([&](TForm &form) {
            look(form);
            form.SetModalResult(mrCancel);
        });
        try {
            OpenScreen(entry.Loader, entry.Sample);
        } catch (const Exception &) {
        }
        Serve();
        TakeBackModals();
        for (TForm *form : std::vector(OpenForms()))
            if (std::find(before.begin(), before.end(), form) == before.end()) {
                if (form->Showing())
                    look(*form);
                form->Free();
            }
        Serve();
        TakeShown();
        TakeMessages();
    };
    const std::set own{TLoader::ShowDefaultPrinterForm, TLoader::LoadExternalPrograms}; // of whoever sits here
    const auto openAll = [&](const std::function<void(const char *screen, TForm &)> &look) {
        for (const TScreenEntry &entry : std::vector(RegisteredScreens()))
            if (!own.contains(entry.Loader))
                open(entry, [&](TForm &form) { look(NameOf(entry.Loader), form); });
    };
    for (const TScreenEntry &entry : RegisteredScreens())
        EXPECT_NE(entry.ScreenID, u"") << NameOf(entry.Loader) << " asks for no right";
    allow(stNoAccess);
    openAll([](const char *screen, TForm &form) {
        ADD_FAILURE() << screen << " opens " << qPrintable(form.Caption()) << " without the right";
    });
    allow(stRead);
    const QStringList commands{"save", "delete", "add", "edit", "new", "remove", "rename", "add candidate"};
    openAll([&](const char *screen, TForm &form) {
        for (const TJexSmoothMenu *menu : form.All<TJexSmoothMenu>())
            for (const auto &item : menu->Items())
                if (item->Enabled() && item->Visible() && commands.contains(item->PlainCaption()))
                    ADD_FAILURE() << screen << " offers " << qPrintable(item->Caption()) << " to a reader";
    });

    administrator->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'BRANCH' "
                                  "WHERE ConfigKey = 'Security\\BranchFilter' "
                                  "INSERT CFG_BranchProfile (Branch_ID, Branch_Name) VALUES ('NEW', 'New') "
                                  "UPDATE CFG_UserProfile SET branch_id = 'NEW' WHERE User_ID = 'OWEN'");
    LogIn("OWEN");
    allow(stReadWriteChangeDelete);
    const std::set<QString> editors{"HT02", "AG02", "AG03", "CR01", "UT06"}; // they ask themselves
    for (const TScreenEntry &entry : std::vector(RegisteredScreens()))
        if (editors.contains(entry.ScreenID) ||
            (entry.Of && entry.Of(entry.Sample).Context != u"CM" && !entry.Of(entry.Sample).Key.isEmpty()))
            open(entry, [&](TForm &form) {
                ADD_FAILURE() << NameOf(entry.Loader) << " opens " << qPrintable(form.Caption())
                              << " of another branch";
            });
}
} // namespace
