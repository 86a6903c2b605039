#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "payroll/payroll.h"
#include "screens/bases/BaseOKCancelForm.h"

// "Edit Batch": the header of a timecard batch, a new or an old one.
class TEditBrevaneBatchDlg : public TBaseOKCancelForm
{
public:
    TEditBrevaneBatchDlg();
    // A key of 0 makes a new batch.
    void Initialize(int batchKey, const QString &batchType, bool canChangeBilling, bool canChangePayroll, bool vessick,
                    TVessickData *data);
    int BatchKey() const { return FBatchKey; }
    bool IsVessick() const { return FVessickBatch; }

    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType"), *pdcbPayrollStatus = Own<TJexCombo>("pdcbPayrollStatus"),
              *pdcbBillingStatus = Own<TJexCombo>("pdcbBillingStatus"), *pdcbBranch = Own<TJexCombo>("pdcbBranch"),
              *pdcbFrequency = Own<TJexCombo>("pdcbFrequency");
    TJexxDate *pddtInvoiceDate = Own<TJexxDate>("pddtInvoiceDate");
    TJexxMemo *pdmeDescription = Own<TJexxMemo>("pdmeDescription");
    TJexCheckbox *pdckCertified = Own<TJexCheckbox>("pdckCertified");
    TJexNumEdit *pdneTranCount = Own<TJexNumEdit>("pdneTranCount");

protected:
    bool Save() override;

private:
    void SetBatchKey(int batchKey);
    void TypeChanged();
    bool IsNew() const { return FBatchKey <= 0; }

    int FBatchKey = 0;
    bool FVessickBatch = false;
    QString FFormerType;
    TVessickData *FVessickData = nullptr;
};

// Why no placement can be invoiced: the pay code for it isn't set up. Empty when it is.
QString CareerCodeFault();
