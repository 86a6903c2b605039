#pragma once

#include "foundation/Messages.h"

#include <QStringList>
#include <functional>

// What the database layer needs of windows, without knowing one. Unset hooks do nothing, except that messages go to
// standard error: programs without a window work too.
namespace Hooks
{
extern std::function<void(const TMessageList &)> ShowMessages;    // all of them in one dialog
extern std::function<void(const TMessageRecord &)> ShowMessage;   // one, with its type's icon and an OK button
extern std::function<bool(const QString &name)> IsFormOpen;       // a screen by its name
extern std::function<QStringList(const QString &table)> CodeList; // a code table as the login has loaded it
extern std::function<void(const QString &failure)> ReportProblem; // to the developers
extern std::function<void()> ConnectionReplaced;                  // a lost one: what it held must be taken again
} // namespace Hooks
