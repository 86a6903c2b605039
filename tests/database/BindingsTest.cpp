// What the screens are bound to exists in the database.
#include "controls/fields/JexPanel.h"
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
            if (screen.IsCommand)
                continue;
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

// Nobody can delete a code or record that a screen puts into another one.
TEST_F(Bindings, CodesOfEveryScreenAreKeptWhileInUse)
{
    QSet<QString> lists, known;
    for (const QStringList &use : db1->GetRows("SELECT K.TableName, U.UsedIn, U.UsedColumn FROM KeptKeys K "
                                               "LEFT JOIN KeyUses U ON U.TableName = K.TableName AND U.Name > ''")) {
        lists << use[0].toUpper();
        known << (use[0] + " in " + use[1] + '.' + use[2]).toUpper();
    }
    for (const QString &table : db1->GetOneColumn("SELECT TableKey FROM PHYSICAL_OB_TABLE", 1))
        lists << table.toUpper();
    QSet<QString> unknown;
    ForEveryField([&](const char *, const TJexPanel &field) {
        const QString list = field.LookupTableName().toUpper();
        if (lists.contains(list) && list != field.GetJexTable().toUpper())
            unknown << (list + " in " + field.GetJexTable() + '.' + field.GetJexTColumn()).toUpper();
    });
    EXPECT_EQ(unknown.subtract(known).values().join(", "), "");
    EXPECT_EQ(db1->GetOneColumn("SELECT DISTINCT UsedIn FROM KeyUses WHERE Name IS NULL", 1).join(", "), "")
        << "KeyUses doesn't tell what users call these tables";
}
