/*
 * Decides how a client reaches a room service: with an address each call makes a new TCP link, and
 * without one all calls share a single in-process service, which accepts the far end of each
 * memory link.
 */
#include "engine/rooms/RoomLinks.h"

#include "engine/base/maths/Random.h"
#include "engine/roomservice/MemoryLink.h"
#include "engine/roomservice/RoomService.h"
#include "engine/roomservice/TcpLink.h"

namespace engine
{
std::function<Ref<ILink>()> MakeRoomLinks(const Clock& clock, const std::string& address, RoomLimits limits)
{
    if (!address.empty())
        return [address]() -> Ref<ILink> { return New<TcpLink>(address); };

    auto random = std::make_shared<Random>();
    Ref<RoomService> service = New<RoomService>(clock, *random, limits);
    return [random, service]() -> Ref<ILink> {
        auto [mine, its] = MemoryLink::Pair([service] { service->Tick(); });
        service->Accept(its);
        return mine;
    };
}
}
