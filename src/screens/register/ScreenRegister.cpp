#include "screens/register/ScreenRegister.h"

#include "foundation/user/Security.h"

#include <algorithm>

static constexpr const char *Names[] = {
    "",
#define LOADER(name) #name,
#include "screens/register/Loaders.def"
#undef LOADER
};

static std::vector<TScreenEntry> &Entries()
{
    static std::vector<TScreenEntry> entries;
    return entries;
}

const char *NameOf(TLoader loader)
{
    return Names[std::size_t(loader)];
}

void RegisterScreen(TScreenEntry entry)
{
    const auto found = std::ranges::find(Entries(), entry.Loader, &TScreenEntry::Loader);
    if (found == Entries().end())
        Entries().push_back(std::move(entry));
    else
        *found = std::move(entry);
}

const TScreenEntry *FindScreen(TLoader loader)
{
    const auto found = std::ranges::find(Entries(), loader, &TScreenEntry::Loader);
    return found == Entries().end() ? nullptr : &*found;
}

const std::vector<TScreenEntry> &RegisteredScreens()
{
    return Entries();
}

bool MayOpen(TLoader loader)
{
    const TScreenEntry *entry = FindScreen(loader);
    return entry && (entry->ScreenID.isEmpty() || MaySee(entry->ScreenID));
}

QStringList LoadersNotBuilt()
{
    QStringList names;
    for (std::size_t loader = 1; loader < std::size(Names); ++loader)
        if (!FindScreen(TLoader(loader)))
            names << Names[loader];
    return names;
}

bool OpenScreen(TLoader loader, const TOpenRequest &request)
{
    const TScreenEntry *entry = FindScreen(loader);
    if (!entry)
        return false;
    JexSecurityManager.Renew();
    const auto open = entry->Open; // the screen may enter others
    open(request);
    return true;
}
