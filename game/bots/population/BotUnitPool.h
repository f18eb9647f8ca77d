#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/data/UnitClass.h"

namespace KV
{
class IUnitBattle;

/// The sequence of vehicle classes that the bots of one battle take, respawns included.
struct UnitsForBotsScenario
{
    std::vector<UnitClass> unitClasses;

    int Count() const { return int(unitClasses.size()); }
    UnitClass operator[](int index) const { return index < Count() ? unitClasses[index] : UnitClass::Heavy; }
    void Fields(engine::FieldList& fields) { fields("unitClasses", unitClasses); }
};

/// The vehicles that bots may drive, and the position in the battle's scenario.
class BotUnitPool
{
public:
    using Units = std::vector<engine::Ref<IUnitBattle>>;

    BotUnitPool() = default;
    /// Unfinished and premium vehicles are left out.
    BotUnitPool(const Units& battleUnits, UnitsForBotsScenario scenario);

    /// The vehicles of the scenario's next class that suit the room. When all of that class are excluded, those of
    /// another, heaviest first.
    Units NextCandidates(int roomLevel, int allowedRespawns, const std::vector<int>& exclude);

private:
    Units LevelWindow(int roomLevel, int allowedRespawns) const;

    std::map<int, Units> m_unitInfos;   // by vehicle group
    UnitsForBotsScenario m_scenario;
    int m_lastSelectedUnitClass = -1;
};
}
