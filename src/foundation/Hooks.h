#pragma once

#include "foundation/Messages.h"

#include <functional>

// What the database layer needs of a window, without knowing one. Unset hooks do nothing, except that messages go to
// standard error: programs without a window work too.
namespace Hooks
{
extern std::function<void(const TMessageList &)> ShowMessages;  // all of them in one dialog
extern std::function<void(const TMessageRecord &)> ShowMessage; // one, with its type's icon and an OK button
extern std::function<void(bool on)> WaitCursor;                 // calls nest
// Called again and again while a statement runs: repaints, but keeps mouse, keys and close waiting. While a grid loads,
// the command that stops it gets through. Never called while a transaction is open.
extern std::function<void(bool gridLoads)> ServeWhileWaiting;
} // namespace Hooks
