#pragma once

#include "engine/base/Enum.h"

namespace engine
{
/// Why a connection to the room service failed or ended. Our service has no regions, tickets or licensed number of
/// users, so it never gives those causes.
ENGINE_ENUM(RoomCause, SecurityExceptionOnConnect = 1022,
    ExceptionOnConnect = 1023,   // no connection
    Exception = 1026,
    InternalReceiveException = 1039,   // unreadable data from the service
    DisconnectByClientTimeout = 1040,   // the service fell silent
    DisconnectByServerTimeout = 1041,   // this client stopped reading
    DisconnectByServerUserLimit = 1042,
    DisconnectByServerLogic = 1043,   // a rule was broken
    AuthenticationTicketExpired = 32753, InvalidRegion = 32756, MaxCcuReached = 32757,
    InvalidAuthentication = 32767)   // application id or protocol not accepted
}
