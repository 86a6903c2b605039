#include "customers/ContMaster.h"

#include "controls/Page.h"
#include "customers/customers.h"
#include "foundation/Database.h"
#include "foundation/FileRoutines.h"
#include "foundation/SqlText.h"
#include "foundation/User.h"
#include "screens/RecordNames.h"
#include "screens/ScreenRegister.h"
#include "screens/WindowQueue.h"
#include "screens/lookups/List.h"
#include "screens/lookups/LookupSelection.h"
#include "screens/lookups/PickLists.h"

void LoadContactMasterForm(const QString &contactId, const QString &divisionId, const QString &employeeId)
{
    if (!contactId.isEmpty() && !CheckBranchSecurity("CT", contactId))
        return;
    OpenInQueue<TfrmContMaster>([&](auto &open) { return open.ID() == contactId; },
                                [&](auto &screen) {
                                    screen.Prepare(divisionId, employeeId);
                                    screen.Open(contactId);
                                });
}

// The context is the division of a new contact; More may hold the employee whom the contact also is.
static const ScreenEntered MasterEntered{{.Loader = "LoadContactMasterForm",
                                          .ScreenID = "CT03",
                                          .Open =
                                              [](const TOpenRequest &request) {
                                                  LoadContactMasterForm(request.Key, request.Context,
                                                                        request.More.value(0));
                                              },
                                          .Sample = {.Key = "00000001"}}};

static const TClientForm::Kind Contacts{.ScreenID = "CT03",
                                        .Name = "contact",
                                        .Table = "ContactMaster",
                                        .Key = "Contact_ID",
                                        .DeleteProcedure = "DELETE_CONTACT",
                                        .Related = "Call Report, Event Detail, Agenda, History",
                                        .Dossier = "frmContactMaster",
                                        .Labels = "Contact_UD_",
                                        .Commands = RecordKind::Contact,
                                        .Command = DoContactPopup};

TfrmContMaster::TfrmContMaster() : TClientForm(Contacts) {}

void TfrmContMaster::Prepare(const QString &divisionId, const QString &employeeId)
{
    FDivisionID = divisionId;
    FEmployeeID = employeeId;
}

void TfrmContMaster::Design()
{
    SetCaption("Contact");
    resize(Scaled(940, this), Scaled(640, this));
    Page screen(Content());
    screen.Add(pcContact);

    Page main(tsMain, "ContactMaster");
    Page &left = main.Column(), &right = main.Column();
    Page &person = left.Group(" Person ");
    person.Add(pdeDivision, "Division ID", "Division_ID")
        .Length(8)
        .Required()
        .Lookup([this] { LookupDivision(); }, "DivisionMaster")
        .Jump([this] { LoadDivisionMasterForm(pdeDivision->GetEditText()); })
        .OnExit([this] { DivisionExit(); });
    pdeDivision->ValidationErrorMessage =
        "This Division identifier is not valid. Please enter a valid Division identifier.";
    person.Add(lblDivision);
    person.Add(pdeSalutation, "Salutation", "Salutation").Length(15).Null().Lookup([this] {
        LookupSalutation(*pdeSalutation);
    });
    person.Add(pdeFirstName, "First Name", "First_Name").Length(20).Required();
    person.Add(pdeMiddleName, "Middle Name", "Middle_Name").Length(20).Null();
    person.Add(pdeLastName, "Last Name", "Last_Name").Length(25).Required();
    person.Add(pdeSuffix, "Suffix", "Suffix").Length(15).Null();
    person.Add(pdeNickname, "Nickname", "NickName").Length(20).Null();
    person.Add(pdeTitle, "Title", "Title").Length(50).Null().Lookup([this] { LookupTitle(*pdeTitle); });
    person.Add(pdeMailStop, "Mail Stop", "Mail_Stop").Length(15).Null();

    Page &phones = right.Group(" Phones ");
    phones.Add(pdmePhone, "Phone / Ext", "Phone").Null();
    phones.Beside(pdeExtension, "", "Phone_Extension").Length(5).Null();
    phones.Add(pdmeMobile, "Cell", "MobilePhone").Null();
    phones.Add(pdmeFacsimile, "Facsimile", "Facsimile").Null();
    Page &address = right.Group(" Address ");
    address.Add(pdeAddress1, "Address 1", "Address1").Length(30).Null();
    address.Add(pdeAddress2, "Address 2", "Address2").Length(30).Null();
    address.Add(pdePostalCode, "Postal Code", "PostalCode").Length(6).Required().OnExit([this] {
        LeavePostalCode(FPlace);
    });
    address.Beside(pdePostalCodePlus, "", "PostalCodePlus").Length(4).Null().Lookup([this] {
        LookupPostalCode(FPlace);
    });
    address.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric();
    address.Add(lblCityState);
    address.Add(lblCounty);
    address.Add(lblCountry);
    Page &influence = right.Group(" Influence ");
    influence.Add(pdcbBestCallTime, "Best Call Time", "Best_Call_Time").Codes("IO_ContactCallTime").Required();
    influence.Add(pdcbAutoPlanning, "Auto Planning", "Auto_Planning").Codes("IO_ContactAutoPlan").Required();
    influence.Add(lblNextDate);

    Page additional(tsAdditional, "ContactMaster");
    Page &more = additional.Column(), &own = additional.Column();
    Page &status = more.Group(" Status ");
    status.Add(pdcbOwner, "User Owner", "UserOwner").Codes("CFG_UserProfile").Required();
    status.Add(pdckPrimary, "Primary Contact", "IsPrimaryContact");
    status.Add(pdckHidden, "Hidden", "INACTIVE");
    status.Add(pdeBirthday, "Birthday", "Birthday").Length(5).Null().Hint("Month and day: 04/15");
    Page &source = more.Group(" Source Information ");
    source.Add(pdeSourceDate, "Source Date", "sourceDate").Null();
    source.Add(pdcbSource, "Source", "Source").Codes("CodeSourceCustomer").Null();
    source.Add(pdeSourceComment, "Comment", "SourceComment").Length(50).Null();
    Page &fields = own.Group(" User Defined ");
    fields.Add(pdeUser1, "User Defined 1", "user_defined_1").Length(50).Null();
    fields.Add(pdeUser2, "User Defined 2", "user_defined_2").Length(50).Null();
    fields.Add(pdeUser3, "User Defined 3", "user_defined_3").Length(50).Null();
    Page &profile = own.Group(" Profile ");
    profile.Add(pdmProfile, "", "Profile").Length(4096).Lines(8).Wide().Null();

    Page internet(tsInternet, "ContactMaster");
    Page &links = internet.Group(" Addresses ");
    links.Add(pdeEmail, "Primary EMail", "InternetSMTPEmail").Length(75).Null().Mail();
    links.Add(pdeEmail2, "Other EMail", "email_2").Length(75).Null().Mail();
    links.Add(pdeWWW, "WWW", "InternetHTTPWeb").Length(100).Null();
    links.Add(pdeEmail3, "Email 3", "email_address_1").Length(75).Null();
    links.Beside(pdeEmail3Label, "Name of it", "EMAIL_Address_Label_1").Length(15).Null();
    links.Add(pdeEmail4, "Email 4", "Email_address_2").Length(75).Null();
    links.Beside(pdeEmail4Label, "Name of it", "EMAIL_Address_Label_2").Length(15).Null();
    links.Unseen(pdePERSON_ID, "PERSON_ID").Null();
}

// ---- Loading

void TfrmContMaster::PrepareNewRecord()
{
    User.SelectUser(*pdcbOwner);
    pdcbAutoPlanning->SelectDefault();
    pdcbBestCallTime->SelectDefault();
    pdeDivision->SetEditText(FDivisionID);
    TakeAddressOfDivision();
    if (FEmployeeID.isEmpty())
        return;
    const QStringList employee =
        db1->GetArrayString(Sql("SELECT Salutation, First_Name, Middle_Name, Last_Name, NickName, MobilePhone, "
                                "InternetSMTPEmail, Status FROM EmployeeMaster WHERE Employee_ID = ?",
                                FEmployeeID));
    pdeSalutation->SetEditText(employee[0]);
    pdeFirstName->SetEditText(employee[1]);
    pdeMiddleName->SetEditText(employee[2]);
    pdeLastName->SetEditText(employee[3]);
    pdeNickname->SetEditText(employee[4]);
    pdmeMobile->SetEditText(employee[5]);
    pdeEmail2->SetEditText(employee[6]);
    pdckHidden->SetChecked(employee[7] == u"2");
    pdePERSON_ID->SetEditText(FEmployeeID);
}

void TfrmContMaster::ShowRelated()
{
    NameOwnField("1", pdeUser1);
    NameOwnField("2", pdeUser2);
    NameOwnField("3", pdeUser3);
    NameOwnField("Email_Address_1", pdeEmail3, pdeEmail3Label);
    NameOwnField("Email_Address_2", pdeEmail4, pdeEmail4Label);
    if (!FWasNew)
        FillGeoLocationBlock(FPlace);
    FLastValidDivisionID = pdeDivision->GetEditText();
    lblDivision->clear();
    if (!FLastValidDivisionID.isEmpty())
        GetDivisionNAP(FLastValidDivisionID, *lblDivision);
    lblNextDate->setText(db1->ExecuteCommand(Sql("SELECT 'Next Date  ' + CONVERT(varchar(10), Auto_Planning_Next_Date, "
                                                 "101) FROM ContactMaster WHERE Contact_ID = ? AND Auto_Planning <> "
                                                 "'N' AND Auto_Planning_Next_Date > '19000101'",
                                                 ID())));
}

// ---- The division

void TfrmContMaster::LookupDivision()
{
    QString customer;
    if (!LookUpDivision(*pdeDivision, customer))
        return;
    DivisionExit();
    pdeSalutation->SetFocus();
}

void TfrmContMaster::DivisionExit()
{
    const QString division = pdeDivision->GetEditText();
    if (division == FLastValidDivisionID)
        return;
    FLastValidDivisionID = division;
    lblDivision->clear();
    if (division.isEmpty())
        return;
    GetDivisionNAP(division, *lblDivision);
    TakeAddressOfDivision();
}

void TfrmContMaster::TakeAddressOfDivision()
{
    const QString division = pdeDivision->GetEditText();
    const QStringList place = db1->GetArrayString(
        Sql("SELECT Address1, Address2, PostalCode, PostalCodePlus, GeoLocationKey, Phone, Facsimile, "
            "InternetHTTPWeb, InternetSMTPEmail FROM DivisionMaster WHERE Division_ID = ?",
            division));
    if (division.isEmpty())
        return;
    pdeAddress1->SetEditText(place[0]);
    pdeAddress2->SetEditText(place[1]);
    pdeGeoLocationKey->SetEditText(place[4]);
    const QString before = pdePostalCode->GetLEditText();
    FillGeoLocationBlock(FPlace);
    pdePostalCode->setLEditText(before); // the new code is a change
    pdePostalCode->SetEditText(place[2]);
    pdePostalCodePlus->SetEditText(place[3]);
    pdmePhone->SetEditText(place[5]);
    pdmeFacsimile->SetEditText(place[6]);
    if (FWasNew && db1->ConfigSysYesNo("Korvel\\System\\DefaultEmailAddress")) {
        pdeWWW->SetEditText(place[7]);
        pdeEmail->SetEditText(place[8]);
    }
}

// An employee who becomes a contact is one person from then on.
void TfrmContMaster::bSaveClick()
{
    const bool isNew = ID().isEmpty();
    TClientForm::bSaveClick();
    if (isNew && !ID().isEmpty() && !FEmployeeID.isEmpty())
        db1->ExecuteCommand(
            Sql("UPDATE EmployeeMaster SET PERSON_ID = ? WHERE Employee_ID = ?", ID(), std::exchange(FEmployeeID, {})));
}
