#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IIndicator;
class IPlayerListInfo;
class IUI;
class IUIConsumable;
class IUIPlayer;
class KELParams;
enum class ButtonKey : int;
enum class KELWindow : int;

class Consumables;

/// Returns the consumable in a slot, or none.
engine::Ref<IUIConsumable> InstalledInSlot(const Consumables& installed, int slotID);

/// What stands on the key, or with a gamepad on its button: "3", "X", "LB".
std::string SignOf(ButtonKey key);

/// Returns the indicators that the battle has listed for a window, without those whose objects are gone.
std::vector<engine::Ref<IIndicator>> IndicatorsOf(const IUI& ui, KELWindow window);

/// Returns whether an AddIndicator or RemoveUnitIndicator event concerns a window.
bool IsListedFor(const KELParams& param, KELWindow window);

/// Returns whether it is the own player or an ally. In a Deathmatch only members of the own clan are allies.
bool IsOnOwnSide(const IUIPlayer& player, const IPlayerListInfo& list);
}
