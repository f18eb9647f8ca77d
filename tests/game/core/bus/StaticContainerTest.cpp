/*
 * Checks the registry that maps a StaticType to a service. Registering a service announces it to
 * the container's own subscribers, deleting it ends the entry, and deleting the container drops
 * both entries and subscribers. Asking for an unregistered type logs an error or gives an empty
 * object, depending on the call.
 */
#include "game/core/bus/StaticContainer.h"

#include "game/core/bus/Message.h"
#include "game/core/bus/SubscriberBase.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeService.h"

using namespace engine;
using namespace KV;

namespace
{
struct StaticContainerTest : GameTest
{
};

TEST_F(StaticContainerTest, RegistrationsAreAnnouncedAndEndWithTheContainer)
{
    Ref<FakeListener> listener = New<FakeListener>();
    // Subscribes to the container itself, and before the registration, or the announcement would
    // be missed.
    StaticContainer::Listen(StaticType::StaticContainer, listener);
    Ref<Empty> service = New<Empty>("Spare");
    service->SaveInstance();
    EXPECT_EQ(StaticContainer::Get<Empty>(StaticType::Empty), service);
    EXPECT_EQ(PickByValue<int>(listener->Last(Message::StaticInit)), 12);

    service->DeleteInstance();
    EXPECT_NE(StaticContainer::Get<Empty>(StaticType::Empty), service);
    // Only the registration was announced, not the removal.
    EXPECT_EQ(listener->Count(Message::StaticInit), 1);

    service->SaveInstance();
    StaticContainer::Get(StaticType::StaticContainer)->DeleteInstance();
    EXPECT_NE(StaticContainer::Get<Empty>(StaticType::Empty), service);
    EXPECT_EQ(StaticContainer::Instance().Subscribers().Count(), 0u);
}

TEST_F(StaticContainerTest, MisuseOfAMissingServiceIsLogged)
{
    Expect("Static Type 'PlayerListController' is not initialized");
    EXPECT_FALSE(StaticContainer::Get<SenderBase>(StaticType::PlayerListController));

    Ref<SubscriberBase> subscriber = New<SubscriberBase>();
    Expect("[SubscriberBase] try add to [Empty of 7] entity!");
    StaticContainer::Listen(StaticType(7), subscriber);
    StaticContainer::Leave(StaticType(7), subscriber);
    // The untyped Get still returns an object for an unknown type, and that object keeps no
    // subscribers.
    EXPECT_EQ(StaticContainer::Get(StaticType(7))->Subscribers().Count(), 0u);
}
}
