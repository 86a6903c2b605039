#include "admin/Rights.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/layout/Page.h"
#include "foundation/Globals.h"
#include "foundation/user/User.h"

QStringList DefaultTabs()
{
    return {"Accounting", "Management", "Personal", "Reception", "Sales", "Service"};
}

TJexCheckbox *AddRights(Page &page, ComponentOwner &screen, const char *personalRole)
{
    std::vector<TPermissionColumn> sorted;
    std::ranges::copy_if(Permissions(), std::back_inserter(sorted), [](const TPermissionColumn &permission) {
        return *permission.Caption && (permission.Field != &TUser::IsLogViewable || UsingMFEDS); // it is that system's
    });
    std::ranges::sort(sorted, [](auto &a, auto &b) { return qstrcmp(a.Caption, b.Caption) < 0; });
    Page *const columns[] = {&page.Column(), &page.Column()};
    std::vector<TJexCheckbox *> boxes;
    TJexCheckbox *administrator = nullptr, *restriction = nullptr;
    for (const auto &[column, field, caption, purpose] : sorted) {
        const QString name = field == &TUser::IsPersonalRole ? personalRole : column;
        boxes.push_back(
            columns[2 * boxes.size() / sorted.size()]->New<TJexCheckbox>("pdcb" + name, caption, name).CaptionRight());
        if (field == &TUser::IsAdministrator)
            administrator = boxes.back();
        if (field == &TUser::PrePayrollOnly)
            restriction = boxes.back();
    }
    Page &all = page.Row();
    for (const auto &[name, caption, check] :
         {std::tuple("btnCheckAll", "Check All", true), std::tuple("btnUncheckAll", "Uncheck All", false)})
        all.Add(screen.Own<TJexButton>(name), caption).OnClick([boxes, restriction, check] {
            for (TJexCheckbox *box : boxes)
                if (Enabled(box))
                    box->SetChecked(check && box != restriction);
        });
    return administrator;
}
