#pragma once

#include "controls/JexxEdit.h"
#include "employees/BaseFormDirectedAdd.h"
#include "screens/WindowQueue.h"

class Page;

// The employee screens that hold one row of one table for each employee: application, availability, test scores ...
// A descendant names its table and says what is on it; loading, saving, deleting and the directed add are here.
//
//     TfrmEmpApp::TfrmEmpApp() : TEmpDetailForm("EM13", "EmployeeApplication", "frmEmployeeApplication") {}
//     void TfrmEmpApp::DesignFields(Page &page) { page.Add(...); }
class TEmpDetailForm : public TBaseFormDirectedAdd
{
public:
    void Open(const QString &employeeId);

    void Design() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;
    void bSaveClick() override;
    void bDeleteClick() override;
    void bRefreshClick() override;

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"); // its jump button opens the employee
    QLabel *lblEmployeeName = Own<QLabel>("lblEmployeeName");

protected:
    TEmpDetailForm(const QString &screenId, const QString &table, const QString &dossier);
    virtual void DesignFields(Page &page) = 0;
    virtual void PrepareNewRecord() {}         // defaults besides those of the code tables
    virtual void RecordLoaded() {}             // what follows from the loaded values
    virtual bool MayBeSaved() { return true; } // checks of its own; tells why not
    // The agency's captions for its own fields.
    void LabelUserDefined(const std::vector<std::pair<const char *, TJexPanel *>> &fields);

private:
    void LoadRecord();
    const QString FTable;
};

// Opens the screen of an employee, or comes back to the open one.
template <class T> void OpenEmployeeDetail(const QString &employeeId)
{
    OpenInQueue<T>([&](auto &open) { return !open.WizardMode() && open.EmployeeID() == employeeId; },
                   [&](auto &screen) { screen.Open(employeeId); });
}

// The same as a step of the directed add.
template <class T> TBaseFormDirectedAdd *MakeEmployeeDetail(const QString &employeeId)
{
    T *screen = MakeForm<T>();
    screen->Open(employeeId);
    return screen;
}
