#include "screens/dialogs/DateChange.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmDateChange : public TBaseOKCancelForm
{
public:
    explicit TfrmDateChange(const QString &dateName) : FDateName(dateName) {}
    TDateChange Change() const
    {
        return radSet->GetChecked() ? TDateChange{pddtDate->GetDate(), 0}
                                    : TDateChange{{}, int(pdneDays->GetValue().ToDouble())};
    }

    void Design() override
    {
        resize(Scaled(480, this), Scaled(220, this));
        Page page(Content());
        page.Add(radSet, "Change dates to a &specific day").CaptionRight().InGroup(1).OnClick([this] { ShowMode(); });
        page.Add(pddtDate, FDateName);
        page.Add(radAdjust, "&Adjust dates based on their current day").CaptionRight().InGroup(1).OnClick([this] {
            ShowMode();
        });
        page.Add(pdneDays, "Days to add or subtract").Kind(ntInteger).Width(60);
        radSet->SetStateWithNoEvent(true);
        pddtDate->SelectToday();
        ShowMode();
    }

protected:
    bool MayBeSaved() override
    {
        return Change().Date.isValid() || !radSet->GetChecked() || Refuse("Please enter a date.", pddtDate);
    }

private:
    void ShowMode()
    {
        SetEnabled(pddtDate, radSet->GetChecked());
        SetEnabled(pdneDays, radAdjust->GetChecked());
    }
    const QString FDateName;
    TJexRadioButton *radSet = Own<TJexRadioButton>("radSet"), *radAdjust = Own<TJexRadioButton>("radAdjust");
    TJexxDate *pddtDate = Own<TJexxDate>("pddtDate");
    TJexNumEdit *pdneDays = Own<TJexNumEdit>("pdneDays");
};
} // namespace

QString TDateChange::Sql(const QString &column) const
{
    return Date.isValid() ? SqlValue(Date).Text() : ::Sql("DATEADD(day, ?, ?)", Days, SqlName(column));
}

std::optional<TDateChange> AskDateChange(const QString &caption, const QString &dateName)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto dialog = MakeDialog<TfrmDateChange>(dateName);
    dialog->SetCaption(caption);
    if (dialog->ShowModal() != mrOk)
        return {};
    const TDateChange change = dialog->Change();
    return change.Date.isValid() || change.Days != 0 ? std::optional(change) : std::nullopt;
}
