#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IAnalytics.h"

namespace KV
{
class IProfile;

/// The place for analytics of the profile's messages. None of them is reported yet.
class Analytics final : public NodeSenderBase, public virtual IAnalytics
{
public:
    void Reaction(Message, engine::Params&) override {}
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Injected<IProfile> m_profile;
};
}
