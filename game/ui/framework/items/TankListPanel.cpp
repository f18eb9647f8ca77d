/*
 * Gives each vehicle in a battle a class icon, kept under a key made of player and unit, and puts
 * every newcomer one step further out on its team's side. The panel joins the UI events when it
 * starts and leaves them when it is destroyed. In between, the event for a destroyed vehicle comes
 * in through KELEventHandler, which has the matching icon greyed. Entries are not erased, so an
 * index once given stays taken.
 */
#include "game/ui/framework/items/TankListPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/items/ItemUI.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(TankListPanel)

std::string TankListPanel::Description() const { return "[TankListPanel]" + Here().Name; }

void TankListPanel::SetDescription(const std::string& name) { Here().Name = name; }

TankListPanel::Key TankListPanel::KeyOf(int playerID, int unitID)
{
    // The separator keeps the pairs apart: player 1 with unit 12 and player 11 with unit 2 would
    // otherwise share the key "112".
    return std::to_string(playerID) + "_" + std::to_string(unitID);
}

void TankListPanel::AddNewItem(int playerID, int team, const IUnitBattle& unit)
{
    Log::Info(Format("{0} AddNewItem - Tank: {1}; Tank Class: {2}; Team: {3}; PlayerID: {4}; unitID: {5}", Here().Name,
        unit.Name(), unit.UnitClass(), team, playerID, unit.ID()));
    // Must be worked out before the map is touched. The lookup below inserts an entry of team 0,
    // which FreeIndex would count, so the first vehicle of team 0 would get -3 instead of -2.
    const int freeIndex = FreeIndex(team);
    Entry& entry = m_items[KeyOf(playerID, unit.ID())];
    if (entry.item)
        entry.item->DesrtoySelf();   // the new icon replaces it at the same index
    else
        entry = {team, freeIndex};
    entry.item = ListedItem::Make(ItemType::ItemTankClass, Here());
    if (entry.item)
        entry.item->Initialize({unit.UnitClass(), team, entry.index, true});
}

int TankListPanel::FreeIndex(int team) const
{
    // The first vehicle of team 0 gets -2 and its third -4; the second vehicle of team 1 gets 3.
    int distance = 2;   // the centre stays free
    for (const auto& [key, entry] : m_items)
        distance += entry.team == team;
    return team == 0 ? -distance : distance;
}

void TankListPanel::RemoveItem(int playerID, int unitID)
{
    // A vehicle that was not added, or whose icon could not be made, is passed over.
    const Entry* entry = m_items.Find(KeyOf(playerID, unitID));
    if (entry && entry->item)
        entry->item->Initialize({false});
}

void TankListPanel::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleDestroyed)
        RemoveItem(PickByName<KELEvent::UnitBattleDestroyed, int>(param, "playerId"),
            PickByName<KELEvent::UnitBattleDestroyed, int>(param, "unitId"));
}

void TankListPanel::StepStart() { KELManager::AddSubscriber(*this); }

void TankListPanel::StepDestroy() { KELManager::RemoveSubscriber(*this); }
}
