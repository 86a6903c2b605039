#include "screens/lookups/PostalCode.h"

#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/WindowQueue.h"

// ---- Fields of an address

namespace
{
void SetText(QLabel *label, const QString &text)
{
    if (label)
        label->setText(text);
}

void ShowPlace(TPostalFields &fields, const QString &city, const QString &county, const QString &country)
{
    SetText(fields.City, city);
    SetText(fields.County, county);
    SetText(fields.Country, country);
}

void ClearPlace(TPostalFields &fields)
{
    fields.Key->SetEditText({});
    fields.PostalCode->SetEditText({});
    fields.Known.clear();
    ShowPlace(fields, {}, {}, {});
}

void FocusPostalCode(const TPostalFields &fields)
{
    if (!ControlIsInvisible(fields.PostalCode) && fields.PostalCode->GetEn())
        SetControlFocus(fields.PostalCode);
}
} // namespace

void FillGeoLocationBlock(TPostalFields &fields)
{
    const QString key = fields.Key->GetEditText();
    if (key.isEmpty() || key == u"0") {
        fields.Known.clear();
        return ShowPlace(fields, {}, {}, {});
    }
    const AddressInfo place = GeoLocationKeyToAddressInfo(key);
    if (place.IsEmpty())
        ShowMessageBox(
            {.Text =
                 "The Postal code information on this record is incorrect.\n\nThis can happen if your system administrator has edited the postal\ncodes incorrectly, or if new postal codes have been added to your\nsystem from a third party source or contractor.\n\nPlease edit the postal code information on this record and save it again.",
             .Type = TMsgType::Error});
    ShowPlace(fields, place.IsEmpty() ? QString() : place.City + " / " + place.StateCode, place.County, place.Country);
    fields.PostalCode->setLEditText(place.PostalCode);
    fields.Known = place.PostalCode;
}

bool LookupPostalCode(TPostalFields &fields, bool focus)
{
    int result = mrNone;
    if (g_wq.NewWindow() >= 0) {
        const auto list = MakeDialog<TfrmPostalCode>();
        list->Initialize(fields.PostalCode->GetEditText(), false);
        result = list->ShowModal();
        if (result == mrOk) {
            fields.Known = list->Chosen("Postal Code");
            fields.PostalCode->SetEditText(fields.Known);
            fields.Key->SetEditText(list->Chosen("GeoLocationKey"));
            ShowPlace(fields, list->Chosen("City") + " / " + list->Chosen("State"), list->Chosen("County"),
                      GeoLocationKeyToAddressInfo(fields.Key->GetEditText()).Country); // its code, as on stored records
        } else if (result == mrNo) {
            ClearPlace(fields);
        }
    }
    if (focus)
        FocusPostalCode(fields);
    return result == mrOk;
}

void LeavePostalCode(TPostalFields &fields)
{
    QString code = fields.PostalCode->GetEditText();
    if (code.size() == 6 && code.endsWith(u'-')) { // of 62701-1234, whose end has a field of its own
        code.chop(1);
        fields.PostalCode->SetEditText(code);
    }
    if (code.isEmpty())
        return ClearPlace(fields);
    if (code == fields.Known)
        return;
    const QStringList keys =
        db1->GetOneColumn(Sql("SELECT TOP 2 GeoLocationKey FROM CodeGeoLocation WHERE PostalCode = ?", code), 1);
    if (keys.size() == 1) {
        const QString before = fields.PostalCode->GetLEditText();
        fields.Key->SetEditText(keys[0]);
        FillGeoLocationBlock(fields);
        fields.PostalCode->setLEditText(before); // what was typed is a change
        fields.PostalCode->SetEditText(code);
    } else if (keys.size() > 1) {
        if (!LookupPostalCode(fields))
            fields.PostalCode->SetEditText(fields.Known); // the place stays what it was
    } else {
        const bool add = Confirmed(
            "Unable to locate Postal Code. Would you like to add this\nPostal Code to the list of valid Postal Codes ?");
        const int result = add ? OpenModalInQueue<TfrmEpostal>([&](auto &form) {
            form.Initialize({}, code, fields.NewCity, false, fields.NewState);
        })
                               : mrNo;
        FocusPostalCode(fields);
        if (result == mrOk)
            return LeavePostalCode(fields);
        fields.Key->SetEditText({}); // it was that of the code before
        fields.Known.clear();
        ShowPlace(fields, {}, {}, {});
    }
}

void ManagePostalCodes()
{
    OpenModalInQueue<TfrmPostalCode>([](auto &form) { form.Initialize({}, true); });
}

bool LockPostalCode(const char *context, const char *name, const QString &id, std::initializer_list<QWidget *> controls)
{
    const bool editable = id.isEmpty() || !UsingSTEEngine(*db1) ||
                          db1->ExecuteCommand(Sql("EXECUTE POSTAL_CODE_EDITABLE ?, ?", context, id)) == u"1";
    const QString hint =
        QString(
            "Disabled because this %1 has at least one timecard in a batch\nthat is in either Proofing OK or Approved status")
            .arg(name);
    for (QWidget *control : controls) {
        SetEnabled(control, editable);
        SetHint(control, editable ? QString() : hint);
    }
    return editable;
}

// ---- The list

TfrmPostalCode::TfrmPostalCode(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetScreenID("PC01");
    setMinimumSize(Scaled(500, this), Scaled(250, this));
    resize(Scaled(820, this), Scaled(560, this));
    mnuMain->SaveMenu()->SetCaption("Select");
    FRefresh = mnuMain->Insert(2, "Refresh", 0, [this] { Search(); });
    FNew = mnuMain->Insert(3, "New", 0, [this] { Edit(true); });
    FNew->SetShortcut(Qt::Key_F4);
    FEdit = mnuMain->Insert(4, "Edit", 0, [this] { Edit(false); });
}

void TfrmPostalCode::Initialize(const QString &postalCode, bool manage)
{
    FManagePostalCodes = manage;
    pdePostal->SetEditText(postalCode);
    FEdit->SetVisible(manage);
    FRefresh->SetVisible(!manage);
    mnuMain->MenuItemByCaption("Select")->SetVisible(!manage);
}

void TfrmPostalCode::Design()
{
    Page page(Content());
    page.Add(pdePostal, "Postal Code").Length(6).NotSaved().Hint("begins with").OnChange([this] { EnableNew(); });
    page.Beside(pdeCity, "City").Length(30).NotSaved().Hint("begins with");
    page.Beside(bSearch, "&Search").OnClick([this] { Search(); });
    page.Add(lblCount);
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_POSTAL");
    viewGridSQL->OnDblClick = [this] { Choose(); };
}

void TfrmPostalCode::FormShow()
{
    TBaseOKCancelForm::FormShow();
    SetCaption(FManagePostalCodes ? "Manage Postal Codes" : "Lookup Postal Code");
    EnableNew();
    pdePostal->SetFocus();
    if (!FManagePostalCodes && !pdePostal->GetEditText().isEmpty())
        Search();
}

// A place is added in a dialog of its own; this one only chooses.
void TfrmPostalCode::EnableNew()
{
    FNew->SetEnabled(pdePostal->GetEditText().size() > 4 && HereIAm1->FormSecurity() <= stReadWriteChange);
}

void TfrmPostalCode::Search()
{
    const QString postal = pdePostal->GetEditText(), city = pdeCity->GetEditText();
    if (!DisplayLookupWarningForAllRowsPrompt(postal.isEmpty() && city.isEmpty()))
        return;
    const WaitCursor wait;
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", OrNull(postal), OrNull(city)));
    viewGridSQL->RefreshSQL();
    const int count = viewGridSQL->GetRowCount();
    lblCount->setText(QString(" %1 postal %2 the search criteria")
                          .arg(FormatNumber(",0", count), count == 1 ? "code matches" : "codes match"));
    viewGridSQL->setFocus();
}

void TfrmPostalCode::Edit(bool isNew)
{
    if (!isNew && viewGridSQL->GetRow() == 0)
        return;
    const int result = OpenModalInQueue<TfrmEpostal>([&](auto &form) {
        if (isNew)
            form.Initialize({}, pdePostal->GetEditText(), pdeCity->GetEditText());
        else
            form.Initialize(Chosen("GeoLocationKey"), Chosen("Postal Code"), Chosen("City"), true);
    });
    if (result == mrOk || (result == mrNo && !isNew))
        Search();
}

void TfrmPostalCode::bSaveClick()
{
    if (viewGridSQL->GetRow() > 0)
        CloseWithoutAsking();
}

void TfrmPostalCode::Choose()
{
    if (FManagePostalCodes)
        Edit(false);
    else
        bSaveClick();
}

void TfrmPostalCode::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const QWidget *control = ActiveControl();
    const bool typing = pdePostal->isAncestorOf(control) || pdeCity->isAncestorOf(control);
    const bool enter = IsEnter(key);
    if (shift == Qt::NoModifier && (key == Qt::Key_F5 || (typing && (enter || key == Qt::Key_F2)))) {
        key = 0;
        Search();
    } else if (shift == Qt::NoModifier && key == Qt::Key_F9) {
        key = 0;
        Choose();
    } else if (enter && viewGridSQL->isAncestorOf(control)) {
        key = 0;
        Choose();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

// ---- One place

TfrmEpostal::TfrmEpostal(QWidget *parent) : TBaseOKCancelForm(parent)
{
    SetScreenID("PC01");
    setMinimumSize(Scaled(560, this), Scaled(260, this));
    FDelete = mnuMain->Insert(2, "Delete", 0, [this] { Delete(); });
    mnuMain->Insert(3, "Refresh", 0, [this] {
        if (RefreshPrompt())
            Load();
    });
}

void TfrmEpostal::Initialize(const QString &key, const QString &postalCode, const QString &city, bool mayDelete,
                             const QString &state)
{
    FKey = key;
    FPostalCode = postalCode;
    FCity = city;
    FState = state;
    FDelete->SetVisible(mayDelete && !key.isEmpty());
}

void TfrmEpostal::Design()
{
    Page page(Content(), "CodeGeoLocation");
    Page &place = page.Group(" Postal Code ");
    place.Add(lblPCode, {}, "PostalCode");
    place.Add(pdeCity, "City", "City").Length(50).Required();
    place.Add(pdcbState, "State", "StateCode").Codes("CodeGeoState").Required().OnClick([this] { ListCounties(); });
    place.Add(pdcbCounty, "County", "County").Codes("CodeFIPS").Required();
    place.Add(pdcbCountry, "Country", "Country").Codes("CodeGeoCountry").Required();
}

void TfrmEpostal::FormShow()
{
    TBaseOKCancelForm::FormShow();
    SetCaption(FKey.isEmpty() ? "New Postal Code" : "Edit Postal Code");
    Load();
}

void TfrmEpostal::Load()
{
    const TNamedRow place = ReadShown(
        Sql("SELECT PostalCode, City, StateCode, County, Country FROM CodeGeoLocation WHERE GeoLocationKey = ?",
            FKey.toInt()));
    const bool known = !place.Text("PostalCode").isEmpty();
    lblPCode->setLEditText(known ? place.Text("PostalCode") : FPostalCode);
    pdeCity->setLEditText(known ? place.Text("City") : FCity);
    pdcbState->LoadCode(known ? place.Text("StateCode") : FState);
    ListCounties();
    pdcbCounty->LoadCode(known ? place.Text("County") : QString());
    pdcbCountry->LoadCode(known ? place.Text("Country") : QString("US"));
    ClearChanges(this);
    const bool hasCity = !pdeCity->GetEditText().isEmpty();
    SetControlFocus(known || !hasCity ? static_cast<QWidget *>(pdeCity) : pdcbState);
}

void TfrmEpostal::ListCounties()
{
    const QString state = pdcbState->GetCDCode();
    pdcbCounty->SetKeyType(
        state.isEmpty() ? QString()
                        : db1->ExecuteCommand(Sql("SELECT FIPSState FROM CodeGeoState WHERE StateCode = ?", state)));
    pdcbCounty->FillCombo();
}

bool TfrmEpostal::Save()
{
    TStoredProcedure save("JexEM_SAVE_POSTALCODE");
    if (!FKey.isEmpty())
        save.ParamByName("GeoLocationKey").SetAsInteger(FKey.toInt());
    save.ParamByName("PostalCode").SetAsString(lblPCode->GetCaption());
    save.ParamByName("City").SetAsString(pdeCity->GetEditText());
    save.ParamByName("State").SetAsString(pdcbState->GetCDCode());
    save.ParamByName("County").SetAsString(pdcbCounty->GetCDCode());
    save.ParamByName("Country").SetAsString(pdcbCountry->GetCDCode());
    save.Execute();
    return true;
}

void TfrmEpostal::Delete()
{
    if (!Confirmed("Delete this postal code?"))
        return;
    StoreAsShown([this](Transaction &) {
        db1->ExecuteCommand(Sql("DELETE FROM CodeGeoLocation WHERE GeoLocationKey = ?", FKey.toInt()));
        return true;
    });
    CloseWithoutAsking(mrNo);
}
