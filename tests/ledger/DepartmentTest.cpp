// Departments, and what becomes of the branches of one that goes.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "foundation/user/LoginSettings.h"
#include "payroll/PayrollTest.h"
#include "platform/forms/PageControl.h"

namespace
{
class Departments : public PayrollTest
{
protected:
    void Manage(std::function<void(TForm &)> work, const char *picture, const TOpenRequest &request = {.Modal = true})
    {
        With(picture, [=](TForm &screen) {
            work(screen);
            screen.Close();
        });
        OpenScreen(TLoader::LoadManageDepartments, request);
    }
};

TEST_F(Departments, OfAPayrollServiceCarryFeesAndReserves)
{
    Replace(UsingPEO, true);
    Manage(
        [&](TForm &screen) {
            Command(screen, "Add");
            Type(&screen, "pdeDepartment", "077");
            Type(&screen, "pdeDescription", "Hollis Bakery");
            auto *pages = screen.Find<TPageControl>("pcDepartment");
            pages->SetActivePageIndex(1);
            SavePicture(&screen, "DepartmentSetup");
            Click(screen.Find<TJexRadioButton>("rbIsMoneyOnly")->GetEdt());
            pages->SetActivePageIndex(2);
            SavePicture(&screen, "DepartmentRates");
            Type(&screen, "pdnumLateFees_Over_Days_1", "-5");
            Press(Qt::Key_Tab);
            EXPECT_EQ(TakeMessages(), "Days Over must be a positive number. ");
            Type(&screen, "pdnumBadDebtFlatPercent", "2.5");
            Press(Qt::Key_Tab);
            Type(&screen, "pdnumBadDebtFlatAmount", "100");
            Press(Qt::Key_Tab);
            Command(screen, "Save");
            EXPECT_EQ(TakeMessages(), "Department added");
            // Who types on without looking doesn't rename what is there already.
            Command(screen, "Add");
            Type(&screen, "pdeDepartment", "77");
            Type(&screen, "pdeDescription", "Another");
            Answer(mrNo);
            Command(screen, "Save");
            EXPECT_EQ(TakeMessages(), "Department Code 77 already exists. Save your changes to it?");
            Answer(mrNo);
            Command(screen, "Cancel");
            TakeMessages();
        },
        "Departments");
    EXPECT_EQ(Value("SELECT Description + ' ' + CONVERT(varchar, LateFees_Over_Days_1) + ' ' + CONVERT(varchar, "
                    "Invoice_Date_Day) FROM GL_DEPARTMENT "
                    "WHERE Department = 77 AND IsMoneyOnly = 1 AND IsFullService = 0 AND IsUseReserve = 1 "
                    "AND Bad_Debt_Flat_Amount_Fee = 100 AND Bad_Debt_Flat_Percent_TotalBill = 0"),
              "Hollis Bakery 5 1");
    Answer(mrYes); // nothing was ever posted to it
    Manage([](TForm &) {}, "DepartmentDeleted", {.Key = "77", .Context = "4", .Modal = true});
    EXPECT_EQ(TakeMessages(), "Delete department 77 [Hollis Bakery] ?");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_DEPARTMENT WHERE Department = 77"), "0");
}

TEST_F(Departments, ThatGoesHandsItsBranchesOver)
{
    db1->ExecuteCommand("DELETE GL_TRANSACTION DELETE GL_PENDING_TRANSACTION");
    const QStringList used = db1->GetArrayString("SELECT TOP 1 department, branch_id FROM CFG_BranchProfile");
    db1->ExecuteCommand("INSERT INTO GL_DEPARTMENT (Department, Description) VALUES (77, 'New')");
    Manage(
        [&](TForm &screen) {
            EXPECT_TRUE(screen.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"Department"}, {used[0]}));
            With("RemapDepartment", [&](TForm &dialog) {
                EXPECT_LT(dialog.Find<TJexCombo>("pdcbNewDepartment")->IndexOfCode(used[0]), 0);
                Choose(dialog, "pdcbNewDepartment", "77");
                Command(dialog, "OK");
            });
            Answer(mrYes);
            Command(screen, "Delete...");
            EXPECT_TRUE(TakeMessages().endsWith("The department has been remapped"));
        },
        "Departments");
    EXPECT_EQ(Value(Sql("SELECT department FROM CFG_BranchProfile WHERE branch_id = ?", used[1])), "77");
    EXPECT_EQ(Value(Sql("SELECT COUNT(*) FROM GL_DEPARTMENT WHERE Department = ?", used[0].toInt())), "0");
}
} // namespace
