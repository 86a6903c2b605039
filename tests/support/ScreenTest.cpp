#include "support/ScreenTest.h"
#include "platform/forms/Messages.h"
#include "screens/register/ScreenRegister.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QDir>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTest>
#include <QTextEdit>
#include <QTimer>

ScreenTest::ScreenTest()
{
    AtEnd([screens = RegisteredScreens()] {
        for (const TScreenEntry &screen : screens)
            RegisterScreen(screen);
    });
    Replace(MessageBoxHook, [this](const TMessageBox &box) -> std::optional<int> {
        FMessages << box.Text;
        if (!FAnswers.empty()) {
            const int answer = FAnswers.front();
            FAnswers.pop_front();
            return answer;
        }
        return box.Buttons & mbOK || !box.Buttons ? mrOk : box.Buttons & mbCancel ? mrCancel : mrNo;
    });
    Replace(OnAskedInTransaction,
            [] { ADD_FAILURE() << "Somebody is asked while a transaction keeps colleagues waiting."; });
    Replace(OnModalShown, [this](TForm &dialog) {
        if (FModals.empty()) {
            ADD_FAILURE() << "Nobody expected the modal form " << dialog.Caption().toStdString();
            dialog.SetModalResult(mrCancel);
            return;
        }
        const auto answer = FModals.front();
        FModals.pop_front();
        Serve(); // until it is the active window
        try {
            answer(dialog);
        } catch (...) {
            dialog.SetModalResult(mrCancel); // nobody else would close it
            throw;
        }
        QTimer::singleShot(60'000, &dialog, [&dialog] {
            if (!dialog.Modal())
                return;
            ADD_FAILURE() << "The test left the modal form " << dialog.Caption().toStdString() << " open";
            dialog.Free();
        });
    });
}

ScreenTest::~ScreenTest()
{
    EXPECT_TRUE(FAnswers.empty()) << "A message box that the test answers never came.";
    EXPECT_TRUE(FModals.empty()) << "A modal form that the test answers never came.";
    FreeForms();
    while (!FRestore.empty()) {
        FRestore.back()();
        FRestore.pop_back();
    }
}

void ScreenTest::FreeForms()
{
    while (!OpenForms().empty())
        OpenForms().back()->Free();
    Serve();
}

void ScreenTest::Serve()
{
    for (int i = 0; i < 3; ++i) {
        QCoreApplication::sendPostedEvents();
        QCoreApplication::processEvents();
    }
}

void ScreenTest::ClickAt(QWidget *control, const QPoint &position, Qt::MouseButton button, Qt::KeyboardModifiers shift)
{
    ASSERT_TRUE(control);
    ASSERT_TRUE(control->isVisible()) << control->objectName().toStdString() << " can't be seen";
    QTest::mouseMove(control, position);
    QTest::mouseClick(control, button, shift, position);
    if (button == Qt::RightButton) {
        QContextMenuEvent menu(QContextMenuEvent::Mouse, position, control->mapToGlobal(position), shift);
        QApplication::sendEvent(control, &menu);
    }
    Serve();
}

void ScreenTest::Click(QWidget *control, Qt::KeyboardModifiers shift)
{
    ASSERT_TRUE(control);
    // A check box answers only on its box and caption.
    const int x = qobject_cast<QAbstractButton *>(control) ? std::min(8, control->width() / 2) : control->width() / 2;
    ClickAt(control, {x, control->height() / 2}, Qt::LeftButton, shift);
}

void ScreenTest::DoubleClickAt(QWidget *control, const QPoint &position)
{
    QTest::mouseClick(control, Qt::LeftButton, {}, position);
    QTest::mouseDClick(control, Qt::LeftButton, {}, position);
    Serve();
}

void ScreenTest::Press(int key, Qt::KeyboardModifiers shift)
{
    QWidget *receiver = QApplication::activePopupWidget();
    if (!receiver)
        receiver = QApplication::focusWidget();
    if (!receiver)
        receiver = QApplication::activeWindow();
    ASSERT_TRUE(receiver) << "No window is active";
    QTest::keyClick(receiver, Qt::Key(key), shift);
    Serve();
}

// The part of a field that takes the typing: a field is its caption and its box.
static QWidget *Entry(QWidget *control)
{
    if (!control || qobject_cast<QLineEdit *>(control) || qobject_cast<QTextEdit *>(control) ||
        qobject_cast<QPlainTextEdit *>(control) || qobject_cast<QComboBox *>(control))
        return control;
    if (auto *line = control->findChild<QLineEdit *>())
        return line;
    if (auto *text = control->findChild<QPlainTextEdit *>())
        return text;
    if (auto *text = control->findChild<QTextEdit *>())
        return text;
    if (auto *list = control->findChild<QComboBox *>())
        return list;
    return control;
}

void ScreenTest::Type(QWidget *control, const QString &text)
{
    QWidget *entry = Entry(control);
    ASSERT_TRUE(entry && entry->isVisible() && entry->isEnabled())
        << (control ? control->objectName().toStdString() : "") << " takes no typing";
    entry->setFocus();
    Serve();
    if (!qobject_cast<QComboBox *>(entry))
        QTest::keyClick(entry, Qt::Key_A, Qt::ControlModifier);
    if (text.isEmpty())
        QTest::keyClick(entry, Qt::Key_Delete);
    QTest::keyClicks(entry, text);
    Serve();
}

QWidget *ScreenTest::Control(const TForm *form, const QString &name)
{
    QObject *component = form->FindComponent(name);
    for (ComponentOwner *frame : form->All<ComponentOwner>())
        if (!component)
            component = frame->FindComponent(name);
    EXPECT_TRUE(component) << form->Caption().toStdString() << " has no component " << name.toStdString();
    return dynamic_cast<QWidget *>(component);
}

QString ScreenTest::TextOf(const QWidget *control)
{
    const QWidget *entry = Entry(const_cast<QWidget *>(control));
    if (auto *line = qobject_cast<const QLineEdit *>(entry))
        return line->displayText();
    if (auto *text = qobject_cast<const QPlainTextEdit *>(entry))
        return text->toPlainText();
    if (auto *text = qobject_cast<const QTextEdit *>(entry))
        return text->toPlainText();
    if (auto *combo = qobject_cast<const QComboBox *>(entry))
        return combo->currentText();
    if (auto *label = qobject_cast<const QLabel *>(entry))
        return label->text();
    if (auto *button = qobject_cast<const QAbstractButton *>(entry))
        return button->text().remove('&');
    return entry ? entry->windowTitle() : QString();
}

void ScreenTest::SavePicture(QWidget *window, const QString &name)
{
    Serve();
    QDir().mkpath(KORVEL_BUILD_DIR "/pictures");
    EXPECT_TRUE(window->grab().save(QString(KORVEL_BUILD_DIR "/pictures/%1.png").arg(name)));
}

QString ScreenTest::TakeMessages()
{
    return std::exchange(FMessages, {}).join('\n');
}
