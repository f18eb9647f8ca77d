#include "engine/program/Program.h"
#include "engine/scene/inject/Services.h"
#include "game/devtools/console/RealtimeConsole.h"
#include "game/wiring/ProjectInstaller.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace KV;

namespace
{
/// All that a closed console does in a frame of a development build.
void ClosedConsoleFrame(benchmark::State& state)
{
    Program program(
        {.Name = "bench", .Install = InstallProject}, {"--headless", "--development", "--scene", "elements"});
    program.Frame();
    const Ref<RealtimeConsole> console = Services::Project().Get<IConsole>().As<RealtimeConsole>();
    for (auto _ : state)
        console->StepFrame();
}
}

BENCHMARK(ClosedConsoleFrame);
