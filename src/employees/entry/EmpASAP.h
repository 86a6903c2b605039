#pragma once

#include "controls/grids/JexGridSQL.h"
#include "employees/details/ApplicationFields.h"
#include "employees/details/AvailabilityFields.h"
#include "employees/details/SchoolAndWorkFields.h"
#include "employees/master/EmployeeRecord.h"
#include "platform/forms/PageControl.h"

class TEncryptedIniFile;

// The quick entry: a new employee on one page, with what the employee master keeps on screens of their own. It also
// reviews what applicants have sent in: saving approves the submission.
//
// EmpASAP.cpp        design and loading
// EmpASAPSave.cpp    saving and deleting
// EmpASAPDravik.cpp  the answers of an online application
class TfrmEmpASAP : public TEmployeeRecordForm
{
public:
    TfrmEmpASAP();

    // The ways in
    bool CreateEmployeeFromLookup(const QString &contactId = {}); // new; may take the data of a contact
    bool CreateWebEmployee(const QString &employeeId);            // a submission
    void DisplayInfoFromDravik(TEncryptedIniFile &answers);       // then: the answers of an online application

    bool SaveForMerge(); // before another record takes this one over

    void Design() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;
    void bDeleteClick() override;
    bool ChangesMade() override
    {
        return FIsOnlineApplication || Resume.Changed() || viewGridSQL->Edited() || TEmployeeRecordForm::ChangesMade();
    }

    TPageControl *pcEmployee = Own<TPageControl>("pcEmployee");
    TTabSheet *tsDetails = Own<TTabSheet>("tsDetails", pcEmployee, "Details");
    TTabSheet *tsResume = Own<TTabSheet>("tsResume", pcEmployee, "Resume");
    TJexxSSN *pdeSSN = Own<TJexxSSN>("pdeSSN"); // of an online application
    TJexCombo *pdcmbWrenlowSiteID = Own<TJexCombo>("pdcmbWrenlowSiteID");
    TJexCheckbox *pdckIsManageCalendar = Own<TJexCheckbox>("pdckIsManageCalendar");
    TJexCheckbox *pdckIsManageSchedule = Own<TJexCheckbox>("pdckIsManageSchedule");

    TApplicationFields Application{*this, "Application_"};
    TAvailabilityFields Availability{*this, "Availability_"};
    TEducationFields Education[2] = {{*this, "Education1_"}, {*this, "Education2_"}};
    TPastEmployerFields PastEmployer[3] = {
        {*this, "PastEmployer1_"}, {*this, "PastEmployer2_"}, {*this, "PastEmployer3_"}};
    TJexCheckbox *pdcbAddSkillCodes = Own<TJexCheckbox>("pdcbAddSkillCodes");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL"); // the skills

protected:
    QString SpecialtyRefusal(const QString &code) const override;
    bool WaitsForApproval() const override { return FIsSubmission; }
    bool KeyIsTyped() const override { return true; } // a new employee has a key from the start
    QString NewKey() override { return FID; }
    bool ReadFields() override;
    void PrepareNewRecord() override;
    void ShowRelated() override;
    void EditTaken() override;
    bool MayBeSaved() override;
    bool StoreFields(bool isNew) override;
    bool SaveRelated(bool isNew) override;
    void Saved(bool isNew) override;

private:
    // A part of the page that is a record of its own, written while its box is ticked.
    struct TBlock {
        int Tag; // of its fields
        const char *Table, *Key;
        TJexCheckbox *Add = nullptr;
        TJexGroupBox *Panel = nullptr;
        std::vector<TJexPanel *> Required; // while the block is switched on
        QString ID;                        // of the stored record
        bool IsNew = true;                 // there is none
    };
    enum { ApplicationBlock, AvailabilityBlock, Education1, Education2, PastEmployer1, PastEmployer2, PastEmployer3 };
    TBlock Blocks[7] = {
        {1, "EmployeeApplication", "EMPLOYEE_ID"},       {2, "EmployeeAvailability", "EMPLOYEE_ID"},
        {3, "EmployeeEducation", "Education_ID"},        {7, "EmployeeEducation", "Education_ID"},
        {4, "EmployeePastEmployer", "Past_Employer_ID"}, {5, "EmployeePastEmployer", "Past_Employer_ID"},
        {6, "EmployeePastEmployer", "Past_Employer_ID"}};

    void DesignEmployee(Page &page);
    void DesignBlock(Page &page, TBlock &block, const QString &name, const std::function<void(Page &)> &design);
    void DesignSkills(Page &page);
    void MakeMenu();
    void ToggleBlock(TBlock &block);
    void ToggleSkills();

    void LoadBlocks();
    QString KindOfSubmission() const;
    void ShowKindOfSubmission();
    std::vector<TPlaceFields *> Places();
    void CheckForDuplicates();
    void EditSkills(const std::function<void()> &edit);
    void DravikInitializeSkillTable(TEncryptedIniFile &answers);

    void setpereqd();
    bool IsDuplicateSSN();
    bool PostalCodeIsKnown(TPostalFields &address, const char *name);
    bool SaveBlock(TBlock &block);

    QStringList FSkillsBefore; // as they were read
    bool FIsSubmission = false, FIsOnlineApplication = false, FForMerge = false;
    QString FContactID;
    TMenuItem *FCheckForDuplicates = nullptr;
};
