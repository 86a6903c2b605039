#include "employees/details/EmployeeCredentials.h"

#include "controls/layout/Page.h"
#include "employees/details/Attachments.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

static const ScreenEntered Entered{{.Loader = TLoader::LoadCredentialForm,
                                    .ScreenID = "EM33",
                                    .Open = OpenEmployeeRecord<TfrmEmployeeCredentials>,
                                    .Sample = {.Context = "00000001"}}};

void TfrmEmployeeCredentials::DesignFields(Page &page)
{
    SetCaption("Employee Credentials");
    MenuRegular->OptionsMenu()->AddSection().Add("Attachments", 0, [this] { ShowAttachments(false); });
    AddCode(page, {"Credential Type", "Credential_ID", "IO_Credential", ltCredentialCode,
                   "This Credential Type is not valid. Please enter a valid credential type."});
    page.Add(lblAttachments, "Attachments on File").OnClick([this] { ShowAttachments(true); });
    page.Add(pdmeIssueDate, "Issue Date", "IssueDate").Null();
    page.Add(pdmeExpirationDate, "Expiration Date", "ExpirationDate").Null();
    page.Add(pdcbCanAssignIfExpired, "Restrict Assigning If Expired", "RestrictAssignmentIfExpired");
    page.Add(jexnumAlertDays, "Alert Days Before Expiration", "AlertDaysBeforeExpiration").Kind(ntInteger).Length(4);
    page.Add(pdcmbAlertUser, "User To Alert", "UserToAlert").Codes("cfg_UserProfile").Null();
    page.Add(pdcbAlertUponExpiration, "Report Alert Upon Expiration", "AlertUponExpiration");
    page.Add(pdchkIncludeInAutoResume, "Include in Auto Resume", "IncludeInAutoResume");
    page.Add(pdeComment, "Comment", "Comment").Length(254).Lines(4).Null();
    resize(Scaled(760, this), Scaled(480, this));
}

void TfrmEmployeeCredentials::RecordLoaded()
{
    TEmpCodeForm::RecordLoaded();
    ApplyRules();
}

void TfrmEmployeeCredentials::CodeChosen()
{
    ApplyRules();
}

void TfrmEmployeeCredentials::ApplyRules()
{
    const QStringList rules = db1->GetArrayString(
        Sql("SELECT IsIssueDateRequired, IsExpirationDateRequired, DefaultRestrictAssignment, "
            "DefaultAlertUponExpiration, DefaultAlertDays, DefaultUserToAlert FROM IO_Credential WHERE Code = ?",
            pdeCode->GetEditText()));
    const auto says = [&](int rule) { return rules.value(rule) == u"1"; };
    pdmeIssueDate->SetRequired(says(0));
    pdmeExpirationDate->SetRequired(says(1));
    if (!FWasNew)
        return;
    pdcbCanAssignIfExpired->SetChecked(says(2));
    pdcbAlertUponExpiration->SetChecked(says(3));
    jexnumAlertDays->SetValue(rules.value(4).toInt());
    pdcmbAlertUser->SelectCode(rules.value(5).trimmed());
}

// ---- Attachments

// Files may have come or gone on their own screen meanwhile.
void TfrmEmployeeCredentials::FormActivate()
{
    TEmpCodeForm::FormActivate();
    CountAttachments();
}

void TfrmEmployeeCredentials::SetButtons(bool updateMode)
{
    TEmpCodeForm::SetButtons(updateMode);
    TMenuItem *options = MenuRegular->OptionsMenu();
    options->SetVisible(updateMode);
    options->SetEnabled(updateMode && Locked());
    SetVisible(lblAttachments, updateMode);
    SetEnabled(lblAttachments, options->Enabled());
    CountAttachments();
}

void TfrmEmployeeCredentials::CountAttachments()
{
    if (FWasNew || FRecordID.isEmpty())
        return;
    const int count = CountAttachmentsOf(atEmployeeCredentials, LockID());
    lblAttachments->SetCaption(QString("%1 Attachment%2 On File").arg(count).arg(count == 1 ? "" : "s"));
}

void TfrmEmployeeCredentials::ShowAttachments(bool addFirst)
{
    LoadAttachmentForm(atEmployeeCredentials, LockID(), addFirst);
}
