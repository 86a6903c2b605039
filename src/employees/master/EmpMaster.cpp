#include "employees/master/EmpMaster.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "platform/forms/DoubleClick.h"
#include "platform/forms/Handler.h"
#include "platform/system/OpenUrl.h"
#include "screens/dialogs/AlertBox.h"
#include "screens/register/WindowQueue.h"

// ---- Loaders

// The context is the page to begin with; More may hold the contact whom a new employee also is.
static void OpenMaster(const TOpenRequest &request)
{
    const QString &employeeId = request.Key, &initialTab = request.Context, contactId = request.More.value(0);
    // A new employee whom nobody has saved yet is gone on with.
    const bool isNew = employeeId.isEmpty() && contactId.isEmpty() && !TWizard::Opening;
    bool wasOpen = true;
    auto *screen = OpenInQueue<TfrmEmpMaster>(
        [&](auto &open) { return isNew ? open.ID().isEmpty() && !open.Wizard() : open.IsOpenFor(employeeId); },
        [&](auto &made) {
            wasOpen = false;
            made.Prepare(initialTab, contactId);
            return made.Open(employeeId);
        });
    if (screen && wasOpen && !initialTab.isEmpty())
        screen->GoToInitialTab(initialTab);
}

static const ScreenEntered MasterEntered{{.Loader = TLoader::LoadEmployeeMasterForm,
                                          .ScreenID = "EM01",
                                          .Open = OpenMaster,
                                          .Sample = {.Key = "00000001"},
                                          .Of = KeyOf("EM")}};

void LoadEmployeeMasterForm(const QString &employeeId, const QString &initialTab, const QString &contactId)
{
    OpenScreen(TLoader::LoadEmployeeMasterForm, {.Key = employeeId, .Context = initialTab, .More = {contactId}});
}

// ---- Design

TfrmEmpMaster::TfrmEmpMaster() : TEmployeeRecordForm("EM01")
{
    FFormName = "frmEmployeeMaster";
    Calendar.EmployeeName = Biography.EmployeeName = Background.EmployeeName = [this] { return FullName(); };
}

void TfrmEmpMaster::Design()
{
    SetCaption("Employee Master");
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(850, this)); // lower on a small desktop
    if (db1->ConfigSysYesNo(Setting::MaximizeEmployeeMaster))
        SetWindowState(TWindowState::Maximized);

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
    resume.Add(btnGenerateResume, "&Generate Resume").OnClick([this] { GenerateResume(); });
    resume.Add(ResumeRTF);

    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.3);
    LabelEmployeeInfo->setFont(large);
    lblUpdatedResume->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    EmployeeLabel2->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    lblUpdatedResume->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);

    MakeOptions();
    pcEmployeeMaster->OnChange = [this] { LoadPage(); };
    FApproval.OnChange = [this] { ShowApproval(); };
    lasthot->setToolTip("Double-click to clear the hot-list status");
    OnDoubleClick(lasthot, [this] { ClearHotList(); });
    OnDoubleClick(lblUpdatedResume, [this] { ShowResumeStatus(); });
    lblUpdatedResume->setContextMenuPolicy(Qt::ActionsContextMenu);
    On(lblUpdatedResume->addAction("View / Change Resume Status"), &QAction::triggered, [this] { ShowResumeStatus(); });
}

void TfrmEmpMaster::DesignMainPage(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    DesignPerson(left);

    Page &control = right.Group(" Control ");
    control.Add(pdcbStatus, "Status", "status").Required().Codes("io_employeestatus").OnChange([this] {
        ShowStatus();
    });
    control.Beside(lbstatus);
    control.Add(pdcbBranch, "Branch", "branch_id").Required().Codes("cfg_branchProfile");
    control.Add(pdcbUserOwner, "User Owner", "UserOwner").Required().Codes("cfg_UserProfile");
    control.Add(pdcbIsApproved, "Approved").NotSaved();
    control.Beside(LabelApproved);
    control.Add(lasthot);
    DesignPlacement(right.Group(" Placement "));
    DesignSource(right.Group(" Source "));

    Page &internet = right.Group(" Internet ");
    internet.Add(pdeInternetPassword, "PIN", "InternetPassword").Length(10).Password();
    internet.Beside(lblWebID);
    internet.Add(pdeSSN4, "SSN4").Length(4).ReadOnly().NotSaved();
    internet.Add(pdeRecruitingSourceDetail, "Recruiter", "Recruiting_Source_Detail")
        .Length(50)
        .Table("EmployeeApplication")
        .NotSaved();
    DesignCustomFields(right.Group(" Custom "));

    page.Unseen(pdeCalcEndDate, "CALC_Estimated_End").NotSaved();
    page.Unseen(hotdate, "hotdate").Null();
    page.Unseen(hotcomment, "hotcomment");
    page.Unseen(pdmeApprovalPending, "ApprovalPending").Null();
    page.Unseen(pdeApprovalPendingType, "ApprovalPendingType");
    page.Unseen(pdZozuDudidId, "ZozuDudidId").NotSaved(); // the service gives it
}

void TfrmEmpMaster::DesignInternetPage(Page &page)
{
    Portal.Design(page.Group(" Wrenlow "));
    Page &internet = page.Group(" Internet ");
    internet.Add(email, "Primary Email", "InternetSMTPEMail").Length(75).Mail().OnExit([this] { AllowMail(); });
    internet.Add(email2, "Other Email", "email_2").Length(75).Mail();
    SetVisible(internet.New<TJexButton>("bosync", "Export to Outlook").Hint("Export to Outlook").OnClick([this] {
        OpenScreen(TLoader::AddOrUpdateEmployeeFolderItem, {.Key = FID});
    }),
               User.MSOutlookAccessOK && ContactSynch);
    internet.Add(www, "WWW", "InternetHTTPWeb").Length(200);
    internet.Add(www2, "WWW Other", "InternetHTTPWeb2").Length(200);
    internet.Add(pbZozuDudid, "View in ZozuDudid").Hint("View in ZozuDudid").OnClick([this] {
        ShowUrl(g_sZozuDudidURL + "/web/rec/displayCandidate/" + pdZozuDudidId->GetEditText() + '/');
    });
    Page &other = page.Group(" Other ");
    other.Add(pdedEmployeeNumber, "Badge Number", "EmployeeNumber").Width(80).Numeric().ReadOnly().AlignRight();
    other.Add(pdmemoalertmessage, "Alert Message", "alert_message").Length(254).Lines(4);
}

void TfrmEmpMaster::DesignEmergencyContactPage(Page &page)
{
    page.Add(pdeECFName, "First Name", "EmergencyContact_First_Name").Length(30);
    page.Add(pdeECLName, "Last Name", "EmergencyContact_Last_Name").Length(30);
    page.Add(pdeECAddress1, "Address 1", "EmergencyContact_Address1").Length(50);
    page.Add(pdeECAddress2, "Address 2", "EmergencyContact_Address2").Length(30);
    page.Add(pdeECPostalCode, "Postal Code", "EmergencyContact_PostalCode").Length(6).OnExit([this] {
        LeavePostal(FEmergency);
    });
    page.Beside(pdeECPostalCodePlus, "", "EmergencyContact_PostalCodePlus").Length(4).Lookup([this] {
        LookupPostal(FEmergency);
    });
    page.Add(lblECCityState);
    page.Beside(lblECCounty);
    page.Beside(lblECCountry);
    page.Add(pdmeECPhoneWork, "Work Phone", "EmergencyContact_PhoneWork");
    page.Add(pdmeECPhoneEvening, "Evening Phone", "EmergencyContact_PhoneEvening");
    page.Add(pdmeECPhoneDaytime, "Daytime Phone", "EmergencyContact_PhoneDaytime");
    page.Add(pdeECEmail, "Email", "EmergencyContact_Email").Length(75).Mail();
    page.Add(pdeECRelationship, "Relationship", "EmergencyContact_Relationship").Length(254).Lines(4);
    page.Unseen(pdeECGeoLocationKey, "EmergencyContact_GeoLocationKey").Numeric().Initial("0");
    pdeECPostalCode->SetOnLookup([this] { LookupPostal(FEmergency); });
}

// ---- Opening

void TfrmEmpMaster::Prepare(const QString &initialTab, const QString &contactId)
{
    FInitialTab = initialTab;
    FContactID = contactId;
}

void TfrmEmpMaster::GoToInitialTab(const QString &caption)
{
    pcEmployeeMaster->SetActivePage(AdvOfficePageByName(pcEmployeeMaster, caption));
}

void TfrmEmpMaster::FormShow()
{
    TEmployeeRecordForm::FormShow();
    if (!Wizard() && !FWasNew)
        SetCaption(QString("%1 - %2      %3").arg(FCaptionHeader, FullName(), FID));
    if (const QString tab = std::exchange(FInitialTab, {}); !tab.isEmpty())
        Guarded([&] { GoToInitialTab(tab); }); // the screen opens all the same
    else if (BIOFirst && !FWasNew)
        pcEmployeeMaster->SetActivePage(BiographyTab);
    else {
        pcEmployeeMaster->SetActivePage(GeneralInfoTabSheet);
        SetActiveControl(pdeSalutation->GetEdt());
    }
    ShowHideContactMenuItems();
    CheckDeleteEmployeeSecurity();
    if (const QString alert = pdmemoalertmessage->GetMemoText(); !alert.isEmpty() && !FWasNew)
        Later(this, [this, alert] { EmployeeAlert(FID, alert); });
}

void TfrmEmpMaster::AllowChanges(bool allowed)
{
    TEmployeeRecordForm::AllowChanges(allowed);
    Biography.AllowChanges(allowed);
    Calendar.AllowChanges(allowed);
    SetEnabled(btnGenerateResume, allowed && !FWasNew);
}

void TfrmEmpMaster::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (pcEmployeeMaster->ActivePage() == tsCalendar && Calendar.TakeKey(key, shift))
        key = 0;
    else
        TEmployeeRecordForm::FormKeyDown(key, shift);
}

// ---- Loading

bool TfrmEmpMaster::ReadFields()
{
    FLoadingRecord = true;
    for (QLabel *label : {lblMCityState, lblMCounty, lblMCountry, lblRCityState, lblRCounty, lblRCountry,
                          lblECCityState, lblECCounty, lblECCountry})
        label->clear();
    return TEmployeeRecordForm::ReadFields();
}

void TfrmEmpMaster::PrepareNewRecord()
{
    SetDefaults();
    pdeECGeoLocationKey->SetEditText(pdeMGeoLocationKey->GetEditText());
    if (FContactID.isEmpty())
        return;
    const auto [address, approvalPending] = LoadFromContact(FContactID);
    email2->SetEditText(address);
    FApproval.SetApproved(approvalPending.isEmpty());
}

void TfrmEmpMaster::ShowRelated()
{
    SetUserDefinableLabels();
    if (!FWasNew) {
        FillAddressInfo();
        FillGeoLocationBlock(FEmergency);
    }
    SetEnabled(pdePlacementComment, pdcbOther->GetChecked());
    FApproval.Show();
    LoadPortalData();
    Resume.Load(FID);
    Biography.Load(FID);
    InitializeSpecialties();
    LockResidence();
    if (Wizard()) { // the database begins with an active employee
        pdcbStatus->SetItems({"Directed Add"});
        pdcbStatus->SetItemIndex(0);
        pdcbStatus->A_IncludeWhenSave = false;
        SetEnabled(pdcbStatus, false);
    }
    AdjustEmployeeInfoAndApprovedLabel();
    ShowPages();
    FLoadingRecord = false;
}

void TfrmEmpMaster::ShowPages()
{
    tsCalendar->SetTabVisible(!db1->ConfigSysYesNo(Setting::BackOfficeCompatibility));
    tsBackgroundCheck->SetTabVisible(User.IsBackgroundCheckRequestAllowed || User.IsBackgroundCheckResultsAllowed);
    tsOnboarding->SetTabVisible(Allows("EM01-ONBOARDTAB", stReadWriteChangeDelete));
    FUnread = {tsCalendar, tsBackgroundCheck, tsOnboarding};
    Calendar.ClearChange();
    LoadPage();
}

void TfrmEmpMaster::LoadPage()
{
    const TTabSheet *page = pcEmployeeMaster->ActivePage();
    if (std::erase(FUnread, page) == 0)
        return;
    if (page == tsCalendar)
        Calendar.Load(FID);
    else if (page == tsBackgroundCheck)
        Background.Load(FID);
    else
        Onboarding.Load(FID);
}

void TfrmEmpMaster::LoadPortalData()
{
    lblWebID->setText(FWasNew ? QString("ID: NOT ASSIGNED") : "ID: E" + FID.trimmed());
    ShowPortalAccess();
    const QStringList application = db1->GetNColumnsToList(
        Sql("SELECT Recruiting_Source_Detail FROM EmployeeApplication WHERE EMPLOYEE_ID = ?", FID));
    pdeRecruitingSourceDetail->setLEditText(application.value(0));
    pdeRecruitingSourceDetail->SetIsReadOnly(application.isEmpty()); // there is no row that could take it
    SetEnabled(pdeRecruitingSourceDetail, !application.isEmpty());
    Portal.Show(FWasNew || Wizard() ? QString() : FID);
    SetEnabled(pbZozuDudid, KnownToService());
}

// ---- The labels above the pages

void UpdateEmployeeInformation(const QString &employeeId)
{
    if (auto *employee = g_wq.FindForm<TfrmEmpMaster>([&](auto &open) { return open.ID() == employeeId; }))
        employee->AdjustEmployeeInfoAndApprovedLabel();
}

void TfrmEmpMaster::AdjustEmployeeInfoAndApprovedLabel()
{
    const QString last = pdeLName->GetEditText(), first = pdeFName->GetEditText();
    LabelEmployeeInfo->setText(last.isEmpty() && first.isEmpty() ? QString("New Employee") : last + ", " + first);

    QStringList states;
    if (pdcbStatus->GetCDCode() == u"2")
        states << "Inactive";
    const bool approved = pdcbIsApproved->GetChecked();
    ShowApproval();
    if (!approved)
        states << "Not Approved";
    const TNamedRow counts = db1->Row(Sql("SELECT Assignment_Active_Count, Assignment_Active_SoftBooked_Count, "
                                          "CALC_Estimated_End FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
                                          FID));
    pdeCalcEndDate->LoadValue(counts.Text("CALC_Estimated_End"));
    const QString end = DateText(pdeCalcEndDate->GetDate());
    if (counts.Number("Assignment_Active_Count") > 0)
        states << (end.isEmpty() ? "On Assignment" : "On Assignment - Ends " + end);
    if (counts.Number("Assignment_Active_SoftBooked_Count") > 0 && !IncludeSoftBooked)
        states << "In Processing";
    const QString onboarding =
        db1->ExecuteCommand(Sql("SELECT RTRIM(R.last_status) + ' - ' + S.name FROM ONBOARDING_REQUESTS R "
                                "JOIN ONBOARDING_STATUS_CODES S ON S.onboarding_status_id = R.last_status "
                                "WHERE R.EMPLOYEE_ID = ?",
                                FID));
    EmployeeLabel2->setText(states.join(" - ") + (onboarding.isEmpty() ? QString() : '\n' + onboarding));
    SetVisible(EmployeeLabel2, !EmployeeLabel2->text().isEmpty());
    ShowStatus();
    ShowResumeCounts();
    ShowHotList();
}

void TfrmEmpMaster::ShowApproval()
{
    LabelApproved->setText(pdcbIsApproved->GetChecked() ? QString()
                                                        : "Pending Since " + pdmeApprovalPending->GetEditText());
}

void TfrmEmpMaster::ShowStatus()
{
    const QString description = pdcbStatus->GetEditText().section("- ", 1).trimmed();
    lbstatus->setText(description.isEmpty() ? QString() : '[' + description + ']');
}

void TfrmEmpMaster::ShowResumeCounts()
{
    QString text = "(No Resume on File)", hint = text;
    if (Resume.IsPresent()) {
        const QStringList counts = db1->GetArrayString(
            Sql("SELECT COUNT(*), COUNT(DISTINCT orderkey), (SELECT modifydatetime FROM Resume WHERE EMPLOYEE_ID = ?) "
                "FROM resumestatus WHERE EMPLOYEEKEY = ?",
                FID, FID));
        text = QString("Sendouts: %1, Orders: %2").arg(counts.value(0), counts.value(1));
        hint = "Resume last updated: " + counts.value(2);
    }
    if (!FWasNew) {
        if (db1->ConfigSysYesNo(Setting::ShowLastContact))
            text += ", Last Contact: " + db1->ExecuteCommand(Sql("EXECUTE GetEmployeeLastContact ?", FID));
        else
            text += ", DNSBs: " + db1->ExecuteCommand(Sql("SELECT COUNT(assignment_id) FROM OrderAssignment "
                                                          "WHERE DNSBCode <> 0 AND Employee_ID = ?",
                                                          FID));
    }
    lblUpdatedResume->setText(text);
    SetHint(lblUpdatedResume, hint);
}

void TfrmEmpMaster::ShowHotList()
{
    const QDate date = hotdate->GetDate();
    const int configured = db1->ConfigSysReadString(Setting::HotListDaysInRed).toInt();
    const int daysInRed = configured < 1 ? 15 : configured;
    const bool red = date.isValid() && date.daysTo(QDate::currentDate()) <= daysInRed;
    lasthot->setText(date.isValid()
                         ? QString("Last Hot Info: [%1] - %2").arg(hotdate->GetEditText(), hotcomment->GetEditText())
                         : QString("(Not in Hot List)"));
    QPalette colours = palette();
    if (red)
        colours.setColor(QPalette::WindowText, QColor(190, 30, 30));
    if (!LabelList.Assigning()) // then every caption is red
        lasthot->setPalette(colours);
}
