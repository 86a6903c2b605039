#pragma once

#include <QDate>
#include <QString>
#include <functional>

// What the login and the main window need of the areas above them, besides the screens that they open by the register
// (screens/register/ScreenRegister.h). Unset hooks do nothing.
namespace DesktopHooks
{
extern std::function<bool()> DoAdmin; // the administration desktop; true: it was entered

extern std::function<void(bool mayEdit)> PrepareReminders;        // at start-up and after every login
extern std::function<void(bool changeOfDatabase)> PreparePlanner; // once the user's settings are read
extern std::function<void(QDate before)> DayHasBegun;             // while the program is open
extern std::function<void()> TellServices;                        // every moment: of what has changed
// The exchange of appointments with the user's own calendar; the user goes on meanwhile, unless the program ends.
extern std::function<void(bool wait)> SynchronizeOutlook;
extern std::function<bool(const QString &searchKey)> ExecuteSearch; // a saved full-text search; true: it has results
extern std::function<void(int place)> LoadSearchDetails; // of the results screen at a place of the window queue
extern std::function<void(bool cancelled)> DossierDone;  // a dossier was printed behind the scenes
extern std::function<void()> CloseLedgerBatch;           // before the other screens: the program ends
} // namespace DesktopHooks
