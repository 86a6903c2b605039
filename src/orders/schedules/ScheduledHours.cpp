#include "orders/schedules/ScheduledHours.h"

#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/values/Formats.h"
#include "platform/forms/MessageBox.h"

#include <algorithm>
#include <utility>

namespace
{
// A slip of the finger can ask for more hours than a number holds.
int Whole(const Decimal &hours)
{
    return int(std::clamp(hours.ToDouble(), 0.0, 1e9));
}
} // namespace

QDate DateOf(const TJexDateTime &field)
{
    try {
        return field.NoDate() ? QDate() : field.GetDate();
    } catch (const EConvertError &) { // half a date: the field itself tells when it is left
        return {};
    }
}

TScheduledHours::TScheduledHours(TJexDateTime &start, TJexxDate &end, TJexNumEdit &weekly, TJexNumEdit &total)
    : FStart(start), FEnd(end), FWeekly(weekly), FTotal(total)
{
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{&start, &end, &weekly})
        field->OnExit = [this] { Recalculate(); };
}

TScheduledHours::Weeks TScheduledHours::Now() const
{
    return {DateOf(FStart), FEnd.GetDate(), FWeekly.GetValue()};
}

int TScheduledHours::HoursOf(const Weeks &weeks)
{
    return Whole(JustCalcScheduledHours(weeks.Hours, weeks.Start, weeks.End));
}

void TScheduledHours::Remember()
{
    FLast = Now();
}

void TScheduledHours::Recalculate()
{
    const Weeks now = Now();
    if (now == FLast || !now.Start.isValid() || !now.End.isValid())
        return;
    const int calculated = HoursOf(now), former = HoursOf(std::exchange(FLast, now)),
              current = Whole(FTotal.GetValue());
    if (calculated <= 0 || calculated == current)
        return;
    // Asked about only where somebody has entered a total of his own.
    const QString question =
        QString("The total number of hours for this order might need to be changed.\n\n"
                "\tCurrent\t%1\n\tCalculated\t%2\n\n"
                "Do you want to change the total number of hours on this order to the calculated value?")
            .arg(current)
            .arg(calculated);
    if (current <= 0 || current == former || !db1->ConfigSysYesNo(Setting::AskTotalHoursUpdate) || Confirmed(question))
        FTotal.SetValue(calculated);
}

bool TScheduledHours::EndIsMeant()
{
    const Weeks now = Now();
    const bool isNew = FStart.GetDataValueChanged() || FEnd.GetDataValueChanged(); // else it was meant before
    if (!isNew || !now.Start.isValid() || !now.End.isValid() || now.End >= now.Start ||
        Confirmed("The estimated end date is before the start date.\n\nIs this what you want?", mbNo,
                  TMsgType::Warning))
        return true;
    FEnd.SetFocus();
    return false;
}

QString ShiftMoment(const DateTime &when, const char *none)
{
    return when.IsNull() ? QString(none) : FormatDateTime("mm/dd/yyyy  h:nn AM/PM", when);
}
