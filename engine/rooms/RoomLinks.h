#pragma once

#include "engine/base/objects/Object.h"
#include "engine/roomservice/RoomLimits.h"

#include <functional>

namespace engine
{
class Clock;
class ILink;

/// Returns a factory of links for a room client: over TCP to "host:port", or without an address to an in-process
/// service, which is ticked whenever the client receives.
std::function<Ref<ILink>()> MakeRoomLinks(const Clock& clock, const std::string& address, RoomLimits limits = {});
}
