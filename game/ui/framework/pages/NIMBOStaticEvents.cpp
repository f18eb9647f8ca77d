/*
 * Translates between the message bus and UI events and keeps the shared UI state in step with
 * them. Reaction turns a bus message into a UI event and tags it; KELEventHandler first applies an
 * event to the shared state through the table in Changes and then sends it to the bus, unless the
 * tag shows that it came from there. The table's handlers write to the object that Data() returns
 * and to members such as the current slot and the end of the sale. DataInited switches these
 * handlers on, and ToHangar switches them off.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/pages/NIMBOHangarData.h"
#include "game/ui/framework/pages/NIMBOStatic.h"

using namespace engine;

namespace KV
{
namespace
{
using Source = KELDebug::Source;

/// Marks an event that came from a message, so that it isn't converted back.
constexpr const char* fromModel = "FromModel";
}

// Bus messages to UI events

void NIMBOStatic::Reaction(Message message, Params& parameters)
{
    if (message == Message::Button || message == Message::Axis)
        return;
    // The call filters and also changes state: the player's own vehicle is already stored as
    // current when its event is raised, while the creation of another player's vehicle goes no
    // further.
    if (message == Message::UnitBattleCreated && !TakeBattleUnit(PickByValue<IUnitBehaviour>(parameters)))
        return;
    const KELEvent event = m_converter.Dictionary().Get(message, KELEvent::None);
    if (event == KELEvent::None)
        return;
    // Requests and responses between the services and the game server don't concern the windows.
    const bool isData = event == KELEvent::DataResponse || event == KELEvent::DataRequest;
    if (isData && PickByValue<DataType>(parameters) != DataType::UI)
        return;

    if (std::ranges::find(m_debugMessages, message) != m_debugMessages.end())
        Log::Error(Format("UI Reaction on '{0}' with parameters: {1}", message, ToFullString(parameters)));
    Ref<KELParams> param = KELParams::New(parameters);
    // The tag has to be in place before the event is raised. Without it KELEventHandler would send
    // the event back to the bus, and the message could go round in a loop.
    param->AddByID(fromModel, true);
    KELGUI::Event(event, *param);
}

/// Returns false for another player's vehicle.
bool NIMBOStatic::TakeBattleUnit(const Ref<IUnitBehaviour>& unit)
{
    constexpr int firstThatLaysOut = 3;
    if (!unit || !unit->IsMine())
        return false;
    m_currentBattleUnit = unit;
    // The first two own vehicles are only stored; the third and each later one also request the
    // battle layout. ToHangar starts the count at 0 again.
    if (++m_ownVehicleCount >= firstThatLaysOut)
        KELGUI::Event(KELEvent::LayoutRequest, {VNPage::Battle});
    return true;
}

// UI events change the shared state and are sent on as bus messages

void NIMBOStatic::KELEventHandler(KELEvent event, KELParams& param)
{
    // DataInited doesn't go through the table, as it is what switches the table on. Before that,
    // events change no state here but are still sent on below.
    if (event == KELEvent::DataInited)
    {
        m_modelInteraction = true;
        SetCurrentUnit(m_mainData->SelectedHangarUnit().As<IUIUnit>());
    }
    else if (auto change = Changes().find(event); m_modelInteraction && change != Changes().end())
        (this->*change->second)(param);

    if (!param.ContainsByID(fromModel) || !param.GetByID<bool>(fromModel))
        SendToServices(event, param);
}

void NIMBOStatic::SendToServices(KELEvent event, const KELParams& param)
{
    // The first row with this event decides. An event without a row, or whose row has the message
    // None, stays within the UI.
    auto row = std::ranges::find(m_converter.items, event, &NIMBOConverterItem::kelEvent);
    if (row != m_converter.items.end() && row->message != Message::None)
        Event(row->message, param.GetParam());
}

const std::map<KELEvent, NIMBOStatic::Change>& NIMBOStatic::Changes()
{
    // Built on the first call and then shared. An event that is missing here changes no state but
    // can still reach the bus.
    static const std::map<KELEvent, Change> changes = {
        {KELEvent::WindowOpened, &NIMBOStatic::WindowOpened},
        {KELEvent::BankInited, &NIMBOStatic::BankChanged},
        {KELEvent::NoMoreBankItems, &NIMBOStatic::BankChanged},
        {KELEvent::BottomItemClicked, &NIMBOStatic::BottomItemChosen},
        {KELEvent::BottomItemForced, &NIMBOStatic::BottomItemChosen},
        {KELEvent::ShopTab, &NIMBOStatic::ShopTab},
        {KELEvent::UnitHangarSelected, &NIMBOStatic::UnitSelected},
        {KELEvent::BuyConsumable, &NIMBOStatic::ConsumableOrdered},
        {KELEvent::EquipmentSlotSelected, &NIMBOStatic::SlotSelected},
        {KELEvent::ShopSlotClicked, &NIMBOStatic::ShopSlotChosen},
        {KELEvent::ShopSlotForced, &NIMBOStatic::ShopSlotChosen},
        {KELEvent::ConsumableBought, &NIMBOStatic::ConsumableBought},
        {KELEvent::UnitBattleGot, &NIMBOStatic::UnitBattleGot},
        {KELEvent::ToHangar, &NIMBOStatic::ToHangar},
        {KELEvent::PlayerConnected, &NIMBOStatic::PlayersConnected},
        {KELEvent::AddIndicator, &NIMBOStatic::AddIndicator},
        {KELEvent::RemoveUnitIndicator, &NIMBOStatic::RemoveIndicator},
        {KELEvent::FullScreenSale, &NIMBOStatic::SalesReceived},
    };
    return changes;
}

// Current vehicle

void NIMBOStatic::UnitSelected(KELParams& param)
{
    int id = param.Int();
    Ref<IUIUnit> current = CurrentUnit();
    // Selecting the current vehicle again ends here, so that it isn't unlinked and subscribed a
    // second time.
    if (current && current->ID() == id)
        return;
    if (current)
        Unlink(current);
    // A negative id asks for the first own vehicle: with vehicles 7 and 9, -1 selects 7. If the
    // player has none, the current vehicle becomes null.
    std::vector<Ref<IUnitHangar>> own = m_mainData->MyUnits();
    SetCurrentUnit(id >= 0 ? GetUnit(id) : own.empty() ? nullptr : own[0].As<IUIUnit>());
}

// Null clears the stored vehicle. Otherwise the links are made in both directions. Links to the
// former vehicle are not undone here, which is why UnitSelected calls Unlink first.
void NIMBOStatic::SetCurrentUnit(const Ref<IUIUnit>& unit)
{
    if (Ref<NIMBOHangarData> data = Data())
        data->SetCurrentUnit(unit);
    if (!unit)
        return;
    unit->AddSubscriber(*this);
    AddSubscriber(unit);
}

// Undoes both links that SetCurrentUnit makes. The vehicle must not be null.
void NIMBOStatic::Unlink(const Ref<IUIUnit>& unit)
{
    unit->RemoveSubscriber(*this);
    RemoveSubscriber(unit);
}

void NIMBOStatic::UnitBattleGot(KELParams& param)
{
    // Stores the battle vehicle directly, without the subscriptions that SetCurrentUnit would add.
    if (Ref<NIMBOHangarData> data = Data())
        data->SetCurrentUnit(
            m_mainData->GetUnitBattle(PickByName<KELEvent::UnitBattleGot, int>(param, "unitId")).As<IUIUnit>());
}

void NIMBOStatic::ToHangar(KELParams& param)
{
    // The next battle counts its vehicles from the start, and the handlers in Changes rest until
    // DataInited arrives.
    m_ownVehicleCount = 0;
    m_modelInteraction = false;
}

// Template consumable

void NIMBOStatic::SetTemplateConsumable(const Ref<IUIConsumable>& consumable)
{
    // Null keeps the previous template. The three values below are set together so that they
    // describe the same consumable; the last one is the vehicle's own consumable with the same ID.
    Ref<NIMBOHangarData> data = Data();
    if (!data || !consumable)
        return;
    data->SetCurrentTemplateConsumable(consumable);
    data->SetCTCParameters(consumable->UIParameters());
    data->SetCurrentUnitConsumable(GetUnitConsumable(consumable->ID()));
}

void NIMBOStatic::BottomItemChosen(KELParams& param)
{
    Ref<IUIItemBottom> item = param.Get<IUIItemBottom>();
    Ref<NIMBOHangarData> data = Data();
    // A consumable replaces the whole template, while a module replaces only the displayed
    // parameters and leaves the template consumable as it was.
    if (item.As<IUIConsumable>())
        SetTemplateConsumable(param.Get<IUIConsumable>());
    else if (item.As<IUIModule>() && data)
        data->SetCTCParameters(param.Get<IUIModule>()->UIParameters());
}

void NIMBOStatic::ConsumableOrdered(KELParams& param)
{
    if (param.Get<ConsumableSlotType>() != ConsumableSlotType::Ammunition)
        return;
    // Stays null if no consumable has the ordered ID, and SetTemplateConsumable then changes
    // nothing.
    Ref<IUIConsumable> ordered;
    for (const Ref<IUIConsumable>& consumable : Consumables())
        if (consumable->ID() == param.Int())
            ordered = consumable;
    SetTemplateConsumable(ordered);
}

// Sets the same template again, because this looks up the vehicle's matching consumable anew after
// the purchase.
void NIMBOStatic::ConsumableBought(KELParams& param) { SetTemplateConsumable(CurrentTemplateConsumable()); }

// Current slot

void NIMBOStatic::SetCurrentSlotIndex(int index)
{
    if (index != m_currentSlotIndex)
        KELDebug::Log(Source::Model, "CurrentSlotIndex set to {0}", index);
    m_currentSlotIndex = index;
}

void NIMBOStatic::SetCurrentSlotType(ConsumableSlotType type)
{
    if (type != m_currentSlotType)
        KELDebug::Log(Source::Model, "CurrentSlotType set to {0}", type);
    m_currentSlotType = type;
}

void NIMBOStatic::ShopTab(KELParams& param) { SetCurrentSlotType(param.Get<ConsumableSlotType>()); }

void NIMBOStatic::SlotSelected(KELParams& param)
{
    const int slot = param.Int();
    // The slot ID gives both the number and the type. All three are set before
    // GetCurrentSlotConsumable, which takes no argument and so depends on the current state. An
    // empty slot is passed on as -1.
    SetCurrentSlotIndex(m_mainData->Slots().NumberOf(slot));
    SetCurrentSlotID(slot);
    SetCurrentSlotType(m_mainData->Slots().TypeOf(slot));
    Ref<IUIConsumable> there = GetCurrentSlotConsumable();
    SetShopConsumableID(there ? there->ID() : -1);
}

// Works the other way round from SlotSelected: the number and type are given, and the ID is looked
// up from them.
void NIMBOStatic::ShopSlotChosen(KELParams& param)
{
    SetCurrentSlotIndex(param.Int());
    SetCurrentSlotID(m_mainData->Slots().IdOf(param.Get<ConsumableSlotType>(), param.Int()));
}

// Battle

void NIMBOStatic::PlayersConnected(KELParams& param)
{
    Ref<NIMBOHangarData> data = Data();
    if (!data)
        return;
    std::vector<Ref<IUIPlayer>> players = data->Players();
    auto arrived = param.Get<std::vector<Ref<IUIPlayer>>>();
    // Drops players whose ID is already stored. With 1 and 2 stored and 2 and 3 arriving, only 3
    // remains, and the stored list becomes 1, 2, 3.
    std::erase_if(arrived, [&](const Ref<IUIPlayer>& player) {
        return std::ranges::any_of(players, [&](const Ref<IUIPlayer>& known) { return known->ID() == player->ID(); });
    });
    param.Set(arrived);   // later receivers see only the new players
    players.insert(players.end(), arrived.begin(), arrived.end());
    data->SetPlayers(players);
}

void NIMBOStatic::AddIndicator(KELParams& param)
{
    if (Ref<NIMBOHangarData> data = Data())
        for (KELWindow window : param.Get<std::vector<KELWindow>>())
            data->UnitIndicators()[window].push_back(param.Get<IIndicator>());
}

void NIMBOStatic::RemoveIndicator(KELParams& param)
{
    Ref<NIMBOHangarData> data = Data();
    if (!data)
        return;
    Ref<IIndicator> removed = param.Get<IIndicator>();
    // Windows without a list are skipped. One entry is erased per window, so an indicator that was
    // added twice has to be removed twice.
    for (KELWindow window : param.Get<std::vector<KELWindow>>())
        if (std::vector<Ref<IIndicator>>* shown = data->UnitIndicators().Find(window))
            if (auto place = std::ranges::find(*shown, removed); place != shown->end())
                shown->erase(place);
}

// Sales

void NIMBOStatic::WindowOpened(KELParams& param)
{
    if (param.Get<KELWindow>() == KELWindow::Hangar)
        RefreshSaleTime();
}

void NIMBOStatic::BankChanged(KELParams& param) { RefreshSaleTime(); }

int NIMBOStatic::SaleMinTime() const
{
    // An end of 0 means that no sale is known. With an end of 1000, the result is 60 at time 940
    // and 0, not -10, at time 1010.
    return m_saleEnd == 0 ? 0 : std::max(Rounded(m_saleEnd - GameData::CorrectedCurrentTimeStamp()), 0);
}

// Stores the moment of the end rather than the seconds left, so nothing has to be counted down.
void NIMBOStatic::SetSaleMinTime(int seconds) { m_saleEnd = GameData::CorrectedCurrentTimeStamp() + seconds; }

void NIMBOStatic::RefreshSaleTime()
{
    // Finds the sale that ends first; inactive items and those without time left don't count.
    // Times of 300, 0 and 120 give 120. If nothing is found, the former end stays in force.
    std::optional<int> nearest;
    for (const Ref<IUIBankItem>& item : m_bank->SaleItems())
        if (item && item->IsActive() && item->SaleTime() > 0)
            nearest = std::min(nearest.value_or(INT_MAX), item->SaleTime());
    if (nearest)
        SetSaleMinTime(*nearest);
    KELDebug::Log(Source::Temp, "New discount Time {0}", SaleMinTime());
}

void NIMBOStatic::OnUpdate(KELUpdateType type)
{
    if (type != KELUpdateType::Sec1 || m_saleEnd == 0 || SaleMinTime() > 0)
        return;
    // Must be cleared before the refresh, which leaves the end untouched when no other sale runs.
    // The expired end would otherwise remain and raise DiscountExpired every second.
    m_saleEnd = 0;
    RefreshSaleTime();
    KELGUI::Event(KELEvent::DiscountExpired);
}

void NIMBOStatic::SalesReceived(KELParams& param)
{
    m_fullScreenSale = param.Get<std::vector<Ref<IUIFullScreenSale>>>();
    // Walks through a copy, since an event raised in the loop could lead back here and replace the
    // member during the iteration.
    for (const Ref<IUIFullScreenSale>& sale : std::vector(m_fullScreenSale))
    {
        // The earliest end wins: with 500 seconds left, a sale of 200 shortens the time to 200,
        // while one of 800 changes nothing. Below 1 no sale is running, so any time is taken.
        if (SaleMinTime() < 1 || sale->Time() < SaleMinTime())
            SetSaleMinTime(sale->Time());
        if (sale->IsNew())
            KELGUI::Event(KELEvent::LayoutRequest, {KELWindow::FullScreenSale, sale});
    }
}
}
