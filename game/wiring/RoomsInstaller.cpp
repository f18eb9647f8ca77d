#include "game/wiring/RoomsInstaller.h"

#include "engine/base/App.h"
#include "engine/base/Random.h"
#include "engine/inject/Binder.h"
#include "engine/rooms/MemoryLink.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomService.h"
#include "engine/rooms/SharedView.h"
#include "engine/rooms/IObjectFactory.h"
#include "engine/rooms/TcpLink.h"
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

Ref<ILink> LinkInProcess()
{
    static Global<Ref<RoomService>> service;
    if (!*service)
        service = New<RoomService>(Time(), Random::Global());
    auto [near, far] = MemoryLink::Pair([] { (*service)->Tick(); });
    (*service)->Accept(far);
    return near;
}
} // namespace

void InstallRooms(Binder& bind)
{
    std::string address = App::Setting("rooms.address");
    std::function<Ref<ILink>()> makeLink = LinkInProcess;
    if (!address.empty())
        makeLink = [address]() -> Ref<ILink> { return New<TcpLink>(address); };

    Ref<RoomClient> client = New<RoomClient>(Time(), makeLink, App::Setting("rooms.applicationId"));
    client->SetFactory(New<SpawnFactory>());
    client->FollowFrames();
    bind.Contract<RoomClient>().FromInstance(client);
}
} // namespace KV
