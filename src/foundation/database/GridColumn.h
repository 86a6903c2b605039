#pragma once

#include <QString>

enum TGridColumnDrawType { gcdText, gcdBitmap, gcdCheckbox, gcdQCheckBox };

// One column of a stored-procedure grid.
struct TGridColumn {
    QString FCaption;
    QString FDomain; // upper case: how its values are shown
    bool FHidden = false;
    bool FSortable = false;
    int FWidth = 0;
    int FWidthMax = 0;  // fitted to the widest text
    int FAlignment = 0; // 0 left, 1 right, 2 centred
    TGridColumnDrawType FDrawType = gcdText;
    int FSQLIndex = 0; // the grid column's number
    bool FIsCheckbox = false;
    QString FFormatString;

    void SetWidthMax(int width); // at most a third of the screen
};

// The columns that a query fills and fits; column 0 is the fixed one, data begin at 1.
class GridColumns
{
public:
    virtual ~GridColumns() = default;
    virtual int GetColumnCount() const = 0;        // the fixed one included
    virtual TGridColumn *GetColumn(int index) = 0; // none when out of range

    bool FAutoSize = false;
    int FSQLRowCount = -1; // data rows loaded; -1 before the first load
};
