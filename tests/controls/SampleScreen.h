#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexHoverLabel.h"
#include "controls/JexLabel.h"
#include "controls/JexxEdit.h"
#include "controls/Page.h"
#include "platform/forms/Form.h"

// A screen with every kind of field in every state.
class TfrmSample : public TForm
{
public:
    TfrmSample() { setObjectName("frmSample"); }
    void Design() override
    {
        SetCaption("Employee Master");
        QPalette white = palette();
        white.setColor(QPalette::Window, Qt::white);
        setPalette(white);
        Page page(this, "EmployeeMaster");
        Page &left = page.Column(), &right = page.Column();
        left.Add(pdeSalutation, "&Salutation", "Salutation").Length(15).Lookup([] {});
        left.Add(pdeFName, "First Name", "First_name").Length(20).Required();
        left.Add(pdeLName, "Last Name", "Last_name").Length(25).Required();
        left.Add(pdeNick, "Nickname", "nickname").Length(20).ReadOnly().Initial("Read only");
        Page &residence = left.Group(" Residence Address ");
        residence.Add(pdeAddress, "Address 1", "ResidenceAddress1").Length(30).Disabled().Initial("Disabled");
        residence.Add(pdePostal, "Postal Code", "ResidencePostalCode").Length(6).Required();
        residence.Beside(pdePlus, "", "ResidencePostalCodePlus").Length(4).Lookup([] {});
        residence.Beside(lbCity, "Portland, Multnomah");
        Page &placement = right.Group(" Placement ");
        placement.Add(ck1, "Temporary", "PlacementTemporary").CaptionRight();
        placement.Add(ck2, "Temporary To Hire", "PlacementTemporaryToHire").CaptionRight();
        Page &rb = right.Group(" Radio ");
        Page &row = rb.Row();
        row.Add(rb1, "2019 W4 Old Tax Method").CaptionRight();
        row.Add(rb2, "2020 W4 Current Tax Method").CaptionRight();
        Page &buttons = page.Row();
        buttons.Add(bSearch, "&Search");
        buttons.Add(hover, "Clear Payroll Work Tables");
    }

    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation");
    TJexxEdit *pdeFName = Own<TJexxEdit>("pdeFName");
    TJexxEdit *pdeLName = Own<TJexxEdit>("pdeLName");
    TJexxEdit *pdeNick = Own<TJexxEdit>("pdeNick");
    TJexxEdit *pdeAddress = Own<TJexxEdit>("pdeAddress");
    TJexxEdit *pdePostal = Own<TJexxEdit>("pdePostal");
    TJexxEdit *pdePlus = Own<TJexxEdit>("pdePlus");
    TJexLabel *lbCity = Own<TJexLabel>("lbCity");
    TJexCheckbox *ck1 = Own<TJexCheckbox>("ck1");
    TJexCheckbox *ck2 = Own<TJexCheckbox>("ck2");
    TJexRadioButton *rb1 = Own<TJexRadioButton>("rb1");
    TJexRadioButton *rb2 = Own<TJexRadioButton>("rb2");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexHoverLabel *hover = Own<TJexHoverLabel>("hover");
};
