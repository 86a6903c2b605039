#include "controls/layout/ScreenFields.h"
#include "employees/employees.h"
#include "employees/master/EmpMaster.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "orders/orders.h"

bool TfrmEmpMaster::ChangesMade()
{
    return Resume.Changed() || Calendar.Changed() || Biography.Changed() || FSpecialtyChanged ||
           pdeRecruitingSourceDetail->GetDataValueChanged() || TEmployeeRecordForm::ChangesMade();
}

void TfrmEmpMaster::EditTaken()
{
    SameAddress();
    const bool mailing = pdeMPostal->GetEditText().isEmpty(), residence = pdeRPostal->GetEditText().isEmpty();
    if (mailing || residence)
        ShowAddress(!mailing); // a missing code is asked for where it can be typed
}

bool TfrmEmpMaster::MayBeSaved()
{
    FStatusChanged = !FWasNew && pdcbStatus->GetDataValueChanged();
    if (!CodesAreKnown() || ClassificationIsRefused() || (FWasNew && !MayBeNew()))
        return false;
    TellThatResidenceStays();
    return true;
}

bool TfrmEmpMaster::ClassificationIsRefused()
{
    const bool active = Wizard() || pdcbStatus->GetCDCode() == u"1";
    return User.CheckEmployeeClassification(pdcbClassification->GetEditText(), active, *db1);
}

// The badge number comes from the counter that numbers assignments.
QString TfrmEmpMaster::NewKey()
{
    const QString id = TEmployeeRecordForm::NewKey();
    pdedEmployeeNumber->SetEditText(db1->ExecuteCommand("EXEC NEXTKEYINTEGER OrderAssignment"));
    pdeWebRegistrationCode->SetEditText(id);
    return id;
}

bool TfrmEmpMaster::StoreFields(bool isNew)
{
    if (!isNew)
        ResetTaxLocation();
    for (const auto &fields : ResidenceFields())
        if (FWithoutResidence && ckResidence->GetChecked())
            fields.second->SetDataValueChanged(true); // what the screen shows becomes true
    return TEmployeeRecordForm::StoreFields(isNew);
}

bool TfrmEmpMaster::SaveRelated(bool isNew)
{
    if (isNew || pdeServiceArea->GetDataValueChanged())
        SaveServiceAreas();
    SaveSpecialties();
    db1->ExecuteCommand(Sql("EXECUTE EMPLOYEE_SHOW_CODES ?", FID));
    if (!isNew && pdeRecruitingSourceDetail->GetDataValueChanged())
        db1->ExecuteCommand(pdeRecruitingSourceDetail->UpdateStatement(Sql("EMPLOYEE_ID = ?", FID)));
    if (Calendar.Changed())
        Calendar.Save(FID);
    if (Biography.Changed())
        Biography.Save(FID);
    if (Resume.Changed())
        Resume.Save(FID);
    return true;
}

void TfrmEmpMaster::Saved(bool isNew)
{
    Calendar.ClearChange();
    Biography.ClearChange();
    Resume.ClearChange();
    for (const auto &fields : ResidenceFields())
        fields.second->SetDataValueChanged(false);
    FWithoutResidence = false;
    InitializeSpecialties();
    if (FApproval.Changed())
        RefreshVelmora();
    FApproval.ClearChange();
    if (isNew && Wizard()) { // the user may come back to this step
        LoadPortalData();
        SetButtons(true);
    }
    if (!isNew || Wizard())
        AdjustEmployeeInfoAndApprovedLabel();
    if (FStatusChanged && pdcbStatus->GetCDCode() == u"2")
        OfferToEndAssignments(Sql("A.Employee_ID = ?", FID));
    if (FStatusChanged && db1->ConfigSysYesNo(Setting::HistoryOnStatusChange))
        bAddHistoryClick();
}

void TfrmEmpMaster::TellOthers(bool isNew)
{
    TEmployeeRecordForm::TellOthers(isNew);
    RefreshEmployeeLookup(true, FID, pdeFName->GetEditText(), pdeLName->GetEditText());
}

// There is much more to tell about a new employee.
QString TfrmEmpMaster::AddedMessage() const
{
    return "The employee has been successfully added. Please use this opportunity to enter as much related information as possible. \n\nInformational message 5134";
}
