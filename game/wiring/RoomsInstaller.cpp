/*
 * Builds one room client from the application settings, gives it its regions and object factory,
 * starts the Dispatcher with it and binds that same instance.
 */
#include "game/wiring/RoomsInstaller.h"

#include "engine/base/App.h"
#include "engine/base/text/Text.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/roomservice/RoomLimits.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/wiring/PrefabPool.h"

using namespace engine;

namespace KV
{
bool HasSharedRooms() { return !App::Setting("rooms.address").empty(); }

void InstallRooms(Binder& bind)
{
    // Keeps players' actor numbers below the bots' ids: if DEFAULT_BOT_ID were 1000, the highest
    // actor would be 999.
    constexpr int highestActor = IBotDispatcher::DEFAULT_BOT_ID - 1;
    Ref<RoomClient> client =
        New<RoomClient>(Time(), MakeRoomLinks(Time(), App::Setting("rooms.address"), {.highestActor = highestActor}),
            App::Setting("rooms.applicationId"), App::Setting("signingKey"));
    // Each entry is cut at its first '=', so "us=host:port" gives region "us" and address
    // "host:port". An entry without '=' is skipped.
    for (const std::string& region : Split(App::Setting("rooms.otherRegions"), ","))   // "us=host:port,jp=host:port"
        if (size_t sign = region.find('='); sign != std::string::npos)
            client->AddRegion(region.substr(0, sign), MakeRoomLinks(Time(), region.substr(sign + 1)));
    client->SetFactory(New<PrefabPool>());
    client->FollowFrames();
    Dispatcher::Start(*client);
    bind.Contract<RoomClient>().FromInstance(client);
}
}
