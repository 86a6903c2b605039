#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexHoverLabel.h"
#include "employees/details/EmpCode.h"

// A licence, certificate or clearance of an employee: how long it is good for, and what happens when it isn't any more.
class TfrmEmployeeCredentials : public TEmpCodeForm
{
public:
    TfrmEmployeeCredentials() : TEmpCodeForm("EM33", "EmployeeCredentials", "frmEmployeeCredentials", "Credential_ID")
    {
    }
    void FormActivate() override;
    void SetButtons(bool updateMode) override;

    TJexHoverLabel *lblAttachments = Own<TJexHoverLabel>("lblAttachments");
    TJexxDate *pdmeIssueDate = Own<TJexxDate>("pdmeIssueDate");
    TJexxDate *pdmeExpirationDate = Own<TJexxDate>("pdmeExpirationDate");
    TJexCheckbox *pdcbCanAssignIfExpired = Own<TJexCheckbox>("pdcbCanAssignIfExpired");
    TJexNumEdit *jexnumAlertDays = Own<TJexNumEdit>("jexnumAlertDays");
    TJexCombo *pdcmbAlertUser = Own<TJexCombo>("pdcmbAlertUser");
    TJexCheckbox *pdcbAlertUponExpiration = Own<TJexCheckbox>("pdcbAlertUponExpiration");
    TJexCheckbox *pdchkIncludeInAutoResume = Own<TJexCheckbox>("pdchkIncludeInAutoResume");
    TJexxMemo *pdeComment = Own<TJexxMemo>("pdeComment");

protected:
    void DesignFields(Page &page) override;
    void RecordLoaded() override;
    void CodeChosen() override;

private:
    void ApplyRules(); // of the type
    void CountAttachments();
    void ShowAttachments(bool addFirst);
};
