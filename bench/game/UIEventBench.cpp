/*
 * Times how one KELGUI event reaches fifty subscribed controllers in a headless program with the
 * project's real installer. Each controller adds up what it receives, which shows afterwards
 * whether events arrived.
 */
#include "engine/program/Program.h"
#include "engine/scene/inject/Services.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/wiring/ProjectInstaller.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace KV;

namespace
{
constexpr int controllers = 50;

class Listening final : public KELController
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override { sum += param.Int(); }
    int64_t sum = 0;
};

/// One event to fifty open controllers, with the whole interface around them: at most 10 µs.
void SendEventToControllers(benchmark::State& state)
{
    Program program({.Name = "bench", .Install = InstallProject}, {"--headless", "--scene", "elements"});
    program.Frame();
    // These references keep the controllers at hand for the check after the loop.
    std::vector<Ref<Listening>> all;
    for (int i = 0; i < controllers; ++i)
        all.push_back(MakeObject("", KELManager::Instance()->Here()).Add<Listening>());
    for (const Ref<Listening>& controller : all)
        KELManager::AddSubscriber(*controller);
    for (auto _ : state)
        KELGUI::Event(KELEvent::Preview, {1, 2.f});
    // The event's first parameter is 1, so the sum equals the number of events: 1000 iterations
    // must give 1000. The controller subscribed last is the one checked.
    if (all.back()->sum != state.iterations())
        state.SkipWithError("an event was lost");
}
}

BENCHMARK(SendEventToControllers)->Unit(benchmark::kMicrosecond);
