#include "orders/schedules/RecurringSchedule.h"

#include "controls/layout/Page.h"
#include "foundation/values/Formats.h"
#include "screens/register/WindowQueue.h"

#include <QRegularExpression>

namespace
{
constexpr int Resolution = 15; // minutes
constexpr const char *TimeFormat = "h:nn AM/PM";

QString TimeOf(QTime time)
{
    return FormatDateTime(TimeFormat, {QDate::currentDate(), time});
}

// A day's times, beginning with this one.
QStringList TimesFrom(QTime first)
{
    QStringList times;
    for (int minute = 0; minute < 24 * 60; minute += Resolution)
        times << TimeOf(first.addSecs(minute * 60));
    return times;
}

std::optional<TRecurringHours> Choose(const TRecurringHours &hours, bool mayRecur)
{
    std::optional<TRecurringHours> chosen;
    if (g_wq.NewWindow() < 0)
        return chosen;
    const auto dialog = MakeDialog<TfrmRecurringSchedule>();
    dialog->Initialize(hours, mayRecur);
    if (dialog->ShowModal() == mrOk && dialog->Hours().Start != dialog->Hours().End)
        chosen = dialog->Hours();
    return chosen;
}
} // namespace

std::optional<TRecurringHours> ChooseAvailability(QDate day)
{
    return Choose({QTime(8, 0), QTime(8, 0), day, day, {}}, true);
}

std::optional<TRecurringHours> EditAvailability(QDate day, QTime start, QTime end)
{
    return Choose({start, end, day, day, {}}, false);
}

TfrmRecurringSchedule::TfrmRecurringSchedule()
{
    SetCaption("Employee Availability");
}

// ---- Design

void TfrmRecurringSchedule::Design()
{
    Page page(Content());
    page.Add(lblInstructions, "Use a Quantity Needed of zero to clear a day's schedule").Hidden();
    DesignTime(page.Group(grpTime, " Employee Availability "));
    page.Add(pdckRecurrence, "&Recurring Schedule").CaptionRight().OnClick([this] {
        SetEnabled(grpPattern, pdckRecurrence->GetChecked());
        SetEnabled(grpRange, pdckRecurrence->GetChecked());
        CountToEnd();
    });
    DesignPattern(page.Group(grpPattern, " Recurrence Pattern "));
    page.Add(
            lblWeekHint,
            "For weekly recurring schedules, you may leave the range of recurrence unspecified (do not click the\n"
            "\"Range of Recurrence\" checkbox below) and instead double-click on the calendar to apply the schedule to that week")
        .Hidden();
    DesignRange(page.Group(grpRange, " Range of Recurrence "));
}

void TfrmRecurringSchedule::DesignTime(Page &group)
{
    group.Add(pdneAssignmentCount, "Quantity Needed")
        .Kind(ntInteger)
        .Width(60)
        .Hint("Number of people needed")
        .Hidden();
    pdneAssignmentCount->SetUpDown(0, 10000);
    pdneAssignmentCount->A_OnChange = [this] {
        const bool anybody = !pdneAssignmentCount->GetValue().IsZero();
        SetEnabled(pdcbxStartTime, anybody);
        SetEnabled(pdcbxEndTime, anybody);
        ShowDuration();
    };
    group.Add(pdcbxStartTime, "Start Time").Required().Width(110).OnChange([this] { FillEndTimes(); }).OnExit([this] {
        ReadTyped(*pdcbxStartTime);
        FillEndTimes();
    });
    group.Beside(pdcbxEndTime, "End Time").Required().Width(110).OnChange([this] { ShowDuration(); }).OnExit([this] {
        ReadTyped(*pdcbxEndTime);
        ShowDuration();
    });
    group.Beside(lblDuration);
    for (TJexCombo *time : {pdcbxStartTime, pdcbxEndTime}) {
        time->SetItems(TimesFrom(QTime(0, 0)));
        time->SetStyleDropDown(true);
    }
}

// A number with what it counts.
void TfrmRecurringSchedule::AddCount(Page &group, TJexNumEdit *count, const char *one, const char *more)
{
    auto *label = new QLabel;
    group.Beside(label, one);
    FUnits.push_back({count, label, one, more});
}

void TfrmRecurringSchedule::DesignPattern(Page &group)
{
    for (TJexNumEdit *field : {pdneDays, pdneWeeks, pdneMonths, pdneDayOfMonth}) {
        field->SetNumberEditType(ntInteger);
        field->SetMaxLength(2);
        field->SetEditControlWidth(40);
        field->SetValue(1);
        field->OnExit = [this] { CountToEnd(); };
    }
    const auto retell = [this] { CountToEnd(); };
    const auto withRange = [this] {
        if (grpRange->isCheckable())
            grpRange->setChecked(true); // a week alone is no help here
        CountToEnd();
    };
    group.Add(radDaily, "&Daily:").CaptionRight().InGroup(1).OnClick(withRange);
    group.Beside(radEvery, "E&very").CaptionRight().InGroup(2).OnClick(retell);
    group.Beside(pdneDays).OnEnter([this] { radEvery->SetChecked(true); });
    AddCount(group, pdneDays, "day", "days");
    group.Beside(radWeekday, "Every wee&kday").CaptionRight().InGroup(2).OnClick(retell);
    group.Add(radWeekly, "&Weekly:").CaptionRight().InGroup(1).OnClick(retell);
    group.Beside(pdneWeeks, "&Every");
    AddCount(group, pdneWeeks, "week on:", "weeks on:");
    const char *const names[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    Page &days = group.Row();
    for (std::size_t day = 0; day < WeekDays.size(); ++day) {
        WeekDays[day] = Own<TJexCheckbox>((QByteArray("pdck") + names[day]).constData());
        days.Add(WeekDays[day], names[day]).CaptionRight();
    }
    group.Add(radMonthly, "&Monthly:").CaptionRight().InGroup(1).OnClick(withRange);
    group.Beside(pdneDayOfMonth, "D&ay");
    group.Beside(pdneMonths, "of every");
    AddCount(group, pdneMonths, "month", "months");
}

void TfrmRecurringSchedule::DesignRange(Page &group)
{
    group.Add(pddtStartDate, "&Start on").OnExit([this] { CountToEnd(); });
    group.Add(radEndAfter, "End a&fter").CaptionRight().InGroup(3).OnClick([this] { CountToEnd(); });
    group.Beside(pdneOccurrences).Kind(ntInteger).Length(3).Width(50).OnExit([this] {
        radEndAfter->SetChecked(true);
        CountToEnd();
    });
    AddCount(group, pdneOccurrences, "occurrence", "occurrences");
    group.Add(radEndBy, "End &by").CaptionRight().InGroup(3);
    group.Beside(pddtEndDate).OnEnter([this] { radEndBy->SetChecked(true); });
}

// ---- Loading

void TfrmRecurringSchedule::Initialize(const TRecurringHours &hours, bool mayRecur)
{
    pdcbxStartTime->SetLEditText(TimeOf(hours.Start));
    FillEndTimes();
    pdcbxEndTime->SetLEditText(TimeOf(hours.End));
    ShowDuration();
    pddtStartDate->LoadDate(hours.First);
    pddtEndDate->LoadDate(hours.Last);
    FCountedEnd = hours.Last;
    pdneDayOfMonth->SetValue(hours.First.day());
    pdneOccurrences->SetValue(1);
    ShowPattern(hours.Recurrence);
    radEndBy->SetChecked(true);
    SetEnabled(grpPattern, false);
    SetEnabled(grpRange, false);
    for (QWidget *part : std::initializer_list<QWidget *>{pdckRecurrence, grpPattern, grpRange})
        SetVisible(part, mayRecur);
    resize(Scaled(860, this), Scaled(mayRecur ? 440 : 180, this));
}

// The last one, in case that it is wanted again.
void TfrmRecurringSchedule::ShowPattern(const TRecurrence &last)
{
    const bool daily = last.Pattern == TRecurrence::Daily, monthly = last.Pattern == TRecurrence::Monthly;
    (daily ? radEvery : radWeekday)->SetChecked(true);
    (daily || last.Pattern == TRecurrence::Weekdays ? radDaily : monthly ? radMonthly : radWeekly)->SetChecked(true);
    (daily ? pdneDays : monthly ? pdneMonths : pdneWeeks)->SetValue(last.Every);
    for (std::size_t day = 0; day < WeekDays.size(); ++day)
        WeekDays[day]->SetStateWithNoEvent(last.OnDays[day]);
}

void TfrmRecurringSchedule::Initialize(const TShiftPlan &plan)
{
    SetCaption("Schedule One or More Dates");
    grpTime->SetLabel(" Assignment Quantity and Time ");
    for (QWidget *part : std::initializer_list<QWidget *>{lblInstructions, lblWeekHint, pdneAssignmentCount})
        SetVisible(part, true);
    grpRange->setCheckable(true);
    grpRange->setChecked(plan.HasRange);
    Initialize(plan, true);
    pdneAssignmentCount->SetValue(plan.People);
    resize(width(), Scaled(560, this));
}

void TfrmRecurringSchedule::FormShow()
{
    TBaseOKCancelForm::FormShow();
    if (Visible(pdneAssignmentCount))
        pdneAssignmentCount->SetFocus();
    else
        pdcbxStartTime->SetFocus();
}

// "8", "0830" and the like become times as the list has them.
bool TfrmRecurringSchedule::ReadTyped(TJexCombo &time)
{
    static const QRegularExpression withoutColon("^(\\d{1,2})(\\d\\d)(?!\\d)");
    const QString typed = time.GetEditText().trimmed();
    const auto read = ReadTime(QString(typed).replace(withoutColon, "\\1:\\2"));
    if (read)
        time.SetEditText(TimeOf(*read));
    return read || typed.isEmpty() ||
           Refuse(QString("The time value (%1) was not interpreted as valid").arg(typed), &time);
}

// The end is looked for behind the start.
void TfrmRecurringSchedule::FillEndTimes()
{
    const QString end = pdcbxEndTime->GetEditText();
    pdcbxEndTime->SetItems(TimesFrom(ReadTime(pdcbxStartTime->GetEditText()).value_or(QTime(0, 0))));
    pdcbxEndTime->SetLEditText(end.isEmpty() ? pdcbxStartTime->GetEditText() : end);
    ShowDuration();
}

void TfrmRecurringSchedule::ShowDuration()
{
    const TShiftPlan plan = Plan();
    const int minutes = plan.Minutes();
    const bool clears = plan.People == 0;
    lblDuration->setText(clears ? QString("[Clear]")
                                : QString("Duration:  %1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0')));
    SetHint(lblDuration, clears ? QString("Clear the day's schedule")
                                : QString("%1 hours, %2 minutes").arg(minutes / 60).arg(minutes % 60));
    lblDuration->setStyleSheet(minutes || clears ? QString() : QString("color: red; font-weight: bold"));
}

// How long so many occurrences take at most, unless the user has typed an end.
void TfrmRecurringSchedule::CountToEnd()
{
    for (const Unit &unit : FUnits)
        unit.Label->setText(unit.Count->GetValue() == 1 ? unit.One : unit.More);
    const QDate start = pddtStartDate->GetDate();
    if (!start.isValid() || (radEndBy->GetChecked() && pddtEndDate->GetDate() != FCountedEnd))
        return;
    const TRecurrence recurrence = Recurrence();
    const int days = recurrence.Pattern == TRecurrence::Daily     ? recurrence.Every
                     : recurrence.Pattern == TRecurrence::Monthly ? recurrence.Every * 31
                     : recurrence.Pattern == TRecurrence::Weekly  ? recurrence.Every * 7
                                                                  : 7;
    const int count = std::max(1, int(pdneOccurrences->GetValue().ToDouble()));
    FCountedEnd = start.addDays(days * count - 1);
    if (recurrence.Pattern == TRecurrence::Monthly) // most months are shorter, which may leave room for one more
        if (const auto found = recurrence.Days(start, FCountedEnd); int(found.size()) > count)
            FCountedEnd = found[std::size_t(count)].addDays(-1);
    pddtEndDate->SetDate(FCountedEnd);
}

// ---- The answer

TRecurrence TfrmRecurringSchedule::Recurrence() const
{
    const auto number = [](const TJexNumEdit *field) { return std::max(1, int(field->GetValue().ToDouble())); };
    TRecurrence recurrence;
    if (radWeekly->GetChecked()) {
        recurrence.Pattern = TRecurrence::Weekly;
        recurrence.Every = number(pdneWeeks);
        for (std::size_t day = 0; day < WeekDays.size(); ++day)
            recurrence.OnDays[day] = WeekDays[day]->GetChecked();
    } else if (radMonthly->GetChecked()) {
        recurrence.Pattern = TRecurrence::Monthly;
        recurrence.Every = number(pdneMonths);
        recurrence.DayOfMonth = number(pdneDayOfMonth);
    } else if (radWeekday->GetChecked()) {
        recurrence.Pattern = TRecurrence::Weekdays;
    } else {
        recurrence.Pattern = TRecurrence::Daily;
        recurrence.Every = number(pdneDays);
    }
    return recurrence;
}

TRecurringHours TfrmRecurringSchedule::Hours() const
{
    const auto time = [](const TJexCombo *field) { return ReadTime(field->GetEditText()).value_or(QTime(0, 0)); };
    const QDate first = pddtStartDate->GetDate();
    if (!pdckRecurrence->GetChecked())
        return {time(pdcbxStartTime), time(pdcbxEndTime), first, first, {}};
    return {time(pdcbxStartTime), time(pdcbxEndTime), first, pddtEndDate->GetDate(), Recurrence()};
}

TShiftPlan TfrmRecurringSchedule::Plan() const
{
    TShiftPlan plan{Hours()};
    plan.People = Visible(pdneAssignmentCount) ? int(pdneAssignmentCount->GetValue().ToDouble()) : 1;
    plan.HasRange = !grpRange->isCheckable() || grpRange->isChecked();
    return plan;
}

bool TfrmRecurringSchedule::MayBeSaved()
{
    if (!ReadTyped(*pdcbxStartTime) || !ReadTyped(*pdcbxEndTime))
        return false;
    const TRecurrence recurrence = Hours().Recurrence;
    if (recurrence.Pattern == TRecurrence::Weekly && std::ranges::count(recurrence.OnDays, true) == 0)
        return Refuse("Please select at least one day of the week", WeekDays[1]);
    const TShiftPlan plan = Plan();
    const bool hasRange = pdckRecurrence->GetChecked() && plan.HasRange;
    if (!plan.First.isValid())
        return Refuse("Please enter a start date", pddtStartDate);
    if (hasRange && (!plan.Last.isValid() || plan.Last < plan.First))
        return Refuse("Please enter an end date that is not before the start date", pddtEndDate);
    return plan.IsDefined() || Refuse("Please enter when the work ends", pdcbxEndTime);
}
