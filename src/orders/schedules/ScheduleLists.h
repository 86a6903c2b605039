#pragma once

#include "foundation/values/DateTime.h"
#include "screens/bases/BaseViewGridForm.h"

// Who is placed on a day of an order's advanced schedule.
class TfrmAdvancedScheduleAssigned : public TBaseViewGridForm
{
public:
    TfrmAdvancedScheduleAssigned(const QString &orderId, const DateTime &start);
    void Design() override;
    void FormActivate() override; // an assignment may have changed meanwhile
    void mnuSelectClick() override;
    void mnuRefreshClick() override;
    void EnableDisable() override;

    QLabel *lblHeading = Own<QLabel>("lblHeading"), *lblEmployee = Own<QLabel>("lblEmployee");

private:
    void RemoveEmployee();
    void ShowEmployee();
    const QString FOrderID;
    const DateTime FStart;
    TMenuItem *FRemove;
};

// The days of one assignment, to be printed.
class TfrmAdvancedScheduleAssignment : public TBaseViewGridForm
{
public:
    explicit TfrmAdvancedScheduleAssignment(const QString &assignmentId);
    void Design() override;
    void FormShow() override;
    void mnuRefreshClick() override;

    QLabel *lblTitle = Own<QLabel>("lblTitle");
};
