/*
 * Gives screen controls their common states: enabled, active and pressed. Activation and
 * deactivation of the component drive the enabled state, and real changes reach listeners through
 * OnStateChanged and StateChangedAction.
 */
#include "game/vehicles/input/BaseScreenControl.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Korvane::ScreenControls
{
ENGINE_CLASS(BaseScreenControl)

void BaseScreenControl::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("isDebugEnabled", m_isDebugEnabled)("areaExtendQualifier", areaExtendQualifier);
    fields("areaX", Area.x)("areaY", Area.y)("areaWidth", Area.width)("areaHeight", Area.height);
    fields("colorNormalState", colorNormalState)("colorDisabledState", colorDisabledState);
}

void BaseScreenControl::StepActivate()
{
    // Init runs on the first activation only, and before Enabled, so it precedes the first change
    // of state.
    if (!std::exchange(m_isInitialized, true))
        Init();
    Enabled();
}

void BaseScreenControl::Enabled()
{
    Log("Enabled");
    SetIsEnabled(true);
}

void BaseScreenControl::StepDeactivate()
{
    // A press under way is dropped here without OnUp or OnRelease.
    m_isPressed = false;
    Disabled();
}

void BaseScreenControl::Disabled()
{
    Log("Disabled");
    SetIsEnabled(false);
}

void BaseScreenControl::SetIsEnabled(bool value)
{
    if (std::exchange(m_isEnabled, value) != value)
        OnStateChanged();
}

void BaseScreenControl::SetIsActive(bool value)
{
    // While disabled, the new value is only stored; enabling the control later reports the state.
    if (std::exchange(m_isActive, value) != value && m_isEnabled)
        OnStateChanged();
}

void BaseScreenControl::Activate()
{
    Log("Activate");
    SetIsActive(true);
}

void BaseScreenControl::Deactivate()
{
    Log("Deactivate");
    SetIsActive(false);
}

void BaseScreenControl::PointerPressed(Vec2 position)
{
    m_isPressed = true;
    OnDown();
}

void BaseScreenControl::PointerReleased()
{
    // Cleared first, so both handlers already find the control released.
    m_isPressed = false;
    OnUp();
    OnRelease();
}

void BaseScreenControl::OnStateChanged()
{
    Log(Format("On state changed: enabled={0}, active={1}", m_isEnabled, IsActive()));
    StateChangedAction(*this, IsActive());
}

void BaseScreenControl::Log(const std::string& message) const
{
    if (m_isDebugEnabled)
        engine::Log::Info(Here().Name + ": " + message, this);
}
}
