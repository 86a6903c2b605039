#include "controls/EditMenu.h"

#include "controls/Hooks.h"
#include "controls/JexPopupMenu.h"
#include "platform/forms/Clipboard.h"

#include <QLineEdit>
#include <QPlainTextEdit>

namespace
{
QString SelectedText(const QLineEdit *box)
{
    return box->selectedText();
}

QString SelectedText(const QPlainTextEdit *box)
{
    return box->textCursor().selectedText();
}

int TextLength(const QLineEdit *box)
{
    return int(box->text().size());
}

int TextLength(const QPlainTextEdit *box)
{
    return box->document()->characterCount() - 1; // it counts the end of the last line
}

void DeleteSelection(QLineEdit *box)
{
    box->insert({});
}

void DeleteSelection(QPlainTextEdit *box)
{
    box->textCursor().removeSelectedText();
}

template <class Box> TJexPopupMenu *MakeMenu(Box *box, const std::function<void(Box &)> &spelling)
{
    auto *menu = new TJexPopupMenu(box);
    QAction *cut = menu->Add("Cu&t", [box] { box->cut(); });
    QAction *copy = menu->Add("&Copy", [box] { box->copy(); });
    QAction *paste = menu->Add("&Paste", [box] { box->paste(); });
    QAction *remove = menu->Add("&Delete", [box] { DeleteSelection(box); });
    menu->addSeparator();
    QAction *all = menu->Add("Select &All", [box] { box->selectAll(); });
    if (spelling) {
        menu->addSeparator();
        menu->Add("Check &Spelling", [box, spelling] { spelling(*box); });
    }
    menu->OnPopup = [=] {
        const int selected = int(SelectedText(box).size());
        cut->setEnabled(selected && !box->isReadOnly());
        copy->setEnabled(selected);
        paste->setEnabled(ClipboardHasText() && !box->isReadOnly());
        remove->setEnabled(selected && !box->isReadOnly());
        all->setEnabled(selected != TextLength(box));
    };
    return menu;
}
} // namespace

TJexPopupMenu *MakeEditMenu(QLineEdit *box)
{
    return MakeMenu(box, ControlHooks::CheckSpelling);
}

TJexPopupMenu *MakeEditMenu(QPlainTextEdit *box)
{
    return MakeMenu(box, ControlHooks::CheckMemoSpelling);
}
