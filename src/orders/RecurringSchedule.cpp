#include "orders/RecurringSchedule.h"

#include "controls/Page.h"
#include "foundation/Formats.h"
#include "screens/WindowQueue.h"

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
    Page &times = page.Group(" Employee Availability ");
    times.Add(pdcbxStartTime, "Start Time").Items(TimesFrom(QTime(0, 0))).Required().Width(110).OnChange([this] {
        FillEndTimes();
    });
    times.Beside(pdcbxEndTime, "End Time").Items(TimesFrom(QTime(0, 0))).Required().Width(110).OnChange([this] {
        ShowDuration();
    });
    times.Beside(lblDuration);
    page.Add(pdckRecurrence, "&Recurring Schedule").CaptionRight().OnClick([this] {
        SetEnabled(grpPattern, pdckRecurrence->GetChecked());
        SetEnabled(grpRange, pdckRecurrence->GetChecked());
    });
    DesignPattern(page.Group(grpPattern, " Recurrence Pattern "));
    DesignRange(page.Group(grpRange, " Range of Recurrence "));
}

void TfrmRecurringSchedule::DesignPattern(Page &group)
{
    const auto count = [this](TJexNumEdit *field) {
        field->SetNumberEditType(ntInteger);
        field->SetMaxLength(2);
        field->SetEditControlWidth(40);
        field->SetValue(1);
        field->OnExit = [this] { CountToEnd(); };
    };
    for (TJexNumEdit *field : {pdneDays, pdneWeeks, pdneMonths, pdneDayOfMonth})
        count(field);
    const auto retell = [this] { CountToEnd(); };
    group.Add(radDaily, "&Daily:").CaptionRight().InGroup(1).OnClick(retell);
    group.Beside(radEvery, "E&very").CaptionRight().InGroup(2).OnClick(retell);
    group.Beside(pdneDays);
    group.Beside(new QLabel, "days");
    group.Beside(radWeekday, "Every wee&kday").CaptionRight().InGroup(2).OnClick(retell);
    group.Add(radWeekly, "&Weekly:").CaptionRight().InGroup(1).OnClick(retell);
    group.Beside(pdneWeeks, "&Every");
    group.Beside(new QLabel, "weeks on");
    const char *const names[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    Page &days = group.Row();
    for (std::size_t day = 0; day < WeekDays.size(); ++day) {
        WeekDays[day] = Own<TJexCheckbox>((QByteArray("pdck") + names[day]).constData());
        days.Add(WeekDays[day], names[day]).CaptionRight();
    }
    group.Add(radMonthly, "&Monthly:").CaptionRight().InGroup(1).OnClick(retell);
    group.Beside(pdneDayOfMonth, "D&ay");
    group.Beside(pdneMonths, "of every");
    group.Beside(new QLabel, "months");
}

void TfrmRecurringSchedule::DesignRange(Page &group)
{
    group.Add(pddtStartDate, "&Start on").OnExit([this] { CountToEnd(); });
    group.Add(radEndAfter, "End a&fter").CaptionRight().InGroup(3).OnClick([this] { CountToEnd(); });
    group.Beside(pdneOccurrences).Kind(ntInteger).Length(3).Width(50).OnExit([this] {
        radEndAfter->SetChecked(true);
        CountToEnd();
    });
    group.Beside(new QLabel, "occurrences");
    group.Add(radEndBy, "End &by").CaptionRight().InGroup(3);
    group.Beside(pddtEndDate).OnEnter([this] { radEndBy->SetChecked(true); });
}

// ---- Loading

void TfrmRecurringSchedule::Initialize(const TRecurringHours &hours, bool mayRecur)
{
    pdcbxStartTime->SelectItem(TimeOf(hours.Start));
    FillEndTimes();
    pdcbxEndTime->SelectItem(TimeOf(hours.End));
    ShowDuration();
    pddtStartDate->SetDate(hours.First);
    pddtEndDate->SetDate(hours.Last);
    pdneDayOfMonth->SetValue(hours.First.day());
    pdneOccurrences->SetValue(1);
    for (TJexRadioButton *choice : {radWeekly, radWeekday, radEndBy})
        choice->SetChecked(true);
    SetEnabled(grpPattern, false);
    SetEnabled(grpRange, false);
    for (QWidget *part : std::initializer_list<QWidget *>{pdckRecurrence, grpPattern, grpRange})
        SetVisible(part, mayRecur);
    resize(Scaled(860, this), Scaled(mayRecur ? 440 : 180, this));
}

void TfrmRecurringSchedule::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbxStartTime->SetFocus();
}

// The end is looked for behind the start.
void TfrmRecurringSchedule::FillEndTimes()
{
    const QString end = pdcbxEndTime->GetEditText();
    pdcbxEndTime->SetItems(TimesFrom(ReadTime(pdcbxStartTime->GetEditText()).value_or(QTime(0, 0))));
    pdcbxEndTime->SelectItem(end.isEmpty() ? pdcbxStartTime->GetEditText() : end);
    ShowDuration();
}

void TfrmRecurringSchedule::ShowDuration()
{
    const TRecurringHours hours = Hours();
    constexpr int day = 24 * 60;
    const int minutes = (hours.Start.secsTo(hours.End) / 60 + day) % day;
    lblDuration->setText(QString("Duration:  %1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0')));
    lblDuration->setStyleSheet(minutes ? QString() : QString("color: red; font-weight: bold"));
}

// How long so many occurrences take at most.
void TfrmRecurringSchedule::CountToEnd()
{
    const QDate start = pddtStartDate->GetDate();
    if (!radEndAfter->GetChecked() || !start.isValid())
        return;
    const TRecurrence recurrence = Recurrence();
    const int days = recurrence.Pattern == TRecurrence::Daily     ? recurrence.Every
                     : recurrence.Pattern == TRecurrence::Monthly ? recurrence.Every * 31
                     : recurrence.Pattern == TRecurrence::Weekly  ? recurrence.Every * 7
                                                                  : 7;
    pddtEndDate->SetDate(start.addDays(days * int(pdneOccurrences->GetValue().ToDouble()) - 1));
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

void TfrmRecurringSchedule::bSaveClick()
{
    if (!InitializeSaveVariables())
        return;
    const TRecurrence recurrence = Hours().Recurrence;
    if (recurrence.Pattern == TRecurrence::Weekly && std::ranges::count(recurrence.OnDays, true) == 0) {
        ShowMessageBox({.Text = "Please select at least one day of the week", .Type = TMsgType::Error});
        WeekDays[1]->SetFocus();
        return;
    }
    FSavingSuccess = true;
    TBaseOKCancelForm::bSaveClick();
}
