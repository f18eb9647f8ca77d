#pragma once

#include "engine/base/Enum.h"

namespace KV::UI
{
/// Templates of simple items, in the folder "UI/Items/".
ENGINE_ENUM(ItemType, ItemBattleChat = 0, ItemResult = 1, ItemTeamPlayer = 2, ItemDamageContext = 3, ItemLoadMap = 4,
    ItemTankInBattle = 5, ItemTankClass = 6, ItemSetting = 7)

/// The kind of button, as sent with Message::ButtonUI.
ENGINE_ENUM(ButtonType, None = 0, Map = 1)
}
