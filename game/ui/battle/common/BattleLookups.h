#pragma once

#include "engine/base/Object.h"
#include "game/interfaces/ui/KELWindow.h"

namespace KV
{
class IIndicator;
class IUI;
class IUIConsumable;
class KELParams;

class Consumables;

/// Returns the consumable in a slot, or none.
engine::Ref<IUIConsumable> InstalledInSlot(const Consumables& installed, int slotID);

/// Returns the indicators that the battle has listed for a window, without those whose objects are gone.
std::vector<engine::Ref<IIndicator>> IndicatorsOf(const IUI& ui, KELWindow window);

/// Returns whether an AddIndicator or RemoveUnitIndicator event concerns a window.
bool IsListedFor(const KELParams& param, KELWindow window);
}
