// Runs the benchmarks of bench/ and prints each figure beside its budget. The budgets are for the release build:
//
//     tools/build release bench && build/release/bench
#include <benchmark/benchmark.h>

BENCHMARK_MAIN();
