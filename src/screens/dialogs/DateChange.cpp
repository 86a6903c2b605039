#include "screens/dialogs/DateChange.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmDateChange : public TBaseOKCancelForm
{
public:
    TfrmDateChange(const QString &caption, const QString &dateName, const QString &rows, QDate proposed)
        : FDateName(dateName), FRows(rows), FProposed(proposed)
    {
        SetScreenID("CE02");
        SetTitle(caption);
    }
    TDateChange Change() const
    {
        return radSet->GetChecked() ? TDateChange{pddtDate->GetDate(), 0}
                                    : TDateChange{{}, int(pdneDays->GetValue().ToDouble())};
    }

    void Design() override
    {
        resize(Scaled(660, this), Scaled(220, this));
        Page page(Content());
        const auto choice = [&](TJexRadioButton *button, const QString &caption) {
            page.Add(button, caption.arg(FDateName, FRows)).CaptionRight().InGroup(1).OnClick([this] {
                ShowMode();
                SetControlFocus(radSet->GetChecked() ? static_cast<QWidget *>(pddtDate) : pdneDays);
            });
        };
        choice(radSet, "&Set %1 on All Selected %2 to:");
        page.Add(pddtDate);
        choice(radAdjust, "&Add or Subtract this many Days from the %1 on All Selected %2:");
        page.Add(pdneDays).Kind(ntInteger).Format("0;-0").Length(5).Width(60);
        radSet->SetStateWithNoEvent(true);
        pddtDate->SetDate(FProposed);
        ShowMode();
    }

protected:
    bool MayBeSaved() override
    {
        if (radAdjust->GetChecked())
            return Change().Days != 0 || Refuse("Please enter the number of days.", pdneDays);
        return Change().Date.isValid() || Refuse("Please enter the new " + FDateName.toLower() + '.', pddtDate);
    }

private:
    void ShowMode()
    {
        SetEnabled(pddtDate, radSet->GetChecked());
        SetEnabled(pdneDays, radAdjust->GetChecked());
    }
    const QString FDateName, FRows;
    const QDate FProposed;
    TJexRadioButton *radSet = Own<TJexRadioButton>("radSet"), *radAdjust = Own<TJexRadioButton>("radAdjust");
    TJexxDate *pddtDate = Own<TJexxDate>("pddtDate");
    TJexNumEdit *pdneDays = Own<TJexNumEdit>("pdneDays");
};
} // namespace

QString TDateChange::Sql(const QString &column) const
{
    return Date.isValid() ? SqlValue(Date).Text() : ::Sql("DATEADD(day, ?, ?)", Days, SqlName(column));
}

std::optional<TDateChange> AskDateChange(const QString &caption, const QString &dateName, const QString &rows,
                                         QDate proposed)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto dialog = MakeDialog<TfrmDateChange>(caption, dateName, rows, proposed);
    if (dialog->ShowModal() != mrOk)
        return {};
    const TDateChange change = dialog->Change();
    return change.Date.isValid() || change.Days != 0 ? std::optional(change) : std::nullopt;
}
