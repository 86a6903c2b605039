#pragma once

#include "screens/bases/BaseForm.h"

#include <functional>

// The base of all screens about one employee.
class TBaseEmployeeForm : public TBaseForm
{
public:
    using TBaseForm::TBaseForm;
    const QString &EmployeeID() const { return FEmployeeID; }
    virtual void SetEmployeeID(const QString &key); // also reads the names
    QString WrenlowSiteID;                          // the web portal that the employee uses

protected:
    QString FEmployeeID, FFName, FLName;
    QString FullName() const { return (FFName + ' ' + FLName).trimmed(); }
    void WelcomeToPortal(); // a new employee gets an account there, and a letter
};

// An employee screen that can be a step of the directed add: a new employee is led through the required screens one by
// one. Outside of it the screen is an ordinary record master.
//
// In the wizard a menu of its own takes the place of the usual one. A step that is left stays open, hidden, with all
// that was typed, and comes back when the wizard returns to it.
class TBaseFormDirectedAdd : public TBaseEmployeeForm
{
public:
    explicit TBaseFormDirectedAdd(QWidget *parent = nullptr);

    bool WizardMode() const { return FWizardMode; }
    void SetWizardMode(bool on);

    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void LockRow() override;
    bool ChangesMade() override;

    TJexSmoothMenu *MenuDirectedAdd = Own<TJexSmoothMenu>("MenuDirectedAdd");

protected:
    void HideForm(); // after the save of a step; the wizard goes on

private:
    struct Steps {
        QString Previous, Next; // screen ids; empty at the ends
        int Position, Count;
    };
    Steps FindSteps() const;
    void ShowStep();
    void cmdNextClick();
    void cmdPreviousClick();
    void cmdSkipClick();
    void cmdXoutClick();
    void Finish();
    void CancelDirectedAdd();
    void GoTo(const QString &screenId);
    void CloseAllOtherDirectedAddForms();

    bool FWizardMode = false, FMoving = false;
    TMenuItem *FNext, *FPrevious, *FSkip;
};

// A screen that the wizard can walk to. Each enters itself beside its loader; steps that are not built are passed over.
struct DirectedAddStep {
    using Maker = std::function<TBaseFormDirectedAdd *(const QString &employeeId)>;
    DirectedAddStep(const QString &screenId, Maker make);
};
