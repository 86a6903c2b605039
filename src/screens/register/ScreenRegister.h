#pragma once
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
};

struct TScreenEntry {
    TLoader Loader;
    QString ScreenID; // "EM01"
    std::function<void(const TOpenRequest &request)> Open;
    TOpenRequest Sample = {}; // a record of the sample agency: the test of all screens opens it
};

void RegisterScreen(TScreenEntry entry);        // a second entry of the same loader replaces the first
const TScreenEntry *FindScreen(TLoader loader); // none when it isn't built
const std::vector<TScreenEntry> &RegisteredScreens();
bool MayOpen(TLoader loader); // there is this screen, and the user may see it
QStringList LoadersNotBuilt();

struct ScreenEntered {
    ScreenEntered(TScreenEntry entry) { RegisterScreen(std::move(entry)); }
};

// Opens the screen; false when there is none.
bool OpenScreen(TLoader loader, const TOpenRequest &request = {});
