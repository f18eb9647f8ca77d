#pragma once

#include "engine/widgets/controls/TouchJoystick.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The base of the steering and the aiming stick. A floating stick comes to the finger that touches its region.
class JoystickBase : public VNController
{
public:
    virtual bool IsFloating() const = 0;
    engine::TouchJoystick& TouchJoystick() const;

    void Fields(engine::FieldList& fields) override;
    void OnStart() override { EnableEvents(true); }
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void SetFloatingJoystick();

    engine::Ref<engine::TouchJoystick> m_touchJoystick;
    engine::Ref<engine::SceneObject> m_touchRegion;
};

/// The stick that steers.
class WndBattleJoystickLeft final : public JoystickBase
{
public:
    bool IsFloating() const override;
};

/// The stick that aims. The gun fires for as long as it is touched.
class WndBattleJoystickRight final : public JoystickBase
{
public:
    bool IsFloating() const override;

    void OnAwake() override;
};
}
