#include "controls/fields/JexDateEdit.h"

#include "controls/captions/CustomLabels.h"
#include "controls/fields/JexPanel.h"
#include "controls/fields/SelectDate.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"

#include <QContextMenuEvent>
#include <QScopeGuard>

QDate MondayAfter(QDate day)
{
    const int sundayIsOne = day.dayOfWeek() % 7 + 1;
    return day.addDays(9 - sundayIsOne);
}

TJexDateEdit::TJexDateEdit(QWidget *parent) : TMaskedBox(parent)
{
    SetEditMask(SystemDateMask());
    ShowDate(Today());
    FLastDate = FLastValidDate = Today();
}

QDate TJexDateEdit::GetDate() const
{
    return NoDate() ? QDate() : JexStrToDate(EditText());
}

void TJexDateEdit::ShowDate(QDate date)
{
    SetText(date.isValid() ? FormatDateTime("mmddyyyy", date) : QString()); // the mask has the literals
}

void TJexDateEdit::SetDate(QDate date)
{
    ShowDate(date);
    DateChange();
    FLastDate = GetDate();
}

void TJexDateEdit::Clear()
{
    SetDate({});
}

void TJexDateEdit::DateChange()
{
    const QDate date = GetDate();
    if (date.isValid() && date == FLastDate)
        return;
    if (date.isValid())
        FLastDate = date;
    Fire(OnDateChange);
}

bool TJexDateEdit::ValidDataValue() const
{
    return (AllowBlank && NoDate()) || (ValidDateStr(EditText()) && !IsTooLate());
}

QString TJexDateEdit::InvalidDataMessage() const
{
    return IsTooLate() ? QStringLiteral("The date specified must be on or before today.")
                       : QStringLiteral("Invalid Date");
}

bool TJexDateEdit::IsTooLate() const
{
    return IsPast && GetDate() > Today();
}

// --- Entering and leaving ---

void TJexDateEdit::EnterBox()
{
    if (ValidDataValue() || NoDate())
        FLastValidDate = GetDate();
}

bool TJexDateEdit::LeaveBox()
{
    if (isReadOnly())
        return true;
    if (const bool isShort = EditText().section('/', 2).trimmed().size() == 2; isShort && IsTooLate())
        ShowDate(GetDate().addYears(-100));
    if (ValidDataValue() || NoDate()) {
        FLastValidDate = GetDate();
        ShowDate(FLastValidDate);
        DateChange();
        return true;
    }
    if (!std::exchange(FTells, true)) { // the focus may bounce between windows
        const QScopeGuard told([this] { FTells = false; });
        ShowMessageBox({.Text = InvalidDataMessage(), .Type = TMsgType::Error});
    }
    ShowDate(FLastValidDate);
    setFocus(Qt::OtherFocusReason);
    return false;
}

bool TJexDateEdit::InField() const
{
    return dynamic_cast<TJexPanel *>(parentWidget());
}

void TJexDateEdit::focusInEvent(QFocusEvent *event)
{
    TMaskedBox::focusInEvent(event);
    if (!InField())
        EnterBox();
}

void TJexDateEdit::focusOutEvent(QFocusEvent *event)
{
    TMaskedBox::focusOutEvent(event);
    if (!InField() && TakesEvents(this) && event->reason() != Qt::ActiveWindowFocusReason &&
        event->reason() != Qt::PopupFocusReason)
        Guarded([this] { LeaveBox(); });
}

void TJexDateEdit::keyPressEvent(QKeyEvent *event)
{
    if (!InField() && event->key() == Qt::Key_F2 && event->modifiers() == Qt::NoModifier)
        Guarded([this] { PopupDateHelper(); });
    else
        TMaskedBox::keyPressEvent(event);
}

void TJexDateEdit::contextMenuEvent(QContextMenuEvent *event)
{
    Guarded([&] { ShowMenu(event->globalPos()); });
}

// --- Quick dates ---

bool TJexDateEdit::MayChange() const
{
    const auto *field = dynamic_cast<TJexPanel *>(parentWidget());
    return !field || !field->IsReadOnly() || LabelList.Assigning();
}

void TJexDateEdit::Goto(QDate date)
{
    if (!MayChange())
        return;
    ShowDate(date);
    DateChange();
}

void TJexDateEdit::GotoToday()
{
    Goto(Today());
}

void TJexDateEdit::GotoTomorrow()
{
    Goto(Today().addDays(1));
}

void TJexDateEdit::NextMonday()
{
    Goto(MondayAfter(Today()));
}

void TJexDateEdit::GotoYesterday()
{
    Goto(Today().addDays(-1));
}

void TJexDateEdit::ClearField()
{
    if (MayChange())
        Clear();
}

void TJexDateEdit::PopupDateHelper()
{
    if (!MayChange() || isReadOnly())
        return;
    const auto date = SelectDate(EditText());
    setFocus(Qt::OtherFocusReason);
    if (date)
        Goto(*date);
}

void TJexDateEdit::ShowMenu(const QPoint &position)
{
    if (!FMenu) {
        FMenu = new TJexPopupMenu(this);
        const QString name = objectName();
        FMenu->Add(
            "Date &Helper...", [this] { PopupDateHelper(); }, name + "HelperMenu");
        FMenu->addSeparator();
        FMenu->Add(
            "&Today", [this] { GotoToday(); }, name + "TodayMenu");
        FMenu->Add(
            "To&morrow", [this] { GotoTomorrow(); }, name + "TomorrowMenu");
        FMenu->Add(
            "&Next Monday", [this] { NextMonday(); }, name + "mondayMenu");
        FMenu->Add(
            "&Yesterday", [this] { GotoYesterday(); }, name + "YesterdayMenu");
        FMenu->addSeparator();
        FMenu->Add(
            "&Clear", [this] { ClearField(); }, name + "ClearMenu");
        FMenu->OnPopup = [this] { FMenu->EnableDisableItems(isEnabled() && !isReadOnly()); };
    }
    FMenu->Popup(position);
}
