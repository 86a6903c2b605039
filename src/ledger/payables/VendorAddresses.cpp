#include "ledger/payables/VendorAddresses.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/lookups/PostalCode.h"
#include "screens/register/WindowQueue.h"

#include <QRegularExpression>

QString PaymentAddressText(const QString &addressId)
{
    const QStringList lines = db1->GetArrayString(
        Sql("SELECT A.Address1, A.Address2, "
            "RTRIM(L.City) + ', ' + RTRIM(L.StateCode) + '  ' + RTRIM(L.PostalCode) + CASE "
            "WHEN A.PostalCodePlus > '' THEN '-' + RTRIM(A.PostalCodePlus) ELSE '' END FROM Address A "
            "LEFT JOIN CodeGeoLocation L ON L.GeoLocationKey = A.GeoLocationKey WHERE A.address_id = ?",
            addressId.toInt()));
    return QStringList(lines).filter(QRegularExpression("\\S")).join('\n');
}

namespace
{
class TfrmAddressEdit : public TBaseOKCancelForm
{
public:
    explicit TfrmAddressEdit(const QString &vendor, const QString &addressId) : FVendorID(vendor), FAddressID(addressId)
    {
        SetScreenID("AP04");
    }
    const QString &AddressID() const { return FAddressID; }

    void Design() override
    {
        SetCaption("Vendor Payment Address");
        resize(Scaled(560, this), Scaled(320, this));
        Page page(Content(), "Address");
        page.Add(pdeDescription, "Description", "Description").Length(25).Required();
        page.Add(pdeAddress1, "Address 1", "Address1").Length(30).Null();
        page.Add(pdeAddress2, "Address 2", "Address2").Length(30).Null();
        page.Add(pdePostalCode, "Postal Code").Length(6).Required().OnExit([this] { LeavePostalCode(FPlace); });
        page.Beside(pdePostalCodePlus, "", "PostalCodePlus").Length(4).Null().Lookup([this] {
            LookupPostalCode(FPlace);
        });
        pdePostalCode->SetOnLookup(pdePostalCodePlus->A_OnLookup); // F2
        page.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric();
        Page &place = page.Row();
        for (QLabel *label : {lblCity, lblCounty, lblCountry})
            place.Add(label);
        SetActiveControl(pdeDescription->GetEdt());
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FWasNew =
            GetFields(JexPanelFieldNames(this, "Address", Sql("address_id = ?", FAddressID.toInt()), true), {}, this);
        FillGeoLocationBlock(FPlace);
        if (FWasNew)
            pdeDescription->SetEditText("Payment");
    }

protected:
    int AskToSave() override { return Message5185("Vendor Address Information"); }
    bool MayBeSaved() override
    {
        LeavePostalCode(FPlace);
        const QString description = pdeDescription->GetEditText();
        if (pdeGeoLocationKey->GetEditText().toInt() <= 0)
            return Refuse("Please choose a postal code.", pdePostalCode);
        if (description.contains(QRegularExpression("[^\\p{L}\\d]")))
            return Refuse("Only alphabetic and numeric characters are allowed in the description", pdeDescription);
        FOther = db1->ExecuteCommand(
            Sql("SELECT address_id FROM Address WHERE Vendor_ID = ? AND Description = ? AND address_id <> ?", FVendorID,
                description, FAddressID.toInt()));
        if (FOther.isEmpty() ||
            Confirmed(
                QString(
                    "There is another \"%1\"\naddress for this vendor.\n\nWould you like to overwrite it with the current address ?")
                    .arg(description),
                mbNo))
            return true;
        SetControlFocus(pdeDescription);
        return false;
    }
    bool Save() override
    {
        if (FWasNew)
            FAddressID = QString::number(db1->Insert(Sql("INSERT Address (Vendor_ID) VALUES (?)", FVendorID)));
        db1->ExecuteCommand(Sql("UPDATE Address "
                                "SET Description = ?, Address1 = ?, Address2 = ?, PostalCodePlus = ?, "
                                "GeoLocationKey = ? WHERE address_id = ?",
                                pdeDescription->GetEditText(), OrNull(pdeAddress1->GetEditText()),
                                OrNull(pdeAddress2->GetEditText()), OrNull(pdePostalCodePlus->GetEditText()),
                                pdeGeoLocationKey->GetEditText().toInt(), FAddressID.toInt()));
        if (!FOther.isEmpty()) { // this one takes its place everywhere
            for (const char *table : {"VendorAffiliated", "AP_DOCUMENT", "AP_PENDING_DOCUMENT"})
                db1->ExecuteCommand(Sql("UPDATE ? SET address_id = ? WHERE Vendor_ID = ? AND address_id = ?",
                                        SqlName(table), FAddressID.toInt(), FVendorID, FOther.toInt()));
            db1->ExecuteCommand(Sql("DELETE FROM Address WHERE address_id = ?", FOther.toInt()));
        }
        return true;
    }

private:
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeAddress1 = Own<TJexxEdit>("pdeAddress1"),
              *pdeAddress2 = Own<TJexxEdit>("pdeAddress2"), *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdePostalCodePlus = Own<TJexxEdit>("pdePostalCodePlus"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    QLabel *lblCity = Own<QLabel>("lblCityState"), *lblCounty = Own<QLabel>("lblCounty"),
           *lblCountry = Own<QLabel>("lblCountry");
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCity, lblCountry, lblCounty};
    const QString FVendorID;
    QString FAddressID, FOther; // one of the same name, which this one replaces
};

class TfrmVendorAddresses : public TBaseViewGridForm
{
public:
    TfrmVendorAddresses(const QString &vendor, const QString &name, const QString &current)
        : FVendorID(vendor), FVendorName(name), FCurrent(current)
    {
        SetScreenID("AP04");
    }
    QString Chosen() const { return viewGridSQL->CellText("address_id"); }

    void Design() override
    {
        SetCaption("Please select the default vendor payment address");
        resize(Scaled(820, this), Scaled(420, this));
        FNew = mnuMain->Insert(2, "New", 0, [this] { Edit({}); });
        FEdit = mnuMain->Insert(3, "Edit", 0, [this] { Edit(Chosen()); });
        FDelete = mnuMain->Insert(4, "Delete", 0, [this] { Delete(); });
        Page page(Content());
        page.New<QLabel>("lblVendor", "Vendor  " + FVendorID + "   " + FVendorName);
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure("VENDOR_GRID_ADDRESSES");
        viewGridSQL->SetJexSQLParameters(Sql("?", FVendorID));
        viewGridSQL->OnDblClick = [this] { mnuSelectClick(); };
    }
    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        Refresh(FCurrent);
        if (viewGridSQL->GetRowCount() == 0 && HereIAm1->MaySave())
            Edit({});
    }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        const bool any = viewGridSQL->GetRowCount() > 0;
        FNew->SetEnabled(HereIAm1->MaySave());
        FEdit->SetEnabled(any && HereIAm1->MaySave());
        FDelete->SetEnabled(any && HereIAm1->MayDelete());
    }

private:
    void Refresh(const QString &address)
    {
        viewGridSQL->RefreshSQL();
        viewGridSQL->SelectRow({"address_id"}, {address});
        EnableDisable();
    }
    void Edit(const QString &address)
    {
        const auto editor = MakeDialog<TfrmAddressEdit>(FVendorID, address);
        editor->ShowModal();
        Refresh(editor->AddressID());
    }
    void Delete()
    {
        const QString address = Chosen();
        if (!Confirmed(QString("Delete address \"%1\" ?").arg(viewGridSQL->CellText("Description")), mbNo))
            return;
        if (address == FCurrent || db1->DoesTableRowExist("VendorAffiliated", Sql("address_id = ?", address.toInt())))
            ShowMessageBox(
                {.Text =
                     "Please add a new address to be the default address\nfor this vendor before deleting this address.",
                 .Type = TMsgType::Error});
        else
            db1->ExecuteDeleteCommand(Sql("DELETE FROM Address WHERE address_id = ?", address.toInt()));
        Refresh(FCurrent);
    }

    const QString FVendorID, FVendorName, FCurrent;
    TMenuItem *FNew, *FEdit, *FDelete;
};
} // namespace

QString ChoosePaymentAddress(const QString &vendor, const QString &vendorName, const QString &current)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto list = MakeDialog<TfrmVendorAddresses>(vendor, vendorName, current);
    return list->ShowModal() == mrOk ? list->Chosen() : QString();
}
