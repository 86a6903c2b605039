#pragma once

#include <QtGlobal>
#include <ctime>

// Milliseconds of this process's own work: on a busy machine the clock would tell of everybody's.
class ProcessorTimer
{
public:
    void start() { FBegun = std::clock(); }
    qint64 elapsed() const { return qint64(std::clock() - FBegun) * 1000 / CLOCKS_PER_SEC; }

private:
    std::clock_t FBegun = std::clock();
};
