#include "foundation/database/FullText.h"

#include "foundation/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"

#include <QFile>
#include <QRegularExpression>
#include <QStringList>

QString ReplaceCAndCPlusPlus(const QString &text)
{
    QString escaped = text;
    escaped = escaped.replace(u'+', QLatin1String("JexPlus")).toUpper();
    for (const char *follower : {"/", "\\", ";", ",", ".", " "})
        escaped.replace(QLatin1String(" C") + QLatin1String(follower),
                        QLatin1String(" JexCee") + QLatin1String(follower));
    static const QRegularExpression atEnd(
        QStringLiteral(" C##(?!#)")); // "##" marks the end of a line, C# is a language
    escaped.replace(atEnd, QStringLiteral(" JexCee"));
    return escaped.replace(QLatin1String("\"C\""), QLatin1String("\"JexCee\""));
}

QString ReplaceCAndCPlusPlusInCriteria(const QString &criteria)
{
    QString escaped = criteria;
    escaped.replace(u'+', QLatin1String("JexPlus"));
    return escaped.replace(QLatin1String("\"C\""), QLatin1String("\"JexCee\""));
}

// A phrase, or terms that stand near each other, are searched for as a whole, in both forms.
QString ReplaceCPlusPlusWithMoreDetails(const QString &criteria)
{
    const QString word = QStringLiteral("CJexPlusJexPlus");
    static const QRegularExpression unquoted("'?CJexPlusJexPlus'?(?=([^\"]*\"[^\"]*\")*[^\"]*$)",
                                             QRegularExpression::CaseInsensitiveOption),
        terms("(\"[^\"]*\"|[^\\s()\"]+)(\\s+(NEAR|~)\\s+(?1))*", QRegularExpression::CaseInsensitiveOption);
    const QString quoted = QString(criteria).replace(unquoted, u'"' + word + u'"');
    QString detailed;
    qsizetype end = 0;
    for (const QRegularExpressionMatch &match : terms.globalMatch(quoted)) {
        detailed += quoted.mid(end, match.capturedStart() - end);
        end = match.capturedEnd();
        QString found = match.captured();
        if (found.contains(word, Qt::CaseInsensitive)) {
            found.replace(word, word, Qt::CaseInsensitive);
            found = QString("(%1 OR %2)").arg(found, QString(found).replace(word, QLatin1String("C++")));
        }
        detailed += found;
    }
    return detailed + quoted.mid(end);
}

QString RTFasTXT(const QString &text, const QString &fileName)
{
    QString lines = text;
    lines.replace(QLatin1String("\r\n"), QLatin1String("\n")).replace(u'\r', u'\n');
    if (lines.endsWith(u'\n'))
        lines.chop(1);
    QStringList searchable;
    for (const QString &line : lines.split(u'\n'))
        searchable.append(ReplaceCAndCPlusPlus(u' ' + line + QStringLiteral("##")).mid(1) + u' ');
    if (!fileName.isEmpty()) {
        QFile file(fileName);
        if (file.open(QIODevice::WriteOnly))
            file.write((searchable.join(QLatin1String("\r\n")) + QLatin1String("\r\n")).toUtf8());
    }
    return searchable.join(QString());
}

namespace
{
void StartJob(const QString &job, const QString &trigger)
{
    try {
        const QuietErrors quiet(*db1);
        if (db1->ConfigSysReadString(Setting::RebuildFullTextIndexes) == trigger)
            db1->ExecuteCommand(Sql("EXECUTE ?", SqlName(job)));
    } catch (const std::exception &) {
        // The search is only less fresh: the user's work goes on, and the developers are told.
        const QString failure = job + QStringLiteral(" Failure");
        LogCmd(failure);
        if (Hooks::ReportProblem)
            Hooks::ReportProblem(failure);
    }
}
} // namespace

void HistoryStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("HISTORY_START_JOB"), trigger);
}

void ResumeStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("RESUME_START_JOB"), trigger);
}

void BiographyStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("BIOGRAPHY_START_JOB"), trigger);
}
