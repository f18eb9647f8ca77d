#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"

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
    program.Frame();
    for (auto _ : state)
        program.Frame();
}
BENCHMARK(BM_Frame)->Unit(benchmark::kMicrosecond);

/// A car from its template: every object, part and stored value, injected and created.
void BM_MakeCar(benchmark::State& state)
{
    Program program({.Name = "bench"}, {"--headless", "--scene", "none"});
    program.Frame();
    Ref<Template> car = Resources::Load<Template>("styles/car");
    for (auto _ : state)
    {
        Ref<SceneObject> made = Services::Active().Create(car);
        state.PauseTiming();
        Destroy(made);
        program.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(BM_MakeCar)->Unit(benchmark::kMicrosecond);
}
