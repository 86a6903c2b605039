#include "platform/forms/Application.h"
#include <benchmark/benchmark.h>

int main(int argc, char **argv)
{
    Application application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
