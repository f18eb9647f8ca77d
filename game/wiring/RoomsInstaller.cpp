#include "game/wiring/RoomsInstaller.h"

#include "engine/base/App.h"
#include "engine/inject/Binder.h"
#include "engine/rooms/IObjectFactory.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLimits.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
namespace
{
/// Makes what a member of the room spawns with the services of the present scene.
class SpawnFactory final : public Object, public virtual IObjectFactory
{
public:
    Ref<SceneObject> Make(const std::string& path, Vec3 position, Rotation rotation) override
    {
        return Services::Active().Create(path, {.position = position, .turn = rotation, .parent = {}});
    }
};

constexpr int highestActor = 899; // from 900 on a player's id means a bot
} // namespace

void InstallRooms(Binder& bind)
{
    Ref<RoomClient> client = New<RoomClient>(Time(),
        MakeRoomLinks(Time(), App::Setting("rooms.address"), {.highestActor = highestActor}), App::Setting("rooms.applicationId"));
    client->SetFactory(New<SpawnFactory>());
    client->FollowFrames();
    bind.Contract<RoomClient>().FromInstance(client);
}
} // namespace KV
