#pragma once

#include "engine/base/Object.h"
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
    virtual void ShowSelf();
    virtual void HideSelf();

    engine::Ref<engine::SceneObject> m_crashObject;   // inactive while the object is whole

private:
    SavedPlace m_beforeCrash;
};
}
