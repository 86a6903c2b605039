#include "controls/fields/DateRange.h"

#include "controls/calendars/YearCalendar.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/Messages.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QContextMenuEvent>
#include <QGuiApplication>
#include <QRadioButton>
#include <QToolButton>
#include <QVBoxLayout>
#include <algorithm>
#include <array>

namespace
{
// Milliseconds between the steps while an arrow is held: it becomes faster.
int RepeatAfter(int steps)
{
    return steps >= 12 ? 250 : steps >= 4 ? 500 : 750;
}

// The day before the same day of the next month; a month that is shorter ends with its last day.
QDate MonthFrom(QDate start)
{
    const QDate next = start.addMonths(1);
    return next.day() < start.day() ? next : next.addDays(-1);
}

QDate EndOf(TDateRangeMode mode, QDate start, QDate end)
{
    switch (mode) {
    case drWeek:
        return start.addDays(6);
    case drMonth:
        return MonthFrom(start);
    default:
        return std::max(start, end);
    }
}

class TRangeHelperDlg : public TForm
{
public:
    TRangeHelperDlg() { setObjectName(QStringLiteral("RangeHelperDlg")); }
    TYearCalendar *YearCalendar = Own<TYearCalendar>("YearCalendar");

    void Design() override
    {
        SetCaption(QStringLiteral("Select a Date Range"));
        YearCalendar->SetYears(CurrentYear() - 15, CurrentYear() + 15);
        btnOK->setText(QStringLiteral("&OK"));
        btnOK->setDefault(true);
        btnOK->SetOnClick([this] { SetModalResult(mrOk); });
        btnCancel->setText(QStringLiteral("&Cancel"));
        btnCancel->SetOnClick([this] { SetModalResult(mrCancel); });
        SetCancelButton(btnCancel);
        SetActiveControl(YearCalendar);
        auto *buttons = new QHBoxLayout;
        buttons->addStretch();
        buttons->addWidget(btnOK);
        buttons->addWidget(btnCancel);
        auto *column = new QVBoxLayout(this);
        column->addWidget(YearCalendar, 1);
        column->addLayout(buttons);
    }

private:
    TJexButton *btnOK = Own<TJexButton>("btnOK");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
};
} // namespace

TDateRange::TDateRange(QWidget *parent)
    : TJexGroupBox(parent), FStartDateEdit(new TJexxDate(this)), FEndDateEdit(new TJexxDate(this)),
      FLeftButton(new QToolButton(this)), FMiddleButton(new QToolButton(this)), FRightButton(new QToolButton(this)),
      FPopup(new TJexPopupMenu(this))
{
    FLeftButton->setArrowType(Qt::LeftArrow);
    FRightButton->setArrowType(Qt::RightArrow);
    for (QToolButton *arrow : {FLeftButton, FRightButton}) {
        arrow->setAutoRepeat(true);
        arrow->setAutoRepeatDelay(RepeatAfter(0));
        arrow->setAutoRepeatInterval(RepeatAfter(0));
        On(arrow, &QToolButton::clicked, [this, arrow, direction = arrow == FLeftButton ? -1 : 1] {
            FRepeated = arrow->isDown() ? FRepeated + 1 : 0;
            arrow->setAutoRepeatInterval(RepeatAfter(FRepeated));
            Step(direction);
        });
    }
    FLeftButton->setToolTip(QStringLiteral("Earlier"));
    FRightButton->setToolTip(QStringLiteral("Later"));
    FMiddleButton->setToolTip(QStringLiteral("Choose from a calendar"));
    FMiddleButton->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    for (QToolButton *button : {FLeftButton, FMiddleButton, FRightButton}) {
        button->setAutoRaise(true);
        button->setFocusPolicy(Qt::TabFocus);
    }
    On(FMiddleButton, &QToolButton::clicked, [this] { ShowHelper(); });

    FStartDateEdit->SetLabel(QStringLiteral("Start"));
    FEndDateEdit->SetLabel(QStringLiteral("End"));
    FStartDateEdit->SetRequired(true);
    FEndDateEdit->SetRequired(true);
    // The captions may still get another font: room for that keeps the dates in line.
    const int captions = std::max(FStartDateEdit->CaptionWidth(), FEndDateEdit->CaptionWidth()) + Scaled(6, this);
    for (TJexxDate *edit : {FStartDateEdit, FEndDateEdit}) {
        edit->SetCaptionWidth(captions);
        edit->SetDate(Today());
    }
    FStartDateEdit->SetOnDateChange([this] { StartChanged(); });
    FEndDateEdit->SetOnDateChange([this] { EndChanged(); });

    auto *dates = new QVBoxLayout, *modes = new QVBoxLayout;
    dates->addWidget(FStartDateEdit);
    dates->addWidget(FEndDateEdit);
    const char *captionsOfModes[] = {"Range", "AutoWeek", "AutoMonth"};
    for (int mode = drRange; mode <= drMonth; ++mode) {
        FModes[mode] = new QRadioButton(QString::fromLatin1(captionsOfModes[mode]), this);
        modes->addWidget(FModes[mode]);
        On(FModes[mode], &QRadioButton::clicked, [this, mode] { SetRangeMode(TDateRangeMode(mode)); });
    }
    modes->setSpacing(1);
    FModes[drRange]->setChecked(true);
    const std::array<QWidget *, 4> last{FModes[drMonth], FLeftButton, FMiddleButton, FRightButton};
    for (std::size_t i = 1; i < last.size(); ++i) // keys come to the arrows after the dates and what they mean
        setTabOrder(last[i - 1], last[i]);

    auto *top = new QHBoxLayout;
    top->setSpacing(0);
    top->addWidget(FLeftButton);
    top->addWidget(FMiddleButton, 1);
    top->addWidget(FRightButton);
    auto *below = new QHBoxLayout;
    below->addLayout(dates);
    below->addSpacing(Scaled(12, this));
    below->addLayout(modes);
    below->addStretch();
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(6, 3, 6, 5);
    column->setSpacing(3);
    column->addLayout(top);
    column->addLayout(below);

    setFocusPolicy(Qt::TabFocus); // has its place among the fields
    setFocusProxy(FStartDateEdit);
    CreatePopupMenu();
    UpdateDisplay();
}

QDate TDateRange::GetStartDate() const
{
    return FStartDateEdit->GetDate();
}

QDate TDateRange::GetEndDate() const
{
    return FEndDateEdit->GetDate();
}

TDateRangeMode TDateRange::GetRangeMode() const
{
    return FModes[drWeek]->isChecked() ? drWeek : FModes[drMonth]->isChecked() ? drMonth : drRange;
}

// Changes the period as a whole and tells of it once.
void TDateRange::Assign(QDate start, QDate end, TDateRangeMode mode)
{
    const bool same = start == GetStartDate() && end == GetEndDate();
    FAssigning = true;
    FStartDateEdit->SetDate(start);
    FEndDateEdit->SetDate(end);
    FModes[mode]->setChecked(true);
    FAssigning = false;
    UpdateDisplay();
    if (!same)
        Fire(OnChange);
}

void TDateRange::StartChanged()
{
    const QDate start = GetStartDate();
    if (FAssigning || !start.isValid())
        return;
    const QDate end = EndOf(GetRangeMode(), start, GetEndDate());
    FAssigning = true;
    if (end != GetEndDate())
        FEndDateEdit->SetDate(end);
    FAssigning = false;
    UpdateDisplay();
    Fire(OnChange);
}

void TDateRange::EndChanged()
{
    const QDate start = GetStartDate(), end = GetEndDate();
    if (FAssigning || !end.isValid())
        return;
    if (start > end) {
        ShowText(QStringLiteral("Start Date must be equal to or before the End Date"), mtInformation);
        FAssigning = true;
        FEndDateEdit->SetDate(start);
        FAssigning = false;
    }
    UpdateDisplay();
    Fire(OnChange);
}

void TDateRange::SetStartDate(QDate date)
{
    if (date != GetStartDate())
        Assign(date, date.isValid() ? EndOf(GetRangeMode(), date, GetEndDate()) : GetEndDate(), GetRangeMode());
}

void TDateRange::SetEndDate(QDate date)
{
    if (date != GetEndDate())
        FEndDateEdit->SetDate(date); // as if it were typed
}

void TDateRange::SetRangeMode(TDateRangeMode mode)
{
    const QDate start = GetStartDate();
    Assign(start, start.isValid() ? EndOf(mode, start, GetEndDate()) : GetEndDate(), mode);
}

void TDateRange::SetDate(QDate date)
{
    Assign(date, date, drRange);
}

void TDateRange::SetWeek(QDate firstDay)
{
    Assign(firstDay, firstDay.addDays(6), drWeek);
}

void TDateRange::SetMonth(int year, int month)
{
    const QDate first(year, month, 1);
    Assign(first, MonthFrom(first), drMonth);
}

void TDateRange::SetYear(int year)
{
    Assign(QDate(year, 1, 1), QDate(year, 12, 31), drRange);
}

void TDateRange::SetRange(QDate start, QDate end)
{
    Assign(start, end, drRange);
}

void TDateRange::ThisMonth()
{
    SetMonth(Today().year(), Today().month());
}

void TDateRange::LastMonth()
{
    const QDate before = Today().addMonths(-1);
    SetMonth(before.year(), before.month());
}

void TDateRange::YearToDate()
{
    Assign(QDate(Today().year(), 1, 1), Today(), drRange);
}

// The left arrow goes back, the right one forth; Ctrl turns them round. A free range grows on the arrow's side.
void TDateRange::Step(int direction)
{
    const QDate start = GetStartDate(), end = GetEndDate();
    if (!start.isValid() || !end.isValid())
        return;
    const int days = QGuiApplication::keyboardModifiers() & Qt::ControlModifier ? -direction : direction;
    const TDateRangeMode mode = GetRangeMode();
    if (mode == drRange) {
        if (direction < 0)
            Assign(start.addDays(days), std::max(end, start.addDays(days)), mode);
        else
            Assign(start, std::max(start, end.addDays(days)), mode);
        return;
    }
    const QDate moved = mode == drWeek ? start.addDays(7 * days) : start.addMonths(days);
    Assign(moved, EndOf(mode, moved, moved), mode);
}

QString TDateRange::GetStartDateSQLText() const
{
    return SqlValue(GetStartDate()).Text();
}

QString TDateRange::GetEndDateSQLText() const
{
    return SqlValue(GetEndDate()).Text();
}

QString TDateRange::RangeDisplayText() const
{
    const QString format = QStringLiteral("mmm d, yyyy");
    if (!GetStartDate().isValid() || !GetEndDate().isValid())
        return {};
    return FormatDateTime(format, GetStartDate()) + QStringLiteral(" - ") + FormatDateTime(format, GetEndDate());
}

void TDateRange::UpdateDisplay()
{
    FMiddleButton->setText(RangeDisplayText());
    ::SetEnabled(FEndDateEdit, isEnabled() && GetRangeMode() == drRange);
    for (QRadioButton *mode : FModes) // the Tab key finds the chosen one, arrows the others
        mode->setFocusPolicy(mode->isChecked() ? Qt::StrongFocus : Qt::ClickFocus);
}

void TDateRange::ShowHelper()
{
    auto dialog = MakeDialog<TRangeHelperDlg>();
    if (GetStartDate().isValid() && GetEndDate().isValid()) {
        dialog->YearCalendar->SetStartDate(GetStartDate());
        dialog->YearCalendar->SetEndDate(GetEndDate());
    }
    if (dialog->ShowModal() == mrOk)
        SetRange(dialog->YearCalendar->StartDate(), dialog->YearCalendar->EndDate());
}

void TDateRange::CreatePopupMenu()
{
    const auto week = [this](int weeks) {
        return [this, weeks] { SetWeek(SundayBefore(Today()).addDays(7 * weeks)); };
    };
    FPopup->Add(QStringLiteral("Date Range Helper"), [this] { ShowHelper(); });
    FPopup->addSeparator();
    FPopup->Add(QStringLiteral("Today"), [this] { SetDate(Today()); });
    FPopup->Add(QStringLiteral("This Week"), week(0));
    FPopup->Add(QStringLiteral("This Month"), [this] { ThisMonth(); });
    FPopup->Add(QStringLiteral("This Year"), [this] { SetYear(Today().year()); });
    FPopup->Add(QStringLiteral("Year to Date"), [this] { YearToDate(); });
    FPopup->addSeparator();
    auto *weeks = new TJexPopupMenu(this);
    weeks->Add(QStringLiteral("Last Week"), week(-1));
    weeks->Add(QStringLiteral("This Week"), week(0));
    weeks->Add(QStringLiteral("Next Week"), week(1));
    FPopup->addMenu(weeks)->setText(QStringLiteral("Select Week"));
    auto *months = new TJexPopupMenu(this);
    for (int month = 1; month <= 12; ++month)
        months->Add(FormatDateTime(QStringLiteral("mmmm"), QDate(2000, month, 1)),
                    [this, month] { SetMonth(Today().year(), month); });
    FPopup->addMenu(months)->setText(QStringLiteral("Select Month"));
}

void TDateRange::contextMenuEvent(QContextMenuEvent *event)
{
    Guarded([&] { FPopup->Popup(event->globalPos()); });
}

void TDateRange::changeEvent(QEvent *event)
{
    TJexGroupBox::changeEvent(event);
    if (event->type() == QEvent::EnabledChange)
        UpdateDisplay();
}
