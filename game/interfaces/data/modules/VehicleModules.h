#pragma once

#include "game/interfaces/data/modules/VehicleModule.h"

namespace KV
{
/// The modules of one vehicle.
class VehicleModules final : public engine::Object
{
public:
    const std::vector<engine::Ref<VehicleModule>>& Modules() const { return m_modules; }
    engine::Ref<IUnitHangar> Vehicle() const { return m_myVehicle; }
    VehicleModule& Item(ModuleType type);   // creates the module when it is missing
    /// Returns the cannon, tracks and armour modules, which every vehicle has.
    std::vector<engine::Ref<IUIModule>> GetUIArray();

    void Init(IUnitHangar& vehicle);
    /// Adds the current level of every module to the owning vehicle's parameters, or to the given ones.
    void Apply() const;
    void Apply(Settings& parameters) const;

private:
    std::vector<engine::Ref<VehicleModule>> m_modules;
    engine::Ref<IUnitHangar> m_myVehicle;
};
}
