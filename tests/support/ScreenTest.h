#pragma once
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"
#include <QStringList>
#include <deque>
#include <functional>
#include <gtest/gtest.h>
#include <type_traits>
#include <utility>
#include <vector>

// How many times longer the program may take while its memory is checked.
#if __has_feature(address_sanitizer)
constexpr int Slowness = 10;
#else
constexpr int Slowness = 1;
#endif

// Works with the program's windows as a person does: with real mouse and key events, off-screen.
//
//     class EmpMasterTest : public ScreenTest {};
//     TEST_F(EmpMasterTest, AsksBeforeItLosesChanges)
//     {
//         auto *form = MakeForm<TfrmEmpMaster>();
//         form->Show();
//         Type(form, "pdeFName", "Ann");
//         Answer(mrCancel);                      // what the next message box will be answered
//         Press(Qt::Key_Escape);
//         EXPECT_TRUE(form->Showing());
//         EXPECT_TRUE(Messages().last().contains("have not been saved"));
//     }
class ScreenTest : public testing::Test
{
protected:
    ScreenTest();
    ~ScreenTest() override; // frees all forms; a message box or modal form that was never asked for fails the test

    // ---- Mouse and keys. A name is that of a component of the form; parts of composite fields get the click
    // themselves.
    static void Click(QWidget *control, Qt::KeyboardModifiers shift = {});
    static void Click(const TForm *form, const QString &name) { Click(Control(form, name)); }
    static void ClickAt(QWidget *control, const QPoint &position, Qt::MouseButton button = Qt::LeftButton,
                        Qt::KeyboardModifiers shift = {});
    static void DoubleClickAt(QWidget *control, const QPoint &position);
    static void Type(QWidget *control, const QString &text); // replaces what stands there
    static void Type(const TForm *form, const QString &name, const QString &text) { Type(Control(form, name), text); }
    static void Press(int key, Qt::KeyboardModifiers shift = {}); // goes to whoever has the focus
    static void FreeForms();                                      // before what they stand on goes
    static void Serve();                                          // lets everything posted happen

    // ---- What is shown
    static QWidget *Control(const TForm *form, const QString &name);
    static QString TextOf(const QWidget *control); // as a person reads it
    static QString TextOf(const TForm *form, const QString &name) { return TextOf(Control(form, name)); }
    // Writes build/pictures/NAME.png.
    static void SavePicture(QWidget *window, const QString &name);

    // ---- Message boxes and modal forms
    void Answer(int result) { FAnswers.push_back(result); }   // without an answer: OK, else Cancel, else No
    const QStringList &Messages() const { return FMessages; } // the texts of all boxes so far
    QString TakeMessages();                                   // all of them, one a line, and forgets them
    void WhenModal(std::function<void(TForm &dialog)> answer) { FModals.push_back(std::move(answer)); }
    // Takes back the answers that no modal form has asked for; true when there were any.
    bool TakeBackModals() { return !std::exchange(FModals, {}).empty(); }

    // Gives a hook or a setting of the program another value, for this test alone.
    template <class T> void Replace(T &variable, std::type_identity_t<T> value)
    {
        AtEnd([&variable, before = std::exchange(variable, std::move(value))] { variable = before; });
    }
    void AtEnd(std::function<void()> restore) { FRestore.push_back(std::move(restore)); }

private:
    std::vector<std::function<void()>> FRestore;
    QStringList FMessages;
    std::deque<int> FAnswers;
    std::deque<std::function<void(TForm &)>> FModals;
};

// What a person would find wrong with the layout of a window, one fault a line: controls that overlap, are cut off or
// can't be reached, on every page, at the usual font size and at 150 %. Empty when all is well.
QString LayoutFaults(QWidget *window);
