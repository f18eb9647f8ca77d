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

    /// Whether the next choice begins a pair: the bots join the two sides in turn, and both should get equal vehicles.
    bool BeginsPair() const { return m_lastSelectedUnitClass % 2 != 0; }
    /// The vehicles nearest to the level, of the scenario's next class if there are any, else of another, heaviest
    /// first. The excluded ones come back once nothing else is left.
    Units NextCandidates(int level, const std::vector<int>& exclude);

private:
    Units m_units;
    UnitsForBotsScenario m_scenario;
    int m_lastSelectedUnitClass = -1;
};
}
