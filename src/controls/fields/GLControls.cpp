#include "controls/fields/GLControls.h"

#include "controls/fields/JexGLAccountCombo.h"
#include "controls/fields/JexxEdit.h"
#include "foundation/services/GLConfiguration.h"
#include "foundation/values/TextLib.h"

#include <QLineEdit>
#include <QRegularExpressionValidator>

void CheckSubaccount(TJexxEdit &field)
{
    if (field.GetEditText().isEmpty())
        return;
    const QString number =
        LeftPad(field.GetEditText(), GLConfiguration.SubaccountLength(), GLConfiguration.PadCharacter);
    field.SetEditText(number == GLConfiguration.NullSubaccountNumber() ? QString() : number);
}

static bool IsSubaccount(const TJexxEdit &field)
{
    return Name(&field).contains(u"subaccount", Qt::CaseInsensitive);
}

void ShowSubaccounts(const ComponentOwner &screen)
{
    for (auto *field : screen.All<TJexxEdit>())
        if (IsSubaccount(*field))
            field->setLEditText(GLConfiguration.DisplayedSegment(field->GetEditText(), stSubaccount));
}

void InitializeGLControls(ComponentOwner &screen, TJexDatabase &database, const std::function<void(TJexxEdit &)> &exit)
{
    static const QRegularExpression digits(QStringLiteral("[0-9]*"));
    GLConfiguration.ReadFromDatabase(database);
    for (auto *account : screen.All<TJexGLAccountCombo>())
        account->SetDatabase(&database);
    for (auto *field : screen.All<TJexxEdit>())
        if (IsSubaccount(*field)) {
            field->SetMaxLength(GLConfiguration.SubaccountLength());
            field->OnExit = [field, exit] { exit(*field); };
            field->Box()->setValidator(new QRegularExpressionValidator(digits, field));
            field->SetAlignment(Qt::AlignRight);
        }
}
