#include "controls/fields/JexxPhone.h"

#include "controls/fields/EditMask.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/OpenUrl.h"

#include <QKeyEvent>

namespace
{
constexpr char SSNMask[] = R"(000\-00\-0000;0; )";

void ShowError(const QString &text)
{
    ShowMessageBox({.Text = text, .Type = TMsgType::Error});
}
} // namespace

TJexxPhone::TJexxPhone(QWidget *parent) : TJexxPhone(parent, jexxphonetype, PhoneMask, 105, 5) {}
TJexxFax::TJexxFax(QWidget *parent) : TJexxPhone(parent, jexxfaxtype, PhoneMask, 105, 57) {}
TJexxSSN::TJexxSSN(QWidget *parent) : TJexxPhone(parent, jexxssntype, SSNMask, 90, 6) {}

TJexxPhone::TJexxPhone(QWidget *parent, TJexFieldType type, const QString &mask, int width, int statusHint)
    : TJexLineField(type, parent, width, new TMaskedBox), FMasked(static_cast<TMaskedBox *>(FBox))
{
    StatusMsgNumber = statusHint;
    FMasked->SetEditMask(mask);
}

QString TJexxPhone::GetEditText() const
{
    return FMasked->Text();
}

void TJexxPhone::SetEditText(const QString &text)
{
    FMasked->SetText(text);
}

void TJexxPhone::setLEditText(const QString &text)
{
    FMasked->SetText(text.trimmed());
    FOrigPhone = FMasked->Text();
}

bool TJexxPhone::KeyDown(QKeyEvent &key)
{
    TJexLineField::KeyDown(key);
    if (key.key() == Qt::Key_F3 && key.modifiers() == Qt::NoModifier) {
        PopUpDialHelper();
        return true;
    }
    if (key.matches(QKeySequence::Paste) && !FMasked->isReadOnly()) {
        Paste();
        return true;
    }
    return false;
}

void TJexxPhone::Paste()
{
    FMasked->SetText(JexType() == jexxssntype ? DigitsOnly(ClipboardText()) : ClipboardText().trimmed());
}

bool TJexxPhone::RightClick(const QPoint &position)
{
    FMasked->setFocus(Qt::MouseFocusReason);
    if (!FMenu) {
        FMenu = new TJexPopupMenu(FMasked);
        QAction *cut = FMenu->Add("Cu&t", [this] { FMasked->cut(); });
        QAction *copy = FMenu->Add("&Copy", [this] { FMasked->copy(); });
        QAction *paste = FMenu->Add("&Paste", [this] { Paste(); });
        QAction *clear = FMenu->Add("C&lear", [this] { Clear(); });
        FMenu->addSeparator();
        FMenu->Add("Select &All", [this] { FMasked->selectAll(); });
        FMenu->addSeparator();
        FMenu->Add("&Dial", [this] { PopUpDialHelper(); })->setShortcut(Qt::Key_F3);
        FMenu->OnPopup = [this, cut, copy, paste, clear] {
            const bool writable = !FMasked->isReadOnly();
            cut->setEnabled(writable && FMasked->hasSelectedText());
            copy->setEnabled(FMasked->hasSelectedText());
            paste->setEnabled(writable && ClipboardHasText());
            clear->setEnabled(writable);
        };
    }
    FMenu->Popup(position);
    return true;
}

void TJexxPhone::PopUpDialHelper()
{
    const QString number = GetEditText().trimmed();
    if (number.isEmpty())
        return;
    if (number.startsWith('0'))
        ShowError("Area code can not start with a \"0\". \nPlease be sure to enter the full area code.\n");
    else if (number.size() < 10)
        ShowError("Phone number cannot be less than 10 digits.\nPlease include area code and all seven digits.\n");
    else
        ShowUrl(QUrl("tel:+1" + number)); // the system's own telephone program places the call
}

// What was stored long ago can be left as it is, or nobody could save the record.
bool TJexxPhone::ValidDataValue() const
{
    return !CheckChange() || FMasked->IsWhole();
}

QString TJexxPhone::InvalidDataMessage() const
{
    const QString rule =
        JexType() == jexxssntype
            ? QString()
            : QStringLiteral(
                  "\n\n"
                  "Please enter one phone number with 10 digits, or 7 digits without the area code. Do not include an extension.");
    return "Invalid phone number '" + FMasked->EditText() + "'" + rule;
}

void TJexxPhone::Exit()
{
    if (!ValidDataValue()) {
        ShowError(InvalidDataMessage());
        FMasked->setFocus(Qt::OtherFocusReason);
        return;
    }
    if (CheckChange())
        FMasked->SetText(FMasked->Text());
    TJexPanel::Exit();
}
