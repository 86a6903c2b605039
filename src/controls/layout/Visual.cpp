#include "controls/layout/Visual.h"

#include "controls/layout/Colours.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"
#include "platform/forms/StringGrid.h"

#include <array>

TJexVisual Visual;

namespace
{
// The configured colours and where they are kept.
constexpr std::array Configured{
    std::pair{Setting::EvenRowColor, &TJexVisual::FRowEven},
    std::pair{Setting::OddRowColor, &TJexVisual::FRowOdd},
    std::pair{Setting::FormColorEmployee, &TJexVisual::FEmployeeColor},
    std::pair{Setting::FormColorCustomer, &TJexVisual::FCustomerColor},
    std::pair{Setting::FormColorDivision, &TJexVisual::FDivisionColor},
    std::pair{Setting::FormColorContact, &TJexVisual::FContactColor},
    std::pair{Setting::FormColorOrder, &TJexVisual::FOrderColor},
    std::pair{Setting::FormColorAssignment, &TJexVisual::FAssignmentColor},
    std::pair{Setting::FormColorVendor, &TJexVisual::FVendorColor},
};
} // namespace

QString TJexVisual::JexColorToString(const QColor &colour)
{
    return "0x" + QStringLiteral("%1").arg(NumberFromColour(colour), 6, 16, QLatin1Char('0')).toUpper();
}

bool TJexVisual::ReadColor(TSetting setting, QColor &colour)
{
    bool ok = false;
    const quint32 number = db1->ConfigSysReadString(setting).mid(2).toUInt(&ok, 16);
    if (ok)
        colour = ColourFromNumber(number);
    return ok;
}

void TJexVisual::ReadColors(TForm *form)
{
    for (const auto &[setting, colour] : Configured)
        ReadColor(setting, this->*colour);
    QColor hover = FHoverLabelColor;
    if (ReadColor(Setting::HoverLabelColor, hover))
        SetHoverLabelColor(hover);
    SetGridColors(form);
}

void TJexVisual::WriteColors()
{
    for (const auto &[setting, colour] : Configured)
        db1->ExecuteCommand(Sql("EXECUTE JexConfigWriteString ?, ?", setting, JexColorToString(this->*colour)));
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
