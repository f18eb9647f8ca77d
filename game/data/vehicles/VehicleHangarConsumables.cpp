/*
 * Handles the vehicle's bus messages and keeps its consumables in line with the store. Reaction
 * turns a press in the shop into a StoreAction event, and the vehicle changes its items when the
 * answer arrives as StoreCallBack. Answers then pass through ApplyAnswer to OnInstallConsumable or
 * RemoveConsumable, which update the slots in m_installedConsumables and, for paints, the
 * ownership in m_paints. A routine that runs once a second removes paints whose time is up. The
 * refill setting goes its own way, directly to the server.
 */
#include "game/data/vehicles/VehicleHangar.h"

#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"

using namespace engine;

// VehicleHangar: bus messages, consumables and auto-refill
namespace KV
{
namespace
{
using UIConsumables = std::vector<Ref<IUIConsumable>>;

// The order matters, because the lines are read by position: 0 is the consumable id, 1 the slot
// and 2 the count.
Ref<UniversalParams> Line(int id, int slotID, int count) { return New<UniversalParams>(Params{id, slotID, count}); }
}

void VehicleHangar::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::LoadMapComplete:
        // Other maps leave the subscribers alone. The clean-up is tied to the loader map.
        if (PickByValue<IMapEntity>(parameters)->MapType() == MapType::Loader)
            LeaveBattle();
        break;
    case Message::StoreCallBack:
        StoreCallBack(parameters);
        break;
    case Message::DataRequest:
        // The vehicle's own requests to the server use the same message with DataType::Server, and
        // this check keeps them from being answered here.
        if (PickByValue<DataType>(parameters) == DataType::UI &&
            PickByValue<DataKey>(parameters) == DataKey::UnitConsumables)
            Event(Message::DataResponse, {DataType::UI, DataKey::UnitConsumables, Consumables()});
        break;
    case Message::BuyConsumable:
        BuyConsumable(parameters);
        break;
    case Message::ConsumableInstall:
        // An id that is in none of the slots is ignored.
        if (int id = PickByValue<int>(parameters); m_installedConsumables.GetByID(id))
            InstallConsumable(id, PickByName<Message::ConsumableInstall, int>(parameters, "count"));
        break;
    case Message::BuyModule:
        BuyModule(PickByValue<ModuleType>(parameters));
        break;
    case Message::SubscriberDestroy:
        DropSubscriber(PickByValue<ISubscriber>(parameters));
        break;
    default:
        break;
    }
}

/// Unsubscribes the battle's ammunition windows, which outlive the battle.
void VehicleHangar::LeaveBattle()
{
    // The next read then calculates the parameters afresh and does not go on with values from the
    // battle.
    RefreshParameters();
    const WeakList<ISubscriber>& subscribers = Subscribers();
    // Goes backwards because RemoveSubscriber shortens the list: removing entry 3 moves only
    // entries that were already visited. The test comes before the decrement, so with 4
    // subscribers i runs from 3 to 0, and with none the body is skipped.
    for (size_t i = subscribers.Count(); i-- > 0;)
    {
        // The list holds weak references, so an entry may be gone by now. Such an entry is logged
        // as "is null" and passed over.
        Ref<ISubscriber> subscriber = subscribers[i];
        const std::string type = subscriber ? std::string(Class::Of(typeid(*subscriber)).Name()) : "is null";
        m_logger->Verbose("Subscriber in loading scene {0}", type);
        // The window is recognised by its class name as text. If that class is renamed, this
        // string has to change with it.
        if (type != "WndBattleAmmunition")
            continue;
        m_logger->Verbose("Remove battle subscriber {0}", type);
        RemoveSubscriber(subscriber);
    }
}

void VehicleHangar::DropSubscriber(const Ref<ISubscriber>& subscriber)
{
    if (!subscriber)
        return;
    m_logger->Verbose("Subscriber was destroyed: {0}", subscriber->Description());
    RemoveSubscriber(subscriber);
}

std::vector<Ref<IUIConsumable>> VehicleHangar::Consumables() const
{
    UIConsumables items;
    for (const auto& [id, item] : m_installedConsumables.Dict())
        items.push_back(item.As<IUIConsumable>());
    return items;
}

bool VehicleHangar::HasAmmo() const
{
    // One ammunition slot with a single shell is enough. Without any ammunition items the result
    // is false.
    return std::ranges::any_of(m_installedConsumables.GetListBySlotType<IConsumable>(ConsumableSlotType::Ammunition),
        [](const auto& shells) { return shells->Amount()->Whole() > 0; });
}

Status VehicleHangar::GetConsumableStatus(int id) const
{
    // Bought has two meanings. For a paint it means owned but not on the vehicle, as a paint in a
    // slot is Installed. Other items are Bought when they are in a slot. BuyConsumable relies on
    // this difference.
    if (Ref<IConsumable> item = m_installedConsumables.GetByID(id))
        return IsPaint(item->SlotType()) ? KV::Status::Installed : KV::Status::Bought;
    return HasConsumable(id) ? KV::Status::Bought : KV::Status::Unlocked;
}

// Requests to the store

/// A press to buy never sells, and one to sell never buys, if the item has come or gone since the player was asked.
void VehicleHangar::BuyConsumable(const Params& parameters)
{
    const int wanted = PickByName<Message::BuyConsumable, int>(parameters, "count");
    int id = PickByValue<int>(parameters);
    ConsumableSlotType slotType = PickByValue<ConsumableSlotType>(parameters);
    KV::Status status = GetConsumableStatus(id);
    // An ordinary item goes by what the vehicle has now: one is sold if it is there, otherwise one
    // is bought. If the sender asked for 1 but the item has arrived in the meantime, count is -1,
    // the two differ, and nothing is sent. A wanted count of 0 accepts either direction.
    int count = status == KV::Status::Bought ? -1 : 1;
    // Ammunition is traded in quantities, so the sender's count is used as it is, with its sign:
    // 20 buys twenty and -20 sells twenty.
    if (slotType == ConsumableSlotType::Ammunition)
        count = wanted;
    else if (IsPaint(slotType))
    {
        // The paint is already on the vehicle, so there is nothing to buy or install.
        if (status == KV::Status::Installed)
            return;
        // An owned paint is put on with a count of 0, which costs no new purchase. One that is not
        // owned is bought.
        count = status == KV::Status::Bought ? 0 : 1;
    }
    else if (wanted && wanted != count)
        return;
    // An item is sold from the slot that holds it. The shop may have another slot selected.
    Ref<IConsumable> sold = count < 0 ? m_installedConsumables.GetByID(id) : nullptr;
    BuySellConsumables(
        {Line(id, sold ? sold->SlotID() : PickByName<Message::BuyConsumable, int>(parameters, "slotId"), count)},
        false);
}

void VehicleHangar::BuySellConsumables(Lines lines, bool autoBuy)
{
    // Moves the lines that only install to the front and keeps the order within both groups.
    // Counts of 0, 5, 0, -1 become 0, 0, 5, -1, and `bought` then points to the 5.
    auto bought = std::stable_partition(
        lines.begin(), lines.end(), [](const auto& line) { return line->template Get<int>(2) == 0; });
    if (bought != lines.begin())
        InstallConsumables(Lines(lines.begin(), bought));
    // Sales travel in the Buy request too, and the sign of the count tells them apart. The request
    // is sent even if all the lines were installs, with an empty list.
    Event(Message::StoreAction,
        {StoreActionType::Buy, StoreItemType::Consumable, m_id, Lines(bought, lines.end()), autoBuy});
}

void VehicleHangar::InstallConsumables(const Lines& lines)
{
    Event(Message::StoreAction, {StoreActionType::Install, StoreItemType::Consumable, m_id, lines});
}

void VehicleHangar::InstallConsumable(int id, int count)
{
    // Sends the id and the count as plain values, without a slot. InstallConsumables sends lines,
    // which name the slot.
    Event(Message::StoreAction, {StoreActionType::Install, StoreItemType::Consumable, m_id, id, count});
}

void VehicleHangar::BuyModule(ModuleType type)
{
    VehicleModule& module = m_modules.Item(type);
    // There is no further level to buy, so the request ends here with a log entry.
    if (module.IsMaxUpgrade())
        return m_logger->Error("Module status is " + NameOf(module.Status()) + "!!!");
    // While an upgrade is running, the same press speeds it up. Otherwise it buys an upgrade.
    Event(Message::StoreAction,
        {module.InProgress() ? StoreActionType::Boost : StoreActionType::Buy, StoreItemType::Module, m_id,
            Lines{New<UniversalParams>(Params{type})}});
}

// The store's answers

void VehicleHangar::StoreCallBack(const Params& parameters)
{
    // The check applies only if the answer carries an int. An answer without one is taken as meant
    // for this vehicle.
    if (Holds<int>(parameters) && PickByValue<int>(parameters) != m_id)
        return;   // the answer is for another vehicle
    StoreActionType action = PickByValue<StoreActionType>(parameters);
    StoreItemType item = PickByValue<StoreItemType>(parameters);
    // Of the answers about modules, only a successful boost is handled here. Answers about whole
    // vehicles, such as those that Research and Unlock announce, have no effect in this method.
    if (item == StoreItemType::Module && action == StoreActionType::SuccessBoost)
    {
        VehicleModule& module = m_modules.Item(PickByValue<ModuleType>(parameters));
        m_logger->Log("SuccessBoost: {0}, lvl: {1}", module.Type(), module.CurrentLevel()->ToString());
        module.EndUpgrade(true);
    }
    else if (item == StoreItemType::Consumable && Holds<Lines>(parameters))
        ConsumableStoreCallback(PickByValue<Lines>(parameters), action, PickByValue<bool>(parameters));
}

/// `isApplied` means that the answer included this vehicle's profile record, so the amounts are already up to date.
void VehicleHangar::ConsumableStoreCallback(const Lines& lines, StoreActionType action, bool isApplied)
{
    // A purchase and a sale follow the same path from here on, because the count says by how much
    // the amount changes. An install is marked, since it may replace another item.
    bool isInstall = action == StoreActionType::Install;
    if (!isInstall && action != StoreActionType::SuccessBuy && action != StoreActionType::SuccessSell)
        return;
    UIConsumables items;
    // A line whose id is unknown is left out, and the others are still handled.
    for (const Ref<UniversalParams>& line : lines)
        if (Ref<IConsumableHangar> item = OwnedOrNew(line->Get<int>(0)))
        {
            // Applying the lines again would count them twice: if 10 shells became 15 through the
            // profile record, adding the 5 once more would give 20.
            if (!isApplied)
                ApplyAnswer(item, line->Get<int>(1), line->Get<int>(2), isInstall);
            items.push_back(item.As<IUIConsumable>());
        }
    // One event covers the whole answer. It is sent even if the amounts were already up to date,
    // so listeners hear of the items either way.
    Event(Message::ConsumableBought, {items, true});
}

void VehicleHangar::ApplyAnswer(Ref<IConsumableHangar> item, int slotID, int count, bool isInstall)
{
    Ref<IConsumableHangar> old = m_installedConsumables.GetBySlot(slotID).As<IConsumableHangar>();
    if (old && old->ID() == item->ID())
    {
        // The count is a change and not a new total: with 10 held, -4 leaves 6, while -10 leaves 0
        // and removes the item from its slot.
        if (count + old->Amount()->Whole() > 0)
            old->ChangeAmount(count, false);
        else
            RemoveConsumable(old, false);
        return;
    }
    // On an install, the item that gives way is lost for good and its end is announced, unless it
    // is a paint. A paint leaves the slot but remains in m_paints and can be put on again.
    if (old)
        RemoveConsumable(old, isInstall && !IsPaint(old->SlotType()));
    // An install fills the slot whatever was in it before. A purchase fills it only if it was
    // empty.
    if (!old || isInstall)
        OnInstallConsumable(slotID, item, count, 0, 0, true);
}

bool VehicleHangar::BuySellConsumableStoreCallback(const IConsumable& consumable, int count)
{
    Ref<IConsumableHangar> installed = m_installedConsumables.GetByID(consumable.ID()).As<IConsumableHangar>();
    // The count is again a change: 3 installed and -3 leave none. If something would be left, the
    // amount is not adjusted here.
    if (installed && count + installed->Amount()->Whole() <= 0)
        RemoveConsumable(installed, false);
    // The local reference still holds the item after its removal, so the result describes the
    // state before the call.
    return !installed;
}

Ref<IConsumableHangar> VehicleHangar::OwnedOrNew(int id) const
{
    // An owned paint is returned as the object that the vehicle already has. For other ids the
    // definition supplies a working item, and an unknown id gives null, which the caller has to
    // check.
    if (HasConsumable(id))
        return m_paints.Get(id);
    Ref<IConsumableEntity> definition = m_mainData->GetConsumableByID(id);
    return definition ? definition->GetWorkConsumable() : nullptr;
}

// Installed and owned items

void VehicleHangar::OnInstallConsumable(
    int slotID, int consumableID, int count, int countBase, int deathTime, bool recalculate)
{
    // An id that the main data does not know leaves the vehicle unchanged.
    if (Ref<IConsumableEntity> definition = m_mainData->GetConsumableByID(consumableID))
        OnInstallConsumable(slotID, definition->GetWorkConsumable(), count, 0, deathTime, recalculate);
}

void VehicleHangar::OnInstallConsumable(
    int slotID, Ref<IConsumableHangar> consumable, int count, int countBase, int deathTime, bool recalculate)
{
    consumable->ChangeAmount(count, true);
    consumable->ChangeStatus(KV::Status::Bought);
    consumable->SetDeathTime(deathTime);
    if (slotID >= 0)
        m_installedConsumables.AddBySlot(slotID, consumable);
    // Items of a type that does not change the vehicle leave the calculated parameters valid.
    if (recalculate && ChangesVehicle(consumable->SlotType()))
        RefreshParameters();
    // Called for every kind of item, as AddBoughtConsumable itself turns away what is not a paint.
    // It needs the end time that was set above.
    AddBoughtConsumable(consumable, consumable->DeathTime());
}

void VehicleHangar::AddBoughtConsumable(Ref<IConsumableHangar> consumable, double deathTime)
{
    // Other items count as owned only through their slot, so they are not recorded here.
    if (!IsPaint(consumable->SlotType()))
        return;
    consumable->SetUnit(*this);
    m_paints.Add(consumable, Cut(deathTime));
    // One routine looks after all the paints, so a paint added later needs no routine of its own.
    // An end time of 0 means that the paint does not expire.
    if (deathTime > 0 && !m_lifeTimes.IsRunning())
        m_lifeTimes = m_routineManager->StartStaticRoutine(*this, EndLifeTimes());
}

/// Removes expired items, at most one a second.
Routine VehicleHangar::EndLifeTimes()
{
    // The loop has no end of its own and goes on when no paints are left. If three paints expire
    // together, the last goes about two seconds after the first.
    while (true)
    {
        if (Ref<IConsumableHangar> expired = m_paints.TakeEnded())
            RemoveConsumable(expired, true);
        co_await Seconds(1);
    }
}

Ref<IConsumable> VehicleHangar::GetBoughtConsumable(int id) const
{
    // A miss is logged only if the vehicle owns other paints. With none at all, the lookup passes
    // silently.
    if (!m_paints.IsEmpty() && !HasConsumable(id))
        m_logger->Error("Try get bought consumables {0}: == NULL, vehicle: {1}", id, m_id);
    return m_paints.Get(id);
}

void VehicleHangar::RemoveConsumable(Ref<IConsumableHangar> consumable, bool fromStorage)
{
    int id = consumable->ID();
    int slotID = consumable->SlotID();
    // The object passed in may not be the one in the slot, for example when it was newly made for
    // the same id. The slot is then found through the id.
    if (slotID == -1)
        if (Ref<IConsumable> installed = m_installedConsumables.GetByID(id))
            slotID = installed->SlotID();
    if (Ref<IConsumable> held = m_installedConsumables.GetBySlot(slotID); held && held->ID() == id)
        m_installedConsumables.RemoveBySlot(slotID);   // only if no other item has taken the slot
    if (fromStorage)
        RemoveBoughtConsumable(id);
    // Comes last, so listeners that look at the vehicle find the slot and the ownership already
    // cleared.
    OnRemoveConsumable(id, fromStorage);
}

void VehicleHangar::OnRemoveConsumable(int id, bool death)
{
    RefreshParameters();
    if (!death)
        return;
    // Sent through the store and not through the vehicle's own bus. It carries the definition from
    // the main data, as the owned item has already been removed.
    m_store->Event(
        Message::ConsumableDeath, {id, UIConsumables{m_mainData->GetConsumableByID(id).As<IUIConsumable>()}});
}

// Auto-refill after a battle

/// Ammunition is always refilled.
std::optional<OrderedMap<int, bool>> VehicleHangar::GetAutoBuy(ConsumableSlotType slotType) const
{
    const bool isOn = m_refillsConsumables;
    if (slotType == ConsumableSlotType::Ammunition)
        return {{{SlotId::FirstAmmunition, true}, {SlotId::SecondAmmunition, true}}};
    if (slotType == ConsumableSlotType::Consumables)
        return {{{SlotId::FirstConsumable, isOn}, {SlotId::SecondConsumable, isOn}, {SlotId::ThirdConsumable, isOn}}};
    return {};
}

void VehicleHangar::SetAutoBuyResponse(ConsumableSlotType slotType, bool value, int slotID)
{
    // Other slot types are ignored. For ammunition there is no choice to store.
    if (slotType == ConsumableSlotType::Consumables)
        m_refillsConsumables = value;
}

void VehicleHangar::SetAutoBuy(ConsumableSlotType slotType, bool value, int slotID)
{
    if (slotType != ConsumableSlotType::Consumables)
        return;
    // The choice takes effect at once, without waiting for the server.
    SetAutoBuyResponse(slotType, value, slotID);
    Json choice = Json::Object({{"slotType", int(slotType)}, {"autoRefill", value}, {"slotId", slotID}});
    // The form holds strings, so the choice is written out as JSON text, a list with one object in
    // it.
    OrderedMap<std::string, std::string> form{{"unitId", std::to_string(m_id)}, {"json", Json::List({choice}).Write()}};
    const Params request{DataType::Server, DataKey::AutoRefill, form};
    Event(Message::DataRequest, request);
    // Event serves the vehicle's subscribers, and the data handler is told directly. Research
    // reaches it in another way, by subscribing it for a moment.
    Tell(*m_dataHandler, Message::DataRequest, request);
}

void VehicleHangar::OnModuleUpgrade(VehicleModule& module, bool boosted, bool start)
{
    // Comes before the events, so a listener that reads the parameters gets them with the module's
    // new state.
    RefreshParameters();
    Event(Message::ModuleBought, {m_id, Ref(module), boosted, start});
    // The dispatcher is also told directly, with the same two flags, so that the player can be
    // notified.
    Tell(*m_notificationDispatcher, Message::Notification,
        {NotificationType::Module, NotificationState::Warning, boosted, start, m_id});
}
}
