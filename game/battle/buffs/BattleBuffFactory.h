/*
 * Turns a catalogue entry, a level and a VIP flag into a BattleBuff, holding the injected services
 * itself so that BuffDispatcher passes only those three values.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"

namespace KV
{
/// Makes buffs with the services of the battle scene.
class BattleBuff::Factory final : public engine::Object
{
public:
    engine::Ref<BattleBuff> Create(UnitsDB::IBuff& buff, int level, bool isVip) const;

private:
    engine::Injected<IUnitClassIndicators> m_unitClassIndicators;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<ILogger> m_logger{"buffs"};
};
}
