#include "platform/forms/SmoothMenuPopup.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MenuText.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Style.h"
#include <QApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QScreen>
#include <QTimer>

MenuPopup::MenuPopup(TJexSmoothMenu *menu, TMenuItem *top, bool byKey)
    : QFrame(menu, Qt::Popup), FMenu(menu), FTop(top), FTakesKeys(byKey)
{
    setMouseTracking(true);
    setFont(menu->font());
    Measure();
    if (byKey)
        Step(1);
}

void MenuPopup::Measure()
{
    const int margin = Scaled(8, this), line = fontMetrics().height() + Scaled(9, this);
    const auto &sections = FTop->Sections();
    const auto shown = [](const auto &section) {
        const auto &items = section->Items();
        return std::any_of(items.begin(), items.end(), [](auto &item) { return item->Visible(); });
    };
    const bool headings = std::any_of(sections.begin(), sections.end(),
                                      [&](auto &section) { return !section->Caption.isEmpty() && shown(section); });
    int left = margin, bottom = 0, column = 0;
    for (const auto &section : sections) {
        if (!shown(section))
            continue;
        const auto &items = section->Items();
        int width = Scaled(90, this), top = margin;
        width = std::max(width, CaptionSize(section->Caption, this).width() + Scaled(20, this));
        for (const auto &item : items) {
            if (!item->Visible())
                continue;
            const int keys = item->Shortcut().isEmpty()
                                 ? 0
                                 : fontMetrics().horizontalAdvance(item->Shortcut().toString()) + Scaled(24, this);
            width = std::max(width, CaptionSize(item->Caption(), this).width() + keys + Scaled(34, this));
        }
        if (headings) {
            FHeadings.push_back({section->Caption, {left, top, width, line}});
            top += line;
        }
        for (const auto &item : items) {
            if (!item->Visible())
                continue;
            const int height =
                item->IsLine() ? Scaled(9, this) : CaptionSize(item->Caption(), this).height() + Scaled(9, this);
            FEntries.push_back({item.get(), {left, top, width, height}, column});
            top += height;
        }
        bottom = std::max(bottom, top);
        left += width + margin;
        ++column;
    }
    resize(left, bottom + margin);
}

void MenuPopup::Place(const QPoint &corner)
{
    const QRect desktop = FMenu->screen()->availableGeometry();
    QRect place(corner, size());
    if (place.right() > desktop.right())
        place.moveRight(std::max(desktop.left() + width(), corner.x() - FMenu->width()));
    place.moveBottom(std::min(place.bottom(), desktop.bottom()));
    place.moveTop(std::max(place.top(), desktop.top()));
    move(place.topLeft());
    show();
}

// Keys may still come that were typed while it was open. They are for the window that it has led to, and would be lost
// with this one.
void MenuPopup::closeEvent(QCloseEvent *event)
{
    constexpr int PatienceMilliseconds = 1000;
    event->ignore(); // Qt would give up the window
    hide();
    QTimer::singleShot(0, this, [this] { Fire(OnClosed); });
    QTimer::singleShot(PatienceMilliseconds, this, &QObject::deleteLater);
}

TMenuItem *MenuPopup::ItemAt(const QPoint &position) const
{
    for (const Entry &entry : FEntries)
        if (entry.place.contains(position) && !entry.item->IsLine())
            return entry.item;
    return nullptr;
}

void MenuPopup::Click(TMenuItem *item)
{
    if (item && item->Enabled())
        Guarded([menu = FMenu, top = FTop, item] { menu->ClickSubItem(top, item); });
}

// ---- Mouse

void MenuPopup::mouseMoveEvent(QMouseEvent *event)
{
    if (rect().contains(event->pos())) {
        TMenuItem *item = ItemAt(event->pos());
        FHot = item && item->Enabled() ? item : nullptr;
        setToolTip(item ? item->Hint() : QString());
        return update();
    }
    // Over the menu itself, the mouse goes on from item to item.
    TMenuItem *other = FMenu->ItemAt(FMenu->mapFromGlobal(event->globalPosition().toPoint()));
    if (other && other != FTop && other->Enabled())
        Guarded([menu = FMenu, other, keys = FTakesKeys] {
            menu->CloseSubMenus();
            menu->SetHot(other);
            if (other->HasSections())
                menu->Open(other, keys);
        });
}

void MenuPopup::mousePressEvent(QMouseEvent *event)
{
    if (rect().contains(event->pos()))
        return;
    // A second click on the opened item only closes it. Where the mouse has rested before, this one is the first.
    const bool onTop = FMenu->ItemAt(FMenu->mapFromGlobal(event->globalPosition().toPoint())) == FTop;
    setAttribute(Qt::WA_NoMouseReplay, onTop);
    FMenu->CloseSubMenus();
    if (onTop && !FTakesKeys)
        Guarded([menu = FMenu, top = FTop] { menu->Click(top); });
}

void MenuPopup::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && rect().contains(event->pos()))
        Click(ItemAt(event->pos()));
}

// ---- Keys

void MenuPopup::Step(int step)
{
    const int count = int(FEntries.size());
    int at = -1;
    for (int i = 0; i < count; ++i)
        if (FEntries[std::size_t(i)].item == FHot)
            at = i;
    if (at < 0 && step < 0)
        at = count;
    for (int tries = 0; tries < count; ++tries) {
        at = (at + step + count) % count;
        TMenuItem *item = FEntries[std::size_t(at)].item;
        if (item->Enabled() && !item->IsLine()) {
            FHot = item;
            return update();
        }
    }
}

void MenuPopup::StepColumn(int step)
{
    const auto hot = std::find_if(FEntries.begin(), FEntries.end(), [this](auto &e) { return e.item == FHot; });
    if (hot == FEntries.end())
        return Step(1);
    const Entry *best = nullptr;
    for (const Entry &entry : FEntries)
        if (entry.column == hot->column + step && entry.item->Enabled() && !entry.item->IsLine())
            if (!best ||
                std::abs(entry.place.top() - hot->place.top()) < std::abs(best->place.top() - hot->place.top()))
                best = &entry;
    if (best)
        FHot = best->item;
    else if (step < 0)
        return void(close());
    update();
}

void MenuPopup::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Escape)
        return void(close());
    if (!FTakesKeys) {
        // The mouse only rests here while somebody types: the key belongs to the field.
        const QPointer<QWidget> field = QApplication::focusWidget();
        close();
        if (field)
            QApplication::sendEvent(field, event);
        return;
    }
    switch (event->key()) {
    case Qt::Key_Up:
        return Step(-1);
    case Qt::Key_Down:
        return Step(1);
    case Qt::Key_Left:
        return StepColumn(-1);
    case Qt::Key_Right:
        return StepColumn(1);
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return Click(FHot);
    default:
        break;
    }
    const QString typed = event->text().toLower();
    if (typed.isEmpty())
        return;
    for (const Entry &entry : FEntries)
        if (entry.item->Enabled() && CaptionLetter(entry.item->Caption()) == typed[0])
            return Click(entry.item);
    // Or to the next one that begins with it.
    const auto hot = std::ranges::find(FEntries, FHot, &Entry::item);
    std::vector<Entry> next(hot == FEntries.end() ? FEntries.begin() : hot + 1, FEntries.end());
    next.insert(next.end(), FEntries.begin(), FEntries.end());
    for (const Entry &entry : next)
        if (entry.item->Enabled() && !entry.item->IsLine() && PlainCaption(entry.item->Caption()).startsWith(typed)) {
            FHot = entry.item;
            return update();
        }
}

// ---- Look

void MenuPopup::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), QColor(Qt::white));
    painter.setPen(QColor(Look::Line));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
    for (const auto &[caption, place] : FHeadings) {
        painter.setPen(QColor(Look::Muted));
        PaintCaption(painter, place.adjusted(Scaled(10, this), 0, 0, 0), caption);
    }
    for (const Entry &entry : FEntries) {
        const TMenuItem &item = *entry.item;
        if (item.IsLine()) {
            painter.fillRect(entry.place.left(), entry.place.center().y(), entry.place.width(), 1, QColor(Look::Line));
            continue;
        }
        if (&item == FHot)
            painter.fillRect(entry.place, QColor(Look::Selected));
        painter.setPen(QColor(item.Enabled() ? Look::Text : Look::Disabled));
        const QRect inside = entry.place.adjusted(Scaled(20, this), 0, -Scaled(10, this), 0);
        PaintCaption(painter, inside, item.Caption());
        if (item.Checked())
            painter.drawText(entry.place.adjusted(Scaled(5, this), 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter, u"✓"_qs);
        if (!item.Shortcut().isEmpty()) {
            painter.setPen(QColor(item.Enabled() ? Look::Muted : Look::Disabled));
            painter.drawText(inside, Qt::AlignRight | Qt::AlignVCenter, item.Shortcut().toString());
        }
    }
}
