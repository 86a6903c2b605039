#include "admin/Rights.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/layout/Page.h"

constexpr char PersonalRole[] = "IsPersonalRoles";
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
    {"Have a Personal Role", PersonalRole},
    {"Change Roles", "IsChangeRoles"},
    {"Send Background Check Requests", "IsBackgroundCheckRequestAllowed"},
    {"View Background Check Results", "IsBackgroundCheckResultsAllowed"},
    {"Can Use Twitter", "IsTwitterUser"},
    {"Payroll and Accounting is Pre-Payroll only", "PrePayrollOnly"},
    {"Edit ACA Fees", "IsACAFeeEdit"}};

QStringList DefaultTabs()
{
    return {"Accounting", "Management", "Personal", "Reception", "Sales", "Service"};
}

TJexCheckbox *AddRights(Page &page, ComponentOwner &screen, const char *personalRole)
{
    std::vector sorted(std::begin(Rights), std::end(Rights));
    std::ranges::sort(sorted, [](auto &a, auto &b) { return qstrcmp(a.first, b.first) < 0; });
    Page *const columns[] = {&page.Column(), &page.Column()};
    std::vector<TJexCheckbox *> boxes;
    TJexCheckbox *administrator = nullptr;
    for (const auto &[caption, column] : sorted) {
        const QString name = column == PersonalRole ? personalRole : column;
        boxes.push_back(
            columns[2 * boxes.size() / sorted.size()]->New<TJexCheckbox>("pdcb" + name, caption, name).CaptionRight());
        if (qstrcmp(column, "IsAdministrator") == 0)
            administrator = boxes.back();
    }
    Page &all = page.Row();
    for (const auto &[name, caption, check] :
         {std::tuple("btnCheckAll", "Check All", true), std::tuple("btnUncheckAll", "Uncheck All", false)})
        all.Add(screen.Own<TJexButton>(name), caption).OnClick([boxes, check] {
            for (TJexCheckbox *box : boxes)
                if (Enabled(box))
                    box->SetChecked(check);
        });
    return administrator;
}
