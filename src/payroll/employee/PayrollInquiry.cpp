// "Payroll Inquiry": what an employee has been paid: earnings by pay code, all checks, and the deductions of a period.
#include "controls/Hooks.h"
#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "payroll/checks/CheckPrinting.h"
#include "payroll/payroll.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

class TfrmPayrollInquiry : public TBaseScrollForm
{
public:
    explicit TfrmPayrollInquiry(const QString &employee);
    bool IsOf(const QString &employee) const { return FEmployeeID == employee; }
    void Design() override;
    void FormShow() override;
    void CalledAgain() override { Load(); }
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID");
    QLabel *lblEmployeeName = Own<QLabel>("lblEmployeeName");
    TPageControl *pcInquiry = Own<TPageControl>("pcInquiry");
    TTabSheet *tsPayroll = Own<TTabSheet>("tsPayroll", pcInquiry, "Payroll"),
              *tsDeductions = Own<TTabSheet>("tsDeductions", pcInquiry, "Deductions");
    TJexGridSQL *gridEarnings = Own<TJexGridSQL>("gridEarnings"), *gridChecks = Own<TJexGridSQL>("gridChecks"),
                *gridDeductions = Own<TJexGridSQL>("gridDeductions");
    TDateRange *drDeductions = Own<TDateRange>("drDeductions");
    TJexCombo *pdcbDeductionCode = Own<TJexCombo>("pdcbDeductionCode");
    TJexNumEdit *pdnumPeriodTotal = Own<TJexNumEdit>("pdnumPeriodTotal"),
                *pdnumYearToDate = Own<TJexNumEdit>("pdnumYearToDate"),
                *pdnumLifetime = Own<TJexNumEdit>("pdnumLifetime");
    TJexPopupMenu *popCheck = Own<TJexPopupMenu>("popCheck"), *popEarnings = Own<TJexPopupMenu>("popEarnings");

private:
    void MakeMenus();
    void Load();
    void ShowDeductions();
    void OfferCommands();
    int Check() const; // the selected one; raises when there is none
    void ShowCheck();
    void ShowCheckOfDeduction();
    void PrintStub();
    const QString FEmployeeID, FEmployeeName;
    bool FCheckStubEnabled = false;
};

namespace
{
void LoadEmployeePayrollInquiryForm(const QString &employee)
{
    if (!employee.isEmpty())
        OpenInQueue<TfrmPayrollInquiry>([&](auto &open) { return open.IsOf(employee); }, [](auto &) {}, employee);
}

const ScreenEntered Entered{{.Loader = TLoader::LoadEmployeePayrollInquiryForm,
                             .ScreenID = "EM18",
                             .Open = [](const TOpenRequest &request) { LoadEmployeePayrollInquiryForm(request.Key); },
                             .Sample = {.Key = "00000187"},
                             .Needs = {&TUser::IsPayrollView},
                             .Of = KeyOf("EM")}};
} // namespace

TfrmPayrollInquiry::TfrmPayrollInquiry(const QString &employee)
    : FEmployeeID(employee), FEmployeeName(GetEmployeeFullName(employee))
{
    SetScreenID("EM18");
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
    mnuMain->Add("Refresh", 4, [this] { Load(); });
    mnuMain->Add("Calendar", 7, [this] {
        OpenScreen(TLoader::LoadCompletePlannerForm,
                   {.Key = FEmployeeID, .Context = "EM", .More = {"TASK"}, .Modal = true});
    });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
    MakeMenus();
}

void TfrmPayrollInquiry::MakeMenus()
{
    const auto changing = [this](auto change) { // the dialogs have rights of their own
        return [this, change] {
            if (change(Check()) == mrOk)
                Load();
        };
    };
    popCheck->Add("Check Details...", [this] { ShowCheck(); });
    popCheck->addSeparator();
    popCheck->Add("Void Check", changing([](int check) { return VoidPaycheck(check, false); }));
    popCheck->Add("Change Void Date", changing([](int check) { return ChangeVoidDate(check); }));
    popCheck->Add("Take Back Void", changing([](int check) { return TakeVoidBack(check); }));
    popCheck->Add("Reissue Check", changing([](int check) { return VoidPaycheck(check, true); }));
    popCheck->Add("Print Check Stub", [this] { PrintStub(); });
    popCheck->OnPopup = [this] { OfferCommands(); };
    InitializeSmoothMenuFromPopup(*mnuMain->Insert(1, "Options"), gridChecks, *popCheck);
    popEarnings->Add("Move Check History To Different Employee", [this] {
        MoveCheckHistory(FEmployeeID, FEmployeeName);
        Load();
    });
}

void TfrmPayrollInquiry::Design()
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(680, this));
    Page page(Content());
    page.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().Jump([this] { LoadEmployeeMasterForm(FEmployeeID); });
    page.Beside(lblEmployeeName, FEmployeeName);
    page.Add(pcInquiry);

    Page payroll(tsPayroll);
    payroll.Group(" Payroll Summary Information (Based on Hourly Paycodes) ").Add(gridEarnings);
    payroll.Group(" Check Details ").Add(gridChecks);
    gridEarnings->SetJexSQLProcedure("GRID_EMP_PRListEarnings");
    gridEarnings->PopupMenu = popEarnings;
    gridChecks->SetJexSQLProcedure("GRID_EMP_PRListCheckSummary");
    for (TJexGridSQL *grid : {gridEarnings, gridChecks})
        grid->OnDblClick = [this] {
            if (gridChecks->GetRowCount() > 0)
                ShowCheck();
        };
    gridDeductions->OnDblClick = [this] { ShowCheckOfDeduction(); };

    Page deductions(tsDeductions);
    deductions.Add(drDeductions, "Date Range");
    deductions.Add(pdcbDeductionCode, "Deduction Code").Codes({}).Width(320).OnClick([this] { ShowDeductions(); });
    deductions.Add(gridDeductions);
    for (const auto &[field, caption] :
         {std::pair(pdnumPeriodTotal, "Period Total"), std::pair(pdnumYearToDate, "Year to Date"),
          std::pair(pdnumLifetime, "Lifetime to Date")})
        deductions.Add(field, caption).Format("$,0.00;($,0.00)").Width(110).ReadOnly();
}

void TfrmPayrollInquiry::FormShow()
{
    TBaseScrollForm::FormShow();
    FCheckStubEnabled = db1->ConfigSysYesNo(Setting::CheckStubEnabled);
    pdeEmployeeID->SetEditText(FEmployeeID);
    SetCaption(FCaptionHeader + " - " + FEmployeeName);
    gridDeductions->SetJexSQLProcedure(db1->ConfigSysYesNo(Setting::PayrollInquiryShowVendorName)
                                           ? "GRID_EMP_PRLISTCHECKDEDUCTIONS_VENDORNAME"
                                           : "GRID_EMP_PRLISTCHECKDEDUCTIONS");
    const QDate today = QDate::currentDate();
    drDeductions->SetRange({today.year(), 1, 1}, today);
    drDeductions->OnChange = [this] { ShowDeductions(); };
    Load();
    gridChecks->setFocus();
}

void TfrmPayrollInquiry::Load()
{
    for (TJexGridSQL *grid : {gridEarnings, gridChecks}) {
        grid->SetJexSQLParameters(Sql("?", FEmployeeID));
        grid->RefreshSQL();
    }
    ShowDeductions();
}

// What is void never counts.
void TfrmPayrollInquiry::ShowDeductions()
{
    const QString start = drDeductions->GetStartDateSQLText(), end = drDeductions->GetEndDateSQLText();
    const QString code = pdcbDeductionCode->GetCDCode();
    pdcbDeductionCode->FillComboCommand(
        Sql("SELECT DISTINCT RTRIM(D.DeductionKey) + ' - ' + RTRIM(P.Description50) FROM PRHist H "
            "JOIN PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey AND D.Responsible = 'E' "
            "JOIN PR_DEDUCTION P ON P.DeductionKey = D.DeductionKey WHERE H.EmployeeKey = ? AND H.CheckDate BETWEEN ",
            FEmployeeID) +
        start + " AND " + end + " ORDER BY 1");
    pdcbDeductionCode->SetItemIndex(std::max(0, pdcbDeductionCode->IndexOfCode(code)));
    const QString shown = pdcbDeductionCode->GetCDCode();
    gridDeductions->SetJexSQLParameters(Sql("?, ?, ", FEmployeeID, shown) + start + ", " + end);
    gridDeductions->RefreshSQL();

    const auto show = [&](TJexNumEdit *field, const QString &period) {
        field->SetValue(
            Decimal::FromText(
                db1->ExecuteCommand(Sql("SELECT SUM(D.Amount) FROM PRHist H "
                                        "JOIN PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey "
                                        "WHERE H.EmployeeKey = ? AND D.DeductionKey = ? AND D.Responsible = 'E' "
                                        "AND H.VOIDDATETIME IS NULL",
                                        FEmployeeID, shown) +
                                    period))
                .value_or(0));
    };
    const QDate today = QDate::currentDate();
    show(pdnumPeriodTotal, " AND H.CheckDate BETWEEN " + start + " AND " + end);
    show(pdnumYearToDate, Sql(" AND H.CheckDate BETWEEN ? AND ?", QDate(today.year(), 1, 1), today));
    show(pdnumLifetime, {});
}

// ---- Checks

int TfrmPayrollInquiry::Check() const
{
    if (gridChecks->GetRow() < 1)
        throw Exception("No check selected");
    return gridChecks->CellText("History Key").toInt();
}

void TfrmPayrollInquiry::OfferCommands()
{
    const QString number = gridChecks->GetRow() > 0 ? gridChecks->CellText("Check Number").toUpper() : QString();
    const bool isVoid = number.contains("VOID"), issued = !isVoid && !number.contains("(NOT ISSUED)");
    for (const auto &[caption, allowed] :
         {std::pair("Void Check", !isVoid), std::pair("Reissue Check", !isVoid), std::pair("Change Void Date", isVoid),
          std::pair("Take Back Void", isVoid), std::pair("Print Check Stub", issued && FCheckStubEnabled)})
        popCheck->ItemByCaption(caption)->setEnabled(allowed && gridChecks->GetRow() > 0);
}

void TfrmPayrollInquiry::ShowCheck()
{
    const int check = Check();
    LoadEmployeePayrollDetailsForm(FEmployeeID, QString::number(check),
                                   FEmployeeName + " #" + gridChecks->CellText("Check Number"));
}

void TfrmPayrollInquiry::ShowCheckOfDeduction()
{
    if (gridDeductions->GetRow() > 0)
        LoadEmployeePayrollDetailsForm(FEmployeeID, gridDeductions->CellText("History Key"),
                                       FEmployeeName + " #" + gridDeductions->CellText("Check Number"));
}

void TfrmPayrollInquiry::PrintStub()
{
    PrintCheckBatch({.BatchKey = QString::number(Check()),
                     .PRTaxGroupKey = "1",
                     .PayType = gridChecks->CellText("Pay Card") == u"Yes"         ? TPayType::Paycard
                                : gridChecks->CellText("Direct Deposit") == u"Yes" ? TPayType::DirectDeposit
                                                                                   : TPayType::Check,
                     .Alignment = caCheckStub,
                     .Destination = pdWindow,
                     .SortOrder = "1",
                     .CheckbookKey = "1"},
                    [] {});
}

void TfrmPayrollInquiry::FormClose(TCloseAction &action)
{
    TellOpenScreens(GetScreenID(), FEmployeeID); // what was wrong may be right now
    TBaseScrollForm::FormClose(action);
}

void TfrmPayrollInquiry::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F5 && !shift) {
        key = 0;
        return Load();
    }
    TBaseScrollForm::FormKeyDown(key, shift);
}
