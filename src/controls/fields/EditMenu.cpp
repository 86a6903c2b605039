#include "controls/fields/EditMenu.h"

#include "controls/Hooks.h"
#include "controls/layout/JexPopupMenu.h"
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

template <class Box> void ShowMenu(Box *box, const QPoint &position, const std::function<void(Box &)> &spelling)
{
    const int selected = int(SelectedText(box).size());
    const bool writable = !box->isReadOnly();
    auto *menu = new TJexPopupMenu(box);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto add = [menu](const char *caption, bool enabled, std::function<void()> work) {
        menu->Add(caption, std::move(work))->setEnabled(enabled);
    };
    add("Cu&t", selected && writable, [box] { box->cut(); });
    add("&Copy", selected, [box] { box->copy(); });
    add("&Paste", ClipboardHasText() && writable, [box] { box->paste(); });
    add("&Delete", selected && writable, [box] { DeleteSelection(box); });
    menu->addSeparator();
    add("Select &All", selected != TextLength(box), [box] { box->selectAll(); });
    if (spelling) {
        menu->addSeparator();
        add("Check &Spelling", writable, [box, spelling] { spelling(*box); });
    }
    menu->Popup(position);
}
} // namespace

void ShowEditMenu(QLineEdit *box, const QPoint &position)
{
    ShowMenu(box, position, ControlHooks::CheckSpelling);
}

void ShowEditMenu(QPlainTextEdit *box, const QPoint &position)
{
    ShowMenu(box, position, ControlHooks::CheckMemoSpelling);
}
