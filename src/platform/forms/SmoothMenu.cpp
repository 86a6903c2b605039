#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MenuText.h"
#include "platform/forms/SmoothMenuPopup.h"
#include "platform/forms/Style.h"
#include <QApplication>
#include <QHelpEvent>
#include <QKeyEvent>
#include <QMenu>
#include <QPainter>
#include <QRegularExpression>
#include <QToolTip>

// ---- Items

TMenuItem *TMenuSection::Add(const QString &caption, int tag, std::function<void()> onClick)
{
    FItems.emplace_back(new TMenuItem(FMenu, caption, tag));
    FItems.back()->OnClick = std::move(onClick);
    return FItems.back().get();
}

void TMenuSection::AddLine()
{
    Add("-");
}

void TMenuItem::Changed()
{
    FMenu->updateGeometry();
    FMenu->update();
}

void TMenuItem::SetCaption(const QString &caption)
{
    FCaption = caption;
    Changed();
}

void TMenuItem::SetEnabled(bool enabled)
{
    FEnabled = enabled;
    Changed();
}

void TMenuItem::SetVisible(bool visible)
{
    FVisible = visible;
    Changed();
}

QString TMenuItem::PlainCaption() const
{
    return ::PlainCaption(FCaption);
}

TMenuSection &TMenuItem::AddSection(const QString &caption)
{
    FSections.emplace_back(new TMenuSection(FMenu, caption));
    return *FSections.back();
}

void TMenuItem::SetPopupMenu(QMenu *menu)
{
    FPopupMenu = menu;
    TakePopupMenu();
}

void TMenuItem::TakePopupMenu()
{
    auto *menu = qobject_cast<QMenu *>(FPopupMenu.data());
    if (!menu)
        return;
    FSections.clear();
    emit menu->aboutToShow(); // its owner enables and disables the items there
    const int mostInAColumn = menu->actions().size() < 20 ? 20 : 14;
    TMenuSection *column = nullptr;
    for (QAction *action : menu->actions()) {
        if (!action->isVisible())
            continue;
        if (!column || int(column->Items().size()) >= mostInAColumn)
            column = &AddSection();
        if (action->isSeparator()) {
            if (!column->Items().empty())
                column->AddLine();
            continue;
        }
        TMenuItem *item = column->Add(action->text(), ::Tag(action), [action = QPointer(action)] {
            if (action)
                action->trigger();
        });
        item->FEnabled = action->isEnabled();
        item->FChecked = action->isChecked();
        item->FShortcut = action->shortcut();
    }
}

bool TMenuItem::Holds(const TMenuItem *item) const
{
    for (const auto &section : FSections)
        for (const auto &each : section->Items())
            if (each.get() == item)
                return true;
    return false;
}

static bool Matches(const TMenuItem &item, const QString &plain, bool contains)
{
    return contains ? item.PlainCaption().contains(plain) : item.PlainCaption() == plain;
}

TMenuItem *TMenuItem::SubMenuItemByCaption(const QString &caption, bool contains, const TMenuSection *only) const
{
    const QString plain = ::PlainCaption(caption);
    for (auto section = FSections.rbegin(); section != FSections.rend(); ++section) {
        if (only && section->get() != only)
            continue;
        const auto &items = (*section)->Items();
        for (auto item = items.rbegin(); item != items.rend(); ++item)
            if (Matches(**item, plain, contains))
                return item->get();
    }
    return nullptr;
}

TMenuItem *TMenuItem::SubMenuItemByTag(int tag) const
{
    for (const auto &section : FSections)
        for (const auto &item : section->Items())
            if (item->Tag() == tag)
                return item.get();
    return nullptr;
}

// ---- The menu

TJexSmoothMenu::TJexSmoothMenu(QWidget *parent) : QWidget(parent)
{
    setMouseTracking(true);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
}

TJexSmoothMenu::~TJexSmoothMenu()
{
    delete FPopup;
}

TMenuItem *TJexSmoothMenu::Add(const QString &caption, int tag, std::function<void()> onClick)
{
    return Insert(int(FItems.size()), caption, tag, std::move(onClick));
}

TMenuItem *TJexSmoothMenu::Insert(int index, const QString &caption, int tag, std::function<void()> onClick)
{
    const auto at = FItems.begin() + std::clamp(index, 0, int(FItems.size()));
    TMenuItem *item = FItems.emplace(at, new TMenuItem(this, caption, tag))->get();
    item->OnClick = std::move(onClick);
    item->Changed();
    return item;
}

void TJexSmoothMenu::Delete(TMenuItem *item)
{
    CloseSubMenus();
    FHot = FPressed = nullptr;
    std::erase_if(FItems, [item](const auto &each) { return each.get() == item; });
    SizeToItems();
}

void TJexSmoothMenu::Clear()
{
    CloseSubMenus();
    FHot = FPressed = nullptr;
    FItems.clear();
    SizeToItems();
}

int TJexSmoothMenu::IndexOf(const TMenuItem *item) const
{
    for (std::size_t i = 0; i < FItems.size(); ++i)
        if (FItems[i].get() == item)
            return int(i);
    return -1;
}

TMenuItem *TJexSmoothMenu::MenuItemByCaption(const QString &caption, bool contains) const
{
    const QString plain = PlainCaption(caption);
    for (const auto &item : FItems)
        if (Matches(*item, plain, contains))
            return item.get();
    return nullptr;
}

TMenuItem *TJexSmoothMenu::MenuItemByTag(int tag) const
{
    for (const auto &item : FItems)
        if (item->Tag() == tag)
            return item.get();
    return nullptr;
}

TMenuItem *TJexSmoothMenu::SaveMenu() const
{
    for (const char *caption : {"Save", "Select", "Apply", "OK", "*Print", "Update", "Add", "Build", "Approve",
                                "Submit", "Continue", "View", "Recast", "*Send", "Import", "Go To Report", "Post"}) {
        const bool contains = *caption == '*';
        if (TMenuItem *item = MenuItemByCaption(caption + contains, contains))
            return item;
    }
    return nullptr;
}

TMenuItem *TJexSmoothMenu::CloseMenu() const
{
    for (const char *caption : {"Close", "Cancel", "Reject"})
        if (TMenuItem *item = MenuItemByCaption(caption))
            return item;
    return nullptr;
}

void TJexSmoothMenu::AllowPrinting(bool allowed)
{
    if (TMenuItem *print = MenuItemByCaption("print grid", true))
        print->SetEnabled(allowed);
}

void TJexSmoothMenu::ForbidSaving()
{
    if (TMenuItem *save = MenuItemByCaption("save", true); save && save == SaveMenu())
        save->SetVisible(false); // whatever enables it later
}

void TJexSmoothMenu::ForbidDeleting()
{
    if (TMenuItem *item = MenuItemByCaption("delete"))
        item->SetEnabled(false);
}

// ---- Clicks

void TJexSmoothMenu::Click(TMenuItem *item)
{
    if (!item || !item->Enabled() || !item->Visible() || !isEnabled() || IndexOf(item) < 0)
        return;
    if (!item->HasSections())
        CloseSubMenus();
    const QPointer<TJexSmoothMenu> menu = this; // the handler may close the screen
    Fire(item->OnClick);
    if (!menu || menu->IndexOf(item) < 0)
        return;
    if (item->HasSections())
        Open(item, true);
    else
        Fire(OnItemClick, *item);
}

void TJexSmoothMenu::ClickSubItem(TMenuItem *top, TMenuItem *item)
{
    CloseSubMenus();
    if (hasFocus() && FFocusBefore) // a key had led here
        FFocusBefore->setFocus();
    const QPointer<TJexSmoothMenu> menu = this;
    Fire(item->OnClick);
    if (menu && menu->IndexOf(top) >= 0 && top->Holds(item))
        Fire(OnSubItemClick, *top, *item);
}

void TJexSmoothMenu::Open(TMenuItem *item, bool byKey)
{
    if (FPopup && FOpened == item)
        return;
    CloseSubMenus();
    Fire(OnOpen, *item); // its owner says first what a pop-up menu offers just now
    item->TakePopupMenu();
    if (item->FSections.empty())
        return;
    FOpened = item;
    auto *popup = new MenuPopup(this, item, byKey);
    FPopup = popup;
    popup->OnClosed = [this, popup] {
        if (!FPopup || FPopup == popup) { // else the next one is there already
            FPopup = nullptr;
            FOpened = nullptr;
        }
        FClosedAt = QCursor::pos();
        if (!hasFocus() && !rect().contains(mapFromGlobal(QCursor::pos()))) // the mouse left by way of it
            SetHot(nullptr);
        update();
    };
    const QRect place = ItemRect(item);
    popup->Place(mapToGlobal(QPoint(width(), place.top())));
    update();
}

void TJexSmoothMenu::CloseSubMenus()
{
    if (FPopup)
        FPopup->close();
    FPopup = nullptr;
    FOpened = nullptr;
}

bool TJexSmoothMenu::TakeFormKey(int key, Qt::KeyboardModifiers shift)
{
    if (!isVisible() || !isEnabled())
        return false;
    if (key == Qt::Key_F10 && !shift && !hasFocus()) {
        const auto *other = dynamic_cast<TJexSmoothMenu *>(QApplication::focusWidget());
        FFocusBefore = other ? other->FFocusBefore.data() : QApplication::focusWidget();
        setFocus(Qt::MenuBarFocusReason);
        SetHot(nullptr);
        MoveTo(1);
        return true;
    }
    const bool letter = (shift & ~Qt::ShiftModifier) == Qt::AltModifier && key < 0x10000;
    const auto takes = [&](const TMenuItem &item) {
        const QKeySequence keys = item.Shortcut(); // each of them alone
        for (int i = 0; i < keys.count(); ++i)
            if (keys[uint(i)] == QKeyCombination(shift, Qt::Key(key)))
                return item.Visible() && item.Enabled();
        return false;
    };
    for (const auto &item : FItems) {
        if (takes(*item)) {
            Guarded([&] { Click(item.get()); });
            return true;
        }
        if (letter && item->Visible() && CaptionLetter(item->Caption()) == QChar(key).toLower()) {
            Guarded([&] { Click(item.get()); });
            return true; // also when it is disabled: the window around has other commands by the same letter
        }
        for (const auto &section : item->FSections)
            for (const auto &entry : section->Items())
                if (takes(*entry) && item->Visible() && item->Enabled()) {
                    Guarded([&] { ClickSubItem(item.get(), entry.get()); });
                    return true;
                }
    }
    return false;
}

bool TJexSmoothMenu::TakeEscape()
{
    if (!hasFocus() || !FFocusBefore)
        return false;
    std::exchange(FFocusBefore, nullptr)->setFocus();
    return true;
}

void TJexSmoothMenu::MoveTo(int step)
{
    const int count = int(FItems.size());
    int at = IndexOf(FHot);
    if (at < 0 && step < 0)
        at = count;
    for (int tries = 0; tries < count; ++tries) {
        at = (at + step + count) % count;
        if (FItems[std::size_t(at)]->Visible() && FItems[std::size_t(at)]->Enabled())
            return SetHot(FItems[std::size_t(at)].get());
    }
}

void TJexSmoothMenu::keyPressEvent(QKeyEvent *event)
{
    switch (event->key()) {
    case Qt::Key_Up:
        return MoveTo(-1);
    case Qt::Key_Down:
        return MoveTo(1);
    case Qt::Key_Right:
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        if (TMenuItem *item = FHot) {
            if (event->key() == Qt::Key_Right && !item->HasSections())
                return;
            if (!item->HasSections() && FFocusBefore)
                FFocusBefore->setFocus();
            Guarded([&] { Click(item); });
        }
        return;
    case Qt::Key_Escape:
    case Qt::Key_Left:
        if (!TakeEscape())
            clearFocus();
        return;
    default:
        break;
    }
    // To the next command that begins with what was typed.
    const QString typed = event->text().toLower();
    const int count = typed.isEmpty() ? 0 : int(FItems.size());
    for (int i = 1; i <= count; ++i) {
        TMenuItem *item = FItems[std::size_t((IndexOf(FHot) + i) % count)].get();
        if (item->Visible() && item->Enabled() && PlainCaption(item->Caption()).startsWith(typed))
            return SetHot(item);
    }
    QWidget::keyPressEvent(event);
}

void TJexSmoothMenu::focusOutEvent(QFocusEvent *event)
{
    if (event->reason() != Qt::PopupFocusReason)
        SetHot(nullptr);
    QWidget::focusOutEvent(event);
}

// ---- Mouse

void TJexSmoothMenu::SetHot(TMenuItem *item)
{
    if (item == FHot)
        return;
    FHot = item;
    if (FHoverTimer)
        killTimer(std::exchange(FHoverTimer, 0));
    if (item && item->HasSections() && !FOpenOnClick && underMouse())
        FHoverTimer = startTimer(300);
    update();
}

void TJexSmoothMenu::timerEvent(QTimerEvent *event)
{
    if (event->timerId() != FHoverTimer)
        return QWidget::timerEvent(event);
    killTimer(std::exchange(FHoverTimer, 0));
    if (QCursor::pos() == FClosedAt) // it has only been left lying after a choice by keys, or Escape
        return;
    if (FHot && FHot->Enabled() && underMouse() && window()->isActiveWindow() && !QApplication::activePopupWidget())
        Guarded([this] { Open(FHot, false); });
}

void TJexSmoothMenu::mouseMoveEvent(QMouseEvent *event)
{
    TMenuItem *item = ItemAt(event->pos());
    SetHot(item && item->Enabled() ? item : nullptr);
}

void TJexSmoothMenu::leaveEvent(QEvent *)
{
    if (!hasFocus())
        SetHot(nullptr);
}

void TJexSmoothMenu::mousePressEvent(QMouseEvent *event)
{
    FPressedAt = event->timestamp();
    FPressed = event->button() == Qt::LeftButton ? ItemAt(event->pos()) : nullptr;
    if (FPressed && FPressed->Enabled() && FPressed->HasSections())
        Guarded([this] { Click(std::exchange(FPressed, nullptr)); });
    update();
}

// A double click on "New" opens one record, and one on "Close" closes one window: its second half isn't for the menu
// that lay below.
void TJexSmoothMenu::mouseDoubleClickEvent(QMouseEvent *event)
{
    const TMenuItem *item = ItemAt(event->pos());
    if (item && item->HasSections() && event->timestamp() - FPressedAt <= ulong(QApplication::doubleClickInterval()))
        mousePressEvent(event);
}

void TJexSmoothMenu::mouseReleaseEvent(QMouseEvent *event)
{
    TMenuItem *pressed = std::exchange(FPressed, nullptr);
    if (pressed && pressed == ItemAt(event->pos()))
        Guarded([&] { Click(pressed); });
    update();
}

bool TJexSmoothMenu::event(QEvent *event)
{
    if (event->type() == QEvent::ToolTip) {
        auto *help = static_cast<QHelpEvent *>(event);
        const TMenuItem *item = ItemAt(help->pos());
        QString hint = item ? item->Hint() : QString();
        const QKeySequence letter = item ? QKeySequence::mnemonic(item->Caption()) : QKeySequence();
        const QString keys = !item                         ? QString()
                             : !item->Shortcut().isEmpty() ? item->Shortcut().toString(QKeySequence::NativeText)
                             : !letter.isEmpty() // the menu of the screen in front may take it
                                 ? letter.toString(QKeySequence::NativeText) + ", or F10 and arrows"
                                 : QString();
        if (!keys.isEmpty()) {
            const QString name = QString(item->Caption()).replace("<br>", " ").remove('&');
            hint = (hint.isEmpty() ? name : hint) + " (" + keys + ')';
        }
        QToolTip::showText(help->globalPos(), hint, this); // none hides the last one
        return true;
    }
    return QWidget::event(event);
}

// ---- Look

// Around its caption. On a small screen the items stand closer, so that none is hidden.
static int RoomOfAnItem(const QWidget *menu)
{
    return Scaled(11, menu);
}

static int ItemHeight(const TMenuItem &item, const QWidget *menu)
{
    return item.IsLine() ? Scaled(9, menu) : CaptionSize(item.Caption(), menu).height() + RoomOfAnItem(menu);
}

QSize TJexSmoothMenu::sizeHint() const
{
    int width = Scaled(90, this), height = Scaled(4, this);
    for (const auto &item : FItems) {
        if (!item->Visible())
            continue;
        width = std::max(width, CaptionSize(item->Caption(), this).width() + Scaled(38, this));
        height += ItemHeight(*item, this);
    }
    return {width, height};
}

static int Captions(const std::vector<std::unique_ptr<TMenuItem>> &items)
{
    return int(std::ranges::count_if(items, [](const auto &item) { return item->Visible() && !item->IsLine(); }));
}

QSize TJexSmoothMenu::minimumSizeHint() const
{
    return sizeHint() - QSize(0, Captions(FItems) * RoomOfAnItem(this));
}

void TJexSmoothMenu::SizeToItems()
{
    updateGeometry();
    if (!parentWidget() || !parentWidget()->layout())
        resize(std::max(width(), sizeHint().width()), sizeHint().height());
    update();
}

QRect TJexSmoothMenu::ItemRect(const TMenuItem *wanted) const
{
    const int missing = sizeHint().height() - height(), captions = std::max(Captions(FItems), 1),
              closer = std::clamp((missing + captions - 1) / captions, 0, RoomOfAnItem(this));
    int top = Scaled(2, this);
    for (const auto &item : FItems) {
        const int height = item->Visible() ? ItemHeight(*item, this) - (item->IsLine() ? 0 : closer) : 0;
        if (item.get() == wanted)
            return {0, top, width(), height};
        top += height;
    }
    return {};
}

TMenuItem *TJexSmoothMenu::ItemAt(const QPoint &position) const
{
    for (const auto &item : FItems)
        if (!item->IsLine() && ItemRect(item.get()).contains(position))
            return item.get();
    return nullptr;
}

void TJexSmoothMenu::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    for (const auto &item : FItems) {
        if (!item->Visible())
            continue;
        const QRect place = ItemRect(item.get());
        if (item->IsLine()) {
            painter.fillRect(place.left() + 10, place.center().y(), place.width() - 20, 1, QColor(Look::Line));
            continue;
        }
        const bool enabled = item->Enabled() && isEnabled();
        if (item.get() == FOpened || item.get() == FPressed)
            painter.fillRect(place, QColor(Look::Selected));
        else if (item.get() == FHot && enabled)
            painter.fillRect(place, QColor(Look::Hover));
        if (item.get() == FOpened || (item.get() == FHot && hasFocus()))
            painter.fillRect(place.left(), place.top(), Scaled(3, this), place.height(), QColor(Look::Accent));
        painter.setPen(QColor(enabled ? Look::Text : Look::Disabled));
        PaintCaption(painter, place.adjusted(Scaled(12, this), 0, -Scaled(18, this), 0), item->Caption());
        if (item->HasSections()) {
            const qreal side = Scaled(3, this), x = place.right() - 3 * side, y = place.center().y() + 0.5;
            painter.setPen(QPen(QColor(enabled ? Look::Muted : Look::Disabled), 1.4));
            painter.drawPolyline(QPolygonF{QPointF(x, y - side), QPointF(x + side, y), QPointF(x, y + side)});
        }
    }
}

// ---- Captions

QStringList CaptionLines(const QString &caption)
{
    static const QRegularExpression line("<br\\s*/?>", QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression tag("</?[a-z][^>]*>", QRegularExpression::CaseInsensitiveOption);
    QString text = caption;
    text.replace(line, "\n");
    return text.remove(tag).split('\n');
}

QChar CaptionLetter(const QString &caption)
{
    for (qsizetype i = 0; i + 1 < caption.size(); ++i)
        if (caption[i] == '&') {
            if (caption[i + 1] != '&')
                return caption[i + 1].toLower();
            ++i;
        }
    return {};
}

QString PlainCaption(const QString &caption)
{
    return CaptionLines(caption).join(' ').remove('&').remove("...").toLower().trimmed();
}

QSize CaptionSize(const QString &caption, const QWidget *menu)
{
    return menu->fontMetrics().size(Qt::TextShowMnemonic, CaptionLines(caption).join('\n'));
}

void PaintCaption(QPainter &painter, const QRect &place, const QString &caption)
{
    painter.drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextShowMnemonic, CaptionLines(caption).join('\n'));
}
