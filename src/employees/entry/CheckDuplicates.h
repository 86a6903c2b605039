#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "screens/bases/BaseViewGridForm.h"

struct TApplicant {
    QString Key, First, Last, Phone, Mobile, Email;
};

// False: somebody like that is on file with the same telephone or email, and the user wants no second record.
bool MayBeNewEmployee(const TApplicant &applicant);

// Employees on file whose name is like that of a submission or of somebody just typed in. When one of them is the same
// person, the submission becomes a part of that employee's record.
class TfrmEmployeeCheckDuplicates : public TBaseViewGridForm
{
public:
    TfrmEmployeeCheckDuplicates();
    void CreateID(const QString &employeeId); // reads the names
    void CreateIDwithnameinfo(const QString &lastName, const QString &firstName, const QString &employeeId,
                              const QString &phone = {}, const QString &email = {});

    void Design() override;
    void FormShow() override;
    void EnableDisable() override;
    void mnuSelectClick() override; // the double click: opens the employee

    QLabel *lblTitle = Own<QLabel>("lblTitle");
    TJexCheckbox *cbShowUnapproved = Own<TJexCheckbox>("cbShowUnapproved");
    TJexCheckbox *cbAttachToExisting = Own<TJexCheckbox>("cbAttachToExisting");
    TJexButton *pbMergeInfo = Own<TJexButton>("pbMergeInfo");

private:
    void Search();
    void Merge();
    bool SaveOpenEntry();
    bool MayLeaveOut(const QString &existingId) const;
    bool KeepOldResume(const QString &existingId);
    QString FEmployeeID, FFirstName, FLastName, FPhone, FEmail;
};
