#include "platform/forms/Pages.h"
#include "platform/forms/BankSigns.h"
#include "platform/forms/Messages.h"
#include "platform/system/AppExec.h"
#include <QFontMetricsF>
#include <QHash>
#include <QPageLayout>
#include <QPainter>
#include <QPdfWriter>
#include <QPrinter>
#include <QSaveFile>
#include <QTextBoundaryFinder>
#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <utility>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace
{
// Qt packs each page in large blocks. Without this they go back to the system after every page, which costs more than
// the packing itself.
void KeepFreedMemory()
{
#ifdef __GLIBC__
    static const bool once = mallopt(M_TRIM_THRESHOLD, 64 << 20) && mallopt(M_MMAP_THRESHOLD, 64 << 20);
    Q_UNUSED(once)
#endif
}

// Pages are drawn in hundredths of a millimetre: fine enough for whole font sizes.
constexpr double UnitsPerMillimetre = 100, MillimetresPerPoint = 25.4 / 72;

QFont FontOf(const TTextLook &look, double scale = 1)
{
    // Fonts of the same widths on other systems.
    static const std::map<QString, QStringList> twins = {
        {"Liberation Sans", {"Liberation Sans", "Arial", "Helvetica"}},
        {"Liberation Serif", {"Liberation Serif", "Times New Roman", "Times"}},
        {"Liberation Mono", {"Liberation Mono", "Courier New", "Courier"}}};
    QFont font;
    const auto twin = twins.find(look.Font);
    font.setFamilies(twin == twins.end() ? QStringList{look.Font} : twin->second);
    font.setPixelSize(std::max(1, qRound(look.Size * scale * MillimetresPerPoint * UnitsPerMillimetre)));
    font.setBold(look.Bold);
    font.setItalic(look.Italic);
    font.setUnderline(look.Underline);
    font.setHintingPreference(QFont::PreferNoHinting); // widths are the same at every zoom and on paper
    return font;
}

struct Measured {
    TTextLook Look;
    QFont Font;
    QFontMetricsF Metrics;
    mutable std::array<float, 0x180> Advances = {}; // of Latin letters, as they were asked for
    mutable QHash<QString, double> Widths;          // of texts: cities and skills come again and again
};

// Fonts are slow to make: each look's is made once.
const Measured &Measure(const TTextLook &look)
{
    static std::deque<Measured> known;
    const auto found = std::find_if(known.begin(), known.end(), [&](const Measured &m) { return m.Look == look; });
    if (found != known.end())
        return *found;
    const QFont font = FontOf(look);
    return known.emplace_back(Measured{look, font, QFontMetricsF(font)});
}

// Told by the letters alone; to set the text costs twenty times as much. Side by side they hardly take more room.
bool SurelyFits(const QString &text, const TTextLook &look, double width)
{
    constexpr double Margin = 1.03;
    const Measured &font = Measure(look);
    double sum = 0;
    for (const QChar letter : text) {
        if (letter < u' ' || letter.unicode() >= font.Advances.size())
            return false;
        float &advance = font.Advances[letter.unicode()];
        if (advance == 0)
            advance = float(font.Metrics.horizontalAdvance(letter));
        sum += advance;
    }
    return look.Pitch == 0 && sum * Margin <= width * UnitsPerMillimetre;
}

void DrawBankLine(QPainter &painter, QPointF corner, const QString &text, QRgb colour)
{
    QPainterPath line; // in one piece: a PDF file of a thousand checks is written faster
    for (qsizetype i = 0; i < text.size(); ++i)
        line.addPath(BankSigns::Outline(text[i]).translated(double(i) * BankSigns::Pitch, 0));
    painter.save();
    painter.translate(corner);
    painter.scale(UnitsPerMillimetre, UnitsPerMillimetre);
    painter.fillPath(line, QColor::fromRgba(colour));
    painter.restore();
}

void DrawText(QPainter &painter, QPointF foot, const QString &text, double pitch)
{
    if (pitch > 0)
        for (qsizetype i = 0; i < text.size(); ++i)
            painter.drawText(foot + QPointF(double(i) * pitch, 0), text.mid(i, 1));
    else
        painter.drawText(foot, text);
}

QPageLayout LayoutOf(QSizeF paper)
{
    const bool landscape = paper.width() > paper.height();
    const QPageSize size(landscape ? paper.transposed() : paper, QPageSize::Millimeter, {}, QPageSize::FuzzyMatch);
    return {size, landscape ? QPageLayout::Landscape : QPageLayout::Portrait, QMarginsF()};
}
} // namespace

void Pages::NewPage(QSizeF paper)
{
    const std::size_t usual = FPages.empty() ? 0 : FPages.back().Items.size();
    FPages.push_back({paper, {}});
    FPages.back().Items.reserve(usual);
}

quint16 Pages::LookNumber(const TTextLook &look)
{
    const auto found = std::find(FLooks.begin(), FLooks.end(), look);
    if (found == FLooks.end()) {
        FLooks.push_back(look);
        return quint16(FLooks.size() - 1);
    }
    return quint16(found - FLooks.begin());
}

void Pages::Text(double x, double y, const QString &text, const TTextLook &look, double width, TTextSide side,
                 TTextFit fit)
{
    if (!text.isEmpty())
        Add({.X = float(x),
             .Y = float(y),
             .Width = float(width),
             .Height = 0,
             .What = Kind::Text,
             .Side = quint8(side),
             .Fit = quint8(fit),
             .Look = LookNumber(look),
             .Text = text});
}

void Pages::Line(double x1, double y1, double x2, double y2, double thickness, QRgb color)
{
    Add({.X = float(x1),
         .Y = float(y1),
         .Width = float(x2),
         .Height = float(y2),
         .What = Kind::Line,
         .Thickness = float(thickness),
         .Color = color});
}

void Pages::Box(const QRectF &place, double thickness, QRgb color)
{
    Add({.X = float(place.x()),
         .Y = float(place.y()),
         .Width = float(place.width()),
         .Height = float(place.height()),
         .What = Kind::Box,
         .Thickness = float(thickness),
         .Color = color});
}

void Pages::Fill(const QRectF &place, QRgb color)
{
    Add({.X = float(place.x()),
         .Y = float(place.y()),
         .Width = float(place.width()),
         .Height = float(place.height()),
         .What = Kind::Fill,
         .Color = color});
}

void Pages::Image(const QRectF &place, const QImage &image)
{
    if (image.isNull())
        return;
    // A letterhead stands on a thousand pages, but is kept once.
    const auto found = std::find_if(FImages.begin(), FImages.end(),
                                    [&](const QImage &known) { return known.cacheKey() == image.cacheKey(); });
    const int number = int(found - FImages.begin());
    if (found == FImages.end())
        FImages.push_back(image);
    const QSizeF size = QSizeF(image.size()).scaled(place.size(), Qt::KeepAspectRatio);
    Add({.X = float(place.x()),
         .Y = float(place.y()),
         .Width = float(size.width()),
         .Height = float(size.height()),
         .What = Kind::Image,
         .Picture = number});
}

void Pages::Drawing(const QRectF &place, const std::function<void(QPainter &, QSizeF)> &draw)
{
    QPicture picture;
    QPainter painter(&picture);
    draw(painter, place.size() * 96 / 25.4);
    painter.end();
    FDrawings.push_back(picture);
    Add({.X = float(place.x()),
         .Y = float(place.y()),
         .Width = float(place.width()),
         .Height = float(place.height()),
         .What = Kind::Drawing,
         .Picture = int(FDrawings.size() - 1)});
}

void Pages::Replace(int firstPage, const QString &from, const QString &to)
{
    for (size_t page = size_t(firstPage - 1); page < FPages.size(); ++page)
        for (Item &item : FPages[page].Items)
            if (item.What == Kind::Text && item.Text.contains(from))
                item.Text.replace(from, to);
}

void Pages::Append(const Pages &other)
{
    for (Page page : other.FPages) {
        for (Item &item : page.Items) {
            if (item.What == Kind::Text)
                item.Look = LookNumber(other.FLooks[item.Look]);
            else if (item.What == Kind::Image)
                item.Picture += int(FImages.size());
            else if (item.What == Kind::Drawing)
                item.Picture += int(FDrawings.size());
        }
        FPages.push_back(std::move(page));
    }
    FImages.insert(FImages.end(), other.FImages.begin(), other.FImages.end());
    FDrawings.insert(FDrawings.end(), other.FDrawings.begin(), other.FDrawings.end());
}

double Pages::WidthOf(const QString &text, const TTextLook &look)
{
    if (look.Pitch > 0)
        return look.Pitch * double(text.size());
    constexpr qsizetype mostKept = 10000;
    const Measured &font = Measure(look);
    if (const auto known = font.Widths.constFind(text); known != font.Widths.cend())
        return *known;
    if (font.Widths.size() >= mostKept)
        font.Widths.clear();
    return font.Widths[text] = font.Metrics.horizontalAdvance(text) / UnitsPerMillimetre;
}

double Pages::LineHeight(const TTextLook &look)
{
    return Measure(look).Metrics.height() / UnitsPerMillimetre;
}

QStringList Pages::Wrap(const QString &text, const TTextLook &look, double width)
{
    if (SurelyFits(text, look, width))
        return {text};
    QStringList lines;
    for (QString rest : QString(text).remove(u'\r').split(u'\n')) {
        while (WidthOf(rest, look) > width && rest.size() > 1) {
            // As many whole words as fit; a single word that is too long is parted.
            qsizetype fits = 1, letters = 1;
            QTextBoundaryFinder words(QTextBoundaryFinder::Line, rest);
            for (qsizetype end = words.toNextBoundary(); end > 0; end = words.toNextBoundary()) {
                if (WidthOf(rest.left(end).trimmed(), look) > width)
                    break;
                fits = end;
            }
            if (fits == 1) {
                while (letters < rest.size() && WidthOf(rest.left(letters + 1), look) <= width)
                    ++letters;
                fits = letters;
                while (fits > letters / 4 && rest[fits - 1].isLetterOrNumber()) // an address of mail, behind its sign
                    --fits;
                if (fits <= letters / 4)
                    fits = letters;
            }
            lines << rest.left(fits).trimmed();
            rest = rest.mid(fits);
        }
        lines << rest;
    }
    return lines;
}

Pages::Fitted Pages::Fit(const Item &item) const
{
    const QFontMetricsF &metrics = Measure(FLooks[item.Look]).Metrics;
    const double room = item.Width * UnitsPerMillimetre;
    Fitted drawn{item.Text, item.X * UnitsPerMillimetre};
    if (item.Side == quint8(TTextSide::Left) && item.Fit == quint8(TTextFit::Free))
        return drawn;
    double width = metrics.horizontalAdvance(drawn.Text);
    if (width > room && room > 0) {
        if (item.Fit == quint8(TTextFit::Cut)) {
            drawn.Scale = std::max(room / width, 0.75); // a little smaller first
            if (width * drawn.Scale > room * 1.001)
                drawn.Text = metrics.elidedText(drawn.Text, Qt::ElideRight, room / drawn.Scale);
            width = metrics.horizontalAdvance(drawn.Text) * drawn.Scale;
        } else if (item.Fit == quint8(TTextFit::Shrink)) {
            drawn.Scale = room / width;
            width = room;
        }
    }
    if (item.Side != quint8(TTextSide::Left))
        drawn.X += (room - width) / (item.Side == quint8(TTextSide::Center) ? 2 : 1);
    return drawn;
}

void Pages::Draw(int page, QPainter &painter, double pixelsPerMillimetre) const
{
    const Page &drawn = FPages[size_t(page - 1)];
    painter.save();
    const double scale = pixelsPerMillimetre / UnitsPerMillimetre;
    painter.scale(scale, scale);
    painter.setRenderHints(QPainter::TextAntialiasing | QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    const auto pen = [](const Item &item) {
        return QPen(QColor::fromRgba(item.Color), item.Thickness * UnitsPerMillimetre, Qt::SolidLine, Qt::FlatCap,
                    Qt::MiterJoin);
    };
    const Measured *current = nullptr;
    for (const Item &item : drawn.Items) {
        const QRectF place(item.X * UnitsPerMillimetre, item.Y * UnitsPerMillimetre, item.Width * UnitsPerMillimetre,
                           item.Height * UnitsPerMillimetre);
        switch (item.What) {
        case Kind::Text: {
            const TTextLook &look = FLooks[item.Look];
            if (look.Font == TTextLook::BankLine) {
                DrawBankLine(painter, place.topLeft(), item.Text, look.Color);
                break;
            }
            const Measured &font = Measure(look);
            if (std::exchange(current, &font) != &font) {
                painter.setFont(font.Font);
                painter.setPen(QColor::fromRgba(look.Color));
            }
            const Fitted fitted = Fit(item);
            if (fitted.Scale < 1) {
                painter.setFont(FontOf(font.Look, fitted.Scale));
                current = nullptr;
            }
            DrawText(painter, {fitted.X, place.y() + font.Metrics.ascent()}, fitted.Text,
                     font.Look.Pitch * UnitsPerMillimetre);
            break;
        }
        case Kind::Line:
            current = nullptr;
            painter.setPen(pen(item));
            painter.drawLine(place.topLeft(), QPointF(place.width(), place.height()));
            break;
        case Kind::Box:
            current = nullptr;
            painter.setPen(pen(item));
            painter.setBrush(Qt::NoBrush);
            painter.drawRect(place);
            break;
        case Kind::Fill:
            painter.fillRect(place, QColor::fromRgba(item.Color));
            break;
        case Kind::Image:
            painter.drawImage(place, FImages[size_t(item.Picture)]);
            break;
        case Kind::Drawing: {
            current = nullptr;
            painter.save();
            painter.translate(place.topLeft());
            painter.scale(25.4 / 96 * UnitsPerMillimetre, 25.4 / 96 * UnitsPerMillimetre);
            painter.drawPicture(0, 0, FDrawings[size_t(item.Picture)]);
            painter.restore();
            break;
        }
        }
    }
    painter.restore();
}

// A queue may be closed to new jobs, which the printer's own state doesn't tell.
static bool TakesJobs(const QPrinter &printer)
{
    if (printer.outputFormat() != QPrinter::NativeFormat)
        return true;
    TAppExec queue;
    queue.ExeName = QStringLiteral("env");
    queue.ExeParams = {QStringLiteral("LC_ALL=C"), QStringLiteral("lpstat"), QStringLiteral("-a"),
                       printer.printerName()};
    queue.Wait = queue.KeepOutput = true;
    queue.TimeLimit = 10;
    try {
        queue.Execute();
    } catch (const EAppExec &) { // the job itself will tell
    }
    return !queue.Output.contains("not accepting");
}

int Pages::Print(QPrinter &printer, const std::vector<int> &pages) const
{
    if (pages.empty() || !TakesJobs(printer))
        return 0;
    printer.setFullPage(true);
    printer.setPageLayout(LayoutOf(Paper(pages[0])));
    QPainter painter;
    if (!painter.begin(&printer))
        return 0;
    const StatementRunning inputWaits; // the window is painted meanwhile
    for (size_t i = 0; i < pages.size(); ++i) {
        if (i > 0) {
            printer.setPageLayout(LayoutOf(Paper(pages[i])));
            if (!printer.newPage())
                return int(i);
        }
        Draw(pages[i], painter, printer.resolution() / 25.4);
        ProcessMessages();
    }
    return painter.end() && printer.printerState() != QPrinter::Error ? int(pages.size()) : 0;
}

bool Pages::SavePdf(const QString &file, const QString &title, int first, int last,
                    const std::function<bool(int page)> &next) const
{
    first = std::max(first, 1);
    last = last > 0 ? std::min(last, Count()) : Count();
    KeepFreedMemory();
    QSaveFile device(file);
    if (first > last || !device.open(QIODevice::WriteOnly))
        return false;
    {
        QPdfWriter writer(&device);
        writer.setTitle(title);
        writer.setCreator(QStringLiteral("Korvel"));
        writer.setPageLayout(LayoutOf(Paper(first)));
        QPainter painter(&writer);
        for (int page = first; page <= last; ++page) {
            if (page > first) {
                writer.setPageLayout(LayoutOf(Paper(page)));
                writer.newPage();
            }
            Draw(page, painter, writer.resolution() / 25.4);
            if (next && !next(page))
                return false;
        }
    }
    return device.commit();
}

std::vector<Pages::Found> Pages::TextsWithPlaces(int page) const
{
    std::vector<Found> texts;
    for (const Item &item : FPages[size_t(page - 1)].Items)
        if (item.What == Kind::Text) {
            const TTextLook &look = FLooks[item.Look];
            const Fitted fitted = Fit(item);
            const QFontMetricsF &metrics = Measure(look).Metrics;
            const bool bankLine = look.Font == TTextLook::BankLine;
            const double height =
                             bankLine ? BankSigns::Height : metrics.capHeight() / UnitsPerMillimetre * fitted.Scale,
                         foot = item.Y + (bankLine ? height : metrics.ascent() / UnitsPerMillimetre);
            texts.push_back({item.X, item.Y, item.Text, fitted.Text,
                             QRectF(fitted.X / UnitsPerMillimetre, foot - height,
                                    WidthOf(fitted.Text, look) * fitted.Scale, height)});
        }
    return texts;
}

QStringList Pages::Texts(int page) const
{
    struct Placed {
        double Foot, X;
        const QString *Text;
    };
    std::vector<Placed> texts;
    for (const Item &item : FPages[size_t(page - 1)].Items)
        if (item.What == Kind::Text)
            texts.push_back({item.Y + Measure(FLooks[item.Look]).Metrics.ascent() / UnitsPerMillimetre,
                             item.X + (item.Side == quint8(TTextSide::Left) ? 0 : item.Width / 2), &item.Text});
    std::stable_sort(texts.begin(), texts.end(), [](const Placed &a, const Placed &b) { return a.Foot < b.Foot; });
    QStringList lines;
    for (auto from = texts.begin(); from != texts.end();) {
        const auto to = std::find_if(from, texts.end(), [&](const Placed &t) { return t.Foot > from->Foot + 0.8; });
        std::stable_sort(from, to, [](const Placed &a, const Placed &b) { return a.X < b.X; });
        QStringList line;
        for (; from != to; ++from)
            line << *from->Text;
        lines << line.join(QStringLiteral("  "));
    }
    return lines;
}
