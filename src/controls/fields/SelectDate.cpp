#include "controls/fields/SelectDate.h"

#include "controls/fields/JexButton.h"
#include "controls/layout/Page.h"
#include "foundation/values/Dates.h"
#include "platform/forms/Form.h"
#include "platform/forms/Style.h"

#include <QCalendarWidget>
#include <QLocale>
#include <QTextCharFormat>

std::function<std::optional<QDate>(const QString &)> SelectDateHook;

namespace
{
class TfrmCalendar : public TForm
{
public:
    explicit TfrmCalendar(const QString &start) : FStart(start) { setObjectName("frmCalendar"); }

    void Design() override
    {
        SetCaption("Select Date");
        SetKeyPreview(true);
        Page page(this);
        page.Add(calendar);
        Page &buttons = page.Buttons();
        buttons.Add(btnToday, "&Today").OnClick([this] {
            calendar->setSelectedDate(Today());
            btnOK->setFocus();
        });
        buttons.Add(btnOK, "&OK").OnClick([this] { SetModalResult(mrOk); });
        buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    }

    void FormCreate() override
    {
        calendar->setLocale(QLocale(QLocale::English, QLocale::UnitedStates));
        calendar->setFirstDayOfWeek(Qt::Sunday);
        calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
        calendar->setGridVisible(false);
        calendar->setDateRange(JexStrToDate(MIN_DATE), JexStrToDate(MAX_DATE));
        QTextCharFormat weekend, today;
        weekend.setForeground(QColor(Look::Muted));
        calendar->setWeekdayTextFormat(Qt::Saturday, weekend);
        calendar->setWeekdayTextFormat(Qt::Sunday, weekend);
        today.setFontWeight(QFont::Bold);
        calendar->setDateTextFormat(Today(), today);
        calendar->setSelectedDate(JexStrToDate(FStart, Today()));
        On(calendar, &QCalendarWidget::activated, [this] { SetModalResult(mrOk); });
        SetActiveControl(calendar);
    }

    void FormKeyDown(int &key, Qt::KeyboardModifiers) override
    {
        if (key == Qt::Key_Escape)
            SetModalResult(mrCancel);
        else if (key == Qt::Key_F9)
            SetModalResult(mrOk);
        else
            return;
        key = 0;
    }

    QDate Chosen() const { return calendar->selectedDate(); }

private:
    QString FStart;
    QCalendarWidget *calendar = Own<QCalendarWidget>("PlannerMonthView1");
    TJexButton *btnToday = Own<TJexButton>("btnToday");
    TJexButton *btnOK = Own<TJexButton>("btnOK");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
};
} // namespace

std::optional<QDate> SelectDate(const QString &start)
{
    if (SelectDateHook)
        return SelectDateHook(start);
    auto dialog = MakeDialog<TfrmCalendar>(start);
    return dialog->ShowModal() == mrOk ? std::optional(dialog->Chosen()) : std::nullopt;
}
