#include "localserver/driver/RowStore.h"

#include "localserver/values/Error.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <new>
#include <sqlite3.h>
#include <sys/mman.h>
#include <unistd.h>
#include <utility>

namespace korvelsql
{
namespace
{
constexpr std::size_t memoryLimit = 64u << 20, smallestBlock = 128u << 10;

// A value begins with a byte: the length of a short text, or else what it is.
enum Mark : unsigned char { LongestShort = 250, Long, Integer, Real, Wide, Null };

[[noreturn]] void Fail()
{
    throw Error(1101, "Could not write a result to the temporary folder: the disk is full.", 17);
}

} // namespace

RowStore::~RowStore()
{
    std::free(bytes);
    if (file >= 0)
        close(file);
}

// ---------------------------------------------------------------- adding

// Where the next bytes go.
char *RowStore::Room(std::size_t count)
{
    if (room - size < count) {
        const std::size_t usual = kept > 0 ? FullBlock() + 4096 : 256; // after the first one all are filled
        const std::size_t wanted = std::max({room * 2, size + count, usual});
        char *grown = static_cast<char *>(std::realloc(bytes, wanted));
        if (!grown)
            throw std::bad_alloc();
        bytes = grown;
        room = wanted;
    }
    char *const place = bytes + size;
    size += count;
    return place;
}

template <class Number> void RowStore::PutNumber(unsigned char kind, Number number)
{
    char *const place = Room(1 + sizeof number);
    *place = static_cast<char>(kind);
    std::memcpy(place + 1, &number, sizeof number);
}

void RowStore::PutNull()
{
    *Room(1) = static_cast<char>(Mark::Null);
}

void RowStore::PutBytes(const void *value, std::size_t count)
{
    if (count <= Mark::LongestShort)
        *Room(1) = static_cast<char>(count);
    else
        PutNumber(Mark::Long, static_cast<std::uint32_t>(count));
    if (count > 0)
        std::memcpy(Room(count), value, count);
}

void RowStore::Put(const Value &value)
{
    const Type &type = value.GetType();
    if (value.IsNull())
        PutNull();
    else if (type.StoredAs() == Storage::Real)
        PutNumber(Mark::Real, value.Float());
    else if (type.IsText() || type.IsBinary() || type.id == TypeId::UniqueIdentifier)
        PutBytes(value.Bytes().data(), value.Bytes().size());
    else if (value.Number() == value.Int64())
        PutNumber(Mark::Integer, value.Int64());
    else
        PutNumber(Mark::Wide, value.Number());
}

void RowStore::Add(sqlite3_stmt *row)
{
    starts.push_back(static_cast<std::uint32_t>(size));
    for (int i = 0; i < static_cast<int>(columns.size()); ++i) {
        // Asked for once: nobody else uses the connection now.
        sqlite3_value *const value = sqlite3_column_value(row, i);
        const Type &type = columns[i].type;
        const int kind = sqlite3_value_type(value);
        const Storage storage = type.StoredAs();
        if (kind == SQLITE_NULL)
            PutNull();
        else if (storage == Storage::Integer && kind == SQLITE_INTEGER)
            PutNumber(Mark::Integer, sqlite3_value_int64(value));
        else if (storage == Storage::Text)
            PutBytes(sqlite3_value_text(value), sqlite3_value_bytes(value));
        else if (storage == Storage::Real)
            PutNumber(Mark::Real, sqlite3_value_double(value));
        else if (type.IsBinary())
            PutBytes(sqlite3_value_blob(value), sqlite3_value_bytes(value));
        else
            Put(Value::Column(row, i, type));
    }
    EndRow();
}

void RowStore::Add(std::span<const Value> row)
{
    starts.push_back(static_cast<std::uint32_t>(size));
    for (const Value &value : row)
        Put(value);
    EndRow();
}

void RowStore::EndRow()
{
    if (size >= FullBlock())
        EndBlock();
}

// Long results have few blocks, but the first rows can be read soon.
std::size_t RowStore::FullBlock() const
{
    return std::max(smallestBlock, kept / 8);
}

void RowStore::EndBlock()
{
    const auto block = std::make_shared<Block>();
    block->starts = std::exchange(starts, {});
    const std::size_t length = std::exchange(size, 0);
    kept += length;
    if (kept > memoryLimit) {
        block->bytes = InFile(length);
    } else {
        block->bytes = {std::exchange(bytes, nullptr), [](const char *of) { std::free(const_cast<char *>(of)); }};
        room = 0;
    }
    const std::lock_guard guard(lock);
    block->first = count;
    count += block->starts.size();
    blocks.push_back(block);
    more.notify_one();
}

// Writes the block behind the others, and shows it where it lies.
std::shared_ptr<const char> RowStore::InFile(std::size_t length)
{
    if (file < 0) {
        const char *folder = std::getenv("TMPDIR");
        std::string name = std::string(folder && *folder ? folder : "/tmp") + "/korvelsql-XXXXXX";
        file = mkstemp(name.data());
        if (file < 0)
            Fail();
        unlink(name.c_str());
    }
    const off_t page = sysconf(_SC_PAGESIZE), end = lseek(file, 0, SEEK_END), place = (end + page - 1) / page * page;
    for (std::size_t done = 0; done < length;) {
        const ssize_t written = pwrite(file, bytes + done, length - done, place + static_cast<off_t>(done));
        if (written <= 0)
            Fail();
        done += static_cast<std::size_t>(written);
    }
    void *map = mmap(nullptr, length, PROT_READ, MAP_PRIVATE, file, place);
    if (map == MAP_FAILED)
        throw Error(701, "There is insufficient system memory to run this query.", 17);
    return {static_cast<const char *>(map), [length](const char *of) { munmap(const_cast<char *>(of), length); }};
}

void RowStore::Finish()
{
    if (!starts.empty())
        EndBlock();
    const std::lock_guard guard(lock);
    isFinished = true;
    more.notify_one();
}

// ---------------------------------------------------------------- reading

std::size_t RowStore::Count(std::size_t wanted) const
{
    std::unique_lock guard(lock);
    more.wait(guard, [&] { return isFinished || count >= wanted; });
    return count;
}

void RowStore::Read(std::size_t row, std::vector<Cell> &cells) const
{
    if (!reading || row < reading->first || row - reading->first >= reading->starts.size()) {
        const std::lock_guard guard(lock);
        reading = *std::prev(std::upper_bound(blocks.begin(), blocks.end(), row,
                                              [](std::size_t at, const auto &block) { return at < block->first; }));
    }
    const char *at = reading->bytes.get() + reading->starts[row - reading->first];
    const auto take = [&at](auto &number) {
        std::memcpy(&number, at, sizeof number);
        at += sizeof number;
    };
    cells.resize(columns.size());
    for (Cell &cell : cells) {
        const auto mark = static_cast<unsigned char>(*at++);
        std::uint32_t length = mark;
        switch (mark) {
        case Mark::Null:
            cell.kind = Cell::Kind::Null;
            break;
        case Mark::Integer:
            cell.kind = Cell::Kind::Integer;
            take(cell.integer);
            break;
        case Mark::Real:
            cell.kind = Cell::Kind::Real;
            take(cell.real);
            break;
        case Mark::Wide:
            cell.kind = Cell::Kind::Wide;
            take(cell.wide);
            break;
        case Mark::Long:
            take(length);
            [[fallthrough]];
        default:
            cell.kind = Cell::Kind::Bytes;
            cell.bytes = {at, length};
            at += length;
        }
    }
}

} // namespace korvelsql
