#include "localserver/server/Processes.h"

#include "localserver/values/Error.h"

#include <cerrno>
#include <cstring>
#include <ctime>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace korvelsql
{
namespace
{
constexpr std::size_t headerSize = 64;
constexpr std::size_t fileSize = headerSize + Processes::places * sizeof(Processes::Entry);

[[noreturn]] void Fail(const std::string &path)
{
    throw Error(17, "SQL Server does not exist or access denied. " + path + ": " + std::strerror(errno));
}

int Open(const std::string &path)
{
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        Fail(path);
    return file;
}

struct flock LockOf(int place, short type)
{
    struct flock lock = {};
    lock.l_type = type;
    lock.l_whence = SEEK_SET;
    lock.l_start = place;
    lock.l_len = 1;
    return lock;
}

} // namespace

Processes::Processes(const std::string &folder) : path(folder + "/processes"), file(Open(path))
{
    // The file only grows, and what is new in it is zero: no need to lock. Its room on the disk is taken at once, for
    // a write to memory that finds none would end the program.
    if ((errno = posix_fallocate(file, 0, fileSize)) != 0) {
        close(file);
        Fail(path);
    }
    memory = mmap(nullptr, fileSize, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    if (memory == MAP_FAILED) {
        close(file);
        Fail(path);
    }
    securityVersion = static_cast<std::atomic<std::uint32_t> *>(memory);
    used = reinterpret_cast<std::atomic<std::int32_t> *>(static_cast<char *>(memory) + sizeof *securityVersion);
    entries = reinterpret_cast<Entry *>(static_cast<char *>(memory) + headerSize);
}

Processes::~Processes()
{
    munmap(memory, fileSize);
    close(file);
}

// Each place has its own open file, for these locks belong to the open file and not to the process.
Processes::Place::Place(Processes &processes) : processes(processes), file(Open(processes.path))
{
    for (number = 0; number < places; ++number) {
        struct flock lock = LockOf(number, F_WRLCK);
        if (fcntl(file, F_OFD_SETLK, &lock) == 0) {
            std::memset(static_cast<void *>(&processes.entries[number]), 0, sizeof(Entry));
            for (std::int32_t known = *processes.used; known <= number;)
                processes.used->compare_exchange_weak(known, number + 1);
            processes.entries[number].process = getpid();
            processes.entries[number].loginTime = processes.entries[number].lastBatch = std::time(nullptr);
            return;
        }
    }
    close(file);
    throw Error(17809, "Could not connect. The maximum number of '" + std::to_string(places) +
                           "' configured user connections are already connected.");
}

Processes::Place::~Place()
{
    close(file);
}

bool Processes::IsLiving(int spid) const
{
    if (spid < firstSpid || spid >= firstSpid + places)
        return false;
    struct flock lock = LockOf(spid - firstSpid, F_WRLCK);
    return fcntl(file, F_OFD_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
}

std::vector<int> Processes::Living() const
{
    // Asking for the whole range gives one lock that is held; go on behind it.
    std::vector<int> living;
    for (int place = 0; place < places;) {
        struct flock lock = LockOf(place, F_WRLCK);
        lock.l_len = places - place;
        if (fcntl(file, F_OFD_GETLK, &lock) != 0 || lock.l_type == F_UNLCK)
            break;
        // The lock told may not be the first one.
        for (int each = place; each < lock.l_start; ++each)
            if (IsLiving(each + firstSpid))
                living.push_back(each + firstSpid);
        living.push_back(static_cast<int>(lock.l_start) + firstSpid);
        place = static_cast<int>(lock.l_start) + 1;
    }
    return living;
}

int Processes::WriterOf(int database) const
{
    for (int place = 0; place < *used; ++place)
        if (entries[place].writes == database && IsLiving(place + firstSpid))
            return place + firstSpid;
    return 0;
}

bool Processes::HasWaiter(int database, std::int64_t before) const
{
    for (int place = 0; place < *used; ++place) {
        const Entry &entry = entries[place];
        const std::int64_t since = entry.waitingSince;
        if (since != 0 && since < before && entry.waitsFor == database && IsLiving(place + firstSpid))
            return true;
    }
    return false;
}

void Processes::Copy(char *to, std::size_t size, std::string_view text)
{
    const std::size_t length = std::min(text.size(), size - 1);
    std::memcpy(to, text.data(), length);
    std::memset(to + length, 0, size - length);
}

} // namespace korvelsql
