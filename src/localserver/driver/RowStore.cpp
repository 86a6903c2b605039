#include "localserver/driver/RowStore.h"

#include "localserver/values/Error.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <new>
#include <sqlite3.h>
#include <sys/mman.h>
#include <unistd.h>

namespace korvelsql
{
namespace
{
constexpr std::size_t memoryLimit = 64u << 20;

[[noreturn]] void Fail()
{
    throw Error(1101, "Could not write a result to the temporary folder: the disk is full.", 17);
}

} // namespace

Buffer::~Buffer()
{
    Free();
}

void Buffer::Free()
{
    std::free(bytes);
    bytes = nullptr;
    size = room = 0;
}

void Buffer::Grow(std::size_t count)
{
    const std::size_t wanted = std::max<std::size_t>(room * 2, size + count + 256);
    char *grown = static_cast<char *>(std::realloc(bytes, wanted));
    if (!grown)
        throw std::bad_alloc();
    bytes = grown;
    room = wanted;
}

RowStore::~RowStore()
{
    if (mapped)
        munmap(const_cast<char *>(mapped), inFile);
    if (file >= 0)
        close(file);
}

template <class Number> void RowStore::PutNumber(Cell::Kind kind, Number number)
{
    char bytes[1 + sizeof number];
    bytes[0] = static_cast<char>(kind);
    std::memcpy(bytes + 1, &number, sizeof number);
    memory.Append(bytes, sizeof bytes);
}

void RowStore::PutNull()
{
    constexpr char kind = static_cast<char>(Cell::Kind::Null);
    memory.Append(&kind, 1);
}

void RowStore::PutBytes(const void *bytes, std::size_t size)
{
    PutNumber(Cell::Kind::Bytes, static_cast<std::uint32_t>(size));
    memory.Append(bytes, size);
}

void RowStore::Put(const Value &value)
{
    const Type &type = value.GetType();
    if (value.IsNull())
        PutNull();
    else if (type.StoredAs() == Storage::Real)
        PutNumber(Cell::Kind::Real, value.Float());
    else if (type.IsText() || type.IsBinary() || type.id == TypeId::UniqueIdentifier)
        PutBytes(value.Bytes().data(), value.Bytes().size());
    else if (value.Number() == value.Int64())
        PutNumber(Cell::Kind::Integer, value.Int64());
    else
        PutNumber(Cell::Kind::Wide, value.Number());
}

void RowStore::Add(sqlite3_stmt *row)
{
    starts.push_back(inFile + memory.Size());
    for (int i = 0; i < static_cast<int>(columns.size()); ++i) {
        const Type &type = columns[i].type;
        const int kept = sqlite3_column_type(row, i);
        const Storage storage = type.StoredAs();
        if (kept == SQLITE_NULL)
            PutNull();
        else if (storage == Storage::Integer && kept == SQLITE_INTEGER)
            PutNumber(Cell::Kind::Integer, sqlite3_column_int64(row, i));
        else if (storage == Storage::Text)
            PutBytes(sqlite3_column_text(row, i), sqlite3_column_bytes(row, i));
        else if (storage == Storage::Real)
            PutNumber(Cell::Kind::Real, sqlite3_column_double(row, i));
        else if (type.IsBinary())
            PutBytes(sqlite3_column_blob(row, i), sqlite3_column_bytes(row, i));
        else
            Put(Value::Column(row, i, type));
    }
    if (memory.Size() > memoryLimit)
        Spill();
}

void RowStore::Add(std::span<const Value> row)
{
    starts.push_back(inFile + memory.Size());
    for (const Value &value : row)
        Put(value);
    if (memory.Size() > memoryLimit)
        Spill();
}

void RowStore::Spill()
{
    if (file < 0) {
        const char *folder = std::getenv("TMPDIR");
        std::string name = std::string(folder && *folder ? folder : "/tmp") + "/korvelsql-XXXXXX";
        file = mkstemp(name.data());
        if (file < 0)
            Fail();
        unlink(name.c_str());
    }
    for (std::size_t done = 0; done < memory.Size();) {
        const ssize_t written = write(file, memory.Data() + done, memory.Size() - done);
        if (written <= 0)
            Fail();
        done += static_cast<std::size_t>(written);
    }
    inFile += memory.Size();
    memory.Clear();
}

void RowStore::Finish()
{
    if (file < 0 || mapped)
        return;
    Spill();
    void *map = mmap(nullptr, inFile, PROT_READ, MAP_PRIVATE, file, 0);
    if (map == MAP_FAILED)
        throw Error(701, "There is insufficient system memory to run this query.", 17);
    mapped = static_cast<const char *>(map);
    memory.Free();
}

void RowStore::Read(std::size_t row, std::vector<Cell> &cells) const
{
    const char *at = (mapped ? mapped : memory.Data()) + starts[row];
    const auto take = [&at](auto &number) {
        std::memcpy(&number, at, sizeof number);
        at += sizeof number;
    };
    cells.resize(columns.size());
    for (Cell &cell : cells) {
        cell.kind = static_cast<Cell::Kind>(*at++);
        switch (cell.kind) {
        case Cell::Kind::Null:
            break;
        case Cell::Kind::Integer:
            take(cell.integer);
            break;
        case Cell::Kind::Real:
            take(cell.real);
            break;
        case Cell::Kind::Wide:
            take(cell.wide);
            break;
        case Cell::Kind::Bytes: {
            std::uint32_t size = 0;
            take(size);
            cell.bytes = {at, size};
            at += size;
        }
        }
    }
}

} // namespace korvelsql
