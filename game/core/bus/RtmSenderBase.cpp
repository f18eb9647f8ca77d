/*
 * Adds the component to the room client's listeners on creation and takes it off on destruction,
 * if the client is still there.
 */
#include "game/core/bus/RtmSenderBase.h"

#include "engine/rooms/RoomClient.h"

using namespace engine;

namespace KV
{
std::string RtmSenderBase::Description() const { return "[" + Class::Of(typeid(*this)).Name() + "]"; }

void RtmSenderBase::StepCreate() { m_rooms->AddListener(*this); }

void RtmSenderBase::StepDestroy()
{
    if (m_rooms)
        m_rooms->RemoveListener(*this);
}
}
