#pragma once

#include "employees/import/ResumeParser.h"

#include <QRegularExpression>

// For the sources of the parser.

// A resume's lines, by what their headings say they are about. Empty lines part entries.
struct TResumeText {
    QStringList Person, Work, Schools, Skills, Other;
    explicit TResumeText(const QString &text);
};

// The first time span, or date, of a line.
struct TTimeSpan {
    QString Start, End; // as the parser writes months; a date alone is the end
    qsizetype At = -1, Length = 0;
    explicit operator bool() const { return At >= 0; }
};
TTimeSpan FindTimeSpan(const QString &line, bool alsoOneDate);

// What tabs, bars or dashes divide in a line, and what commas divide, too. "Baker, Inc." is one piece.
QStringList PartsOf(const QString &line);
QStringList PiecesOf(const QString &line);
QString WithoutBullet(const QString &line);
bool HasBullet(const QString &line);
bool NamesAJob(const QString &text, bool atEnd = false); // "Forklift Operator"
bool NamesASchool(const QString &text);                  // "Springfield High School"

inline QRegularExpression AnyCase(const QString &pattern)
{
    return QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption |
                                           QRegularExpression::UseUnicodePropertiesOption);
}

void FindPerson(const TResumeText &text, const TResumeWords &words, TParsedResume &resume);
QList<TParsedSchool> FindSchools(const QStringList &lines);
QList<TParsedPosition> FindPositions(const QStringList &lines);
QStringList FindSkills(const TResumeText &text, const QStringList &known);
