#include "foundation/FullText.h"

#include <QFile>
#include <QStringList>

QString ReplaceCAndCPlusPlus(const QString &text)
{
    QString escaped = text;
    escaped = escaped.replace(u'+', QLatin1String("JexPlus")).toUpper();
    for (const char *follower : {"/", "\\", ";", ",", ".", " "})
        escaped.replace(QLatin1String(" C") + QLatin1String(follower),
                        QLatin1String(" JexCee") + QLatin1String(follower));
    escaped.replace(QLatin1String(" C##"), QLatin1String(" JexCee")); // "##" marks the end of a line
    return escaped.replace(QLatin1String("\"C\""), QLatin1String("\"JexCee\""));
}

QString ReplaceCAndCPlusPlusInCriteria(const QString &criteria)
{
    QString escaped = criteria;
    escaped.replace(u'+', QLatin1String("JexPlus"));
    return escaped.replace(QLatin1String("\"C\""), QLatin1String("\"JexCee\""));
}

QString ReplaceCPlusPlusWithMoreDetails(const QString &criteria)
{
    const QString word = QStringLiteral("CJexPlusJexPlus");
    QString detailed = criteria;
    for (const char *quoted :
         {"\"CJexPlusJexPlus\"", "'CJexPlusJexPlus'", "\"cJexPlusJexPlus\"", "'cJexPlusJexPlus'", "cJexPlusJexPlus"})
        detailed.replace(QLatin1String(quoted), word);
    return detailed.replace(word, QLatin1String("(\"CJexPlusJexPlus\" OR \"C++\")"));
}

QString RTFasTXT(const QString &text, const QString &fileName)
{
    QString lines = text;
    lines.replace(QLatin1String("\r\n"), QLatin1String("\n")).replace(u'\r', u'\n');
    if (lines.endsWith(u'\n'))
        lines.chop(1);
    QStringList searchable;
    for (const QString &line : lines.split(u'\n'))
        searchable.append(ReplaceCAndCPlusPlus(line + QStringLiteral("##")) + u' ');
    if (!fileName.isEmpty()) {
        QFile file(fileName);
        if (file.open(QIODevice::WriteOnly))
            file.write((searchable.join(QLatin1String("\r\n")) + QLatin1String("\r\n")).toUtf8());
    }
    return searchable.join(QString());
}
