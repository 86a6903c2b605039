#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/payroll.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

#include <QRegularExpression>

// "Open Payroll Period": the recurring deductions of a week, a month ... become due. Beside each kind of period stands
// the week ending for which it was released last.
class TfrmOpenPRPeriod : public TBaseOKCancelForm
{
public:
    TfrmOpenPRPeriod();
    void Design() override;
    void FormShow() override;

    TJexxDate *pdmeStartDate = Own<TJexxDate>("pdmeStartDate");
    struct Period {
        QChar Type;
        const char *Caption;
        TJexCheckbox *Box;
        QLabel *Status;
        QString LastReleased = {};
    };
    std::array<Period, 6> Periods{{
        {u'W', "Weekly", Own<TJexCheckbox>("WeekCheckBox"), Own<QLabel>("lbweekly")},
        {u'M', "Monthly", Own<TJexCheckbox>("MonthCheckBox"), Own<QLabel>("lbmonthly")},
        {u'B', "Biweekly", Own<TJexCheckbox>("cbBiweekly"), Own<QLabel>("lbbiweekly")},
        {u'S', "Semi-Monthly", Own<TJexCheckbox>("cbSemimonthly"), Own<QLabel>("lbsemimonthly")},
        {u'Q', "Quarterly", Own<TJexCheckbox>("cbQuarterly"), Own<QLabel>("lbquarterly")},
        {u'Y', "Annual", Own<TJexCheckbox>("cbAnnual"), Own<QLabel>("lbannual")},
    }};

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;

private:
    void ReadReleases();
    QSet<QString> FReleased; // each date with its type: "12/27/2026W"
    QStringList FTypes;      // 'W', 'M'
    QString FDue;
};

void OpenPayrollPeriod()
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TfrmOpenPRPeriod>()->ShowModal();
}

TfrmOpenPRPeriod::TfrmOpenPRPeriod()
{
    SetScreenID("EX03");
    SetCaption("Open Payroll Period");
}

void TfrmOpenPRPeriod::Design()
{
    resize(Scaled(480, this), Scaled(350, this));
    Page page(Content());
    page.Add(
        new QLabel,
        "The recurring deductions for these periods are withheld\nwhen their hours are paid, from each employee only once.");
    page.Add(pdmeStartDate, "Week Ending").Required();
    Page &types = page.Group(" Period Types ");
    for (const Period &period : Periods) {
        types.Add(period.Box, period.Caption);
        types.Beside(period.Status);
    }
}

void TfrmOpenPRPeriod::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdmeStartDate->SelectToday();
    pdmeStartDate->SetFocus();
    ReadReleases();
}

// The log has two lines for each release, the date before its types, the newest first.
void TfrmOpenPRPeriod::ReadReleases()
{
    static const QRegularExpression date("^@WeekEndingDate = (.{10})"), types("^@PeriodTypes = (.{1,30})");
    QString released;
    FReleased.clear();
    for (const QString &message :
         db1->GetOneColumn("SELECT TOP 500 Message FROM BATCH_LOG "
                           "WHERE Source = 'PR_OPEN_PERIOD' "
                           "AND (Message LIKE '@PeriodTypes%' OR Message LIKE '@WeekEndingDate%') "
                           "ORDER BY BatchKey DESC, Message DESC",
                           1)) {
        if (const auto found = date.match(message); found.hasMatch())
            released = found.captured(1);
        else if (const auto listed = types.match(message); listed.hasMatch())
            for (Period &period : Periods)
                if (listed.captured(1).contains(QString("'%1'").arg(period.Type))) {
                    FReleased.insert(released + period.Type);
                    if (period.LastReleased.isEmpty())
                        period.LastReleased = released;
                }
    }
    for (const Period &period : Periods)
        period.Status->setText(period.LastReleased.isEmpty() ? "Never Released"
                                                             : "Last released for: " + period.LastReleased);
}

bool TfrmOpenPRPeriod::MayBeSaved()
{
    const QDate weekEnding = pdmeStartDate->GetDate();
    if (!weekEnding.isValid())
        return Refuse("Please enter a valid date", pdmeStartDate);
    ReadReleases(); // by colleagues too
    FTypes.clear();
    bool ticked = false;
    for (const Period &period : Periods) {
        if (!period.Box->GetChecked())
            continue;
        ticked = true;
        if (!FReleased.contains(weekEnding.toString("MM/dd/yyyy") + period.Type) ||
            Confirmed(
                QString(
                    "The %1 deduction has already been taken for that date.\n\nAre you sure you want to take it again?")
                    .arg(period.Caption),
                mbNo))
            FTypes << QString("'%1'").arg(period.Type);
    }
    return ticked ? !FTypes.isEmpty() : Refuse("Please select a period type to open.");
}

// A colleague may have released the same since the questions. The next one waits until this is stored.
bool TfrmOpenPRPeriod::Save()
{
    db1->ExecuteCommand("EXECUTE sp_getapplock 'Open Payroll Period', 'Exclusive', 'Transaction'");
    const QSet<QString> asked = FReleased;
    ReadReleases();
    if (FReleased != asked)
        throw Exception("Someone else has just released deductions. Please check the dates and try again.");
    FDue = db1->ExecuteCommand(Sql("EXECUTE PR_OPEN_PERIOD ?, ?", pdmeStartDate->GetDate(), FTypes.join(u',')));
    return true;
}

void TfrmOpenPRPeriod::Saved()
{
    ShowMessageBox({.Text = FDue == u"0"
                                ? "No employees owe further recurring deductions for these periods."
                                : "Deductions now due for the week of " + pdmeStartDate->GetEditText() + ": " + FDue});
}
