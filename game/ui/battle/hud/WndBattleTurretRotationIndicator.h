#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;
class IUnitBehaviour;

/// A dial that shows how far the turret is turned against the body. With `hide` it fades out while the turret stays
/// straight. A press on it aligns the camera.
class WndBattleTurretRotationIndicator final : public VNController
{
public:
    enum class AlphaState
    {
        Idle,
        Wait,
        Rise,
        Fall,
    };

    AlphaState State() const { return m_state; }
    void SetAlphaState(AlphaState state);
    /// One frame of the fading.
    void Fade(float turretAngle, float seconds);

    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void StepFrame() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    engine::Ref<IUnitBehaviour> CurrentUnit();

    float m_waitingTime = 2;   // seconds of a straight turret before it fades out
    bool m_hide = false;
    float m_speedOfRisingAlfa = 1;   // per second
    float m_speedOfFallingAlfa = 1;
    float m_permissibleDeviation = 4;   // degrees that count as straight
    engine::Ref<engine::SceneObject> m_body;   // the needle
    engine::Ref<KELView> m_panel;

    float m_curAlpha = 1;   // follows the panel's animations
    float m_counter = 0;   // seconds of a straight turret in this state
    AlphaState m_state = AlphaState::Idle;
    float m_angle = 0;
    engine::Ref<IUnitBehaviour> m_currentUnit;
    engine::Injected<IBattleController> m_battleController;
};
}
