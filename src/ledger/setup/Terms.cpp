#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "ledger/DiscountTerms.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
// When vendors are to be paid, and what an early payment saves.
class TfrmDiscountTerms : public TSetupForm
{
public:
    TfrmDiscountTerms()
        : TSetupForm("GL80", QString(GLConfigurationTitle) + "Vendor Discount Terms", "GRID_DISCOUNT_TERMS", "Code")
    {
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 520;
        resize(Scaled(1080, this), Scaled(480, this));
        Page page(place, "AP_DISCOUNT_TERMS");
        page.Add(pdeCode, "Code").Length(3).NotSaved();
        page.New<TJexxEdit>("pdeDescription", "Description", "Description").Length(50).Required();
        page.Add(pdckDefault, "Default", "IsDefault");
        page.Add(pdcbMethod, "Method", "Calculation")
            .Codes({})
            .Items({"1 - Standard Terms", "2 - Date-Dependent Terms"})
            .NoClear()
            .Required()
            .OnChange([this] { ShowMode(); });
        const auto days = [&](TJexNumEdit *field, const char *caption, const char *column, int least, int most) {
            page.Add(field, caption, column).Kind(ntInteger).Width(70)->SetUpDown(least, most);
        };
        days(pdneNetDays, "Net due in days", "net_days", 0, 365);
        days(pdneNetDay, "Net due on or before the", "net_dom", 1, 31);
        days(pdneGrace, "Due next month if issued within days", "net_dom_grace", 1, 31);
        page.Add(pdnePercent, "Discount percent is", "discount_percent")
            .Kind(ntFloat)
            .Rounding(ToThousandths)
            .Format("0.000")
            .Width(90);
        days(pdneDiscountDays, "if paid within days", "discount_days", 0, 365);
        FParts.push_back({.Table = "AP_DISCOUNT_TERMS", .Fields = place, .Key = [this] {
                              return TTableRecord{{"Code", FKey}};
                          }});
    }
    TJexxEdit *KeyField() const override { return pdeCode; }
    void Loaded() override { pdeCode->LoadValue(FKey); }
    void EditBegins(int) override
    {
        if (AddingRecord()) {
            pdcbMethod->SetItemIndex(0);
            pdneNetDays->SetValue(30);
            pdneDiscountDays->SetValue(1);
            pdckDefault->SetChecked(viewGridSQL->GetRowCount() < 2);
        }
        ShowMode();
    }
    void ShowMode() override // only what the method uses
    {
        SetEnabled(pdneNetDays, !Browsing() && IsStandard());
        SetEnabled(pdneNetDay, !Browsing() && !IsStandard());
        SetEnabled(pdneGrace, !Browsing() && !IsStandard());
    }
    bool MayBeSaved(int) override
    {
        const auto within = [](TJexNumEdit *field, int least, int most) {
            field->SetValue(std::clamp(field->GetValue(), Decimal(least), Decimal(most)));
        };
        within(pdneNetDays, 0, IsStandard() ? 365 : 0);
        within(pdneNetDay, IsStandard() ? 0 : 1, IsStandard() ? 0 : 31);
        within(pdneGrace, IsStandard() ? 0 : 1, IsStandard() ? 0 : 31);
        within(pdnePercent, 0, 100);
        within(pdneDiscountDays, 0, 365);
        if (viewGridSQL->GetRowCount() <= 1)
            pdckDefault->SetChecked(true);
        return true;
    }
    void SaveRelated(int) override
    {
        if (pdckDefault->GetChecked())
            db1->ExecuteCommand(Sql("UPDATE AP_DISCOUNT_TERMS SET IsDefault = 0 WHERE Code <> ?", FKey));
    }
    QString DeleteQuestion() const override { return "Delete discount term '" + FKey + "' ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(Sql("DELETE FROM AP_DISCOUNT_TERMS WHERE Code = ?", FKey));
    }

private:
    bool IsStandard() const { return pdcbMethod->GetCDCode().toInt() != TAPDiscountTerm::DateDependentTerms; }
    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode");
    TJexCheckbox *pdckDefault = Own<TJexCheckbox>("pdckDefault");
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
