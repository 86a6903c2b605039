// The drop-down list of open screens, and the floating screens that go down and up with the main window.
#include "controls/fields/JexCombo.h"
#include "desktop/window/DeskTop.h"
#include "desktop/window/MainWindow.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"

#include <QEvent>

void TeDesk2::AddForm(TForm &form)
{
    if (std::find(FOpenScreens.begin(), FOpenScreens.end(), &form) == FOpenScreens.end())
        FOpenScreens.push_back(&form);
    ListOpenScreens();
}

void TeDesk2::RemoveForm(TForm &form)
{
    if (std::erase(FOpenScreens, &form) > 0)
        ListOpenScreens();
}

void TeDesk2::ListOpenScreens()
{
    std::erase(FOpenScreens, nullptr); // refused, or closed when the right to it was taken away
    std::ranges::stable_sort(FOpenScreens, [](const QPointer<TForm> &a, const QPointer<TForm> &b) {
        return a->Caption().compare(b->Caption(), Qt::CaseInsensitive) < 0;
    });
    QStringList captions;
    for (const QPointer<TForm> &form : FOpenScreens)
        captions << form->Caption().trimmed();
    pdcbOpenScreens->SetItems(captions);
    NameScreenInFront();
}

// The floating screen that is being worked in, else the one on the tab in front.
void TeDesk2::NameScreenInFront()
{
    const auto place = [this](const TForm *form) {
        return form ? std::find(FOpenScreens.begin(), FOpenScreens.end(), form) : FOpenScreens.end();
    };
    auto front = place(ActiveForm());
    if (front == FOpenScreens.end() || (*front)->Docked())
        front = place(DockedForm(pcRoles->ActivePage()));
    pdcbOpenScreens->SetItemIndex(front == FOpenScreens.end() ? -1 : int(front - FOpenScreens.begin()));
}

void TeDesk2::OpenScreenChosen()
{
    const int chosen = pdcbOpenScreens->GetItemIndex();
    if (RoleTabs || chosen < 0 || chosen >= int(FOpenScreens.size()))
        return;
    if (TForm *form = FOpenScreens[std::size_t(chosen)])
        g_wq.ShowForm(form);
    else
        ListOpenScreens();
}

// ---- Down and up with the main window

void TeDesk2::changeEvent(QEvent *event)
{
    TForm::changeEvent(event);
    if (event->type() == QEvent::WindowStateChange && InitializationComplete && !FClosing)
        PostMessage(this, WM_DOMINIMIZE, isMinimized() ? 0 : 1);
}

void TeDesk2::MinimizeAllForms()
{
    if (std::exchange(FMinimizing, true))
        return;
    FMinimized.clear();
    windowlistIsActive = windowlist && windowlist->Showing();
    if (windowlistIsActive)
        windowlist->Hide();
    for (TForm *form : g_wq.Forms())
        if (form->Showing() && !form->Docked() && form->WindowState() != TWindowState::Minimized) {
            FMinimized.push_back(form);
            form->SetWindowState(TWindowState::Minimized);
        }
    mnuUser->CloseSubMenus();
    mnuAdmin->CloseSubMenus();
}

void TeDesk2::ReshowWindows()
{
    if (!std::exchange(FMinimizing, false))
        return;
    for (const QPointer<TForm> &form : std::exchange(FMinimized, {}))
        if (form && !form->Freed())
            form->BringToFront();
    if (windowlistIsActive)
        windowlist->Show();
}

// Menus open under the resting mouse only in the window that is being worked in.
void TeDesk2::FollowActiveForm()
{
    NameScreenInFront();
    if (TForm *form = ActiveForm(); form && form != this && !form->Docked())
        FTopmost = form;
    const QWidget *active = ActiveForm() ? ActiveForm()->window() : nullptr;
    const auto follow = [&](const TForm *form) {
        for (TJexSmoothMenu *menu : form->All<TJexSmoothMenu>())
            menu->SetOpenMenusOnClick(form->window() != active);
    };
    follow(this);
    for (const TForm *form : g_wq.Forms())
        follow(form);
}
