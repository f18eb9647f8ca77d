/*
 * Checks in which order the static Dispatcher calls its subscribers, and what happens when one
 * cancels, throws, leaves or is destroyed. Handlers append their letter to a string shared with
 * the fixture, so the result of Send spells the order of delivery.
 */
#include "game/interfaces/multiplayer/Dispatcher.h"

#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Writes its name down and may do something besides.
struct Handler final : Object
{
    Handler(std::string& heard, char name, std::function<void(const EventInfo&)> besides = {})
        : heard(heard),
          name(name),
          besides(std::move(besides))
    {
    }
    void On(EventId, const EventInfo& info)
    {
        heard += name;
        if (besides)
            besides(info);
    }

    std::string& heard;
    char name;
    std::function<void(const EventInfo&)> besides;
};

class DispatcherTest : public EngineTest
{
protected:
    void SetUp() override { Start(); }
    Ref<Handler> Add(
        char name, int order = Dispatcher::NORMAL_PRIORITY, std::function<void(const EventInfo&)> besides = {})
    {
        Ref<Handler> handler = New<Handler>(heard, name, std::move(besides));
        Dispatcher::Subscribe(EventId::BattleStart, Bind<&Handler::On>(&*handler), order);
        handlers.push_back(handler);
        return handler;
    }
    // The binding is made anew, so it must count as equal to the subscribed one by its object and
    // method.
    static void Leave(Handler& handler) { Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&Handler::On>(&handler)); }
    std::string Send()
    {
        heard.clear();
        Dispatcher::Send(EventId::BattleStart, EventInfo_SimpleEvent(), EventTargetType::Local);
        return heard;
    }

    std::string heard;
    // Keeps the handlers alive; erasing an entry ends its object without unsubscribing it.
    std::vector<Ref<Handler>> handlers;
};
}

TEST_F(DispatcherTest, EventsGoByPriorityUntilOneIsCancelled)
{
    Add('c');
    Ref<Handler> second = Add('a', 1);
    Add('d');
    // Order 1 puts a first although it came second; c and d share an order and keep their
    // sequence.
    EXPECT_EQ(Send(), "acd");
    second->besides = [](const EventInfo& info) { info.CancelForNextPriority(); };
    EXPECT_EQ(Send(), "a");
    // An exception is reported but, unlike a cancellation, does not keep the event from c and d.
    second->besides = [](const EventInfo&) { throw std::runtime_error("no"); };
    Expect("Dispatcher event exception (BattleStart)");
    EXPECT_EQ(Send(), "acd");

    Expect("Попытка многократной подписки на событие BattleStart");
    // A different order does not make the second subscription acceptable.
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&Handler::On>(&*second), 4);
    Expect("incorrect subscribe priority (5!");
    Dispatcher::Subscribe(EventId::BattleEnd, Bind<&Handler::On>(&*second), 5);
}

TEST_F(DispatcherTest, UnsubscribingDuringADeliverySkipsNobody)
{
    Ref<Handler> first = Add('a');
    Add('b');
    Add('c');
    // While the event is under way, a leaves and d joins. Neither b nor c may be skipped, and d
    // still gets this event, hence "abcd" and then "bcd".
    first->besides = [&](const EventInfo&) {
        Leave(*first);
        Add('d');
    };
    EXPECT_EQ(Send(), "abcd");
    EXPECT_EQ(Send(), "bcd");
    handlers.erase(handlers.begin() + 1);   // its object is gone
    EXPECT_EQ(Send(), "cd");
}
