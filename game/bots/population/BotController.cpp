/*
 * Takes a bot through its lives in a battle. OnSpawned reads its identity and subscribes to
 * events; ToBattle then chooses a vehicle and consumables, books the life and has the dispatcher
 * spawn it. After a death OnUnitKilled calls ToBattle again, but only on the client that owns the
 * bot. Choices are also saved in the room, so that a new master can read them back with
 * RestoreFromRoom and continue through ResumeRespawn.
 */
#include "game/interfaces/bots/BotController.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/navigation/ThinkingScope.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/bots/population/BotDispatcher.h"
#include "game/bots/population/ItemsOfBotsInRoom.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/bots/IBotChooserConsumables.h"
#include "game/interfaces/bots/IBotChooserUnit.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotController)

namespace
{
using Slot = ConsumableSlotType;

// The numbers are passed on to the consumables chooser. The keys also tell TakeConsumables which
// slot types to empty first, so types that a table lacks keep their items.
const OrderedMap<Slot, int> chooseAllConsumables = {{Slot::Consumables, 3}, {Slot::Equipment, 3}, {Slot::BodyKits, 1},
    {Slot::Camouflages, 1}, {Slot::Ammunition, 1}, {Slot::Wheels, 1}, {Slot::VisualModules, 1}};
const OrderedMap<Slot, int> chooseAllButShells = {
    {Slot::Consumables, 3}, {Slot::Equipment, 3}, {Slot::BodyKits, 1}, {Slot::Camouflages, 1}};
const OrderedMap<Slot, int> chooseOnlyShells = {{Slot::Ammunition, 1}};

/// The room keeps the bots of a master who has left. Those beyond its places would only burden the next one.
bool IsSuperfluous(const BotController& bot)
{
    // The bot being tested is itself in the list, so one match of its ID is normal and only a
    // second marks a duplicate.
    const std::vector<Ref<BotController>> bots = FindAll<BotController>(Inactive::Skip);
    return std::ssize(bots) > GameData::options->maxPlayers ||
        std::ranges::count(bots, bot.ID(), [](const Ref<BotController>& other) { return other->ID(); }) > 1;
}
}

void BotController::OnSpawned(int sender, double time, engine::SharedView& view)
{
    m_sharedView = view;
    std::optional<BotIdentity> bot = BotIdentity::FromValues(view.Values());
    if (!bot)
    {
        Log::Error(Format("Player {0} created a bot with malformed values", sender));
        return Destroy(Here());
    }
    // The identity has to be set before IsSuperfluous, which compares bots by ID.
    CreateBotInfo(bot->id, bot->name, bot->level, bot->innerId, bot->country, bot->clanId, bot->clanName);
    if (!view.IsMine() && IsSuperfluous(*this))
    {
        Log::Warning(Format("refused: one bot too many, {0} of player {1}", ID(), sender));
        return Destroy(Here());
    }
    m_botBehaviour = bot->behaviour;
    m_numberOfAllowedRespawnsBot = bot->allowedRespawns;
    // Calls TakeConsumables directly, so this first choice is not written to the room.
    if (!m_mainData->Consumables().empty())   // the sandbox has no shells
        TakeConsumables(chooseOnlyShells);

    if (view.IsMine())
        m_playerListController->OnBotConnected(*this);
    else
        RunRoutine(WaitForSync());
    // Subscribing comes last, so a bot refused above never reacts to these events. StepDestroy has
    // to undo the same three pairs.
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&BotController::OnUnitKilled>(this));
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&BotController::OnBattleStart>(this));
    Dispatcher::Subscribe(EventId::NowImMaster, Bind<&BotController::OnIamMaster>(this));
    Here().Name = Format("{0} [Bot] ({1}) {2}", Name(), Team(), m_botBehaviour);
}

void BotController::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&BotController::OnUnitKilled>(this));
    Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&BotController::OnBattleStart>(this));
    Dispatcher::Unsubscribe(EventId::NowImMaster, Bind<&BotController::OnIamMaster>(this));
}

// Choosing

void BotController::SelectUnitAndConsumables(ConsumablesForBattle kind)
{
    SelectUnit();
    SelectConsumables(kind);
}

int BotController::SelectUnit()
{
    m_unit = m_chooserUnit->ChooseUnit(*this);
    // With no vehicle to offer, m_unit is now null, but m_selectedUnit and the room keep the
    // previous choice.
    if (!m_unit)
        return -1;
    m_selectedUnit = m_unit->ID();
    m_itemsBotsInRoom->Save(ID(), m_selectedUnit, RoomKey::BotSelectedUnits);
    m_playerInfo->SetUnit(m_selectedUnit);
    return m_selectedUnit;
}

void BotController::SelectConsumables(ConsumablesForBattle kind)
{
    switch (kind)
    {
    case ConsumablesForBattle::TakeSelected:
        // Returns instead of breaking, because an unchanged choice needs no new entry in the room.
        return;
    case ConsumablesForBattle::NotTake:
        m_consumables.clear();
        break;
    case ConsumablesForBattle::TakeNew:
        m_consumables.clear();
        TakeConsumables(chooseAllConsumables);
        break;
    case ConsumablesForBattle::TakeNewButShells:
        TakeConsumables(chooseAllButShells);
        break;
    case ConsumablesForBattle::OnlyShells:
        TakeConsumables(chooseOnlyShells);
        break;
    }

    // Slot::None selects the items of all slot types, so the room gets the full list even when
    // only some types were chosen anew. RestoreFromRoom reads it with the same two keys.
    m_itemsBotsInRoom->Clear(ID(), RoomKey::BotConsumableCounts, RoomKey::BotConsumables);
    m_itemsBotsInRoom->Save(
        ID(), GetSelectedConsumables(Slot::None), RoomKey::BotConsumableCounts, RoomKey::BotConsumables);
}

/// Replaces the items of these slot types with a new choice.
void BotController::TakeConsumables(const OrderedMap<Slot, int>& typeCount)
{
    // The old items go before the chooser runs, so a slot type never holds both the old and the
    // new choice.
    for (const auto& [slot, count] : typeCount)
        DropConsumables(slot);
    std::ranges::copy(m_chooserConsumables->Choose(*this, typeCount), std::back_inserter(m_consumables));
}

std::vector<int> BotController::GetSelectedConsumables(Slot slot) const
{
    std::vector<int> ids;
    for (const Ref<IConsumable>& consumable : m_consumables)
        if (slot == Slot::None || consumable->SlotType() == slot)
            ids.push_back(consumable->ID());
    return ids;
}

int BotController::GetSelectedConsumable(Slot slot) const
{
    std::vector<int> ids = GetSelectedConsumables(slot);
    return ids.empty() ? -1 : ids.front();
}

void BotController::DropConsumables(Slot slot)
{
    std::erase_if(m_consumables, [&](const Ref<IConsumable>& consumable) { return consumable->SlotType() == slot; });
}

// Lives

bool BotController::ToBattle(ConsumablesForBattle kind, bool selectNewUnit, bool withDelay)
{
    ThinkingScope thinking("choice of a car");
    // One life at a time: OnUnitKilled and ResumeRespawn clear the flag before they call this
    // method.
    if (m_isInBattle)
    {
        Log::Error("Bot's " + Name() + " unit is not null. Cancel spawn");
        return false;
    }
    // A master may have booked a life and gone before it created the vehicle.
    m_usedUnits.resize(std::min<size_t>(m_usedUnits.size(), m_deaths));
    Ref<BotDispatcher> dispatcher = BotDispatcher::Current();
    // The order matters, because SelectUnit stores its choice in the room and must not run for a
    // bot that cannot join. A vehicle chosen earlier is reused unless a new one is asked for.
    if (!CanToJoinTheBattle() || !dispatcher || ((selectNewUnit || !m_unit) && SelectUnit() < 0))
        return false;
    SelectConsumables(kind);

    Ref<TankData> data = dispatcher->CreateUnitData(*this, m_selectedUnit, m_unit);
    m_playerInfo->SetUnitData(data, m_unit.As<IUnitHangar>());
    dispatcher->UpdateTankData(ID(), data);
    // The life is booked in the room before the vehicle is spawned. If the master leaves in
    // between, the list is one longer than the deaths explain: with 1 death and 2 booked vehicles,
    // the next call cuts it to 1 and the second vehicle can be drawn again.
    m_usedUnits.push_back(m_selectedUnit);
    m_itemsBotsInRoom->Clear(ID(), RoomKey::BotUsedUnitCounts, RoomKey::BotUsedUnits);
    m_itemsBotsInRoom->Save(ID(), m_usedUnits, RoomKey::BotUsedUnitCounts, RoomKey::BotUsedUnits);
    m_isInBattle = true;
    if (withDelay)
        dispatcher->SpawnBotUnitLater(*this);
    else
        dispatcher->SpawnBotUnit(*this);
    return true;
}

void BotController::OnUnitKilled(EventId id, const EventInfo& info)
{
    const auto& kill = info.As<EventInfo_II>();
    // Deaths are counted before the ownership check, so that other clients have the right number
    // if they become master.
    m_deaths += kill.int1 == ID();
    // The first life is not a respawn. With 2 respawns allowed, the bot still has a vehicle after
    // its second death and none after its third.
    m_playerInfo->SetHasCarsLeft(m_deaths <= m_numberOfAllowedRespawnsBot);
    if (!m_sharedView->IsMine())
        return;
    if (kill.int1 == ID())
    {
        // The flag must be cleared before ToBattle, which refuses a bot that is in battle. A bot
        // that destroys itself gets a death but no kill, as the kill is counted in the other
        // branch.
        m_isInBattle = false;
        m_playerInfo->ChangeStatisticItem(StatisticParameter::Deaths, 1, false);
        ToBattle(ConsumablesForBattle::TakeNew, true, true);
    }
    else if (kill.int2 == ID())
        m_playerInfo->ChangeStatisticItem(StatisticParameter::Kills, 1, false);
}

// Until then a new master only restores the saved data, and a missing list of used vehicles is no
// error.
void BotController::OnBattleStart(EventId id, const EventInfo& info) { m_battleStarted = true; }

void BotController::OnIamMaster(EventId id, const EventInfo& info)
{
    // The saved lists must be back before ResumeRespawn, since ToBattle chooses a vehicle by what
    // the bot has used.
    RestoreFromRoom();
    if (m_battleStarted)
        RunRoutine(ResumeRespawn());
}

/// The last master may have booked the bot's next life, and gone before it created the vehicle.
Routine BotController::ResumeRespawn()
{
    constexpr double loadingTime = 1;   // of a vehicle that it did create

    m_isInBattle = false;
    co_await Seconds(loadingTime);
    Ref<IUnitBehaviour> unit = m_playerInfo->CurrentUnit();
    // The state may have changed during the wait: another client may own the bot, a kill may have
    // led OnUnitKilled to book a life already, or the previous master's vehicle may have appeared
    // alive. A second life must not start in these cases.
    if (!m_sharedView->IsMine() || m_isInBattle || (unit && !unit->IsDestroyed()))
        co_return;
    ToBattle(ConsumablesForBattle::TakeNew, true, true);
}

void BotController::RestoreFromRoom()
{
    std::optional<int> selected = m_itemsBotsInRoom->Get(ID(), RoomKey::BotSelectedUnits);
    // A missing entry is logged and gives 0, and the rest is still restored.
    m_selectedUnit = selected.value_or(0);
    if (!selected)
        Log::Error("Not save data about selected unit bot!");

    std::optional<std::vector<int>> used =
        m_itemsBotsInRoom->Get(ID(), RoomKey::BotUsedUnitCounts, RoomKey::BotUsedUnits);
    m_usedUnits = used.value_or(std::vector<int>());
    if (!used && m_battleStarted)
        Log::Error("Not save data about used unit bot!");

    std::optional<std::vector<int>> consumables =
        m_itemsBotsInRoom->Get(ID(), RoomKey::BotConsumableCounts, RoomKey::BotConsumables);
    // Returning before the clear keeps the present consumables when the room has none saved.
    if (!consumables)
        return Log::Error("Not save data about consumables bot!");
    m_consumables.clear();
    // An ID without a definition in the main data is skipped.
    for (int consumableId : *consumables)
        if (Ref<IConsumableEntity> definition = m_mainData->GetConsumableByID(consumableId))
            m_consumables.push_back(definition->GetWorkConsumable());
}
}
