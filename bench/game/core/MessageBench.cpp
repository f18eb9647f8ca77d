/*
 * Compares the game's SenderBase with a Boost signal, each delivering the same message to a
 * hundred counters. Both ways end in Counter::Reaction, so the difference lies in the delivery.
 * Afterwards the first counter must have counted as many messages as there were iterations.
 */
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/bus/SubscriberBase.h"

#include <benchmark/benchmark.h>
#include <boost/signals2.hpp>

using namespace engine;
using namespace KV;

namespace
{
constexpr int listeners = 100;

class Counter final : public SubscriberBase
{
public:
    void Reaction(Message message, Params& parameters) override
    {
        if (message == Message::HPChanged)
            ++count;
    }
    int count = 0;
};

/// One message to a hundred subscribers, no dearer than a signal to as many slots.
void SendMessageToSubscribers(benchmark::State& state)
{
    Ref<SenderBase> sender = New<SenderBase>();
    std::vector<Ref<Counter>> counters;
    // The vector holds a reference to each counter, so the counts can be read after the loop.
    for (int i = 0; i < listeners; ++i)
        sender->AddSubscriber(counters.emplace_back(New<Counter>()));
    for (auto _ : state)
        sender->Event(Message::HPChanged, {1, 2.f});
    if (counters[0]->count != state.iterations())
        state.SkipWithError("a message was lost");
}

void SendSignalToSlots(benchmark::State& state)
{
    boost::signals2::signal<void(Message, Params&)> signal;
    std::vector<Ref<Counter>> counters;
    for (int i = 0; i < listeners; ++i)
    {
        // Points to the counter itself, not to the vector's element, so it stays valid when the
        // vector grows.
        Counter* counter = &*counters.emplace_back(New<Counter>());
        signal.connect([counter](Message message, Params& parameters) { counter->Reaction(message, parameters); });
    }
    for (auto _ : state)
    {
        // Built anew in each iteration, as the sender's benchmark does with its argument.
        Params parameters{1, 2.f};
        signal(Message::HPChanged, parameters);
    }
    if (counters[0]->count != state.iterations())
        state.SkipWithError("a signal was lost");
}
}

BENCHMARK(SendMessageToSubscribers);
BENCHMARK(SendSignalToSlots);
