/*
 * Holds a vehicle's modules, at most one per type, and creates each the first time it is asked
 * for. Init() ties them to the vehicle, after which Apply() adds their current gains to its
 * settings.
 */
#include "game/interfaces/data/modules/VehicleModules.h"

#include "engine/base/Log.h"
#include "engine/scene/inject/Services.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr ModuleType ofEveryVehicle[] = {ModuleType::Cannon, ModuleType::Tracks, ModuleType::Armor};
}

VehicleModule& VehicleModules::Item(ModuleType type)
{
    for (const Ref<VehicleModule>& module : m_modules)
        if (module->Type() == type)
            return *module;
    // The list holds references to modules, so a returned VehicleModule& stays valid when the list
    // grows.
    m_modules.push_back(Services::Project().Make<VehicleModule>(type));
    return *m_modules.back();
}

std::vector<Ref<IUIModule>> VehicleModules::GetUIArray()
{
    std::vector<Ref<IUIModule>> modules;
    for (ModuleType type : ofEveryVehicle)
        modules.push_back(Item(type));
    return modules;
}

void VehicleModules::Init(IUnitHangar& vehicle)
{
    m_myVehicle = vehicle;
    // Called for its side effect: it creates the cannon, tracks and armour modules, so that the
    // loop below has something to initialise.
    if (m_modules.empty())
        GetUIArray();
    for (const Ref<VehicleModule>& module : m_modules)
        module->Init(vehicle.ID());
}

void VehicleModules::Apply() const
{
    if (!m_myVehicle)
        return Log::Error("Apply(), myVehicle == null ");
    Apply(m_myVehicle->Settings());
}

void VehicleModules::Apply(Settings& parameters) const
{
    // Expects settings without module gains; a second pass over the same settings would add them
    // twice.
    for (const Ref<VehicleModule>& module : m_modules)
        module->Apply(parameters, false);
}
}
