/*
 * Declares the employee master form, with its controls as members and its work divided among
 * design, loading, addresses, saving and commands. The controls are created by their member
 * initialisers, so they exist before the constructor body and before Design places them. Members
 * further down, such as the resume and biography pages and the three TPostalFields, are built from
 * controls declared above them. This makes the declaration order part of the code: C++ initialises
 * members in that order, and moving one up can hand it a pointer that is not set yet.
 */
#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexCombo.h"
#include "controls/JexGroupBox.h"
#include "controls/JexLabel.h"
#include "controls/JexLinkEdit.h"
#include "controls/JexxDate.h"
#include "controls/JexxEdit.h"
#include "controls/JexxMemo.h"
#include "controls/JexxPhone.h"
#include "employees/BaseFormDirectedAdd.h"
#include "employees/Biography.h"
#include "employees/ResumePage.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/StringGrid.h"
#include "screens/lookups/PostalCode.h"

#include <QPlainTextEdit>

// A forward declaration is enough here, because this header mentions Page only by reference.
class Page;

// The employee master: one employee or applicant with all that recruiters keep of a person. Every action in the program
// that opens an employee leads here, and the directed add begins here.
//
// EmpMaster.cpp           design, loading, the labels above the pages
// EmpMasterSave.cpp       the save
// EmpMasterCommands.cpp   the menu and its commands
// EmpMasterAddresses.cpp  addresses, service areas, specialties
class TfrmEmpMaster : public TBaseFormDirectedAdd
{
public:
    // Sets names and the screen ID; the pages are laid out in Design and the data comes with Open.
    TfrmEmpMaster();

    // Call it before Show. An empty employeeId starts a new record, initialTab is kept until the
    // form shows, and a contactId that is not empty fills the fields from that contact after the
    // load.
    void Open(const QString &employeeId, const QString &initialTab, const QString &contactId);
    // Changes the page at once, so it is meant for a screen that is already showing; before that,
    // pass the tab to Open.
    void GoToInitialTab(const QString &caption);
    void AdjustEmployeeInfoAndApprovedLabel(); // also after an assignment has changed

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    // Overridden to keep the form key in step with the employee ID.
    void SetEmployeeID(const QString &key) override;
    // LoadRecord passes true for an existing record and false for a new one.
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override;

    void bSaveClick() override;
    void bDeleteClick() override;
    void bPrintClick() override;
    void bRefreshClick() override;
    void bExitClick() override;

    // Above the pages
    QLabel *LabelEmployeeInfo = Own<QLabel>("LabelEmployeeInfo");
    QLabel *lblUpdatedResume = Own<QLabel>("lblUpdatedResume");
    QLabel *EmployeeLabel2 = Own<QLabel>("EmployeeLabel2");

    // Must stay above the tabs, whose initialisers take this pointer.
    TPageControl *pcEmployeeMaster = Own<TPageControl>("pcEmployeeMaster");
    TTabSheet *GeneralInfoTabSheet = Own<TTabSheet>("GeneralInfoTabSheet", pcEmployeeMaster, "Main");
    TTabSheet *WebOptionsTabSheet = Own<TTabSheet>("WebOptionsTabSheet", pcEmployeeMaster, "Internet / Other");
    TTabSheet *tsEmergencyContact = Own<TTabSheet>("tsEmergencyContact", pcEmployeeMaster, "Emergency Contact");
    TTabSheet *ResumeTabSheet = Own<TTabSheet>("ResumeTabSheet", pcEmployeeMaster, "Resume");
    TTabSheet *BiographyTab = Own<TTabSheet>("BiographyTab", pcEmployeeMaster, "Biography");

    // Main
    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation");
    TJexxEdit *pdeFName = Own<TJexxEdit>("pdeFName");
    TJexxEdit *pdeMName = Own<TJexxEdit>("pdeMName");
    TJexxEdit *pdeLName = Own<TJexxEdit>("pdeLName");
    TJexxEdit *pdeNickName = Own<TJexxEdit>("pdeNickName");
    TJexCombo *pdcbClassification = Own<TJexCombo>("pdcbClassification");
    TJexxEdit *pdeServiceArea = Own<TJexxEdit>("pdeServiceArea");
    TJexxEdit *pdeSpecialty = Own<TJexxEdit>("pdeSpecialty");

    // Shares its place with gbResidence; one of the two is shown at a time, and Design starts with
    // this one.
    TJexGroupBox *gbMailing = Own<TJexGroupBox>("gbMailing");
    TJexxEdit *pdeMAddress1 = Own<TJexxEdit>("pdeMAddress1"), *pdeMAddress2 = Own<TJexxEdit>("pdeMAddress2");
    TJexxEdit *pdeMPostal = Own<TJexxEdit>("pdeMPostal"), *pdeMPostalPlus = Own<TJexxEdit>("pdeMPostalPlus");
    QLabel *lblMCityState = Own<QLabel>("lblMCityState"), *lblMCounty = Own<QLabel>("lblMCounty");
    QLabel *lblMCountry = Own<QLabel>("lblMCountry");
    // Not stored in a column. FSameResidence remembers its last state, so code that sets the box
    // silently must set that flag too.
    TJexCheckbox *ckResidence = Own<TJexCheckbox>("ckResidence");
    TJexButton *btnShowResidenceAddress = Own<TJexButton>("btnShowResidenceAddress");
    TJexGroupBox *gbResidence = Own<TJexGroupBox>("gbResidence");
    TJexxEdit *pdeRAddress1 = Own<TJexxEdit>("pdeRAddress1"), *pdeRAddress2 = Own<TJexxEdit>("pdeRAddress2");
    TJexxEdit *pdeRPostal = Own<TJexxEdit>("pdeRPostal"), *pdeRPostalPlus = Own<TJexxEdit>("pdeRPostalPlus");
    QLabel *lblRCityState = Own<QLabel>("lblRCityState"), *lblRCounty = Own<QLabel>("lblRCounty");
    QLabel *lblRCountry = Own<QLabel>("lblRCountry");
    TJexButton *btnShowMailingAddress = Own<TJexButton>("btnShowMailingAddress");

    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxPhone *pdmePhone2 = Own<TJexxPhone>("pdmePhone2");
    // A free label typed for this one employee. It is hidden once the agency has given the
    // telephone a name of its own in the label file.
    TJexxEdit *pdePhone2Label = Own<TJexxEdit>("pdePhone2Label");
    TJexxPhone *pdmePhone3 = Own<TJexxPhone>("pdmePhone3");
    TJexxEdit *pdePhone3Label = Own<TJexxEdit>("pdePhone3Label");
    TJexxFax *pdeFacsimile = Own<TJexxFax>("pdeFacsimile");
    TJexxPhone *pdeMobilePhone = Own<TJexxPhone>("pdeMobilePhone");
    TJexCombo *pdcbSMSCarrier = Own<TJexCombo>("pdcbSMSCarrier");

    TJexCombo *pdcbStatus = Own<TJexCombo>("pdcbStatus");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexCombo *pdcbUserOwner = Own<TJexCombo>("pdcbUserOwner");
    // A view of pdmeApprovalPending, not a stored value: ticked means that no valid pending date
    // is set.
    TJexCheckbox *pdcbIsApproved = Own<TJexCheckbox>("pdcbIsApproved");
    QLabel *LabelApproved = Own<QLabel>("LabelApproved");
    // Shows the hot-list date and comment, in red while the date is recent. The form filters its
    // events to catch a double click.
    QLabel *lasthot = Own<QLabel>("lasthot");

    TJexCheckbox *pdcbTemporary = Own<TJexCheckbox>("pdcbTemporary");
    TJexCheckbox *pdcbTempToHire = Own<TJexCheckbox>("pdcbTempToHire");
    TJexCheckbox *pdcbContract = Own<TJexCheckbox>("pdcbContract");
    TJexCheckbox *pdcbCareer = Own<TJexCheckbox>("pdcbCareer");
    TJexCheckbox *pdcbOther = Own<TJexCheckbox>("pdcbOther");
    TJexxEdit *pdePlacementComment = Own<TJexxEdit>("pdePlacementComment");

    TJexCombo *pdcbSource = Own<TJexCombo>("pdcbSource");
    TJexxEdit *pdeSourceComment = Own<TJexxEdit>("pdeSourceComment");
    TJexxDate *pdmeSourceDate = Own<TJexxDate>("pdmeSourceDate");

    TJexxEdit *pdeInternetPassword = Own<TJexxEdit>("pdeInternetPassword");
    QLabel *lblWebID = Own<QLabel>("lblWebID");
    // The last four digits of a number kept in the payroll table; display only.
    TJexxEdit *pdeSSN4 = Own<TJexxEdit>("pdeSSN4");
    // Comes from the employee's application and can be edited only if such a row exists.
    TJexxEdit *pdeRecruitingSourceDetail = Own<TJexxEdit>("pdeRecruitingSourceDetail");

    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    TJexxEdit *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    // The label beside this field appears or disappears with the agency's own naming, as with the
    // second and third telephone.
    TJexxEdit *pdeUser4 = Own<TJexxEdit>("pdeUser4"), *pdeUser4Label = Own<TJexxEdit>("pdeUser4Label");
    TJexxEdit *pdeUser5 = Own<TJexxEdit>("pdeUser5"), *pdeUser5Label = Own<TJexxEdit>("pdeUser5Label");

    // Internet / Other
    TJexLinkEdit *email = Own<TJexLinkEdit>("email"), *email2 = Own<TJexLinkEdit>("email2");
    TJexLinkEdit *www = Own<TJexLinkEdit>("www"), *www2 = Own<TJexLinkEdit>("www2");
    TJexxEdit *pdedEmployeeNumber = Own<TJexxEdit>("pdedEmployeeNumber");
    TJexxMemo *pdmemoalertmessage = Own<TJexxMemo>("pdmemoalertmessage");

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

    // Resume and biography
    TRichEdit *ResumeRTF = Own<TRichEdit>("ResumeRTF");
    // Built from references to the form and to ResumeRTF, so the editor has to be declared above
    // it. The form is still under construction at that moment.
    TResumePage Resume{*this, *ResumeRTF};
    // Takes BiographyTab as its parent page, which therefore must be declared earlier. It is
    // loaded separately from the record's fields, like Resume.
    TBiographyPage Biography{*this, BiographyTab};

    // Kept with the record, not shown
    TJexxEdit *pdeRGeoLocationKey = Own<TJexxEdit>("pdeRGeoLocationKey");
    // Starts at "0" for a new record, or at the configured default place. The other two place keys
    // are treated alike.
    TJexxEdit *pdeMGeoLocationKey = Own<TJexxEdit>("pdeMGeoLocationKey");
    TJexxEdit *pdeECGeoLocationKey = Own<TJexxEdit>("pdeECGeoLocationKey");
    // An end date that is read with the record for the label above the pages and not saved.
    TJexxDate *pdeCalcEndDate = Own<TJexxDate>("pdeCalcEndDate");
    TJexxEdit *pdeWebRegistrationCode = Own<TJexxEdit>("pdeWebRegistrationCode");
    // An invalid date means that the employee is not in the hot list; hotcomment is shown only
    // together with a valid one.
    TJexxDate *hotdate = Own<TJexxDate>("hotdate");
    TJexxEdit *hotcomment = Own<TJexxEdit>("hotcomment");
    // Holds since when approval is pending. An empty date means approved, so this field, and not
    // the box, is what the record keeps.
    TJexxDate *pdmeApprovalPending = Own<TJexxDate>("pdmeApprovalPending");
    TJexxEdit *pdeApprovalPendingType = Own<TJexxEdit>("pdeApprovalPendingType");
    // The contact this employee was filled from, set by LoadFromContact.
    TJexxEdit *pdePERSON_ID = Own<TJexxEdit>("pdePERSON_ID");
    // Kept hidden; it serves as a store for the specialties and not as a display.
    TStringGrid *FSpecialtyGrid = Own<TStringGrid>("FSpecialtyGrid"); // code in column 2, years in column 3

protected:
    // Needed for the double click on lasthot, which a plain label does not report by itself.
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void DesignMainPage(Page &page);
    void DesignAddresses(Page &addresses);
    void DesignInternetPage(Page &page);
    void DesignEmergencyContactPage(Page &page);

    // Loading
    void LoadRecord();
    // Fills defaults for branch, owner, place, service area and specialty. Runs inside LoadRecord,
    // after the empty read, so that the read cannot wipe them out.
    void PrepareNewRecord();
    // Overwrites names, cell, approval, status and the other email; does nothing if the contact
    // cannot be read.
    void LoadFromContact(const QString &contactId);
    void LoadPortalData();
    void SetUserDefinableLabels();
    // Relies on hotdate and hotcomment being loaded, and can be called again to redraw the label.
    void ShowHotList();
    void ShowResumeCounts();

    // Addresses, service areas, specialties
    void ConnectAddresses();
    void FillAddressInfo();
    std::vector<std::pair<TJexxEdit *, TJexxEdit *>> ResidenceFields() const;
    void SameAddress();
    void ResidenceClicked();
    void ShowAddress(bool residence);
    void LeavePostal(TPostalFields &address);
    void LookupPostal(TPostalFields &address);
    void LockPostalCode();
    void LookupSpecialty();
    void InitializeSpecialties();
    bool SaveServiceAreas();
    bool SaveSpecialties();

    // The save
    bool NotOKToSave(bool fromSave);
    void TakeNewKeys();
    void ApprovedClicked();
    bool SaveRecord(bool isNew);
    void ResetTaxLocation();

    // Commands
    void MakeOptions();
    void CheckDeleteEmployeeSecurity();
    void ShowHideContactMenuItems();
    void CreateAsContactClick();
    void ShowAsContactClick();
    void AddToHotList();
    void ClearHotList(); // a double click on its label

    // The tab asked for in Open. FormShow uses it once and empties it.
    QString FInitialTab;
    // Groups the controls of one address so that the same postal code methods can serve all three.
    // The order is key, postal code, city, country, county. The controls must be declared above,
    // as their pointers are copied in here.
    TPostalFields FMailing{pdeMGeoLocationKey, pdeMPostal, lblMCityState, lblMCountry, lblMCounty};
    TPostalFields FResidence{pdeRGeoLocationKey, pdeRPostal, lblRCityState, lblRCountry, lblRCounty};
    TPostalFields FEmergency{pdeECGeoLocationKey, pdeECPostalCode, lblECCityState, lblECCountry, lblECCounty};
    bool FPostalCodeEditable = true; // false: timecards on their way to payroll depend on it
    bool FSameResidence = true;      // the state that the box had last
    bool FWithoutResidence = false;  // the record has none; the screen shows the mailing address
    QString FOriginalSpecialty;
    // LoadRecord clears FApprovalChanged once the fields are filled, and holds FLoadingRecord true
    // from its first line to its last, so handlers can tell loading from typing.
    bool FSpecialtyChanged = false, FApprovalChanged = false, FLoadingRecord = false;
};
