#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IMainData;
enum class EffectTarget : int;
}

namespace KV::Dustline
{
/// The object of a bonus. It reports the first vehicle that touches it; its point decides what follows.
class MapBonusBase final : public engine::Component
{
public:
    void Activate(int spawnPointId);
    /// Plays the clip that ends with the object's destruction.
    void Collect();
    void ForceKill();

    // Called by the clips "Activate" and "Collect"
    void ActivateFromAnim();
    void BackToPoolFromAnim();

    void Fields(engine::FieldList& fields) override;
    void TriggerEntered(engine::Collider& other) override { TriggerStayed(other); }
    void TriggerStayed(engine::Collider& other) override;

private:
    void ShowEffect(bool isShown);
    void PlaySound(EffectTarget sound);

    engine::Ref<engine::SceneObject> m_activeVisualEffect;
    float m_delayAfterActivateInSeconds = 1;
    int m_spawnPointId = -1;
    bool m_isActive = false;   // it can be taken
    bool m_isMineCollect = false;

    engine::Injected<IMainData> m_mainData;
};
}
