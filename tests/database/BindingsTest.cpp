// What the screens are bound to exists in the database.
#include "controls/fields/JexPanel.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

#include <QApplication>

namespace
{
class Bindings : public AgencyTest
{
};
} // namespace

TEST_F(Bindings, OfEveryScreenExist)
{
    const QStringList columns = db1->GetNColumnsToList(
        QStringLiteral("SELECT UPPER(TABLE_NAME + '.' + COLUMN_NAME) FROM INFORMATION_SCHEMA.COLUMNS"));
    const auto look = [&](const TScreenEntry &screen) {
        for (const QWidget *widget : QApplication::allWidgets()) {
            const auto *field = dynamic_cast<const TJexPanel *>(widget);
            if (!field || !field->A_IncludeWhenSave || field->GetJexTable().isEmpty() ||
                field->GetJexTColumn().isEmpty())
                continue;
            const QString column = field->GetJexTable() + u'.' + field->GetJexTColumn();
            EXPECT_TRUE(columns.contains(column.toUpper()))
                << NameOf(screen.Loader) << ": " << qPrintable(field->objectName()) << " is bound to "
                << qPrintable(column);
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
