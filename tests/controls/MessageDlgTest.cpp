#include "controls/services/JexMessageDlg.h"
#include "support/ScreenTest.h"

#include <QAbstractButton>

namespace
{
class MessageDlg : public ScreenTest
{
protected:
    // The dialog itself, not the answer that tests usually give in its place.
    MessageDlg() { Replace(MessageBoxHook, {}); }
    static bool CanClick(const TForm &form, const char *name)
    {
        const QWidget *control = form.Find<QWidget>(QString::fromLatin1(name));
        return control && control->isVisible() && control->isEnabled();
    }
};

TEST_F(MessageDlg, PagesThroughTheErrorsOfOneCall)
{
    QStringList reported;
    Replace(SPRProcedure, [&](const QStringList &messages) { reported = messages; });
    WhenModal([&](TForm &form) {
        EXPECT_EQ(TextOf(&form, "MessageDisplay"), u"Invalid column name 'Pay'.");
        EXPECT_EQ(TextOf(&form, "SourceLabel"), u"SQL Server / 207");
        EXPECT_EQ(TextOf(&form, "lblMessageCount"), u"Message 1 of 2");
        EXPECT_FALSE(CanClick(form, "btnPrevious"));
        SavePicture(&form, "messages");
        EXPECT_EQ(LayoutFaults(&form), u"");
        Click(&form, "btnNext");
        EXPECT_EQ(TextOf(&form, "MessageDisplay"), u"The date must be\non or before today.");
        EXPECT_FALSE(CanClick(form, "btnNext"));
        Click(&form, "btnReport");
        EXPECT_TRUE(form.Showing());
        Press(Qt::Key_Escape);
    });
    JexMultiMessage(
        {{.MessageString = "Invalid column name 'Pay'.", .Source = "SQL Server", .Number = 207, .ShowSPR = true},
         {.MessageString = "The date must be\r\non or before today.\r\n",
          .Source = "SQL Server",
          .Number = 547,
          .ShowSPR = true}});
    EXPECT_EQ(reported.size(), 2);
}

TEST_F(MessageDlg, AsksWithTheButtonsWanted)
{
    WhenModal([&](TForm &form) {
        EXPECT_FALSE(CanClick(form, "btnNext"));
        EXPECT_FALSE(CanClick(form, "btnReport"));
        EXPECT_EQ(TextOf(&form, "SourceLabel"), u"");
        SavePicture(&form, "question");
        Press(Qt::Key_Return);
    });
    const TMessageRecord question{
        .MessageString = "Print the checks now?", .Caption = "Checks", .MsgType = mtConfirmation};
    EXPECT_EQ(DisplayJexMessage(question, mbYes | mbNo), mrYes);
    WhenModal([](TForm &form) {
        form.activateWindow();
        Serve();
        Press(Qt::Key_Escape);
    });
    EXPECT_EQ(DisplayJexMessage(question, mbYes | mbNo), mrNo);
}
} // namespace
