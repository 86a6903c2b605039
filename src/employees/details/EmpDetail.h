#pragma once

#include "employees/details/EmpScreen.h"
#include "screens/bases/PutFields.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

constexpr int HoursOfYear = 2080; // between pay by the hour and by the year

// The employee screens that show one row of one table: application, availability, a school ... A descendant names its
// table and says what is on it; loading, saving, deleting and the directed add are here.
//
//     TfrmEmpApp::TfrmEmpApp() : TEmpDetailForm("EM13", "EmployeeApplication", "frmEmployeeApplication") {}
//     void TfrmEmpApp::DesignFields(Page &page) { page.Add(...); }
//
// Where an employee has many rows, the descendant names the column that tells them apart as well. New ones take their
// key from the sequence of the table's name.
class TEmpDetailForm : public TEmpScreen
{
public:
    void Open(const QString &employeeId, const QString &recordId = {});
    const QString &RecordID() const { return FRecordID; } // of one of many rows; empty for a new one
    QString FirstRecord(const QString &employeeId) const; // what the directed add shows

    void Design() override;
    void SetButtons(bool updateMode) override;
    void bSaveClick() override;
    void bDeleteClick() override;
    void bRefreshClick() override;

protected:
    TEmpDetailForm(const QString &screenId, const QString &table, const QString &dossier,
                   const QString &recordKey = {});
    virtual void DesignFields(Page &page) = 0;
    virtual void PrepareNewRecord() {}         // defaults besides those of the code tables
    virtual void RecordLoaded() {}             // what follows from the loaded values
    virtual bool MayBeSaved() { return true; } // checks of its own; tells why not
    virtual QString NewRecordID();
    virtual QString LockID() const; // by which others see that the row is being edited
    // The agency's captions for its own fields.
    void LabelUserDefined(const std::vector<std::pair<QString, TJexPanel *>> &fields);
    void LoadRecord();
    bool Exists() const; // the row of this key
    QString FRecordID;

private:
    TTableRecord Key() const;
    QString Where() const;
    const QString FTable, FRecordKey;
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

// One of many rows: its key in the request's Key (none for a new one), the employee in Context.
template <class T> void OpenEmployeeRecord(const TOpenRequest &request)
{
    OpenInQueue<T>(
        [&](auto &open) {
            return !open.WizardMode() && open.EmployeeID() == request.Context && open.RecordID() == request.Key;
        },
        [&](auto &screen) { screen.Open(request.Context, request.Key); });
}

template <class T> TBaseFormDirectedAdd *MakeEmployeeRecord(const QString &employeeId)
{
    T *screen = MakeForm<T>();
    screen->Open(employeeId, screen->FirstRecord(employeeId));
    return screen;
}
