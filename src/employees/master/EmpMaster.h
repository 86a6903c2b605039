#pragma once

#include "controls/fields/JexxMemo.h"
#include "employees/master/BackgroundPage.h"
#include "employees/master/Biography.h"
#include "employees/master/CalendarPage.h"
#include "employees/master/EmployeeRecord.h"
#include "employees/master/OnboardingPage.h"
#include "foundation/Globals.h"
#include "platform/forms/PageControl.h"
#include "screens/dialogs/Approval.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/PortalAccount.h"

class Page;

// The employee master: one employee or applicant with all that recruiters keep of a person. Every action in the program
// that opens an employee leads here, and the directed add begins here.
//
// EmployeeRecord.cpp     names, addresses and what else it shares with the quick entry
// EmpMaster.cpp          design, loading, the labels above the pages
// EmpMasterSave.cpp      the save
// EmpMasterCommands.cpp  the menu and its commands
class TfrmEmpMaster : public TEmployeeRecordForm
{
public:
    TfrmEmpMaster();

    void Prepare(const QString &initialTab, const QString &contactId); // before Open
    void GoToInitialTab(const QString &caption);
    void AdjustEmployeeInfoAndApprovedLabel(); // also after an assignment has changed

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override;

    void bDeleteClick() override;
    void bRefreshClick() override;

    // Above the pages
    QLabel *LabelEmployeeInfo = Own<QLabel>("LabelEmployeeInfo");
    QLabel *lblUpdatedResume = Own<QLabel>("lblUpdatedResume");
    QLabel *EmployeeLabel2 = Own<QLabel>("EmployeeLabel2");

    TPageControl *pcEmployeeMaster = Own<TPageControl>("pcEmployeeMaster");
    // Tabs stand in the order in which they are made.
    TTabSheet *const FBiographyInFront = BIOFirst ? MakeBiographyTab() : nullptr;
    TTabSheet *GeneralInfoTabSheet = Own<TTabSheet>("GeneralInfoTabSheet", pcEmployeeMaster, "Main");
    TTabSheet *WebOptionsTabSheet = Own<TTabSheet>("WebOptionsTabSheet", pcEmployeeMaster, "Internet / Other");
    TTabSheet *tsEmergencyContact = Own<TTabSheet>("tsEmergencyContact", pcEmployeeMaster, "Emergency Contact");
    TTabSheet *ResumeTabSheet = Own<TTabSheet>("ResumeTabSheet", pcEmployeeMaster, "Resume");
    TTabSheet *tsCalendar = Own<TTabSheet>("tsCalendar", pcEmployeeMaster, "Calendar");
    TTabSheet *BiographyTab = BIOFirst ? FBiographyInFront : MakeBiographyTab();
    TTabSheet *tsBackgroundCheck = Own<TTabSheet>("tsBackgroundCheck", pcEmployeeMaster, "Background");
    TTabSheet *tsOnboarding = Own<TTabSheet>("tsOnboarding", pcEmployeeMaster, "Onboarding");

    // Main
    TJexCheckbox *pdcbIsApproved = Own<TJexCheckbox>("pdcbIsApproved");
    QLabel *lbstatus = Own<QLabel>("lbstatus"), *LabelApproved = Own<QLabel>("LabelApproved");
    QLabel *lasthot = Own<QLabel>("lasthot");
    QLabel *lblWebID = Own<QLabel>("lblWebID");
    TJexxEdit *pdeRecruitingSourceDetail = Own<TJexxEdit>("pdeRecruitingSourceDetail");

    // Internet / Other
    TPortalAccount Portal{*this, TPortalAccount::Employee, *email, *pdcbUserOwner};
    TJexLinkEdit *email2 = Own<TJexLinkEdit>("email2");
    TJexButton *pbZozuDudid = Own<TJexButton>("pbZozuDudid");
    TJexxMemo *pdmemoalertmessage = Own<TJexxMemo>("pdmemoalertmessage");

    // Resume
    TJexButton *btnGenerateResume = Own<TJexButton>("btnGenerateResume");

    // Emergency Contact
    TJexxEdit *pdeECFName = Own<TJexxEdit>("pdeECFName"), *pdeECLName = Own<TJexxEdit>("pdeECLName");
    TJexxEdit *pdeECAddress1 = Own<TJexxEdit>("pdeECAddress1"), *pdeECAddress2 = Own<TJexxEdit>("pdeECAddress2");
    TJexxEdit *pdeECPostalCode = Own<TJexxEdit>("pdeECPostalCode");
    TJexxEdit *pdeECPostalCodePlus = Own<TJexxEdit>("pdeECPostalCodePlus");
    QLabel *lblECCityState = Own<QLabel>("lblECCityState"), *lblECCounty = Own<QLabel>("lblECCounty");
    QLabel *lblECCountry = Own<QLabel>("lblECCountry");
    TJexxPhone *pdmeECPhoneWork = Own<TJexxPhone>("pdmeECPhoneWork");
    TJexxPhone *pdmeECPhoneEvening = Own<TJexxPhone>("pdmeECPhoneEvening");
    TJexxPhone *pdmeECPhoneDaytime = Own<TJexxPhone>("pdmeECPhoneDaytime");
    TJexLinkEdit *pdeECEmail = Own<TJexLinkEdit>("pdeECEmail");
    TJexxMemo *pdeECRelationship = Own<TJexxMemo>("pdeECRelationship");

    TCalendarPage Calendar{*this, tsCalendar};
    TBiographyPage Biography{*this, BiographyTab};
    TBackgroundPage Background{*this, tsBackgroundCheck};
    TOnboardingPage Onboarding{*this, tsOnboarding};

    // Kept with the record, not shown
    TJexxEdit *pdeECGeoLocationKey = Own<TJexxEdit>("pdeECGeoLocationKey");
    TJexxDate *pdeCalcEndDate = Own<TJexxDate>("pdeCalcEndDate");
    TJexxDate *hotdate = Own<TJexxDate>("hotdate");
    TJexxEdit *hotcomment = Own<TJexxEdit>("hotcomment");
    TJexxDate *pdmeApprovalPending = Own<TJexxDate>("pdmeApprovalPending");
    TJexxEdit *pdeApprovalPendingType = Own<TJexxEdit>("pdeApprovalPendingType");
    TJexxEdit *pdZozuDudidId = Own<TJexxEdit>("pdZozuDudidId"); // its number in the timesheet service

protected:
    void AllowChanges(bool allowed) override;
    bool ReadFields() override;
    void PrepareNewRecord() override;
    void ShowRelated() override;
    void EditTaken() override;
    bool MayBeSaved() override;
    QString NewKey() override;
    bool StoreFields(bool isNew) override;
    bool SaveRelated(bool isNew) override;
    void Saved(bool isNew) override;
    void TellOthers(bool isNew) override;
    QString AddedMessage() const override;
    bool MayBeDeleted() override;
    bool DeleteRecord() override;
    QString DeletedMessage() const override { return "Delete successful"; }

private:
    TTabSheet *MakeBiographyTab() { return Own<TTabSheet>("BiographyTab", pcEmployeeMaster, "Biography"); }
    void DesignMainPage(Page &page);
    void DesignInternetPage(Page &page);
    void DesignEmergencyContactPage(Page &page);

    // Loading
    void ShowPages(); // those that the user may see
    void LoadPage();
    void LoadPortalData();
    void ShowHotList();
    void ShowResumeCounts();
    void ShowApproval();
    void ShowStatus();
    bool KnownToService() const { return pdZozuDudidId->GetEditText().toInt() > 0; }

    bool ClassificationIsRefused(); // tells why

    // Commands
    void MakeOptions();
    void RunOption(TLoader loader);
    void AllowMail();
    void ShowResumeStatus();
    void CheckDeleteEmployeeSecurity();
    void ShowHideContactMenuItems();
    void CreateAsContactClick();
    void ShowAsContactClick();
    void GenerateResume();
    void TakeBiography(const QString &rtf); // of a generated resume
    void AddToHotList();
    void ClearHotList(); // a double click on its label

    QString FInitialTab, FContactID;
    bool FStatusChanged = false;
    TPostalFields FEmergency{pdeECGeoLocationKey, pdeECPostalCode, lblECCityState, lblECCountry, lblECCounty};
    std::vector<TTabSheet *> FUnread; // pages whose lists are read when they are first looked at
    TApproval FApproval{*pdcbIsApproved, *pdmeApprovalPending, *pdeApprovalPendingType};
};
