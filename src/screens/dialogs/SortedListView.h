#pragma once

#include <QString>
#include <QTreeWidget>
#include <functional>
#include <vector>

// A list of query results that sorts by any column when its heading is clicked: texts without regard to case, numbers
// and dates by value.
class TJexSortedListView : public QTreeWidget
{
public:
    explicit TJexSortedListView(QWidget *parent = nullptr);

    enum ColumnType { Text, Number, Date };

    // Fills it from a statement. With column names its headings come from there too. The first row with the value in
    // the column (from 0) is selected, else the first of all.
    void FillListView(const QString &statement, bool setColumnNames = false, int selectColumn = 0,
                      const QString &selectValue = {});
    void SelectListItem(QTreeWidgetItem *item);
    int SortColumn() const { return FSortColumn; }
    void SetSortColumn(int column); // raises Exception when there is no such column
    bool ResortOnColClick = true;
    std::function<void(QTreeWidgetItem *item)> OnChange; // another item is selected; none: the list is empty

    ColumnType TypeOf(int column) const;

private:
    void HeadingClick(int column);
    Qt::SortOrder Order() const { return FSortAscending ? Qt::AscendingOrder : Qt::DescendingOrder; }
    std::vector<ColumnType> FColumnTypes;
    int FSortColumn = 0;
    bool FSortAscending = true, FFilling = false;
};
