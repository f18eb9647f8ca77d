#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/destruction/CrashableObjectBase.h"

namespace engine
{
class Collider;
class FieldList;
class SceneObject;
}

namespace KV
{
/// Scenery that is swapped for a broken version.
class CrashableObjectReplace : public CrashableObjectBase
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    bool ReadyForCrash() const override { return m_crashObject && CrashableObjectBase::ReadyForCrash(); }

protected:
    void CrashItself(const engine::Ref<engine::Collider>& collider) override;
    void RestoreItself() override;
    engine::Colour gizmoColor() const override { return {1, 0, 1, 0.3f}; }
    virtual void ShowSelf();
    virtual void HideSelf();
    /// Takes the sounds, the effect and the broken version of another object.
    void CopySettings(const CrashableObjectReplace& other);

    engine::Ref<engine::SceneObject> m_crashObject;   // inactive while the object is whole

private:
    SavedPlace m_beforeCrash;
};
}
