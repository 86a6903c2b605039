#include "controls/fields/JexxEdit.h"

#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QLineEdit>

namespace
{
// What a field holds whose lookup shows a table of records.
int HintOfKey(const QString &lookupTable)
{
    static const QHash<QString, int> hints{
        {"EMPLOYEEMASTER", 10},        {"CUSTOMERMASTER", 11},  {"DIVISIONMASTER", 12},     {"CONTACTMASTER", 13},
        {"VENDORAFFILIATED", 14},      {"IO_INDUSTRYCODE", 27}, {"IO_DOTCODE", 28},         {"JOBBILLCODE", 30},
        {"ORDERMASTER", 33},           {"ORDERASSIGNMENT", 34}, {"WORKSITESUPPLEMENT", 35}, {"IO_SKILL", 37},
        {"CUSTOMERBILLINGPROFILE", 65}};
    return hints.value(lookupTable.section('-', 0, 0).toUpper());
}
} // namespace

TJexxEdit::TJexxEdit(QWidget *parent) : TJexLineField(JexxEditType, parent, 220) {}

QString TJexxEdit::GetEditText() const
{
    return FBox->text().trimmed();
}

void TJexxEdit::SetEditText(const QString &text)
{
    FBox->setText(text.trimmed());
    if (!FBox->hasFocus())
        FBox->setCursorPosition(0); // a long text shows how it begins
    setejump(MayJump());
}

void TJexxEdit::setLEditText(const QString &text)
{
    ShowStored(text.trimmed());
    FOrigText = FBox->text();
    setejump(MayJump());
}

QString TJexxEdit::GetSQLText() const
{
    const QString text = GetEditText();
    if (text.isEmpty())
        return QStringLiteral("NULL");
    return A_JexNumeric ? NumericSQLText(text) : QuotedStr(text);
}

void TJexxEdit::SelectInitialValue(const QString &where)
{
    const QString condition = where.isEmpty() ? QString() : " WHERE " + where;
    setLEditText(db1->OKExecuteCommand(" SELECT " + GetJexTColumn() + " FROM " + GetJexTable() + condition));
}

QString TJexxEdit::GetParamSQLText() const
{
    return dquote(GetEditText());
}

void TJexxEdit::SetPassword(bool password)
{
    FBox->setEchoMode(password ? QLineEdit::Password : QLineEdit::Normal);
}

void TJexxEdit::Loaded()
{
    TJexPanel::Loaded();
    setelookup(!IsReadOnly() && GetEn());
    setejump(MayJump());
    FRightButton |= A_OnLookup && !LookupButton(); // that of a postal code stands behind the next field
}

QString TJexxEdit::HintText() const
{
    constexpr int postalCode = 26;
    if (A_OnLookup && GetJexTColumn().endsWith(QLatin1String("PostalCode"), Qt::CaseInsensitive))
        return StatusHint(postalCode);
    if (const int key = HintOfKey(LookupTableName()); key && StatusMsgNumber == 0)
        return StatusHint(key);
    return StatusMsgNumber == 0 && MaxLength() ? LengthHint(MaxLength(), bool(A_OnLookup)) : TJexPanel::HintText();
}

bool TJexxEdit::KeyDown(QKeyEvent &key)
{
    const bool enter = IsEnter(key.key());
    if (key.key() == Qt::Key_F2 && A_OnLookup)
        CallLookup();
    else if (enter && !A_OnKeyDown)
        ExitWork(); // so Enter checks a key
    TJexLineField::KeyDown(key);
    return enter || key.key() == Qt::Key_F2;
}

bool TJexxEdit::RightClick(const QPoint &position)
{
    if (!getelookup() && !FRightButton)
        return TJexLineField::RightClick(position);
    FBox->setFocus(Qt::MouseFocusReason);
    if (A_OnKeyDown) {
        QKeyEvent f2(QEvent::KeyPress, Qt::Key_F2, Qt::NoModifier);
        A_OnKeyDown(f2);
    } else {
        CallLookup();
    }
    return true;
}
