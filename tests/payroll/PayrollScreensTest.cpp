#include "controls/fields/JexCombo.h"
#include "payroll/payroll.h"
#include "payroll/PayrollTest.h"
#include "platform/forms/PrintPreview.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QPrinter>

namespace
{
class PayrollScreensTest : public PayrollTest
{
protected:
    PayrollScreensTest()
    {
        ChoosePrinter = [this](QPrinter &printer, bool) {
            printer.setOutputFileName(FFolder.filePath("printed.pdf"));
            return true;
        };
    }
    ~PayrollScreensTest() override { ChoosePrinter = FBefore; }

    // Works with a dialog while it is shown; its layout is looked at as well.
    void With(const char *picture, std::function<void(TForm &)> work)
    {
        WhenModal([=, work = std::move(work)](TForm &dialog) {
            Serve();
            SavePicture(&dialog, QString("Payroll") + picture);
            EXPECT_EQ(LayoutFaults(&dialog), "") << picture;
            work(dialog);
        });
    }
    static void Command(TForm &form, const char *caption)
    {
        TJexSmoothMenu *menu = form.Find<TJexSmoothMenu>("mnuMain");
        TMenuItem *item = menu->MenuItemByCaption(caption);
        ASSERT_TRUE(item && item->Enabled()) << caption;
        menu->Click(item);
        Serve();
    }

private:
    const decltype(ChoosePrinter) FBefore = ChoosePrinter;
};

TEST_F(PayrollScreensTest, FromTimecardsToChecks)
{
    Take();
    With("Build", [](TForm &dialog) {
        Type(&dialog, "BatchComment", "Week 52");
        Type(&dialog, "CheckDate", "01/01/2027");
        Click(&dialog, "Build");
        Serve();
    });
    PayrollBuildDialog({"7"}, *db1);
    const int batch = int(Number("SELECT MAX(BatchKey) FROM PRHist"));
    EXPECT_EQ(Value(Sql("SELECT Comment FROM Batch WHERE BatchKey = ?", batch)), "Week 52");
    ExpectMoneyHolds(*db1);

    With("PrintChecks", [&](TForm &dialog) {
        dialog.Find<TJexCombo>("pdcbPrinter")->SetItems({"Any"});
        dialog.Find<TJexCombo>("pdcbPrinter")->SetItemIndex(0);
        dialog.Find<TJexCombo>("pdcbCheckbook")->SelectCode("PAYROLL");
        Type(&dialog, "pdnumStartingCheckNumber", "20001");
        With("ConfirmChecks", [](TForm &confirm) { Command(confirm, "Save"); });
        Command(dialog, "Print");
        dialog.Close();
    });
    PrintPaychecks(TPayType::Check);
    EXPECT_EQ(Number(Sql("SELECT COUNT(*) FROM PRHist WHERE BatchKey = ? AND CashAmount > 0 AND CheckbookKey IS NULL", batch)), 0);
    EXPECT_EQ(Value("SELECT NextCheck FROM GL_CHECKBOOK WHERE CheckbookKey = 'PAYROLL'"), "20021");
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(PayrollScreensTest, SmallDialogs)
{
    const auto close = [](TForm &dialog) { dialog.Close(); };
    const int check = int(Number("SELECT MAX(PRHistoryKey) FROM PRHist WHERE CheckbookKey > '' AND VOIDDATETIME IS NULL"));
    With("Reprint", close);
    ReprintOrVoidChecks();
    With("Void", close);
    VoidPaycheck(check, false);
    With("Reissue", close);
    VoidPaycheck(check, true);
    With("VoidDate", close);
    ChangeVoidDate(check);
    With("MoveHistory", close);
    MoveCheckHistory("00000001", "Ann Baker");
    With("OpenPeriod", close);
    OpenPayrollPeriod();
    TakeMessages();
}
} // namespace
