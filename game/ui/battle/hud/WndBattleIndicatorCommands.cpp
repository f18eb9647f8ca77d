/*
 * Keeps one icon for each player in a panel for allies or one for enemies, and puts those with a
 * vehicle first. Events add and remove vehicles one at a time, while Init passes no vehicle to
 * pick up those already listed. m_icons is the shared state: entries are added but not removed,
 * and whether an entry has a unit decides its look and its place.
 */
#include "game/ui/battle/hud/WndBattleIndicatorCommands.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/map/ItemBattleIndicatorCommand.h"
#include "game/ui/battle/map/StateUnitIndicator.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleIndicatorCommands)

void WndBattleIndicatorCommands::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelOurUnits", m_panelOurUnits)("ourItemsParent", m_ourItemsParent);
    fields("panelEnemyUnit", m_panelEnemyUnit)("enemyItemsParent", m_enemyItemsParent);
}

void WndBattleIndicatorCommands::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::AddIndicator && IsListedFor(param, KELWindow::BattleIndicatorCommands))
        AddIndicator(param.Get<IUnitIndicator>());
    else if (event == KELEvent::RemoveUnitIndicator && IsListedFor(param, KELWindow::BattleIndicatorCommands))
        RemoveUnitIndicatorItem(param.Get<IUnitIndicator>());
}

void WndBattleIndicatorCommands::AddIndicator(const Ref<IUnitIndicator>& unit)
{
    if (unit)
        return AddUnitIndicatorItem(unit);
    // A vehicle listed for several windows comes up several times; AddUnitIndicatorItem ignores it
    // once its icon has a unit.
    for (const auto& [window, listed] : m_ui->IndicatorsDict())
        for (const Ref<IIndicator>& indicator : listed)
            if (Ref<IUnitIndicator> vehicle = indicator.As<IUnitIndicator>())
                AddUnitIndicatorItem(vehicle);
}

void WndBattleIndicatorCommands::AddUnitIndicatorItem(const Ref<IUnitIndicator>& unit)
{
    // The search goes by player and not by vehicle, so a player's next vehicle finds the icon of
    // his last one.
    auto icon = std::ranges::find(m_icons, unit->Data().PlayerID(), &PlayerIcon::playerId);
    if (icon == m_icons.end())
    {
        Ref<KELController> item = unit->IsAlly()
            ? m_panelOurUnits->AddChild(KELItem::BattleIndicatorCommand, m_ourItemsParent)
            : m_panelEnemyUnit->AddChild(KELItem::BattleIndicatorCommand, m_enemyItemsParent);
        // Inserting may move the vector's storage, which makes the old iterator invalid; the
        // returned one points to the new entry.
        icon =
            m_icons.insert(icon, {unit->Data().PlayerID(), unit->IsAlly(), item.As<ItemBattleIndicatorCommand>(), {}});
    }
    if (icon->unit)
        return;
    icon->unit = unit;
    icon->item->Setup({true, unit});
    SortIndicators();
}

/// Also marks the icons of vehicles whose objects are gone as destroyed.
void WndBattleIndicatorCommands::RemoveUnitIndicatorItem(const Ref<IUnitIndicator>& unit)
{
    // Icons already without a vehicle match too and are simply given the same destroyed state
    // again.
    for (PlayerIcon& icon : m_icons)
        if (!icon.unit || icon.unit == unit)
        {
            icon.unit = nullptr;
            icon.item->Setup({false, StateUnitIndicator::UnitDestroy});
        }
    SortIndicators();
}

void WndBattleIndicatorCommands::SortIndicators()
{
    // Each move puts an icon behind those moved before it, so the living go first and the others
    // follow. With A destroyed and B and C alive, the row becomes B, C, A; within each group the
    // order of m_icons remains.
    for (bool isAlive : {true, false})
        for (const PlayerIcon& icon : m_icons)
            if (bool(icon.unit) == isAlive)
                icon.item->Here().MoveToIndex(-1);
}
}
