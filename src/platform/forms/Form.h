#pragma once
#include "platform/forms/Component.h"
#include "platform/forms/Messages.h"
#include <QPointer>
#include <QWidget>
#include <functional>
#include <map>
#include <memory>

class QEventLoop;
class QKeyEvent;

// What ends a modal form, and what message boxes answer.
enum TModalResult {
    mrNone = 0,
    mrOk = 1,
    mrCancel = 2,
    mrAbort = 3,
    mrRetry = 4,
    mrIgnore = 5,
    mrYes = 6,
    mrNo = 7,
    mrAll = 8,
    mrNoToAll = 9,
    mrYesToAll = 10
};

enum class TCloseAction { None, Hide, Free, Minimize }; // None: the form stays open
enum class TWindowState { Normal, Minimized, Maximized };
enum class TPosition { Designed, ScreenCenter, OwnerCenter };

// A part of a screen with components of its own: a frame inside a form.
class TFrame : public QWidget, public ComponentOwner
{
public:
    explicit TFrame(QWidget *parent = nullptr) : QWidget(parent), ComponentOwner(this) {}
};

// A window of the program: floating, modal, or docked in a page of another one.
//
//     auto *form = MakeForm<TfrmEmpMaster>();       a loader: constructor, Design, Loaded, FormCreate
//     form->SetIDVariables(...);
//     form->Show();                                 FormShow, FormActivate; FormClose and FormDestroy when it is closed
//
//     auto dialog = MakeDialog<TfrmEmpType>();      freed at the end of the block
//     if (dialog->ShowModal() == mrOk) ...
//
// The form layer calls the steps of a form's life itself, never Qt, so the derived screen is whole in each of them and
// a failure reaches the loader. Connect and fill in FormCreate or Design; let go in FormDestroy, not in a destructor.
class TForm : public QWidget, public ComponentOwner
{
public:
    explicit TForm(QWidget *parent = nullptr);
    ~TForm() override;

    virtual void Design() {} // places the controls
    virtual void FormCreate() {}
    virtual void FormShow() {}
    virtual void FormActivate() {} // the first time from Show, later whenever the form is entered from another one
    virtual void CalledAgain() {}  // by its loader, while it is open: what it shows may be old
    virtual void FormResize() {}
    virtual void FormKeyDown(int &, Qt::KeyboardModifiers) {
    }                                         // sees every key before the controls; key = 0: done with it
    virtual void FormClose(TCloseAction &) {} // comes with Hide; None keeps the form open
    virtual void FormDestroy() {}
    virtual bool IsMessage() const { return false; } // it wants to be read: what was typed before isn't its answer

    void Show(); // shows the form, or brings it to the front
    // In the midst of FormShow, when there is something to see: what it still reads follows in sight.
    void ShowAlready();
    int ShowModal();
    void Close(); // asks FormClose; a modal form ends with Cancel unless a result is set
    void Hide();
    void Free(); // FormDestroy, then the end, as soon as no handler of the form is running any more
    void BringToFront();

    int ModalResult() const { return FModalResult; }
    void SetModalResult(int result); // ends a modal form when the current handler is done, if FormClose agrees
    bool Modal() const { return FModal; }
    bool EndingModal() const { return FEndingModal; } // it has its result, and closes in a moment
    bool Showing() const { return FShowing; }         // shown and not yet closed or hidden
    bool Freed() const { return FFreed; }
    bool Loading() const { return FLoading; }
    bool Reading = false; // its fields are being filled with a record: nobody clicks them

    // Fills a page of another form, without border; floating again with an empty page.
    void Dock(QWidget *page);
    bool Docked() const { return FDocked; }

    QString Caption() const { return windowTitle(); }
    void SetCaption(const QString &caption) { setWindowTitle(caption); }
    TWindowState WindowState() const;
    void SetWindowState(TWindowState state);
    void SetPosition(TPosition position) { FPosition = position; }
    void SetKeyPreview(bool on) { FKeyPreview = on; }
    // The control that gets the focus when the form is shown for the first time.
    void SetActiveControl(QWidget *control) { FActiveControl = control; }
    // The button that Escape clicks. (Enter clicks the one that is the default button.)
    void SetCancelButton(QWidget *button) { FCancelButton = button; }
    QWidget *ActiveControl() const; // the one that has, or gets back, the focus within this form

    // Mouse and keys for this form are dropped while it is blocked. Unlike a disabled form it keeps its look and its
    // focus.
    void BlockInput(bool on) { FInputBlocked = on; }
    bool InputBlocked() const { return FInputBlocked; }

    // What happens on a private message. A later handler of the same number replaces the earlier one.
    void OnMessage(unsigned number, std::function<void(TMessage &)> handler);
    virtual void Dispatch(TMessage &message);

    quint64 MadeIn() const { return FMadeIn; }   // the handler in which it was made
    quint64 ShownIn() const { return FShownIn; } // the one that shows it modally

protected:
    virtual void RunFormShow() { FormShow(); } // the screen base puts the security check round it
    virtual void FitToContent() {}             // before the form gets its place
    bool event(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void closeEvent(QCloseEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    friend void FinishMaking(TForm *form);
    friend class KeyPreview;
    bool AskClose(TCloseAction action);
    void EndModal();
    void Appear();
    void FocusFirst();
    void Place();

    std::map<unsigned, std::function<void(TMessage &)>> FMessageHandlers;
    QPointer<QWidget> FActiveControl, FCancelButton;
    QEventLoop *FLoop = nullptr;
    TPosition FPosition = TPosition::OwnerCenter;
    int FModalResult = mrNone;
    quint64 FMadeIn, FShownIn = 0;
    bool FLoading = true, FMade = false, FFreeing = false, FFreed = false, FShowing = false, FDocked = false;
    bool FModal = false, FEndingModal = false, FClosing = false;
    bool FKeyPreview = false, FAppeared = false, FEverActive = false, FEverPlaced = false, FInputBlocked = false;
};

void FinishMaking(TForm *form);

// Makes a form ready to be shown. When its FormCreate fails, the form is freed and the failure reaches the caller.
template <class T, class... Arguments> T *MakeForm(Arguments &&...arguments)
{
    T *form = new T(std::forward<Arguments>(arguments)...);
    FinishMaking(form);
    return form;
}

struct FreeForm {
    void operator()(TForm *form) const { form->Free(); }
};
template <class T> using FormPointer = std::unique_ptr<T, FreeForm>;

// A form for a block of code, mostly a modal one.
template <class T, class... Arguments> FormPointer<T> MakeDialog(Arguments &&...arguments)
{
    return FormPointer<T>(MakeForm<T>(std::forward<Arguments>(arguments)...));
}

const std::vector<TForm *> &OpenForms(); // all forms that are not freed, oldest first
TForm *ActiveForm();                     // the form, docked ones included, that has the focus

// The main window: forms without an owner stand above it. Set by the start-up.
TForm *MainForm();
void SetMainForm(TForm *form);

// Called whenever another form becomes the active one (the security component listens), and when a form is shown
// modally.
extern std::function<void()> OnActiveFormChange;
extern std::function<void(TForm &)> OnModalShown;
