#pragma once

#include <QString>

// Full-text search knows neither "+" nor the word "C": resumes and search criteria hold reserved words in their place.

QString ReplaceCAndCPlusPlus(const QString &text); // of a stored text; upper-cases it
QString ReplaceCAndCPlusPlusInCriteria(const QString &criteria);
QString ReplaceCPlusPlusWithMoreDetails(const QString &criteria); // behind the one above: finds either form
QString RTFasTXT(const QString &text,
                 const QString &fileName = {}); // the searchable form, line by line; also to a file

// Start the server's full-text index when the configuration says so for this occasion: "1" after saving, "2" before
// searching.
void HistoryStartJob(const QString &trigger);
void ResumeStartJob(const QString &trigger);
void BiographyStartJob(const QString &trigger);
