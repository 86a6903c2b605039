#include "screens/register/ScreenRegister.h"
#include <algorithm>

namespace
{
std::vector<TScreenEntry> &Entries()
{
    static std::vector<TScreenEntry> entries;
    return entries;
}

auto Find(const QString &loader)
{
    return std::find_if(Entries().begin(), Entries().end(), [&](const TScreenEntry &entry) {
        return entry.Loader.compare(loader, Qt::CaseInsensitive) == 0;
    });
}
} // namespace

void RegisterScreen(TScreenEntry entry)
{
    const auto found = Find(entry.Loader);
    if (found == Entries().end())
        Entries().push_back(std::move(entry));
    else
        *found = std::move(entry);
}

const TScreenEntry *FindScreen(const QString &loader)
{
    const auto found = Find(loader);
    return found == Entries().end() ? nullptr : &*found;
}

const std::vector<TScreenEntry> &RegisteredScreens()
{
    return Entries();
}

bool OpenScreen(const QString &loader, const TOpenRequest &request)
{
    const TScreenEntry *entry = FindScreen(loader);
    if (!entry)
        return false;
    const auto open = entry->Open; // the screen may enter others
    open(request);
    return true;
}
