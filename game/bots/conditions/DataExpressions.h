#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/values/Clamper.h"

namespace KV
{
class IBattleController;
class IUnitBehaviour;
enum class UnitClass : int;
}

namespace KV::TacticalExpressions
{
/// The snapshot of the battle that all tactical expressions read. Players are given by id; apart from the aim queries,
/// callers ask Exists first.
class DataExpressions final : public engine::Object
{
public:
    struct UnitData
    {
        bool fire = false;
        bool debuffNotFire = false;
        bool detected = false;
        engine::Vec3 position;
        int hp = 0;
        int hpPercent = 0;
        int sqrDistanceToNearestEnemy = 0;   // the largest int when there is none
        UnitClass unitClass = {};

        void SetHP(const Clamper& hitPoints);
        void SetHP(engine::Vec3 minCurrentMax) { SetHP(Clamper(minCurrentMax.x, minCurrentMax.y, minCurrentMax.z)); }
    };

    /// Who aims at whom. -1 stands for no target.
    class DataAttack
    {
    public:
        void NewTargetAttack(int player, int victim) { m_playerAttacks.Set(player, victim); }
        bool Knows(int player) const { return m_playerAttacks.Has(player); }
        int GetTarget(int player) const { return m_playerAttacks.Get(player, -1); }
        int NumberOfAttackers(int player) const;

    private:
        engine::OrderedMap<int, int> m_playerAttacks;
    };

    void Update();

    /// Whether the player is in the snapshot and has a living vehicle.
    bool Exists(int player) const;
    engine::Vec3 Position(int player) const { return m_data.At(player).position; }
    int HP(int player) const { return m_data.At(player).hp; }
    int HPPercent(int player) const { return m_data.At(player).hpPercent; }
    UnitClass Class(int player) const { return m_data.At(player).unitClass; }
    bool Fire(int player) const { return m_data.At(player).fire; }
    bool Debuff(int player) const { return m_data.At(player).debuffNotFire; }
    bool Detected(int player) const { return m_data.At(player).detected; }
    int SqrDistanceToNearestEnemy(int player) const { return m_data.At(player).sqrDistanceToNearestEnemy; }

    int GetTarget(int player) const { return m_dataAttack.GetTarget(player); }
    int NumberOfAttackers(int player) const { return m_dataAttack.NumberOfAttackers(player); }
    /// How many aim at the same unit as this player; none for an unknown player.
    std::optional<int> NumberOfAttackersTarget(int player) const;

private:
    UnitData Measure(const IUnitBehaviour& vehicle) const;

    engine::OrderedMap<int, UnitData> m_data;
    DataAttack m_dataAttack;
    engine::Injected<IBattleController> m_battleController;
};
}
