#include "controls/layout/Colours.h"

#include <QGuiApplication>
#include <QPalette>
#include <array>

namespace
{
struct NamedColour {
    const char *name;
    QRgb colour;
};

constexpr std::array Names{
    NamedColour{"clBlack", qRgb(0, 0, 0)},
    NamedColour{"clMaroon", qRgb(128, 0, 0)},
    NamedColour{"clGreen", qRgb(0, 128, 0)},
    NamedColour{"clOlive", qRgb(128, 128, 0)},
    NamedColour{"clNavy", qRgb(0, 0, 128)},
    NamedColour{"clPurple", qRgb(128, 0, 128)},
    NamedColour{"clTeal", qRgb(0, 128, 128)},
    NamedColour{"clGray", qRgb(128, 128, 128)},
    NamedColour{"clSilver", qRgb(192, 192, 192)},
    NamedColour{"clRed", qRgb(255, 0, 0)},
    NamedColour{"clLime", qRgb(0, 255, 0)},
    NamedColour{"clYellow", qRgb(255, 255, 0)},
    NamedColour{"clBlue", qRgb(0, 0, 255)},
    NamedColour{"clFuchsia", qRgb(255, 0, 255)},
    NamedColour{"clAqua", qRgb(0, 255, 255)},
    NamedColour{"clWhite", qRgb(255, 255, 255)},
    NamedColour{"clMoneyGreen", qRgb(192, 220, 192)},
    NamedColour{"clSkyBlue", qRgb(166, 202, 240)},
    NamedColour{"clCream", qRgb(255, 251, 240)},
    NamedColour{"clMedGray", qRgb(160, 160, 164)},
};

// Colours of the desktop, which a theme may change.
constexpr std::array SystemNames{
    std::pair{"clWindowText", QPalette::WindowText}, std::pair{"clBtnText", QPalette::ButtonText},
    std::pair{"clWindow", QPalette::Base},           std::pair{"clBtnFace", QPalette::Button},
    std::pair{"clHighlight", QPalette::Highlight},   std::pair{"clHighlightText", QPalette::HighlightedText},
};
} // namespace

QColor ColourFromNumber(quint32 number)
{
    return QColor(number & 0xFF, number >> 8 & 0xFF, number >> 16 & 0xFF);
}

quint32 NumberFromColour(const QColor &colour)
{
    return quint32(colour.red() | colour.green() << 8 | colour.blue() << 16);
}

QString ColourToText(const QColor &colour)
{
    if (colour == QGuiApplication::palette().color(QPalette::WindowText))
        return QStringLiteral("clWindowText");
    for (const NamedColour &named : Names)
        if (colour.rgb() == named.colour)
            return QLatin1String(named.name);
    return QStringLiteral("$%1").arg(NumberFromColour(colour), 8, 16, QLatin1Char('0')).toUpper();
}

QColor ColourFromText(const QString &text, const QColor &byDefault)
{
    const QString name = text.trimmed();
    for (const auto &[system, role] : SystemNames)
        if (name.compare(QLatin1String(system), Qt::CaseInsensitive) == 0)
            return QGuiApplication::palette().color(role);
    for (const NamedColour &named : Names)
        if (name.compare(QLatin1String(named.name), Qt::CaseInsensitive) == 0)
            return QColor(named.colour);
    bool ok = false;
    const quint32 number = name.startsWith('$') ? name.mid(1).toUInt(&ok, 16) : name.toUInt(&ok);
    return ok ? ColourFromNumber(number) : byDefault;
}

std::vector<std::pair<QString, QColor>> NamedColours()
{
    std::vector<std::pair<QString, QColor>> all{
        {"Window Text", QGuiApplication::palette().color(QPalette::WindowText)}};
    for (const NamedColour &named : Names)
        all.emplace_back(QLatin1String(named.name + 2), QColor(named.colour));
    return all;
}
