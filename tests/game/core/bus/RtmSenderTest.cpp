/*
 * Checks that a sender in the scene passes a room's events on to its subscribers only as long as
 * its object lives. The fixture binds an offline room client, and the watcher turns each entry
 * into a Login message that a fake listener counts.
 */
#include "game/core/bus/RtmSenderBase.h"

#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeService.h"

using namespace engine;
using namespace KV;

namespace
{
class RoomWatcher final : public RtmSenderBase
{
public:
    void OnRoomEntered() override { Event(Message::Login); }
};

class RtmSenderTest : public GameTest
{
protected:
    void Install(Binder& bind) override
    {
        rooms = New<RoomClient>(Time(), MakeRoomLinks(Time(), ""));
        rooms->FollowFrames();
        rooms->SetOffline(true);
        bind.Contract<RoomClient>().FromInstance(rooms);
    }
    void EnterRoom()
    {
        // Leaves the room of an earlier call, so that Create leads to a new entry.
        rooms->Disconnect();
        rooms->Create({});
        Run(0.1);
    }

    Ref<RoomClient> rooms;
};
}

TEST_F(RtmSenderTest, HearsOfTheRoomUntilItsEnd)
{
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<RoomWatcher> watcher = Make<RoomWatcher>();
    EXPECT_EQ(watcher->Description(), "[RoomWatcher]");
    watcher->AddSubscriber(listener);
    EnterRoom();
    EXPECT_EQ(listener->Count(Message::Login), 1);

    Destroy(watcher->Here());
    Run(0.1);
    EnterRoom();
    // The listener is still alive, so an unchanged count shows that the destroyed watcher no
    // longer reacts.
    EXPECT_EQ(listener->Count(Message::Login), 1);
}
