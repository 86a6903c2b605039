#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "payroll/run/PayrollRun.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/StringGrid.h"
#include "platform/forms/Timer.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QListWidget>
#include <QProgressBar>

// "Brevane Payroll": asks for check date and comment, then shows how the calculation goes on. A developer sees each
// check group with its timecards, its taxes and the steps that led to them.
class TPayrollBuildForm : public TBForm
{
public:
    // An instant payment has its comment already, and starts by itself.
    TPayrollBuildForm(TJexDatabase &database, const QStringList &batches, const std::optional<QString> &instantPayment);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pcPages = Own<TPageControl>("pcPages");
    TTabSheet *tsBuild = Own<TTabSheet>("tsBuild", pcPages, "Build Payroll");
    TTabSheet *tsEmployee = Own<TTabSheet>("tsEmployee", pcPages, "Current Employee");
    TTabSheet *tsTimecards = Own<TTabSheet>("tsTimecards", pcPages, "Timecards");
    TTabSheet *tsPRMaster = Own<TTabSheet>("tsPRMaster", pcPages, "PRMaster");
    TTabSheet *tsPRState = Own<TTabSheet>("tsPRState", pcPages, "PRState");

    QLabel *lblSelection = Own<QLabel>("lblSelection"), *LockMsg = Own<QLabel>("LockMsg"),
           *Label2 = Own<QLabel>("Label2");
    TJexxDate *CheckDate = Own<TJexxDate>("CheckDate");
    TJexxEdit *BatchComment = Own<TJexxEdit>("BatchComment");
    TJexCombo *EICCode = Own<TJexCombo>("EICCode");
    TJexCheckbox *AccrueBenefits = Own<TJexCheckbox>("AccrueBenefits");
    TJexButton *Build = Own<TJexButton>("Build"), *Cancel = Own<TJexButton>("Cancel"), *Next = Own<TJexButton>("Next");
    QProgressBar *ProgressBar1 = Own<QProgressBar>("ProgressBar1");
    TTimer *tmClose = Own<TTimer>("tmClose");

    TStringGrid *EarningsGrid = Own<TStringGrid>("EarningsGrid"), *Paycheck = Own<TStringGrid>("Paycheck");
    QListWidget *LogList = Own<QListWidget>("LogList");
    TJexCheckbox *PauseBetween = Own<TJexCheckbox>("PauseBetween");
    TStringGrid *TimecardsGrid = Own<TStringGrid>("TimecardsGrid"),
                *gridEmployeePRMaster = Own<TStringGrid>("gridEmployeePRMaster"),
                *gridPRDeduction = Own<TStringGrid>("gridPRDeduction"),
                *gridEmployeePRState = Own<TStringGrid>("gridEmployeePRState");

private:
    void DesignDiagnosis();
    void BuildClick();
    bool WaitForLock(TPayrollRun &run);
    void Watch(TPayrollRun &run);
    void ShowGroup(const std::vector<TEarnings> &group, const std::vector<TDeductionEmployee> &lines);
    void AllowInput(bool allowed);

    TJexDatabase &FDatabase;
    const QStringList FBatches;
    const std::optional<QString> FInstantPayment;
    bool FbCancel = false, FCalculating = false, FPausing = false;
};
