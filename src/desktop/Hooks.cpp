/*
 * Gives each hook its single definition; all start out empty, and calling an empty std::function
 * throws, so a caller has to test first.
 */
#include "desktop/Hooks.h"

namespace DesktopHooks
{
std::function<bool()> DoAdmin;
std::function<void(bool)> PrepareReminders;
std::function<void(bool)> PreparePlanner;
std::function<void(QDate)> DayHasBegun;
std::function<void()> TellServices;
std::function<void(bool)> SynchronizeOutlook;
std::function<bool(const QString &)> ExecuteSearch;
std::function<void(int)> LoadSearchDetails;
std::function<void(bool)> DossierDone;
std::function<void()> CloseLedgerBatch;
} // namespace DesktopHooks
