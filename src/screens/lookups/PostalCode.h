#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexLabel.h"
#include "screens/bases/BaseOKCancelForm.h"

// The fields of an address that name its place: the postal code that the user types, the hidden key of the place, and
// labels that show the rest. Labels may be missing.
struct TPostalFields {
    TJexxEdit *Key, *PostalCode;
    QLabel *City = nullptr, *Country = nullptr, *County = nullptr;
    QString Known = {};                  // the postal code that belongs to the key
    QString NewCity = {}, NewState = {}; // proposed when the user adds an unknown code
};

// Shows city, state, county and country of the key, and takes its postal code as the loaded one.
void FillGeoLocationBlock(TPostalFields &fields);
// The list of postal codes. True when one was chosen; "No" empties the fields.
bool LookupPostalCode(TPostalFields &fields, bool focus = true);
// What leaving the postal code does: the only place is taken, several ask, an unknown code can be added.
void LeavePostalCode(TPostalFields &fields);
void ManagePostalCodes();
// Taxes of timecards that wait for their checks were calculated for a place: until then the controls that change it are
// switched off. "EM" and an employee, or "DV" and a division; a new one has no id. False: they are.
bool LockPostalCode(const char *context, const char *name, const QString &id,
                    std::initializer_list<QWidget *> controls);

// "Lookup Postal Code" and, for the administration, "Manage Postal Codes".
class TfrmPostalCode : public TBaseOKCancelForm
{
public:
    explicit TfrmPostalCode(QWidget *parent = nullptr);
    void Initialize(const QString &postalCode, bool manage);
    QString Chosen(const QString &column) const { return viewGridSQL->CellText(column); }

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void bSaveClick() override; // only chooses: who may read the places may do that

    TJexxEdit *pdePostal = Own<TJexxEdit>("pdePostal"), *pdeCity = Own<TJexxEdit>("pdeCity");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    QLabel *lblCount = Own<QLabel>("lblCount");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("JexGridSQLPostalCode");

private:
    void Search();
    void EnableNew();
    void Edit(bool isNew);
    void Choose();
    TMenuItem *FNew, *FEdit, *FRefresh;
    bool FManagePostalCodes = false;
};

// "Update Postal Code": one place.
class TfrmEpostal : public TBaseOKCancelForm
{
public:
    explicit TfrmEpostal(QWidget *parent = nullptr);
    void Initialize(const QString &key, const QString &postalCode, const QString &city = {}, bool mayDelete = false,
                    const QString &state = {});

    void Design() override;
    void FormShow() override;

    TJexLabel *lblPCode = Own<TJexLabel>("lblPCode");
    TJexxEdit *pdeCity = Own<TJexxEdit>("pdeCity");
    TJexCombo *pdcbState = Own<TJexCombo>("pdcbState"), *pdcbCounty = Own<TJexCombo>("pdcbCountyID"),
              *pdcbCountry = Own<TJexCombo>("pdcbCountry");

    void ListCounties(); // only those of the state

protected:
    bool Save() override;

private:
    void Load();
    void Delete();
    TMenuItem *FDelete;
    QString FKey, FPostalCode, FCity, FState;
};
