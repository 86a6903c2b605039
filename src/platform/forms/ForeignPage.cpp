#include "platform/forms/ForeignPage.h"

#include <QRegularExpression>
#include <algorithm>

namespace
{
constexpr auto AnyCase = QRegularExpression::CaseInsensitiveOption;

// What is no text, as scripts: they are full of signs that look like tags.
QString Without(const QString &element, const QString &html)
{
    QString rest;
    qsizetype at = 0;
    for (qsizetype begin; (begin = html.indexOf(u'<' + element, at, Qt::CaseInsensitive)) >= 0;) {
        rest += QStringView(html).mid(at, begin - at);
        const qsizetype end = html.indexOf("</" + element, begin, Qt::CaseInsensitive);
        at = end < 0 ? -1 : html.indexOf(u'>', end);
        if (at < 0)
            return rest;
        ++at;
    }
    return rest += QStringView(html).mid(at);
}

// Elements within thousands of others show nothing of their own, but take minutes to read. Those that the next one of
// their kind ends don't count, nor do those without an end.
QString Shallow(const QString &html)
{
    constexpr int deepest = 200;
    static const QRegularExpression tag(
        "<(/?)(?!(?:area|base|br|col|dd|dt|embed|hr|img|input|li|link|meta|option|p|param|source|td|th|tr|wbr)\\b)"
        "[a-z](?:[^<>]*[^<>/])?>",
        AnyCase);
    QString shallow;
    qsizetype at = 0;
    int depth = 0;
    for (const QRegularExpressionMatch &match : tag.globalMatch(html)) {
        const bool closes = !match.capturedView(1).isEmpty();
        depth = std::max(0, depth + (closes ? -1 : 1));
        if (depth + closes <= deepest)
            continue;
        shallow += QStringView(html).mid(at, match.capturedStart() - at);
        at = match.capturedEnd();
    }
    return shallow += QStringView(html).mid(at);
}

// A cell that spans thousands of columns takes minutes as well: it gets one.
QString Narrow(QString html)
{
    static const QRegularExpression wide("\\b((?:col|row)span\\s*+=\\s*+[\"']?+)\\s*+[\\d&+][^\\s\"'>]{2,}", AnyCase);
    return html.replace(wide, "\\1 1");
}

// So do tables with more cells than anybody reads: their texts are left, one below the other.
QString WithoutHugeTables(QString html)
{
    constexpr qint64 mostCells = 300'000;
    static const QRegularExpression row("<tr\\b", AnyCase), cell("<t[dh]\\b[^<>]*>", AnyCase),
        span("span\\s*+=\\s*+[\"']?+\\s*+(\\d+)", AnyCase), any("</?t(?:able|body|head|foot|r|d|h)\\b[^<>]*>", AnyCase);
    qint64 widest = 0, rows = 0;
    for (const QString &text : html.split(row)) {
        qint64 width = 0;
        for (const QRegularExpressionMatch &each : cell.globalMatch(text)) {
            qint64 places = 1;
            for (const QRegularExpressionMatch &many : span.globalMatch(each.captured()))
                places *= std::max(1, many.captured(1).toInt());
            width += places;
        }
        widest = std::max(widest, width);
        ++rows;
    }
    return widest * rows > mostCells ? html.replace(any, "<br>") : html;
}

// And thousands of rules for the looks of thousands of elements.
QString WithoutHugeStyles(const QString &html)
{
    constexpr qint64 most = 100'000'000;
    return html.count(u'{') * html.count(u'<') > most ? Without("style", html) : html;
}
} // namespace

QString ForeignPage(const QString &html)
{
    return Shallow(WithoutHugeTables(Narrow(WithoutHugeStyles(Without("script", html)))));
}
