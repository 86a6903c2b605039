#include "employees/entry/EmpASAP.h"

#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "desktop/window/MainWindow.h"
#include "employees/details/SkillRows.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/Messages.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/PickLists.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>
#include <map>
#include <set>

// ---- Loaders

// The key is the contact who becomes an employee.
static const ScreenEntered Entered{{.Loader = TLoader::CreateEmployee,
                                    .ScreenID = "EN02",
                                    .Open = [](const TOpenRequest &request) { CreateEmployee(request.Key); },
                                    .Level = stReadWriteChange}};

void CreateEmployee(const QString &contactId)
{
    OpenInQueue<TfrmEmpASAP>([](auto &) { return false; },
                             [&](auto &screen) { return screen.CreateEmployeeFromLookup(contactId); });
}

void ReviewNewEmployee(const QString &employeeId)
{
    if (!CheckBranchSecurity("EM", employeeId))
        return;
    OpenInQueue<TfrmEmpASAP>([&](auto &open) { return open.IsOpenFor(employeeId); },
                             [&](auto &screen) { return screen.CreateWebEmployee(employeeId); });
}

// ---- Design

TfrmEmpASAP::TfrmEmpASAP() : TEmployeeRecordForm("EN02")
{
    Resume.OfNewEmployee = true;
}

void TfrmEmpASAP::Design()
{
    SetCaption("New Employee");
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(850, this));
    Page screen(Content());
    screen.Add(pcEmployee);

    auto *scrollBox = Own<QScrollArea>("DetailsScrollBox");
    scrollBox->setWidgetResizable(true);
    scrollBox->setFrameShape(QFrame::NoFrame);
    scrollBox->setWidget(new QWidget);
    auto *details = new QVBoxLayout(tsDetails);
    details->setContentsMargins(0, 0, 0, 0);
    details->addWidget(scrollBox);
    Page page(scrollBox->widget(), "EmployeeMaster");
    DesignEmployee(page);

    DesignBlock(page, Blocks[ApplicationBlock], "Application", [this](Page &block) {
        Application.DesignGeneral(block);
        block.Gap();
        Application.DesignScreening(block);
        block.Gap();
        Page &left = block.Column(), &right = block.Column();
        Application.DesignDisability(left);
        Application.DesignVeteran(right);
    });
    DesignBlock(page, Blocks[AvailabilityBlock], "Availability", [this](Page &block) {
        Page &left = block.Column(), &right = block.Column();
        Availability.DesignFirstDate(left);
        Availability.DesignConditions(left);
        Availability.DesignShifts(right);
        Availability.DesignRestrictions(right);
    });
    for (int i = 0; i < 2; ++i)
        DesignBlock(page, Blocks[Education1 + i], QString("Education %1").arg(i + 1),
                    [&](Page &block) { Education[i].Design(block); });
    for (int i = 0; i < 3; ++i)
        DesignBlock(page, Blocks[PastEmployer1 + i], QString("Past Employer %1").arg(i + 1),
                    [&](Page &block) { PastEmployer[i].Design(block); });
    DesignSkills(page);

    Page resume(tsResume);
    resume.Add(ResumeRTF);
    MakeMenu();
}

void TfrmEmpASAP::DesignEmployee(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    DesignPerson(left);
    pdeNickName->SetLabel("Nick Name");
    pdeServiceArea->SetLabel("Service Area");

    Page &control = right.Group(" Control ");
    control.Add(pdcbBranch, "Branch", "branch_id").Required().Codes("cfg_branchProfile");
    control.Add(pdcbStatus, "Status", "status").Required().Codes("io_employeestatus");
    control.Add(pdcbUserOwner, "User Owner", "userOwner").Required().Codes("cfg_UserProfile");
    DesignSource(right.Group(" Source "));
    DesignPlacement(right.Group(" Placement "));

    Page &internet = right.Group(" Internet ");
    internet.Add(email, "Email", "InternetSMTPEmail").Length(75).Null().Mail();
    internet.Add(www, "WWW", "InternetHTTPWeb").Length(200).Null();
    internet.Add(www2, "WWW Other", "InternetHTTPWeb2").Length(200);
    internet.Add(pdeInternetPassword, "PIN", "InternetPassword").Length(10).Password().Null();
    internet.Beside(pdeSSN4, "SSN4").Length(4).ReadOnly().NotSaved();
    internet.Add(pdeSSN, "SSN", "SocialSecurityNumber").Table("EmployeePRMaster").Null().Hidden();
    internet.Add(pdcmbWrenlowSiteID, "Wrenlow Site").Codes("portal_site").NotSaved();
    DesignCustomFields(right.Group(" Custom "));

    page.Unseen(pdedEmployeeNumber, "EmployeeNumber").Numeric();
    page.Unseen(pdckIsManageCalendar, "IsManageCalendar");
    page.Unseen(pdckIsManageSchedule, "IsManageSchedule");
}

void TfrmEmpASAP::DesignBlock(Page &page, TBlock &block, const QString &name, const std::function<void(Page &)> &design)
{
    const QByteArray id = QString(name).remove(u' ').toLatin1();
    block.Add = Own<TJexCheckbox>(("pdcbAdd" + id).constData());
    page.Add(block.Add, "Add " + name + " Information").CaptionRight().NotSaved().OnClick([this, &block] {
        ToggleBlock(block);
    });
    block.Panel = Own<TJexGroupBox>(("gb" + id).constData());
    Page &fields = page.Group(block.Panel, ' ' + name + ' ');
    fields.Table(block.Table);
    design(fields);
    for (auto *field : All<TJexPanel>())
        if (block.Panel->isAncestorOf(field)) {
            SetTag(field, block.Tag);
            if (field->Required())
                block.Required.push_back(field);
        }
}

void TfrmEmpASAP::DesignSkills(Page &page)
{
    page.Add(pdcbAddSkillCodes, "Add Skills Information").CaptionRight().NotSaved().OnClick([this] { ToggleSkills(); });
    Page &skills = page.Group(" Skills ");
    skills.Add(viewGridSQL);
    viewGridSQL->setMinimumHeight(Scaled(180, this));
    viewGridSQL->SetJexSQLProcedure("GRID_vwEmployeeSkill");
    viewGridSQL->OnDblClick = [this] { EditSkills([this] { EditSkill(*viewGridSQL, false); }); };
    Page &buttons = skills.Row();
    const auto add = [&](const char *name, const char *caption, std::function<void()> edit) {
        auto *button = Own<TJexButton>(name);
        buttons.Add(button, caption).OnClick([this, edit] { EditSkills(edit); });
    };
    add("bAddSkill", "Add New Skill", [this] {
        const int row = viewGridSQL->AddBlankRow();
        viewGridSQL->SetRow(row);
        if (!EditSkill(*viewGridSQL, false))
            viewGridSQL->DeleteRow(row);
    });
    add("bUpdateSkill", "Update Skill Code", [this] { EditSkill(*viewGridSQL, false); });
    add("bAddManySkills", "Add Many Skills", [this] { AddManyCodes(*viewGridSQL, ltSkillCode); });
    add("bAddMultiSkills", "Add MultiSkills", [this] { PickSkills(*viewGridSQL); });
    add("bDeleteSkill", "Delete Skill", [this] { viewGridSQL->DeleteRow(viewGridSQL->GetRow()); });
}

void TfrmEmpASAP::MakeMenu()
{
    std::set<int> offered;
    for (const TLoader loader :
         {TLoader::LoadEmployeeCareerOrderList, TLoader::LoadEmployeePayrollInquiryForm,
          TLoader::LoadEmployeeSatisfactionList, TLoader::LoadEmployeeMeritList, TLoader::LoadSkillForm,
          TLoader::LoadEmployeeTargetSkillList, TLoader::LoadEmployeeTargetDOTList, TLoader::LoadEmployeeQuillonList})
        offered.insert(TagOf(RecordKind::Employee, loader));
    auto *commands = Own<TJexPopupMenu>("popCommands");
    AddCommands(RecordKind::Employee, *commands, [this](int tag) { DoEmployeePopup(FID, tag); });
    for (QAction *item : commands->actions())
        item->setVisible(item->isVisible() && offered.contains(Tag(item)));
    AddMailCommands(
        *commands, MailTarget::Employee, [this] { return FID; }, [this] { return email->GetEditText(); });
    InitializeSmoothMenuFromPopup(*MenuRegular->OptionsMenu(), nullptr, *commands);

    FCheckForDuplicates = MenuRegular->Insert(MenuRegular->IndexOf(MenuRegular->MenuItemByCaption("Help")),
                                              "Check For<br>Duplicates", 0, [this] { CheckForDuplicates(); });
    FCheckForDuplicates->SetVisible(false);
}

// ---- Opening

bool TfrmEmpASAP::CreateEmployeeFromLookup(const QString &contactId)
{
    FContactID = contactId;
    return Open(TEmployeeRecordForm::NewKey());
}

bool TfrmEmpASAP::CreateWebEmployee(const QString &employeeId)
{
    FIsSubmission = true;
    return Open(employeeId);
}

void TfrmEmpASAP::FormShow()
{
    TEmployeeRecordForm::FormShow();
    auto *scrollBox = Find<QScrollArea>("DetailsScrollBox"); // up and down alone
    scrollBox->setMinimumWidth(scrollBox->widget()->sizeHint().width() +
                               scrollBox->verticalScrollBar()->sizeHint().width());
    ShowKindOfSubmission();
    SetActiveControl(pdeSalutation->GetEdt());
}

QString TfrmEmpASAP::KindOfSubmission() const
{
    return db1->ExecuteCommand(Sql("SELECT ApprovalPendingType FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", FID))
        .toUpper();
}

void TfrmEmpASAP::ShowKindOfSubmission()
{
    static const std::map<QString, const char *> captions = {
        {"WEBEMP", "Web-Employee Changes"}, {"RESUME", "Resume Mgr-New Employee"}, {"DVKNEW", "Web-New Employee"}};
    const auto kind = captions.find(KindOfSubmission());
    const QString caption = kind == captions.end() ? FCaptionHeader : QString(kind->second);
    SetCaption(FullName().isEmpty() ? caption : caption + " - " + FullName());
    FCheckForDuplicates->SetVisible(kind != captions.end());
}

void TfrmEmpASAP::SetButtons(bool updateMode)
{
    TEmployeeRecordForm::SetButtons(updateMode);
    const TNamedRow employee =
        db1->Row(Sql("SELECT DynamicsKey, Assignment_Active_Count FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", FID));
    MenuRegular->MenuItemByCaption("Delete")->SetVisible(updateMode && employee.Text("DynamicsKey").isEmpty() &&
                                                         employee.Text("Assignment_Active_Count") == u"0");
}

// ---- Loading

bool TfrmEmpASAP::ReadFields()
{
    FLoadingRecord = true;
    const bool isStored = TEmployeeRecordForm::ReadFields();
    LoadBlocks();
    return isStored;
}

void TfrmEmpASAP::ShowRelated()
{
    SetUserDefinableLabels();
    SelectWrenlowSite(*pdcmbWrenlowSiteID);
    if (!FWasNew)
        FillAddressInfo();
    SetEnabled(pdePlacementComment, pdcbOther->GetChecked());
    ShowPortalAccess();
    Resume.Load(FID);
    InitializeSpecialties();
    LockResidence();
    if (const QString kind = KindOfSubmission();
        FWasNew || kind == u"DVKNEW" || kind == u"RESUME") { // nobody has chosen
        pdckIsManageCalendar->SetChecked(db1->ConfigSysYesNo(Setting::EmployeeIsManageCalendar));
        pdckIsManageSchedule->SetChecked(db1->ConfigSysYesNo(Setting::EmployeeIsManageSchedule));
    }
    FLoadingRecord = false;
}

// The newest schools and the first employers: what there is more stays as it is.
void TfrmEmpASAP::LoadBlocks()
{
    const QStringList schools =
        db1->GetOneColumn(Sql("SELECT TOP 2 EDUCATION_ID FROM EmployeeEducation WHERE EMPLOYEE_ID = ? "
                              "ORDER BY EDUCATION_ID DESC",
                              FID),
                          1);
    const QStringList employers =
        db1->GetOneColumn(Sql("SELECT TOP 3 Past_Employer_ID FROM EmployeePastEmployer WHERE EMPLOYEE_ID = ? "
                              "ORDER BY Past_Employer_ID",
                              FID),
                          1);
    for (int i = 0; i < int(std::size(Blocks)); ++i) {
        TBlock &block = Blocks[i];
        block.ID = i >= PastEmployer1 ? employers.value(i - PastEmployer1)
                   : i >= Education1  ? schools.value(i - Education1)
                                      : FID;
        const QString where = Sql("? = ?", SqlName(block.Key), block.ID);
        block.IsNew = GetFields(JexPanelFieldNames(this, block.Table, where, true), QString::number(-block.Tag), this);
        block.Add->SetStateWithNoEvent(!block.IsNew);
    }
    Availability.SelectDefaultShifts();
    for (TPlaceFields *place : Places())
        place->ShowPlace();
    for (TBlock &block : Blocks)
        ToggleBlock(block);

    viewGridSQL->SetJexSQLParameters(Sql("?", FID));
    viewGridSQL->RefreshSQL();
    FSkillsBefore = SkillsOf(*viewGridSQL);
    const int skills = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 skill%2 on file").arg(skills).arg(skills == 1 ? "" : "s"));
    pdcbAddSkillCodes->SetStateWithNoEvent(skills > 0);
    ToggleSkills();
}

void TfrmEmpASAP::PrepareNewRecord()
{
    SetDefaults();
    pdcbStatus->SelectDefault();
    pdcbSource->ClearItemIndex();
    pdeWebRegistrationCode->SetEditText(FID);
    if (!FContactID.isEmpty())
        email->SetEditText(LoadFromContact(FContactID).first);
}

std::vector<TPlaceFields *> TfrmEmpASAP::Places()
{
    return {&Education[0], &Education[1], &PastEmployer[0], &PastEmployer[1], &PastEmployer[2]};
}

// ---- Blocks

void TfrmEmpASAP::ToggleBlock(TBlock &block)
{
    EnableDisableControls(block.Panel, block.Add->GetChecked());
    for (TJexPanel *field : block.Required)
        field->SetRequired(block.Add->GetChecked());
}

void TfrmEmpASAP::ToggleSkills()
{
    const bool on = pdcbAddSkillCodes->GetChecked(), anyRow = viewGridSQL->GetRowCount() > 0;
    SetEnabled(viewGridSQL, on);
    SetEnabled(Find<TJexButton>("bAddSkill"), on && Allows("EM25"));
    SetEnabled(Find<TJexButton>("bUpdateSkill"), on && anyRow && Allows("EM25"));
    SetEnabled(Find<TJexButton>("bAddManySkills"), on && Allows("EM07"));
    SetEnabled(Find<TJexButton>("bAddMultiSkills"), on);
    SetEnabled(Find<TJexButton>("bDeleteSkill"), on && anyRow);
}

void TfrmEmpASAP::EditSkills(const std::function<void()> &edit)
{
    edit();
    ToggleSkills();
}

void TfrmEmpASAP::CheckForDuplicates()
{
    const QString first = pdeFName->GetEditText(), last = pdeLName->GetEditText();
    if (!first.isEmpty() && !last.isEmpty()) // the main window opens it: a merge closes this screen
        return PostMessage(MainForm(), WM_CHECKDUPEMP, 0,
                           reinterpret_cast<qintptr>(new TDuplicateCheck{FID, first, last}));
    ShowMessageBox({.Text = "Please enter a complete name to be checked for duplicates", .Type = TMsgType::Error});
    (first.isEmpty() ? pdeFName : pdeLName)->SetFocus();
}
