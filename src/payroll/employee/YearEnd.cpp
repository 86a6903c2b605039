// Before the year's forms are written: social security numbers that are missing or several people's, and deductions
// that are no longer owed.
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QBoxLayout>

namespace
{
// "Year End - Duplicate SSN"
class TfrmYearEndDuplicateSSN : public TBaseViewGridForm
{
public:
    TfrmYearEndDuplicateSSN()
    {
        SetScreenID("EX21");
        SetTitle("Year End - Duplicate SSN");
        FPrintGridMenuItem->SetVisible(false);
    }
    void Design() override
    {
        resize(Scaled(720, this), Scaled(480, this));
        auto *top = new QWidget;
        top->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
        Page(top).Add(pdnumYear, "Year").Kind(ntInteger).Format("0").Length(4).OnExit([this] { YearLeft(); });
        static_cast<QBoxLayout *>(Content()->layout())->insertWidget(0, top);
        viewGridSQL->SetJexSQLProcedure("GRID_PR_CHECK_SSN");
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        FYear = QDate::currentDate().year();
        pdnumYear->SetValue(FYear);
        DoSearch();
    }
    void mnuRefreshClick() override { DoSearch(); }
    void mnuSelectClick() override
    {
        if (viewGridSQL->GetRow() > 0)
            OpenScreen(viewGridSQL->CellText("Number") == u"MISSING" ? TLoader::LoadEmployeePayrollMaster
                                                                     : TLoader::LoadEmployeePayrollInquiryForm,
                       {.Key = viewGridSQL->CellText("Employee ID")});
    }
    // What was corrected there drops out here.
    void RecordSaved(const QString &screen, const QString &) override
    {
        if (screen == u"EM03" || screen == u"EM18")
            DoSearch();
    }

    TJexNumEdit *pdnumYear = Own<TJexNumEdit>("pdnumYear");

private:
    void DoSearch()
    {
        if (FYear <= 1900)
            return;
        viewGridSQL->SetJexSQLParameters(Sql("?", FYear));
        viewGridSQL->RefreshSQL();
    }
    void YearLeft()
    {
        const int year = pdnumYear->GetEditText().toInt();
        if (year == FYear)
            return;
        if (year >= 1000) {
            FYear = year;
            return DoSearch();
        }
        ShowMessageBox({.Text = "Please enter a four-digit year.", .Type = TMsgType::Error});
        pdnumYear->SetValue(FYear);
    }
    int FYear = 0;
};

// "Year End - Clear Arrears"
class TfrmClearArrears : public TBaseOKCancelForm
{
public:
    TfrmClearArrears()
    {
        SetScreenID("EX20");
        SetTitle("Year End - Clear Arrears");
        mnuMain->Insert(2, "Refresh", 0, [this] { Load(); });
        FOfRows = {mnuMain->SaveMenu(),
                   mnuMain->Insert(3, "Select All", 0, [this] { gridArrears->SetCheckbox(true, "Clear"); }),
                   mnuMain->Insert(4, "Unselect All", 0, [this] { gridArrears->SetCheckbox(false, "Clear"); })};
    }
    void Design() override
    {
        resize(Scaled(900, this), Scaled(520, this));
        Page page(Content());
        page.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").NoClear().Width(280).OnClick([this] { Load(); });
        page.Add(pdcbDeduction, "Deduction")
            .Codes("PR_DEDUCTION_EMPLOYEE_ARREARS")
            .NoClear()
            .Width(280)
            .OnClick([this] { Load(); });
        page.Add(gridArrears);
        gridArrears->SetJexSQLProcedure("GRID_PR_ARREARS");
        AllowForRows();
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbTaxGroup->SetItemIndex(0);
        pdcbDeduction->SetItemIndex(0);
        Load();
    }

    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbDeduction = Own<TJexCombo>("pdcbDeduction");
    TJexGridSQL *gridArrears = Own<TJexGridSQL>("gridArrears");

protected:
    bool Save() override
    {
        for (int row = 1; row <= gridArrears->GetRowCount(); ++row)
            if (gridArrears->CellText("Clear", row) == u"1")
                db1->ExecuteCommand(gridArrears->CellText("Statement", row));
        return true;
    }

private:
    void Load()
    {
        if (pdcbTaxGroup->GetCDCode().isEmpty() || pdcbDeduction->GetCDCode().isEmpty())
            return;
        gridArrears->SetJexSQLParameters(Sql("?, ?", pdcbTaxGroup->GetCDCode(), pdcbDeduction->GetCDCode()));
        gridArrears->RefreshSQL();
        AllowForRows();
    }
    void AllowForRows()
    {
        for (TMenuItem *item : FOfRows)
            item->SetEnabled(gridArrears->GetRowCount() > 0);
    }
    std::vector<TMenuItem *> FOfRows; // what an empty list has no use for
};

const ScreenEntered Entered[] = {
    {{.Loader = TLoader::LoadDuplicateSSN,
      .ScreenID = "EX21",
      .Open =
          [](const TOpenRequest &) {
              OpenInQueue<TfrmYearEndDuplicateSSN>([](auto &) { return true; }, [](auto &) {});
          },
      .Needs = SeesPay}},
    {{.Loader = TLoader::LoadClearArrears,
      .ScreenID = "EX20",
      .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmClearArrears>([](auto &) {}); },
      .Sample = {.Modal = true},
      .Needs = SeesPay}}};
} // namespace
