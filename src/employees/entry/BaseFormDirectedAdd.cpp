#include "employees/entry/BaseFormDirectedAdd.h"

#include "controls/layout/ScreenFields.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "platform/forms/Handler.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/ScreenSequence.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"

#include <QScopedValueRollback>
#include <map>

namespace
{
std::map<QString, DirectedAddStep::Maker> &Makers()
{
    static std::map<QString, DirectedAddStep::Maker> makers;
    return makers;
}

bool ExitDirectedAdd = false; // the user has confirmed that the wizard ends
} // namespace

DirectedAddStep::DirectedAddStep(const QString &screenId, Maker make)
{
    Makers()[screenId] = std::move(make);
}

void TBaseEmployeeForm::SetEmployeeID(const QString &key)
{
    FEmployeeID = key;
    if (key.isEmpty())
        return;
    const QStringList names =
        db1->GetArrayString(Sql("SELECT First_Name, Last_Name FROM EmployeeMaster WHERE Employee_ID = ?", key));
    FFName = names.value(0).trimmed();
    FLName = names.value(1).trimmed();
}

void TBaseEmployeeForm::WelcomeToPortal()
{
    CreateWrenlowRegistrationCode(true, FEmployeeID);
    const QString email =
        db1->ExecuteCommand(Sql("SELECT InternetSMTPEmail FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", FEmployeeID));
    OpenScreen(TLoader::SendEmployeeWelcomeLetter, {.Key = FEmployeeID, .More = {WrenlowSiteID, email.trimmed()}});
}

TBaseFormDirectedAdd::TBaseFormDirectedAdd(QWidget *parent) : TBaseEmployeeForm(parent)
{
    PlaceMenu(MenuDirectedAdd);
    FNext = MenuDirectedAdd->Add("Next", 0, [this] { cmdNextClick(); });
    FPrevious = MenuDirectedAdd->Add("Previous", 0, [this] { cmdPreviousClick(); });
    FSkip = MenuDirectedAdd->Add("Skip", 0, [this] { cmdSkipClick(); });
    MenuDirectedAdd->Add("Refresh", 0, [this] { bRefreshClick(); });
    MenuDirectedAdd->Add("Delete", 0, [this] { Close(); });
    MenuDirectedAdd->Add("Help", 0, [this] { MenuRegular->Click(MenuRegular->MenuItemByCaption("Help")); });
    SetVisible(MenuDirectedAdd, false);
}

void TBaseFormDirectedAdd::SetWizardMode(bool on)
{
    FWizardMode = on;
    SetVisible(MenuDirectedAdd, on);
    SetVisible(MenuRegular, !on);
}

// ---- Steps

// The required screens of the table that are built, in their order.
TBaseFormDirectedAdd::Steps TBaseFormDirectedAdd::FindSteps() const
{
    const auto next = [](QString id, int step) {
        do
            id = step > 0 ? ScreenInfo.NextDirectedAddScreen(id) : ScreenInfo.PreviousDirectedAddScreen(id);
        while (!id.isEmpty() && !Makers().contains(id));
        return id;
    };
    Steps steps{next(GetScreenID(), -1), next(GetScreenID(), +1), 1, 1};
    for (QString id = steps.Previous; !id.isEmpty(); id = next(id, -1))
        ++steps.Position;
    steps.Count = steps.Position;
    for (QString id = steps.Next; !id.isEmpty(); id = next(id, +1))
        ++steps.Count;
    return steps;
}

void TBaseFormDirectedAdd::ShowStep()
{
    const Steps steps = FindSteps();
    const QString previous = ScreenInfo.GetScreenCaption(steps.Previous);
    const QString next = ScreenInfo.GetScreenCaption(steps.Next);
    FPrevious->SetCaption(steps.Previous.isEmpty() ? "Close" : "Previous to<br>" + previous);
    FNext->SetCaption(steps.Next.isEmpty() ? "Save" : "Next to<br>" + next);
    FSkip->SetCaption(steps.Next.isEmpty() ? "Skip" : "Skip to<br>" + next);
    FSkip->SetEnabled(!steps.Next.isEmpty() && !steps.Previous.isEmpty());
    MenuDirectedAdd->SizeToItems();
    SetCaption(QString("%1 [%2 of %3] - %4").arg(FCaptionHeader).arg(steps.Position).arg(steps.Count).arg(FullName()));
    if (steps.Position == 1)
        ExitDirectedAdd = false;
}

void TBaseFormDirectedAdd::HideForm()
{
    Hide();
    if (windowlist)
        windowlist->RemoveForm(this);
}

// Brings the step forward that this employee has open, or makes it.
void TBaseFormDirectedAdd::GoTo(const QString &screenId)
{
    const QPoint place = pos();
    for (TForm *form : g_wq.Forms()) {
        auto *step = dynamic_cast<TBaseFormDirectedAdd *>(form);
        if (step && step->FWizardMode && step->GetScreenID() == screenId && step->FEmployeeID == FEmployeeID) {
            step->move(place);
            return step->Show();
        }
    }
    if (g_wq.NewWindow() < 0) {
        ShowMessageBox({.Text = "Please close some of the open screens in order to\ncomplete Directed Add for this "
                                "employee",
                        .Type = TMsgType::Error});
        return Show(); // or the user would have lost sight of the new employee
    }
    TBaseFormDirectedAdd *step = Makers().at(screenId)(FEmployeeID);
    step->SetWizardMode(true);
    step->SetPosition(TPosition::Designed);
    step->move(place);
    step->Show();
}

// ---- Commands

void TBaseFormDirectedAdd::cmdNextClick()
{
    if (FMoving)
        return;
    const QScopedValueRollback moving(FMoving, true);
    const QString next = FindSteps().Next;
    bSaveClick();
    if (!FSavingSuccess && ChangesMade())
        return; // the save has told why
    if (next.isEmpty())
        return Finish();
    HideForm();
    GoTo(next);
}

void TBaseFormDirectedAdd::cmdPreviousClick()
{
    const QString previous = FindSteps().Previous;
    if (previous.isEmpty())
        return Close();
    if (FMoving)
        return;
    const QScopedValueRollback moving(FMoving, true);
    HideForm();
    GoTo(previous);
}

void TBaseFormDirectedAdd::cmdSkipClick()
{
    const QString next = FindSteps().Next;
    if (FMoving || next.isEmpty())
        return;
    const QScopedValueRollback moving(FMoving, true);
    FSavingSuccess = true; // closing it later asks nothing
    HideForm();
    GoTo(next);
}

void TBaseFormDirectedAdd::Finish()
{
    ShowMessageBox({.Text = QString("Directed add for %1 has been completed").arg(FullName())});
    for (TForm *form : g_wq.Forms())
        if (auto *master = dynamic_cast<TBaseFormDirectedAdd *>(form);
            master && master->FWizardMode && master->GetScreenID() == u"EM01" && master->FEmployeeID == FEmployeeID)
            WrenlowSiteID = master->WrenlowSiteID;
    WelcomeToPortal();
    CloseAllOtherDirectedAddForms();
    RefreshEmployeeLookup(true, FEmployeeID, FFName, FLName);
    db1->ExecuteCommand(Sql("EXECUTE JexEM_CLEAR_LOCKS ?", FEmployeeID));
    SetWizardMode(false);
    Close();
}

// ---- The way out

void TBaseFormDirectedAdd::cmdXoutClick()
{
    if (BailingOut())
        return CancelDirectedAdd();
    if (!ExitDirectedAdd) {
        const bool saved =
            !FEmployeeID.isEmpty() && db1->DoesTableRowExist("EmployeeMaster", Sql("Employee_ID = ?", FEmployeeID));
        const QString question =
            saved
                ? QString("Cancel Directed Add?\n\nBy selecting 'Yes', all records for employee\n\n     %1\n\nwill be "
                          "deleted. \n")
                      .arg(FullName())
                : QString("Cancel Directed Add?");
        if (ShowMessageBox(
                {.Text = question, .Type = TMsgType::Confirmation, .Buttons = mbYes | mbNo, .Default = mbNo}) != mrYes)
            return;
        if (saved)
            CancelDirectedAdd();
    }
    ExitDirectedAdd = true;
    CloseAllOtherDirectedAddForms();
}

void TBaseFormDirectedAdd::CancelDirectedAdd()
{
    if (!FEmployeeID.isEmpty())
        DeleteALLDirectedADD(FEmployeeID);
    ExitDirectedAdd = true;
    RefreshEmployeeLookup(true);
}

// Ends the wizard on every step of this employee, hidden ones too; none of them asks to save.
void TBaseFormDirectedAdd::CloseAllOtherDirectedAddForms()
{
    for (TForm *form : g_wq.Forms()) {
        auto *step = dynamic_cast<TBaseFormDirectedAdd *>(form);
        if (!step || !step->FWizardMode || step->FEmployeeID != FEmployeeID)
            continue;
        step->UnlockRow();
        step->FbLocked = false;
        ClearChanges(step);
        Fire(step->FOnLoseChanges);
        if (step != this) {
            step->SetWizardMode(false);
            step->Close();
        }
    }
}

// ---- The screen's life

void TBaseFormDirectedAdd::FormShow()
{
    TBaseEmployeeForm::FormShow();
    if (FWizardMode) {
        ShowStep();
        // Its menu is wider than the usual one; the fields keep their room.
        if (!windowHandle())
            resize(width() + std::max(0, MenuDirectedAdd->sizeHint().width() - MenuRegular->sizeHint().width()),
                   height());
    }
    FSavingSuccess = false;
}

void TBaseFormDirectedAdd::FormClose(TCloseAction &action)
{
    if (FWizardMode && !FSavingSuccess) {
        cmdXoutClick();
        if (!ExitDirectedAdd) {
            action = TCloseAction::None;
            return;
        }
    }
    TBaseEmployeeForm::FormClose(action);
}

void TBaseFormDirectedAdd::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const TMenuItem *save = MenuRegular->SaveMenu();
    if (FWizardMode && key == Qt::Key_F9 && !shift && save && save->Enabled()) {
        key = 0;
        return cmdNextClick();
    }
    TBaseEmployeeForm::FormKeyDown(key, shift);
}

void TBaseFormDirectedAdd::LockRow()
{
    // Payroll data may not change between the calculation of a check and its printing.
    if (GetScreenID() == u"EM03" &&
        !db1->ExecuteCommand(
                Sql("SELECT MAX(CHECKNUMBER) FROM PRHIST WHERE CHECKNUMBER = '(NOT ISSUED)' AND EMPLOYEEKEY "
                    "= ? AND VOIDDATETIME IS NULL",
                    FEmployeeID))
             .trimmed()
             .isEmpty()) {
        ShowMessageBox({.Text =
                            "This employee has payroll check(s) that still need to be printed.\n\nAll pending payroll "
                            "items for this employee must be completed\nbefore his or her payroll information may be "
                            "changed.\n",
                        .Type = TMsgType::Error});
        FbLocked = false;
        return;
    }
    TBaseEmployeeForm::LockRow();
}

bool TBaseFormDirectedAdd::ChangesMade()
{
    return (!FWizardMode && TBaseEmployeeForm::ChangesMade()) || AnyChanges(this);
}
