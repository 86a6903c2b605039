#include "controls/WindowLib.h"
#include "employees/EmpMaster.h"
#include "foundation/Database.h"
#include "foundation/Lookups.h"
#include "foundation/SqlText.h"
#include "platform/forms/Handler.h"
#include "screens/lookups/PickLists.h"

// ---- Addresses

void TfrmEmpMaster::ConnectAddresses()
{
    pdeMPostal->OnExit = [this] { LeavePostal(FMailing); };
    pdeRPostal->OnExit = [this] { LeavePostal(FResidence); };
    pdeECPostalCode->OnExit = [this] { LeavePostal(FEmergency); };
    pdeMPostal->SetOnLookup([this] { LookupPostal(FMailing); }); // F2; the button stands behind the extension
    pdeRPostal->SetOnLookup([this] { LookupPostal(FResidence); });
    pdeECPostalCode->SetOnLookup([this] { LookupPostal(FEmergency); });
    for (TJexxEdit *field : {pdeMAddress1, pdeMAddress2, pdeMPostalPlus, pdeRAddress1, pdeRAddress2, pdeRPostalPlus})
        field->OnExit = [this] { SameAddress(); };
    ckResidence->SetOnClick([this] { ResidenceClicked(); });
    pdeSpecialty->OnExit = [this] { FSpecialtyChanged |= pdeSpecialty->GetEditText() != FOriginalSpecialty; };
}

// The city, county and country of the loaded keys.
void TfrmEmpMaster::FillAddressInfo()
{
    for (TPostalFields *address : {&FMailing, &FResidence, &FEmergency})
        FillGeoLocationBlock(*address);
    // An employee without a residence of its own lives where the mail goes.
    FWithoutResidence = pdeRGeoLocationKey->GetEditText().toInt() == 0 && pdeRAddress1->GetEditText().isEmpty() &&
                        pdeRPostal->GetEditText().isEmpty();
    if (FWithoutResidence)
        for (const auto &[from, to] : ResidenceFields())
            to->setLEditText(from->GetEditText());
    const auto same = [](const TJexxEdit *a, const TJexxEdit *b) {
        return a->GetEditText().compare(b->GetEditText(), Qt::CaseInsensitive) == 0;
    };
    const bool sameResidence = pdeMGeoLocationKey->GetEditText() == pdeRGeoLocationKey->GetEditText() &&
                               same(pdeMAddress1, pdeRAddress1) && same(pdeMAddress2, pdeRAddress2);
    if (sameResidence) {
        lblRCityState->setText(lblMCityState->text());
        lblRCounty->setText(lblMCounty->text());
        lblRCountry->setText(lblMCountry->text());
    }
    FSameResidence = sameResidence;
    ckResidence->SetStateWithNoEvent(sameResidence);
    SetEnabled(btnShowResidenceAddress, !sameResidence);
}

void TfrmEmpMaster::LeavePostal(TPostalFields &address)
{
    LeavePostalCode(address);
    if (address.Known != address.PostalCode->GetEditText()) {
        address.PostalCode->Clear(); // the user has named no place for it
        LeavePostalCode(address);
    }
    SameAddress();
}

void TfrmEmpMaster::LookupPostal(TPostalFields &address)
{
    LookupPostalCode(address);
    SameAddress();
}

// Each mailing field with the residence field that follows it.
std::vector<std::pair<TJexxEdit *, TJexxEdit *>> TfrmEmpMaster::ResidenceFields() const
{
    return {{pdeMAddress1, pdeRAddress1},
            {pdeMAddress2, pdeRAddress2},
            {pdeMGeoLocationKey, pdeRGeoLocationKey},
            {pdeMPostal, pdeRPostal},
            {pdeMPostalPlus, pdeRPostalPlus}};
}

// While the box is ticked the residence follows the mailing address.
void TfrmEmpMaster::SameAddress()
{
    if (!ckResidence->GetChecked() || !FPostalCodeEditable || FLoadingRecord)
        return;
    for (const auto &[from, to] : ResidenceFields())
        if (to->GetEditText() != from->GetEditText())
            to->SetEditText(from->GetEditText());
    lblRCityState->setText(lblMCityState->text());
    lblRCounty->setText(lblMCounty->text());
    lblRCountry->setText(lblMCountry->text());
}

void TfrmEmpMaster::ResidenceClicked()
{
    if (ckResidence->GetChecked() == FSameResidence)
        return; // only shown anew
    if (ckResidence->GetChecked() &&
        ShowMessageBox({.Text = "Checking this box will copy the mailing \naddress into the residence address.",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbOK | mbCancel}) != mrOk)
        ckResidence->SetStateWithNoEvent(false);
    FSameResidence = ckResidence->GetChecked();
    SetEnabled(btnShowResidenceAddress, !FSameResidence);
    SameAddress();
}

void TfrmEmpMaster::ShowAddress(bool residence)
{
    SetVisible(gbMailing, !residence);
    SetVisible(gbResidence, residence);
    (residence ? pdeRAddress1 : pdeMAddress1)->SetFocus();
}

// Taxes of timecards that wait for their checks were calculated for the place where the employee lives.
void TfrmEmpMaster::LockPostalCode()
{
    FPostalCodeEditable =
        FWasNew || !UsingSTEEngine(*db1) ||
        db1->ExecuteCommand(Sql("EXECUTE POSTAL_CODE_EDITABLE 'EM', ?", FEmployeeID)).trimmed() == u"1";
    const QString hint =
        "Disabled because this employee has at least one timecard in a batch\nthat is in either Proofing OK "
        "or Approved status";
    for (QWidget *control : std::initializer_list<QWidget *>{pdeRPostal, pdeRPostalPlus, ckResidence}) {
        SetEnabled(control, FPostalCodeEditable);
        SetHint(control, FPostalCodeEditable ? QString() : hint);
    }
}

// ---- Service areas and specialties: codes joined by "/"

// Splits them; an empty code in the midst of others is kept, for the check to find.
static QStringList Codes(const TJexxEdit &field)
{
    return field.GetEditText().split('/');
}

bool TfrmEmpMaster::SaveServiceAreas()
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeServiceArea WHERE EMPLOYEE_ID = ?", FEmployeeID));
    for (const QString &code : Codes(*pdeServiceArea)) {
        if (db1->ExecuteCommand(Sql("SELECT Code FROM IO_ServiceArea WHERE Code = ?", code)).trimmed().isEmpty()) {
            ShowMessageBox(
                {.Text = QString("Code - %1 isn't a valid service area. Please use the lookup to find a valid "
                                 "service area.")
                             .arg(code),
                 .Type = TMsgType::Error});
            return false;
        }
        db1->ExecuteCommand(Sql("INSERT INTO EmployeeServiceArea SELECT ?, ?", FEmployeeID, code));
    }
    return true;
}

void TfrmEmpMaster::LookupSpecialty()
{
    FSpecialtyChanged |= LookUpSpecialty(*pdeSpecialty, FSpecialtyGrid, FEmployeeID);
}

void TfrmEmpMaster::InitializeSpecialties()
{
    FSpecialtyGrid->SetColCount(4);
    FSpecialtyGrid->SetRowCount(1);
    for (const QStringList &row : db1->GetRows(
             Sql("SELECT 1, 1, SpecialtyCode, Years FROM EmployeeSpecialty WHERE EMPLOYEEKEY = ?", FEmployeeID)))
        FSpecialtyGrid->AddRow(row);
    FOriginalSpecialty = pdeSpecialty->GetEditText();
    FSpecialtyChanged = false;
}

// Each with the years that the grid holds for it: as stored, or as the lookup has changed them.
bool TfrmEmpMaster::SaveSpecialties()
{
    if (!FWasNew && !FSpecialtyChanged)
        return true;
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeSpecialty WHERE EMPLOYEEKEY = ?", FEmployeeID));
    if (pdeSpecialty->GetEditText().isEmpty())
        return true;
    for (const QString &code : Codes(*pdeSpecialty)) {
        if (db1->ExecuteCommand(Sql("SELECT Code FROM CodeEmployeeSpecialty WHERE Code = ?", code))
                .trimmed()
                .isEmpty()) {
            ShowMessageBox({.Text = QString("Code - %1 isn't a valid specialty. Please use the lookup to find a valid "
                                            "specialty code.")
                                        .arg(code),
                            .Type = TMsgType::Error});
            return false;
        }
        const int row = FSpecialtyGrid->FindRow(2, code);
        db1->ExecuteCommand(Sql("INSERT INTO EmployeeSpecialty SELECT ?, ?, ?", FEmployeeID, code,
                                row < 0 ? QString("0") : FSpecialtyGrid->Cell(3, row)));
    }
    return true;
}
