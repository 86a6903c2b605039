#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/values/Currency.h"
#include "matching/career/CareerPlacement.h"
#include "screens/bases/BaseOKCancelForm.h"

// How a career order's offer to a candidate has ended. An accepted one places him.
struct TCareerOffer {
    enum TResult { Accepted = 1, Considering, Declined, Other } Result = Accepted;
    QDate Date; // the start, or that of the answer
    Currency Salary, Fee;
    QString Reason, Comment;
    bool IsConversion = false; // an assignment becomes the placement
};
// Completes the planned offer; without one it is planned and completed at once.
void KeepCareerOffer(const TCareerCandidate &candidate, const QString &item, const TCareerOffer &offer);

class TFormCandidateOffer : public TBaseOKCancelForm
{
public:
    TFormCandidateOffer(const TCareerCandidate &candidate, const QString &item);

    void Design() override;
    void FormShow() override;

    std::array<TJexRadioButton *, 4> Results; // in the order of TCareerOffer::TResult
    TJexxDate *dfDatepicker = Own<TJexxDate>("dfDatepicker");
    TJexNumEdit *dfSalaryAccepted = Own<TJexNumEdit>("dfSalaryAccepted"),
                *dfActualFee = Own<TJexNumEdit>("dfActualFee");
    TJexCombo *cmbReason = Own<TJexCombo>("cmbReason");
    TJexxMemo *MemoComment = Own<TJexxMemo>("MemoComment");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override { TellOpenScreens("OM08", FCandidate.OrderID); } // lists of orders count who was placed

private:
    TCareerOffer::TResult Result() const;
    void ShowSummaries();
    void ResultChosen();
    void SalaryLeft();
    const TCareerCandidate FCandidate;
    const QString FItem;
    Currency FFeePercent;
    QLabel *LabelEmployeeInfo = Own<QLabel>("LabelEmployeeInfo"), *LabelOrderInfo = Own<QLabel>("LabelOrderInfo"),
           *LabelJobDescription = Own<QLabel>("LabelJobDescription");
};
