#pragma once

#include "game/ui/hangar/vehicle/parameters/PanelVehicleParametrs.h"

namespace KV
{
class IUIUnit;
enum class Setting : int;

/// The research tree's panel with the description and the weapon of the previewed vehicle.
class PanelWeaponsParameter final : public PanelVehicleParametrs
{
private:
    std::string LabelOf(const IUIUnit& vehicle) const override;
    bool IsNegativeParam(Setting parameter) const override;
};
}
