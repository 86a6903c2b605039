#pragma once

#include "controls/fields/JexxPhone.h"
#include "controls/layout/Page.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/lookups/PostalCode.h"

// Banks go by their nine-digit routing number.

QString BankRTNtoBankName(const QString &routingNumber);
bool IsRoutingNumber(const QString &text);
// Shows the bank of a field beside it. With `validate` a wrong number is taken back and an unknown bank can be added.
void ShowBankName(bool validate, QLabel &name, TJexxEdit &routingNumber);
// Makes a field one for routing numbers: its bank is looked up, opened and shown by the label, a changed number is
// checked.
Field<TJexxEdit> BankNumber(Field<TJexxEdit> field, QLabel &name, std::function<void()> shown = {});
int LoadBankMasterForm(const QString &routingNumber); // mrOk after a change; a bank that is not there can be added

class TfrmBankLookup : public TBaseViewGridForm
{
public:
    explicit TfrmBankLookup(QWidget *parent = nullptr);
    QString RoutingNumber() const;
    void FormShow() override;
};

class TfrmBankMaster : public TBaseOKCancelForm
{
public:
    explicit TfrmBankMaster(QWidget *parent = nullptr);
    void Initialize(const QString &routingNumber);

    void Design() override;
    void FormShow() override;

    TJexxEdit *pdeBank_RTN = Own<TJexxEdit>("pdeBank_RTN"), *pdeBank_Name = Own<TJexxEdit>("pdeBank_Name"),
              *pdeAddress1 = Own<TJexxEdit>("pdeAddress1"), *pdeAddress2 = Own<TJexxEdit>("pdeAddress2"),
              *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdePostalCodePlus = Own<TJexxEdit>("pdePostalCodePlus"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");
    TJexLabel *lblCityStateCode = Own<TJexLabel>("lblCityStateCode"), *lblCounty = Own<TJexLabel>("lblCounty"),
              *lblCountry = Own<TJexLabel>("lblCountry");

protected:
    bool Save() override;

private:
    void Delete();
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode};
    TMenuItem *FDelete;
    QString FBankRTN, FBankName;
};
