#include "controls/layout/Visual.h"

#include "controls/layout/Colours.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"
#include "platform/forms/StringGrid.h"

#include <array>

TJexVisual Visual;

namespace
{
constexpr char Keys[] = "Korvel\\Visual\\General\\";

// The configured colours and where they are kept.
constexpr std::array Configured{
    std::pair{"EvenRowColor", &TJexVisual::FRowEven},
    std::pair{"OddRowColor", &TJexVisual::FRowOdd},
    std::pair{"FormColor\\Employee", &TJexVisual::FEmployeeColor},
    std::pair{"FormColor\\Customer", &TJexVisual::FCustomerColor},
    std::pair{"FormColor\\Division", &TJexVisual::FDivisionColor},
    std::pair{"FormColor\\Contact", &TJexVisual::FContactColor},
    std::pair{"FormColor\\Order", &TJexVisual::FOrderColor},
    std::pair{"FormColor\\Assignment", &TJexVisual::FAssignmentColor},
    std::pair{"FormColor\\Vendor", &TJexVisual::FVendorColor},
};
} // namespace

QString TJexVisual::JexColorToString(const QColor &colour)
{
    return "0x" + QStringLiteral("%1").arg(NumberFromColour(colour), 6, 16, QLatin1Char('0')).toUpper();
}

bool TJexVisual::ReadColor(const QString &configKey, QColor &colour)
{
    bool ok = false;
    const quint32 number = db1->ConfigSysReadString(configKey).trimmed().mid(2).toUInt(&ok, 16);
    if (ok)
        colour = ColourFromNumber(number);
    return ok;
}

void TJexVisual::ReadColors(TForm *form)
{
    for (const auto &[key, colour] : Configured)
        ReadColor(QLatin1String(Keys) + QLatin1String(key), this->*colour);
    QColor hover = FHoverLabelColor;
    if (ReadColor(QLatin1String(Keys) + QLatin1String("HoverLabelColor"), hover))
        SetHoverLabelColor(hover);
    SetGridColors(form);
}

void TJexVisual::WriteColors()
{
    for (const auto &[key, colour] : Configured)
        db1->ExecuteCommand(Sql("EXECUTE JexConfigWriteString ?, ?", QLatin1String(Keys) + QLatin1String(key),
                                JexColorToString(this->*colour)));
}

void TJexVisual::SetHoverLabelColor(const QColor &colour)
{
    FHoverLabelColor = colour;
    for (TForm *form : OpenForms())
        for (HasLinkColour *label : form->All<HasLinkColour>())
            label->SetLastColour(colour);
}

void TJexVisual::SetGridColors(TForm *form)
{
    if (!form)
        return;
    for (HasRowColours *grid : form->All<HasRowColours>())
        grid->SetRowColours(FRowEven, FRowOdd);
    for (TStringGrid *grid : form->All<TStringGrid>())
        grid->SetRowColors(FRowOdd, FRowEven);
}
