#pragma once

#include <QColor>
#include <QString>
#include <utility>
#include <vector>

// The colours of entry boxes. They tell a field's state at a glance.
namespace BoxColours
{
inline constexpr QRgb Editable = qRgb(234, 234, 234);
inline constexpr QRgb ReadOnly = qRgb(255, 245, 206); // disabled ones too
inline constexpr QRgb Focused = qRgb(179, 222, 222);
inline constexpr QRgb Missing = qRgb(196, 43, 28); // the border of a required one that was left empty
} // namespace BoxColours

// Stored colours are numbers that hold red in their lowest byte: 0x00BBGGRR. A high byte marks special colours.
QColor ColourFromNumber(quint32 number);
quint32 NumberFromColour(const QColor &colour);

// The text of a stored colour: a name ("clRed", "clWindowText") or "$00BBGGRR".
QString ColourToText(const QColor &colour);
QColor ColourFromText(const QString &text, const QColor &byDefault = Qt::black);

// The colours that have a name, for choosing one: "Red", "Window Text" ...
std::vector<std::pair<QString, QColor>> NamedColours();
