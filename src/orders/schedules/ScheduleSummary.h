#pragma once

#include "controls/fields/JexCombo.h"
#include "orders/schedules/ScheduleCalendar.h"
#include "screens/bases/BaseViewGridForm.h"

// Whose orders are looked at: a branch's, a user's, or all.
class TOrderOwners
{
public:
    explicit TOrderOwners(TForm &screen);
    void Design(class Page &page, const std::function<void()> &changed);
    void Select(const QString &branch, const QString &user); // an empty one: all
    QString Branch() const { return CodeOf(*pdcbBranch); }
    QString User() const { return CodeOf(*pdcbUserOwner); }

private:
    static QString CodeOf(const TJexCombo &field);
    TJexCombo *pdcbBranch, *pdcbUserOwner;
};

// The scheduled days of all orders in a calendar: how many people are needed and missing.
class TfrmAdvancedScheduleSummary : public TScheduleCalendar
{
public:
    TfrmAdvancedScheduleSummary();
    void Design() override;
    void FormShow() override;

protected:
    void Reload() override;
    QString DayText(QDate day) const override;
    void OpenDay(QDate day) override;

private:
    TOrderOwners FOwners;
    bool FEverShown = false;
};

// The orders that are scheduled on one of those days.
class TfrmAdvancedScheduleSummaryDetail : public TBaseViewGridForm
{
public:
    TfrmAdvancedScheduleSummaryDetail(QDate day, const QString &branch, const QString &user);
    void Design() override;
    void FormActivate() override; // an order may have changed meanwhile
    void mnuSelectClick() override;
    void mnuRefreshClick() override;

    QLabel *lblTotals = Own<QLabel>("lblTotals");

private:
    const QDate FDay;
    const QString FBranch, FUser; // chosen at first
    TOrderOwners FOwners;
};
