#include "controls/layout/WindowLib.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/PageControl.h"
#include "support/ScreenTest.h"

#include <QApplication>
#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

namespace
{
class TfrmTwoPages : public TForm
{
public:
    TPageControl *pages = Own<TPageControl>("pcMain");
    TTabSheet *tsOne = Own<TTabSheet>("tsOne", pages, "One");
    TTabSheet *tsTwo = Own<TTabSheet>("tsTwo", pages, "Two");
    QLineEdit *first = Own<QLineEdit>("first"), *second = Own<QLineEdit>("second"), *third = Own<QLineEdit>("third");
    QLabel *label = Own<QLabel>("label", "-");

    void Design() override
    {
        (new QVBoxLayout(this))->addWidget(pages);
        auto *one = new QVBoxLayout(tsOne);
        one->addWidget(first);
        one->addWidget(label);
        auto *two = new QVBoxLayout(tsTwo);
        two->addWidget(second);
        two->addWidget(third);
        SetTag(third, 7);
    }
};

class WindowLibTest : public ScreenTest
{
protected:
    TfrmTwoPages *form = MakeForm<TfrmTwoPages>();
    WindowLibTest()
    {
        form->Show();
        Serve();
    }
};

TEST_F(WindowLibTest, FocusBringsThePageForwardUnlessItsTabIsHidden)
{
    EXPECT_FALSE(ControlIsInvisible(form->second)); // it only stands on the other page
    SetControlFocus(form->second);
    EXPECT_EQ(form->pages->ActivePage(), form->tsTwo);
    EXPECT_EQ(QApplication::focusWidget(), form->second);
    form->tsTwo->SetTabVisible(false);
    EXPECT_TRUE(ControlIsInvisible(form->second));
    SetControlFocus(form->second);
    EXPECT_EQ(form->pages->ActivePage(), form->tsOne);
    EXPECT_EQ(AdvOfficePageByName(form->pages, "one"), form->tsOne);
    EXPECT_THROW(AdvOfficePageByName(form->pages, "Two"), Exception);
}

TEST_F(WindowLibTest, SwitchesControlsOffByTagAndGivesTheFocusBack)
{
    SetControlFocus(form->second);
    PushCursorDisable(form, {}, {7});
    PushCursor();
    EXPECT_EQ(ScreenCursor(), Qt::WaitCursor);
    EXPECT_FALSE(Enabled(form->first));
    EXPECT_FALSE(Enabled(form->second));
    EXPECT_TRUE(Enabled(form->third));
    EXPECT_TRUE(form->label->isEnabled());
    PopCursor();
    EXPECT_EQ(ScreenCursor(), Qt::WaitCursor);
    PopCursorEnable(form);
    EXPECT_EQ(ScreenCursor(), Qt::ArrowCursor);
    EXPECT_EQ(QApplication::focusWidget(), form->second);
    EnableDisableControls(form, false, {7});
    EXPECT_TRUE(Enabled(form->second));
    EXPECT_FALSE(Enabled(form->third));
}

TEST_F(WindowLibTest, BlanksDashCaptions)
{
    BlankDashCaptions(form);
    EXPECT_EQ(form->label->text(), "");
}
} // namespace
