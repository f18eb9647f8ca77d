#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/objects/Object.h"
#include "game/fx/destruction/CrashableObjectReplace.h"

namespace engine
{
class Collider;
class FieldList;
class SceneObject;
}

namespace KV
{
class AnimCurve;
class IBattleController;
class IDebrisPartsController;

/// Scenery that bursts into loose pieces and grows back a few seconds later.
class CrashableObjectDebris final : public CrashableObjectReplace
{
public:
    int DebrisCount() const { return int(m_debrisParts.size()); }
    static constexpr float DEBRIS_MASS = 1;
    static constexpr float IGNORE_COLLISION_AFTER_RESTORE_TIME = 0.1f;
    static constexpr float LIFETIME_RANDOM_COEFF = 0.4f;

    bool ReadyForCrash() const override;
    /// For authoring: takes the settings of a plain CrashableObjectReplace on its object.
    void Reset();

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    void CrashItself(const engine::Ref<engine::Collider>& collider) override;
    void RestoreItself() override;
    void ShowSelf() override;
    void HideSelf() override;
    void Throw(engine::SceneObject& piece, const engine::Ref<engine::Collider>& collider) const;

    engine::Ref<AnimCurve> m_animCurve;
    engine::Ref<engine::SceneObject> m_visualRoot;
    float m_refreshTime = 5;   // seconds from the crash to the restore
    float m_debrisLifeTime = 2.5f;   // on average
    float m_burstSpeed = 0;   // at which pieces fly apart, in metres a second
    std::vector<engine::Ref<engine::SceneObject>> m_debrisParts;   // each rests at the origin of its parent
    float m_ignoreCollisionTimer = 0.5f;

    engine::Injected<IBattleController> m_battleController{engine::Optional};
    engine::Injected<IDebrisPartsController> m_debrisPartsController{engine::Optional};
};
}
