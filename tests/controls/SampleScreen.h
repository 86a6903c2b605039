#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/fields/JexxPhone.h"
#include "controls/layout/JexHoverLabel.h"
#include "controls/layout/JexLabel.h"
#include "controls/layout/JexStatusBar.h"
#include "controls/layout/Page.h"
#include "platform/forms/Form.h"

// A screen with every kind of field, in its usual, focused, required, read-only and disabled state.
class TfrmSample : public TForm
{
public:
    TfrmSample() { setObjectName("frmSample"); }

    void Design() override
    {
        SetCaption("Employee Master");
        SetKeyPreview(true);
        Page page(this, "EmployeeMaster");
        Page &left = page.Column(), &right = page.Column();

        left.Add(pdeSalutation, "&Salutation", "Salutation").Length(15).Lookup([] {});
        left.Add(pdeFName, "First Name", "First_name").Length(20).Required();
        left.Add(pdeLName, "Last Name", "Last_name").Length(25).Required().Initial("Whitfield");
        left.Add(pdeNickName, "Nickname", "nickname").Length(20).ReadOnly().Initial("Read-only text").Jump([this] {
            Jumped = true;
        });
        left.Add(pdcbClassification, "Classification", "Classification")
            .Required()
            .Items({"A - Accounting", "B - Banking"});

        Page &residence = left.Group(" Residence Address ");
        residence.Add(pdeRAddress1, "Address 1", "Residenceaddress1").Length(30).Disabled().Initial("Disabled text");
        residence.Add(pdeRPostal, "Postal Code", "Residencepostalcode").Length(6).Required().Initial("97204");
        residence.Beside(pdeRPostalPlus, "", "ResidencePostalcodeplus").Length(4).Lookup([] {});
        residence.Beside(lbRCity, "Portland, Multnomah");

        Page &telephone = left.Group(" Telephone ");
        telephone.Add(pdmePhone, "Phone", "Phone").Initial("5035550100");
        telephone.Add(pdeFacsimile, "Facsimile", "Facsimile");
        telephone.Add(email, "Primary Email", "InternetSMTPEMail").Length(75).Mail().Initial("j.whitfield@example.com");
        telephone.Add(www, "WWW", "InternetHTTPWeb").Length(200);

        Page &payroll = right.Group(" Payroll ");
        payroll.Add(edSSN, "SSN", "SocialSecurityNumber").Required().Mask(SSN).Initial("123456789");
        payroll.Add(edBirthday, "Birthday", "Birthdate").Required().Initial("7/5/1984");
        payroll.Add(edHireDate, "Hire Date", "HireDate").ReadOnly().Initial("3/1/2021");
        payroll.Add(edPay, "Additional Withhold", "FedAdditionalWith").Required().Initial("1234.5");
        payroll.Add(edPercent, "ADE Percent", "ADEPercent").Kind(ntFloat).Rounding(ToThousandths).Initial("12.5");
        payroll.Beside(lbPercent, "% of Adjusted Disposable Earnings");
        payroll.Add(edExemptions, "Exemptions", "FedExemptions").Kind(ntInteger).Disabled().Initial("2");
        payroll.Add(edStart, "Start", "StartDateTime").Initial("12/25/2026 8:30 AM");
        payroll.Add(ckHousehold, "Household Employee (942)", "IsHousehold942").CaptionRight();
        payroll.Add(ckMedicare, "Medicare Qualified Gov't Employee", "IsMedicareGovt").CaptionRight().Disabled();

        Page &placement = right.Group(" Placement ");
        Page &kinds = placement.Row();
        kinds.Add(ckTemporary, "Temporary", "PlacementTemporary").CaptionRight().Initial("1");
        kinds.Add(ckContract, "Contract", "PlacementContract").CaptionRight();
        Page &methods = placement.Row();
        methods.Add(rbOld, "2019 W4 Old Tax Method").CaptionRight();
        methods.Add(rbNew, "2020 W4 Current Tax Method").CaptionRight();

        right.Add(mmAlert, "Alert Message", "alert_message")
            .Length(254)
            .Wide()
            .Initial("Asks for a call before every job.");

        Page &buttons = page.Row();
        buttons.Add(bSearch, "&Search");
        buttons.Add(bOther, "Setup").Disabled();
        buttons.Add(lbClear, "Clear Payroll Work Tables");
        page.Add(StatusBar1);
    }

    void FormKeyDown(int &key, Qt::KeyboardModifiers) override { Escapes += key == Qt::Key_Escape; }

    bool Jumped = false;
    int Escapes = 0;
    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation");
    TJexxEdit *pdeFName = Own<TJexxEdit>("pdeFName");
    TJexxEdit *pdeLName = Own<TJexxEdit>("pdeLName");
    TJexxEdit *pdeNickName = Own<TJexxEdit>("pdeNickName");
    TJexCombo *pdcbClassification = Own<TJexCombo>("pdcbClassification");
    TJexxEdit *pdeRAddress1 = Own<TJexxEdit>("pdeRAddress1");
    TJexxEdit *pdeRPostal = Own<TJexxEdit>("pdeRPostal");
    TJexxEdit *pdeRPostalPlus = Own<TJexxEdit>("pdeRPostalPlus");
    TJexLabel *lbRCity = Own<TJexLabel>("lbRCity");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxFax *pdeFacsimile = Own<TJexxFax>("pdeFacsimile");
    TJexLinkEdit *email = Own<TJexLinkEdit>("email");
    TJexLinkEdit *www = Own<TJexLinkEdit>("www");
    TJexMaskEdit *edSSN = Own<TJexMaskEdit>("edSSN");
    TJexxDate *edBirthday = Own<TJexxDate>("edBirthday");
    TJexxDate *edHireDate = Own<TJexxDate>("edHireDate");
    TJexNumEdit *edPay = Own<TJexNumEdit>("edPay");
    TJexNumEdit *edPercent = Own<TJexNumEdit>("edPercent");
    TJexLabel *lbPercent = Own<TJexLabel>("lbPercent");
    TJexNumEdit *edExemptions = Own<TJexNumEdit>("edExemptions");
    TJexDateTime *edStart = Own<TJexDateTime>("edStart");
    TJexCheckbox *ckHousehold = Own<TJexCheckbox>("ckHousehold");
    TJexCheckbox *ckMedicare = Own<TJexCheckbox>("ckMedicare");
    TJexCheckbox *ckTemporary = Own<TJexCheckbox>("ckTemporary");
    TJexCheckbox *ckContract = Own<TJexCheckbox>("ckContract");
    TJexRadioButton *rbOld = Own<TJexRadioButton>("rbOld");
    TJexRadioButton *rbNew = Own<TJexRadioButton>("rbNew");
    TJexxMemo *mmAlert = Own<TJexxMemo>("mmAlert");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexButton *bOther = Own<TJexButton>("bOther");
    TJexHoverLabel *lbClear = Own<TJexHoverLabel>("lbClear");
    TJexStatusBar *StatusBar1 = Own<TJexStatusBar>("StatusBar1");
};
