#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/fx/gizmos/Gizmos.h"
#include "game/fx/particles/EffectPositioner.h"
#include "game/fx/sounds/SoundMixerSelectorAttribute.h"
#include "game/interfaces/fx/ICrashableObject.h"

namespace KV
{
class ISounds;

/// Scenery that breaks when its trigger is touched or shot. Each client decides that for itself.
class CrashableObjectBase : public NodeSenderBase, public virtual ICrashableObject, public virtual IGizmoSource
{
public:
    virtual bool ReadyForCrash() const { return !m_isCrashed; }
    /// The collider is what ran into it; none for a shell.
    void Crash(const engine::Ref<engine::Collider>& collider);
    void Restore();

    void Fields(engine::FieldList& fields) override;
    void DrawGizmos(Gizmos& gizmos) const override;
    void StepCreate() override;
    void StepStart() override;

protected:
    /// Sends ObjectCrashed and asks the object's effect table for its explosion.
    virtual void CrashItself(const engine::Ref<engine::Collider>& collider);
    virtual void RestoreItself() = 0;
    virtual engine::Colour gizmoColor() const { return {1, 0, 0, 0.3f}; }

    void PlaySounds();
    void PlayEffect();

    /// A child's parent and local pose before the crash detached it.
    struct SavedPlace
    {
        engine::Ref<engine::SceneObject> parent;
        engine::Vec3 position;
        engine::Rotation turn;

        void PutBack(engine::SceneObject& object) const;
    };
    /// Moves the object beside this one, so that it stays when this one is hidden or falls.
    SavedPlace TakeOut(engine::SceneObject& object) const;

    Attributed<std::vector<int>, SoundMixerSelectorAttribute<SoundMixer::Crash>> m_clips;   // sound ids
    EffectPositioner m_effect;

private:
    bool m_isCrashed = false;
    engine::Injected<ISounds> m_sounds{engine::Optional};
};
}
