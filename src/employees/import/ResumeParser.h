#pragma once

#include <QHash>
#include <QSet>
#include <QStringList>

// What a resume tells about a person, read from its plain text. Months are written "2014-06", or "2014-" when only the
// year is told.
struct TParsedSchool {
    QString Name, DegreeDate, Major;
};
struct TParsedPosition {
    QString Employer, Title, Start, End, Description; // without an end: to this day
};
struct TParsedResume {
    QString FirstName, LastName, Address1, Address2, City, State, PostalCode, Phone, EmailAddress;
    QList<TParsedSchool> Schools;
    QList<TParsedPosition> Positions;
    QStringList Skills;
};

// What this agency knows already. All but the skills is in upper case.
struct TResumeWords {
    QSet<QString> FirstNames, LastNames;
    QHash<QString, QString> States; // codes, by themselves and by their names
    QStringList Skills;             // found anywhere in the text
};

TParsedResume ParseResume(const QString &text, const TResumeWords &words);
