#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "payroll/checks/ManualLines.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

// "Check Details": a check of the payroll history with all its lines, to read; or a check that was written by hand,
// whose lines are entered here and booked as a whole.
class TfrmPayrollDetails : public TBaseOKCancelForm
{
public:
    TfrmPayrollDetails(const QString &employee, const QString &check, const QString &description);
    bool Shows(const QString &employee, const QString &check) const
    {
        return FEmployeeID == employee && FPRHistoryKey == check;
    }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override
    {
        return !FExistingCheckMode &&
               (!FEarnings.empty() || !FTaxes.empty() || !FDeductions.empty() || TBaseOKCancelForm::ChangesMade());
    }

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"), *dfAssignmentKey = Own<TJexxEdit>("dfAssignmentKey");
    TJexCombo *pdcmbBranchKey = Own<TJexCombo>("pdcmbBranchKey"), *pdcbCheckBook = Own<TJexCombo>("pdcbCheckBook");
    TJexNumEdit *pdneCheckNumber = Own<TJexNumEdit>("pdneCheckNumber");
    TJexxDate *pdmeCheckDate = Own<TJexxDate>("pdmeCheckDate");
    QLabel *stEmpName = Own<QLabel>("stEmpName"), *lbAssignment = Own<QLabel>("lbAssignment"),
           *lbJobBillCode = Own<QLabel>("lbJobBillCode"), *lblTaxGroup = Own<QLabel>("lblTaxGroup");
    TJexNumEdit *pdneGross = Own<TJexNumEdit>("pdneGross"), *pdneTaxes = Own<TJexNumEdit>("pdneTaxes"),
                *pdneDeductions = Own<TJexNumEdit>("pdneDeductions"),
                *pdneNetAmount = Own<TJexNumEdit>("pdneNetAmount");

    TPageControl *pcLines = Own<TPageControl>("pcLines");
    struct Lines {
        TTabSheet *Page;
        TJexGridSQL *Grid;
        TJexButton *Add, *Edit, *Delete;
    };
    TTabSheet *tsDetails = Own<TTabSheet>("tsDetails", pcLines, "Details");
    TJexGridSQL *viewGridCheckDetails = Own<TJexGridSQL>("viewGridCheckDetails");
    const Lines Earnings = MakeLines("Earnings"), Taxes = MakeLines("Taxes"), Deductions = MakeLines("Deductions");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;

private:
    Lines MakeLines(const char *name);
    void DesignLines(const Lines &lines, const char *procedure, std::function<void(int row)> edit);
    void LoadCheck();
    void BranchChosen();
    void LookUpAssignment();
    void ShowAssignment();
    void SaveCheckLog();

    void EditEarningsLine(int row); // 0: a new one
    TDeductionLine NewDeductionLine(bool isTax) const;
    void EditDeductionLine(bool isTax, int row);
    void DeleteLine(const Lines &lines, int row);
    void ShowLines();

    void Book();
    int InsertCheck(const QString &number);
    void InsertEarnings(int check);
    void InsertDeductions(int check);

    const QString FEmployeeID, FPRHistoryKey;
    const bool FExistingCheckMode;
    QString FTaxGroup, FBatch;
    int FIssued = 0; // the new check
    std::vector<TEarningsLine> FEarnings;
    std::vector<TDeductionLine> FTaxes, FDeductions;
};
