#include "game/wiring/RoomsInstaller.h"

#include "engine/base/App.h"
#include "engine/inject/Binder.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/roomservice/RoomLimits.h"
#include "engine/scene/World.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/wiring/PrefabPool.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int highestActor = 899;   // from 900 on a player's id means a bot
}

bool HasSharedRooms() { return !App::Setting("rooms.address").empty(); }

void InstallRooms(Binder& bind)
{
    Ref<RoomClient> client =
        New<RoomClient>(Time(), MakeRoomLinks(Time(), App::Setting("rooms.address"), {.highestActor = highestActor}),
            App::Setting("rooms.applicationId"));
    client->SetFactory(New<PrefabPool>());
    client->FollowFrames();
    Dispatcher::Start(*client);
    bind.Contract<RoomClient>().FromInstance(client);
}
}
