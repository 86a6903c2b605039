// "Security Options": the way to all that says what users may do. And the small dialogs that belong to a user.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QGridLayout>

namespace
{
class Tfrmselsecopt : public TBForm
{
public:
    void Design() override;

private:
    TJexButton *btnClose = Own<TJexButton>("btnClose");
};

void Tfrmselsecopt::Design()
{
    SetCaption("Security Options");
    struct Option {
        const char *Caption, *Explanation;
        std::function<void()> Open;
        bool OfLogins = false; // a directory keeps them
    };
    const std::pair<const char *, std::vector<Option>> panels[] = {
        {"  Security Groups",
         {{"New Screen Group", "Create a new screen security group", [] { LoadSecurityGroupsForm(true); }},
          {"Edit Screen Group", "Edit an existing screen security group", [] { LoadSecurityGroupsForm(); }},
          {"Delete Screen Group", "Delete a screen security group", DeleteSecurityGroup}}},
        {"  User Security",
         {{"Screen Security", "Edit a user's screen security", LoadUserGroupsForm, true},
          {"Branch Security", "Edit a user's branch security", LoadBranchSecurityForm, true},
          {"Label Group", "Change a user's label group", [] { ChangeUserLabelGroup(CurrentUserID); }, true},
          {"Active Directory Roles", "Edit Active Directory security roles", LoadRolesForm}}},
        {"  Security Reports",
         {{"Xref Report", "A cross reference report of which users are in which security groups",
           [] { RunCustomQuery("Security Cross Reference", "EXECUTE SECURITY_REPORT_XREF", qfPlainText); }},
          {"Content Report", "Report of the settings in your security groups",
           [] { RunCustomQuery("Security Settings", "EXECUTE SECURITY_REPORT_GROUPS", qfPlainText); }}}}};
    Page page(this);
    const QString mode = db1->ConfigSysReadString(Setting::BranchFilter).toUpper();
    page.New<QLabel>("lblMode", "System Security Mode:  " + mode);
    if (mode != u"BRANCH")
        page.New<QLabel>("lblModeMeans",
                         "Everyone sees all branches until the system key Security\\BranchFilter is BRANCH.");
    for (const auto &[title, options] : panels) {
        auto *panel = page.Group(title).New<QWidget>("pnl" + QString(title).remove(u' ')).operator->();
        auto *rows = new QGridLayout(panel);
        rows->setContentsMargins(0, 0, 0, 0);
        rows->setColumnMinimumWidth(0, Scaled(160, this));
        rows->setColumnStretch(1, 1);
        for (const Option &option : options) {
            const bool usable = !option.OfLogins || !Trusted.FActive;
            auto *button = Own<TJexButton>(("btn" + QString(option.Caption).remove(u' ')).toLatin1().constData());
            button->setText(option.Caption);
            button->SetOnClick(option.Open);
            SetEnabled(button, usable);
            const int row = rows->rowCount();
            rows->addWidget(button, row, 0);
            rows->addWidget(new QLabel(usable ? option.Explanation : "Inactive with Active Directory Integration"), row,
                            1);
        }
    }
    page.Buttons().Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
    SetCancelButton(btnClose);
}

// ---- "User Label Group": the customised captions that a user works with

class Tfrmculg : public TBaseOKCancelForm
{
public:
    explicit Tfrmculg(const QString &user) : FUser(user)
    {
        SetTitle("User Label Group");
        CheckForChanges();
    }
    void Design() override
    {
        resize(Scaled(520, this), Scaled(200, this));
        Page page(Content());
        page.New<QLabel>("lblNote", "Please select a user and their label group");
        page.Add(pdcbUser, "User").Codes("CFG_USERPROFILE").Sorted().NoClear().Required().Width(260).OnClick([this] {
            ShowGroup();
        });
        page.Add(pdcbGroup, "Label Group").Codes({}).Sorted().NoClear().Required().Width(260);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbGroup->SetItems(QStringList(Default) +
                            db1->GetOneColumn("SELECT DISTINCT LabelGroup FROM JexScreenLabels "
                                              "WHERE LabelGroup <> 'DEFAULT' AND LabelGroup <> '' ORDER BY LabelGroup",
                                              1));
        pdcbUser->SelectCode(FUser);
        ShowGroup();
    }

protected:
    bool Save() override
    {
        const QString group = pdcbGroup->GetEditText();
        db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET LabelGroup = ? WHERE User_ID = ?",
                                OrNull(group == Default ? QString() : group), pdcbUser->GetCDCode()));
        return true;
    }

private:
    void ShowGroup()
    {
        const QString group =
            db1->ExecuteCommand(Sql("SELECT LabelGroup FROM CFG_UserProfile WHERE User_ID = ?", pdcbUser->GetCDCode()));
        pdcbGroup->SelectItem(pdcbGroup->GetItems().contains(group, Qt::CaseInsensitive) ? group : Default);
    }
    static inline const QString Default = "DEFAULT";
    const QString FUser;
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser"), *pdcbGroup = Own<TJexCombo>("pdcbLabelGroup");
};
} // namespace

void LoadSecurityOptionsForm()
{
    MakeDialog<Tfrmselsecopt>()->ShowModal();
}

void ChangeUserLabelGroup(const QString &user)
{
    MakeDialog<Tfrmculg>(user)->ShowModal();
}
