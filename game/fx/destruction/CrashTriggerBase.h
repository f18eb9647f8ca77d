#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/fx/ICrashTrigger.h"

namespace KV
{
class CrashableObjectBase;

/// Crashes the objects that are linked to it.
class CrashTriggerBase : public engine::Component, public virtual ICrashTrigger
{
public:
    void CallCrash(const engine::Ref<engine::Collider>& collider) override;

    void Fields(engine::FieldList& fields) override;

private:
    std::vector<engine::Ref<CrashableObjectBase>> m_crashableObjects;
};

/// Triggered by any contact with its collider and by any body in its trigger volume.
class CrashTriggerCollision final : public CrashTriggerBase
{
public:
    void ContactBegan(const engine::Contact& contact) override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerStayed(engine::Collider& other) override;
};

/// Triggered only by shells and by events of the scene.
class CrashTriggerShot final : public CrashTriggerBase
{
public:
    void ReceiveShot() { CallCrash({}); }

    void Fields(engine::FieldList& fields) override;
};
}
