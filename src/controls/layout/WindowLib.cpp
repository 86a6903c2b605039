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
#include <QButtonGroup>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QProgressBar>
#include <QScreen>
#include <QScrollArea>
#include <QTextDocument>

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

void SplitHints(TForm *form, QChar character)
{
    for (QWidget *control : form->All<QWidget>())
        if (!Hint(control).isEmpty())
            SetHint(control, Hint(control).replace(character, '\n'));
}

void BlankDashCaptions(const ComponentOwner *form)
{
    for (QLabel *label : form->All<QLabel>())
        if (label->text().startsWith('-'))
            label->clear();
}

// ---- Lists

void SetLbxIndex(QListWidget *list, int index)
{
    list->setCurrentRow(std::clamp(index, -1, list->count() - 1));
}

QStringList SelectedListboxItems(const QListWidget *list)
{
    QStringList texts;
    for (int row = 0; row < list->count(); ++row)
        if (list->item(row)->isSelected()) {
            if (row == list->currentRow())
                texts.prepend(list->item(row)->text());
            else
                texts.append(list->item(row)->text());
        }
    return texts;
}

void SetSelectedStatus(QListWidget *list, bool select)
{
    select ? list->selectAll() : list->clearSelection();
}

void InvertSelectedStatus(QListWidget *list)
{
    for (int row = 0; row < list->count(); ++row)
        list->item(row)->setSelected(!list->item(row)->isSelected());
}

void CenterSelection(QListWidget *list, int rowsAbove)
{
    if (list->currentRow() < 0)
        return;
    if (rowsAbove < 0)
        list->scrollToItem(list->currentItem(), QAbstractItemView::PositionAtCenter);
    else
        list->scrollToItem(list->item(std::max(0, list->currentRow() - rowsAbove)), QAbstractItemView::PositionAtTop);
}

void SetLbxEnabled(QListWidget *list, bool enable)
{
    SetEnabled(list, enable && list->count() > 0);
}

void SetRadioGroupItemIndex(QButtonGroup *group, const QString &value, const QStringList &values)
{
    const qsizetype index = values.indexOf(value);
    const bool exclusive = group->exclusive();
    group->setExclusive(false); // or the last one could not be taken back
    for (qsizetype i = 0; i < group->buttons().size(); ++i)
        group->buttons()[i]->setChecked(i == index);
    group->setExclusive(exclusive);
}

void ClearGrid(TStringGrid *grid, int columns, int rows)
{
    grid->BeginUpdate();
    grid->Clear();
    grid->SetColCount(columns);
    grid->SetRowCount(rows);
    grid->EndUpdate();
}

// ---- Pages

void InitializePageControls(const ComponentOwner *form)
{
    for (TPageControl *pages : form->All<TPageControl>())
        for (TTabSheet *sheet : pages->Pages())
            if (sheet->TabVisible()) {
                pages->SetActivePage(sheet);
                break;
            }
}

void FloatTabSheets(TPageControl *pages)
{
    pages->SetTabsVisible(false);
}

void UnFloatTabSheets(TPageControl *pages)
{
    pages->SetTabsVisible(true);
}

TTabSheet *AdvOfficePageByName(const TPageControl *pages, const QString &caption)
{
    if (TTabSheet *sheet = pages->PageByCaption(caption))
        return sheet;
    const ComponentOwner *owner = OwnerOf(pages);
    throw Exception(QStringLiteral("Tab '%1' not found in PageControl %2 on %3.")
                        .arg(caption, Name(pages), owner ? Name(owner->OwnerWidget()) : QString()));
}

// ---- Windows

void SizeToDeskTop(QWidget *window, bool onlyTopAndHeight)
{
    const QRect desktop = window->screen()->availableGeometry();
    QRect place = desktop;
    if (onlyTopAndHeight) {
        place.setWidth(std::min(window->width(), desktop.width()));
        place.moveCenter({desktop.center().x(), place.center().y()});
    }
    window->setGeometry(place);
}

void AnimateFormResize(TForm *form, int width, int height, int milliseconds)
{
    const QRect desktop = form->screen()->availableGeometry(), from = form->geometry();
    QRect to(QPoint(), QSize(width, height).boundedTo(desktop.size()));
    to.moveCenter(desktop.center());
    if (from.size() == to.size())
        return;
    constexpr int step = 20;
    const QPointer<TForm> alive = form;
    form->BlockInput(true);
    for (int passed = step; alive && passed < milliseconds; passed += step) {
        const double part = double(passed) / milliseconds;
        const auto between = [part](int a, int b) { return a + int((b - a) * part); };
        form->setGeometry(between(from.left(), to.left()), between(from.top(), to.top()),
                          between(from.width(), to.width()), between(from.height(), to.height()));
        ProcessMessagesFor(step);
    }
    if (!alive)
        return;
    form->setGeometry(to);
    form->BlockInput(false);
}

// ---- Questions and waiting

bool RefreshPrompt()
{
    return ShowMessageBox({.Text = "Refreshing the screen will discard any changes.\rContinue ?",
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo}) == mrYes;
}

void ClipboardCopy(const QString &text)
{
    CopyText(text);
}

void CopyHTMLToClipboard(const QString &html)
{
    QTextDocument document;
    document.setHtml(html);
    CopyHtml(html, document.toPlainText());
}

void Pause(int milliseconds)
{
    ProcessMessagesFor(milliseconds);
}
