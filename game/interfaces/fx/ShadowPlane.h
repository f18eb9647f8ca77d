#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/resources/Layers.h"
#include "game/core/bus/SubscriberComponent.h"

namespace KV
{
class IOptions;

/// The dark spot below a vehicle, on the ground. It shows while real shadows are switched off.
class ShadowPlane final : public SubscriberComponent<>
{
public:
    std::string Description() const override;
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepPhysics() override;
    void StepDestroy() override;

private:
    float m_correctHeight = 0.05f;   // above the ground, in metres
    engine::LayerMask m_shadowLayer;
    int m_frame = 3;

    engine::Injected<IOptions> m_options;
};
}
