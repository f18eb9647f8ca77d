/*
 * Gives developers keys for the speed of time and for hiding the interface. TimeScaler toggles at
 * a press, while TimeScaleSet writes its value in each frame in which a key is held. Both write
 * the same Time().Scale, so the later write wins, and the value stays when the key is let go.
 */
#include "game/devtools/aids/TimeScaler.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/OpacityGroup.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TimeScaler)
ENGINE_CLASS(TimeScaleSet)
ENGINE_CLASS(DebugTimescale)

void TimeScaler::StepCreate()
{
    // A root without a group gets one; without a root, the key O does nothing.
    if (Ref<SceneObject> root = FindObject("UIRoot"))
        m_uiGroup = root->Get<OpacityGroup>() ? root->Get<OpacityGroup>() : Ref(root->Add<OpacityGroup>());
}

void TimeScaler::StepFrame()
{
    if (Keyboard::Pressed(Key::I))
        Slomo();
    if (Keyboard::Pressed(Key::O) && m_uiGroup)
    {
        m_uiIsActive = !m_uiIsActive;
        m_uiGroup->SetAlpha(m_uiIsActive ? 1 : 0);
    }
}

void TimeScaler::Slomo()
{
    constexpr float slowMotion = 0.05f;
    m_sloMo = !m_sloMo;
    Time().Scale = m_sloMo ? slowMotion : 1;
}

void TimeScaleSet::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("TimeScaleBase", m_timeScaleBase)("TimeScaleMin", m_timeScaleMin)("TimeScaleMax", m_timeScaleMax);
}

void TimeScaleSet::StepFrame()
{
    // If several keys are held, the last in this list wins: G over T over B.
    for (auto [key, scale] : {std::pair{Key::B, m_timeScaleMax}, {Key::T, m_timeScaleMin}, {Key::G, m_timeScaleBase}})
        if (Keyboard::Held(key))
            Time().Scale = scale;
}
}
