#include "screens/bases/BForm.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/Visual.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/dialogs/SortGrid.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"

#include <QApplication>
#include <QCheckBox>
#include <QEvent>
#include <QLabel>
#include <QScrollArea>
#include <QVBoxLayout>
#include <mutex>

TBForm::TBForm(QWidget *parent) : TForm(parent)
{
    SetKeyPreview(true);
    setMinimumSize(Scaled(200, this), Scaled(100, this));
    OnMessage(WM_BAILOUT, [this](TMessage &) { Close(); });
}

void TBForm::SetScreenID(const QString &id)
{
    HereIAm1->SetScreenID(id);
    if (auto *label = Find<QLabel>("lblScreenID"))
        label->setText(id);
}

QWidget *TBForm::PlaceIn(QScrollArea &box)
{
    auto *content = new QWidget;
    content->setAutoFillBackground(false);
    box.setWidget(content);
    box.setWidgetResizable(true);
    box.setFrameShape(QFrame::NoFrame);
    box.setFocusPolicy(Qt::ClickFocus);
    return content;
}

QWidget *TBForm::ScrollingPlace()
{
    auto *box = new QScrollArea(this);
    auto *whole = new QVBoxLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->addWidget(box);
    return PlaceIn(*box);
}

void TBForm::FormCreate()
{
    static std::once_flag firstScreen;
    std::call_once(firstScreen, InstallGridDialogs);
    SetScreenID(GetScreenID());
    SetJexPanelDatabase(this, db1);
    SetJexGridSQLDatabase(this, db1);
    Visual.SetGridColors(this);
    GetCombos(this);
    g_wq.AddForm(this);
}

void TBForm::RunFormShow()
{
    HereIAm1->MyFormShow([this] { FormShow(); });
}

void TBForm::FormShow()
{
    if (Docked())
        HideWhatADockedScreenLacks();
    else if (!Modal() && windowlist)
        windowlist->AddForm(this);
}

void TBForm::changeEvent(QEvent *event)
{
    TForm::changeEvent(event);
    if (event->type() == QEvent::ParentChange)
        FollowDocking();
    if (event->type() == QEvent::WindowTitleChange && windowlist && !windowlist->NotInList(this))
        windowlist->AddForm(this);
}

// A screen may come onto a tab, or leave it, while it is open.
void TBForm::FollowDocking()
{
    for (auto *menu : All<TJexSmoothMenu>())
        if (TMenuItem *close = menu->MenuItemByCaption("Close"))
            close->SetVisible(!Docked());
    if (!windowlist || !Showing() || Modal())
        return;
    if (Docked())
        windowlist->RemoveForm(this);
    else
        windowlist->AddForm(this);
}

// A screen in a tab cannot be closed, nor kept open.
void TBForm::HideWhatADockedScreenLacks()
{
    const auto plain = [](const QString &caption) { return QString(caption).remove(u'&').toLower(); };
    for (auto *button : All<TJexButton>())
        if (plain(button->text()) == u"close")
            SetVisible(button, false);
    for (auto *box : All<QCheckBox>())
        if (plain(box->text()).startsWith(u"keep list open")) {
            box->setChecked(true);
            SetVisible(box, false);
        }
    for (auto *box : All<TJexCheckbox>())
        if (plain(box->OriginalLabel()).startsWith(u"keep list open")) {
            box->SetStateWithNoEvent(true); // it is no choice of the user's for other lists
            SetVisible(box, false);
        }
}

void TBForm::FormActivate()
{
    FFirstActivate = false;
}

void TBForm::bExitClick()
{
    if (!Modal())
        Close();
    else if (ModalResult() == mrNone)
        SetModalResult(mrCancel);
}

int TBForm::Message5185(const QString &screenName, unsigned byDefault)
{
    try {
        if (!HereIAm1->MaySave())
            return mrNo;
    } catch (const Exception &refusal) {
        if (!JexSecurityManager.IsShutOut())
            throw;
        ShowText(refusal.Message(), mtError);
        return mrNo; // whoever was made inactive can leave
    }
    if (!Docked()) {
        BringToFront();
        QApplication::setActiveWindow(this); // the question stands over its screen
    }
    return ShowMessageBox({.Text = QString("Changes have not been saved.\n\n"
                                           "Would you like to save these changes now?\n\n"
                                           "Screen  [ %1 ]  has changed.")
                                       .arg(screenName),
                           .Caption = gKorvelMessage,
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo | mbCancel,
                           .Default = byDefault});
}

void TBForm::FormClose(TCloseAction &action)
{
    if (Docked() && !BailingOut())
        action = TCloseAction::None;
    else if (!Modal())
        action = TCloseAction::Free;
}

void TBForm::FormDestroy()
{
    g_wq.NilForm(this);
    if (windowlist)
        windowlist->RemoveForm(this);
}

void TellOpenScreens(const QString &screenId, const QString &id)
{
    for (TForm *form : g_wq.Forms())
        if (auto *screen = dynamic_cast<TBForm *>(form))
            Guarded([&] { screen->RecordSaved(screenId, id); });
}

void TBForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_Escape && shift == Qt::NoModifier && !Docked()) {
        key = 0;
        bExitClick();
    }
}
