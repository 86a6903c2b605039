#include "platform/forms/Form.h"
#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include <QClipboard>
#include <QCoreApplication>
#include <QDialog>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QTest>
#include <QTimer>

namespace
{
QStringList Steps;

class TfrmTry : public TForm
{
public:
    QLineEdit *edtName = Own<QLineEdit>("edtName");
    QPushButton *bSave = Own<QPushButton>("bSave", "Save");
    TCloseAction atClose = TCloseAction::Free;

    void FormCreate() override { Steps << "create"; }
    void FormShow() override { Steps << "show"; }
    void FormActivate() override { Steps << "activate"; }
    void FormClose(TCloseAction &action) override
    {
        Steps << "close";
        action = atClose;
    }
    void FormDestroy() override { Steps << "destroy"; }
    ~TfrmTry() override { Steps << "gone"; }
};

class FormTest : public testing::Test
{
protected:
    FormTest()
    {
        QCoreApplication::processEvents(); // what the test before has left
        Steps.clear();
        MessageBoxHook = [](const TMessageBox &box) {
            Steps << "message: " + box.Text;
            return mrOk;
        };
    }
};

TEST_F(FormTest, LivesItsStepsInOrder)
{
    auto *form = MakeForm<TfrmTry>();
    form->Show();
    form->Close();
    ProcessMessages();
    QCoreApplication::processEvents();
    EXPECT_EQ(Steps.join(' '), "create show activate close destroy gone");
}

TEST_F(FormTest, IsInSightWhileItStillReads)
{
    class TfrmLong : public TfrmTry
    {
    public:
        bool Fails = false;
        void FormShow() override
        {
            TfrmTry::FormShow();
            ShowAlready();
            EXPECT_TRUE(isVisible());
            if (Fails)
                throw Exception("The connection is lost.");
        }
    };
    auto *form = MakeForm<TfrmLong>();
    form->Show();
    ProcessMessages();
    EXPECT_EQ(Steps.join(' '), "create show activate");
    EXPECT_EQ(form->focusWidget(), form->edtName);
    form->Hide();
    form->Fails = true;
    EXPECT_THROW(form->Show(), Exception);
    EXPECT_FALSE(form->isVisible());
    form->Free();
}

// Else the window system would take it from a field whose form is half gone, and a date asks its form then.
TEST_F(FormTest, HasNoFocusWhenItEnds)
{
    auto *form = MakeForm<TfrmTry>();
    auto *date = new QLineEdit(form);
    form->Show();
    date->setFocus();
    QCoreApplication::processEvents();
    ASSERT_TRUE(date->hasFocus());
    form->Free();
    EXPECT_FALSE(date->hasFocus());
    EXPECT_FALSE(form->focusWidget());
}

TEST_F(FormTest, StaysOpenWhenFormCloseSaysSo)
{
    auto *form = MakeForm<TfrmTry>();
    form->atClose = TCloseAction::None;
    form->Show();
    form->close(); // as the window's own button does
    ProcessMessages();
    EXPECT_TRUE(form->Showing());
    form->Free();
}

TEST_F(FormTest, TheProgramEndsWithItsMainFormWhateverElseIsOpen)
{
    auto *main = MakeForm<TfrmTry>(), *preview = MakeForm<TfrmTry>();
    SetMainForm(main);
    main->Show();
    preview->Show();
    QTimer tooLong;
    QObject::connect(&tooLong, &QTimer::timeout, [] { QCoreApplication::exit(1); });
    tooLong.start(2000);
    main->close();
    EXPECT_EQ(QCoreApplication::exec(), 0);
    SetMainForm(nullptr);
    preview->Free();
}

TEST_F(FormTest, FindsComponentsByNameAndKeepsTheirOrder)
{
    auto form = MakeDialog<TfrmTry>();
    EXPECT_EQ(form->FindComponent("BSAVE"), form->bSave);
    EXPECT_EQ(form->Components(), (std::vector<QObject *>{form->edtName, form->bSave}));
    EXPECT_EQ(FormOf(form->bSave), form.get());
    delete form->edtName;
    EXPECT_EQ(form->Components().size(), 1u);
}

TEST_F(FormTest, VisibleAndEnabledAreAControlsOwn)
{
    auto form = MakeDialog<TfrmTry>();
    form->setEnabled(false);
    EXPECT_TRUE(Visible(form->bSave)); // though the form isn't shown
    EXPECT_TRUE(Enabled(form->bSave));
    SetVisible(form->bSave, false);
    SetEnabled(form->bSave, false);
    form->setEnabled(true);
    form->Show();
    EXPECT_FALSE(Visible(form->bSave));
    EXPECT_FALSE(Enabled(form->bSave));
}

TEST_F(FormTest, ModalFormEndsWithItsResult)
{
    auto dialog = MakeDialog<TfrmTry>();
    On(dialog->bSave, &QPushButton::clicked, [&] { dialog->SetModalResult(mrYes); });
    OnModalShown = [](TForm &shown) { shown.Find<QPushButton>("bSave")->click(); };
    EXPECT_EQ(dialog->ShowModal(), mrYes);
    OnModalShown = nullptr;
}

TEST_F(FormTest, AnEmptyClipboardPastesNothing)
{
    auto *form = MakeForm<TfrmTry>();
    QPlainTextEdit text("Ann", form);
    form->Show();
    QGuiApplication::clipboard()->setMimeData(new QMimeData);
    QTest::keyClick(&text, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(text.toPlainText(), "Ann");
    QGuiApplication::clipboard()->setText("a");
    QTest::keyClick(&text, Qt::Key_V, Qt::ControlModifier);
    EXPECT_EQ(text.toPlainText(), "aAnn");
    text.setParent(nullptr);
    form->Free();
}

TEST_F(FormTest, AModalFormStaysInSightOfTheWindowsThatWaitForIt)
{
    auto *below = MakeForm<TfrmTry>();
    below->Show();
    OnModalShown = [](TForm &shown) {
        shown.showMinimized();
        EXPECT_TRUE(QTest::qWaitFor([&] { return !shown.isMinimized(); }, 3000));
        shown.SetModalResult(mrOk);
    };
    MakeDialog<TfrmTry>()->ShowModal();
    OnModalShown = nullptr;
    below->Free();
}

TEST_F(FormTest, ScreenThatAModalFormHasOpenedIsActiveAfterIt)
{
    auto *below = MakeForm<TfrmTry>();
    auto *opened = MakeForm<TfrmTry>();
    below->Show();
    const auto dialog = MakeDialog<TfrmTry>();
    OnModalShown = [&](TForm &shown) {
        opened->Show();
        shown.SetModalResult(mrOk);
    };
    dialog->ShowModal();
    OnModalShown = nullptr;
    EXPECT_EQ(ActiveForm(), opened);
    opened->Free();
    below->Free();
}

TEST_F(FormTest, EnterPressesTheButtonThatIsMeant)
{
    auto form = MakeDialog<TfrmTry>();
    QString pressed;
    auto *other = new QPushButton(form.get());
    On(form->bSave, &QPushButton::clicked, [&] { pressed += "save "; });
    On(other, &QPushButton::clicked, [&] { pressed += "other "; });
    form->bSave->setDefault(true);
    form->Show();
    for (QWidget *focused : std::initializer_list<QWidget *>{form->edtName, other}) {
        focused->setFocus();
        QKeyEvent key(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        QCoreApplication::sendEvent(focused, &key);
    }
    EXPECT_EQ(pressed, "save other ");
}

// They are all in the window system's queue, addressed to the window that the first one covers. Accents, too, which no
// field has put on their letters yet.
TEST_F(FormTest, KeysTypedBehindOneThatOpensAWindowReachIt)
{
    auto *below = MakeForm<TfrmTry>();
    QString typed;
    On(below->bSave, &QPushButton::clicked, [&] {
        const auto opened = MakeDialog<TfrmTry>();
        On(opened->edtName, &QLineEdit::textChanged, [&](const QString &text) {
            typed = text;
            if (text.size() == 3)
                opened->SetModalResult(mrOk);
        });
        QTimer::singleShot(3000, opened.get(), [&] { opened->SetModalResult(mrCancel); });
        opened->ShowModal();
    });
    below->Show();
    below->bSave->setFocus();
    QCoreApplication::processEvents();
    for (const auto &[key, text] : {std::pair(Qt::Key_Return, "\r"),
                                    {Qt::Key_A, "a"},
                                    {Qt::Key_Dead_Acute, ""},
                                    {Qt::Key_E, "e"},
                                    {Qt::Key_Dead_Acute, ""},
                                    {Qt::Key_Space, " "}})
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
            qt_handleKeyEvent(below->windowHandle(), type, key, {}, text);
    EXPECT_TRUE(QTest::qWaitFor([&] { return !typed.isEmpty(); }));
    EXPECT_EQ(typed, "aé'");
    below->Free();
}

// The window manager hasn't given it the focus yet.
TEST_F(FormTest, ComposedLettersReachTheWindowThatHasJustOpened)
{
    auto *below = MakeForm<TfrmTry>();
    below->Show();
    below->edtName->setFocus();
    QCoreApplication::processEvents();
    auto *opened = MakeForm<TfrmTry>();
    opened->Show();
    opened->edtName->setFocus();
    QInputMethodEvent composed;
    composed.setCommitString("é");
    QCoreApplication::sendEvent(below->edtName, &composed);
    EXPECT_TRUE(QTest::qWaitFor([&] { return opened->edtName->text() == "é"; }));
    EXPECT_EQ(below->edtName->text(), "");
    opened->Free();
    below->Free();
}

// F9 saves the window above, then the record. Pressed twice in one go, it was meant for the one above alone.
TEST_F(FormTest, TheKeyThatClosedAWindowCountsBelowWhenItIsPressedAgain)
{
    const auto press = [](TForm &form) {
        form.activateWindow(); // as a window manager does
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
            qt_handleKeyEvent(form.windowHandle(), type, Qt::Key_Return, {}, "\r");
        QTest::qWait(100); // a busy computer needs some of it
    };
    const int usual = QApplication::doubleClickInterval();
    for (const bool isModal : {true, false}) {
        auto *below = MakeForm<TfrmTry>();
        int saved = 0;
        On(below->bSave, &QPushButton::clicked, [&] {
            if (++saved > 1)
                return;
            auto *above = MakeForm<TfrmTry>();
            On(above->bSave, &QPushButton::clicked,
               [above] { above->Modal() ? above->SetModalResult(mrOk) : above->Close(); });
            QTimer::singleShot(0, above, [&press, above] {
                above->bSave->setFocus();
                press(*above);
            });
            if (!isModal)
                return above->Show();
            above->ShowModal();
            above->Free();
        });
        below->Show();
        below->bSave->setFocus();
        QApplication::setDoubleClickInterval(60'000);
        press(*below);
        press(*below);
        EXPECT_EQ(saved, 1) << isModal;
        QApplication::setDoubleClickInterval(0);
        press(*below);
        EXPECT_TRUE(QTest::qWaitFor([&] { return saved == 2; })) << isModal;
        QApplication::setDoubleClickInterval(usual);
        below->Free();
    }
}

// While it prints, for example: whoever is asked for a file's name meanwhile can answer.
TEST_F(FormTest, BlockedFormTakesNoKeysButItsDialogsDo)
{
    auto form = MakeDialog<TfrmTry>();
    QDialog question(form.get());
    auto *answer = new QLineEdit(&question);
    form->BlockInput(true);
    const auto type = [](QLineEdit *field) {
        QKeyEvent key(QEvent::KeyPress, Qt::Key_A, Qt::NoModifier, "a");
        QCoreApplication::sendEvent(field, &key);
        return field->text();
    };
    EXPECT_EQ(type(form->edtName), "");
    EXPECT_EQ(type(answer), "a");
}

TEST_F(FormTest, HandlerThatThrowsIsShownOnceAndTheProgramGoesOn)
{
    auto form = MakeDialog<TfrmTry>();
    On(form->bSave, &QPushButton::clicked, [] { throw Exception("No such table"); });
    form->bSave->click();
    EXPECT_EQ(Steps, (QStringList{"create", "message: No such table"}));
    Steps.clear();
    On(form->edtName, &QLineEdit::textChanged, [] { Abort(); });
    form->edtName->setText("x");
    EXPECT_EQ(Steps, QStringList());
}

TEST_F(FormTest, FailingFormCreateReachesTheLoader)
{
    class TfrmFails : public TfrmTry
    {
        void FormCreate() override { throw Exception("no"); }
    };
    EXPECT_THROW(MakeForm<TfrmFails>(), Exception);
    EXPECT_TRUE(OpenForms().empty());
}

TEST_F(FormTest, FormClosedWhileItsHandlerServesMessagesLivesUntilTheHandlerEnds)
{
    auto *form = MakeForm<TfrmTry>();
    form->Show();
    bool whole = false;
    On(form->bSave, &QPushButton::clicked, [&, form] {
        Later(form, [form] { form->Close(); });
        ProcessMessages();
        ProcessMessages();
        whole = form->Freed() && form->bSave->text() == "Save";
    });
    form->bSave->click();
    EXPECT_TRUE(whole);
    EXPECT_EQ(Steps.last(), "destroy"); // the clicked button may still be at work
    QCoreApplication::processEvents();  // back in the event loop
    EXPECT_EQ(Steps.last(), "gone");
}

TEST_F(FormTest, PostedMessagesComeInOrderWithTheirValues)
{
    auto form = MakeDialog<TfrmTry>();
    form->OnMessage(0xA066, [](TMessage &m) { Steps << QString("%1 %2").arg(m.WParam).arg(m.LParam); });
    form->OnMessage(0xA067, [](TMessage &m) { m.Result = 7; });
    PostMessage(form.get(), 0xA066, 1, 2);
    PostMessage(form.get(), 0xA066, 3, 4);
    EXPECT_EQ(SendMessage(form.get(), 0xA067), 7);
    EXPECT_EQ(Steps, QStringList{"create"});
    ProcessMessages();
    EXPECT_EQ(Steps, (QStringList{"create", "1 2", "3 4"}));
}
} // namespace
