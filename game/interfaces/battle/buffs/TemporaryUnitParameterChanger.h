#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/buffs/IUseConsumable.h"

namespace KV
{
class IBuffDispatcher;
class IUnitBehaviour;
class UserBuff;

/// Puts the buffs of a consumable on a vehicle and tells the other players.
class TemporaryUnitParameterChanger final : public engine::Object, public virtual IUseConsumable
{
public:
    TemporaryUnitParameterChanger(engine::Ref<IUnitBehaviour> target, engine::Ref<IUnitBehaviour> performer,
        std::vector<engine::Ref<UserBuff>> buffs, IBuffDispatcher& buffDispatcher);

    void Use() override;

private:
    engine::Ref<IUnitBehaviour> m_victim;
    engine::Ref<IUnitBehaviour> m_performer;
    std::vector<engine::Ref<UserBuff>> m_buffs;
    engine::Ref<IBuffDispatcher> m_buffDispatcher;
};
}
