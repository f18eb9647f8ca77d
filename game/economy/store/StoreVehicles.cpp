/*
 * Carries out the research, purchase and sale of vehicles, one request at a time. Request keeps
 * the vehicle's id as pending, and until the answer has reset it to Store::noUnit, IsBusy turns
 * further requests away. A sale first stops at a question and goes on in OnSaleDecided. OnAnswer
 * frees the store, then has the vehicle's status changed and the messages sent that let the other
 * parts of the game follow.
 */
#include "game/economy/store/StoreVehicles.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/economy/store/Store.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StoreVehicles)

namespace
{
Ref<CurrencyValue> PriceToPay(const IUnitHangar& unit)
{
    Ref<CurrencyValue> reduced = unit.SalePrice();
    return reduced ? reduced : unit.CurrentPrice();
}

/// Names what goes with the car. Hot shells alone bring nothing.
std::string SaleQuestion(const IUnitHangar& unit)
{
    // Only golden ammunition counts, by pieces and not by slots: loads of 12 and 8 put 20 into the
    // text.
    int hotShells = 0;
    for (const Ref<IConsumable>& item : unit.InstalledConsumables().GetList())
        if (item->SlotType() == ConsumableSlotType::Ammunition && item->IsGolden())
            hotShells += item->Amount()->Whole();
    const std::string question = KELGUI::Localize("UI_Unit_Sell_Message");
    return hotShells == 0 ? question : question + " " + KELGUI::Localize("UI_Unit_Sell_HotShells", hotShells);
}
}

void StoreVehicles::Init(IStore& store)
{
    SubStore::Init(store);
    // The two subscriptions run in opposite directions: the interface hears this store's own
    // events, such as those of OpenTree, while this store hears the bank's.
    AddSubscriber(m_ui.TheRef());
    m_bank->AddSubscriber(*this);
}

void StoreVehicles::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::StoreAction:
        if (PickByValue<StoreItemType>(parameters) == StoreItemType::Vehicle)
            OnStoreAction(PickByValue<StoreActionType>(parameters), PickByValue<int>(parameters));
        return;
    case Message::DataResponse:
        return OnAnswer(parameters);
    case Message::UnitHangarSelected:
        return AddSubscriber(m_commonStore->CurrentUnit());
    case Message::BuyUnit:
        return ActByStatus(PickByValue<int>(parameters), PickByValue<bool>(parameters));
    case Message::MessageBoxResult:
        if (PickByValue<MessageBoxType>(parameters) == MessageBoxType::UnitSell)
            OnSaleDecided(PickByValue<bool>(parameters));
        return;
    default:
        return;
    }
}

void StoreVehicles::OnStoreAction(StoreActionType action, int id)
{
    if (action == StoreActionType::Buy)
        BuyUnit(id);
    else if (action == StoreActionType::Sell)
        SellUnit(id);
    else if (action == StoreActionType::Examine)
        ResearchUnit(id);
}

void StoreVehicles::ActByStatus(int id, bool opensTree)
{
    Ref<IUnitHangar> unit = m_mainData->GetUnitHangar(id);
    if (!unit)
        return Log::Error("(BuyUnit) Unit == NULL O__o, " + std::to_string(id));
    // The flag matters only in the two middle states: an unlocked vehicle is researched and an
    // examined one bought, unless the caller wants the tree. A locked one can only be shown there,
    // and a bought one is put up for sale whatever the flag.
    switch (unit->Status())
    {
    case Status::Locked:
        return OpenTree(*unit);
    case Status::Unlocked:
        return opensTree ? OpenTree(*unit) : ResearchUnit(id);
    case Status::Examined:
        return opensTree ? OpenTree(*unit) : BuyUnit(id);
    case Status::Bought:
        return SellUnit(id);
    default:
        return;
    }
}

void StoreVehicles::OpenTree(const IUnitHangar& unit)
{
    Event(Message::LockUI, {false});
    Event(Message::LayoutRequest, {VNPage::Tree, unit.ID(), unit.Bloc()});
}

// Requests

bool StoreVehicles::IsBusy(const char* operation) const
{
    const int pending = CurrentUnitID();
    if (pending != Store::noUnit)
        Log::Error(Format("DataRequest {0} RETURN: {1}", operation, pending));
    return pending != Store::noUnit;
}

void StoreVehicles::Request(DataKey key, const Numbers& fields)
{
    // The fields must hold a unitId. It is kept before the event goes out, since an answer handled
    // inside the event resets it, and keeping it afterwards would leave the store busy.
    SetCurrentUnitID(fields.At("unitId"));
    m_commonStore->Event(Message::DataRequest, {DataType::Server, key, fields});
}

void StoreVehicles::BuyUnit(int id)
{
    if (IsBusy("BuyVehicle"))
        return;
    // The slot is tested before the money, so a player who lacks both is offered a slot first.
    // Once the limit is reached there is only a notice.
    if (m_profile->HasFreeHangarSlot())
    {
        if (m_commonStore->RequireMoney(*PriceToPay(*m_mainData->GetUnitHangar(id))))
            Request(DataKey::BuyUnit, {{"unitId", id}, {"fillClip", 1}});
        else
            m_commonStore->Event(Message::StoreCallBack, {DataType::UI, DataKey::BuyUnit, StoreItemType::Vehicle});
    }
    else if (m_profile->HasMaxSlots())
        KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::Notification, "UI_MB_Max_Slots_Title", "UI_MB_Max_Slots_Text", "UI_OK"});
    else
        m_commonStore->Event(Message::MessageBox,
            {MessageBoxType::BuySlot, "UI_MB_No_Hangar_Slots_Title", "UI_MB_BuySlot_Message", "UI_MB_Buy",
                "UI_MB_Cancel", m_profile->HangarSlotPrice()});
}

void StoreVehicles::ResearchUnit(int id)
{
    if (!IsBusy("ResearchVehicle") && m_commonStore->RequireMoney(*PriceToPay(*m_mainData->GetUnitHangar(id))))
        Request(DataKey::ResearchUnit, {{"unitId", id}});
}

void StoreVehicles::SellUnit(int id)
{
    if (IsBusy("SellVehicle"))
        return;
    // The count includes the vehicle to be sold: with one left the sale stops here, with two it
    // goes on.
    if (m_mainData->MyUnits().size() < 2)
        return m_commonStore->Event(Message::MessageBox,
            {MessageBoxType::Notification, "UI_MB_LastUnitSell_Title", "UI_MB_LastUnitSell_Text", "UI_Ok"});

    m_unitForSale = m_mainData->GetUnitHangar(id);
    // The box shows load and vehicle as one sum for each currency. A load worth 300 in the
    // vehicle's currency and 20 gold, with a vehicle that sells at 5000, gives 5300 and 20 gold.
    Ref<Currency> refund = m_unitForSale->ConsumeblesCost();
    refund->Item(m_unitForSale->SellPrice()->Type()).ChangeAmount(m_unitForSale->SellPrice()->Amount());
    m_commonStore->Event(Message::MessageBox,
        {MessageBoxType::UnitSell, "UI_Unit_Sell_Title", SaleQuestion(*m_unitForSale), "UI_MB_Sell", "UI_MB_Cancel",
            refund, m_unitForSale});
}

void StoreVehicles::OnSaleDecided(bool accepted)
{
    // The vehicle is taken out whatever the player chose, so a second result finds nothing to
    // sell. IsBusy is asked again because another request may have started while the box was open.
    Ref<IUnitHangar> unit = std::exchange(m_unitForSale, {});
    if (unit && accepted && !IsBusy("SellVehicle"))
        Request(DataKey::SellUnit, {{"unitId", unit->ID()}});
}

// Answers

void StoreVehicles::OnAnswer(const Params& answer)
{
    static const std::map<DataKey, void (StoreVehicles::*)(IUnitHangar&)> appliers = {
        {DataKey::ResearchUnit, &StoreVehicles::Researched}, {DataKey::BuyUnit, &StoreVehicles::Bought},
        {DataKey::SellUnit, &StoreVehicles::Sold}};

    const DataKey key = PickByValue<DataKey>(answer);
    const bool success = PickByValue<bool>(answer);
    if (auto applier = appliers.find(key); applier != appliers.end())
    {
        // Reset on a refusal too, and before the vehicle changes, so that a listener can start the
        // next request at once.
        SetCurrentUnitID(Store::noUnit);
        if (Ref<IUnitHangar> unit = AnsweredUnit(answer); unit && success)
            (this->*applier->second)(*unit);
    }
    else if (key == DataKey::UnlockVehicle && success && !ApplyUnlock(answer))
        return;
    // Refusals and the answers to other stores' requests come through here as well; only a granted
    // unlock without a list of vehicles does not.
    m_commonStore->Event(Message::BalanceChanged);
}

void StoreVehicles::Researched(IUnitHangar& unit)
{
    unit.Research();
    Announce(unit);
}

void StoreVehicles::Bought(IUnitHangar& unit)
{
    unit.ChangeStatus(Status::Bought);
    m_commonStore->Event(Message::StoreCallBack, {StoreActionType::SuccessBuy, StoreItemType::Vehicle, unit.ID()});
    Announce(unit);
    unit.Init();
    m_profile->ChangeBalance(*unit.SellPrice());
}

void StoreVehicles::Sold(IUnitHangar& unit)
{
    // Back to examined, so that ActByStatus leads to a purchase next time, without new research.
    unit.ChangeStatus(Status::Examined);
    m_profile->ChangeBalance(*unit.SellPrice());
    m_commonStore->Event(
        Message::StoreCallBack, {StoreActionType::SuccessSell, StoreItemType::Vehicle, true, unit.ID()});
    unit.InstalledConsumables().RemoveAll(true);
    unit.RefreshParameters();
    // Despite its name, the message also follows a sale and an unlock, so a listener has to read
    // the vehicle's status.
    m_commonStore->Event(Message::UnitBought, {Ref(unit)});
    // Removal comes last, because listeners to the messages above may still look the vehicle up by
    // its id.
    if (unit.IsHidden())
        m_mainData->RemoveVehicle(unit.ID());
}

/// Returns whether the answer names the vehicles to unlock.
bool StoreVehicles::ApplyUnlock(const Params& answer)
{
    // Here unitId is a list among the objects, not the single number that the requests send. An
    // empty list is accepted and unlocks nothing.
    const Value ids = PickByValue<Objects>(answer).Get("unitId");
    if (!ids.Is<std::vector<int>>())
    {
        Log::Error("Unlock response: NULL");
        return false;
    }
    for (int id : ids.As<std::vector<int>>())
    {
        Ref<IUnitHangar> unit = m_mainData->GetUnitHangar(id);
        unit->Unlock();
        m_commonStore->Event(Message::UnitBought, {unit});
    }
    return true;
}

void StoreVehicles::Announce(IUnitHangar& unit)
{
    m_commonStore->Event(Message::UnitBought, {Ref(unit)});
    // The bank hears of research and purchases this way; Sold and ApplyUnlock send the message
    // through the common store alone.
    Tell(*m_bank, Message::UnitBought, {Ref(unit)});
}
}
