#include "employees/details/EmpDetail.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"

TEmpDetailForm::TEmpDetailForm(const QString &screenId, const QString &table, const QString &dossier,
                               const QString &recordKey)
    : TEmpScreen(screenId, dossier), FTable(table), FRecordKey(recordKey)
{
}

void TEmpDetailForm::Design()
{
    Page page(Content(), FTable);
    AddEmployee(page);
    DesignFields(page);
}

void TEmpDetailForm::Open(const QString &employeeId, const QString &recordId)
{
    SetEmployeeID(employeeId);
    FRecordID = recordId;
    LoadRecord();
}

QString TEmpDetailForm::FirstRecord(const QString &employeeId) const
{
    return db1
        ->ExecuteCommand(
            Sql("SELECT MIN(?) FROM ? WHERE EMPLOYEE_ID = ?", SqlName(FRecordKey), SqlName(FTable), employeeId))
        .trimmed();
}

TTableRecord TEmpDetailForm::Key() const
{
    TTableRecord key{{"EMPLOYEE_ID", FEmployeeID}};
    if (!FRecordKey.isEmpty())
        key.push_back({FRecordKey, FRecordID});
    return key;
}

QString TEmpDetailForm::Where() const
{
    const QString employee = Sql("EMPLOYEE_ID = ?", FEmployeeID);
    return FRecordKey.isEmpty() ? employee : employee + Sql(" AND ? = ?", SqlName(FRecordKey), FRecordID);
}

bool TEmpDetailForm::Exists() const
{
    return db1->DoesTableRowExist(FTable, Where());
}

QString TEmpDetailForm::LockID() const
{
    return FRecordKey.isEmpty() ? FEmployeeID : FRecordID;
}

void TEmpDetailForm::LoadRecord()
{
    FWasNew = GetFields(JexPanelFieldNames(this, FTable, Where(), true), {}, this);
    if (FWasNew)
        PrepareNewRecord();
    RecordLoaded();
    FFormKey = LockID();
    SetIDVariablesAndLockRow(LockID(), FEmployeeID);
    SetButtons(!FWasNew);
}

void TEmpDetailForm::LabelUserDefined(const std::vector<std::pair<QString, TJexPanel *>> &fields)
{
    const TIniFile labels(CustomLabelINIFileName());
    for (const auto &[key, field] : fields) {
        const QString label = labels.ReadString("CustomLabel", key); // there, but empty, when it has none
        field->SetLabel(label.isEmpty() ? "user-defined" : label);
    }
}

void TEmpDetailForm::SetButtons(bool updateMode)
{
    TEmpScreen::SetButtons(updateMode);
    for (const char *caption : {"Delete", "History", "Calendar", "Print", "Audit Trail"})
        if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
            item->SetVisible(updateMode);
}

QString TEmpDetailForm::NewRecordID()
{
    return db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", FTable)).trimmed();
}

void TEmpDetailForm::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables() || !MayBeSaved() || MissingRequired(this))
        return;
    if (ChangesMade() || WizardMode()) {
        if (FWasNew && !FRecordKey.isEmpty())
            FRecordID = NewRecordID();
        if (!PutFields(FWasNew, Key(), *this))
            return;
        ClearChanges(this);
        FWasNew = false;
        FFormKey = LockID();
        if (PrimaryID() != LockID())
            SetIDVariablesAndLockRow(LockID(), FEmployeeID);
        SetButtons(true);
    }
    FSavingSuccess = true;
    if (!WizardMode())
        TEmpScreen::bSaveClick();
}

void TEmpDetailForm::bDeleteClick()
{
    if (!HereIAm1->MayDelete() || !Locked() || FWasNew || !MessageDelete())
        return;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE ", SqlName(FTable)) + Where());
    FSavingSuccess = true; // closing asks nothing
    Close();
}

void TEmpDetailForm::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}
