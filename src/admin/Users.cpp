// "Manage Users": who works with the program, and what each may do. An active user has a login of the same name.
#include "admin/admin.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Logins.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr std::pair<const char *, const char *> Rights[] = {
    {"Perform Administrative Operations", "IsAdministrator"},
    {"Print Dossiers", "IsPrintDossier"},
    {"Print Reports", "IsPrintReporter"},
    {"Edit Employee Payroll Settings", "IsPayrollEdit"},
    {"View Employee Pay History", "IsPayrollView"},
    {"Edit Customer Billing and Credit", "IsBillingEdit"},
    {"View Customer Sales History", "IsBillingView"},
    {"Enter and Edit Timecards", "IsPennonEdit"},
    {"Edit and Delete History", "IsHistoryEdit"},
    {"Manage System Message Log", "IsLogViewable"},
    {"Approve Orders for Web Publishing", "IsWebPublisher"},
    {"Approve Timecard Batches", "IsPennonStatus"},
    {"Manage/View Flash Report", "IsDynamicsControl"},
    {"PeopleSoft - Commissionable", "IsCommission"},
    {"PeopleSoft - Communication Link", "IsCommAllowed"},
    {"PeopleSoft - History Update Utility", "IsUtilityAllowed"},
    {"Manage Enhanced Invoices", "IsEnhancedInvoicing"},
    {"Edit Internet Passwords", "IsInternetPasswordEdit"},
    {"Perform Automatic Update Checks", "IsAutoUpdate"},
    {"Edit/View SSNs", "IsFullSSNVisible"},
    {"Have a Personal Role", "IsPersonalRoles"},
    {"Change Roles", "IsChangeRoles"},
    {"Send Background Check Requests", "IsBackgroundCheckRequestAllowed"},
    {"View Background Check Results", "IsBackgroundCheckResultsAllowed"},
    {"Can Use Twitter", "IsTwitterUser"},
    {"Payroll and Accounting is Pre-Payroll only", "PrePayrollOnly"},
    {"Edit ACA Fees", "IsACAFeeEdit"}};

class TfrmManageUser : public TSetupForm
{
public:
    TfrmManageUser() : TSetupForm("AD06", "Manage Users", "GRID_LOOKUP_ManageUsers", "User ID")
    {
        FResetPassword = mnuMain->Insert(mnuMain->IndexOf(FDelete) + 1, "Reset Password...", 0, [this] { Reset(); });
    }
    void FormShow() override
    {
        pdcbDefaultTab->SetItems({"Accounting", "Management", "Personal", "Reception", "Sales", "Service"});
        pdcbLabelGroup->FillComboCommand("SELECT 'DEFAULT' UNION SELECT DISTINCT LabelGroup FROM JexScreenLabels");
        TSetupForm::FormShow();
    }

    TPageControl *pcUser = Own<TPageControl>("pcUser");
    TTabSheet *tsGeneral = Own<TTabSheet>("tsGeneral", pcUser, "General"),
              *tsPermissions = Own<TTabSheet>("tsPermissions", pcUser, "Permissions"),
              *tsAccounts = Own<TTabSheet>("tsAccounts", pcUser, "Accounts");
    TJexxEdit *pdeUserID = Own<TJexxEdit>("pdeUserID"), *pdeSSN = Own<TJexxEdit>("pdeSSN");
    TJexCombo *pdcbDefaultTab = Own<TJexCombo>("pdcbDefaultTab"), *pdcbLabelGroup = Own<TJexCombo>("pdcbLabelGroup");
    TJexCheckbox *pdcbIsVisible = Own<TJexCheckbox>("pdcbIsVisible"), *pdcbActive = Own<TJexCheckbox>("pdcbActive");

protected:
    void DesignRecord(QWidget *place) override;
    TJexxEdit *KeyField() const override { return pdeUserID; }
    QString WholeKey(const QString &typed) const override { return typed.toUpper(); }
    QString KeyFault(const QString &key) const override
    {
        return IsAlphanumeric(key) ? QString() : "Only alphabetic and numeric characters are allowed in User IDs";
    }
    void Loaded() override;
    void ShowMode() override { FResetPassword->SetEnabled(FEdit->Enabled() && pdcbActive->GetChecked()); }
    bool MayBeSaved(int part) override;
    void Saved(int part) override;
    QString DeleteQuestion() const override { return "Delete user " + FKey + "?"; }
    void DeleteRecord() override
    {
        if (IsLastAdministrator())
            throw Exception(LastAdministrator);
        db1->ExecuteCommand(Sql("DELETE FROM CFG_UserProfile WHERE User_ID = ?", FKey));
    }
    void Deleted() override { db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); }

private:
    static constexpr char LastAdministrator[] = "This is the only user who may perform administrative "
                                                "operations.\n\nPlease give another user this right first.";
    bool IsLastAdministrator() const;
    void Reset();
    void GivePassword(const std::function<void(const QString &password)> &store);
    TJexCheckbox *FIsAdministrator = nullptr;
    TMenuItem *FResetPassword;
};

void TfrmManageUser::DesignRecord(QWidget *place)
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(620, this));
    Page page(place);
    page.Add(pcUser);

    Page general(tsGeneral, "CFG_UserProfile");
    general.Add(pdeUserID, "User ID", "User_ID").Length(8).NotSaved();
    general.New<TJexxEdit>("pdeLastName", "Last Name", "Last_Name").Length(20).Required();
    general.New<TJexxEdit>("pdeFirstName", "First Name", "First_Name").Length(15).Required();
    general.New<TJexCombo>("pdcbBranch", "Branch", "Branch_ID").Codes("CFG_BranchProfile").Required().Width(260);
    general.New<TJexxEdit>("pdeEmail", "Email", "InternetSMTPEmail").Length(75).Null();
    general.New<TJexxEdit>("pdeWWW", "WWW", "InternetHTTPWeb").Length(75).Null();
    general.New<TJexxEdit>("pdeTitle", "Title", "Title").Length(50);
    general.Add(pdcbLabelGroup, "Label Group", "LabelGroup").Required().Width(160);
    general.Add(pdcbDefaultTab, "Default Tab", "DefaultRoleTab").Required().Width(160);
    general.Add(pdeSSN, "Commissions SSN", "Social_Security_Number").Length(11).OnExit([this] {
        pdeSSN->SetEditText(pdeSSN->GetEditText().remove(u'-'));
    });
    general.Add(pdcbIsVisible, "Visible", "IsVisible");
    general.Add(pdcbActive, "Active", "Active");

    // By the alphabet, in two columns.
    std::vector sorted(std::begin(Rights), std::end(Rights));
    std::ranges::sort(sorted, [](auto &a, auto &b) { return qstrcmp(a.first, b.first) < 0; });
    Page permissions(tsPermissions, "CFG_UserProfile");
    Page *const columns[] = {&permissions.Column(), &permissions.Column()};
    for (std::size_t i = 0; i < sorted.size(); ++i) {
        const auto &[caption, column] = sorted[i];
        TJexCheckbox *box =
            columns[2 * i / sorted.size()]->New<TJexCheckbox>("pdcb" + QString(column), caption, column).CaptionRight();
        if (qstrcmp(column, "IsAdministrator") == 0)
            FIsAdministrator = box;
    }

    Page accounts(tsAccounts, "CFG_UserProfile");
    accounts.Group(" Data Frenzy ")
        .New<TJexxEdit>("pdeDataFrenzyPassword", "Password", "DataFrenzy_Password")
        .Length(11)
        .Password()
        .Null();
    Page &checks = accounts.Group(" TalentWise ");
    checks.New<TJexxEdit>("pdeTalentWiseClientID", "Client ID", "TalentWise_ClientID").Length(50).Null();
    checks.New<TJexxEdit>("pdeTalentWiseAuthKey", "Auth Key", "TalentWise_AuthKey").Length(50).Password().Null();
    FParts.push_back({.Table = "CFG_UserProfile", .Fields = pcUser, .Key = [this] {
                          return TTableRecord{{"User_ID", FKey}};
                      }});
}

void TfrmManageUser::Loaded()
{
    SetCaption(!FKey.isEmpty()                  ? "Manage User - " + viewGridSQL->CellText("Name")
               : viewGridSQL->GetRowCount() > 0 ? "Manage User - New"
                                                : "No users currently entered");
    if (!FParts[0].IsNew)
        return;
    pdcbIsVisible->SetLChecked(true);
    pdcbActive->SetLChecked(true);
    pdcbLabelGroup->SetLEditText("DEFAULT");
    pdcbDefaultTab->SetLEditText("Personal");
}

// ---- Saving

// The server's own administrator doesn't count: that login is for emergencies.
bool TfrmManageUser::IsLastAdministrator() const
{
    const QString administrators =
        "SELECT COUNT(*) FROM CFG_UserProfile WHERE Active = 1 AND IsAdministrator = 1 AND User_ID ";
    return db1->ExecuteCommand(administrators + Sql("= ?", FKey)) == u"1" &&
           db1->ExecuteCommand(administrators + Sql("NOT IN ('SA', ?)", FKey)) == u"0";
}

bool TfrmManageUser::MayBeSaved(int)
{
    if ((!pdcbActive->GetChecked() || !FIsAdministrator->GetChecked()) && !FParts[0].IsNew && IsLastAdministrator())
        return Refuse(LastAdministrator);
    return true;
}

// Who is active can log in, who isn't can't any more.
void TfrmManageUser::Saved(int)
{
    if (pdcbActive->GetChecked()) {
        if (!HasLogin(*db1, FKey))
            GivePassword([this](const QString &password) { MakeLogin(*db1, FKey, password); });
        AdmitLogin(*db1, FKey);
    }
    db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE");
    if (pdcbActive->GetChecked() && !FIsAdministrator->GetChecked() &&
        db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM SECURITY_GROUP_MEMBER WHERE UserKey = ?", FKey)) == u"0")
        ShowMessageBox({.Text = "User " + FKey +
                                " is in no security group and may do nothing yet.\n\nUse the \"Manage Security\" "
                                "option to choose one."});
}

void TfrmManageUser::Reset()
{
    if (MayChange(GetScreenID()) && ShowMessageBox({.Text = "Give user " + FKey + " a new password?",
                                                    .Type = TMsgType::Confirmation,
                                                    .Buttons = mbYes | mbNo}) == mrYes)
        GivePassword([this](const QString &password) { SetLoginPassword(*db1, FKey, password); });
}

// Nobody can read it again: the server keeps its digest alone.
void TfrmManageUser::GivePassword(const std::function<void(const QString &password)> &store)
{
    const QString password = NewPassword();
    store(EncryptedPasswords ? EncryptPassword(password) : password);
    ShowMessageBox({.Text = QString("The password of user %1 is now\n\n%2\n\nPlease write it down: it is shown only "
                                    "this once.")
                                .arg(FKey, password)});
}
} // namespace

void LoadUserManagerForm()
{
    OpenModalInQueue<TfrmManageUser>([](auto &) {});
}
