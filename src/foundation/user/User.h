#pragma once

#include <QString>
#include <span>

class TJexDatabase;

// Who is logged on, and what this person may see and do. Rights are false until the login has read them.
class TUser
{
public:
    using TPermission = bool TUser::*;

    // The connection; set by the login.
    QString ID, Password, DataSourceName;
    QString DSN_Description, DatabaseName, DataBaseVersion, ServerName;

    // The profile.
    QString Name; // first and last name
    QString branch_id, InternetSMTPEmail, InternetHTTPWeb, LabelGroup, DefaultRoleTab;
    QString DataFrenzyPassword;                                               // for the job board
    QString TwitterAccessToken, TwitterAccessSecret, TwitterAuthorizationPin; // the agency's own replace the user's

    // May change, may see.
    bool IsPayrollEdit = false, IsPayrollView = false;
    bool IsBillingEdit = false, IsBillingView = false;
    bool IsHistoryDelete = false; // change and delete history and its attachments
    bool IsInternetPasswordEdit = false;
    bool IsSSNEdit = false; // see whole social security numbers
    bool IsACAFeeEdit = false;
    bool IsBackgroundCheckRequestAllowed = false, IsBackgroundCheckResultsAllowed = false;
    bool CanAddToOtherAgendas = false;

    // May use.
    bool IsAdministrator = false;
    bool IsWebPublisher = false;
    bool IsPrintDossier = false, IsPrintReporter = false;
    bool IsTwitterUser = false;
    bool IsChangeRoles = false, IsPersonalRole = false;
    bool PrePayrollOnly = false; // the back office without receivables, payables and ledger
    bool MSOutlookAccessOK = false, MSWordAccessOK = false;

    // Kept in the profile for functions that are offered elsewhere.
    bool Viewable = false, IsLogViewable = false, IsUtilityAllowed = false, IsEnhancedInvoicing = false;
    bool IsPennonEdit = false, IsPennonStatus = false, IsDynamicsControl = false;
    bool IsCommission = false, IsCommAllowed = false;

    void ReadSettings(TJexDatabase &database); // the profile of ID

    QString VisibleSSN(const QString &number) const; // whole, or its last four digits

    // What SELECT has to name for a column of a table without alias: the server closes passwords and social security
    // numbers to users without the permission, who read a mask in their place.
    QString Readable(const QString &table, const QString &column) const;

    bool GetTwitterAuthorized() const;
    void SaveTwitterConfigKeys(bool clear); // makes this user's three values the agency's own, or clears those

    // Preselect a drop-down with the user's branch or with the user.
    template <typename Combo> void SelectBranch(Combo &combo) const { combo.SelectCode(branch_id); }
    template <typename Combo> void SelectUser(Combo &combo) const { combo.SelectCode(ID); }

    // True, after telling why, when this user may not give an employee the classification ("code - description").
    bool CheckEmployeeClassification(const QString &classification, bool isActive, TJexDatabase &database) const;
};

extern TUser User;

// What an administrator gives or takes from a user, each a column of the user's profile and a box in "Manage Users".
// What nothing asks for has no caption: it isn't offered.
struct TPermissionColumn {
    const char *Column;
    TUser::TPermission Field; // none: other programs ask for it
    const char *Caption = "";
    const char *Purpose = "here"; // it is required ...
};
std::span<const TPermissionColumn> Permissions();
QString NoPermission(TUser::TPermission permission); // what a user without it is told
bool HasPermission(TUser::TPermission permission);   // and tells it
extern bool TwitterConfigurationEnabled;             // this user may change the agency's own three values
