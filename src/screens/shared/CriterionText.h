#pragma once

#include <QString>
#include <map>

// A stored criterion of a match as people read it. Types are those of the columns: "IOCODE", "MONEY".
QString ConditionText(const QString &condition, const QString &type);                       // "Less Than"
QString CriterionText(const QString &value, const QString &type, const QString &codeTable); // "3010 - Assembly"
// What the agency calls some columns by a name of its own: the catalogue's keys with these names.
std::map<QString, QString> CustomCriteriaNames();
