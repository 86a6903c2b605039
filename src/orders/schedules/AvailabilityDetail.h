#pragma once

#include "orders/schedules/TimeSlots.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QListWidget>
#include <QPushButton>

// The hours of a day in which an employee can work and isn't placed yet. Hours that begin on the evening before belong
// to that day; those that last until the next morning belong to this one.
class TfrmEmployeeAvailabilityDetail : public TBaseOKCancelForm
{
public:
    TfrmEmployeeAvailabilityDetail(const QString &employeeId, QDate day, bool noYesterday = false);
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    bool ChangesMade() override { return FMask != FStored; }

    QListWidget *lbxPeriods = Own<QListWidget>("lbxPeriods");
    QLabel *lblYesterday = Own<QLabel>("lblYesterday");
    QPushButton *btnYesterday = Own<QPushButton>("btnYesterday");

protected:
    bool Save() override;

private:
    void Load();
    void FillList(int selectedStart = 0); // the slot with which the selected period begins
    void EnableDisable();
    const TTimePeriod *Selected() const;
    bool MayChange() const; // it begins on this day
    void Mark(const TTimePeriod &period, QChar slot);
    void Pick(const TTimePeriod *before); // asks for hours, to be put in place of these
    void Delete();
    void Yesterday();

    const QString FEmployeeID;
    const QDate FDay;
    const bool FNoYesterday;
    QString FMask, FStored; // three days, now and as they were read
    std::vector<TTimePeriod> FPeriods;
    TMenuItem *FNew, *FEdit, *FDelete;
};
