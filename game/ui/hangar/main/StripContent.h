#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IProfile;
class IUI;
class IUIItemBottom;
enum class ConsumableSlotType : int;

/// What the cards of the hangar's bottom panel stand for.
using StripContent = std::vector<engine::Ref<IUIItemBottom>>;

StripContent BoughtCars(const IUI& ui);
/// The free places in the hangar, then the offer of another one.
StripContent PlacesForCars(const IProfile& profile);
/// What the shop has in this category for the current vehicle: modules or consumables.
StripContent GoodsForCar(const IUI& ui, ConsumableSlotType category);
}
