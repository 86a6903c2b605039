/*
 * Opens the employee master and fills it. A loader finds or makes the form; Open then sets the
 * key, LoadRecord reads the row into the fields that Design tied to columns, and a contact may be
 * laid over the result. That read also sets FWasNew, which later decides between defaults and
 * stored addresses, and which captions, pages and counts appear. FormShow has to come after Open,
 * because it uses the loaded name, the alert text and the tab name that Open put aside. The labels
 * above the pages are worked out last, from fields, the resume page and fresh queries.
 */
#include "employees/EmpMaster.h"

#include "controls/Page.h"
#include "controls/ScreenFields.h"
#include "controls/WindowLib.h"
#include "employees/employees.h"
#include "foundation/Database.h"
#include "foundation/FileRoutines.h"
#include "foundation/Globals.h"
#include "foundation/SqlText.h"
#include "foundation/User.h"
#include "platform/forms/Handler.h"
#include "platform/system/IniFile.h"
#include "screens/AlertBox.h"
#include "screens/ScreenRegister.h"
#include "screens/WindowQueue.h"
#include "screens/lookups/PickLists.h"

#include <QBoxLayout>

// ---- Loaders

void LoadEmployeeMasterForm(const QString &employeeId, const QString &initialTab, const QString &contactId)
{
    // An empty key stands for a new employee and skips the branch check. With a key, a failed
    // check ends the call before a window is looked for or made.
    if (!employeeId.isEmpty() && !CheckBranchSecurity("EM", employeeId))
        return;
    // The first function recognises a screen that already holds this employee; the second fills
    // one that has just been made. The key is compared as it stands, so a caller must pass it in
    // the form the screen keeps.
    auto *screen = OpenInQueue<TfrmEmpMaster>([&](auto &open) { return open.EmployeeID() == employeeId; },
                                              [&](auto &made) { made.Open(employeeId, initialTab, contactId); });
    // A screen that is already showing may be past its FormShow, where the tab kept by Open would
    // be used, so the page is changed here directly. The pointer is tested first because the queue
    // may hand back none.
    if (screen && screen->Showing() && !initialTab.isEmpty())
        screen->GoToInitialTab(initialTab);
}

// Starts the chain of screens with an empty employee master. Wizard mode must be set before Show,
// since FormShow asks for it when it decides on the caption.
void LoadDirectedAdd()
{
    // A negative answer means there is no window to be had, and nothing has been made yet that
    // would need clearing up.
    if (g_wq.NewWindow() < 0)
        return;
    auto *first = MakeForm<TfrmEmpMaster>();
    first->Open({}, {}, {});
    first->SetWizardMode(true);
    first->Show();
}

// Enters the loader under its name and screen ID when this static object is built. The Context of
// a request is passed on as the tab to open, so it has to be a tab name.
static const ScreenEntered MasterEntered{
    {.Loader = "LoadEmployeeMasterForm",
     .ScreenID = "EM01",
     .Open = [](const TOpenRequest &request) { LoadEmployeeMasterForm(request.Key, request.Context); },
     .Sample = {.Key = "00000001"}}};
// Shares EM01 with the entry above; the two differ in their Loader name. The request is ignored
// because a directed add starts without an employee.
static const ScreenEntered DirectedAddEntered{
    {.Loader = "LoadDirectedAdd", .ScreenID = "EM01", .Open = [](const TOpenRequest &) { LoadDirectedAdd(); }}};
// Makes and loads the screen for the given employee but does not show it or set wizard mode; that
// is left to whoever receives the returned pointer.
static const DirectedAddStep Step("EM01", [](const QString &employeeId) {
    auto *screen = MakeForm<TfrmEmpMaster>();
    screen->Open(employeeId, {}, {});
    return screen;
});

// ---- Design

TfrmEmpMaster::TfrmEmpMaster()
{
    setObjectName("frmEmpMaster");
    HereIAm1->SetScreenID("EM01");
    // Differs from the object name set above, so one cannot stand in for the other where a form is
    // looked up by name.
    FFormName = "frmEmployeeMaster";
    // The pages get a function instead of a text: the name fields are still empty here, and a call
    // made later sees what has been loaded or typed since.
    const auto name = [this] { return FullName(); };
    Resume.EmployeeName = name;
    Biography.EmployeeName = name;
}

// Lays out the pages first and connects the handlers afterwards. A table name given to a Page goes
// with the column names in its Add calls, and LoadRecord gathers the fields by that same table.
// The resume page has no table, as Resume loads itself.
void TfrmEmpMaster::Design()
{
    SetCaption("Employee Master");
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(850, this)); // lower on a small desktop

    Page screen(Content());
    Page &header = screen.Row();
    header.Add(LabelEmployeeInfo);
    header.Add(lblUpdatedResume);
    header.Add(EmployeeLabel2);
    screen.Add(pcEmployeeMaster);

    Page main(GeneralInfoTabSheet, "EmployeeMaster");
    DesignMainPage(main);
    Page internet(WebOptionsTabSheet, "EmployeeMaster");
    DesignInternetPage(internet);
    Page emergency(tsEmergencyContact, "EmployeeMaster");
    DesignEmergencyContactPage(emergency);
    Page resume(ResumeTabSheet);
    resume.Add(ResumeRTF);

    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.3);
    LabelEmployeeInfo->setFont(large);
    lblUpdatedResume->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    EmployeeLabel2->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    lblUpdatedResume->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);

    MakeOptions();
    ConnectAddresses();
    pdcbIsApproved->SetOnClick([this] { ApprovedClicked(); });
    // Unticking locks the comment and empties it, so no text stays behind for a placement that no
    // longer applies. LoadRecord sets the enabled state again to suit the loaded record.
    pdcbOther->SetOnClick([this] {
        SetEnabled(pdePlacementComment, pdcbOther->GetChecked());
        if (!pdcbOther->GetChecked())
            pdePlacementComment->Clear();
    });
    lasthot->setToolTip("Double-click to clear the hot-list status");
    // A QLabel has no signal for a double click, so the form watches the label's events in
    // eventFilter.
    lasthot->installEventFilter(this);
}

// Fields marked NotSaved are shown but stay out of the save of this table; those added with Unseen
// travel with the record without a place on the page.
void TfrmEmpMaster::DesignMainPage(Page &page)
{
    Page &left = page.Column(), &right = page.Column();

    left.Add(pdeSalutation, "Salutation", "Salutation").Length(15).Lookup([this] { LookupSalutation(*pdeSalutation); });
    left.Add(pdeFName, "First Name", "First_name").Length(20).Required();
    left.Add(pdeMName, "Middle Name", "Middle_Name").Length(20);
    left.Add(pdeLName, "Last Name", "Last_name").Length(25).Required();
    left.Add(pdeNickName, "Nickname", "nickname").Length(20);
    left.Add(pdcbClassification, "Classification", "Classification")
        .Required()
        .Codes("CodeEmployeeClassification")
        .Sorted();
    left.Add(pdeServiceArea, "Service Areas", "service_area").Length(50).Required().Lookup([this] {
        LookUpServiceArea(*pdeServiceArea);
    });
    left.Add(pdeSpecialty, "Specialty", "Specialty").Length(50).Lookup([this] { LookupSpecialty(); });
    DesignAddresses(left.Stack());

    Page &telephone = left.Group(" Telephone ");
    telephone.Add(pdmePhone, "Phone", "Phone");
    telephone.Add(pdmePhone2, "Phone 2", "Phone2");
    telephone.Beside(pdePhone2Label, "", "Phone2Label").Length(15);
    telephone.Add(pdmePhone3, "Phone 3", "Phone3");
    telephone.Beside(pdePhone3Label, "", "Phone3Label").Length(15);
    telephone.Add(pdeFacsimile, "Facsimile", "Facsimile");
    telephone.Add(pdeMobilePhone, "Cell", "MobilePhone");
    telephone.Add(pdcbSMSCarrier, "Carrier", "SMSCarrier").Codes("CodeSMSCarrier");

    Page &control = right.Group(" Control ");
    control.Add(pdcbStatus, "Status", "status").Required().Codes("io_employeestatus");
    control.Add(pdcbBranch, "Branch", "branch_id").Required().Codes("cfg_branchProfile");
    control.Add(pdcbUserOwner, "User Owner", "UserOwner").Required().Codes("cfg_UserProfile");
    // Has no column of its own. The tick is derived from ApprovalPending: a valid date there means
    // that approval is still awaited.
    control.Add(pdcbIsApproved, "Approved").NotSaved();
    control.Beside(LabelApproved);
    control.Add(lasthot);

    Page &placement = right.Group(" Placement ");
    placement.Add(pdcbTemporary, "Temporary", "PlacementTemporary").CaptionRight();
    placement.Beside(pdcbTempToHire, "Temporary To Hire", "PlacementTemporaryToHire").CaptionRight();
    placement.Add(pdcbContract, "Contract", "PlacementContract").CaptionRight();
    placement.Beside(pdcbCareer, "Career", "PlacementCareer").CaptionRight();
    placement.Add(pdcbOther, "Other", "PlacementOther").CaptionRight();
    placement.Beside(pdePlacementComment, "", "PlacementComment").Length(50);

    Page &source = right.Group(" Source ");
    source.Add(pdcbSource, "Source", "Source").Codes("CodeSourceEmployee");
    source.Add(pdeSourceComment, "Source Comment", "Sourcecomment").Length(50);
    source.Add(pdmeSourceDate, "Source Date", "sourceDate");

    Page &internet = right.Group(" Internet ");
    internet.Add(pdeInternetPassword, "PIN", "InternetPassword").Length(10).Password();
    internet.Beside(lblWebID);
    // Filled by LoadPortalData from the payroll table, which is why it can neither be edited nor
    // saved here.
    internet.Add(pdeSSN4, "SSN4").Length(4).ReadOnly().NotSaved();
    // Belongs to another table than the rest of the page, so the ordinary load and save pass it
    // by; LoadPortalData reads it and decides whether it may be edited.
    internet.Add(pdeRecruitingSourceDetail, "Recruiter", "Recruiting_Source_Detail")
        .Length(50)
        .Table("EmployeeApplication")
        .NotSaved();

    Page &custom = right.Group(" Custom ");
    custom.Add(pdeUser1, "UD 1", "userdefined1").Length(50);
    custom.Add(pdeUser2, "UD 2", "userdefined2").Length(50);
    custom.Add(pdeUser3, "UD 3", "userdefined3").Length(50);
    custom.Add(pdeUser4, "UD 4", "UserDefined4").Length(75).Width(190);
    custom.Beside(pdeUser4Label, "", "UserDefined4Label").Length(15).Width(110);
    custom.Add(pdeUser5, "UD 5", "userdefined5").Length(75).Width(190);
    custom.Beside(pdeUser5Label, "", "UserDefined5Label").Length(15).Width(110);

    // The place keys start at "0", so that a numeric column does not meet an empty text when no
    // place has been chosen.
    page.Unseen(pdeMGeoLocationKey, "GeoLocationKey").Numeric().Initial("0");
    page.Unseen(pdeRGeoLocationKey, "ResidenceGeoLocationKey").Numeric().Initial("0");
    // Read for the "On Assignment - Ends" text above the pages, and not written back.
    page.Unseen(pdeCalcEndDate, "CALC_Estimated_End").NotSaved();
    page.Unseen(pdeWebRegistrationCode, "WebRegistrationCode");
    page.Unseen(hotdate, "hotdate").Null();
    page.Unseen(hotcomment, "hotcomment");
    page.Unseen(pdmeApprovalPending, "ApprovalPending").Null();
    page.Unseen(pdeApprovalPendingType, "ApprovalPendingType");
    page.Unseen(pdePERSON_ID, "PERSON_ID").Null();
    SetVisible(FSpecialtyGrid, false);
}

// Both addresses share one place: the buttons change from one to the other.
void TfrmEmpMaster::DesignAddresses(Page &addresses)
{
    // Takes the labels as city, county, country, whereas TPostalFields lists country before
    // county. Mind the difference when adding an address.
    const auto placeLine = [](Page &group, QLabel *city, QLabel *county, QLabel *country) {
        Page &line = group.Row();
        line.Add(city);
        line.Add(county);
        line.Add(country);
    };
    Page &mailing = addresses.Group(gbMailing, " Mailing Address ");
    mailing.Add(pdeMAddress1, "Address 1", "address1").Length(30);
    mailing.Add(pdeMAddress2, "Address 2", "address2").Length(30);
    mailing.Add(pdeMPostal, "Postal Code", "postalcode").Length(6).Required();
    // The lookup button sits on the second part of the code but works on the whole mailing address
    // through FMailing.
    mailing.Beside(pdeMPostalPlus, "", "Postalcodeplus").Length(4).Lookup([this] { LookupPostal(FMailing); });
    placeLine(mailing, lblMCityState, lblMCounty, lblMCountry);
    mailing.Add(ckResidence, "&Same Residence Address").CaptionRight().NotSaved();
    mailing.Add(btnShowResidenceAddress, "Show &Residence Address").OnClick([this] { ShowAddress(true); });

    Page &residence = addresses.Group(gbResidence, " Residence Address ");
    residence.Add(pdeRAddress1, "Address 1", "Residenceaddress1").Length(30);
    residence.Add(pdeRAddress2, "Address 2", "Residenceaddress2").Length(30);
    residence.Add(pdeRPostal, "Postal Code", "Residencepostalcode").Length(6).Required();
    residence.Beside(pdeRPostalPlus, "", "ResidencePostalcodeplus").Length(4);
    placeLine(residence, lblRCityState, lblRCounty, lblRCountry);
    residence.Add(btnShowMailingAddress, "Show &Mailing Address").OnClick([this] { ShowAddress(false); });
    // Both groups lie in one stack, so one must be hidden from the start; the mailing address is
    // what a user sees first.
    SetVisible(gbResidence, false);
}

void TfrmEmpMaster::DesignInternetPage(Page &page)
{
    Page &internet = page.Group(" Internet ");
    internet.Add(email, "Primary Email", "InternetSMTPEMail").Length(75).Mail();
    internet.Add(email2, "Other Email", "email_2").Length(75).Mail();
    internet.Add(www, "WWW", "InternetHTTPWeb").Length(200);
    internet.Add(www2, "WWW Other", "InternetHTTPWeb2").Length(200);
    Page &other = page.Group(" Other ");
    other.Add(pdedEmployeeNumber, "Badge Number", "EmployeeNumber").Width(80).Numeric().ReadOnly().AlignRight();
    // A text entered here pops up when an existing employee is opened; see FormShow.
    other.Add(pdmemoalertmessage, "Alert Message", "alert_message").Length(254).Lines(4);
}

void TfrmEmpMaster::DesignEmergencyContactPage(Page &page)
{
    page.Add(pdeECFName, "First Name", "EmergencyContact_First_Name").Length(30);
    page.Add(pdeECLName, "Last Name", "EmergencyContact_Last_Name").Length(30);
    page.Add(pdeECAddress1, "Address 1", "EmergencyContact_Address1").Length(50);
    page.Add(pdeECAddress2, "Address 2", "EmergencyContact_Address2").Length(30);
    page.Add(pdeECPostalCode, "Postal Code", "EmergencyContact_PostalCode").Length(6);
    page.Beside(pdeECPostalCodePlus, "", "EmergencyContact_PostalCodePlus").Length(4).Lookup([this] {
        LookupPostal(FEmergency);
    });
    Page &place = page.Row();
    place.Add(lblECCityState);
    place.Add(lblECCounty);
    place.Add(lblECCountry);
    page.Add(pdmeECPhoneWork, "Work Phone", "EmergencyContact_PhoneWork");
    page.Add(pdmeECPhoneEvening, "Evening Phone", "EmergencyContact_PhoneEvening");
    page.Add(pdmeECPhoneDaytime, "Daytime Phone", "EmergencyContact_PhoneDaytime");
    page.Add(pdeECEmail, "Email", "EmergencyContact_Email").Length(75).Mail();
    page.Add(pdeECRelationship, "Relationship", "EmergencyContact_Relationship").Length(254).Lines(4);
    // Unseen partner of the postal code above; FEmergency ties the two to the place labels.
    page.Unseen(pdeECGeoLocationKey, "EmergencyContact_GeoLocationKey").Numeric().Initial("0");
}

// ---- Opening

void TfrmEmpMaster::Open(const QString &employeeId, const QString &initialTab, const QString &contactId)
{
    // The order matters: LoadRecord selects by the key set here, and the contact comes last
    // because loading the record would overwrite what it fills in.
    SetEmployeeID(employeeId);
    FInitialTab = initialTab;
    LoadRecord();
    if (!contactId.isEmpty())
        LoadFromContact(contactId);
}

// Keeps FFormKey equal to the employee ID, so the key must be changed through this method and not
// by assigning FEmployeeID.
void TfrmEmpMaster::SetEmployeeID(const QString &key)
{
    TBaseFormDirectedAdd::SetEmployeeID(key);
    FFormKey = key;
}

void TfrmEmpMaster::GoToInitialTab(const QString &caption)
{
    pcEmployeeMaster->SetActivePage(AdvOfficePageByName(pcEmployeeMaster, caption));
}

void TfrmEmpMaster::FormShow()
{
    TBaseFormDirectedAdd::FormShow();
    // A new record and a wizard step keep the plain caption from Design, as a new record has no
    // name or ID to show yet.
    if (!WizardMode() && !FWasNew)
        SetCaption(QString("%1 - %2      %3").arg(FCaptionHeader, FullName(), FEmployeeID));
    // The exchange empties FInitialTab, so showing the form again does not jump back to that tab.
    // A requested tab goes before BIOFirst, and without either the cursor is put in the first
    // field.
    if (const QString tab = std::exchange(FInitialTab, {}); !tab.isEmpty())
        Guarded([&] { GoToInitialTab(tab); }); // the screen opens all the same
    else if (BIOFirst && !FWasNew)
        pcEmployeeMaster->SetActivePage(BiographyTab);
    else
        SetActiveControl(pdeSalutation->GetEdt());
    ShowHideContactMenuItems();
    CheckDeleteEmployeeSecurity();
    // The alert waits until the form has finished showing. Its text is captured by value, so later
    // edits of the memo do not change what is displayed.
    if (const QString alert = pdmemoalertmessage->GetMemoText(); !alert.isEmpty() && !FWasNew)
        Later(this, [this, alert] { EmployeeAlert(FEmployeeID, alert); });
}

// The resume page can refuse to close. The action then becomes None and the base class is not
// called, so its closing work does not run on a form that stays open.
void TfrmEmpMaster::FormClose(TCloseAction &action)
{
    if (!Resume.MayClose())
        action = TCloseAction::None;
    else
        TBaseFormDirectedAdd::FormClose(action);
}

// ---- Loading

void TfrmEmpMaster::LoadRecord()
{
    // Marks the time in which fields change through loading and not through the user. An early
    // return added below would have to reset it.
    FLoadingRecord = true;
    // These labels are not bound to columns, so the read does not refresh them. Without clearing,
    // a new record would still show the places of the one before.
    for (QLabel *label : {lblMCityState, lblMCounty, lblMCountry, lblRCityState, lblRCounty, lblRCountry,
                          lblECCityState, lblECCounty, lblECCountry})
        label->clear();
    // GetFields answers true when the record is a new one, and the rest of the load depends on
    // that answer.
    FWasNew =
        GetFields(JexPanelFieldNames(this, "EmployeeMaster", Sql("EMPLOYEE_ID = ?", FEmployeeID), true), {}, this);
    SetUserDefinableLabels();
    if (FWasNew)
        PrepareNewRecord();
    else
        FillAddressInfo();
    SetEnabled(pdePlacementComment, pdcbOther->GetChecked());
    // Set without the event, or loading would run ApprovedClicked as if the user had decided. A
    // record with a pending date comes up unticked, one without comes up ticked.
    pdcbIsApproved->SetStateWithNoEvent(!pdmeApprovalPending->GetDate().isValid());
    LoadPortalData();
    Resume.Load(FEmployeeID);
    Biography.Load(FEmployeeID);
    InitializeSpecialties();
    // Reset after the fields are filled, so that the load itself does not count as a change of
    // approval.
    FApprovalChanged = false;
    SetIDVariablesAndLockRow(FEmployeeID, FEmployeeID);
    SetButtons(!FWasNew);
    LockPostalCode();
    // Must follow the steps above: it reads the approval box, the hot date and whether Resume has
    // found a resume.
    AdjustEmployeeInfoAndApprovedLabel();
    FLoadingRecord = false;
}

void TfrmEmpMaster::PrepareNewRecord()
{
    User.SelectBranch(*pdcbBranch);
    User.SelectUser(*pdcbUserOwner);
    // One configured place serves as the starting key for mailing, residence and emergency
    // contact; without a setting they get "0".
    const QString place = db1->ConfigSysReadString("Defaults\\System\\GeoLocationKey").trimmed();
    for (TJexxEdit *key : {pdeMGeoLocationKey, pdeRGeoLocationKey, pdeECGeoLocationKey})
        key->SetEditText(place.isEmpty() ? "0" : place);
    pdeServiceArea->SetEditText(db1->ExecuteCommand("SELECT Code FROM IO_ServiceArea WHERE IsDefault = 1").trimmed());
    pdeSpecialty->SetEditText(
        db1->ExecuteCommand("SELECT Code FROM CodeEmployeeSpecialty WHERE IsDefault = 1").trimmed());
    // The flag and the box have to agree. The silent setter keeps the click handler out, and the
    // button is locked because there is no separate residence address to show yet.
    FSameResidence = true;
    ckResidence->SetStateWithNoEvent(true);
    SetEnabled(btnShowResidenceAddress, false);
    pdcbTemporary->SetChecked(db1->ConfigSysYesNo("Employee\\DefaultToTemp"));
}

void TfrmEmpMaster::LoadFromContact(const QString &contactId)
{
    // The CASE turns INACTIVE into a status code: 0 becomes 1, anything else becomes 2, which the
    // header label shows as "Inactive". A NULL also ends up as 2, since NULL = 0 is not true in
    // SQL.
    const QStringList contact = db1->GetArrayString(
        Sql("SELECT Salutation, First_Name, Middle_Name, Last_Name, NickName, MobilePhone, APPROVALPENDING, CASE WHEN "
            "INACTIVE = 0 THEN 1 ELSE 2 END, InternetSMTPEmail FROM ContactMaster WHERE CONTACT_ID = ?",
            contactId));
    // Nine columns are selected. A shorter list means that no contact was read, and the record
    // stays as loaded.
    if (contact.size() < 9)
        return;
    TJexxEdit *const names[] = {pdeSalutation, pdeFName, pdeMName, pdeLName, pdeNickName};
    // Relies on the first five columns of the query standing in the same order as the names array.
    for (int i = 0; i < 5; ++i)
        names[i]->SetEditText(contact[i]);
    pdeMobilePhone->SetEditText(contact[5]);
    pdcbIsApproved->SetChecked(contact[6].trimmed().isEmpty());
    pdcbStatus->SelectCode(contact[7].trimmed());
    // The contact's address goes into the other email; the primary one is left alone.
    email2->SetEditText(contact[8]);
    // Keeps the link to the contact. The menu items are brought up to date after it, not before.
    pdePERSON_ID->SetEditText(contactId);
    ShowHideContactMenuItems();
}

void TfrmEmpMaster::LoadPortalData()
{
    // The shown ID is the key with an E before it: 00000001 appears as "ID: E00000001".
    lblWebID->setText(FWasNew ? QString("ID: NOT ASSIGNED") : "ID: E" + FEmployeeID.trimmed());
    SetEnabled(pdeInternetPassword, FWasNew || User.IsInternetPasswordEdit);
    const QString number = db1->ExecuteCommand(
        Sql("SELECT SocialSecurityNumber FROM EmployeePRMaster WHERE EMPLOYEE_ID = ?", FEmployeeID));
    // Takes four characters from index 5, which are the last four of nine digits stored without
    // dashes: 123456789 gives 6789. If no number is found the result is empty.
    pdeSSN4->setLEditText(number.mid(5, 4));
    const QStringList application = db1->GetNColumnsToList(
        Sql("SELECT Recruiting_Source_Detail FROM EmployeeApplication WHERE EMPLOYEE_ID = ?", FEmployeeID));
    pdeRecruitingSourceDetail->setLEditText(application.value(0));
    pdeRecruitingSourceDetail->SetIsReadOnly(application.isEmpty()); // there is no row that could take it
    SetEnabled(pdeRecruitingSourceDetail, !application.isEmpty());
}

// The agency names its own fields. A telephone or field without a name has a free label beside it.
void TfrmEmpMaster::SetUserDefinableLabels()
{
    const TIniFile labels(CustomLabelINIFileName());
    const auto label = [&](const char *key, TJexPanel *field, TJexPanel *freeLabel = nullptr) {
        // A missing key leaves the field and its free label as designed. A key with an empty value
        // is different: the designed label stays and the free label is shown.
        if (!labels.ValueExists("CustomLabel", key))
            return;
        const QString text = labels.ReadString("CustomLabel", key);
        if (!text.isEmpty())
            field->SetLabel(text);
        if (freeLabel)
            SetVisible(freeLabel, text.isEmpty());
    };
    label("Employee_UD_1", pdeUser1);
    label("Employee_UD_2", pdeUser2);
    label("Employee_UD_3", pdeUser3);
    label("Employee_UD_4", pdeUser4);
    label("Employee_UD_5", pdeUser5);
    label("Employee_UD_Phone_1", pdmePhone2, pdePhone2Label);
    label("Employee_UD_Phone_2", pdmePhone3, pdePhone3Label);
    // These keys reach the same two fields as UD_4 and UD_5 above. As they run later, they win
    // when both are filled.
    label("Employee_UD_Email_Address_1", pdeUser4, pdeUser4Label);
    label("Employee_UD_Email_Address_2", pdeUser5, pdeUser5Label);
}

// ---- The labels above the pages

void TfrmEmpMaster::AdjustEmployeeInfoAndApprovedLabel()
{
    const QString last = pdeLName->GetEditText(), first = pdeFName->GetEditText();
    // With one name missing the comma remains: a last name of Smith alone gives "Smith, ".
    LabelEmployeeInfo->setText(last.isEmpty() && first.isEmpty() ? QString("New Employee") : last + ", " + first);

    QStringList states;
    if (pdcbStatus->GetCDCode() == u"2")
        states << "Inactive";
    const bool approved = pdcbIsApproved->GetChecked();
    LabelApproved->setText(approved ? QString() : "Pending Since " + pdmeApprovalPending->GetEditText());
    if (!approved)
        states << "Not Approved";
    // Asked from the database, not from the fields, because assignments may change while the
    // screen is open. Without a row, value() gives an empty text, which counts as 0.
    const QStringList counts =
        db1->GetArrayString(Sql("SELECT Assignment_Active_Count, Assignment_Active_SoftBooked_Count "
                                "FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
                                FEmployeeID));
    if (counts.value(0).toInt() > 0)
        states << "On Assignment - Ends " + pdeCalcEndDate->GetEditText().trimmed();
    if (counts.value(1).toInt() > 0 && !db1->ConfigSysYesNo("Korvel\\IncludeSoftBooked"))
        states << "In Processing";
    // An inactive employee awaiting approval reads "Inactive - Not Approved"; with no state the
    // label is hidden.
    EmployeeLabel2->setText(states.join(" - "));
    SetVisible(EmployeeLabel2, !states.isEmpty());
    ShowResumeCounts();
    ShowHotList();
}

void TfrmEmpMaster::ShowResumeCounts()
{
    QString text = "No Resume on File", hint = text;
    if (Resume.IsPresent()) {
        // Counts status rows as sendouts and their distinct orders: three rows on two orders read
        // "Sendouts: 3, Orders: 2". The ID is passed twice, for the inner and the outer query.
        const QStringList counts = db1->GetArrayString(Sql(
            "SELECT COUNT(*), COUNT(DISTINCT orderkey), (SELECT modifydatetime FROM Resume WHERE EMPLOYEE_ID = ?) FROM "
            "resumestatus WHERE EMPLOYEEKEY = ?",
            FEmployeeID, FEmployeeID));
        text = QString("Sendouts: %1, Orders: %2").arg(counts.value(0), counts.value(1));
        hint = "Resume last updated: " + counts.value(2);
    }
    if (!FWasNew) {
        // A setting chooses between the last contact and the DNSB count. A new employee has
        // neither, so the queries are skipped.
        if (db1->ConfigSysYesNo("Employee\\ShowLastContact"))
            text += ", Last Contact: " + db1->ExecuteCommand(Sql("EXECUTE GetEmployeeLastContact ?", FEmployeeID));
        else
            text += ", DNSBs: " + db1->ExecuteCommand(Sql("SELECT COUNT(assignment_id) FROM OrderAssignment WHERE "
                                                          "DNSBCode <> 0 AND Employee_ID = ?",
                                                          FEmployeeID));
    }
    lblUpdatedResume->setText(text);
    SetHint(lblUpdatedResume, hint);
}

void TfrmEmpMaster::ShowHotList()
{
    const QDate date = hotdate->GetDate();
    // A missing or unreadable setting converts to 0, and whatever is below 1 falls back to 15
    // days.
    const int configured = db1->ConfigSysReadString("Korvel\\Employee\\HotListDaysInRed").toInt();
    const int daysInRed = configured < 1 ? 15 : configured;
    // With 15 days, a date 15 days ago is still red and one 16 days ago is not. A future date
    // gives a negative distance and is red as well.
    const bool red = date.isValid() && date.daysTo(QDate::currentDate()) <= daysInRed;
    lasthot->setText(date.isValid()
                         ? QString("Last Hot Info: [%1] - %2").arg(hotdate->GetEditText(), hotcomment->GetEditText())
                         : QString("(Not in Hot List)"));
    // Starts from the form's own palette, so a red left from an earlier record goes away when the
    // date no longer calls for it.
    QPalette colours = palette();
    if (red)
        colours.setColor(QPalette::WindowText, QColor(190, 30, 30));
    lasthot->setPalette(colours);
}
