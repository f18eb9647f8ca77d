#pragma once

#include "engine/base/Enum.h"

namespace engine
{
/// Why a connection to the room service failed or ended.
ENGINE_ENUM(RoomCause,
    ExceptionOnConnect = 1023,   // no connection
    InternalReceiveException = 1039,   // unreadable data from the service
    DisconnectByClientTimeout = 1040,   // the service fell silent
    DisconnectByServerTimeout = 1041,   // this client stopped reading
    DisconnectByServerUserLimit = 1042,
    DisconnectByServerLogic = 1043,   // a rule was broken
    InvalidAuthentication = 32767)   // application id or protocol not accepted
}
