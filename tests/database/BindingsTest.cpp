// What the screens are bound to exists in the database.
#include "controls/fields/JexCombo.h"
#include "foundation/user/User.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QApplication>

namespace
{
class Bindings : public AgencyTest
{
protected:
    Bindings() { User.IsPayrollEdit = true; }
    ~Bindings() override { User = {}; }

    // Opens every screen and shows all fields that it saves.
    void ForEveryField(const std::function<void(const char *loader, const TJexPanel &field)> &work)
    {
        const auto look = [&](const TScreenEntry &screen) {
            for (const QWidget *widget : QApplication::allWidgets()) {
                const auto *field = dynamic_cast<const TJexPanel *>(widget);
                if (field && field->A_IncludeWhenSave && !field->GetJexTable().isEmpty() &&
                    !field->GetJexTColumn().isEmpty())
                    work(NameOf(screen.Loader), *field);
            }
        };
        for (const TScreenEntry &screen : RegisteredScreens()) {
            if (screen.ScreenID.isEmpty())
                continue;                // a command
            WhenModal([&](TForm &form) { // some screens open so
                look(screen);
                form.SetModalResult(mrCancel);
            });
            screen.Open(screen.Sample);
            Serve();
            TakeBackModals();
            look(screen);
            FreeForms(); // there is room for fifty
        }
    }
};
} // namespace

TEST_F(Bindings, OfEveryScreenExist)
{
    const QStringList columns = db1->GetNColumnsToList(
        QStringLiteral("SELECT UPPER(TABLE_NAME + '.' + COLUMN_NAME) FROM INFORMATION_SCHEMA.COLUMNS"));
    ForEveryField([&](const char *loader, const TJexPanel &field) {
        const QString column = field.GetJexTable() + u'.' + field.GetJexTColumn();
        EXPECT_TRUE(columns.contains(column.toUpper()))
            << loader << ": " << qPrintable(field.objectName()) << " is bound to " << qPrintable(column);
    });
}

// Administrators can't delete a code that a record has, wherever a screen puts it.
TEST_F(Bindings, CodesOfEveryScreenAreKnownAsUsed)
{
    const QStringList editable = db1->GetOneColumn("SELECT UPPER(TableKey) FROM PHYSICAL_OB_TABLE WHERE TableKey NOT "
                                                   "IN ('PR_TAX_GROUP', 'GL_DEPARTMENT')",
                                                   1);
    const QStringList uses = db1->GetOneColumn(
        "SELECT UPPER(TableKey + ' ' + UsedIn + ' ' + REPLACE(UsedColumns, ',', '')) + ' ' FROM CodeUses", 1);
    ForEveryField([&](const char *loader, const TJexPanel &field) {
        const QString list = field.LookupTableName().toUpper(), table = field.GetJexTable().toUpper(),
                      column = ' ' + field.GetJexTColumn().toUpper() + ' ';
        if (dynamic_cast<const TJexCombo *>(&field) && editable.contains(list) && list != table)
            EXPECT_TRUE(std::ranges::any_of(
                uses,
                [&](const QString &use) { return use.startsWith(list + ' ' + table + ' ') && use.contains(column); }))
                << loader << ": " << qPrintable(list) << " is used in "
                << qPrintable(table + '.' + field.GetJexTColumn());
    });
}
