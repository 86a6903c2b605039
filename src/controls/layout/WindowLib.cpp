#include "controls/layout/WindowLib.h"

#include "controls/fields/JexPanel.h"
#include "platform/Exception.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Messages.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QProgressBar>
#include <QScreen>
#include <QScrollArea>

// ---- Focus

void SetControlFocus(QWidget *control)
{
    if (!control || dynamic_cast<TForm *>(control) || !control->parentWidget())
        return;
    for (QWidget *around = control->parentWidget(); around && !dynamic_cast<TForm *>(around);
         around = around->parentWidget())
        if (auto *sheet = dynamic_cast<TTabSheet *>(around); sheet && sheet->TabVisible())
            sheet->PageControl()->SetActivePage(sheet);
    SetVisible(control, true);
    if (auto *field = dynamic_cast<TJexPanel *>(control); field && Enabled(control))
        field->SetFocus();
    else if (Enabled(control))
        control->setFocus();
    ScrollIntoView(control);
}

bool ControlIsInvisible(const QWidget *control)
{
    for (; control && !dynamic_cast<const TForm *>(control); control = control->parentWidget())
        if (!Visible(control))
            return true;
    return false;
}

// ---- Switching off and on

namespace
{
// A control that a person uses as a whole: what is in it is its own business.
bool IsOneControl(const QWidget *control)
{
    if (dynamic_cast<const TTabSheet *>(control))
        return false;
    return dynamic_cast<const OwnSettings *>(control) || qobject_cast<const QAbstractButton *>(control) ||
           qobject_cast<const QLineEdit *>(control) || qobject_cast<const QComboBox *>(control) ||
           qobject_cast<const QAbstractSpinBox *>(control) || qobject_cast<const QProgressBar *>(control) ||
           (qobject_cast<const QAbstractScrollArea *>(control) && !qobject_cast<const QScrollArea *>(control));
}

void EnableItems(TJexSmoothMenu *menu, bool enable, const QList<int> &tags, const QList<int> &ignored)
{
    for (const auto &item : menu->Items())
        if (!ignored.contains(item->Tag()) && (tags.isEmpty() || tags.contains(item->Tag())))
            item->SetEnabled(enable);
}

void EnableInside(QWidget *container, bool enable, const QList<int> &tags, const QList<int> &ignored)
{
    if (auto *menu = dynamic_cast<TJexSmoothMenu *>(container))
        return EnableItems(menu, enable, tags, ignored);
    for (QObject *child : container->children()) {
        auto *control = qobject_cast<QWidget *>(child);
        if (!control || control->isWindow() || ignored.contains(Tag(control)) || qobject_cast<QLabel *>(control))
            continue;
        if (!IsOneControl(control))
            EnableInside(control, enable, tags, ignored);
        else if (tags.isEmpty() || tags.contains(Tag(control)))
            SetEnabled(control, enable);
    }
}

QPointer<QWidget> FocusBefore; // of the controls that are switched off
std::vector<Qt::CursorShape> Cursors;
} // namespace

void EnableDisableControls(QWidget *container, bool enable, const QList<int> &tags, const QList<int> &ignored)
{
    QWidget *focused = QApplication::focusWidget();
    if (!enable && focused && container->isAncestorOf(focused))
        FocusBefore = focused;
    EnableInside(container, enable, tags, ignored);
    if (enable && FocusBefore && container->isAncestorOf(FocusBefore) && FocusBefore->isEnabled())
        std::exchange(FocusBefore, nullptr)->setFocus();
    ProcessMessages();
}

void DisableControlWithHint(QWidget *control, const QString &hint)
{
    SetEnabled(control, false);
    SetHint(control, hint);
}

void PushCursor()
{
    Cursors.push_back(ScreenCursor());
    SetScreenCursor(Qt::WaitCursor);
    ProcessMessages();
}

void PopCursor()
{
    SetScreenCursor(Cursors.empty() ? Qt::ArrowCursor : Cursors.back());
    if (!Cursors.empty())
        Cursors.pop_back();
}

void PushCursorDisable(QWidget *container, const QList<int> &tags, const QList<int> &ignored)
{
    PushCursor();
    EnableDisableControls(container, false, tags, ignored);
}

void PopCursorEnable(QWidget *container, const QList<int> &tags, const QList<int> &ignored)
{
    EnableDisableControls(container, true, tags, ignored);
    PopCursor();
}

// ---- Captions and hints

void BlankDashCaptions(const ComponentOwner *form)
{
    for (QLabel *label : form->All<QLabel>())
        if (label->text().startsWith('-'))
            label->clear();
}

// ---- Lists

// ---- Pages

TTabSheet *AdvOfficePageByName(const TPageControl *pages, const QString &caption)
{
    if (TTabSheet *sheet = pages->PageByCaption(caption))
        return sheet;
    const ComponentOwner *owner = OwnerOf(pages);
    throw Exception(QStringLiteral("Tab '%1' not found in PageControl %2 on %3.")
                        .arg(caption, Name(pages), owner ? Name(owner->OwnerWidget()) : QString()));
}

// ---- Windows

// ---- Questions and waiting

bool RefreshPrompt()
{
    return Confirmed("Refreshing the screen will discard any changes.\rContinue ?", mbNo);
}
