#pragma once

#include "localserver/Results.h"

#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>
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

// The rows of one result. One thread adds them, while another may read what is there already: they lie in blocks that
// never change once they are full. Beyond a limit the blocks go to a temporary file that nobody else sees.
class RowStore
{
public:
    explicit RowStore(std::vector<ResultColumn> columns) : columns(std::move(columns)) {}
    ~RowStore();
    RowStore(const RowStore &) = delete;
    RowStore &operator=(const RowStore &) = delete;

    const std::vector<ResultColumn> &Columns() const { return columns; }
    void Rename(std::size_t column, std::string name) { columns[column].name = std::move(name); }

    void Add(sqlite3_stmt *row);
    void Add(std::span<const Value> row);
    void Finish(); // no more rows come

    // Waits until there are so many rows, or all; answers how many there are.
    std::size_t Count(std::size_t wanted = SIZE_MAX) const;

    // The cells of a row; they point into the store.
    void Read(std::size_t row, std::vector<Cell> &cells) const;

private:
    struct Block {
        std::size_t first = 0;             // of its rows
        std::vector<std::uint32_t> starts; // where each row begins
        std::shared_ptr<const char> bytes;
    };
    char *Room(std::size_t count);
    void Put(const Value &value);
    template <class Number> void PutNumber(unsigned char kind, Number number);
    void PutNull();
    void PutBytes(const void *bytes, std::size_t count);
    void EndRow();
    std::size_t FullBlock() const;
    void EndBlock();
    std::shared_ptr<const char> InFile(std::size_t length);

    std::vector<ResultColumn> columns;

    // The block that is being filled.
    std::vector<std::uint32_t> starts;
    char *bytes = nullptr;
    std::size_t size = 0, room = 0, kept = 0; // kept: in all blocks
    int file = -1;

    mutable std::mutex lock; // of what follows
    mutable std::condition_variable more;
    std::vector<std::shared_ptr<const Block>> blocks;
    std::size_t count = 0;
    bool isFinished = false;

    mutable std::shared_ptr<const Block> reading; // the one that was read last
};

} // namespace korvelsql
