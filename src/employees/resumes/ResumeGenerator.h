#pragma once

#include <QString>
#include <QStringList>
#include <utility>
#include <vector>

class QTextDocument;
class TJexGridSQL;

// How the data of an employee read in a generated resume.

QStringList ResumeTags(); // the standard ones, as a new template lists them

// The ticked rows of the grids, as texts.
QString SkillLines(const TJexGridSQL &grid);
QString EmployerLines(const TJexGridSQL &grid);
QString EducationLines(const TJexGridSQL &grid);
QString CredentialLines(const TJexGridSQL &grid);

using TagValues = std::vector<std::pair<QString, QString>>;
TagValues PersonValues(const QString &employeeId); // name, address, telephones ...
TagValues ExtraValues(const QString &employeeId);  // those that the agency has added
// Puts the values in place of their tags, in any letter case. They take the format that the tag has.
void ReplaceTags(QTextDocument &text, const TagValues &values);
