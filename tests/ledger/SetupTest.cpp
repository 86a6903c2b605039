// What the ledger is set up by.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QRegularExpression>
#include <gmock/gmock.h>

namespace
{
class LedgerSetup : AtNewYear, public AgencyTest
{
protected:
    static QString Value(const QString &select) { return db1->ExecuteCommand(select); }
    static void Choose(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    static void Save(TForm &form)
    {
        Choose(form, "Save");
        EXPECT_FALSE(form.Find<TJexSmoothMenu>("mnuMain")->MenuItemByCaption("Save")->Enabled()) << "still editing";
    }
    // Works on a page and closes it.
    void With(int page, const std::function<void(TForm &)> &work)
    {
        WhenModal([=](TForm &form) {
            work(form);
            SavePicture(&form, QString("GLSetup%1").arg(page));
            form.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadGLConfiguration, {.Context = QString::number(page)});
        EXPECT_EQ(TakeMessages(), "");
    }
};

TEST_F(LedgerSetup, AccountsStatusesCategoriesAndTermsAreAddedAndDeleted)
{
    With(1, [](TForm &form) {
        Choose(form, "Add");
        Type(&form, "pdeAccount", "6150");
        Type(&form, "pdeDescription", "Electricity");
        form.Find<TJexCombo>("pdcbCategory")->SelectCode("600");
        Save(form);
    });
    EXPECT_EQ(Value("SELECT balance_type FROM GL_ACCOUNT WHERE Account = 6150 AND Active = 1 AND Category = 600"),
              "DR");
    With(5, [](TForm &form) {
        Choose(form, "Add");
        Type(&form, "pdeCode", "R");
        Type(&form, "pdeDescription", "Reviewed");
        form.Find<TJexCheckbox>("pdckDefault")->SetChecked(true);
        Save(form);
    });
    EXPECT_EQ(Value("SELECT MAX(Code) + CONVERT(varchar, COUNT(*)) FROM GL_BATCH_STATUS WHERE IsDefault = 1"), "R1");
    With(6, [](TForm &form) {
        Choose(form, "Add");
        Type(&form, "pdeDescription", "BAI 698");
        form.Find<TJexCombo>("pdcbAccount")->SelectCode("6150");
        Save(form);
    });
    EXPECT_EQ(Value("SELECT Account FROM GL_CHECKBOOK_CATEGORY WHERE Description = 'BAI 698'"), "6150");
    With(7, [](TForm &form) {
        Choose(form, "Add");
        Type(&form, "pdeCode", "M10");
        Type(&form, "pdeDescription", "The tenth");
        auto *method = form.Find<TJexCombo>("pdcbMethod");
        method->SetItemIndex(1);
        method->BoxOnChange();
        Type(&form, "pdneNetDay", "10");
        Save(form);
    });
    EXPECT_EQ(Value("SELECT net_days * 100 + net_dom FROM AP_DISCOUNT_TERMS WHERE Code = 'M10'"), "10");
    With(3, [](TForm &form) {
        Choose(form, "Add");
        for (const char *field : {"pdcbTaxGroup", "pdcbBranch"})
            form.Find<TJexCombo>(field)->SetItemIndex(0);
        form.Find<TJexCombo>("pdcbOldAccount")->SelectCode("6100");
        form.Find<TJexCombo>("pdcbNewAccount")->SelectCode("6150");
        Save(form);
    });
    EXPECT_EQ(Value("SELECT new_account FROM GL_POSTING_EXCEPTION WHERE old_account = 6100"), "6150");
    WhenModal([&](TForm &form) {
        form.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"Account Number"}, {"6150"});
        Answer(mrYes);
        EXPECT_TRUE(Raises([&] { Choose(form, "Delete..."); })) << "in use";
        form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadGLConfiguration, {.Context = "1"});
    TakeShown();
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_ACCOUNT WHERE Account = 6150"), "1");
}

TEST_F(LedgerSetup, ACodeIsThereOnceAndRenamedOnlyWhileNothingUsesIt)
{
    With(1, [this](TForm &form) {
        Choose(form, "Add");
        EXPECT_NE(form.Find<TJexCombo>("pdcbCategory")->GetEditText(), "") << "that of the list's account";
        Type(&form, "pdeAccount", "1000");
        Type(&form, "pdeDescription", "Cash again");
        Choose(form, "Save");
        EXPECT_THAT(TakeMessages().toStdString(), testing::HasSubstr("is already being used"));
        Answer(mrNo);
        Choose(form, "Cancel");
        TakeMessages();
    });
    const auto rename = [](const char *from, const char *to) {
        return [=](TForm &form) {
            form.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"Code"}, {from});
            Choose(form, "Edit");
            Type(&form, "pdeCode", to);
            Choose(form, "Save");
        };
    };
    db1->ExecuteCommand("INSERT GL_BATCH_STATUS (Code, Description) VALUES ('Q', 'Questions')");
    With(5, rename("Q", "QU"));
    EXPECT_EQ(Value("SELECT Code FROM GL_BATCH_STATUS WHERE Description = 'Questions'"), "QU");
    db1->ExecuteCommand(
        "INSERT GL_PENDING_BATCH (Description, Status, Corporation, Source) VALUES ('x', 'QU', 1, 'GLM')");
    With(5, [&](TForm &form) {
        rename("QU", "QX")(form);
        EXPECT_THAT(TakeShown().toStdString(), testing::HasSubstr("in use and can't be renamed"));
        Answer(mrNo);
        Choose(form, "Cancel");
        TakeMessages();
    });
}

TEST_F(LedgerSetup, DefaultsAndTheFormOfAccountNumbersAreChanged)
{
    QString posting;
    With(2, [&](TForm &form) {
        posting = form.Find<TJexGridSQL>("viewGridSQL")->CellText("Posting ID");
        Choose(form, "Edit");
        form.Find<TJexCombo>("pdcbAccount")->SelectCode("5300");
        Save(form);
    });
    EXPECT_EQ(Value(Sql("SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = ?", posting)), "5300");
    WhenModal([](TForm &form) {
        form.Find<TJexCombo>("pdcbSeparator")->SetItemIndex(1);
        SavePicture(&form, "GLSetup0");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadGLConfiguration, {.Context = "0"});
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_CONFIGURATION WHERE separator_character = '.'"), "1");
}

TEST_F(LedgerSetup, AYearOfWeeksIsMadeAndClosed)
{
    With(4, [&](TForm &form) {
        WhenModal([](TForm &dialog) {
            dialog.Find<TJexCheckbox>("pdck445")->SetChecked(true);
            SavePicture(&dialog, "GLNewYear");
            Press(Qt::Key_F9);
        });
        Choose(form, "New<br>Fiscal Year...");
        auto *periods = form.Find<TJexGridSQL>("viewGridSQL");
        periods->SetRow(3);
        periods->Grid().SetSelectedRows({1, 2, 3});
        Choose(form, "Edit");
        form.Find<TJexCheckbox>("pdckPRClosed")->SetChecked(true);
        Save(form);
        periods->SetRow(4);
        periods->Grid().SetSelectedRows({3, 4});
        Choose(form, "Edit");
        form.Find<TJexCheckbox>("pdckARClosed")->SetChecked(true);
        Save(form);
    });
    const QString ofYear = " FROM GL_PERIOD "
                           "WHERE Corporation = 1 "
                           "AND fiscal_year = (SELECT MAX(fiscal_year) FROM GL_PERIOD WHERE Corporation = 1)";
    EXPECT_EQ(Value("SELECT COUNT(*)" + ofYear), "12");
    EXPECT_EQ(Value("SELECT DATEDIFF(day, Start_Date, End_Date) + 1" + ofYear + " AND Period = 3"), "35");
    EXPECT_EQ(Value("SELECT DATEDIFF(day, MIN(Start_Date), MAX(End_Date)) + 1" + ofYear), "365");
    EXPECT_EQ(Value("SELECT COUNT(*)" + ofYear + " AND pr_closed = 1 AND ar_closed = 0 AND gl_closed = 0"), "2");
    EXPECT_EQ(Value("SELECT COUNT(*)" + ofYear + " AND pr_closed = 0 AND ar_closed = 1"), "2") << "both get all flags";

    // Whoever closes the ledger is told what it doesn't have yet.
    db1->ExecuteCommand("DELETE GL_PERIOD WHERE fiscal_year <> 2026");
    With(4, [this](TForm &form) {
        form.Find<TJexGridSQL>("viewGridSQL")->SetRow(12);
        form.Find<TJexGridSQL>("viewGridSQL")->Grid().SetSelectedRows({12});
        Choose(form, "Edit");
        form.Find<TJexCheckbox>("pdckGLClosed")->SetChecked(true);
        Answer(mrNo);
        Choose(form, "Save");
        EXPECT_TRUE(TakeMessages().contains(QRegularExpression("Checkbooks: \\d+\nPayroll: \\d+")));
        Answer(mrNo); // it stays open
        Choose(form, "Cancel");
        TakeMessages();
    });
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_PERIOD WHERE gl_closed = 1"), "0");
    db1->ExecuteCommand("EXEC GL_PERIOD_DESIGN 1, 2027, '1/1/2027', 'M', 7, 7");
    WhenModal([this](TForm &form) {
        form.Find<TJexCombo>("pdcbYear")->SelectItem("2027");
        Answer(mrNo);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("isn't over until 12/31/2027"));
        form.Find<TJexCombo>("pdcbYear")->SelectItem("2026");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadYearEndClose);
    EXPECT_TRUE(TakeMessages().contains(QRegularExpression("Payroll: \\d+\nReceivables"))) << "nor does the year";
}
} // namespace
