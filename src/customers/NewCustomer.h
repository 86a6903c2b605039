#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxPhone.h"
#include "customers/AddressFields.h"
#include "foundation/database/SqlInsert.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"

// A new client in one step: the customer with its first division, contact and billing profile. What isn't asked takes
// the defaults of the agency.
class TfrmASAPCustomer : public TBaseOKCancelForm, public TAddressFields
{
public:
    explicit TfrmASAPCustomer(QWidget *parent = nullptr);
    void CreateFrom(const QString &source, const TOpenRequest &order); // the new customer's first order follows
    void Design() override;
    void FormShow() override;

    TJexxEdit *pdeCustomerName = Own<TJexxEdit>("pdeCustomerName"),
              *pdeDivisionName = Own<TJexxEdit>("pdeDivisionName");
    TJexxEditKey *pdeIndustryCode = Own<TJexxEditKey>("pdeIndustryCode");
    QLabel *lblIndustry = Own<QLabel>("lblIndustry");
    TJexLinkEdit *pdeWWW = Own<TJexLinkEdit>("pdeWWW"), *pdeEmail = Own<TJexLinkEdit>("pdeEmail");
    TJexCombo *pdcbAutoPlanning = Own<TJexCombo>("pdcbAutoPlanning");

    TJexCheckbox *pdcbAddContactInformation = Own<TJexCheckbox>("pdcbAddContactInformation");
    TJexxEdit *pdeFirstName = Own<TJexxEdit>("pdeFirstName"), *pdeLastName = Own<TJexxEdit>("pdeLastName"),
              *pdeExtension = Own<TJexxEdit>("pdeExtension");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");

    TJexCombo *pdcmbWrenlowSiteID = Own<TJexCombo>("pdcmbWrenlowSiteID");

    TJexNumEdit *pdeFinance = Own<TJexNumEdit>("pdeFinance"), *pdeLimit = Own<TJexNumEdit>("pdeLimit");
    TJexCombo *pdcbTerms = Own<TJexCombo>("pdcbTerms"), *pdcbStatus = Own<TJexCombo>("pdcbStatus");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbService = Own<TJexCombo>("pdcbService"),
              *pdcbSales = Own<TJexCombo>("pdcbSales");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;

private:
    struct Keys {
        QString Customer, Division, Contact, Profile;
    };
    void AddContactClick();
    SqlColumns Address(const struct AddressInfo &place) const;
    SqlColumns Profile(const Keys &keys) const;
    void GoOn(const Keys &keys);
    Keys FKeys;
    QString FSource; // "Fennick", a search, or "Quillon", a match; else empty
    TOpenRequest FOrder;
};

// "New Customer Added": which of the new records to open next.
class TfrmAfterAdd : public TBaseOKCancelForm
{
public:
    explicit TfrmAfterAdd(QWidget *parent = nullptr);
    void Design() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    int Choice() const;

private:
    std::vector<class TJexRadioButton *> FChoices;
};
