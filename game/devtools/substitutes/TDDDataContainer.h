/*
 * Stands where server data would be read or applied, and passes each request to NotImplemented
 * without touching its arguments.
 */
#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/data/IDataContainer.h"

namespace KV
{
/// The sandbox has no data of a server.
class TDDDataContainer final : public Substitute<IDataContainer>
{
public:
    engine::Ref<VehicleUpgrades> GetModulesByUnitID(int unitID) const override { NotImplemented(); }
    // A reference cannot be empty, so there is no neutral answer for an unknown id as an optional
    // or a Ref would allow.
    UnitsDB::IBuff& GetBuff(int id) const override { NotImplemented(); }
    std::optional<double> ResearchSeconds(int level) const override { NotImplemented(); }
    void ApplyUnit(VehicleHangar& vehicle) override { NotImplemented(); }
    void ApplyCamouflage(int unitID, ConsumableEntity& entity) override { NotImplemented(); }
    void ApplyDecal(int unitID, ConsumableEntity& entity) override { NotImplemented(); }
    void ApplyConsumable(ConsumableEntity& entity) override { NotImplemented(); }
};
}
