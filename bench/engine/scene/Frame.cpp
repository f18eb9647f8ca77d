/*
 * Times whole program frames over mostly idle objects: each holds a routine in a wait of a million
 * seconds, and every tenth also counts its frames.
 */
#include "engine/program/Program.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace
{
class Still : public Component
{
public:
    Routine Wait() { co_await Seconds(1e6); }
};

class Stepping : public Still
{
public:
    void StepFrame() override { benchmark::DoNotOptimize(++m_frames); }

private:
    int m_frames = 0;
};

/// A frame with 5,000 live objects, 500 of them with a frame step, and 5,000 waiting routines, without drawing.
void BM_Frame(benchmark::State& state)
{
    Program program({.Name = "bench"}, {"--headless", "--scene", "none"});
    program.Frame();
    for (int i = 0; i < 5000; ++i)
    {
        Still& part = i % 10 == 0 ? MakeObject().Add<Stepping>() : MakeObject().Add<Still>();
        part.RunRoutine(part.Wait());
    }
    // The first frame with the new objects runs here, so its cost stays out of the measured ones.
    program.Frame();
    for (auto _ : state)
        program.Frame();
}
BENCHMARK(BM_Frame)->Unit(benchmark::kMicrosecond);
}
