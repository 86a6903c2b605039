#include "screens/shared/RecordNames.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/register/ContextMenus.h"

#include <QComboBox>
#include <QLabel>
#include <QPlainTextEdit>

namespace
{
void Show(QWidget &control, QStringList lines)
{
    lines.removeIf([](const QString &line) { return line.trimmed().isEmpty(); });
    if (auto *memo = qobject_cast<QPlainTextEdit *>(&control))
        memo->setPlainText(lines.join('\n'));
    else if (auto *label = qobject_cast<QLabel *>(&control))
        label->setText(lines.join('\n'));
}

// What the procedures that name records answer: every column of every row is a line.
QStringList Ask(const char *procedure, const char *mode, const QString &id)
{
    return db1->GetSpecNRowSetsToList(Sql("EXEC ? ?, ?", SqlName(procedure), mode, OrNull(id)));
}
} // namespace

void GetEmployeeNAP(const QString &id, QWidget &control)
{
    Show(control, id.isEmpty() ? QStringList() : Ask("ep_get_employee", "Nameaddressphone", id));
    AddMailMenu(control, MailTarget::Employee, id);
}

void GetDivisionNAP(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_division", "Nameaddressphone", id));
    AddMailMenu(control, MailTarget::Division, id);
}

void GetDivisionCDN(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_division", "CUSTDIVNAME", id));
    AddMailMenu(control, MailTarget::Division, id);
}

void GetCustomerCustName(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_customer", "CUSTNAME", id));
    AddMailMenu(control, MailTarget::Customer, id);
}

void GetCustomerCustAndBillName(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_customer", "BILLNAME", id));
    AddMailMenu(control, MailTarget::Customer, id);
}

void GetOrderCareerSupplement(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_order", "CAREERSUPPLEMENT", id));
}

void GetOrderQuillonSummary(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_order", "QuillonSummary", id));
}

void GetOrderAssignSummary(const QString &id, QWidget &control)
{
    Show(control, Ask("ep_get_order", "ASSIGNSUMMARY", id).mid(0, 1));
    AddMailMenu(control, MailTarget::Order, id);
}

void GetVendorNAP(const QString &id, QWidget &control)
{
    QStringList lines = db1->GetArrayString(
        Sql("SELECT Vendor_Name, Contact_Name, Address1, Address2 FROM VendorAffiliated WHERE Vendor_ID = ?", id));
    const TNamedRow place =
        db1->Row(Sql("SELECT city, statecode, postalcode FROM VendorAffiliated WHERE Vendor_ID = ?", id));
    if (!place.Text("city").isEmpty())
        lines << place.Text("city") + ", " + place.Text("statecode") + " " + place.Text("postalcode");
    Show(control, lines);
    AddMailMenu(control, MailTarget::Vendor, id);
}

QString GetEmployeeFullName(const QString &id, QWidget *control)
{
    if (control)
        AddMailMenu(*control, MailTarget::Employee, id);
    return Ask("ep_get_employee", "FULLNAME", id).value(0);
}

std::pair<QString, QString> GetEmployeeFirstLastName(const QString &id)
{
    const QString name = Ask("ep_get_employee", "NAME", id).value(0);
    return {name.section(' ', 0, 0), name.section(' ', 1)};
}

QString GetContactNamePhone(const QString &id, const QString &customerId)
{
    return db1->ExecuteCommand(Sql("EXEC ep_get_contact 'NAMEPHONE', ?, ?", OrNull(id), OrNull(customerId)));
}

QString CustomerNameFromID(const QString &id)
{
    return Ask("ep_get_customer", "CUSTNAME", id).value(0);
}

QString ContactNameFromID(const QString &id)
{
    return Ask("ep_get_contact", "NAME", id).value(0);
}

// --- Administrators ---

namespace
{
QStringList AdminUsers;
}

void RefreshAdminUsers()
{
    AdminUsers = db1->GetOneColumn(
        "select UPPER(RTRIM(User_ID)) from CFG_USERPROFILE WHERE IsAdministrator = 1 ORDER BY User_ID", 1);
}

void MarkAdminUsers(QComboBox &users)
{
    for (int i = 0; i < users.count(); ++i) {
        const QString id = users.itemText(i).section(" - ", 0, 0).toUpper();
        users.setItemData(i, AdminUsers.contains(id) ? QVariant(QColor(Qt::red)) : QVariant(), Qt::ForegroundRole);
    }
}
