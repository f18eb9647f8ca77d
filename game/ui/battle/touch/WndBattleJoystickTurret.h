#pragma once

#include "game/ui/battle/common/SubscriberController.h"

namespace engine
{
class Image;
class TouchJoystick;
}

namespace KV
{
enum class Message : int;

/// The turret's stick of a touch screen: sideways only, or on both axes. The alternative layout has none.
class WndBattleJoystickTurret final : public SubscriberController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepActivate() override;
    void StepDeactivate() override;
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void SetJoystickBackground();

    engine::Ref<engine::Image> m_back;
    engine::Ref<engine::Image> m_hor;   // the look of m_back with one axis
    engine::Ref<engine::Image> m_ver;   // and with two
    engine::Ref<engine::TouchJoystick> m_joystick;
    engine::Ref<engine::SceneObject> m_region;
};
}
