/*
 * Turns a battle unit's base settings into the finished record of a bot's vehicle.
 * FindStrongestUnit has to run first, because the module upgrades are measured against the vehicle
 * it stores, and without one UpgradeBot logs an error and leaves the settings as they are.
 * CreateUnitData then changes one set of parameters step by step: speed scale, module upgrades,
 * consumables, and last the damage share of the bot's behaviour. The record also carries the mean
 * level of the human players.
 */
#include "game/bots/population/BotUnitBuilder.h"

#include "engine/base/maths/Random.h"
#include "game/bots/ai/BotDifficultWeights.h"
#include "game/core/values/Settings.h"
#include "game/core/values/VehicleParameter.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/modules/ModuleLevel.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleModules.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr KELDebugSource upgradeLog = KELDebugSource::Logic;

// A module type may have several rows, and UpgradeBot applies each that matches: a cannon upgrade
// raises both Damage and RocketDamage.
constexpr std::pair<ModuleType, VehicleParameter> parametersOfModules[] = {
    {ModuleType::Cannon, VehicleParameter::Damage},
    {ModuleType::Cannon, VehicleParameter::RocketDamage},
    {ModuleType::Reloader, VehicleParameter::RoF},
    {ModuleType::Reloader, VehicleParameter::IRCMRoF},
    {ModuleType::Armor, VehicleParameter::Armor},
    {ModuleType::Engine, VehicleParameter::Speed},
    {ModuleType::Tracks, VehicleParameter::IRCMRoF},
};

int UpgradeSum(const IUnitHangar& unit)
{
    int sum = 0;
    for (const Ref<VehicleModule>& module : unit.Modules().Modules())
        sum += module->CurrentLevel()->Whole();
    return sum;
}
}

void BotUnitBuilder::FindStrongestUnit()
{
    int bestSum = 0;
    for (const Ref<IUnitHangar>& unit : m_mainData->MyUnits())
    {
        int sum = UpgradeSum(*unit);
        // A higher level wins whatever its upgrades: after level 5 with a sum of 9, level 6 with a
        // sum of 2 is taken and bestSum drops to 2. Within a level the larger sum wins. The test
        // for 0 lets a repeated call replace the unit kept from the call before, whose sum is not
        // known here.
        if (!m_strongestUnit || unit->Level() > m_strongestUnit->Level() ||
            (unit->Level() == m_strongestUnit->Level() && (sum > bestSum || bestSum == 0)))
        {
            m_strongestUnit = unit;
            bestSum = sum;
        }
    }
    if (m_strongestUnit)
        KELDebug::Log(upgradeLog, "TargetUnit set to {0} with {1} upgrades", m_strongestUnit->Name(), bestSum);
}

Ref<TankData> BotUnitBuilder::CreateUnitData(const BotController& bot, IUnitBattle& unit) const
{
    constexpr float speedScale = 0.1f;   // the catalogue gives speeds in tenths of a metre per second

    Ref<Settings> parameters = unit.BaseSettings();
    (*parameters)[Setting::MovingSpeed]->Multiply(speedScale);
    for (ModuleType type : {ModuleType::Armor, ModuleType::Cannon, ModuleType::Tracks})
        UpgradeBot(unit, *parameters, type);
    AddConsumableDeltas(bot, unit.ID(), *parameters);
    // This comes after upgrades and consumables, so the share scales the total damage and not just
    // the base value. A behaviour without loaded weights keeps its full damage.
    if (Ref<BotDifficultWeights> temper = BotDifficultWeights::Load(NameOf(bot.BotBehaviour())))
        for (Setting damage : {Setting::Damage, Setting::BatteringDamage})
            (*parameters)[damage]->Multiply(temper->DamageShare);

    auto worn = [&](ConsumableSlotType slot) { return bot.GetSelectedConsumable(slot); };
    Ref<TankData> data = New<TankData>(MeanPlayerLevel(), false, SocialPlatform::Undefined, "", *parameters,
        worn(ConsumableSlotType::Camouflages), worn(ConsumableSlotType::BodyKits), -bot.ID(),
        worn(ConsumableSlotType::Wheels), worn(ConsumableSlotType::VisualModules), unit);
    data->SetPlayerID(bot.ID());
    return data;
}

void BotUnitBuilder::UpgradeBot(const IUnitBattle& unit, Settings& parameters, ModuleType type) const
{
    if (!m_strongestUnit)
        return KELDebug::Error(upgradeLog, "Strongest unit is NULL");
    const std::vector<Ref<ModuleLevel>>& levels = unit.Modules().Item(type).Levels();
    // The draw may lie past the last level, so it is capped: with 5 levels a draw of 7 becomes
    // index 4. A module without levels gives -1 and leaves through the check below.
    int index = std::min(DrawLevelIndex(unit, type), int(levels.size()) - 1);
    if (index < 0)
        return KELDebug::Log(upgradeLog, "Upgrade to level 0 is pointless");

    for (auto [module, parameter] : parametersOfModules)
        if (module == type)
        {
            Ref<Clamper> gain = levels[index]->Parameters()[GetSettingName(parameter)];
            Ref<Clamper> value = parameters[GetSettingName(parameter)];
            // The gain is added to the clamper inside the parameters, so the caller's settings
            // change directly.
            value->Summ(*gain);
            KELDebug::Log(upgradeLog, "{0}'s {1} upgraded to lvl {2} (base + {3} = {4})", unit.Name(), type, index,
                gain->ToString(), value->ToString());
        }
}

/// The level of the player's module, shifted by a draw from the server's range. Below 0 means no upgrade.
int BotUnitBuilder::DrawLevelIndex(const IUnitBattle& unit, ModuleType type) const
{
    // Keeps the ends of the range small enough that adding 1 to the upper end, or the shift to the
    // base level, cannot overflow.
    constexpr int widestShift = 100;

    Ref<VehicleUpgrades> upgrades = m_strongestUnit->Upgrades();
    // Levels count from 1 here, and 0 stands for a module without an upgrade.
    int base = upgrades ? upgrades->GetModuleLevel(type) : 0;
    std::vector<int> range = m_gameData->BotUpgrades().Get(m_strongestUnit->Level()).Get(unit.UnitClass());
    for (int& end : range)
        end = Limit(end, -widestShift, widestShift);
    bool hasRange = range.size() >= 2;
    // The upper end itself can be drawn, hence the + 1. With fewer than two numbers in the range
    // the bot gets exactly the player's level.
    int shift = hasRange ? Random::Global().Range(range[0], range[1] + 1) : 0;

    std::string baseText = base == 0 ? "'no level'" : std::to_string(base - 1);
    KELDebug::Log(upgradeLog, "-----------------------------------------------------------");
    KELDebug::Log(upgradeLog, "Upgrading {0} of {1} to ({2} + {3})", type, unit.Name(), baseText, shift);
    KELDebug::Log(upgradeLog, "Strongest is {0} with {1} level {2}", m_strongestUnit->Name(), type, baseText);
    if (hasRange)
        KELDebug::Log(upgradeLog, "Values range of {0} is [{1}; {2}]; random is {3}", unit.UnitClass(), range[0],
            range[1], shift);
    // Turns the level into an index that counts from 0. Level 3 with a shift of -1 gives index 1,
    // the second level. Level 0 with no shift gives -1, so the module is not upgraded.
    return base + shift - 1;
}

void BotUnitBuilder::AddConsumableDeltas(const BotController& bot, int unitId, Settings& parameters) const
{
    // The deltas are summed apart from the parameters and added once at the end. Empty slots and
    // ammunition contribute nothing.
    Settings deltas;
    for (const Ref<IConsumable>& consumable : bot.Consumables())
        if (consumable->SlotType() != ConsumableSlotType::None &&
            consumable->SlotType() != ConsumableSlotType::Ammunition)
            deltas += *consumable->GetDeltas(*m_mainData->GetUnitHangar(unitId));
    parameters += *deltas.Clone();
}

int BotUnitBuilder::MeanPlayerLevel() const
{
    double sum = 0;
    int humans = 0;
    for (const Ref<IUIPlayer>& player : m_mainData->PlayerListInfo().PlayersData())
        if (!player->IsBot())
        {
            sum += player->PlayerLevel();
            ++humans;
        }
    // Levels 10, 12 and 13 give 11.67, rounded to 12. Without human players the mean is -1, which
    // becomes level 1, while a true mean of 0 is kept.
    int mean = humans > 0 ? Rounded(sum / humans) : -1;
    return mean < 0 ? 1 : mean;
}
}
