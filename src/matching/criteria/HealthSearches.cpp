#include "matching/criteria/HealthSearches.h"

#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
// The terms of a search, at most one row a match.
class TSearchTerms : public TBaseOKCancelForm
{
public:
    TSearchTerms(const QString &match, const char *caption, const char *table, const char *name,
                 const char *explanation)
        : FMatch(match), FTable(table), FName(name), FExplanation(explanation)
    {
        SetCaption(caption);
        FDelete = mnuMain->Insert(2, "Delete Criteria", 0, [this] { DeleteTerms(); });
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        const QStringList row =
            db1->GetArrayString(Sql("SELECT * FROM ? WHERE QuillonKey = ?", SqlName(FTable), FMatch));
        const bool isStored = !row.value(0).isEmpty();
        ShowTerms(isStored ? row : QStringList());
    }

protected:
    virtual void ShowTerms(const QStringList &row) = 0; // in the order of the table; empty without them
    TMenuItem *FDelete;
    Page &DesignTerms(Page &page)
    {
        page.Add(new QLabel, FExplanation)->setWordWrap(true);
        return page.Group(" Criteria ");
    }
    void Store(const QString &values)
    {
        Transaction transaction(*db1);
        Delete();
        db1->ExecuteCommand(Sql("INSERT INTO ? VALUES (?, ", SqlName(FTable), FMatch) + values + ')');
        transaction.Commit();
    }

private:
    void Delete() { db1->ExecuteCommand(Sql("DELETE FROM ? WHERE QuillonKey = ?", SqlName(FTable), FMatch)); }
    void DeleteTerms()
    {
        Delete();
        ShowMessageBox({.Text = QString(FName) + " Search Criteria removed."});
        SetModalResult(mrCancel);
    }
    const QString FMatch;
    const char *FTable, *FName, *FExplanation;
};

class TfrmQuillonACAWaitingPeriodSearch : public TSearchTerms
{
public:
    explicit TfrmQuillonACAWaitingPeriodSearch(const QString &match)
        : TSearchTerms(
              match, "Quillon - ACA  Waiting Period Search", "QuillonCriteriaACAWaitingPeriodSearch",
              "ACA Waiting Period",
              "Search for employees who have worked less than a defined number of hours within a defined number of weeks from their ACA Hire Date.")
    {
    }
    void Design() override
    {
        Page page(Content());
        Page &terms = DesignTerms(page);
        terms.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").Sorted().Required().Width(260);
        terms.Add(pdcbClassification, "ACA Classification")
            .Codes("HEALTHCARE_ACA_CLASSIFICATIONS")
            .Sorted()
            .Required()
            .Width(260);
        terms.Add(pddHired, "ACA Hire Date Range");
        terms.Add(pdneHours, "Number of Hours").Kind(ntFloat).Required();
        terms.Add(pdneWeeks, "Number of Weeks").Kind(ntInteger).Required();
    }
    bool MayBeSaved() override
    {
        return (pddHired->GetStartDate().isValid() && pddHired->GetEndDate().isValid()) ||
               Refuse("Field  \"ACA Hire Date Range\"  is required", pddHired);
    }
    bool Save() override
    {
        Store(Sql("?, ?, ?, ?, ?, ?", pdcbTaxGroup->GetCDCode(), pdcbClassification->GetCDCode(),
                  pddHired->GetStartDate(), pddHired->GetEndDate(), pdneHours->GetValue(), pdneWeeks->GetValue()));
        return true;
    }

protected:
    void ShowTerms(const QStringList &row) override
    {
        pdcbTaxGroup->ClearItemIndex();
        pdcbClassification->ClearItemIndex();
        if (row.isEmpty()) {
            pdcbClassification->SetItemIndex(1);
        } else {
            pdcbTaxGroup->SelectCode(row[1]);
            pdcbClassification->SelectCode(row[2]);
            pddHired->SetRange(JexStrToDate(row[3], Today()), JexStrToDate(row[4], Today()));
            pdneHours->SetEditText(row[5]);
            pdneWeeks->SetEditText(row[6]);
        }
        SetControlFocus(pdcbTaxGroup);
    }

private:
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"),
              *pdcbClassification = Own<TJexCombo>("pdcbClassification");
    TDateRange *pddHired = Own<TDateRange>("pddHired");
    TJexNumEdit *pdneHours = Own<TJexNumEdit>("pdneHours"), *pdneWeeks = Own<TJexNumEdit>("pdneWeeks");
};

class TfrmQuillonEligibilityReportSearch : public TSearchTerms
{
public:
    explicit TfrmQuillonEligibilityReportSearch(const QString &match)
        : TSearchTerms(
              match, "Quillon - Eligibility Report Search", "QuillonCriteriaEligibilityReportSearch",
              "Eligibility Report",
              "Search for unassigned employees with a given benefit plan with a given balance whose last assignment ended more than the number of days given from today.")
    {
    }
    void Design() override
    {
        Page page(Content());
        Page &terms = DesignTerms(page);
        terms.Add(pdcbPlanType, "Plan Type").Items({"Vacation Plan", "Sick Plan"}).Required().OnClick([this] {
            ShowPlanCodes(*pdcbPlanType, *pdcbPlanCode);
        });
        terms.Add(pdcbPlanCode, "Plan Code").Required().Width(260);
        terms.Add(pdcbBranch, "Branch").Codes("CFG_BranchProfile").Sorted().Required().Width(260);
        terms.Add(pdneDays, "Number of Days").Kind(ntInteger).Required();
        terms.Add(pdcbCondition, "Balance").Items({"=", "<", "<=", ">", ">="}).Required().Width(60);
        terms.Beside(pdneBalance).Kind(ntInteger).Required();
    }
    bool Save() override
    {
        Store(Sql("?, ?, ?, ?, ?, ?", pdcbBranch->GetCDCode(), pdcbPlanType->GetEditText().section(' ', 0, 0),
                  pdcbPlanCode->GetCDCode(), pdneDays->GetValue(), pdcbCondition->GetEditText(),
                  pdneBalance->GetValue()));
        return true;
    }

protected:
    void ShowTerms(const QStringList &row) override
    {
        for (TJexCombo *field : {pdcbPlanType, pdcbPlanCode, pdcbBranch, pdcbCondition})
            field->ClearItemIndex();
        FDelete->SetEnabled(!row.isEmpty());
        if (!row.isEmpty()) {
            pdcbBranch->SelectCode(row[1]);
            pdcbPlanType->SelectComboBoxItem(row[2]);
            ShowPlanCodes(*pdcbPlanType, *pdcbPlanCode);
            pdcbPlanCode->SelectCode(row[3]);
            pdneDays->SetEditText(row[4]);
            pdcbCondition->SelectItem(row[5]);
            pdneBalance->SetEditText(row[6].section(u'.', 0, 0)); // stored as money
        }
        SetControlFocus(pdcbPlanType);
    }

private:
    TJexCombo *pdcbPlanType = Own<TJexCombo>("pdcbPlanType"), *pdcbPlanCode = Own<TJexCombo>("pdcbPlanCode"),
              *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbCondition = Own<TJexCombo>("pdcbCondition");
    TJexNumEdit *pdneDays = Own<TJexNumEdit>("pdneDays"), *pdneBalance = Own<TJexNumEdit>("pdneBalance");
};
} // namespace

void OpenACAWaitingPeriodSearch(const QString &match)
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TfrmQuillonACAWaitingPeriodSearch>(match)->ShowModal();
}

void OpenEligibilityReportSearch(const QString &match)
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TfrmQuillonEligibilityReportSearch>(match)->ShowModal();
}

void ShowPlanCodes(const TJexCombo &type, TJexCombo &code)
{
    const bool isVacation = type.GetEditText().startsWith("Vacation", Qt::CaseInsensitive);
    code.A_JexLookupType = ioCodeDescription;
    code.FillComboCommand(QString("SELECT CODE + ' - ' + Description50 FROM ") +
                          (isVacation ? "CodeVacation TP" : "CodeSick TP") + " ORDER BY CODE");
    code.SetItemIndex(0);
}
