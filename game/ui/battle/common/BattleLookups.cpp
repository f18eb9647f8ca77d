/*
 * Answers small questions of the battle's windows about slots, keys, indicators and sides. The
 * functions keep nothing between calls, so a caller has to ask again after a change, for instance
 * of the input device.
 */
#include "game/ui/battle/common/BattleLookups.h"

#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
// Searches by the items' SlotID and not by the dictionary's key. The items themselves must not be
// null.
Ref<IUIConsumable> InstalledInSlot(const Consumables& installed, int slotID)
{
    for (const auto& [id, item] : installed.Dict())
        if (item->SlotID() == slotID)
            return item.As<IUIConsumable>();
    return {};
}

std::string SignOf(ButtonKey key) { return Korvane::Input::SignOf(NameOf(key), NIMBOManager::IsGamepad()); }

std::vector<Ref<IIndicator>> IndicatorsOf(const IUI& ui, KELWindow window)
{
    // This is a copy, so the interface's own list keeps its entries.
    std::vector<Ref<IIndicator>> listed = ui.IndicatorsDict().Get(window);
    std::erase(listed, nullptr);
    return listed;
}

bool IsListedFor(const KELParams& param, KELWindow window)
{
    return std::ranges::count(param.Get<std::vector<KELWindow>>(), window) > 0;
}

bool IsOnOwnSide(const IUIPlayer& player, const IPlayerListInfo& list)
{
    if (GameData::IsTeamMode())
        return player.Team() == list.MyTeam();
    const Ref<IUIPlayer> me = list.MyPlayer();
    // Without HasClan, two players who have no clan could match by equal IDs.
    return player.IsMe() || (me && me->HasClan() && me->ClanID() == player.ClanID());
}
}
