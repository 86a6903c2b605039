#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Dossier.h"

// "Print Payroll Processing Information": the assignments that are new or were changed, or all of a period.
class TfrmPrintPayRoll : public TBaseOKCancelForm
{
public:
    TfrmPrintPayRoll()
    {
        SetScreenID("OA01");
        SetTitle("Print Payroll Processing Information");
        mnuMain->SaveMenu()->SetCaption("Print");
    }

    void Design() override
    {
        Page page(Content());
        Page &type = page.Group(" Assignment Processing Report Type ");
        const auto chosen = [this] { SetEnabled(pddtEnd, rbAll->GetChecked()); };
        type.Add(rbNew, "&New and Changed").CaptionRight().InGroup(1).NotSaved().OnClick(chosen);
        type.Add(rbAll, "&All Within the Date Range").CaptionRight().InGroup(1).NotSaved().OnClick(chosen);
        page.Add(pddtStart, "Start Date/Time").Required();
        page.Beside(pdeTime).Length(8);
        page.Add(pddtEnd, "End Date").Required();
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        rbNew->SetStateWithNoEvent(true);
        pddtStart->SetDate(Today());
        pdeTime->setLEditText(QTime::currentTime().toString("HH:mm"));
        pddtEnd->SetDate(Today());
        SetEnabled(pddtEnd, false);
    }

    TJexRadioButton *rbNew = Own<TJexRadioButton>("rbNew"), *rbAll = Own<TJexRadioButton>("rbAll");
    TJexxDate *pddtStart = Own<TJexxDate>("pddtStart"), *pddtEnd = Own<TJexxDate>("pddtEnd");
    TJexxEdit *pdeTime = Own<TJexxEdit>("pdeTime");

protected:
    bool MayBeSaved() override
    {
        return QTime::fromString(pdeTime->GetEditText(), "H:m").isValid() ||
               Refuse("Please enter a time in hours and minutes, such as 16:30.", pdeTime);
    }
    void Saved() override
    {
        const auto date = [](const TJexxDate *field) { return field->GetDate().toString("MM/dd/yyyy"); };
        if (rbAll->GetChecked())
            PrintDossier("frmOAProcessAllInRange", date(pddtStart) + '*' + date(pddtEnd) + " 23:59");
        else
            PrintDossier("frmOAProcessNewChanged", date(pddtStart) + ' ' + pdeTime->GetEditText());
    }
};

static const ScreenEntered Entered{{.Loader = TLoader::ShowPrintPayRoll,
                                    .ScreenID = "OA01",
                                    .Open = [](const TOpenRequest &) { MakeDialog<TfrmPrintPayRoll>()->ShowModal(); },
                                    .Needs = {&TUser::IsPayrollView},
                                    .Of = KeyOf("OA")}};
