#pragma once

#include <QColor>
#include <QString>

class TForm;
struct TSetting;

// A grid whose even and odd rows take the agency's colours.
class HasRowColours
{
public:
    virtual ~HasRowColours() = default;
    virtual void SetRowColours(const QColor &even, const QColor &odd) = 0;
};

// A link in the colour that the agency has chosen for links.
class HasLinkColour
{
public:
    virtual ~HasLinkColour() = default;
    virtual void SetLastColour(const QColor &colour) = 0;
};

// The colours that the administrator chooses for the whole agency: grid rows, hover labels, and the screens of each
// kind of record.
class TJexVisual
{
public:
    static constexpr QRgb JexHoverLabelColor = qRgb(74, 20, 134); // the built-in one

    QColor FRowEven{Qt::white}, FRowOdd{238, 238, 238};
    QColor FEmployeeColor{46, 125, 82}, FCustomerColor{36, 98, 166}, FDivisionColor{96, 150, 206},
        FContactColor{0, 140, 146}, FOrderColor{206, 124, 30}, FAssignmentColor{142, 78, 152},
        FVendorColor{134, 106, 62};
    QColor HoverLabelColor() const { return FHoverLabelColor; }
    void SetHoverLabelColor(const QColor &colour); // of every open screen too

    void ReadColors(TForm *form = nullptr); // from the configuration; also gives the form's grids their colours
    void WriteColors();                     // all but the hover colour
    void SetGridColors(TForm *form);

    static QString JexColorToString(const QColor &colour);   // "0xBBGGRR"
    static bool ReadColor(TSetting setting, QColor &colour); // false: not set, the colour stays

private:
    QColor FHoverLabelColor{JexHoverLabelColor};
};
extern TJexVisual Visual;
