/*
 * Checks the order in which a sender reaches its subscribers, and that it keeps going when they
 * fail, die, or change the list in the middle of a delivery. Each listener appends its name to a
 * shared string and then runs an optional action, so the string is the exact trace of a delivery.
 */
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/bus/SubscriberBase.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class Listener final : public SubscriberBase
{
public:
    explicit Listener(std::string name, std::string& heard) : m_name(std::move(name)), m_heard(heard) {}
    void Reaction(Message message, Params& parameters) override
    {
        m_heard += m_name;
        if (then)
            then();
    }
    std::function<void()> then;

private:
    std::string m_name;
    std::string& m_heard;
};

class SenderTest : public EngineTest
{
protected:
    void SetUp() override
    {
        for (auto* listener : {&a, &b, &c})
            sender->AddSubscriber(*listener);
    }
    std::string Send()
    {
        heard.clear();
        sender->Event(Message::BattleStarted);
        return heard;
    }

    // Declared before the listeners, which keep a reference to it: members are built in this order
    // and destroyed in reverse.
    std::string heard;
    Ref<SenderBase> sender = New<SenderBase>();
    Ref<Listener> a = New<Listener>("a", heard);
    Ref<Listener> b = New<Listener>("b", heard);
    Ref<Listener> c = New<Listener>("c", heard);
};

TEST_F(SenderTest, TheLastAddedHearsFirstAndEachOnce)
{
    // Adding a again neither doubles it nor moves it to the front.
    sender->AddSubscriber(a);
    EXPECT_EQ(Send(), "cba");
    // c hears first and removes a before its turn has come.
    c->then = [this] { sender->RemoveSubscriber(a); };
    EXPECT_EQ(Send(), "cb");
    EXPECT_EQ(sender->Subscribers().Count(), 2u);
    // One added during a delivery waits for the next. There a is the last added and so hears
    // first, giving "acb".
    c->then = [this] { sender->AddSubscriber(a); };
    EXPECT_EQ(Send(), "cb");
    c->then = [this] { sender->RemoveSubscriber(c); };
    EXPECT_EQ(Send(), "acb");
    EXPECT_EQ(Send(), "ab");
}

TEST_F(SenderTest, OneThatFailsOrIsGoneDoesNotKeepTheOthersFromHearing)
{
    Expect("broken");
    b->then = [] { throw std::runtime_error("broken"); };
    EXPECT_EQ(Send(), "cba");
    b = nullptr;
    // The dead entry still counts until the next delivery drops it.
    EXPECT_EQ(sender->Subscribers().Count(), 3u);
    EXPECT_EQ(Send(), "ca");
    EXPECT_EQ(sender->Subscribers().Count(), 2u);
}

TEST_F(SenderTest, AMessageThatIsAnsweredWithItselfReachesTheOthers)
{
    Expect("functions call each other without end");
    b->then = [this] { sender->Event(Message::BattleStarted); };
    // The innermost call is cut off with an error, and then the deliveries still open go on to a,
    // one after another.
    EXPECT_TRUE(Send().ends_with("aa"));
}

TEST_F(SenderTest, OneThatFailsAfterItsEndIsReportedToo)
{
    Expect("broken");
    // Takes ownership of b, so that the action can end it in the midst of its own reaction.
    Owned<Object> owner = TakeOver(*b);
    b->then = [&] {
        Forget(*owner);
        throw std::runtime_error("broken");
    };
    EXPECT_EQ(Send(), "cba");
    EXPECT_EQ(sender->Subscribers().Count(), 2u);
}

TEST_F(SenderTest, ANestedDeliveryEndsBeforeTheOuterGoesOn)
{
    bool isOuter = true;
    b->then = [&] {
        // Answers only the first time, so the nesting is one deep. The outer delivery writes "cb",
        // the nested one "cba", and the outer then ends with "a".
        if (std::exchange(isOuter, false))
            sender->Event(Message::BattleStarted);
        sender->RemoveSubscriber(b);
    };
    EXPECT_EQ(Send(), "cbcbaa");
    EXPECT_EQ(Send(), "ca");
}
}

TEST_F(SenderTest, AMessageToOneSubscriberIsCheckedToo)
{
    Expect("Message::BattleStarted(int) is none of the forms");
    Tell(*b, Message::BattleStarted, {1});
    // The wrong form is logged, yet the message is still delivered.
    EXPECT_EQ(heard, "b");
}
