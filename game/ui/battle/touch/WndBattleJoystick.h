#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIUnit;

/// Holds the sticks of a touch screen, and arranges them for the two layouts of the controls.
class WndBattleJoystick final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void ArrangeSticks();

    engine::Ref<engine::SceneObject> m_bases;
    engine::Ref<engine::SceneObject> m_stick;
    engine::Ref<engine::SceneObject> m_aiming;   // belongs to the alternative layout
    engine::Ref<IUIUnit> m_currentUnit;
};
}
