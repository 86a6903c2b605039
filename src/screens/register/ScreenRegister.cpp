#include "screens/register/ScreenRegister.h"

#include "foundation/Messages.h"
#include "foundation/database/Database.h"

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

TRecordAsked KeyOf(const char *context)
{
    return [context](const TOpenRequest &request) {
        return TRecordOfBranch{QString::fromLatin1(context), request.Key};
    };
}

TRecordOfBranch KeyOfContext(const TOpenRequest &request)
{
    return {request.Context, request.Key};
}

// Why the user may not open it at all; empty when he may.
static QString Refusal(const TScreenEntry &entry)
{
    if (!Allows(entry.ScreenID, entry.Level)) // each question reads the rights anew
        return Allows(entry.ScreenID) ? "You don't have permission to change this record."
                                      : TJexSecurityManager::ErrorMessage(entry.ScreenID);
    const auto has = [](TUser::TPermission permission) { return User.*permission; };
    return entry.Needs.empty() || std::ranges::any_of(entry.Needs, has) ? QString() : NoPermission(entry.Needs.front());
}

bool MayOpen(TLoader loader)
{
    const TScreenEntry *entry = FindScreen(loader);
    return entry && Refusal(*entry).isEmpty();
}

QStringList LoadersNotBuilt()
{
    QStringList names;
    for (std::size_t loader = 1; loader < std::size(Names); ++loader)
        if (!FindScreen(TLoader(loader)))
            names << Names[loader];
    return names;
}

bool AskToOpen(TLoader loader, const TOpenRequest &request)
{
    const TScreenEntry *entry = FindScreen(loader);
    if (!entry)
        return false;
    if (const QString refusal = Refusal(*entry); !refusal.isEmpty()) {
        ShowText(refusal, mtError);
        return false;
    }
    if (!entry->Of || !db1->UsingBranchSecurity())
        return true;
    const TRecordOfBranch record = entry->Of(request);
    return record.Key.isEmpty() || CheckBranchSecurity(record.Context, record.Key);
}

bool OpenScreen(TLoader loader, const TOpenRequest &request)
{
    if (!AskToOpen(loader, request))
        return false;
    const auto open = FindScreen(loader)->Open; // the screen may enter others
    open(request);
    return true;
}
