#pragma once

#include <QStringList>

class TJexGridSQL;

// Writes a grid of skills as the employee's own, in place of those there were, within the caller's transaction. What a
// colleague has added since `before` was read stays.
void SaveSkillRows(const QString &employeeId, const TJexGridSQL &skills, const QStringList &before);
QStringList SkillsOf(const TJexGridSQL &skills);
QStringList UnknownSkills(const TJexGridSQL &skills); // codes that the agency doesn't have: they are left out
