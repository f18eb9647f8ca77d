#include "game/bots/population/BotUnitPool.h"

#include "engine/base/Log.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankOwner.h"

using namespace engine;

namespace KV
{
BotUnitPool::BotUnitPool(const Units& battleUnits, UnitsForBotsScenario scenario) : m_scenario(std::move(scenario))
{
    for (const Ref<IUnitBattle>& unit : battleUnits)
        if (!unit->IsUnderdone() && !unit.As<IUnitHangar>()->IsPremium())
            m_unitInfos[unit->VehicleGroup()].push_back(unit);
}

/// One vehicle for each life, from the room's group downwards.
BotUnitPool::Units BotUnitPool::LevelWindow(int roomLevel, int allowedRespawns) const
{
    constexpr int newbieRoomLevel = 100;

    int highestGroup = m_unitInfos.empty() ? 1 : m_unitInfos.rbegin()->first;
    int level = roomLevel == newbieRoomLevel ? 1 : std::max(1, std::min(roomLevel, highestGroup));
    int groups = std::max(allowedRespawns, 1);
    Units window;
    for (auto group = m_unitInfos.rbegin(); group != m_unitInfos.rend(); ++group)
        if (group->first <= level && level - group->first < groups)
            for (const Ref<IUnitBattle>& unit : group->second)
                if (std::ssize(window) <= groups)
                    window.push_back(unit);
    if (window.empty())
        Log::Error("НЕ УДАЛОСЬ Получить бота из списка! roomLevel: " + std::to_string(level));
    return window;
}

BotUnitPool::Units BotUnitPool::NextCandidates(int roomLevel, int allowedRespawns, const std::vector<int>& exclude)
{
    Units window = LevelWindow(roomLevel, allowedRespawns);
    if (window.empty() || m_scenario.Count() == 0)
        return {};
    std::erase_if(window, [&](const Ref<IUnitBattle>& unit) {
        return unit->Bloc() != TankOwner::Side1 || std::ranges::count(exclude, unit->ID()) > 0;
    });

    Units candidates;
    for (UnitClass wanted :
        {m_scenario[++m_lastSelectedUnitClass], UnitClass::Heavy, UnitClass::Medium, UnitClass::Light})
        if (candidates.empty())
            std::ranges::copy_if(window, std::back_inserter(candidates),
                [&](const Ref<IUnitBattle>& unit) { return unit->UnitClass() == wanted; });
    return candidates;
}
}
