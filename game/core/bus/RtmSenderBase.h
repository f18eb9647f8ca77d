#pragma once

#include "engine/inject/Injected.h"
#include "engine/rooms/IRoomListener.h"
#include "game/core/bus/SenderBase.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
/// A sender that hears the notices of the rooms, from its creation to its end. Who overrides these steps calls them.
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
