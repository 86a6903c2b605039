#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "ledger/DiscountTerms.h"
#include "ledger/setup/CodeList.h"
#include "screens/register/WindowQueue.h"

namespace
{
// When vendors are to be paid, and what an early payment saves.
class TfrmDiscountTerms : public TGLCodeList
{
public:
    TfrmDiscountTerms() : TGLCodeList("AP_DISCOUNT_TERMS", "Vendor Discount Terms", "GRID_DISCOUNT_TERMS") {}

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 520;
        resize(Scaled(1080, this), Scaled(480, this));
        Page page(place, "AP_DISCOUNT_TERMS");
        DesignCode(page, place);
        page.Add(pdcbMethod, "Method", "Calculation")
            .Codes({})
            .Items({"1 - Standard Terms", "2 - Date-Dependent Terms"})
            .NoClear()
            .Required()
            .OnChange([this] { MethodChosen(); });
        const auto days = [&](TJexNumEdit *field, const char *caption, const char *column, int least, int most) {
            page.Add(field, caption, column).Kind(ntInteger).Width(70)->SetUpDown(least, most);
        };
        days(pdneNetDays, "Net due in days", "net_days", 0, 365);
        days(pdneNetDay, "Net due on or before the", "net_dom", 1, 31);
        days(pdneGrace, "Due next month if issued within days", "net_dom_grace", 1, 31);
        page.Add(pdnePercent, "Discount percent is", "discount_percent")
            .Kind(ntFloat)
            .Rounding(ToThousandths)
            .Format("0.000%")
            .Width(90)
            .OnExit([this] { BoundPercent(); });
        days(pdneDiscountDays, "if paid within days", "discount_days", 0, 365);
    }
    void EditBegins(int part) override
    {
        TGLCodeList::EditBegins(part);
        if (AddingRecord()) {
            pdcbMethod->SetItemIndex(0);
            pdneDiscountDays->SetValue(1);
            pdckDefault->SetChecked(viewGridSQL->GetRowCount() < 2);
            MethodChosen();
        }
    }
    void ShowMode() override // only what the method uses
    {
        TGLCodeList::ShowMode();
        SetEnabled(pdneNetDays, !Browsing() && IsStandard());
        SetEnabled(pdneNetDay, !Browsing() && !IsStandard());
        SetEnabled(pdneGrace, !Browsing() && !IsStandard());
    }
    bool MayBeSaved(int part) override
    {
        if (!TGLCodeList::MayBeSaved(part))
            return false;
        BoundPercent();
        if (viewGridSQL->GetRowCount() <= 1)
            pdckDefault->SetChecked(true);
        return true;
    }
    void SaveRelated(int part) override
    {
        TGLCodeList::SaveRelated(part);
        db1->ExecuteCommand(Sql("UPDATE AP_DISCOUNT_TERMS SET net_days = CASE Calculation WHEN 1 THEN net_days "
                                "ELSE 0 END, net_dom = CASE Calculation WHEN 1 THEN 0 ELSE net_dom "
                                "END, net_dom_grace = CASE Calculation WHEN 1 THEN 0 ELSE net_dom_grace END "
                                "WHERE Code = ?",
                                FKey));
    }
    QString DeleteQuestion() const override { return "Delete discount term '" + FKey + "' ?"; }

private:
    // The other method's fields begin with what is usual.
    void MethodChosen()
    {
        if (IsStandard() && pdneNetDays->GetValue().IsZero())
            pdneNetDays->SetValue(30);
        else if (!IsStandard())
            for (TJexNumEdit *day : {pdneNetDay, pdneGrace})
                day->SetValue(std::max(day->GetValue(), Decimal(1)));
        ShowMode();
    }
    void BoundPercent() { pdnePercent->SetValue(std::clamp(pdnePercent->GetValue(), Decimal(0), Decimal(100))); }
    bool IsStandard() const { return pdcbMethod->GetCDCode().toInt() != TAPDiscountTerm::DateDependentTerms; }
    TJexCombo *pdcbMethod = Own<TJexCombo>("pdcbMethod");
    TJexNumEdit *pdneNetDays = Own<TJexNumEdit>("pdneNetDays"), *pdneNetDay = Own<TJexNumEdit>("pdneNetDay"),
                *pdneGrace = Own<TJexNumEdit>("pdneGrace"), *pdnePercent = Own<TJexNumEdit>("pdnePercent"),
                *pdneDiscountDays = Own<TJexNumEdit>("pdneDiscountDays");
};
} // namespace

void SetUpDiscountTerms()
{
    OpenModalInQueue<TfrmDiscountTerms>([](auto &) {});
}
