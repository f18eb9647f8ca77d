#include "game/ui/framework/items/TankListPanel.h"

#include "engine/base/Creatable.h"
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

TankListPanel::Key TankListPanel::KeyOf(int playerID, int unitID)
{
    return std::to_string(playerID) + "_" + std::to_string(unitID);
}

void TankListPanel::AddNewItem(int playerID, int team, const IUnitBattle& unit)
{
    int place = 2;   // the middle stays free
    for (const auto& [key, entry] : m_items)
        place += entry.team == team;

    // A vehicle that comes back takes its old place.
    Entry& entry = m_items[KeyOf(playerID, unit.ID())];
    if (entry.item)
        return entry.item->Initialize({true, unit.UnitClass(), team, entry.place});
    entry = {team, team == 0 ? -place : place, ListedItem::Make(ItemType::ItemTankClass, Here())};
    if (entry.item)
        entry.item->Initialize({true, unit.UnitClass(), team, entry.place});
}

void TankListPanel::RemoveItem(int playerID, int unitID)
{
    const Entry* entry = m_items.Find(KeyOf(playerID, unitID));
    if (entry && entry->item)
        entry->item->Initialize({false});
}

void TankListPanel::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleDestroyed)
        RemoveItem(param.Get<int>(0), param.Get<int>(1));
}

void TankListPanel::StepStart() { KELManager::AddSubscriber(*this); }

void TankListPanel::StepDestroy() { KELManager::RemoveSubscriber(*this); }
}
