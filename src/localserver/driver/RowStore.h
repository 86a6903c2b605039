#pragma once

#include "localserver/Results.h"

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// A value as it lies in a RowStore: whole numbers (dates and money too), floats, bytes (texts in UTF-8, a
// uniqueidentifier as programs hold it), and numbers that 64 bits don't hold.
struct Cell {
    enum class Kind : char { Null, Integer, Real, Bytes, Wide };
    Kind kind = Kind::Null;
    std::int64_t integer = 0;
    double real = 0;
    std::string_view bytes;
    Int128 wide = 0;

    bool IsNull() const { return kind == Kind::Null; }
    Int128 Number() const { return kind == Kind::Wide ? wide : integer; }
};

// Bytes one behind the other. Large ones grow where they lie, which a string can't.
class Buffer
{
public:
    Buffer() = default;
    ~Buffer();
    Buffer(const Buffer &) = delete;
    Buffer &operator=(const Buffer &) = delete;

    void Append(const void *more, std::size_t count)
    {
        if (room - size < count)
            Grow(count);
        if (count > 0)
            std::memcpy(bytes + size, more, count);
        size += count;
    }
    const char *Data() const { return bytes; }
    std::size_t Size() const { return size; }
    void Clear() { size = 0; }
    void Free();

private:
    void Grow(std::size_t count);

    char *bytes = nullptr;
    std::size_t size = 0, room = 0;
};

// The rows of one result: in memory, and beyond a limit in a temporary file that nobody else sees.
class RowStore
{
public:
    explicit RowStore(std::vector<ResultColumn> columns) : columns(std::move(columns)) {}
    ~RowStore();
    RowStore(const RowStore &) = delete;
    RowStore &operator=(const RowStore &) = delete;

    const std::vector<ResultColumn> &Columns() const { return columns; }
    std::size_t Count() const { return starts.size(); }

    void Rename(std::size_t column, std::string name) { columns[column].name = std::move(name); }

    void Add(sqlite3_stmt *row);
    void Add(std::span<const Value> row);
    void Finish(); // before the first Read

    // The cells of a row; they point into the store.
    void Read(std::size_t row, std::vector<Cell> &cells) const;

private:
    void Put(const Value &value);
    template <class Number> void PutNumber(Cell::Kind kind, Number number);
    void PutNull();
    void PutBytes(const void *bytes, std::size_t size);
    void Spill();

    std::vector<ResultColumn> columns;
    std::vector<std::uint64_t> starts;
    Buffer memory; // what is not in the file yet
    int file = -1;
    std::uint64_t inFile = 0;
    const char *mapped = nullptr;
};

} // namespace korvelsql
