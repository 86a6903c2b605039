#pragma once

#include "controls/fields/JexButton.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QListWidget>

// "Select Login Group": a person whose system login belongs to several of the groups that carry connection data picks
// one.
class TfrmTrustedLogin : public TBForm
{
public:
    explicit TfrmTrustedLogin(QWidget *parent = nullptr);

    bool GetGroups(); // true when there is exactly one, which is then chosen
    void GetGroupAndClear();

    QString FDomain, FUserName;
    QString FOldDSN;   // what the same person chose last time
    QString FNewGroup; // the chosen group's description: the parameters of the login

    void Design() override;
    void FormCreate() override;

private:
    void GetUserNameLastLogin();
    void OKClick();

    QListWidget *lbGroups = Own<QListWidget>("lbGroups");
    QLabel *lbTheLogin = Own<QLabel>("lbTheLogin");
    TJexButton *btnOK = Own<TJexButton>("btnOK");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
};

// The login groups of a person with their descriptions. On this system a group's description stands in the file
// "LoginGroups.ini" beside the program: [Groups] Korvel Staff=server:database:role.
struct LoginGroup {
    QString Name, Description;
};
std::vector<LoginGroup> LoginGroupsOf(const QString &userName);
bool NoNTTrusted(); // there is no such file: no login by groups
