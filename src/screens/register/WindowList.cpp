#include "screens/register/WindowList.h"

#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "screens/register/WindowQueue.h"

#include <QListWidget>
#include <QMenu>
#include <QScreen>
#include <QVBoxLayout>

TWindowList *windowlist = nullptr;

namespace
{
constexpr int formRole = Qt::UserRole;

TForm *FormOfItem(const QListWidgetItem *item)
{
    return static_cast<TForm *>(item->data(formRole).value<void *>());
}
} // namespace

TWindowList::TWindowList(QWidget *parent) : TForm(parent)
{
    HereIAm1->SetScreenID("UT16");
    SetPosition(TPosition::Designed);
    setMinimumSize(Scaled(180, this), Scaled(100, this));
    setMaximumWidth(Scaled(500, this));
    resize(Scaled(250, this), Scaled(250, this));
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(5, 6, 5, 5);
    layout->addWidget(lbxWindows);
    lbxWindows->setSelectionMode(QAbstractItemView::ExtendedSelection);
    lbxWindows->setSortingEnabled(true);
    On(lbxWindows, &QListWidget::itemActivated, [this] { GoTo(); });
    MakeMenu();
    SetHeight();
}

void TWindowList::MakeMenu()
{
    FMenu = new QMenu(this);
    FSelectedMenu = FMenu->addMenu("&Selected Screens");
    const auto add = [](QMenu *menu, const char *caption, std::function<void()> command) {
        QAction *action = menu->addAction(QString::fromLatin1(caption));
        On(action, &QAction::triggered, std::move(command));
        return action;
    };
    add(FSelectedMenu, "&Minimize",
        [this] { ForSelected([](TForm &form) { form.SetWindowState(TWindowState::Minimized); }); });
    add(FSelectedMenu, "&Restore",
        [this] { ForSelected([](TForm &form) { form.SetWindowState(TWindowState::Normal); }); });
    add(FSelectedMenu, "&Arrange", [this] { Arrange(); });
    add(FSelectedMenu, "Ce&nter", [this] {
        ForSelected([](TForm &form) {
            form.SetWindowState(TWindowState::Normal);
            const QRect desktop = form.screen()->availableGeometry();
            form.move(desktop.topLeft() + QPoint(std::max(0, (desktop.width() - form.frameGeometry().width()) / 2),
                                                 std::max(0, (desktop.height() - form.frameGeometry().height()) / 2)));
        });
    });
    add(FSelectedMenu, "&Close", [this] { CloseSelected(); });
    FGoTo = add(FMenu, "&Go To Selected Screen", [this] { GoTo(); });
    FMenu->setDefaultAction(FGoTo);
    FSelectAll = add(FMenu, "Select &All", [this] { lbxWindows->selectAll(); });
    FMenu->addSeparator();
    FAutoHeight = add(FMenu, "Automatic Height Adjustment", [this] { SetHeight(); });
    FVertically = add(FMenu, "Arrange Screens Vertically", [] {});
    for (QAction *option : {FAutoHeight, FVertically}) {
        option->setCheckable(true);
        option->setChecked(true);
    }
    FMenu->addSeparator();
    add(FMenu, "&Close This Screen List", [this] { Close(); });

    lbxWindows->setContextMenuPolicy(Qt::CustomContextMenu);
    On(lbxWindows, &QWidget::customContextMenuRequested, [this](const QPoint &position) {
        PrepareMenu();
        FMenu->popup(lbxWindows->viewport()->mapToGlobal(position));
    });
}

void TWindowList::PrepareMenu()
{
    const auto selected = Selected().size();
    FSelectedMenu->setTitle(selected == 1 ? "&Selected Screen" : "&Selected Screens");
    FSelectedMenu->setEnabled(!FBusy && selected > 0);
    FGoTo->setEnabled(!FBusy && selected == 1);
    FSelectAll->setEnabled(!FBusy && Count() > 0);
}

int TWindowList::Count() const
{
    return lbxWindows->count();
}

QListWidgetItem *TWindowList::ItemOf(const TForm *form) const
{
    for (int row = 0; row < Count(); ++row)
        if (FormOfItem(lbxWindows->item(row)) == form)
            return lbxWindows->item(row);
    return nullptr;
}

bool TWindowList::AddForm(TForm *form)
{
    QListWidgetItem *item = ItemOf(form);
    const bool isNew = !item;
    if (!isNew && item->text() == form->Caption())
        return false;
    if (isNew) {
        item = new QListWidgetItem;
        item->setData(formRole, QVariant::fromValue(static_cast<void *>(form)));
        lbxWindows->addItem(item);
        SetHeight();
    }
    item->setText(form->Caption());
    Fire(FOnAddForm, *form);
    return isNew;
}

void TWindowList::RemoveForm(TForm *form)
{
    QListWidgetItem *item = ItemOf(form);
    if (!item)
        return;
    delete item;
    SetHeight();
    Fire(FOnRemoveForm, *form);
}

std::vector<TForm *> TWindowList::Selected() const
{
    std::vector<TForm *> forms;
    for (int row = 0; row < Count(); ++row)
        if (lbxWindows->item(row)->isSelected())
            forms.push_back(FormOfItem(lbxWindows->item(row)));
    return forms;
}

// A command may close screens: those that are gone are passed over.
void TWindowList::ForSelected(const std::function<void(TForm &)> &command)
{
    if (std::exchange(FBusy, true))
        return;
    for (TForm *form : Selected())
        if (!NotInList(form))
            Guarded([&] { command(*form); });
    FBusy = false;
}

void TWindowList::MinimizeAll(bool restore)
{
    for (int row = 0; row < Count(); ++row)
        FormOfItem(lbxWindows->item(row))->SetWindowState(restore ? TWindowState::Normal : TWindowState::Minimized);
}

void TWindowList::GoTo()
{
    ForSelected([](TForm &form) { g_wq.ShowForm(&form); });
}

void TWindowList::CloseSelected()
{
    ForSelected([](TForm &form) {
        if (form.WindowState() == TWindowState::Minimized)
            form.SetWindowState(TWindowState::Normal);
        form.BringToFront();
        form.Close();
    });
}

// Cascades the screens from the top left corner: downwards, then in columns; or rightwards, then in rows.
void TWindowList::Arrange()
{
    const QRect desktop = screen()->availableGeometry();
    const int down = Scaled(26, this), right = Scaled(100, this);
    QPoint place = desktop.topLeft();
    ForSelected([&](TForm &form) {
        form.SetWindowState(TWindowState::Normal);
        const QSize size = form.frameGeometry().size();
        if (FVertically->isChecked() && place.y() > desktop.top() && place.y() + size.height() > desktop.bottom())
            place = {place.x() + right, desktop.top()};
        else if (!FVertically->isChecked() && place.x() > desktop.left() &&
                 place.x() + size.width() * 3 / 4 > desktop.right())
            place = {desktop.left(), place.y() + down};
        if (place.x() > desktop.right() - right || place.y() > desktop.bottom() - down)
            place = desktop.topLeft() + QPoint(20, 20);
        form.move(place);
        form.raise();
        place += FVertically->isChecked() ? QPoint(0, down) : QPoint(right, 0);
    });
    raise();
}

void TWindowList::SetHeight()
{
    SetCaption(QString("Screen List     [%1]").arg(Count()));
    if (!FAutoHeight->isChecked())
        return;
    const int rows = std::max(3, Count()) * fontMetrics().height() * 5 / 4 + Scaled(24, this);
    resize(width(), std::clamp(rows, minimumHeight(), Scaled(800, this)));
}

void TWindowList::FormDestroy()
{
    if (windowlist == this)
        windowlist = nullptr;
    TForm::FormDestroy();
}

void TWindowList::FormShow()
{
    const QRect desktop = screen()->availableGeometry();
    move(desktop.right() - width(), desktop.top() + Scaled(40, this));
}
