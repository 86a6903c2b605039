#include "platform/forms/PageControl.h"
#include "platform/forms/SmoothMenu.h"
#include "support/ScreenTest.h"
#include <QApplication>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTabBar>
#include <QTest>

namespace
{
class TfrmMenu : public TForm
{
public:
    TJexSmoothMenu *menu = Own<TJexSmoothMenu>("mnuMain");
    TPageControl *pages = Own<TPageControl>("pcMain");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pages, "Main");
    TTabSheet *tsNotes = Own<TTabSheet>("tsNotes", pages, "Notes");
    TTabSheet *tsCustom = Own<TTabSheet>("tsCustom", pages, "Custom Fields");
    QLineEdit *edit = Own<QLineEdit>("edit");
    QMenu *popup = Own<QMenu>("popup");
    int escapes = 0;

    void FormKeyDown(int &key, Qt::KeyboardModifiers) override { escapes += key == Qt::Key_Escape; }
    void Design() override
    {
        SetCaption("Menus");
        SetKeyPreview(true);
        menu->Add("&Close", 1);
        menu->Add("&Save", 2);
        TMenuItem *options = menu->Add("&Options", 3);
        TMenuSection &letters = options->AddSection("Letters");
        letters.Add("&Word Document...", 21);
        letters.Add("Send <font color=\"red\">Email</font>", 22)->SetEnabled(false);
        options->AddSection("Lists").Add("Hot List", 23)->SetShortcut(Qt::Key_F6);
        menu->Add("Payroll and<br>Accounting", 4)->SetPopupMenu(popup);
        menu->Add("Help", 10)->SetEnabled(false);
        auto *layout = new QHBoxLayout(this);
        layout->addWidget(menu, 0, Qt::AlignTop);
        layout->addWidget(pages, 1);
        auto *inside = new QHBoxLayout(tsMain);
        inside->addWidget(edit);
        resize(500, 300);
    }
};

class MenuTest : public ScreenTest
{
protected:
    TfrmMenu *form = MakeForm<TfrmMenu>();
    TJexSmoothMenu *menu = form->menu;
    QStringList clicks;

    MenuTest()
    {
        menu->OnItemClick = [this](TMenuItem &item) { clicks << item.Caption(); };
        menu->OnSubItemClick = [this](TMenuItem &, TMenuItem &item) { clicks << QString::number(item.Tag()); };
        form->Show();
        form->edit->setFocus();
        Serve();
    }
    void ClickItem(const char *caption) { ClickAt(menu, menu->ItemRect(menu->MenuItemByCaption(caption)).center()); }
};

TEST_F(MenuTest, FindsItemsAsScreensAskForThem)
{
    EXPECT_EQ(menu->MenuItemByCaption("options")->Tag(), 3);
    EXPECT_EQ(menu->MenuItemByCaption("payroll and account", true)->Tag(), 4);
    EXPECT_FALSE(menu->MenuItemByCaption("pay"));
    TMenuItem *options = menu->OptionsMenu();
    EXPECT_EQ(options->SubMenuItemByCaption("word document")->Tag(), 21);
    EXPECT_EQ(options->SubMenuItemByCaption("send email")->Tag(), 22);
    EXPECT_EQ(menu->SaveMenu()->Tag(), 2);
    menu->Delete(menu->SaveMenu());
    EXPECT_FALSE(menu->SaveMenu());
    menu->Add("Print Grid");
    EXPECT_EQ(menu->SaveMenu()->Caption(), "Print Grid");
}

TEST_F(MenuTest, ClicksByMouseKeysAndLetters)
{
    ClickItem("Save");
    ClickItem("Help"); // disabled
    EXPECT_EQ(QApplication::focusWidget(), form->edit);
    Press(Qt::Key_C, Qt::AltModifier);
    Press(Qt::Key_F6);
    Press(Qt::Key_O, Qt::AltModifier); // opens, the first item is ready
    SavePicture(QApplication::activePopupWidget(), "SmoothMenuPopup");
    Press(Qt::Key_Return);
    Press(Qt::Key_F10);
    Press(Qt::Key_Down);
    Press(Qt::Key_Return);
    EXPECT_EQ(QApplication::focusWidget(), form->edit);
    Press(Qt::Key_F10);
    Press(Qt::Key_O); // to what begins with it
    Press(Qt::Key_Right);
    Press(Qt::Key_Return);
    EXPECT_EQ(QApplication::focusWidget(), form->edit);
    EXPECT_EQ(clicks.join(' '), "&Save &Close 23 21 &Save 21");
    Press(Qt::Key_F10);
    Press(Qt::Key_Escape); // out of the menu, not out of the screen
    EXPECT_EQ(QApplication::focusWidget(), form->edit);
    EXPECT_EQ(form->escapes, 0);
}

TEST_F(MenuTest, StaysClosedUnderTheMouseAfterAQuickChoice)
{
    const QPoint options = menu->ItemRect(menu->OptionsMenu()).center();
    ClickAt(menu, options);
    Press(Qt::Key_W);
    EXPECT_EQ(clicks, QStringList("21"));
    // The mouse lies on the menu again, as the window system tells.
    menu->setAttribute(Qt::WA_UnderMouse);
    QMouseEvent move(QEvent::MouseMove, options, menu->mapToGlobal(options), Qt::NoButton, Qt::NoButton, {});
    QApplication::sendEvent(menu, &move);
    QTest::qWait(400); // longer than the mouse must rest to open an item
    EXPECT_FALSE(QApplication::activePopupWidget());
}

TEST_F(MenuTest, ADoubleClickIsOneClick)
{
    const QPoint close = menu->ItemRect(menu->CloseMenu()).center();
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease, QEvent::MouseButtonDblClick,
                                    QEvent::MouseButtonRelease}) {
        QMouseEvent event(type, close, menu->mapToGlobal(close), Qt::LeftButton, Qt::LeftButton, {});
        event.setTimestamp(1'000'000);
        QApplication::sendEvent(menu, &event);
    }
    EXPECT_EQ(clicks.size(), 1);
}

TEST_F(MenuTest, LeavesTheSecondHalfOfADoubleClickToTheWindowThatItClosed)
{
    const QPoint close = menu->ItemRect(menu->CloseMenu()).center();
    for (const QEvent::Type type : {QEvent::MouseButtonDblClick, QEvent::MouseButtonRelease}) {
        QMouseEvent event(type, close, menu->mapToGlobal(close), Qt::LeftButton, Qt::LeftButton, {});
        event.setTimestamp(1'000'000);
        QApplication::sendEvent(menu, &event);
    }
    EXPECT_EQ(clicks, QStringList());
}

TEST_F(MenuTest, ShowsAPopUpMenuInColumns)
{
    int triggered = 0;
    for (int i = 1; i <= 30; ++i)
        form->popup->addAction(QString("Item %1").arg(i), [&triggered, i] { triggered = i; });
    ClickItem("Payroll and Accounting");
    const TMenuItem *item = menu->MenuItemByTag(4);
    ASSERT_EQ(item->Sections().size(), 3u);
    EXPECT_EQ(item->Sections()[0]->Items().size(), 14u);
    Press(Qt::Key_Down);
    Press(Qt::Key_Right);
    Press(Qt::Key_Return);
    EXPECT_EQ(triggered, 16);
}

TEST_F(MenuTest, PagesHideTheirTabsAndCanStillBeShown)
{
    TPageControl *pages = form->pages;
    form->tsNotes->SetTabVisible(false);
    EXPECT_EQ(pages->VisibleTabCount(), 2);
    EXPECT_FALSE(pages->PageByCaption("notes"));
    pages->SetActivePage(form->tsNotes);
    EXPECT_TRUE(form->tsNotes->isVisible());
    EXPECT_FALSE(Visible(form->tsNotes));
    EXPECT_TRUE(Visible(form->tsMain));
    pages->OnChanging = [](TTabSheet &, bool &can) { can = false; };
    pages->SetActivePage(form->tsMain);
    ClickAt(pages->TabBar(), pages->TabBar()->tabRect(1).center());
    EXPECT_EQ(pages->ActivePage(), form->tsMain);
    EXPECT_EQ(pages->TabBar()->currentIndex(), 0);
    pages->OnChanging = nullptr;
    ClickAt(pages->TabBar(), pages->TabBar()->tabRect(1).center());
    EXPECT_EQ(pages->ActivePage(), form->tsCustom);
    form->tsCustom->SetTabVisible(false);
    EXPECT_EQ(pages->ActivePage(), form->tsMain);
}

TEST_F(MenuTest, KeysThatTurnAPageReachItsFieldsAndNoCommand)
{
    int sent = 0;
    auto *notes = new QHBoxLayout(form->tsNotes), *custom = new QHBoxLayout(form->tsCustom);
    for (QHBoxLayout *page : {notes, custom}) {
        auto *send = new QPushButton("Send Letter");
        QObject::connect(send, &QPushButton::clicked, [&] { ++sent; });
        page->addWidget(send);
    }
    auto *text = new QLineEdit;
    notes->addWidget(text);
    for (QWidget *reached : {static_cast<QWidget *>(text), static_cast<QWidget *>(form->pages->TabBar())}) {
        Press(Qt::Key_Tab, Qt::ControlModifier);
        EXPECT_EQ(QApplication::focusWidget(), reached);
        Press(Qt::Key_Return);
    }
    EXPECT_EQ(sent, 0);
}

TEST_F(MenuTest, PagesWithinAPageAreLeftBehindTheLast)
{
    auto *within = new TPageControl;
    (new QHBoxLayout(form->tsNotes))->addWidget(within);
    for (const char *caption : {"Daily", "Weekly"})
        (new QHBoxLayout(new TTabSheet(within, caption)))->addWidget(new QLineEdit);
    form->pages->SetActivePage(form->tsNotes);
    Serve();
    within->TabBar()->setFocus();
    Press(Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_EQ(within->ActivePageIndex(), 1);
    Press(Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_EQ(form->pages->ActivePage(), form->tsCustom);
}

TEST_F(MenuTest, LooksRight)
{
    EXPECT_EQ(LayoutFaults(form), "");
    SavePicture(form, "SmoothMenu");
}
} // namespace
