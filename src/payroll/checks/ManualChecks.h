#pragma once

#include "controls/fields/JexNumEdit.h"
#include "payroll/checks/CheckPrinting.h"
#include "screens/bases/BaseViewGridForm.h"

// Checks of calculated batches that somebody writes by hand, with their numbers; or slips, when the kind is DIRECT or
// PAYCARD.
void ConvertToManualChecks(const QStringList &batches, const char *kind, const QString &checkbook, int nextNumber);

// "Convert to Manual Checks": the checks of the batches that have no number yet.
class TfrmEmergencyChecks : public TBaseViewGridForm
{
public:
    TfrmEmergencyChecks(const QStringList &batches, const char *kind, const QString &checkbook, int nextNumber);
    void FormShow() override;
    void mnuSelectClick() override;

private:
    int FNextCheckNumber;
    const QString FCheckbook;
    const char *const FKind;
};

// "Write Manual Check": what the check says, and the number that it got.
class TfrmEmergencyEmployeeCheck : public TBaseViewGridForm
{
public:
    TfrmEmergencyEmployeeCheck(const TIssuedCheck &check, const char *kind, int number);
    void Design() override;
    void FormShow() override;
    void mnuSelectClick() override;
    int Number() const { return pdnumStartingCheckNumber->GetEditText().toInt(); }

    TJexNumEdit *pdnumStartingCheckNumber = Own<TJexNumEdit>("pdnumStartingCheckNumber");

private:
    TIssuedCheck FCheck;
    const char *const FKind;
};
