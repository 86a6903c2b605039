#include "controls/Hooks.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Synchronize.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/RecordForm.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QLineEdit>
#include <QPointer>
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
    // A number field keeps all places that it shows.
    static void KeepPlaces(TForm &form)
    {
        for (TJexNumEdit *field : form.All<TJexNumEdit>()) {
            const QString places = field->A_DisplayFormat().section(';', 0, 0).section('.', 1);
            const Decimal before = field->GetValue(), value = Decimal::FromText("1.23456")->Rounded(places.count('0'));
            field->SetValueNoOnChangeEvent(value);
            EXPECT_EQ(field->GetValue(), value) << qPrintable(Name(field) + " rounds more than it shows");
            field->SetValueNoOnChangeEvent(before);
        }
    }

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
            KeepPlaces(form);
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

// Whatever older versions or other programs have stored: saving what was only looked at leaves every table as it is.
class UntouchedTest : public EveryScreenTest
{
protected:
    using Look = std::function<void(TForm &form)>;

    // Every table tells when a row of it has become another one.
    UntouchedTest()
    {
        db1->ExecuteCommand("CREATE TABLE Changed (TableName varchar(128))");
        QMap<QString, QStringList> tables;
        for (const QStringList &column :
             db1->GetRows("SELECT C.TABLE_NAME, C.COLUMN_NAME FROM INFORMATION_SCHEMA.COLUMNS C "
                          "JOIN INFORMATION_SCHEMA.TABLES T ON T.TABLE_NAME = C.TABLE_NAME "
                          "WHERE T.TABLE_TYPE = 'BASE TABLE' AND C.TABLE_NAME NOT IN ('Changed', 'CFG_LOCK') "
                          "AND UPPER(C.COLUMN_NAME) <> 'MODIFYDATETIME' "
                          "AND C.DATA_TYPE NOT IN ('text', 'image')"))
            tables[column[0]] << SqlName(column[1]).Text();
        for (const auto &[table, columns] : tables.asKeyValueRange())
            db1->ExecuteCommand(Sql("CREATE TRIGGER ? ON ? AFTER INSERT, UPDATE, DELETE AS ", SqlName("Watch_" + table),
                                    SqlName(table)) +
                                QString("IF EXISTS (SELECT %1 FROM inserted EXCEPT SELECT %1 FROM deleted) "
                                        "OR EXISTS (SELECT %1 FROM deleted EXCEPT SELECT %1 FROM inserted) "
                                        "INSERT Changed VALUES ('%2')")
                                    .arg(columns.join(", "), table));
    }

    void Open(const TScreenEntry &entry, const TOpenRequest &request, const Look &look)
    {
        WhenModal([&](TForm &form) {
            look(form);
            form.SetModalResult(mrCancel);
        });
        OpenScreen(entry.Loader, request);
        Serve();
        TakeBackModals();
        for (TForm *form : std::vector(OpenForms()))
            look(*form);
        FreeForms();
    }

    // A record of the agency's, for a screen that the sample opens for a new one.
    static TOpenRequest Stored(const QString &table)
    {
        const QStringList keys = db1->GetNColumnsToList(
            Sql("SELECT K.COLUMN_NAME FROM INFORMATION_SCHEMA.KEY_COLUMN_USAGE K "
                "JOIN INFORMATION_SCHEMA.TABLE_CONSTRAINTS C ON C.CONSTRAINT_NAME = K.CONSTRAINT_NAME "
                "WHERE C.CONSTRAINT_TYPE = 'PRIMARY KEY' AND K.TABLE_NAME = ? ORDER BY K.ORDINAL_POSITION",
                table));
        const QStringList row = db1->GetArrayString(
            Sql("SELECT TOP 1 ?, ? FROM ? ORDER BY 1", SqlName(keys.last()), SqlName(keys.first()), SqlName(table)));
        return {.Key = row.value(0), .Context = row.value(1)};
    }

    // A statement that gives the fields' columns values that no field would: codes that no list has, parts of cents,
    // times of days.
    static QString OddValues(TForm &form, const QString &table)
    {
        QStringList values;
        for (const TJexPanel *field : form.All<TJexPanel>()) {
            const char *odd = dynamic_cast<const TJexNumEdit *>(field)                         ? "7.1234"
                              : dynamic_cast<const TJexxDate *>(field)                         ? "'2026-03-04 05:06:07'"
                              : dynamic_cast<const TJexCombo *>(field) && !field->A_JexNumeric ? "'~'"
                                                                                               : nullptr;
            if (odd && field->GetJexTable() == table && field->A_IncludeWhenSave && !field->isHidden())
                values << SqlName(field->GetJexTColumn()).Text() + " = " + odd;
        }
        return values.isEmpty() ? QString() : Sql("UPDATE ? SET ", SqlName(table)) + values.join(", ");
    }
};

TEST_F(UntouchedTest, StaysAsItIsWhenItIsSaved)
{
    SynchronizeWorkstation(*db1, {"1/2/2026", "00017", "28-S8"}, [](const QString &, int) {}); // the list of skills
    const std::set editors{TLoader::LoadHistoryEntry, TLoader::LoadContactEventDetailForm, TLoader::LoadOpenPlannerForm,
                           TLoader::LoadResumeTemplateForm};
    int saved = 0;
    for (const TScreenEntry &entry : std::vector(RegisteredScreens())) {
        if (entry.IsCommand)
            continue;
        SCOPED_TRACE(NameOf(entry.Loader));
        TOpenRequest request = entry.Sample;
        const auto save = [&](TForm &form) {
            const auto *record = dynamic_cast<TRecordForm *>(&form);
            if (record ? record->IsNew() : !editors.contains(entry.Loader))
                return;
            db1->ExecuteCommand("DELETE Changed");
            const QPointer<TForm> open = &form; // saved, it may be gone
            Press(Qt::Key_F9);
            EXPECT_EQ(db1->GetNColumnsToList("SELECT DISTINCT TableName FROM Changed").join(", "), "");
            saved += !open || !open->Showing();
        };
        QString table;
        Open(entry, request, [&](TForm &form) {
            const auto *record = dynamic_cast<TRecordForm *>(&form);
            for (const TJexPanel *field : form.All<TJexPanel>())
                if (record && table.isEmpty() && field->A_IncludeWhenSave)
                    table = field->GetJexTable();
            const QString odd = table.isEmpty() ? QString() : OddValues(form, table);
            if (record && record->IsNew() && !table.isEmpty())
                request = Stored(table);
            else
                save(form);
            if (!odd.isEmpty())
                db1->ExecuteCommand(odd);
        });
        if (!table.isEmpty() && !request.Key.isEmpty())
            Open(entry, request, save);
        TakeMessages(); // some values can't stay
    }
    EXPECT_GT(saved, 30);
}
} // namespace
