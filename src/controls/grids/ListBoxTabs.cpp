#include "controls/grids/ListBoxTabs.h"

#include <QApplication>
#include <QPainter>
#include <QStyledItemDelegate>

namespace
{
class TabbedItem : public QStyledItemDelegate
{
public:
    explicit TabbedItem(TListBoxTabs *list) : QStyledItemDelegate(list), FList(*list) {}

    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        QStyleOptionViewItem item = option;
        initStyleOption(&item, index);
        const QStringList parts = item.text.split(u'\t');
        item.text.clear();
        const QStyle *style = FList.style();
        style->drawControl(QStyle::CE_ItemViewItem, &item, painter, &FList);

        const bool isSelected = item.state.testFlag(QStyle::State_Selected);
        painter->save();
        painter->setFont(item.font);
        painter->setPen(item.palette.color(isSelected ? QPalette::HighlightedText : QPalette::Text));
        for (int i = 0; i < parts.size(); ++i) {
            QRect place = item.rect.adjusted(Start(item, parts, i), 0, 0, 0);
            painter->drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine, parts[i]);
        }
        painter->restore();
    }

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        const QStringList parts = index.data().toString().split(u'\t');
        const int last = int(parts.size()) - 1;
        const int width = Start(option, parts, last) + option.fontMetrics.horizontalAdvance(parts[last] + u'X');
        return {width, QStyledItemDelegate::sizeHint(option, index).height()};
    }

private:
    // A part begins at its tab, or right behind a longer part in front of it.
    int Start(const QStyleOptionViewItem &option, const QStringList &parts, int part) const
    {
        constexpr int margin = 3;
        int x = margin;
        for (int i = 0; i < part; ++i) {
            const int end = x + option.fontMetrics.horizontalAdvance(parts[i] + u' ');
            x = std::max(end, margin + FList.Tabs().value(i, 0));
        }
        return x;
    }

    TListBoxTabs &FList;
};

} // namespace

TListBoxTabs::TListBoxTabs(QWidget *parent) : QListWidget(parent)
{
    setItemDelegate(new TabbedItem(this));
}

void TListBoxTabs::SetTabsPix(const QList<int> &tabs)
{
    FTabs = tabs;
    scheduleDelayedItemsLayout();
}
