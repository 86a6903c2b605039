#include "platform/forms/Style.h"
#include <QApplication>
#include <QFontInfo>
#include <QPainter>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>
#include <QToolTip>

namespace
{
// Qt's own plain style, the same on all desktops, with the program's distances and quieter details.
class LookStyle : public QProxyStyle
{
public:
    LookStyle() : QProxyStyle(QStyleFactory::create(QStringLiteral("Fusion"))) {}

    int pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override
    {
        switch (metric) {
        case PM_LayoutLeftMargin:
        case PM_LayoutTopMargin:
        case PM_LayoutRightMargin:
        case PM_LayoutBottomMargin:
            return 8;
        case PM_LayoutHorizontalSpacing:
            return 8;
        case PM_LayoutVerticalSpacing:
            return 5;
        case PM_MessageBoxIconSize:
            return widget ? Scaled(34, widget) : 34;
        case PM_IndicatorWidth:
        case PM_IndicatorHeight:
        case PM_ExclusiveIndicatorWidth:
        case PM_ExclusiveIndicatorHeight:
            return widget ? Scaled(14, widget) : 14;
        default:
            return QProxyStyle::pixelMetric(metric, option, widget);
        }
    }

    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                  QStyleHintReturn *data) const override
    {
        switch (hint) {
        case SH_UnderlineShortcut:
            return 1;
        case SH_ComboBox_Popup: // a list below the box, not one laid over it
            return 0;
        case SH_ItemView_ShowDecorationSelected:
            return 1;
        default:
            return QProxyStyle::styleHint(hint, option, widget, data);
        }
    }

    QIcon standardIcon(StandardPixmap picture, const QStyleOption *option, const QWidget *widget) const override
    {
        switch (picture) {
        case SP_MessageBoxCritical:
            return Sign(qRgb(178, 58, 52), '!');
        case SP_MessageBoxWarning:
            return Sign(qRgb(196, 128, 24), '!');
        case SP_MessageBoxInformation:
            return Sign(Look::Accent, 'i');
        case SP_MessageBoxQuestion:
            return Sign(qRgb(62, 104, 158), '?');
        default:
            return QProxyStyle::standardIcon(picture, option, widget);
        }
    }

    // The title of a group lines up with the captions in it.
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part,
                         const QWidget *widget) const override
    {
        const QRect place = QProxyStyle::subControlRect(control, option, part, widget);
        const bool isTitle =
            control == CC_GroupBox && (part == SC_GroupBoxLabel || part == SC_GroupBoxCheckBox) && widget;
        return isTitle ? place.translated(Scaled(10, widget), 0) : place;
    }

    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                       const QWidget *widget) const override
    {
        switch (element) {
        case PE_FrameTabBarBase:
        case PE_FrameStatusBarItem:
            return; // the pages' own frame is enough
        default:
            QProxyStyle::drawPrimitive(element, option, painter, widget);
        }
    }

    void drawControl(ControlElement element, const QStyleOption *option, QPainter *painter,
                     const QWidget *widget) const override
    {
        if (element == CE_TabBarTabShape)
            return DrawTab(*qstyleoption_cast<const QStyleOptionTab *>(option), *painter);
        if (element == CE_HeaderSection) {
            painter->fillRect(option->rect, QColor(Look::Panel));
            painter->setPen(QColor(Look::Line));
            painter->drawLine(option->rect.bottomLeft(), option->rect.bottomRight());
            painter->drawLine(option->rect.right(), option->rect.top() + 4, option->rect.right(),
                              option->rect.bottom() - 4);
            return;
        }
        QProxyStyle::drawControl(element, option, painter, widget);
    }

    void drawComplexControl(ComplexControl control, const QStyleOptionComplex *option, QPainter *painter,
                            const QWidget *widget) const override
    {
        if (const auto *bar = qstyleoption_cast<const QStyleOptionSlider *>(option); control == CC_ScrollBar && bar)
            return DrawScrollBar(*bar, *painter, widget);
        QProxyStyle::drawComplexControl(control, option, painter, widget);
    }

private:
    // A round patch with a letter, drawn large enough for every size.
    static QIcon Sign(QRgb colour, char letter)
    {
        constexpr int size = 128;
        QPixmap sign(size, size);
        sign.fill(Qt::transparent);
        QPainter painter(&sign);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(colour));
        painter.drawEllipse(sign.rect().adjusted(3, 3, -3, -3));
        QFont font = QApplication::font();
        font.setBold(true);
        font.setPixelSize(size * 6 / 10);
        painter.setFont(font);
        painter.setPen(Qt::white);
        painter.drawText(sign.rect(), Qt::AlignCenter, QString(QLatin1Char(letter)));
        return sign;
    }

    // A dark thumb on a quiet ground: where one is in a list shows at a glance.
    void DrawScrollBar(const QStyleOptionSlider &bar, QPainter &painter, const QWidget *widget) const
    {
        painter.save();
        painter.fillRect(bar.rect, QColor(Look::Panel));
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        const bool upright = bar.orientation == Qt::Vertical, usable = bar.minimum < bar.maximum;
        if (usable) {
            const bool held =
                bar.activeSubControls & SC_ScrollBarSlider && bar.state & (State_Sunken | State_MouseOver);
            const QRect thumb = subControlRect(CC_ScrollBar, &bar, SC_ScrollBarSlider, widget);
            painter.setBrush(QColor(held ? Look::Muted : Look::Thumb));
            painter.drawRoundedRect(upright ? thumb.adjusted(4, 1, -3, -1) : thumb.adjusted(1, 4, -1, -3), 3, 3);
        }
        painter.setBrush(QColor(usable ? Look::Muted : Look::Line));
        for (const SubControl part : {SC_ScrollBarSubLine, SC_ScrollBarAddLine}) {
            const double way = part == SC_ScrollBarSubLine ? -2 : 2;
            const QPointF middle = QRectF(subControlRect(CC_ScrollBar, &bar, part, widget)).center();
            const QPointF along = upright ? QPointF(0, way) : QPointF(way, 0), across(along.y(), along.x());
            painter.drawPolygon(QPolygonF{middle + along, middle - along + 2 * across, middle - along - 2 * across});
        }
        painter.restore();
    }

    static void DrawTab(const QStyleOptionTab &tab, QPainter &painter)
    {
        const bool selected = tab.state & State_Selected;
        if (!selected && (tab.state & State_MouseOver) && (tab.state & State_Enabled))
            painter.fillRect(tab.rect, QColor(Look::Hover));
        if (!selected)
            return;
        painter.fillRect(tab.rect, tab.palette.color(QPalette::Base));
        QRect mark = tab.rect;
        mark.setTop(mark.bottom() - 2);
        painter.fillRect(mark, QColor(Look::Accent));
    }
};

QPalette LookPalette()
{
    QPalette palette;
    const auto set = [&](QPalette::ColorRole role, QRgb color) { palette.setColor(role, QColor(color)); };
    set(QPalette::Window, qRgb(255, 255, 255));
    set(QPalette::Base, qRgb(255, 255, 255));
    set(QPalette::AlternateBase, Look::Panel);
    set(QPalette::Button, qRgb(244, 246, 244));
    set(QPalette::WindowText, Look::Text);
    set(QPalette::Text, Look::Text);
    set(QPalette::ButtonText, Look::Text);
    set(QPalette::PlaceholderText, Look::Muted);
    set(QPalette::Highlight, Look::Accent);
    set(QPalette::HighlightedText, qRgb(255, 255, 255));
    set(QPalette::Link, Look::Accent);
    set(QPalette::ToolTipBase, qRgb(255, 253, 238));
    set(QPalette::ToolTipText, Look::Text);
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, QColor(Look::Disabled));
    return palette;
}
} // namespace

void ApplyLook(QApplication &application)
{
    application.setStyle(new LookStyle);
    application.setPalette(LookPalette());
    QToolTip::setPalette(LookPalette());
    QPalette lists = LookPalette(); // the chosen row is marked as in grids
    lists.setColor(QPalette::Highlight, QColor(Look::Selected));
    lists.setColor(QPalette::HighlightedText, QColor(Look::Text));
    application.setPalette(lists, "QAbstractItemView");
    QFont font;
    font.setFamilies({"Segoe UI", "Open Sans", "Noto Sans", "DejaVu Sans", "Liberation Sans"});
    font.setPointSizeF(9);
    application.setFont(font);
}

int Scaled(int pixels, const QWidget *control)
{
    constexpr double usual = 12; // 9 points on a screen of 96 dots an inch
    return qRound(pixels * QFontInfo(control->font()).pixelSize() / usual);
}
