/*
 * Changes one consumable on behalf of another: the performer is the one used, the target the one
 * that gets the other parameters and buffs. Use puts the change on, and RevokeAfter takes it back
 * later.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/buffs/IUseConsumable.h"

namespace engine
{
class Routine;
}

namespace KV
{
class IConsumableBattle;
class IRoutineManager;
class Settings;
class UserBuff;

/// Gives one ammunition of a vehicle other parameters and buffs, for a time.
class ConsumablesParameterChanger final : public engine::Object, public virtual IUseConsumable
{
public:
    ConsumablesParameterChanger(engine::Ref<IConsumableBattle> performer, engine::Ref<IConsumableBattle> target,
        const Settings& settings, std::vector<engine::Ref<UserBuff>> buffs, IRoutineManager& routineManager);

    void Use() override;
    // Open to callers, so the change can also end before its time.
    void Revoke();

private:
    // The reference keeps the object alive while the routine waits, as the revoking still needs
    // its fields.
    engine::Routine RevokeAfter(float seconds, engine::Ref<ConsumablesParameterChanger> keptAlive);

    engine::Ref<IConsumableBattle> m_targetCons;
    engine::Ref<IConsumableBattle> m_performerCons;
    std::vector<engine::Ref<UserBuff>> m_buffs;
    engine::Ref<Settings> m_settings;
    engine::Ref<IRoutineManager> m_routineManager;
};
}
