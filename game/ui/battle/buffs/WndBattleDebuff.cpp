/*
 * Keeps a panel of cells in step with the battle's list of active buffs. The list's Added and
 * Removed events lead to a cell being made, set up again or killed, and m_cells remembers which
 * cell belongs to which buff id. Accepted consumables come in through the DeBuffAccept event
 * instead and are not entered in m_cells, so nothing here removes them.
 */
#include "game/ui/battle/buffs/WndBattleDebuff.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleDebuff)

namespace
{
void CheckIcon(const IUIBuff& buff)
{
    // An icon name of no or one character counts as missing. It is reported only for buffs with a
    // notification.
    if (buff.Notification() && buff.NameIcon().size() <= 1)
        Log::Error("Нет иконки баффа: " + buff.Description());
}
}

void WndBattleDebuff::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelDeBuff", m_panelDeBuff)("contentGrid", m_contentGrid)("buffPanelIgnoreList", m_buffPanelIgnoreList);
}

void WndBattleDebuff::Init()
{
    m_panelDeBuff->View().Open();
    // Buffs that were active before the window came up raise no Added event for it, so they are
    // put in by hand through the same method.
    for (const Ref<IUIBuff>& buff : m_battleDataContainer->ActiveBuffs)
        BuffAdded(buff);
    m_battleDataContainer->ActiveBuffs.Added.Add(Bind<&WndBattleDebuff::BuffAdded>(this));
    m_battleDataContainer->ActiveBuffs.Removed.Add(Bind<&WndBattleDebuff::BuffRemoved>(this));
}

void WndBattleDebuff::BuffAdded(Ref<IUIBuff> buff)
{
    KELDebug::Log(KELDebug::Source::Temp, "DEBUFF ADD {0}", buff->NameIcon());
    CheckIcon(*buff);
    // With update false the cell takes this as a fresh buff: it sets the pictures again and
    // restarts its countdown, even if the id already had a cell.
    AddItemToDeBuffPanel(buff, /*update*/ false);
}

void WndBattleDebuff::BuffRemoved(Ref<IUIBuff> buff)
{
    KELDebug::Log(KELDebug::Source::Temp, "DEBUFF REMOVE {0}", buff->NameIcon());
    CheckIcon(*buff);
    RemoveItemFromDeBuffPanel(buff);
}

void WndBattleDebuff::AddItemToDeBuffPanel(const Ref<IUIBuff>& buff, bool update)
{
    constexpr size_t mostCells = 5;
    const int id = buff->Buff().Id();
    if (m_cells.IsEmpty())
        m_panelDeBuff->View().Enable();
    if (std::ranges::count(m_buffPanelIgnoreList, id) > 0)
        return;
    // One id has one cell, however often the buff is added. A sixth id gets none, and it doesn't
    // move up when another cell goes, but an id that already has a cell is still set up again
    // while the panel is full.
    if (!m_cells.Has(id) && m_cells.Count() < mostCells)
        m_cells.Set(id, m_panelDeBuff->AddChild(KELItem::BattleDebuf, m_contentGrid));
    // There is no cell for an id that came when the panel was full.
    if (Ref<KELController> cell = m_cells.Get(id))
        cell->Setup({buff, update});
}

void WndBattleDebuff::RemoveItemFromDeBuffPanel(const Ref<IUIBuff>& buff)
{
    if (buff)
        RemoveCell(buff->Buff().Id());
}

void WndBattleDebuff::RemoveCell(int buffId)
{
    // Ignored buffs and those beyond the limit are reported as removed too, though they never had
    // a cell.
    if (Ref<KELController> cell = m_cells.Get(buffId))
        cell->View().Kill();
    m_cells.Remove(buffId);
    if (m_cells.IsEmpty())
        m_panelDeBuff->View().Disable();
}

/// A consumable's cell doesn't count towards the limit of five, and removes itself.
void WndBattleDebuff::AddItemToDeBuffAccept(const Ref<IUIConsumable>& consumable)
{
    // The slot may hold no consumable, and GetConsumableForSlotId then returns none.
    if (!consumable)
        return;
    m_panelDeBuff->View().Enable();
    m_panelDeBuff->AddChild(KELItem::BattleDebuf, m_contentGrid)->Setup({consumable});
}

Ref<IUIConsumable> WndBattleDebuff::GetConsumableForSlotId(int slot) const
{
    return InstalledInSlot(m_ui->CurrentBattleUnit()->InstalledBattleConsumables(), slot);
}

void WndBattleDebuff::KELEventHandler(KELEvent event, KELParams& param)
{
    // The number in the event means a slot for DeBuffAccept but a player's id for
    // UnitBattleDestroyed. Only the loss of the player's own vehicle clears the buff cells; the
    // cells of consumables run out by themselves.
    if (event == KELEvent::DeBuffAccept)
        AddItemToDeBuffAccept(GetConsumableForSlotId(param.Int()));
    else if (event == KELEvent::UnitBattleDestroyed && param.Int() == m_maindata->PlayerListInfo().MyPlayer()->ID())
        for (int id : m_cells.Keys())
            RemoveCell(id);
}
}
