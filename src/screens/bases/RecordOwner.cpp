#include "screens/bases/RecordOwner.h"

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"
#include "screens/lookups/List.h"
#include "screens/shared/RecordNames.h"

#include <algorithm>

static QString Ask(const char *statement, const QString &id)
{
    return db1->ExecuteCommand(Sql(statement, id));
}

static const TRecordOwner Owners[] = {
    {"Employee_ID", "Employee", "EM", TLoader::LoadEmployeeMasterForm,
     [](const QString &id) { return GetEmployeeFullName(id); }, "00000001"},
    {"Customer_ID", "Customer", "CM", TLoader::LoadCustomerMasterForm, CustomerNameFromID, "00000001", LookUpCustomer},
    {"Division_ID", "Division", "DV", TLoader::LoadDivisionMasterForm,
     [](const QString &id) { return Ask("EXEC ep_get_division 'CUSTNAME', ?", id); }, "00000001", LookUpDivision,
     GetDivisionCDN},
    {"Contact_ID", "Contact", "CT", TLoader::LoadContactMasterForm, ContactNameFromID, "00000001"},
    {"Order_ID", "Order", "OM", TLoader::LoadOrderMasterForm,
     [](const QString &id) {
         return Ask("SELECT C.Customer_Name FROM OrderMaster O "
                    "JOIN CustomerMaster C ON C.Customer_ID = O.Customer_ID WHERE O.Order_ID = ?",
                    id);
     },
     "00000091", nullptr, GetOrderAssignSummary},
    {"Assignment_ID", "Assignment", "OA", TLoader::LoadAssignmentForm,
     [](const QString &id) {
         return Ask("SELECT RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) + ' at ' + C.Customer_Name "
                    "FROM OrderAssignment A JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID "
                    "JOIN CustomerMaster C ON C.Customer_ID = A.Customer_ID WHERE A.Assignment_ID = ?",
                    id);
     },
     "00000085"}};

const TRecordOwner &RecordOwner(const char *key)
{
    return *std::ranges::find(Owners, QLatin1String(key),
                              [](const TRecordOwner &owner) { return QLatin1String(owner.Key); });
}

QStringList OfOpenBranches(const QString &context, QStringList keys)
{
    const QStringList closed = OfClosedBranches(context, keys.join(','));
    const auto owner = std::ranges::find(Owners, context, &TRecordOwner::Context);
    QStringList names;
    for (const QString &key : closed)
        names << (names.size() > 15 ? key // more aren't listed
                  : owner != std::end(Owners)
                      ? owner->NameOf(key)
                      : Ask("SELECT ISNULL(NULLIF(P.Subject, ''), V.Description) FROM Planner P "
                            "LEFT JOIN IO_HistoryEvent V ON V.Code = P.EventCode "
                            "WHERE P.PlannerKey = ?",
                            key));
    if (!closed.isEmpty())
        ShowMessageBox(
            {.Text = "These are left out, because they belong to branches that you can't open:\n\n" + Listed(names)});
    keys.removeIf([&](const QString &key) { return closed.contains(key.trimmed()); });
    return keys;
}

void DesignOwner(Page &page, const TRecordOwner &owner)
{
    const QString name = QLatin1String(owner.Name);
    TJexxEditKey *key =
        page.New<TJexxEditKey>("pde" + name + "ID", name + " ID").Length(8).ReadOnly().Required().NotSaved();
    Field(key).Jump([key, &owner] { OpenScreen(owner.Master, {.Key = key->GetEditText()}); });
    const QString label = "lbl" + name + "Name";
    if (owner.Describe)
        page.New<QLabel>(label);
    else
        page.NewBeside<QLabel>(label);
}

void ShowOwner(TForm &screen, const TRecordOwner &owner, const QString &id)
{
    const QString name = QLatin1String(owner.Name);
    screen.Find<TJexxEdit>("pde" + name + "ID")->setLEditText(id);
    auto *label = screen.Find<QLabel>("lbl" + name + "Name");
    if (owner.Describe)
        owner.Describe(id, *label);
    else
        label->setText(owner.NameOf(id));
}
