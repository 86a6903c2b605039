// "Tier Rate": what a client pays for wages within a range.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/setup/Setup.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmTierRate : public TBaseOKCancelForm
{
public:
    TfrmTierRate(const QString &taxGroup, int tier) : FTaxGroup(taxGroup), FTier(tier)
    {
        SetScreenID("EX24");
        SetTitle(tier ? "Edit Tier Rate" : "Add Tier Rate");
    }
    void Design() override;
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FWasNew = GetFields(JexPanelFieldNames(this, "PR_TAX_GROUP_TIERED_RATES",
                                               Sql("PRTaxGroupKey = ? AND Tier_ID = ?", FTaxGroup, FTier), true),
                            {}, this);
        SetEnabled(pdnumUpper, !pdckNoUpper->GetChecked());
        pdnumLower->SetFocus();
    }

    TJexNumEdit *pdnumLower = Own<TJexNumEdit>("pdnumLowerLimit"), *pdnumUpper = Own<TJexNumEdit>("pdnumUpperLimit"),
                *pdnumRate = Own<TJexNumEdit>("pdnumRate");
    TJexCheckbox *pdckNoUpper = Own<TJexCheckbox>("pdckNoUpperLimit");

protected:
    bool MayBeSaved() override
    {
        return pdckNoUpper->GetChecked() || pdnumUpper->GetValue() >= pdnumLower->GetValue() ||
               Refuse(
                   "The lower limit cannot be higher than the higher limit.\nPlease change the upper limit or check the No Upper Limit box.",
                   pdnumUpper);
    }
    bool Save() override
    {
        TTableRecord key{{"PRTaxGroupKey", FTaxGroup}};
        if (!FWasNew)
            key.push_back({"Tier_ID", QString::number(FTier), true});
        return PutFields(FWasNew, key, *this);
    }

private:
    const QString FTaxGroup;
    const int FTier;
};

void TfrmTierRate::Design()
{
    resize(Scaled(560, this), Scaled(240, this));
    Page page(Content(), "PR_TAX_GROUP_TIERED_RATES");
    page.New<QLabel>(
        "lblInstruction",
        "The lower and upper salary limits must be unique and not overlap.  The first tier rate\nmust have a lower limit of zero and the last one must have no upper limit.");
    const auto number = [&](TJexNumEdit *field, const char *caption, const char *column, const char *name) {
        return page.Add(field, caption, column).Required().Width(110).OnExit([field, name] {
            if (!field->GetValue().IsNegative())
                return;
            ShowMessageBox({.Text = QString(name) + " must be a positive number. ", .Type = TMsgType::Error});
            field->SetValue(field->GetValue().Abs());
        });
    };
    number(pdnumLower, "At Least", "LowerLimit", "Lower Limit").Format("$,0.00");
    number(pdnumUpper, "But Not More Than", "UpperLimit", "Upper Limit").Format("$,0.00");
    page.Add(pdckNoUpper, "No Upper Limit", "NoUpperLimit").OnClick([this] {
        SetEnabled(pdnumUpper, !pdckNoUpper->GetChecked());
        if (pdckNoUpper->GetChecked())
            pdnumUpper->SetValue(0);
        else
            pdnumUpper->SetFocus();
    });
    number(pdnumRate, "Rate", "Rate", "Tier Rate").Kind(ntFloat).Rounding(ToThousandths).Format(",0.000").Length(10);
}
} // namespace

bool EditTierRate(const QString &taxGroup, int tier)
{
    return OpenModalInQueue<TfrmTierRate>([](auto &) {}, taxGroup, tier) == mrOk;
}
