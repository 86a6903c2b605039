#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// The living connections of all programs that use a server's folder: a file in memory with one place for each. A
// connection holds a file lock on its place, which the system releases when the program dies, however it dies.
class Processes
{
public:
    struct Entry {
        std::atomic<std::int32_t> process, thread;      // the operating system's numbers
        std::atomic<std::int64_t> loginTime, lastBatch; // seconds since 1970
        std::atomic<std::int32_t> database, user;       // numbers
        std::atomic<std::int32_t> openTransactions;
        std::atomic<std::int32_t> writes;   // the database whose write lock it holds; one of them when it is several
        std::atomic<std::int32_t> waitsFor; // the database whose write lock it waits for
        std::atomic<std::int32_t> killed;
        char login[128], host[64], application[128], command[24];
        std::atomic<std::int64_t> waitingSince; // for a write lock, by the clock of all programs; 0: it doesn't wait
    };

    static constexpr int firstSpid = 51;
    static constexpr int places = 1000;

    explicit Processes(const std::string &folder);
    ~Processes();
    Processes(const Processes &) = delete;
    Processes &operator=(const Processes &) = delete;

    // A place for one connection, held until it is destroyed.
    class Place
    {
    public:
        Place(Processes &processes);
        ~Place();
        Place(const Place &) = delete;
        Place &operator=(const Place &) = delete;

        int Spid() const { return firstSpid + number; }
        Entry &operator*() const { return processes.entries[number]; }
        Entry *operator->() const { return &processes.entries[number]; }

    private:
        Processes &processes;
        int file = -1;
        int number = 0;
    };

    std::vector<int> Living() const; // their spids
    bool IsLiving(int spid) const;
    Entry &Of(int spid) const { return entries[spid - firstSpid]; }

    // The connection that holds the write lock of a database, or 0.
    int WriterOf(int database) const;
    // Whether another connection has waited for it since before a time.
    bool HasWaiter(int database, std::int64_t before) const;

    // Counts up whenever a login, user, role or right changes anywhere: what a connection remembers of them is then
    // stale.
    std::atomic<std::uint32_t> &SecurityVersion() const { return *securityVersion; }

    static void Copy(char *to, std::size_t size, std::string_view text);

private:
    std::string path;
    int file = -1;
    void *memory = nullptr;
    std::atomic<std::uint32_t> *securityVersion = nullptr;
    std::atomic<std::int32_t> *used = nullptr; // behind that many places nobody ever was
    Entry *entries = nullptr;
};

} // namespace korvelsql
