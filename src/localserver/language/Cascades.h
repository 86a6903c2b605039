// Rows of other tables that a change takes along by their foreign keys: those tables' triggers run for them.
#pragma once

#include "localserver/language/Executor.h"

namespace korvelsql
{
class Executor::Cascades
{
public:
    Cascades(Executor &executor, const Plan &plan); // takes note from now on
    ~Cascades();
    Cascades(const Cascades &) = delete;
    Cascades &operator=(const Cascades &) = delete;
    void Take(std::size_t change, std::size_t position, std::span<sqlite3_value *const> values);
    void Fire(); // ends taking note, then runs the triggers

private:
    void End();

    Executor &executor;
    std::vector<RowChanges> changes; // deleted holds the old values, then the new ones, until the triggers run
    bool isWatching = false;
};

} // namespace korvelsql
