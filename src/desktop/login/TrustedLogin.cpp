#include "desktop/login/TrustedLogin.h"

#include "controls/fields/JexButton.h"
#include "foundation/Globals.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginMode.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "platform/system/IniFile.h"
#include "platform/system/SysInfo.h"

#include <QFile>
#include <QHBoxLayout>
#include <QLabel>
#include <QListWidget>
#include <QVBoxLayout>

#include <grp.h>
#include <pwd.h>

namespace
{
constexpr int descriptionRole = Qt::UserRole;

QString GroupFile()
{
    return GetReadOnlyPathApplication() + "LoginGroups.ini";
}

QString LastLogin(const char *key)
{
    return GetIniFileValue(WorkFile(), "Login", QString::fromLatin1(key));
}
} // namespace

bool NoNTTrusted()
{
    return !QFile::exists(GroupFile());
}

std::vector<LoginGroup> LoginGroupsOf(const QString &userName)
{
    const passwd *user = getpwnam(userName.toLocal8Bit().constData());
    if (!user)
        return {};
    std::vector<gid_t> ids(64);
    int count = int(ids.size());
    if (getgrouplist(user->pw_name, user->pw_gid, ids.data(), &count) < 0) {
        ids.resize(std::size_t(count));
        getgrouplist(user->pw_name, user->pw_gid, ids.data(), &count);
    }
    ids.resize(std::size_t(count));

    std::vector<LoginGroup> groups;
    const TIniFile descriptions(GroupFile());
    for (const gid_t id : ids)
        if (const group *found = getgrgid(id)) {
            const QString name = QString::fromLocal8Bit(found->gr_name);
            if (name.startsWith(u"Korvel", Qt::CaseInsensitive))
                groups.push_back({name, descriptions.ReadString("Groups", name)});
        }
    return groups;
}

TfrmTrustedLogin::TfrmTrustedLogin(QWidget *parent) : TBForm(parent)
{
    setObjectName("frmTrustedLogin");
    SetPosition(TPosition::ScreenCenter);
}

void TfrmTrustedLogin::Design()
{
    SetCaption("Select Login Group");
    auto *column = new QVBoxLayout(this);
    column->addWidget(lbGroups);
    column->addWidget(lbTheLogin);
    auto *buttons = new QHBoxLayout;
    column->addLayout(buttons);
    buttons->addStretch();
    buttons->addWidget(btnOK);
    buttons->addWidget(btnCancel);
    btnOK->setText("&OK");
    btnOK->setDefault(true);
    btnOK->SetOnClick([this] { OKClick(); });
    btnCancel->setText("&Cancel");
    btnCancel->SetOnClick([this] { SetModalResult(mrCancel); });
    SetCancelButton(btnCancel);
    On(lbGroups, &QListWidget::itemDoubleClicked, [this] { OKClick(); });
    lbTheLogin->setText(QString("(Client Version %1)").arg(gKorvelBuild));
    resize(Scaled(360, this), Scaled(260, this));
}

void TfrmTrustedLogin::FormCreate()
{
    TBForm::FormCreate();
    FDomain = qEnvironmentVariable("USERDOMAIN");
    FUserName = G_SYSINFO().m_Workstation.m_sUsername.left(34);
    GetUserNameLastLogin();
}

void TfrmTrustedLogin::GetUserNameLastLogin()
{
    const bool same = LastLogin("LastUser").trimmed().compare(FUserName.trimmed(), Qt::CaseInsensitive) == 0;
    FOldDSN = same ? LastLogin("DSN") : QString();
}

bool TfrmTrustedLogin::GetGroups()
{
    lbGroups->clear();
    int chosen = 0;
    for (const LoginGroup &group : LoginGroupsOf(FUserName)) {
        auto *row = new QListWidgetItem(group.Name, lbGroups);
        row->setData(descriptionRole, group.Description);
        TTrustedLogin login;
        login.ParseParameters(group.Description);
        if (login.DSN() == FOldDSN)
            chosen = lbGroups->count() - 1;
    }
    lbGroups->setCurrentRow(lbGroups->count() ? chosen : -1);
    return lbGroups->count() == 1;
}

void TfrmTrustedLogin::GetGroupAndClear()
{
    if (const QListWidgetItem *row = lbGroups->currentItem())
        FNewGroup = row->data(descriptionRole).toString();
    lbGroups->clear();
}

void TfrmTrustedLogin::OKClick()
{
    if (!lbGroups->currentItem())
        return;
    GetGroupAndClear();
    SetModalResult(mrOk);
}
