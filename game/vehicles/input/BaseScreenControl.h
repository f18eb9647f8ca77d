#pragma once

#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/IPointerTarget.h"

namespace Korvane::ScreenControls
{
/// An on-screen control. It is enabled while its component is live, and code may deactivate it besides.
class BaseScreenControl : public engine::Component, public virtual engine::IPointerTarget
{
public:
    /// Raised with the new value of IsActive.
    engine::Action<BaseScreenControl&, bool> StateChangedAction;
    // Template values for subclasses
    float areaExtendQualifier = 0.07f;
    engine::Colour colorNormalState = engine::Colour::White;
    engine::Colour colorDisabledState = engine::Colour::White;
    engine::Rectangle Area;

    bool IsEnabled() const { return m_isEnabled; }
    void SetIsEnabled(bool value);
    bool IsActive() const { return m_isActive && m_isEnabled; }
    /// While the control is disabled the value is stored without a notification.
    void SetIsActive(bool value);
    void Activate();
    void Deactivate();
    bool IsPressed() const { return m_isPressed && IsActive(); }

    void PointerPressed(engine::Vec2 position) override;
    void PointerReleased() override;
    void PointerClicked() override { OnClick(); }

    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;
    void StepDestroy() override { Destroyed(); }

protected:
    virtual void Init() { Log("Init"); }   // before it is first enabled
    virtual void Destroyed() { Log("Destroyed"); }
    virtual void Enabled();
    virtual void Disabled();
    virtual void CalcArea() {}
    virtual void OnStateChanged();
    virtual void OnDown() { Log("OnDown"); }
    virtual void OnUp() { Log("OnUp"); }
    virtual void OnClick() { Log("OnClick"); }   // pressed and let go on the control
    virtual void OnRelease() { Log("OnRelease"); }   // after OnUp, wherever the pointer is

    void Log(const std::string& message) const;

private:
    bool m_isDebugEnabled = true;
    bool m_isInitialized = false;
    bool m_isEnabled = false;
    bool m_isActive = true;
    bool m_isPressed = false;
};
}
