#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <numeric>

// What the accounting summary is made of: its lines, and the reasons why amounts are moved.

namespace
{
constexpr int FirstOwnCode = 100;

// Exactly one line is that of the profit.
class TfrmMasterReserveLines : public TSetupForm
{
public:
    TfrmMasterReserveLines()
        : TSetupForm("PEO06", "Master Reserve Lines", "GRID_LIST_CodeAccountingSummaryClientReserve", "Code")
    {
    }
    void FormShow() override
    {
        TSetupForm::FormShow();
        CountProfitLines();
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 560;
        resize(Scaled(1100, this), Scaled(500, this));
        Page page(place, "CodeAccountingSummaryClientReserve");
        page.Add(pdeDescription, "Description", "Description").Length(50).Required();
        page.Add(pdcbAccount, "Account", "account").Codes("GL_ACCOUNT").Required().Width(300);
        SearchesGLAccounts(*pdcbAccount);
        page.Add(pdckReserve, "Reserve", "IsReserve");
        FParts.push_back({.Table = "CodeAccountingSummaryClientReserve", .Fields = place, .Key = [this] {
                              return TTableRecord{{"Code", FKey.isEmpty() ? "0" : FKey, true}};
                          }});
    }
    void EditBegins(int) override
    {
        if (AddingRecord())
            pdckReserve->SetChecked(true);
        pdeDescription->SetFocus();
    }
    bool MayBeSaved(int) override
    {
        if (AddingRecord())
            FKey = QString::number(
                std::max(FirstOwnCode,
                         db1->ExecuteCommand("SELECT MAX(Code) + 1 FROM CodeAccountingSummaryClientReserve").toInt()));
        return true;
    }
    void Saved(int) override { CountProfitLines(); }
    void Deleted() override { CountProfitLines(); }
    QString DeleteQuestion() const override { return "Delete line \"" + pdeDescription->GetEditText() + "\" ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(Sql("DELETE FROM CodeAccountingSummaryClientReserve WHERE Code = ?", FKey.toInt()));
    }

private:
    void CountProfitLines()
    {
        const int count =
            db1->ExecuteCommand("SELECT COUNT(*) FROM CodeAccountingSummaryClientReserve WHERE IsReserve = 0").toInt();
        if (count == 0)
            Refuse(
                "Please define a reserve line where the 'Reserve' checkbox is not checked\nto indicate that it is the profit line");
        else if (count > 1)
            Refuse(
                QString(
                    "There are %1 reserve lines designated as the profit line.\nOnly one line is permitted to have the 'Reserve' checkbox unchecked.")
                    .arg(count));
    }
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexCombo *pdcbAccount = Own<TJexCombo>("pdcbAccount");
    TJexCheckbox *pdckReserve = Own<TJexCheckbox>("pdckReserve");
};

class TfrmAccountingSummaryAdjustmentReasons : public TSetupForm
{
public:
    TfrmAccountingSummaryAdjustmentReasons()
        : TSetupForm("PEO09", "Accounting Summary Adjustment Reasons", "GRID_LIST_AccountingSummaryAdjustmentReasons",
                     "Reason ID")
    {
        mnuMain->Insert(mnuMain->IndexOf(FDelete) + 1, "Reset<br>Sort<br>Orders", 0, [this] { ResetSortOrders(); });
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 560;
        resize(Scaled(1100, this), Scaled(560, this));
        Page page(place, "AccountingSummaryAdjustmentReasons");
        page.Add(pdeReason, "Reason", "Reason").Length(50).Required();
        page.Add(pdcbAccount, "Default Account", "Account").Codes("GL_ACCOUNT").Width(300);
        SearchesGLAccounts(*pdcbAccount);
        page.Add(pdneSubaccount, "Default Subaccount", "Subaccount").Kind(ntInteger).Width(90);
        page.Add(pdckClient, "Determined by Client ID", "IsClientSubaccount").OnClick([this] { ShowMode(); });
        page.Add(pdcbCost, "Client Cost", "ClientCost")
            .Codes({})
            .Items({"1 - Reserve", "0 - Profit", "2 - Both"})
            .NoClear()
            .Width(120)
            .OnClick([this] { ShowMode(); });
        page.Add(pdneSort, "Sort Order", "SortOrder").Kind(ntInteger).Width(70).Required();
        page.Add(pdcbGroup, "Report Group", "ReportGroup").Codes("CodeAccountingSummaryReportGroup").Width(300);
        FParts.push_back({.Table = "AccountingSummaryAdjustmentReasons", .Fields = place, .Key = [this] {
                              return NumberKey("Reason_ID");
                          }});
    }
    void EditBegins(int) override
    {
        if (AddingRecord()) {
            pdcbCost->SetItemIndex(0);
            pdneSort->SetValue(1);
        }
        ShowMode();
        pdeReason->SetFocus();
    }
    // Profit isn't on the groups of the report.
    void ShowMode() override
    {
        const bool isProfit = pdcbCost->GetCDCode() == u"0";
        SetEnabled(pdneSubaccount, !Browsing() && !pdckClient->GetChecked());
        SetEnabled(pdcbGroup, !Browsing() && !isProfit);
        pdcbGroup->SetRequired(!isProfit);
        if (!Browsing() && isProfit)
            pdcbGroup->SelectDescription("Not Applicable");
    }
    bool MayBeSaved(int) override
    {
        if (pdckClient->GetChecked())
            pdneSubaccount->SetValue(0);
        return true;
    }
    QString DeleteQuestion() const override { return "Delete reason \"" + pdeReason->GetEditText() + "\" ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(
            Sql("DELETE FROM AccountingSummaryAdjustmentReasons WHERE Reason_ID = ?", FKey.toInt()));
    }

private:
    void ResetSortOrders() // to the order of the list
    {
        if (!Browsing() || !HereIAm1->MaySave())
            return;
        std::vector<int> all(std::size_t(viewGridSQL->GetRowCount()));
        std::iota(all.begin(), all.end(), 1);
        Act(*viewGridSQL, all, [&] {
            for (const int row : all)
                db1->ExecuteCommand(
                    Sql("UPDATE AccountingSummaryAdjustmentReasons SET SortOrder = ? WHERE Reason_ID = ?", row,
                        viewGridSQL->CellText("Reason ID", row).toInt()));
        });
        RefreshList();
    }
    TJexxEdit *pdeReason = Own<TJexxEdit>("pdeReason");
    TJexCombo *pdcbAccount = Own<TJexCombo>("pdcbAccount"), *pdcbCost = Own<TJexCombo>("pdcbClientCost"),
              *pdcbGroup = Own<TJexCombo>("pdcbReportGroup");
    TJexNumEdit *pdneSubaccount = Own<TJexNumEdit>("pdneSubaccount"), *pdneSort = Own<TJexNumEdit>("pdneSortOrder");
    TJexCheckbox *pdckClient = Own<TJexCheckbox>("pdckIsClientSubaccount");
};

const ScreenEntered Lines{
    {.Loader = TLoader::LoadMasterReserveLines,
     .ScreenID = "PEO06",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmMasterReserveLines>([](auto &) {}); },
     .Sample = {.Modal = true}}};
const ScreenEntered Reasons{
    {.Loader = TLoader::LoadAccountingSummaryReasons,
     .ScreenID = "PEO09",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmAccountingSummaryAdjustmentReasons>([](auto &) {}); },
     .Sample = {.Modal = true}}};
} // namespace
