#include "controls/fields/JexComboControl.h"

#include "controls/fields/JexPanel.h"
#include "platform/forms/Style.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QListView>
#include <QPainter>
#include <QPainterPath>
#include <QScreen>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QWheelEvent>

namespace
{
// Rows with some air between them are easier to hit.
class RoomyRows : public QStyledItemDelegate
{
public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        return QStyledItemDelegate::sizeHint(option, index) + QSize(0, 5);
    }
};

// Typed letters find an item, as in every list. Where none begins with them, they may be those of a description:
// "pay" finds "AR-PAYMENT - Payment".
class ItemsWithDescriptions : public QListView
{
public:
    explicit ItemsWithDescriptions(QComboBox *box) : QListView(box), FBox(box) {}
    bool IsSearching() const { return FLast.isValid() && FLast.elapsed() < QApplication::keyboardInputInterval(); }
    void keyboardSearch(const QString &typed) override
    {
        FTyped = IsSearching() ? FTyped + typed : typed;
        FLast.start();
        if (Find([](const QString &item) { return item; }) >= 0)
            return QListView::keyboardSearch(typed);
        if (const int row = Find([](const QString &item) { return item.section(QStringLiteral(" - "), 1); }); row >= 0)
            setCurrentIndex(model()->index(row, modelColumn()));
    }

    // Tab chooses what is marked, as Enter does, and goes on to the next field.
    bool event(QEvent *event) override
    {
        const auto *key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event) : nullptr;
        if (!key || (key->key() != Qt::Key_Tab && key->key() != Qt::Key_Backtab))
            return QListView::event(event);
        QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        QApplication::sendEvent(this, &enter);
        QApplication::postEvent(FBox, key->clone());
        return true;
    }

private:
    int Find(QString (*part)(const QString &)) const
    {
        const bool isRepeated =
            FTyped.count(FTyped[0], Qt::CaseInsensitive) == FTyped.size(); // goes from one to the next
        for (int row = 0; row < model()->rowCount(); ++row)
            if (part(model()->index(row, modelColumn()).data().toString())
                    .startsWith(isRepeated ? FTyped.left(1) : FTyped, Qt::CaseInsensitive))
                return row;
        return -1;
    }
    QComboBox *FBox;
    QString FTyped;
    QElapsedTimer FLast;
};
} // namespace

TJexComboControl::TJexComboControl(QWidget *field) : QComboBox(field)
{
    setView(new ItemsWithDescriptions(this));
    setMaxVisibleItems(15);
    setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon);
    setFrame(false);
}

QSize TJexComboControl::sizeHint() const
{
    return {Scaled(60, this), fontMetrics().height()};
}

void TJexComboControl::showPopup()
{
    int wide = DropDownWidth;
    if (wide < 0) {
        wide = 0;
        for (int i = 0; i < count(); ++i)
            wide = qMax(wide, fontMetrics().horizontalAdvance(itemText(i)) + 14);
        if (count() > maxVisibleItems())
            wide += view()->verticalScrollBar()->sizeHint().width();
    }
    view()->setMinimumWidth(qMin(wide, screen()->availableGeometry().width() / 3));
    if (!dynamic_cast<RoomyRows *>(itemDelegate()))
        setItemDelegate(new RoomyRows(this));
    QComboBox::showPopup();
}

void TJexComboControl::wheelEvent(QWheelEvent *event)
{
    event->ignore();
}

// A blank opens the list, but not amid "wage re".
void TJexComboControl::keyPressEvent(QKeyEvent *event)
{
    if (event->key() != Qt::Key_Space || !static_cast<ItemsWithDescriptions *>(view())->IsSearching())
        return QComboBox::keyPressEvent(event);
    view()->keyboardSearch(event->text());
    if (const int found = view()->currentIndex().row(); found != currentIndex()) {
        setCurrentIndex(found);
        emit activated(found);
    }
}

void TJexComboControl::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor ink = palette().color(isEnabled() ? QPalette::Active : QPalette::Disabled, QPalette::Text);
    const int arrow = Scaled(18, this);
    if (!isEditable()) {
        painter.setPen(ink);
        QRect place = rect().adjusted(BoxTextMargin, 0, -arrow, 0);
        if (const QIcon picture = itemIcon(currentIndex()); !picture.isNull()) {
            const QSize size = picture.actualSize(place.size());
            picture.paint(&painter, QRect({place.x(), (height() - size.height()) / 2}, size));
            place.setLeft(place.x() + size.width() + BoxTextMargin);
        }
        painter.drawText(place, Qt::AlignVCenter | Qt::AlignLeft,
                         fontMetrics().elidedText(currentText(), Qt::ElideRight, place.width()));
    }
    if (!isEnabled())
        return;
    const QPointF centre(width() - arrow / 2.0, height() / 2.0);
    const double reach = Scaled(7, this) / 2.0;
    QPainterPath chevron(centre + QPointF(-reach, -reach / 2));
    chevron.lineTo(centre + QPointF(0, reach / 2));
    chevron.lineTo(centre + QPointF(reach, -reach / 2));
    painter.setPen(QPen(QColor(Look::Muted), 1.6));
    painter.drawPath(chevron);
}
