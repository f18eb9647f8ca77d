#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/rooms/IRoomListener.h"
#include "game/core/bus/SenderBase.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
/// A sender that listens to the room client from StepCreate to StepDestroy. Overrides of those steps must call the
/// base.
class RtmSenderBase : public SenderOf<engine::Component>, public virtual engine::IRoomListener
{
public:
    std::string Description() const override;   // "[PlayerListController]"
    void StepCreate() override;
    void StepDestroy() override;

protected:
    engine::Injected<engine::RoomClient> m_rooms;
};
}
