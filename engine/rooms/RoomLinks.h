#pragma once

#include "engine/base/Object.h"
#include "engine/roomservice/RoomLimits.h"

#include <functional>

namespace engine
{
class Clock;
class ILink;

/// What a room client makes its links with: to the service at "host:port", or without an address to one of the
/// program's own, which is ticked whenever the client receives.
std::function<Ref<ILink>()> MakeRoomLinks(const Clock& clock, const std::string& address, RoomLimits limits = {});
}
