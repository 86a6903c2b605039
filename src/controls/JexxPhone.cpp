#include "controls/JexxPhone.h"

#include "controls/EditMask.h"
#include "controls/JexPopupMenu.h"
#include "foundation/TextLib.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/OpenUrl.h"

#include <QKeyEvent>

namespace
{
constexpr char PhoneMask[] = R"(!\(999\) 999-9999;0; )";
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
    : TJexPanel(type, parent), FBox(new TMaskedBox(this))
{
    StatusMsgNumber = statusHint;
    FBox->SetEditMask(mask);
    SetBox(FBox, width);
    On(FBox, &QLineEdit::textChanged, [this] { Fire(A_OnChange); });
}

QString TJexxPhone::GetEditText() const
{
    return FBox->Text();
}

void TJexxPhone::SetEditText(const QString &text)
{
    FBox->SetText(text);
}

void TJexxPhone::setLEditText(const QString &text)
{
    FBox->SetText(text.trimmed());
    FOrigPhone = FBox->Text();
}

void TJexxPhone::SetBoxIsReadOnly(bool readOnly)
{
    FBox->setReadOnly(readOnly);
    TJexPanel::SetBoxIsReadOnly(readOnly);
}

bool TJexxPhone::KeyDown(QKeyEvent &key)
{
    Fire(A_OnKeyDown, key);
    if (key.key() == Qt::Key_Escape)
        FBox->SetText(FOrigPhone);
    if (key.key() == Qt::Key_F3 && key.modifiers() == Qt::NoModifier) {
        PopUpDialHelper();
        return true;
    }
    if (key.matches(QKeySequence::Paste)) {
        Paste();
        return true;
    }
    return false;
}

void TJexxPhone::Paste()
{
    FBox->SetText(DigitsOnly(ClipboardText()));
}

bool TJexxPhone::RightClick(const QPoint &position)
{
    FBox->setFocus(Qt::MouseFocusReason);
    if (!FMenu) {
        FMenu = new TJexPopupMenu(FBox);
        QAction *cut = FMenu->Add("Cu&t", [this] { FBox->cut(); });
        QAction *copy = FMenu->Add("&Copy", [this] { FBox->copy(); });
        QAction *paste = FMenu->Add("&Paste", [this] { Paste(); });
        FMenu->Add("C&lear", [this] { Clear(); });
        FMenu->addSeparator();
        FMenu->Add("Select &All", [this] { FBox->selectAll(); });
        FMenu->addSeparator();
        FMenu->Add("&Dial", [this] { PopUpDialHelper(); })->setShortcut(Qt::Key_F3);
        FMenu->OnPopup = [this, cut, copy, paste] {
            cut->setEnabled(FBox->hasSelectedText());
            copy->setEnabled(FBox->hasSelectedText());
            paste->setEnabled(ClipboardHasText());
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
        OpenUrl(QUrl("tel:+1" + number)); // the system's own telephone program places the call
}

void TJexxPhone::Exit()
{
    if (!FBox->IsBlank() && !FBox->hasAcceptableInput()) {
        ShowError("Invalid phone number '" + FBox->EditText() + "'");
        FBox->setFocus(Qt::OtherFocusReason);
        return;
    }
    TJexPanel::Exit();
}
