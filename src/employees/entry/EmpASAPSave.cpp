#include "controls/services/ScreenServices.h"
#include "employees/details/SkillRows.h"
#include "employees/employees.h"
#include "employees/entry/EmpASAP.h"
#include "employees/entry/Velmora.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/MessageBox.h"
#include "screens/shared/PortalAccount.h"

#include <QScopedValueRollback>

void TfrmEmpASAP::EditTaken()
{
    SameAddress();
    if (FIsOnlineApplication)
        setpereqd();
}

bool TfrmEmpASAP::MayBeSaved()
{
    if (IsDuplicateSSN() || !PostalCodeIsKnown(FMailing, "mailing"))
        return false;
    SameAddress();
    if (!PostalCodeIsKnown(FResidence, "residence") || !CodesAreKnown() ||
        User.CheckEmployeeClassification(pdcbClassification->GetEditText(), pdcbStatus->GetCDCode() == u"1", *db1))
        return false;
    if (pdcbAddSkillCodes->GetChecked())
        for (const QString &skill : UnknownSkills(*viewGridSQL))
            ShowMessageBox(
                {.Text = QString("Skill:%1\n\nDoes not match any allowed skills - This skill is ignored.").arg(skill),
                 .Type = TMsgType::Warning});
    return FForMerge || MayBeNew();
}

bool TfrmEmpASAP::SaveForMerge()
{
    const QScopedValueRollback merges(FForMerge, true);
    if (!SaveRecord())
        return false;
    CloseWithoutAsking();
    return true;
}

bool TfrmEmpASAP::PostalCodeIsKnown(TPostalFields &address, const char *name)
{
    if (address.PostalCode->GetEditText() != address.Known)
        LeavePostal(address);
    if (!address.Known.isEmpty())
        return true;
    ShowMessageBox(
        {.Text =
             QString(
                 "The employee %1 address' postal code\nis not recognized.\n\nPlease correct this before trying to save the employee.")
                 .arg(name),
         .Type = TMsgType::Error});
    return false;
}

bool TfrmEmpASAP::StoreFields(bool isNew)
{
    if (isNew)
        pdedEmployeeNumber->setLEditText(db1->ExecuteCommand("EXEC NEXTKEYINTEGER OrderAssignment"));
    else
        ResetTaxLocation();
    for (TJexCombo *day : Availability.Shifts) // that nobody has chosen doesn't replace what is on file
        day->A_IncludeWhenSave = !FForMerge || Availability.AnyShiftIsChosen();
    if (!TablePutFields(isNew, Key(), *this, "EmployeeMaster") ||
        !std::ranges::all_of(Blocks, [this](TBlock &block) { return SaveBlock(block); }))
        return false;
    if (const QString number = pdeSSN->GetEditText(); !number.isEmpty())
        db1->ExecuteCommand(Sql("EXECUTE EMPLOYEE_SSN_STORE ?, ?", FID, number));
    return true;
}

bool TfrmEmpASAP::SaveRelated(bool)
{
    SaveServiceAreas();
    SaveSpecialties();
    if (pdcbAddSkillCodes->GetChecked())
        SaveSkillRows(FID, *viewGridSQL, FSkillsBefore);
    if (Resume.Changed())
        Resume.Save(FID);
    if (!FContactID.isEmpty())
        db1->ExecuteCommand(Sql("UPDATE ContactMaster SET PERSON_ID = ? WHERE CONTACT_ID = ?", FID, FContactID));
    if (FIsSubmission && !FForMerge) // until it is merged it waits
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET ApprovalPending = NULL, ApprovalPendingType = NULL "
                                "WHERE EMPLOYEE_ID = ?",
                                FID));
    return true;
}

QString TfrmEmpASAP::SpecialtyRefusal(const QString &) const
{
    return "Invalid Specialty code entered.\n\nPlease enter a valid Specialty code, or multiple Specialty codes separated by the '/' symbol.\n\nYou may click the lookup button next to the Specialty code box to select codes manually.";
}

// A block that is switched off loses its stored record.
bool TfrmEmpASAP::SaveBlock(TBlock &block)
{
    if (!block.Add->GetChecked()) {
        if (!block.IsNew)
            db1->ExecuteCommand(Sql("DELETE FROM ? WHERE ? = ?", SqlName(block.Table), SqlName(block.Key), block.ID));
        return true;
    }
    TTableRecord key = {{block.Key, block.ID}};
    if (block.ID.isEmpty()) {
        key[0].Value = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(block.Table)));
        key.push_back({"employee_id", FID});
        key.push_back({"IncludeInAutoResume", "1"});
    }
    return TablePutFields(block.IsNew, key, *this, block.Table, block.Tag);
}

void TfrmEmpASAP::Saved(bool)
{
    if (std::exchange(FIsSubmission, false))
        RefreshVelmora();
    if (FForMerge)
        return;
    TPortalAccount::Welcome(TPortalAccount::Employee, FID, pdcmbWrenlowSiteID->GetCDCode());
    RefreshEmployeeLookup(true, FID, pdeFName->GetEditText(), pdeLName->GetEditText());
    if (!FIsOnlineApplication)
        FormDestroyCommandWithFlag(FID, LOAD_EMPLOYEE_MASTER_FLAG);
}

void TfrmEmpASAP::bDeleteClick()
{
    if (!FWasNew && HereIAm1->MayDelete() && DeleteSubmission(FID))
        CloseWithoutAsking();
}
