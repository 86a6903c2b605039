#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxPhone.h"
#include "controls/layout/JexGroupBox.h"
#include "employees/master/ResumePage.h"
#include "platform/forms/RichEdit.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/RecordForm.h"
#include "screens/lookups/PostalCode.h"

class Page;

// What the employee master and the quick entry share: the fields that say who somebody is, where the person lives and
// what for, the rules between them, and the lists that are saved beside the record.
class TEmployeeRecordForm : public TRecordForm
{
public:
    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation");
    TJexxEdit *pdeFName = Own<TJexxEdit>("pdeFName");
    TJexxEdit *pdeMName = Own<TJexxEdit>("pdeMName");
    TJexxEdit *pdeLName = Own<TJexxEdit>("pdeLName");
    TJexxEdit *pdeNickName = Own<TJexxEdit>("pdeNickName");
    TJexCombo *pdcbClassification = Own<TJexCombo>("pdcbClassification");
    TJexxEdit *pdeServiceArea = Own<TJexxEdit>("pdeServiceArea");
    TJexxEdit *pdeSpecialty = Own<TJexxEdit>("pdeSpecialty");

    TJexGroupBox *gbMailing = Own<TJexGroupBox>("gbMailing");
    TJexxEdit *pdeMAddress1 = Own<TJexxEdit>("pdeMAddress1"), *pdeMAddress2 = Own<TJexxEdit>("pdeMAddress2");
    TJexxEdit *pdeRPostal = Own<TJexxEdit>("pdeRPostal"), *pdeRPostalPlus = Own<TJexxEdit>("pdeRPostalPlus");
    // Made after that of the residence: where both are missing, it is asked for.
    TJexxEdit *pdeMPostal = Own<TJexxEdit>("pdeMPostal"), *pdeMPostalPlus = Own<TJexxEdit>("pdeMPostalPlus");
    QLabel *lblMCityState = Own<QLabel>("lblMCityState"), *lblMCounty = Own<QLabel>("lblMCounty");
    QLabel *lblMCountry = Own<QLabel>("lblMCountry");
    TJexCheckbox *ckResidence = Own<TJexCheckbox>("ckResidence");
    TJexButton *btnShowResidenceAddress = Own<TJexButton>("btnShowResidenceAddress");
    TJexGroupBox *gbResidence = Own<TJexGroupBox>("gbResidence");
    TJexxEdit *pdeRAddress1 = Own<TJexxEdit>("pdeRAddress1"), *pdeRAddress2 = Own<TJexxEdit>("pdeRAddress2");
    QLabel *lblRCityState = Own<QLabel>("lblRCityState"), *lblRCounty = Own<QLabel>("lblRCounty");
    QLabel *lblRCountry = Own<QLabel>("lblRCountry");
    TJexButton *btnShowMailingAddress = Own<TJexButton>("btnShowMailingAddress");

    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxPhone *pdmePhone2 = Own<TJexxPhone>("pdmePhone2");
    TJexxEdit *pdePhone2Label = Own<TJexxEdit>("pdePhone2Label");
    TJexxPhone *pdmePhone3 = Own<TJexxPhone>("pdmePhone3");
    TJexxEdit *pdePhone3Label = Own<TJexxEdit>("pdePhone3Label");
    TJexxFax *pdeFacsimile = Own<TJexxFax>("pdeFacsimile");
    TJexxPhone *pdeMobilePhone = Own<TJexxPhone>("pdeMobilePhone");
    TJexCombo *pdcbSMSCarrier = Own<TJexCombo>("pdcbSMSCarrier");

    TJexCombo *pdcbStatus = Own<TJexCombo>("pdcbStatus");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexCombo *pdcbUserOwner = Own<TJexCombo>("pdcbUserOwner");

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
    TJexxEdit *pdeSSN4 = Own<TJexxEdit>("pdeSSN4");
    TJexLinkEdit *email = Own<TJexLinkEdit>("email");
    TJexLinkEdit *www = Own<TJexLinkEdit>("www"), *www2 = Own<TJexLinkEdit>("www2");

    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2");
    TJexxEdit *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxEdit *pdeUser4 = Own<TJexxEdit>("pdeUser4"), *pdeUser4Label = Own<TJexxEdit>("pdeUser4Label");
    TJexxEdit *pdeUser5 = Own<TJexxEdit>("pdeUser5"), *pdeUser5Label = Own<TJexxEdit>("pdeUser5Label");

    TRichEdit *ResumeRTF = Own<TRichEdit>("ResumeRTF");
    TResumePage Resume{*this, *ResumeRTF};

    // Kept with the record
    TJexxEdit *pdeRGeoLocationKey = Own<TJexxEdit>("pdeRGeoLocationKey");
    TJexxEdit *pdeMGeoLocationKey = Own<TJexxEdit>("pdeMGeoLocationKey");
    TJexxEdit *pdeWebRegistrationCode = Own<TJexxEdit>("pdeWebRegistrationCode");
    TJexxEdit *pdePERSON_ID = Own<TJexxEdit>("pdePERSON_ID"); // the contact who the employee also is
    TJexxEdit *pdedEmployeeNumber = Own<TJexxEdit>("pdedEmployeeNumber");
    TStringGrid *FSpecialtyGrid = Own<TStringGrid>("FSpecialtyGrid"); // code in column 2, years in column 3

protected:
    explicit TEmployeeRecordForm(const char *screenId);
    TTableRecord Key() const override { return {{"EMPLOYEE_ID", FID}}; }
    QString FullName() const { return (pdeFName->GetEditText() + ' ' + pdeLName->GetEditText()).trimmed(); }

    // The design, by groups
    void DesignPerson(Page &page); // names, classification, addresses, telephones
    void DesignPlacement(Page &group);
    void DesignSource(Page &group);
    void DesignCustomFields(Page &group);

    bool MayBeNew() const; // false: somebody like that is on file, and the user wants no second record

    void AllowChanges(bool allowed) override { Resume.AllowChanges(allowed); }

    // Loading
    void SetUserDefinableLabels();
    void SetDefaults(); // of a new employee
    // Answers the contact's e-mail address and since when the approval of the contact is pending.
    std::pair<QString, QString> LoadFromContact(const QString &contactId);
    void ShowPortalAccess(); // who may change the PIN, and the end of the social security number

    // Addresses
    void FillAddressInfo();
    void ShowAddress(bool residence); // of the two the one seen
    std::vector<std::pair<TJexxEdit *, TJexxEdit *>> ResidenceFields() const;
    void SameAddress();
    void LeavePostal(TPostalFields &address);
    void LookupPostal(TPostalFields &address);
    void LockResidence();          // while timecards on their way to payroll depend on it
    void TellThatResidenceStays(); // if the mailing address has moved away from it
    void ResetTaxLocation();       // when the residence that is saved is another one

    // Service areas and specialties: codes joined by "/", each a row of its own in the database.
    void InitializeSpecialties();
    bool CodesAreKnown(); // or tells which one there isn't
    void SaveServiceAreas();
    void SaveSpecialties();
    virtual QString SpecialtyRefusal(const QString &code) const;

    TPostalFields FMailing{pdeMGeoLocationKey, pdeMPostal, lblMCityState, lblMCountry, lblMCounty};
    TPostalFields FResidence{pdeRGeoLocationKey, pdeRPostal, lblRCityState, lblRCountry, lblRCounty};
    bool FPostalCodeEditable = true; // false: timecards on their way to payroll depend on it
    bool FWithoutResidence = false;  // the record has none; the screen shows the mailing address
    bool FSpecialtyChanged = false, FLoadingRecord = false;

private:
    void DesignAddresses(Page &addresses);
    void ResidenceClicked();
    bool FSameResidence = true; // the state that the box had last
    QString FOriginalSpecialty;
};
