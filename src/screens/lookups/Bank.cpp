#include "screens/lookups/Bank.h"

#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexLabel.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/PutFields.h"
#include "screens/register/WindowQueue.h"

QString BankRTNtoBankName(const QString &routingNumber)
{
    return routingNumber.trimmed().isEmpty()
               ? QString()
               : db1->ExecuteCommand(Sql("EXECUTE ep_get_BankName 'NAME', ?", routingNumber.trimmed()));
}

// Nine digits, of which the first two name a district of the Federal Reserve.
bool IsRoutingNumber(const QString &text)
{
    const int district = text.left(2).toInt();
    return text.size() == 9 && DigitsOnly(text) == text &&
           ((district >= 1 && district <= 12) || (district >= 21 && district <= 32));
}

void ShowBankName(bool validate, QLabel &name, TJexxEdit &routingNumber)
{
    const QString number = routingNumber.GetEditText();
    name.setText(BankRTNtoBankName(number));
    if (!validate || number.isEmpty())
        return;
    if (!IsRoutingNumber(number)) {
        ShowMessageBox({.Text = "Invalid Bank Routing Transit Number"});
        SetControlFocus(&routingNumber);
        routingNumber.SetEditText(routingNumber.GetLEditText());
    } else if (name.text().isEmpty()) {
        const bool add = Confirmed(
            "Unable to locate this bank identifier.\n\nWould you like to add this bank identifier to\nthe list of valid bank identifiers?\n");
        if (!add || LoadBankMasterForm(number) != mrOk)
            routingNumber.SetEditText(routingNumber.GetLEditText());
    }
    name.setText(BankRTNtoBankName(routingNumber.GetEditText()));
}

Field<TJexxEdit> BankNumber(Field<TJexxEdit> field, QLabel &name, std::function<void()> shown)
{
    TJexxEdit *number = field;
    const auto show = [number, &name, shown = std::move(shown)](bool validate) {
        ShowBankName(validate, name, *number);
        Fire(shown);
    };
    return field.Length(9)
        .Lookup([=] {
            const auto list = MakeDialog<TfrmBankLookup>();
            if (list->ShowModal() == mrOk)
                number->SetEditText(list->RoutingNumber());
            SetControlFocus(number);
            show(false);
        })
        .Jump([=] {
            if (!number->GetEditText().isEmpty() && LoadBankMasterForm(number->GetEditText()) == mrOk)
                show(false);
        })
        .OnExit([=] { show(number->CheckChange()); });
}

int LoadBankMasterForm(const QString &routingNumber)
{
    return OpenModalInQueue<TfrmBankMaster>([&](auto &form) { form.Initialize(routingNumber); });
}

// ---- The list

TfrmBankLookup::TfrmBankLookup(QWidget *parent) : TBaseViewGridForm(parent)
{
    SetScreenID("BK01");
    SetCaption("Lookup Bank");
    resize(Scaled(760, this), Scaled(480, this));
    FRefreshMenuItem->SetVisible(false);
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_BANK");
    viewGridSQL->SetJexSQLParameters("NULL");
}

void TfrmBankLookup::FormShow()
{
    TBaseViewGridForm::FormShow();
    const WaitCursor wait;
    mnuRefreshClick();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString::number(count) + (count == 1 ? " bank" : " banks"));
}

QString TfrmBankLookup::RoutingNumber() const
{
    return DigitsOnly(viewGridSQL->CellText("Routing Number"));
}

// ---- One bank

TfrmBankMaster::TfrmBankMaster(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetScreenID("BK02");
    CheckForChanges();
    setMinimumSize(Scaled(480, this), Scaled(340, this));
    FDelete = mnuMain->Insert(2, "Delete...", 5);
    FDelete->AddSection("Confirm").Add("Delete", 0, [this] { Delete(); });
}

void TfrmBankMaster::Initialize(const QString &routingNumber)
{
    FBankRTN = routingNumber.trimmed();
    FBankName = BankRTNtoBankName(FBankRTN);
}

void TfrmBankMaster::Design()
{
    Page page(Content(), "BankMaster");
    Page &bank = page.Group(" Bank ");
    bank.Add(pdeBank_RTN, "Bank RTN", "Bank_RTN").Length(9).ReadOnly().NotSaved();
    bank.Add(pdeBank_Name, "Bank Name", "Bank_Name").Length(50).Required();
    Page &address = page.Group(" Address ");
    address.Add(pdeAddress1, "Address 1", "Address1").Length(30).Null();
    address.Add(pdeAddress2, "Address 2", "Address2").Length(30).Null();
    address.Add(pdePostalCode, "Postal Code", "PostalCode").Length(6).Required().OnExit([this] {
        LeavePostalCode(FPlace);
    });
    address.Beside(pdePostalCodePlus, {}, "PostalCodePlus").Length(4).Null().Lookup([this] {
        LookupPostalCode(FPlace);
    });
    pdePostalCode->SetOnLookup(pdePostalCodePlus->A_OnLookup); // F2
    address.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric();
    address.Add(lblCityStateCode);
    address.Add(lblCounty);
    address.Add(lblCountry);
    Page &phones = page.Group(" Phones ");
    phones.Add(pdmePhone, "Phone", "Phone").Null();
    phones.Add(pdmeFacsimile, "Facsimile", "Facsimile").Null();
    FPlace.City = lblCityStateCode;
    FPlace.County = lblCounty;
    FPlace.Country = lblCountry;
}

void TfrmBankMaster::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FWasNew = GetFields(JexPanelFieldNames(this, "BankMaster", Sql("Bank_RTN = ?", FBankRTN), true), {}, this);
    if (FWasNew) {
        pdeBank_RTN->setLEditText(FBankRTN);
        pdeGeoLocationKey->setLEditText("0");
    }
    FillGeoLocationBlock(FPlace);
    FDelete->SetEnabled(!FWasNew);
    SetIDVariablesAndLockRow(FWasNew ? QString() : FBankRTN, FBankRTN);
    SetCaption(FWasNew ? "Add Bank Master - Bank Routing Number " + FBankRTN : "Update Bank Master - " + FBankName);
    pdeBank_Name->SetFocus();
}

bool TfrmBankMaster::Save()
{
    return PutFields(FWasNew, {{"Bank_RTN", FBankRTN}}, *this);
}

void TfrmBankMaster::Delete()
{
    if (!MessageDeleteAlone())
        return;
    const WaitCursor wait;
    db1->ExecuteCommand(Sql("DELETE FROM BankMaster WHERE Bank_RTN = ?", FBankRTN));
    ShowMessageBox({.Text = "Delete successful"});
    CloseWithoutAsking(mrOk);
}
