#include "platform/forms/BankSigns.h"
#include <array>
#include <cmath>
#include <vector>

namespace
{
using Corners = std::vector<QPointF>; // in squares from the lower left

Corners Block(double left, double bottom, double right, double top)
{
    return {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
}

// Every corner is rounded by half a square; only the zero is rounder.
void Add(QPainterPath &path, const Corners &corners, double radius = 0.5)
{
    constexpr double bow = 0.5523; // how far a curve's handle reaches to its corner, to be a quarter of a circle
    const auto toward = [&](QPointF from, QPointF to) {
        const QPointF way = to - from;
        return from + way * std::min(radius / std::hypot(way.x(), way.y()), 0.5);
    };
    const auto paper = [](QPointF p) {
        return QPointF(BankSigns::Pitch - (7 - p.x()) * BankSigns::Square, (9 - p.y()) * BankSigns::Square);
    };
    for (size_t i = 0; i < corners.size(); ++i) {
        const QPointF corner = corners[i];
        const QPointF begin = toward(corner, corners[(i + corners.size() - 1) % corners.size()]);
        const QPointF end = toward(corner, corners[(i + 1) % corners.size()]);
        if (i == 0)
            path.moveTo(paper(begin));
        else
            path.lineTo(paper(begin));
        path.cubicTo(paper(begin + (corner - begin) * bow), paper(end + (corner - end) * bow), paper(end));
    }
    path.closeSubpath();
}

std::array<QPainterPath, 14> Draw()
{
    std::array<QPainterPath, 14> signs;
    const auto draw = [&](int sign, const std::vector<Corners> &parts) {
        for (const Corners &part : parts)
            Add(signs[size_t(sign)], part);
    };
    Add(signs[0], Block(0, 0, 7, 9), 2);
    Add(signs[0], Block(1, 1, 6, 8), 1);
    draw(1, {{{3, 0}, {7, 0}, {7, 4}, {5, 4}, {5, 9}, {3, 9}, {3, 7.5}, {4, 7.5}, {4, 4}, {3, 4}}});
    draw(2, {{{3, 0}, {7, 0}, {7, 1}, {4, 1}, {4, 4}, {7, 4}, {7, 9}, {3, 9}, {3, 8}, {6, 8}, {6, 5}, {3, 5}}});
    draw(3, {{{2, 0},
              {7, 0},
              {7, 4.5},
              {6, 4.5},
              {6, 9},
              {2, 9},
              {2, 8},
              {5, 8},
              {5, 5},
              {2, 5},
              {2, 4},
              {5, 4},
              {5, 1},
              {2, 1}}});
    draw(4, {{{5, 0}, {7, 0}, {7, 4}, {5, 4}, {5, 3}, {3, 3}, {3, 9}, {1, 9}, {1, 2}, {5, 2}}});
    draw(5, {{{2, 0}, {7, 0}, {7, 5}, {3, 5}, {3, 8}, {7, 8}, {7, 9}, {2, 9}, {2, 4}, {6, 4}, {6, 1}, {2, 1}}});
    draw(6, {{{1, 0}, {7, 0}, {7, 4}, {2, 4}, {2, 8}, {4, 8}, {4, 6.5}, {5, 6.5}, {5, 9}, {1, 9}}, Block(2, 1, 6, 3)});
    draw(7, {{{4, 0}, {5, 0}, {5, 4.2}, {7, 5}, {7, 9}, {2, 9}, {2, 6}, {3, 6}, {3, 8}, {6, 8}, {6, 5.6}, {4, 4.8}}});
    draw(8, {{{0, 0}, {7, 0}, {7, 4.5}, {6, 4.5}, {6, 9}, {1, 9}, {1, 4.5}, {0, 4.5}},
             Block(2, 1, 5, 4),
             Block(2, 5, 5, 8)});
    draw(9, {{{5, 0}, {7, 0}, {7, 9}, {1, 9}, {1, 4}, {5, 4}}, Block(2, 5, 6, 8)});
    draw(10, {Block(0, 1.5, 2, 7.5), Block(4, 0, 7, 3), Block(4, 6, 7, 9)});
    draw(11, {Block(0, 0, 2, 4), Block(3, 2.25, 4, 6.75), Block(5, 5, 7, 9)});
    draw(12, {Block(0, 1.5, 1, 7.5), Block(2, 1.5, 3, 7.5), Block(4, 4.5, 7, 8.5)});
    draw(13, {Block(0, 2.5, 2, 6.5), Block(3, 2.5, 5, 6.5), Block(6, 2.5, 7, 6.5)});
    return signs;
}
} // namespace

const QPainterPath &BankSigns::Outline(QChar sign)
{
    static const std::array<QPainterPath, 14> signs = Draw();
    static const QPainterPath none;
    const qsizetype number = QStringView(u"0123456789ABCD").indexOf(sign == u'-' ? QChar(u'D') : sign);
    return number < 0 ? none : signs[size_t(number)];
}
