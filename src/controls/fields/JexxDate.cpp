#include "controls/fields/JexxDate.h"

#include "controls/fields/JexDateEdit.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>

namespace
{
constexpr int DateHint = 3;
}

TJexxDate::TJexxDate(QWidget *parent) : TJexPanel(jexxdatetype, parent), FBox(new TJexDateEdit(this))
{
    StatusMsgNumber = DateHint;
    SetBox(FBox, 85);
}

QDate TJexxDate::GetDate() const
{
    return ValidDateStr(FBox->EditText()) ? FBox->GetDate() : QDate();
}

void TJexxDate::SetDate(QDate date)
{
    FBox->SetDate(date);
}

void TJexxDate::LoadDate(QDate date)
{
    SetDate(date);
    FOrigDate = date;
}

QString TJexxDate::GetEditText() const
{
    return FBox->EditText().trimmed();
}

void TJexxDate::SetEditText(const QString &text)
{
    FBox->setText(text.trimmed().isEmpty() ? FBox->Mask().Blank() : text);
}

void TJexxDate::setLEditText(const QString &text)
{
    QString date = text.trimmed();
    if (date.isEmpty() || date == TRIMMED_NULL_DATE) {
        LoadDate({});
        return;
    }
    if (date.size() == 6 && IsInteger(date))
        date.insert(4, '/').insert(2, '/');
    LoadDate(JexStrToDateTime2(date).Date());
}

QString TJexxDate::GetLEditText() const
{
    return DateText(FOrigDate);
}

void TJexxDate::LoadNoRecord()
{
    LoadValue({});
    if (FTodayWhenNew)
        SelectToday();
}

void TJexxDate::SelectToday(int dayOffset)
{
    FBox->SetDate(Today().addDays(dayOffset));
}

QString TJexxDate::GetParamSQLText() const
{
    const QDate date = GetDate();
    return date.isValid() ? FormatDateTime("mm/dd/yyyy", date) : QString();
}

QString TJexxDate::GetSQLText() const
{
    return NULLorQuotedStr(GetParamSQLText());
}

bool TJexxDate::CheckChange() const
{
    return FBox->GetDate() != FOrigDate || (!FBox->NoDate() && !FBox->GetDate().isValid());
}

void TJexxDate::ClearChange()
{
    FOrigDate = FBox->GetDate();
}

void TJexxDate::Clear()
{
    FBox->Clear();
}

bool TJexxDate::ValidDataValue() const
{
    return FBox->ValidDataValue();
}

QString TJexxDate::InvalidDataMessage() const
{
    return FBox->InvalidDataMessage();
}

void TJexxDate::SetOnDateChange(Event change)
{
    FBox->OnDateChange = std::move(change);
}

void TJexxDate::SetRequired(bool required)
{
    TJexPanel::SetRequired(required);
    FBox->AllowBlank = !required;
}

void TJexxDate::Restore()
{
    SetEditText(FormatDateTime("mm/dd/yyyy", FOrigDate));
}

bool TJexxDate::KeyDown(QKeyEvent &key)
{
    Fire(A_OnKeyDown, key);
    if (key.key() == Qt::Key_F2 && key.modifiers() == Qt::NoModifier) {
        FBox->PopupDateHelper();
        return true;
    }
    return IsEnter(key.key());
}

bool TJexxDate::RightClick(const QPoint &position)
{
    FBox->setFocus(Qt::MouseFocusReason);
    FBox->ShowMenu(position);
    return true;
}

void TJexxDate::Enter()
{
    FBox->EnterBox();
    TJexPanel::Enter();
}

void TJexxDate::Exit()
{
    if (FBox->LeaveBox())
        TJexPanel::Exit();
}
