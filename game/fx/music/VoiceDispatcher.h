#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/EventId.h"

namespace KV
{
class EventInfo;
class IInput;
class IMainData;

/// Turns what happens in the game into VoiceRequest for the voice manager on its object.
class VoiceDispatcher final : public NodeSenderBase, public virtual ISubscriber
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    /// A handler for UnitKilled that announces the loss of the own vehicle. It is not subscribed.
    void OnTankKilled(EventId id, const EventInfo& info);

    void StepCreate() override;
    void StepDestroy() override;

private:
    void OnEvent(EventId id, const EventInfo& info);
    bool IsMe(int playerId) const;
    void Request(VoiceEventKey key);

    engine::Injected<IInput> m_input;
    engine::Injected<IMainData> m_mainData;
};
}
