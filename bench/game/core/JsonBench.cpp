/*
 * Compares the game's own JSON parsing with the bare nlohmann library on the same large text.
 * Answer builds that text once and keeps it for both benchmarks.
 */
#include "engine/base/Files.h"
#include "engine/base/text/Json.h"
#include "game/core/json/JsonPrefs.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

namespace
{
/// An answer to "/options/load" with so many vehicles and items that it has 2 MB.
const std::string& Answer()
{
    static const std::string text = [] {
        engine::Json options = engine::Json::Parse(engine::ReadFile("content/server/options.json").value()).value();
        engine::Json all = engine::Json::List();
        size_t size = options.Write().size();
        // Repeats the options until their copies reach two million bytes: with 300,000 bytes each,
        // seven copies are added.
        for (size_t written = 0; written < 2'000'000; written += size)
            all.Add(options);
        return engine::Json::Object({{"status", 1}, {"options", all}}).Write();
    }();
    return text;
}

/// At most 1.5 times as long as the next one.
void ReadOptionsAsDocument(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(KV::JsonPrefs::Parse(Answer()));
    // The total over the whole run, from which the library works out bytes per second.
    state.SetBytesProcessed(state.iterations() * int64_t(Answer().size()));
}

void ReadOptionsWithTheLibraryAlone(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::parse(Answer()));
    state.SetBytesProcessed(state.iterations() * int64_t(Answer().size()));
}
}

BENCHMARK(ReadOptionsAsDocument)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadOptionsWithTheLibraryAlone)->Unit(benchmark::kMillisecond);
