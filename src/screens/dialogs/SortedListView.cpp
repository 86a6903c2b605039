#include "screens/dialogs/SortedListView.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Decimal.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"

#include <QHeaderView>

namespace
{
constexpr int HeadingMargin = 20;

TJexSortedListView::ColumnType TypeOfSql(int type)
{
    switch (type) {
    case 1:
    case 12:
    case -1:
        return TJexSortedListView::Text;
    case 9:
    case 10:
    case 11:
        return TJexSortedListView::Date;
    default:
        return TJexSortedListView::Number;
    }
}

class Item : public QTreeWidgetItem
{
public:
    using QTreeWidgetItem::QTreeWidgetItem;
    bool operator<(const QTreeWidgetItem &other) const override
    {
        const auto *list = static_cast<const TJexSortedListView *>(treeWidget());
        const int column = list->SortColumn();
        const QString mine = text(column), its = other.text(column);
        switch (list->TypeOf(column)) {
        case TJexSortedListView::Number:
            return Decimal::FromText(mine).value_or(Decimal()) < Decimal::FromText(its).value_or(Decimal());
        case TJexSortedListView::Date:
            return JexStrToDateTime(mine) < JexStrToDateTime(its);
        default:
            return mine.compare(its, Qt::CaseInsensitive) < 0;
        }
    }
};
} // namespace

TJexSortedListView::TJexSortedListView(QWidget *parent) : QTreeWidget(parent)
{
    setRootIsDecorated(false);
    setUniformRowHeights(true);
    setAllColumnsShowFocus(true);
    header()->setSectionsClickable(true);
    header()->setSortIndicatorShown(true);
    On(header(), &QHeaderView::sectionClicked, [this](int column) { HeadingClick(column); });
    On(this, &QTreeWidget::currentItemChanged, [this](QTreeWidgetItem *item) {
        if (!FFilling)
            Fire(OnChange, item);
    });
}

TJexSortedListView::ColumnType TJexSortedListView::TypeOf(int column) const
{
    return column >= 0 && column < int(FColumnTypes.size()) ? FColumnTypes[size_t(column)] : Text;
}

void TJexSortedListView::FillListView(const QString &statement, bool setColumnNames, int selectColumn,
                                      const QString &selectValue)
{
    const WaitCursor hourglass;
    struct Filling {
        TJexSortedListView &List;
        QTreeWidgetItem *Selected = nullptr;
        explicit Filling(TJexSortedListView &list) : List(list)
        {
            List.FFilling = true;
            List.clear();
            List.FColumnTypes.clear();
        }
        ~Filling() // also when the statement fails
        {
            List.sortItems(List.FSortColumn, List.Order());
            List.SelectListItem(Selected ? Selected : List.topLevelItem(0));
            List.FFilling = false;
        }
    };
    {
        Filling filling(*this);
        TRow row(*db1);
        row.InitializeSQL(statement);
        QStringList names;
        for (int column = 1; column <= row.ColumnCount(); ++column) {
            names << row.GetColumnName(column);
            FColumnTypes.push_back(TypeOfSql(row.GetColumnType(column)));
        }
        if (setColumnNames) {
            setColumnCount(int(names.size()));
            setHeaderLabels(names);
        }
        QList<QTreeWidgetItem *> items;
        while (row.MoveNext()) {
            auto *item = new Item;
            for (int column = 1; column <= row.ColumnCount(); ++column)
                item->setText(column - 1, row.GetColumnData(column));
            if (!filling.Selected && !selectValue.isEmpty() && item->text(selectColumn) == selectValue)
                filling.Selected = item;
            items << item;
        }
        row.Finish();
        addTopLevelItems(items);
        if (setColumnNames)
            for (int column = 0; column < columnCount(); ++column) {
                resizeColumnToContents(column);
                setColumnWidth(column, columnWidth(column) + HeadingMargin);
            }
    }
    Fire(OnChange, currentItem());
}

void TJexSortedListView::SelectListItem(QTreeWidgetItem *item)
{
    clearSelection();
    if (!item)
        return;
    setCurrentItem(item);
    scrollToItem(item);
}

void TJexSortedListView::SetSortColumn(int column)
{
    if (column < 0 || column >= columnCount())
        throw Exception("SortColumn out of range");
    FSortColumn = column;
    sortItems(column, Order());
}

void TJexSortedListView::HeadingClick(int column)
{
    if (!ResortOnColClick)
        return;
    FSortAscending = column != FSortColumn || !FSortAscending;
    SetSortColumn(column);
}
