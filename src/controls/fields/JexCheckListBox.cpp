#include "controls/fields/JexCheckListBox.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QSignalBlocker>

TJexCheckListBox::TJexCheckListBox(QWidget *parent) : QListWidget(parent)
{
    On(this, &QListWidget::itemChanged, [this](QListWidgetItem *item) { MarkChanged(item); });
}

void TJexCheckListBox::InitializeCheckboxObjects(QWidget *container)
{
    const QSignalBlocker quiet(this);
    clear();
    for (QWidget *control : container->findChildren<QWidget *>()) {
        auto *field = dynamic_cast<TJexCheckbox *>(control);
        if (!field)
            continue;
        if (Visible(field)) {
            auto *entry = new QListWidgetItem(field->GetLabel(), this);
            entry->setData(Qt::UserRole, QVariant::fromValue<QObject *>(field));
        }
        SetVisible(field, false);
    }
    sortItems();
    CheckboxesToListbox();
}

void TJexCheckListBox::CheckboxesToListbox()
{
    const QSignalBlocker quiet(this);
    for (int i = 0; i < count(); ++i)
        ShowState(i);
    viewport()->update();
}

void TJexCheckListBox::ShowState(int index)
{
    const TJexCheckbox *field = GetJexCheckboxAtIndex(index);
    if (!field)
        return;
    item(index)->setCheckState(field->GetChecked() ? Qt::Checked : Qt::Unchecked);
    item(index)->setFlags(Enabled(field) ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable
                                         : Qt::ItemFlags());
}

void TJexCheckListBox::AddItem(const QString &text, bool checked)
{
    const QSignalBlocker quiet(this);
    (new QListWidgetItem(text, this))->setCheckState(checked ? Qt::Checked : Qt::Unchecked);
}

bool TJexCheckListBox::GetChecked(int index) const
{
    return item(index) && item(index)->checkState() == Qt::Checked;
}

void TJexCheckListBox::SetChecked(int index, bool checked)
{
    const QSignalBlocker quiet(this);
    if (TJexCheckbox *field = GetJexCheckboxAtIndex(index))
        field->SetChecked(checked);
    if (item(index))
        item(index)->setCheckState(checked ? Qt::Checked : Qt::Unchecked);
    viewport()->update();
}

TJexCheckbox *TJexCheckListBox::GetJexCheckboxAtIndex(int index) const
{
    return item(index) ? dynamic_cast<TJexCheckbox *>(item(index)->data(Qt::UserRole).value<QObject *>()) : nullptr;
}

int TJexCheckListBox::CheckedCount() const
{
    int checked = 0;
    for (int i = 0; i < count(); ++i)
        checked += GetChecked(i);
    return checked;
}

QString TJexCheckListBox::CheckedItems(QChar delimiter) const
{
    QStringList texts;
    for (int i = 0; i < count(); ++i)
        if (GetChecked(i))
            texts.append(item(i)->text());
    return texts.join(delimiter);
}

QString TJexCheckListBox::GetCurrentItem() const
{
    return currentItem() && !selectedItems().isEmpty() ? currentItem()->text() : QString();
}

int TJexCheckListBox::IndexOf(const QString &text) const
{
    for (int i = 0; i < count(); ++i)
        if (item(i)->text().compare(text, Qt::CaseInsensitive) == 0)
            return i;
    return -1;
}

void TJexCheckListBox::keyPressEvent(QKeyEvent *event)
{
    QListWidgetItem *current = currentItem();
    const bool isEnter = IsEnter(event->key());
    if (isEnter && current && current->flags().testFlag(Qt::ItemIsEnabled)) // the space bar works by itself
        current->setCheckState(current->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
    else
        QListWidget::keyPressEvent(event);
}

void TJexCheckListBox::MarkChanged(QListWidgetItem *changed)
{
    const int index = row(changed);
    TJexCheckbox *field = GetJexCheckboxAtIndex(index);
    if (!AllowChecking) {
        const QSignalBlocker quiet(this);
        changed->setCheckState(changed->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
        return;
    }
    if (field && field->GetChecked() != GetChecked(index)) {
        field->SetChecked(GetChecked(index));
        Fire(field->OnExit);
    }
    Fire(OnClickCheck);
}

void AddCheckMenu(QListWidget &list, const QString &items)
{
    auto *menu = new TJexPopupMenu(&list);
    const auto add = [&](const QString &caption, const char *key, std::function<void()> run) {
        QAction *item = menu->Add(caption, std::move(run));
        item->setShortcut(QKeySequence(key));
        item->setShortcutContext(Qt::WidgetWithChildrenShortcut);
        list.addAction(item);
        return item;
    };
    const auto all = [&list](Qt::CheckState state) {
        for (int row = 0; row < list.count(); ++row)
            list.item(row)->setCheckState(state);
    };
    QAction *toggle = add("&Toggle Check for Selected " + items, "Ctrl+T", [&list] {
        for (QListWidgetItem *item : list.selectedItems())
            item->setCheckState(item->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
    });
    add("Check &All", "Ctrl+A", [all] { all(Qt::Checked); });
    add("&Uncheck All", "Ctrl+U", [all] { all(Qt::Unchecked); });
    menu->OnPopup = [&list, toggle] { toggle->setEnabled(!list.selectedItems().isEmpty()); };
    list.setSelectionMode(QAbstractItemView::ExtendedSelection);
    list.setContextMenuPolicy(Qt::CustomContextMenu);
    On(&list, &QWidget::customContextMenuRequested,
       [menu, &list](const QPoint &place) { menu->Popup(list.mapToGlobal(place)); });
}
