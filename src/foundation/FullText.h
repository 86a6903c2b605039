#pragma once

#include <QString>

// Full-text search knows neither "+" nor the word "C": resumes and search criteria hold reserved words in their place.

QString ReplaceCAndCPlusPlus(const QString &text); // of a stored text; upper-cases it
QString ReplaceCAndCPlusPlusInCriteria(const QString &criteria);
QString ReplaceCPlusPlusWithMoreDetails(const QString &criteria); // behind the one above: finds either form
QString RTFasTXT(const QString &text,
                 const QString &fileName = {}); // the searchable form, line by line; also to a file
