/*
 * Turns PanelVehicleParametrs into a weapon panel: the label is the vehicle's description, and
 * rows other than damage and cooldown are dropped.
 */
#include "game/ui/hangar/vehicle/parameters/PanelWeaponsParameter.h"

#include "engine/base/objects/Creatable.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/IUIUnit.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelWeaponsParameter)

std::string PanelWeaponsParameter::LabelOf(const IUIUnit& vehicle) const { return vehicle.DescriptionTank(); }

bool PanelWeaponsParameter::IsNegativeParam(Setting parameter) const
{
    return parameter != Setting::Damage && parameter != Setting::Cooldown;
}
}
