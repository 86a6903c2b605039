#pragma once

#include <QString>
#include <functional>

// Has a service do something while the person works on. The work runs beside the windows and may touch neither them
// nor the database; it answers what went wrong. Then `done` is told between two events, never inside a statement. The
// program's end waits for what is under way.
void InBackground(std::function<QString()> work, std::function<void(const QString &problem)> done);
