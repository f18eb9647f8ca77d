#pragma once

#include "engine/base/objects/Injected.h"

namespace KV
{
class BotController;
class IGameData;
class IMainData;
class IUnitBattle;
class IUnitHangar;
class Settings;
class TankData;
enum class ModuleType : int;

/// Builds the record of a bot's vehicle. Its modules are upgraded about as far as those of the player's best vehicle.
class BotUnitBuilder final : public engine::Object
{
public:
    /// Of the player's vehicles of the highest level, takes the one with the most upgrades.
    void FindStrongestUnit();
    engine::Ref<TankData> CreateUnitData(const BotController& bot, IUnitBattle& unit) const;

private:
    void UpgradeBot(const IUnitBattle& unit, Settings& parameters, ModuleType type) const;
    int DrawLevelIndex(const IUnitBattle& unit, ModuleType type) const;
    void AddConsumableDeltas(const BotController& bot, int unitId, Settings& parameters) const;
    int MeanPlayerLevel() const;

    engine::Ref<IUnitHangar> m_strongestUnit;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IGameData> m_gameData;
};
}
