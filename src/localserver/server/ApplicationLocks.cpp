#include "localserver/server/ApplicationLocks.h"

#include "localserver/server/Names.h"
#include "localserver/values/Error.h"

#include <chrono>
#include <cstring>
#include <fcntl.h>
#include <openssl/sha.h>
#include <thread>
#include <unistd.h>

namespace korvelsql
{
namespace
{
bool IsShared(std::string_view mode)
{
    return SameName(mode, "Shared") || SameName(mode, "IntentShared");
}

// Each name has a byte of its own somewhere in the file, which stays empty.
off_t PlaceOf(const std::string &resource)
{
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char *>(resource.data()), resource.size(), digest);
    off_t place = 0;
    std::memcpy(&place, digest, sizeof place);
    return place & 0x3FFF'FFFF'FFFF'FFFF;
}

} // namespace

ApplicationLocks::~ApplicationLocks()
{
    if (file >= 0)
        close(file);
}

bool ApplicationLocks::Lock(const std::string &resource, short type, bool onlyAsks)
{
    if (file < 0 && (file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) < 0)
        throw Error(823, "The file " + path + " could not be opened: " + std::strerror(errno), 24);
    struct flock lock = {};
    lock.l_type = type;
    lock.l_whence = SEEK_SET;
    lock.l_start = PlaceOf(resource);
    lock.l_len = 1;
    if (onlyAsks)
        return fcntl(file, F_OFD_GETLK, &lock) == 0 && lock.l_type == F_UNLCK;
    return fcntl(file, F_OFD_SETLK, &lock) == 0;
}

bool ApplicationLocks::IsFree(const std::string &resource, std::string_view mode)
{
    return Lock(resource, IsShared(mode) ? F_RDLCK : F_WRLCK, true);
}

int ApplicationLocks::Take(const std::string &resource, std::string_view mode, Owner owner, int milliseconds,
                           const std::function<bool()> &isCancelled)
{
    using namespace std::chrono;
    const auto began = steady_clock::now();
    const bool hasExclusive = [&] {
        for (const auto &[key, lock] : held)
            if (key.first == resource && !IsShared(lock.mode))
                return true;
        return false;
    }();
    bool waited = false;
    while (!hasExclusive && !Lock(resource, IsShared(mode) ? F_RDLCK : F_WRLCK)) {
        if (isCancelled())
            return -2;
        if (milliseconds >= 0 && steady_clock::now() - began >= std::chrono::milliseconds(milliseconds))
            return -1;
        std::this_thread::sleep_for(5ms);
        waited = true;
    }
    Held &lock = held[{resource, owner}];
    if (lock.count++ == 0 || !IsShared(mode))
        lock.mode = mode;
    return waited;
}

// Keeps the strongest lock that is still asked for.
void ApplicationLocks::Settle(const std::string &resource)
{
    short type = F_UNLCK;
    for (const auto &[key, lock] : held)
        if (key.first == resource)
            type = type == F_WRLCK || !IsShared(lock.mode) ? F_WRLCK : F_RDLCK;
    Lock(resource, type);
}

bool ApplicationLocks::Release(const std::string &resource, Owner owner)
{
    const auto found = held.find({resource, owner});
    if (found == held.end())
        return false;
    if (--found->second.count == 0) {
        held.erase(found);
        Settle(resource);
    }
    return true;
}

std::string ApplicationLocks::ModeOf(const std::string &resource, Owner owner) const
{
    const auto found = held.find({resource, owner});
    return found == held.end() ? "NoLock" : found->second.mode;
}

void ApplicationLocks::EndTransaction()
{
    for (auto each = held.begin(); each != held.end();) {
        if (each->first.second != Owner::Transaction) {
            ++each;
            continue;
        }
        const std::string resource = each->first.first;
        each = held.erase(each);
        Settle(resource);
    }
}

} // namespace korvelsql
