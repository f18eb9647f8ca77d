/*
 * Starts a clip and an effect with a separate delay for each. Activation either calls Act once or
 * schedules it at the given period, and deactivation cancels that schedule.
 */
#include "game/fx/particles/AnimationEffect.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(AnimationEffect)

namespace
{
// Ties CancelCalls to the call made by CallEvery, so both must use the same name.
constexpr const char* repetition = "repetition";
}

void AnimationEffect::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("anim", m_anim)("effect", m_effect)("effectOffset", m_effectOffset)("animationOffset", m_animationOffset);
    fields("repeat", m_repeat)("period", m_period);
}

void AnimationEffect::StepCreate()
{
    // A player set in the data takes precedence over the object's own.
    if (!m_anim)
        m_anim = Here().Get<ClipPlayer>();
}

void AnimationEffect::StepActivate()
{
    if (!m_repeat)
        Act();
    else if (m_period > 0)
        CallEvery(
            m_period, m_period, [this] { Act(); }, repetition);
    else
        Log::Error("AnimationEffect needs a period above 0 to repeat", this);
}

void AnimationEffect::StepDeactivate() { CancelCalls(repetition); }

void AnimationEffect::Act()
{
    // Both offsets count from the same moment: with 0.5 here and 0.2 for the effect, the effect
    // starts 0.3 seconds before the clip.
    CallAfter(m_animationOffset, [this] {
        if (m_anim)
            m_anim->Play();
    });
    CallAfter(m_effectOffset, [this] { m_effect.Play(false, true); });
}
}
