#include "screens/dialogs/SearchOwner.h"

#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "screens/bases/BaseOKCancelForm.h"

namespace
{
class TfrmQuillonChangeUserOwner : public TBaseOKCancelForm
{
public:
    explicit TfrmQuillonChangeUserOwner(const QString &title)
    {
        SetTitle(title);
        mnuMain->SaveMenu()->SetCaption("OK");
    }
    void Design() override
    {
        resize(Scaled(520, this), Scaled(160, this));
        Page page(Content());
        page.Add(pdcbOwner, "User Owner").Codes("CFG_USERPROFILE_ACTIVE").NoClear().Required().Width(260);
    }
    QString Owner() const { return pdcbOwner->GetCDCode(); }

private:
    TJexCombo *pdcbOwner = Own<TJexCombo>("pdcbUserOwner");
};
} // namespace

std::optional<QString> AskNewOwner(const QString &title)
{
    const auto dialog = MakeDialog<TfrmQuillonChangeUserOwner>(title);
    if (dialog->ShowModal() != mrOk)
        return {};
    return dialog->Owner();
}
