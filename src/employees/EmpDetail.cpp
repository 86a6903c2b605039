/*
 * Carries one employee's row through a screen: Design lays out the employee line and lets the
 * descendant add its fields, Open sets the id and loads, and the buttons save, delete or reload.
 * FWasNew, set by the load, links these steps: it tells whether a row exists and so steers
 * defaults, menu, save and delete. In WizardMode the form is a step of the directed add, and
 * showing and saving differ.
 */
#include "employees/EmpDetail.h"

#include "controls/Page.h"
#include "controls/RequiredFields.h"
#include "controls/ScreenFields.h"
#include "controls/WindowLib.h"
#include "employees/employees.h"
#include "foundation/Database.h"
#include "foundation/FileRoutines.h"
#include "foundation/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "screens/PutFields.h"

TEmpDetailForm::TEmpDetailForm(const QString &screenId, const QString &table, const QString &dossier) : FTable(table)
{
    HereIAm1->SetScreenID(screenId);
    FFormName = dossier;
}

void TEmpDetailForm::Design()
{
    Page page(Content(), FTable);
    // Not saved as a field, because PutFields gets the key as a separate argument.
    page.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().NotSaved().Jump([this] {
        LoadEmployeeMasterForm(FEmployeeID);
    });
    page.Beside(lblEmployeeName);
    DesignFields(page);
}

void TEmpDetailForm::Open(const QString &employeeId)
{
    // The id must be set before LoadRecord, whose condition is built from FEmployeeID.
    SetEmployeeID(employeeId);
    FFormKey = employeeId;
    LoadRecord();
}

void TEmpDetailForm::LoadRecord()
{
    FWasNew = GetFields(JexPanelFieldNames(this, FTable, Sql("EMPLOYEE_ID = ?", FEmployeeID), true), {}, this);
    pdeEmployeeID->setLEditText(FEmployeeID);
    lblEmployeeName->setText(FullName());
    // Defaults follow GetFields, so the load cannot overwrite them, and precede RecordLoaded,
    // which thus sees them.
    if (FWasNew)
        PrepareNewRecord();
    RecordLoaded();
    SetIDVariablesAndLockRow(FEmployeeID, FEmployeeID);
    SetButtons(!FWasNew);
}

void TEmpDetailForm::LabelUserDefined(const std::vector<std::pair<const char *, TJexPanel *>> &fields)
{
    const TIniFile labels(CustomLabelINIFileName());
    // A key missing from the INI file gives the caption user-defined.
    for (const auto &[key, field] : fields)
        field->SetLabel(labels.ReadString("CustomLabel", key, "user-defined"));
}

void TEmpDetailForm::FormShow()
{
    TBaseFormDirectedAdd::FormShow();
    pdeEmployeeID->setejump(!WizardMode());
    if (!WizardMode())
        SetCaption(FCaptionHeader + " - " + FullName());
}

void TEmpDetailForm::SetButtons(bool updateMode)
{
    TBaseFormDirectedAdd::SetButtons(updateMode);
    // Items are found by caption; one that the menu lacks is passed over.
    for (const char *caption : {"Delete", "History", "Calendar", "Print", "Audit Trail"})
        if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
            item->SetVisible(updateMode);
}

void TEmpDetailForm::bSaveClick()
{
    const WaitCursor wait;
    // The order counts: the screen's own checks speak before the one for required fields, and the
    // first failure ends the save.
    if (!InitializeSaveVariables() || !MayBeSaved() || MissingRequired(this))
        return;
    // A wizard step is written even without changes, so accepted defaults still make a row.
    if (ChangesMade() || WizardMode()) {
        if (!PutFields(FWasNew, {{"EMPLOYEE_ID", FEmployeeID}}, *this))
            return;
        ClearChanges(this);
        // The row exists now, so a second save must not treat it as new.
        FWasNew = false;
        SetButtons(true);
    }
    FSavingSuccess = true;
    if (!WizardMode())
        TBaseFormDirectedAdd::bSaveClick();
}

void TEmpDetailForm::bDeleteClick()
{
    // The question stands last, so it appears only once the other conditions allow the delete.
    if (!HereIAm1->MayDelete() || !Locked() || FWasNew ||
        ShowMessageBox({.Text = "You are about to remove this record.\n\nContinue with DELETE ?",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbYes | mbNo,
                        .Default = mbNo}) != mrYes)
        return;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE EMPLOYEE_ID = ?", SqlName(FTable), FEmployeeID));
    FSavingSuccess = true; // closing asks nothing
    Close();
}

void TEmpDetailForm::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}
