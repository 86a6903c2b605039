#pragma once

#include <QString>
#include <functional>

class TJexGridSQL;

// Writes a grid of skills as the employee's own, in place of those there were, within the caller's transaction. A skill
// that the database refuses ends it with ESQLError, or is left out and told to the caller who gives a function.
void SaveSkillRows(const QString &employeeId, const TJexGridSQL &skills,
                   const std::function<void(const QString &skill)> &onRefused = {});
