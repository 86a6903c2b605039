#pragma once

#include "foundation/database/GridColumn.h"

#include <QString>
#include <vector>

class TStringGrid;

// The columns of a stored-procedure grid: captions, widths, alignment, order. A layout is shipped with the program, one
// section a procedure; the user's own file keeps changed widths and the order. When the shipped columns change, the
// user's layout starts anew from them.
class TJexGridMetrics : public GridColumns
{
public:
    explicit TJexGridMetrics(TStringGrid &grid) : FVisibleGrid(grid) {}

    void ReadIni(const QString &procedure, bool restoreDefaults = false);
    void WriteIni(const QString &sortOrder); // an empty order leaves the saved one
    void ResetGrid();                        // gives the grid its columns
    bool GridAutoSize();                     // as wide as their texts; true when a width has changed

    int GetColumnCount() const override { return int(FColumns.size()); }
    TGridColumn *GetColumn(int index) override;
    const TGridColumn *GetColumn(int index) const { return const_cast<TJexGridMetrics *>(this)->GetColumn(index); }
    int IndexByName(const QString &caption) const; // -1 when there is none
    void SetColumnCaption(int index, const QString &caption);
    void SetColumnDomain(int index, const QString &domain);
    int FirstCheckboxColumn() const; // the first one that is shown; -1 when there is none

    const QString &GetSortOrder() const { return FSortOrder; }
    const QString &GetCaption() const { return FCaption; } // the list's title when it is printed
    void SetCaption(const QString &caption) { FCaption = caption; }

private:
    TStringGrid &FVisibleGrid;
    QString FIniSectionName, FUserIniFileName, FSortOrder, FCaption;
    std::vector<TGridColumn> FColumns; // column 0 is the fixed one
};

// Brings the shipped grid layouts into the user's folder. Called when the program starts, and with overwrite to give up
// all of the user's own layouts.
void CopyGridIniFiles(bool overwrite = false);
