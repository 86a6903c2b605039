#include "employees/details/EmpScreen.h"

#include "controls/layout/Page.h"
#include "employees/employees.h"

TEmpScreen::TEmpScreen(const QString &screenId, const QString &dossier)
{
    HereIAm1->SetScreenID(screenId);
    FFormName = dossier;
}

void TEmpScreen::AddEmployee(Page &page)
{
    page.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().NotSaved().Jump([this] {
        LoadEmployeeMasterForm(FEmployeeID);
    });
    page.Beside(lblEmployeeName);
}

void TEmpScreen::FormShow()
{
    TBaseFormDirectedAdd::FormShow();
    pdeEmployeeID->setLEditText(FEmployeeID);
    pdeEmployeeID->setejump(!WizardMode());
    lblEmployeeName->setText(FullName());
    if (!WizardMode())
        SetCaption(FCaptionHeader + " - " + FullName());
}
