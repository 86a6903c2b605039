#include "customers/DetailForm.h"

#include "controls/JexButton.h"
#include "controls/JexCombo.h"
#include "controls/JexNumEdit.h"
#include "controls/JexxDate.h"
#include "controls/JexxMemo.h"
#include "controls/JexxPhone.h"
#include "controls/RequiredFields.h"
#include "controls/ScreenFields.h"
#include "controls/ScreenServices.h"
#include "controls/WindowLib.h"
#include "customers/customers.h"
#include "foundation/Database.h"
#include "foundation/Paths.h"
#include "foundation/Security.h"
#include "foundation/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "screens/Dossier.h"
#include "screens/PutFields.h"
#include "screens/ScreenRegister.h"
#include "screens/WindowQueue.h"
#include "screens/lookups/CodeTree.h"
#include "screens/lookups/List.h"
#include "screens/lookups/LookupSelection.h"

namespace
{
// ---- Their fields

void Comment(TfrmClientDetail &form, Page &page)
{
    page.Add(form.Own<TJexxMemo>("pdmComment"), "Comment", "Comment").Length(254).Lines(4).Null();
}

// A code of one of the trees, with what it means.
template <TDialogLookupType type>
void Code(TfrmClientDetail &form, Page &page, const char *label, const char *column, const char *table,
          const char *message)
{
    auto *code = form.Own<TJexxEditKey>("pdeCode");
    auto *description = form.Own<QLabel>("lblCode");
    page.Add(code, label, column)
        .Length(9)
        .Required()
        .Lookup([code, description] { LookupCodeTree(type, *code, description); }, table);
    page.Add(description);
    code->SetDisplayLabel(description);
    code->ValidationErrorMessage = message;
}

void CreditDetail(TfrmClientDetail &form, Page &page)
{
    page.Add(form.Own<TJexxDate>("pdeDate"), "Date", "ActualDate").Required();
    page.Add(form.Own<TJexCombo>("pdcbInformation"), "Information", "Information")
        .Codes("IO_CreditInformation")
        .Required();
    page.Add(form.Own<TJexNumEdit>("pdeAmount"), "Amount", "Amount").Null();
    page.Add(form.Own<TJexxEdit>("pdeComment"), "Comment", "Comment").Length(50).Null();
    auto *source = form.Own<TJexxEdit>("pdeSource");
    page.Add(source, "Credit Source", "Source").Length(50).Required().Lookup([source] {
        const auto chosen = LookupSelection({.Label = source->GetLabel(),
                                             .CurrentValue = source->GetEditText(),
                                             .ScreenId = "IO02",
                                             .Caption = {},
                                             .Parameters = Sql("?", "IO_CreditSource"),
                                             .Procedure = "GRID_LOOKUP_LITERAL"});
        if (chosen)
            source->SetEditText(*chosen);
    });
}

void Competitor(TfrmClientDetail &form, Page &page)
{
    page.Add(form.Own<TJexxDate>("pdeDate"), "Date", "ActualDate").Required();
    page.Add(form.Own<TJexCombo>("pdcbCompetitor"), "Competitor", "Competitor").Codes("IO_Competitor").Required();
    page.Add(form.Own<TJexCombo>("pdcbInformation"), "Information", "Information")
        .Codes("IO_CompetitorInformation")
        .Required();
    page.Add(form.Own<TJexNumEdit>("pdeBillRate"), "Bill Rate", "Bill_Rate").Null();
    page.Add(form.Own<TJexNumEdit>("pdePayRate"), "Pay Rate", "Pay_Rate").Null();
    Comment(form, page);
}

void Benefits(TfrmClientDetail &form, Page &page)
{
    static const struct {
        const char *Name, *Label, *Column;
    } benefits[] = {{"pdeRetire", "401k / 403k / Retire Fund", "Retire_Fund"},
                    {"pdeLife", "Life Insurance", "Life_Insurance"},
                    {"pdeMedical", "Major Medical", "Major_Medical"},
                    {"pdeDental", "Dental", "Dental"},
                    {"pdeVision", "Vision", "Vision"},
                    {"pdeCafeteria", "Cafeteria Plan", "Cafeteria_Plan"},
                    {"pdeDisability", "Disability LTD", "Disability_LTD"},
                    {"pdeHolidays", "Holidays", "Holidays"},
                    {"pdeSick", "Sick Leave", "Sick_Leave"},
                    {"pdeVacation", "Vacation", "Vacation"},
                    {"pdePersonal", "Personal / Family", "Personal_Family"},
                    {"pdeFlex", "Flex Time", "Flex_Time"},
                    {"pdeEducation", "Education Assist", "Education_Assist"},
                    {"pdeAdoption", "Adoption Assist", "Adoption_Assist"},
                    {"pdeCredit", "Credit Union", "Credit_Union"},
                    {"pdeDiscounts", "Purchase Discounts", "Purchase_Discounts"},
                    {"pdeChild", "Child Care", "Child_Care"},
                    {"pdeFood", "Cafeteria (Food)", "Cafeteria_Food"}};
    Page &left = page.Column(), &right = page.Column();
    int place = 0;
    for (const auto &benefit : benefits)
        (place++ < 9 ? left : right)
            .Add(form.Own<TJexxEdit>(benefit.Name), benefit.Label, benefit.Column)
            .Length(50)
            .Null();
    const TIniFile labels(CustomLabelINIFileName());
    for (int i = 1; i <= 8; ++i) {
        const QString number = QString::number(i);
        const QString label = labels.ReadString("CustomLabel", "Benefit_UD_" + number);
        (i < 5 ? left : right)
            .Add(form.Own<TJexxEdit>(("pdeUser" + number).toLatin1().constData()),
                 label.isEmpty() ? "User Defined " + number : label, "User_Defined_" + number)
            .Length(50)
            .Null();
    }
    left.Add(form.Own<TJexxMemo>("pdmAdditional"), "Additional Comments", "Additional_Comments")
        .Length(254)
        .Lines(3)
        .Null();
    right.Add(form.Own<TJexxMemo>("pdmRelocation"), "Relocation Policy", "Relocation_Policy")
        .Length(254)
        .Lines(3)
        .Null();
}

void Requirement(TfrmClientDetail &form, Page &page)
{
    Code<ltAssignmentRequirements>(form, page, "Requirement", "Assignment_Requirement", "IO_AssignmentRequirements",
                                   "This Requirement is not valid. Please enter a valid assignment requirement code.");
    Comment(form, page);
}

void TargetSkill(TfrmClientDetail &form, Page &page)
{
    Code<ltSkillCode>(form, page, "Skill Code", "Skill_ID", "IO_Skill",
                      "This Skill Code is not valid. Please enter a valid Skill Code.");
    form.AddContact(page);
}

void TargetDOT(TfrmClientDetail &form, Page &page)
{
    Code<ltDOTCode>(form, page, "DOT Code", "DOT_Code", "IO_DOTCode",
                    "This DOT Code is not valid. Please enter a valid DOT Code.");
    form.AddContact(page);
}

void Project(TfrmClientDetail &form, Page &page)
{
    page.Add(form.Own<TJexCombo>("pdcbMonth"), "Month", "ProjectMonth").Codes("IO_Month").Required();
    form.AddContact(page);
}

// A name that was typed leads to the contact of the division's customer who is called so.
void JumpToContact(TJexxEdit &name, const QString &division)
{
    const QString contact = db1->ExecuteCommand(Sql(
        "SELECT TOP 1 C.Contact_ID FROM ContactMaster C JOIN DivisionMaster D ON D.Division_ID = C.Division_ID JOIN "
        "DivisionMaster O ON O.Customer_ID = D.Customer_ID WHERE O.Division_ID = ? AND RTRIM(C.First_Name) + ' ' + "
        "RTRIM(C.Last_Name) = ?",
        division, name.GetEditText()));
    if (!contact.isEmpty())
        return LoadContactMasterForm(contact);
    ShowMessageBox({.Text = QString("Cannot jump to contact \"%1\" because this name was not found in the database.")
                                .arg(name.GetEditText()),
                    .Type = TMsgType::Error});
    name.SetFocus();
}

void CareerMaster(TfrmClientDetail &form, Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &fees = left.Group(" Fee Scheduling Information ");
    fees.Add(form.Own<TJexCombo>("pdcbFee"), "Fee Schedule", "Fee_Schedule").Codes("CodeCareerFeeSchedule").Required();
    fees.Add(form.Own<TJexxDate>("pdeSent"), "Schedule Sent", "Fee_Schedule_Sent").Null();
    fees.Add(form.Own<TJexxDate>("pdeSigned"), "Schedule Received", "Fee_Schedule_Signed").Null();
    fees.Add(form.Own<TJexCombo>("pdcbGuarantee"), "Guarantee", "Guarantee").Codes("CodeCareerGuarantee").Required();
    Page &path = left.Group(" Company Career Path ");
    path.Add(form.Own<TJexxMemo>("pdmAdvancement"), "Advancement", "Advancement_Comments").Length(254).Lines(2).Null();
    path.Add(form.Own<TJexNumEdit>("pdeIncrease"), "Typical Increase", "Typical_Percent_Increase")
        .Format(",0.00 %")
        .Null();
    path.Add(form.Own<TJexxEdit>("pdeReview"), "First Review", "Typical_First_Review").Length(50).Null();
    Page &recruiting = left.Group(" Recruiting Information ");
    recruiting.Add(form.Own<TJexxEdit>("pdeOthers"), "Other Recruiters", "Other_Recruiters_Used").Length(50).Null();
    recruiting.Add(form.Own<TJexxMemo>("pdmNotFrom"), "Not Recruit From", "Companies_Not_Recruit_From")
        .Length(254)
        .Lines(2)
        .Null();
    recruiting.Add(form.Own<TJexxMemo>("pdmFrom"), "Recruit From", "Companies_Recruit_From")
        .Length(254)
        .Lines(2)
        .Null();

    Page &hiring = right.Group(" Hiring Process ");
    for (const char *number : {"1", "2", "3"}) {
        static const QStringList ordinals{"1st Interview", "2nd Interview", "3rd Interview"};
        const QString column = QString("Interview%1_Contact_").arg(number);
        const auto name = [&](const char *part) { return QByteArray("pde") + part + number; };
        auto *person = form.Own<TJexxEdit>(name("Interview"));
        auto *phone = form.Own<TJexxPhone>(name("Phone"));
        auto *extension = form.Own<TJexxEdit>(name("Extension"));
        hiring.Add(person, ordinals[*number - '1'], column + "Name")
            .Length(50)
            .Null()
            .Lookup([=, &form] {
                TContactChoice chosen;
                if (!LookUpContact({}, form.OwnerID(), chosen))
                    return;
                person->SetEditText(chosen.Name);
                phone->SetEditText(chosen.Phone);
                extension->SetEditText(chosen.Extension);
            })
            .Jump([=, &form] { JumpToContact(*person, form.OwnerID()); });
        hiring.Add(phone, "Phone / Ext", column + "Phone").Null();
        hiring.Beside(extension, "", column + "Extension").Length(5).Null();
    }
    hiring.Add(form.Own<TJexCombo>("pdcbReferences"), "References", "ReferenceCheckBy")
        .Codes("CodeCareerExtendOffer")
        .Required();
    hiring.Add(form.Own<TJexCombo>("pdcbOffer"), "Extend Offer", "Extend_Offer")
        .Codes("CodeCareerExtendOffer")
        .Required();
    hiring.Add(form.Own<TJexxMemo>("pdmProcess"), "Comment", "Hire_Process_Comment").Length(254).Lines(3).Null();
    form.AddContactKey(hiring, "Resumes To", "ResumeTo_Contact_ID").Required();
}

const TDetailKind kinds[] = {
    {"LoadCustomerCreditDetailForm", "CM03", "CustomerCreditDetail", "frmCustomerCreditDetail", "Customer_ID",
     "Credit_Detail_ID", "", CreditDetail},
    {"LoadCustomerCompetitorForm", "CM04", "CustomerCompetitor", "frmCustomerCompetitor", "Customer_ID",
     "Competitor_ID", "", Competitor},
    {"LoadCustomerBenefitForm", "CM07", "CustomerBenefitMaster", "frmCustomerBenefits", "Customer_ID", "", "",
     Benefits},
    {"LoadCustomerAssignmentRequirementsForm", "CM13", "CustomerAssignmentRequirements", "frmCustAssignReqs",
     "Customer_ID", "", "Assignment_Requirement", Requirement},
    {"LoadDivisionProjectForm", "DV04", "DivisionProject", "frmDivisionProject", "Division_ID", "Project_ID", "",
     Project},
    {"LoadDivisionTargetSkillForm", "DV05", "DivisionTargetSkill", "frmDivisionTargetSkill", "Division_ID",
     "Target_Skill_ID", "", TargetSkill},
    {"LoadDivisionCareerMasterForm", "DV07", "DivisionCareerMaster", "frmDivisionCareerMaster", "Division_ID", "", "",
     CareerMaster},
    {"LoadDivisionTargetDOTForm", "DV08", "DivisionTargetDOT", "frmDivisionTargetDOT", "Division_ID", "Target_DOT_ID",
     "", TargetDOT},
    {"LoadDivisionAssignmentRequirementsForm", "DV09", "DivisionAssignmentRequirements", "frmDivAssignReqs",
     "Division_ID", "", "Assignment_Requirement", Requirement},
};

void OpenDetail(const TDetailKind &kind, const TOpenRequest &request)
{
    const bool oneForOwner = !*kind.Key && !*kind.CodeKey; // its key is the owner's
    const QString owner = oneForOwner ? request.Key : request.Context, id = oneForOwner ? QString() : request.Key;
    if (QLatin1String(kind.Owner) == u"Division_ID" && !owner.isEmpty() && !CheckBranchSecurity("DV", owner))
        return;
    for (TForm *form : g_wq.Forms())
        if (auto *open = dynamic_cast<TfrmClientDetail *>(form); open && open->Shows(kind, owner, id))
            return g_wq.ShowForm(open);
    if (g_wq.NewWindow() < 0)
        return;
    auto *form = MakeForm<TfrmClientDetail>(kind);
    form->Open(owner, id);
    form->Show();
}

const bool entered = (EnterDetails(kinds), true);
} // namespace

void EnterDetails(std::span<const TDetailKind> details)
{
    for (const TDetailKind &kind : details)
        RegisterScreen({.Loader = kind.Loader,
                        .ScreenID = kind.ScreenID,
                        .Open = [&kind](const TOpenRequest &request) { OpenDetail(kind, request); },
                        .Sample = {.Key = "00000001", .Context = "00000001"}});
}

TfrmClientDetail::TfrmClientDetail(const TDetailKind &kind) : FKind(kind)
{
    HereIAm1->SetScreenID(kind.ScreenID);
    resize(Scaled(*kind.Key || *kind.CodeKey ? 640 : 960, this), Scaled(*kind.Key || *kind.CodeKey ? 440 : 640, this));
    FFormName = kind.Dossier;
}

bool TfrmClientDetail::OfCustomer() const
{
    return QLatin1String(FKind.Owner) == u"Customer_ID";
}

void TfrmClientDetail::Design()
{
    Page all(Content(), FKind.Table);
    Page &page = all.Group(OfCustomer() ? " Customer " : " Division ");
    page.Add(pdeOwner, OfCustomer() ? "Customer ID" : "Division ID", FKind.Owner)
        .Length(8)
        .ReadOnly()
        .Required()
        .Jump([this] { OfCustomer() ? LoadCustomerMasterForm(FOwnerID) : LoadDivisionMasterForm(FOwnerID); });
    page.Beside(lblOwner);
    pdeOwner->A_IncludeWhenSave = *FKind.Key; // else it is part of the key
    Page &details = all.Group(" Details ");
    FKind.Design(*this, details);
    if (*FKind.CodeKey)
        Find<TJexxEditKey>("pdeCode")->OnExit = [this] { ComeToExisting(); };
}

// What the owner has already is edited, not entered again.
void TfrmClientDetail::ComeToExisting()
{
    auto *code = Find<TJexxEditKey>("pdeCode");
    if (!FWasNew || code->GetEditText().isEmpty() || !code->IsValidKey())
        return;
    FID = code->GetEditText();
    if (db1->DoesTableRowExist(FKind.Table, Where()))
        LoadRecord();
    else
        FID.clear();
}

Field<TJexxEditKey> TfrmClientDetail::AddContactKey(Page &page, const char *label, const char *column)
{
    auto *contact = Own<TJexxEditKey>("pdeContact");
    auto *name = Own<QLabel>("lblContact");
    auto field = page.Add(contact, label, column);
    field.Length(8)
        .Lookup(
            [this, contact, name] {
                TContactChoice chosen;
                if (!LookUpContact({}, FOwnerID, chosen))
                    return;
                contact->SetEditText(chosen.Key);
                name->setText(chosen.Name);
            },
            "ContactMaster")
        .Jump([contact] { LoadContactMasterForm(contact->GetEditText()); });
    page.Beside(name);
    contact->SetDisplayLabel(name);
    return field;
}

void TfrmClientDetail::AddContact(Page &page)
{
    AddContactKey(page, "Contact ID", "ContactKey").Null();
    page.Add(Own<TJexxEdit>("pdeContactComment"), "Contact Comment", "ContactComment").Length(75).Null();
    auto *report = Own<TJexButton>("btnNewCallReport");
    page.Add(report, "New Call Report").OnClick([this] {
        const QString contact = Find<TJexxEditKey>("pdeContact")->GetEditText();
        if (contact.isEmpty())
            ShowMessageBox({.Text = "No contact is entered.  Please use the lookup and choose a valid contact.",
                            .Type = TMsgType::Error});
        else
            OpenScreen("LoadContactCallReportForm", {.Key = {}, .Context = contact});
    });
    SetEnabled(report, FindScreen("LoadContactCallReportForm"));
    Comment(*this, page);
}

bool TfrmClientDetail::Shows(const TDetailKind &kind, const QString &ownerId, const QString &id) const
{
    return &kind == &FKind && FID == id && (FOwnerID == ownerId || !id.isEmpty());
}

// ---- Loading

QString TfrmClientDetail::Where() const
{
    if (*FKind.Key)
        return Sql("? = ?", SqlName(FKind.Key), FID);
    const QString owner = Sql("? = ?", SqlName(FKind.Owner), FOwnerID);
    return *FKind.CodeKey ? owner + Sql(" AND ? = ?", SqlName(FKind.CodeKey), FID) : owner;
}

void TfrmClientDetail::Open(const QString &ownerId, const QString &id)
{
    FOwnerID = ownerId;
    FID = id;
    LoadRecord();
}

void TfrmClientDetail::LoadRecord()
{
    FWasNew = GetFields(JexPanelFieldNames(this, FKind.Table, Where(), true), {}, this);
    if (FWasNew) {
        pdeOwner->setLEditText(*FKind.Key ? QString() : FOwnerID);
        pdeOwner->SetEditText(FOwnerID);
        if (auto *date = Find<TJexxDate>("pdeDate"))
            date->SetDate(QDate::currentDate());
        Fire(OnNew);
    }
    FOwnerID = pdeOwner->GetEditText();
    if (auto *code = Find<TJexxEditKey>("pdeCode"))
        code->SetIsReadOnly(*FKind.CodeKey && !FWasNew);
    lblOwner->setText(db1->ExecuteCommand(Sql(
        OfCustomer() ? "SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?"
                     : "SELECT C.Customer_Name + ', ' + D.Division_Name FROM DivisionMaster D JOIN CustomerMaster C "
                       "ON C.Customer_ID = D.Customer_ID WHERE D.Division_ID = ?",
        FOwnerID)));
    FFormKey = *FKind.Key ? FID : FOwnerID + (FID.isEmpty() ? QString() : '*' + FID);
    SetIDVariablesAndLockRow(FWasNew ? QString() : FFormKey, FOwnerID);
    SetButtons(!FWasNew);
}

void TfrmClientDetail::FormShow()
{
    TBaseForm::FormShow();
    if (!FCaptionHeader.isEmpty())
        SetCaption(FCaptionHeader + " - " + lblOwner->text());
}

// ---- Saving

void TfrmClientDetail::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables() || MissingRequired(this))
        return;
    if (!ChangesMade()) {
        FSavingSuccess = true;
        return TBaseForm::bSaveClick();
    }
    TTableRecord key;
    if (*FKind.Key) {
        if (FWasNew)
            FID = db1->ExecuteCommand(Sql("EXEC FetchNextSequence ?", SqlName(FKind.Table))).trimmed();
        key = {{FKind.Key, FID}};
    } else {
        key = {{FKind.Owner, FOwnerID}};
    }
    auto *code = *FKind.CodeKey ? Find<TJexxEditKey>("pdeCode") : nullptr;
    if (code) {
        FID = code->GetEditText();
        key.push_back({FKind.CodeKey, FID});
        code->A_IncludeWhenSave = false;
        if (FWasNew && db1->DoesTableRowExist(FKind.Table, Where())) {
            code->A_IncludeWhenSave = true;
            FID.clear();
            ShowMessageBox({.Text = "This requirement is there already.", .Type = TMsgType::Error});
            return SetControlFocus(code);
        }
    }
    FSavingSuccess = PutFields(FWasNew, key, *this);
    if (code)
        code->A_IncludeWhenSave = true;
    if (!FSavingSuccess) {
        if (FWasNew)
            FID.clear();
        return;
    }
    ClearChanges(this);
    LoadRecord();
    FSavingSuccess = true;
    TBaseForm::bSaveClick();
}

void TfrmClientDetail::bDeleteClick()
{
    if (FWasNew || !HereIAm1->MayDelete() || !MessageDelete())
        return;
    const QString statement = Sql("DELETE FROM ? WHERE ", SqlName(FKind.Table)) + Where();
    if (!*FKind.InUse) {
        db1->ExecuteCommand(statement);
    } else {
        const QuietErrors quiet(*db1);
        try {
            db1->ExecuteCommand(statement);
        } catch (const ESQLError &) {
            ShowMessageBox({.Text = FKind.InUse, .Type = TMsgType::Error});
            return;
        }
    }
    ClearChanges(this);
    Close();
}

void TfrmClientDetail::bPrintClick()
{
    PrintDossier(FFormName, FFormKey);
}

void TfrmClientDetail::bRefreshClick()
{
    if (!ChangesMade() || RefreshPrompt())
        LoadRecord();
}
