#include "matching/window/Prompts.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "matching/criteria/HealthSearches.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
bool DefaultIsMail = true; // the last answer

class TfrmSendHow : public TBaseOKCancelForm
{
public:
    TfrmSendHow() { SetCaption("Resume Send Method"); }
    void Design() override
    {
        Page page(Content());
        page.Add(new QLabel, "Send Resume(s) via:");
        page.Add(rbFAX, "&FAX").CaptionRight().InGroup(1).NotSaved();
        page.Add(rbEmail, "&Email").CaptionRight().InGroup(1).NotSaved();
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        TJexRadioButton *chosen = DefaultIsMail ? rbEmail : rbFAX;
        chosen->SetStateWithNoEvent(true);
        SetControlFocus(chosen);
    }
    bool Save() override
    {
        DefaultIsMail = rbEmail->GetChecked();
        return true;
    }

private:
    TJexRadioButton *rbFAX = Own<TJexRadioButton>("rbFAX"), *rbEmail = Own<TJexRadioButton>("rbEmail");
};

class TfrmQuillonGetACAClassification : public TBaseOKCancelForm
{
public:
    TfrmQuillonGetACAClassification() { SetCaption("Quillon Choose ACA Classification"); }
    void Design() override
    {
        Page page(Content());
        page.Add(pdcmbACAClassification, "ACA Classification")
            .Codes("HEALTHCARE_ACA_CLASSIFICATIONS")
            .Sorted()
            .Required()
            .NoClear()
            .Width(300);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        SetControlFocus(pdcmbACAClassification);
    }
    TJexCombo *pdcmbACAClassification = Own<TJexCombo>("pdcmbACAClassification");
};

class TfrmQuillonGetBenefitsPlan : public TBaseOKCancelForm
{
public:
    TfrmQuillonGetBenefitsPlan() { SetCaption("Get Benefits Plan"); }
    void Design() override
    {
        Page page(Content());
        page.Add(VacSickType, "Plan Type").Items({"Sick Plan", "Vacation Plan"}).Required().OnClick([this] {
            ShowPlanCodes(*VacSickType, *VacSickCode);
        });
        page.Add(VacSickCode, "Plan Code").Required().Width(260);
        page.Add(pdcmbBranch, "Branch").Codes("cfg_branchProfile").Required().Width(260);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        SetControlFocus(VacSickType);
    }
    TBenefitsPlan Plan() const
    {
        return {pdcmbBranch->GetCDCode(), VacSickType->GetEditText().section(' ', 0, 0), VacSickCode->GetCDCode()};
    }

private:
    TJexCombo *VacSickType = Own<TJexCombo>("VacSickType"), *VacSickCode = Own<TJexCombo>("VacSickCode"),
              *pdcmbBranch = Own<TJexCombo>("pdcmbBranch");
};

template <class T> auto Ask(auto answer) -> std::optional<decltype(answer(std::declval<T &>()))>
{
    if (g_wq.NewWindow() < 0)
        return std::nullopt;
    const auto dialog = MakeDialog<T>();
    if (dialog->ShowModal() != mrOk)
        return std::nullopt;
    return answer(*dialog);
}
} // namespace

std::optional<QString> AskHowToSend()
{
    return Ask<TfrmSendHow>([](auto &) { return QString(DefaultIsMail ? "EMAIL" : "FAX"); });
}

std::optional<QString> AskACAClassification()
{
    return Ask<TfrmQuillonGetACAClassification>(
        [](auto &dialog) { return dialog.pdcmbACAClassification->GetCDCode(); });
}

std::optional<TBenefitsPlan> AskBenefitsPlan()
{
    return Ask<TfrmQuillonGetBenefitsPlan>([](auto &dialog) { return dialog.Plan(); });
}
