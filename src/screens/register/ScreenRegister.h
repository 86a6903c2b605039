#pragma once
#include "foundation/user/Security.h"
#include "foundation/user/User.h"

#include <QString>
#include <QStringList>
#include <functional>
#include <vector>

// The one list of what can be opened. Each area enters its screens at start-up; menus, role tabs, context menus,
// lookups and the wizard open them by their loaders. What isn't entered is a disabled item.
//
//     OpenScreen(TLoader::LoadCustomerMasterForm, {.Key = customer});

enum class TLoader {
    None,
#define LOADER(name) name,
#include "screens/register/Loaders.def"
#undef LOADER
};
const char *NameOf(TLoader loader);

// What a caller asks a loader for.
struct TOpenRequest {
    QString Key;          // the record; empty: none, or a new one
    QString Context = {}; // the record it belongs to, or a mode, as the loader defines it
    QStringList More = {};
    bool Modal = false;
    // Of a command on a row of a list: raises ENotAsShown when that isn't any more as the user saw it. The command
    // calls ExpectAsShown when it has the record's lock.
    std::function<void()> Expect = {};
    void ExpectAsShown() const
    {
        if (Expect)
            Expect();
    }
};

// A record whose branch decides who may see it: "EM" and an employee's key.
struct TRecordOfBranch {
    QString Context, Key;
};
using TRecordAsked = std::function<TRecordOfBranch(const TOpenRequest &request)>;
TRecordAsked KeyOf(const char *context);                   // the request's key
TRecordOfBranch KeyOfContext(const TOpenRequest &request); // the same, and its context says whose it is

// What can be opened, and who may. OpenScreen asks for all that stands here, whatever leads to it: a menu, a list, a
// role tab, a report.
struct TScreenEntry {
    TLoader Loader;
    QString ScreenID; // "EM01": what a security group allows. Commands and prints have one, too
    std::function<void(const TOpenRequest &request)> Open;
    TOpenRequest Sample = {};                   // a record of the sample agency: the test of all screens opens it
    std::vector<TUser::TPermission> Needs = {}; // one of these permissions of the user's own
    TRecordAsked Of = {};                       // whose branch has to be open to the user
    TJexSecurityType Level = stRead;            // more for a command that writes
    bool IsCommand = false;                     // does something, and has no screen to look at
};
// The id of what no group decides on: it shows nobody's data, or what it leads to asks itself.
inline constexpr char ForEverybody[] = "UT01";
// Whom the server lets see what people are paid, and the books. It asks again, whatever is offered.
inline const std::vector<TUser::TPermission> SeesPay{&TUser::IsPayrollView, &TUser::IsPayrollEdit,
                                                     &TUser::IsAdministrator},
    SeesBooks{&TUser::IsBillingView, &TUser::IsBillingEdit, &TUser::IsPayrollView, &TUser::IsPayrollEdit,
              &TUser::IsAdministrator};

void RegisterScreen(TScreenEntry entry);        // a second entry of the same loader replaces the first
const TScreenEntry *FindScreen(TLoader loader); // none when it isn't built
const std::vector<TScreenEntry> &RegisteredScreens();
bool MayOpen(TLoader loader); // there is this screen, and the user may see it: whether a command is offered
QStringList LoadersNotBuilt();

struct ScreenEntered {
    ScreenEntered(TScreenEntry entry) { RegisterScreen(std::move(entry)); }
};

// Opens the screen. False when there is none, or when the user may not: he is told.
bool OpenScreen(TLoader loader, const TOpenRequest &request = {});
// The same question for what is opened with more than a request can say.
bool AskToOpen(TLoader loader, const TOpenRequest &request);
