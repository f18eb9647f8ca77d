#pragma once

#include "engine/scene/Component.h"
#include "game/fx/particles/EffectPositioner.h"

namespace engine
{
class ClipPlayer;
}

namespace KV
{
/// Plays a clip and an effect together, once when it is enabled or again and again.
class AnimationEffect final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepActivate() override;
    void StepDeactivate() override;

private:
    void Act();

    engine::Ref<engine::ClipPlayer> m_anim;
    EffectPositioner m_effect;
    float m_effectOffset = 0;   // all in seconds
    float m_animationOffset = 0;
    float m_period = 0;
    bool m_repeat = false;
};
}
