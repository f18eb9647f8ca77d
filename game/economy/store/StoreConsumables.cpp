/*
 * Turns store actions on camouflages, decals and other consumables into server requests, and the
 * answers into callbacks. OnStoreAction narrows the entries to one kind, then installs them or
 * lets BuySellConsumablesRequest sort them by amount and test the balance. A request carries its
 * entries along, and the answer handlers read them from the answer under the same name. Only the
 * vehicles on automatic refill are remembered in between: noted before the request, removed by the
 * answer or when nothing is traded.
 */
#include "game/economy/store/StoreConsumables.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Json.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Shortfall.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StoreConsumables)

namespace
{
/// What a request is for. Paints have requests of their own.
struct Kind
{
    ConsumableSlotType slots;
    DataKey buy, install;
    const char* idField;   // in the form of a request that names one item
};
// Narrow goes through the rows in order, so an earlier row wins over a later one. The last row
// must stay the consumables, since KindOf falls back to it.
constexpr Kind kinds[] = {
    {ConsumableSlotType::Camouflages, DataKey::BuyCamouflage, DataKey::InstallCamouflage, "camouflageId"},
    {ConsumableSlotType::BodyKits, DataKey::BuyDecal, DataKey::InstallDecal, "decalId"},
    {ConsumableSlotType::Consumables, DataKey::BuyConsumable, DataKey::InstallConsumable, "consumableId"},
};

/// Slot types without requests of their own go with the consumables.
const Kind& KindOf(ConsumableSlotType slots)
{
    // Ammunition, for example, has no row, so the search runs to the end and the last row answers.
    const Kind* found = std::ranges::find(kinds, slots, &Kind::slots);
    return found == std::end(kinds) ? kinds[std::size(kinds) - 1] : *found;
}

// Place 0 of an entry is the consumable's id, which Get reads when no place is named. So {7, 2,
// -3} sells three of consumable 7 from slot 2.
constexpr int slotPlace = 1;
int SlotOf(const UniversalParams& entry) { return entry.Get<int>(slotPlace); }
int AmountOf(const UniversalParams& entry) { return entry.Get<int>(2); }
}

void StoreConsumables::Reaction(Message message, Params& parameters)
{
    if (message == Message::StoreAction && PickByValue<StoreItemType>(parameters) == StoreItemType::Consumable)
        return OnStoreAction(parameters);
    if (message != Message::DataResponse)
        return;
    const DataKey key = PickByValue<DataKey>(parameters);
    for (const Kind& kind : kinds)
        if (key == kind.buy)
            BuyConsumablesByResponse(parameters);
        else if (key == kind.install)
            InstallConsumablesByResponse(parameters);
}

// The id is kept where the current unit's id is, so setting either one replaces the other.
int StoreConsumables::CurrentConsumableID() const { return CurrentUnitID(); }

void StoreConsumables::SetCurrentConsumableID(int id) { SetCurrentUnitID(id); }

// Requests

void StoreConsumables::OnStoreAction(const Params& action)
{
    Entries entries = PickByValue<Entries>(action);
    if (entries.empty())
        return;
    const int vehicleID = PickByValue<int>(action);
    const ConsumableSlotType kind = Narrow(entries);
    if (PickByValue<StoreActionType>(action) == StoreActionType::Install)
        InstallConsumablesRequest(vehicleID, entries, kind);
    else if (PickByValue<StoreActionType>(action) == StoreActionType::Buy)
    {
        // The vehicle is noted before the request, because BuySellConsumablesRequest takes it off
        // again when nothing is left to buy or sell.
        if (kind == ConsumableSlotType::Consumables && PickByValue<bool>(action))
            m_consAutoBuyUnitIDs.push_back(vehicleID);
        BuySellConsumablesRequest(vehicleID, entries, kind);
    }
}

/// Moves entries into slots that fit them, and keeps one kind only: camouflages, else decals, else all. Returns it.
ConsumableSlotType StoreConsumables::Narrow(Entries& entries) const
{
    std::map<ConsumableSlotType, Entries> ofKind;
    for (const Ref<UniversalParams>& entry : entries)
    {
        const ConsumableSlotType own = ItemOf(*entry)->SlotType();
        // A slot of the wrong type gives way to the one that the slot table names for the item's
        // own type. The entry is changed through its reference, so other holders of it see the new
        // slot too.
        if (m_mainData->Slots().TypeOf(SlotOf(*entry)) != own)
            entry->parameters.at(slotPlace) = m_mainData->Slots().IdOf(own);
        ofKind[KindOf(own).slots].push_back(entry);
    }
    // With one camouflage and two kinds of shells in the list, the camouflage row is found first
    // and the shells are dropped without a request.
    for (const Kind& kind : kinds)
        if (ofKind.contains(kind.slots))
        {
            entries = ofKind[kind.slots];
            return kind.slots;
        }
    return ConsumableSlotType::Consumables;
}

Ref<IConsumableHangar> StoreConsumables::ItemOf(const UniversalParams& entry) const
{
    return m_mainData->GetConsumableByID(entry.Get<int>()).As<IConsumableHangar>();
}

/// The price of a purchase, less the refund for the whole load that it replaces. A replaced paint stays owned.
Ref<CurrencyValue> StoreConsumables::CostOf(const UniversalParams& entry, const IUnitHangar& vehicle) const
{
    // The sum is worked out in place, so the price is cloned first to leave the item's own price
    // as it was.
    Ref<CurrencyValue> cost = ItemOf(entry)->CurrentPrice()->Clone();
    cost->Multiply(AmountOf(entry));
    if (IsPaint(ItemOf(entry)->SlotType()))
        return cost;
    Ref<IConsumableHangar> held = vehicle.InstalledConsumables().GetBySlot(SlotOf(entry)).As<IConsumableHangar>();
    // Ten pieces at 50 cost 500. If the slot holds four of another consumable that sell at 30 each
    // in the same currency, 120 comes off and 380 remains. More of the same consumable replaces
    // nothing, so it brings no refund.
    if (held && held->ID() != entry.Get<int>() && held->SellPrice()->Type() == cost->Type())
        cost->ChangeAmount(-held->SellPrice()->Amount() * held->Amount()->Whole());
    return cost;
}

/// What the balance lacks for a purchase. Each entry is tested alone; the server tests their sum.
Ref<CurrencyValue> StoreConsumables::LackFor(const UniversalParams& entry, const IUnitHangar& vehicle) const
{
    return AmountOf(entry) > 0 ? Shortfall(m_profile->Balance(), *CostOf(entry, vehicle)) : nullptr;
}

void StoreConsumables::BuySellConsumablesRequest(int vehicleID, const Entries& entries, ConsumableSlotType kind)
{
    const Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(vehicleID);
    Entries installed, traded;
    Ref<CurrencyValue> missing;
    // Purchases that can't be paid are left out of the trade. Of several lacks one is kept: a
    // later one replaces an earlier one, except that 300 missing gold is not replaced by 5000
    // missing in another currency.
    for (const Ref<UniversalParams>& entry : entries)
        if (AmountOf(*entry) == 0)
            installed.push_back(entry);
        else if (auto lack = LackFor(*entry, *vehicle))
            missing = missing && missing->IsGold() && !lack->IsGold() ? missing : lack;   // gold comes first
        else if (AmountOf(*entry) > 0 || !IsPaint(ItemOf(*entry)->SlotType()))   // paint can't be sold
            traded.push_back(entry);

    if (!installed.empty())
        InstallConsumablesRequest(vehicleID, installed, kind);
    if (!traded.empty())
        return Request(KindOf(kind).buy, vehicleID, traded);
    std::erase(m_consAutoBuyUnitIDs, vehicleID);   // no answer will come
    // A list of installations alone is no failure. A list that only tries to sell paint is one,
    // though no money is missing, and ReportFailure then gets null.
    if (missing || installed.empty())
        ReportFailure(missing);
}

void StoreConsumables::ReportFailure(Ref<CurrencyValue> missing)
{
    const Params failure{StoreActionType::BuyFail, StoreItemType::Consumable};
    if (!missing)
        return m_commonStore->Event(Message::StoreCallBack, failure);
    m_commonStore->NotEnoughMoney(missing);
    StaticContainer::Instance().Event(Message::StoreCallBack, failure);
}

void StoreConsumables::InstallConsumablesRequest(int vehicleID, const Entries& entries, ConsumableSlotType kind)
{
    Request(KindOf(kind).install, vehicleID, entries);
}

void StoreConsumables::Request(DataKey key, int vehicleID, const Entries& entries)
{
    Json list = Json::List();
    for (const Ref<UniversalParams>& entry : entries)
        list.Items().push_back(entry->ToConsumableJson());
    m_commonStore->Event(Message::DataRequest,
        {DataType::Server, key, Numbers{{"unitId", vehicleID}}, Texts{{"json", list.Write()}},
            Objects{{"consumables", entries}}});
}

// Answers

void StoreConsumables::BuyConsumablesByResponse(const Params& answer)
{
    // Without a list, the request named one item in its form. With one, the sign of the last
    // amount names the whole answer, so 5 followed by -3 counts as a sale. The list must not be
    // empty; BuySellConsumablesRequest sends only filled ones.
    const Value entries = PickByValue<Objects>(answer).Get("consumables");
    if (!PickByValue<bool>(answer))
        Log::Error("Сервак не позволил купить расходки!");
    else if (!entries.Is<Entries>())
        ReportSingle(answer);
    else if (const int last = AmountOf(*entries.As<Entries>().back()); last != 0)
        ReportEntries(last > 0 ? StoreActionType::SuccessBuy : StoreActionType::SuccessSell, answer);

    // This runs after a refusal too, or the vehicle would go on waiting. Erasing is part of the
    // test: an ordinary purchase removes nothing and stops there, and with refills for three
    // vehicles under way only the third answer refreshes the hangar.
    Ref<IUnitHangar> vehicle = AnsweredUnit(answer);
    if (vehicle && std::erase(m_consAutoBuyUnitIDs, vehicle->ID()) > 0 && m_consAutoBuyUnitIDs.empty())
    {
        m_mainData->BeforeHangarEnter();
        vehicle->RefreshParameters();
    }
}

void StoreConsumables::InstallConsumablesByResponse(const Params& answer)
{
    if (!PickByValue<bool>(answer))
        return Log::Error("Сервак не позволил установить расходки!");
    if (PickByValue<Objects>(answer).Has("consumables"))
        ReportEntries(StoreActionType::Install, answer);
}

/// The callback's flag says that the answer has brought the vehicles' records, which hold the new amounts already.
void StoreConsumables::ReportEntries(StoreActionType action, const Params& answer)
{
    Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    const bool isApplied = document && document->Data()["profileChanges"].Find("Tavro");
    if (Ref<IUnitHangar> vehicle = AnsweredUnit(answer))
        ReportTo(
            *vehicle, {action, StoreItemType::Consumable, PickByValue<Objects>(answer).At("consumables"), isApplied});
}

/// For a request that names one consumable in its form instead of a list.
void StoreConsumables::ReportSingle(const Params& answer)
{
    // The search has to find a row, since its result is used without a test. The caller comes here
    // only with a buy key from the table.
    const char* field = std::ranges::find(kinds, PickByValue<DataKey>(answer), &Kind::buy)->idField;
    const Numbers fields = PickByValue<Numbers>(answer);
    if (!fields.Has(field))
        return;
    Ref<UniversalParams> entry = New<UniversalParams>(Params{fields.At(field), 0, 1});
    m_profile->ChangeBalance(*ItemOf(*entry)->CurrentPrice());
    m_commonStore->Event(
        Message::StoreCallBack, {StoreActionType::SuccessBuy, StoreItemType::Consumable, Entries{entry}});
}
}
