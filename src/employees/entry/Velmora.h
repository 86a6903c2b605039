#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"

// The approval queue: employees, contacts, orders and applications that came from the web portal or the resume manager
// and wait until a recruiter has seen them.
class TfrmVelmora : public TBaseViewGridForm
{
public:
    TfrmVelmora();
    void ActionPlannerApprovalExecute(); // refreshes the count that the main menu shows

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void EnableDisable() override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override;

    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");

private:
    QString Cell(const char *column) const;
    void OfferCommands(); // those of the current row
    void OfferEmployee(const QString &id);
    void OfferReview(bool ofEmployee, bool ofApplication);
    void ReviewEmployee(const QString &id);
    void CheckForDuplicates();
    void Delete();
    void Approve();
    bool ResumeMayBeOpened();
    TMenuItem *FOptions;
    int FMaximumResumeSize = 0;
};

// Deletes a submitted employee after a question; false when the answer was no. From a list, `expect` raises ENotAsShown
// when the submission doesn't wait any more.
bool DeleteSubmission(const QString &employeeId, const std::function<void()> &expect = {});
