#include "platform/forms/StringGrid.h"
#include <benchmark/benchmark.h>

// A list of ten columns, as a query fills it, up to its first picture.
static void FillGrid(benchmark::State &state)
{
    for (auto _ : state) {
        TStringGrid grid;
        grid.BeginUpdate();
        grid.SetColCount(10);
        grid.SetRowCount(int(state.range(0)) + 1);
        for (int row = 0; row <= state.range(0); ++row)
            for (int column = 0; column < 10; ++column)
                grid.SetCell(column, row, QString::number(row * 10 + column));
        grid.EndUpdate();
        grid.resize(800, 600);
        grid.grab();
    }
}
BENCHMARK(FillGrid)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
