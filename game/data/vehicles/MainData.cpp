/*
 * Builds working copies of the vehicle assets on first request, answers questions about them, and
 * reacts to messages from the bus. Units() fills both the list and the id map, and the queries by
 * id, status or country reach the vehicles through it, so nothing has to load them up front.
 * StepCreate prepares the slot counts and StepStart then connects the object to its senders. From
 * there Reaction routes each message to a small handler that updates the state which the getters
 * return.
 */
#include "game/data/vehicles/MainData.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ColoredDebug.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/progression/IRewards.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/ratings/RankInfo.h"
#include "game/interfaces/progression/ratings/RanksInfo.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MainData)

namespace
{
constexpr const char* selectedVehicle = "SelectedVehicle";   // preference key; the server does not store the selection
}

void MainData::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("durationDeltaHP", m_durationDeltaHP)("startHangarSlots", m_startHangarSlots)(
        "timeToCloseRoom", m_timeToCloseRoom);
    fields("displayingParameters", m_displayingParameters)("crewDisplayingParameters", m_crewDisplayingParameters);
    // StepCreate checks and counts m_slots, so the slot ids have to be in place before it runs.
    fields("consumableIDsBySlotTypes", m_slots.types)("consumableTypes", m_consumableTypes);
}

void MainData::StepCreate()
{
    m_playerListInfo = Here().Get<IPlayerListInfo>();
    m_slots.Check();
    // The counts are stored by position, so the order of this list is part of what
    // ConsumableSlotsCount() returns.
    for (ConsumableSlotType type : {ConsumableSlotType::Camouflages, ConsumableSlotType::VisualModules,
             ConsumableSlotType::Wheels, ConsumableSlotType::Consumables, ConsumableSlotType::Ammunition})
        m_consumableSlotsCount.push_back(m_slots.Count(type));
}

// StepStart and StepDestroy share this list, so a sender added here is both subscribed to and
// released.
std::vector<Ref<ISender>> MainData::Senders() const
{
    return {m_profile.TheRef(), m_dataHandler.TheRef(), m_ui.TheRef(), m_store.TheRef(), m_statistics.TheRef(),
        m_sceneManager.TheRef(), m_dataContainer.TheRef()};
}

void MainData::StepStart()
{
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    // This is the opposite direction: the UI and the data handler receive what this object sends
    // with Event, such as data responses and requests.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_dataHandler.TheRef());
}

void MainData::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

void MainData::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    // Only a hangar map clears the flag; loading a battle map leaves it as it was.
    case Message::LoadMapComplete:
        if (PickByValue<IMapEntity>(parameters)->IsHangar())
            m_isBattleEnded = false;
        break;
    // Requests for other data types, such as the Server request sent below for the Eula, are not
    // answered here.
    case Message::DataRequest:
        if (PickByValue<DataType>(parameters) == DataType::UI)
            AnswerRequest(PickByValue<DataKey>(parameters));
        break;
    case Message::UnitHangarSelected:
        SelectHangarUnit(PickByValue<int>(parameters));
        break;
    // Several of these messages may follow one battle. Handling each is harmless, because the
    // handler only sets the destroyed flag to false.
    case Message::BattleResult:
    case Message::StatisticsCalculated:
    case Message::QuitToHangar:
    case Message::ToHangar:
    case Message::PrepareToEndBattle:
        OnReturnFromBattle();
        break;
    case Message::ServerDataReceived:
        SetServerData(parameters);
        break;
    case Message::LicenseAccepted:
        Event(Message::DataRequest, {DataType::Server, DataKey::Eula});
        break;
    default:
        break;
    }
}

// A Consumables answer carries a list built anew for each request, while a Crew answer carries
// only the key. Other keys get no response.
void MainData::AnswerRequest(DataKey key)
{
    if (key == DataKey::Consumables)
        Event(Message::DataResponse, {DataType::UI, key, UIConsumables()});
    else if (key == DataKey::Crew)
        Event(Message::DataResponse, {DataType::UI, key});
}

// The selection and the preference are updated before the confirmation goes out, so a listener
// that asks for the selected vehicle gets the new one. An unknown id leaves the selection empty,
// and the next SelectedHangarUnit() then chooses among the bought vehicles.
void MainData::SelectHangarUnit(int id)
{
    m_currentUnitSelected = GetUnitHangar(id);
    Prefs::Set(selectedVehicle, id);
    Prefs::Save();
    Event(Message::UnitHangarSelectedConfirmed, {id});
}

void MainData::SetServerData(const Params& parameters)
{
    switch (PickByValue<ServerDataType>(parameters))
    {
    // One message carries both values: the integer is the number of starting slots and the vector
    // holds the slot prices.
    case ServerDataType::Slots:
        SetStartHangarSlots(PickByValue<int>(parameters));
        SetHangarSlotPrices(PickByValue<std::vector<Ref<CurrencyValue>>>(parameters));
        break;
    case ServerDataType::RewardsData:
        m_rewardConnectSocialNet = PickByValue<CurrencyValue>(parameters);
        m_rewardJoinToClan = nullptr;
        break;
    default:
        break;
    }
}

// Vehicles

const std::vector<Ref<VehicleHangar>>& MainData::Units() const
{
    // A filled list means that loading is done. An empty one makes the next call read the folder
    // again.
    if (!m_units.empty())
        return m_units;
    for (const Ref<VehicleHangar>& asset : Resources::LoadAll<VehicleHangar>("Entities/HangarVehicles/Tavro"))
    {
        Ref<VehicleHangar> vehicle = CopyUnit(asset);
        m_units.push_back(vehicle);
        // The list and the map refer to the same object. If two assets share an id, emplace keeps
        // the first in the map, while the list holds both.
        m_unitsByID.emplace(vehicle->ID(), vehicle);
    }
    // The loop walks a copy of the list, so an Init that leads to RemoveVehicle cannot invalidate
    // the iteration. Because m_units is already filled, look-ups made by Init return at once
    // instead of loading again.
    for (const Ref<VehicleHangar>& vehicle : std::vector(m_units))   // after all exist, because Init looks others up
        InitUnit(*vehicle);
    return m_units;
}

// State changes go to the copy and not to the loaded asset. The services are filled in here,
// before Units() calls InitUnit, so Init can use them.
Ref<VehicleHangar> MainData::CopyUnit(const Ref<VehicleHangar>& asset) const
{
    Ref<VehicleHangar> vehicle = Resources::Copy(asset);
    Services::Project().Fill(*vehicle);
    return vehicle;
}

void MainData::InitUnit(VehicleHangar& vehicle) const { vehicle.Init(); }

Ref<VehicleHangar> MainData::FindUnit(int id) const
{
    // Called for its side effect: m_unitsByID is empty until the first load.
    Units();
    auto found = m_unitsByID.find(id);
    if (found != m_unitsByID.end())
        return found->second;
    Log::Error("Техника с ID " + std::to_string(id) + " не найдена в MainData!", this);
    return {};
}

// Both getters give the same object through different interfaces, so a change made through one is
// visible through the other.
Ref<IUnitBattle> MainData::GetUnitBattle(int id) const { return FindUnit(id); }

Ref<IUnitHangar> MainData::GetUnitHangar(int id) const { return FindUnit(id); }

// Units() returns a reference to one member, so both iterators belong to the same vector. The
// caller gets a new vector that refers to the same vehicles.
std::vector<Ref<IUnitHangar>> MainData::HangarUnits() const { return {Units().begin(), Units().end()}; }

std::vector<Ref<IUnitBattle>> MainData::BattleUnits() const { return {Units().begin(), Units().end()}; }

std::vector<Ref<IUnitHangar>> MainData::MyUnits() const
{
    std::vector<Ref<IUnitHangar>> own;
    for (const Ref<VehicleHangar>& vehicle : Units())
        if (vehicle->Status() == Status::Bought)
            own.push_back(vehicle);
    return own;
}

// Hidden vehicles are listed only when their status is Bought or Installed; the others are listed
// whatever their status.
std::vector<Ref<IUIUnit>> MainData::VehicleItems() const
{
    std::vector<Ref<IUIUnit>> items;
    for (const Ref<VehicleHangar>& vehicle : Units())
        if (!vehicle->IsHidden() || vehicle->Status() == Status::Bought || vehicle->Status() == Status::Installed)
            items.push_back(vehicle);
    return items;
}

// Starts from VehicleItems(), so the rule for hidden vehicles applies here too.
std::vector<Ref<IUIUnit>> MainData::GetUnitsByCountry(int country) const
{
    std::vector<Ref<IUIUnit>> items = VehicleItems();
    std::erase_if(items, [&](const Ref<IUIUnit>& vehicle) { return vehicle->Bloc() != TankOwner(country); });
    return items;
}

// Uses the remembered choice first, then the saved preference, then the first bought vehicle. With
// bought ids 4, 7 and 9, a saved 7 gives vehicle 7, while a saved 5 matches none and gives vehicle
// 4. With nothing bought the result is empty and is not remembered as a choice, so a later call
// tries again.
Ref<IUnitHangar> MainData::SelectedHangarUnit() const
{
    if (m_currentUnitSelected)
        return m_currentUnitSelected;
    const std::vector<Ref<IUnitHangar>> own = MyUnits();
    auto chosen = std::ranges::find(own, Prefs::Int(selectedVehicle), [](const auto& unit) { return unit->ID(); });
    if (!own.empty())
        m_currentUnitSelected = chosen == own.end() ? own.front() : *chosen;
    return m_currentUnitSelected;
}

// Works only on vehicles already loaded and does not trigger loading; an unknown id is ignored.
void MainData::RemoveVehicle(int id)
{
    if (auto found = m_unitsByID.find(id); found != m_unitsByID.end())
    {
        // The list is cleaned first, because found->second can no longer be read once the map
        // entry is erased.
        std::erase(m_units, found->second);
        m_unitsByID.erase(found);
    }
}

// Gives the highest group among the bought vehicles, or 0 when there are none: groups 2, 5 and 3
// give 5.
int MainData::Group() const
{
    int highest = 0;
    for (const Ref<IUnitHangar>& vehicle : MyUnits())
        highest = std::max(highest, vehicle->VehicleGroup());
    return highest;
}

// Also false when no vehicle is bought, since any_of over an empty list is false.
bool MainData::HasAliveUnits() const
{
    return std::ranges::any_of(MyUnits(), [](const Ref<IUnitHangar>& vehicle) { return !vehicle->IsDestroyed(); });
}

void MainData::OnReturnFromBattle()
{
    for (const Ref<IUnitHangar>& vehicle : MyUnits())
        vehicle->SetIsDestroyed(false);
}

// Only starts the routine. The hangar layout may be requested later, after this method has
// returned.
void MainData::BeforeHangarEnter()
{
    ColoredDebug::Log(Here().Name + " BeforeHangarEnter!", this, Colour::Green);
    RunRoutine(EnterHangar());
}

Routine MainData::EnterHangar()
{
    // The layout request is held back until the profile reports that it is initialised.
    co_await Until([this] { return m_profile->Inited(); });
    Event(Message::LayoutRequest, {VNPage::Hangar});
}

// Rewards and ranks

Ref<IUIDailyAwards> MainData::Rewards() const
{
    // The service is looked up on each call, and the result is null when there is none.
    Ref<IRewards> rewards = Here().Get<IRewards>();
    return rewards ? rewards->DailyRewards() : nullptr;
}

// Builds 35 ranks, numbered 0 to 34, whose awards grow in proportion to the number. With a silver
// coefficient of 1000, rank 5 awards 1000 * 5 = 5000 silver and 5000 * 0.12 = 600 silver a day.
// Rank 0 awards nothing.
Ref<IUIRanksInfo> MainData::RanksInfo() const
{
    constexpr int count = 35;
    constexpr float dailySilverShare = 0.12f;   // of the award for reaching the rank
    constexpr float dailyGoldShare = 0.18f;
    auto values = [](int64_t silver, int64_t gold) -> RankInfo::Values {
        return {New<CurrencyValue>(CurrencyType::Silver, silver), New<CurrencyValue>(CurrencyType::Gold, gold)};
    };

    std::vector<Ref<IUIRankInfo>> ranks;
    for (int i = 0; i < count; ++i)
    {
        int silver = GameData::options->levelUpAwardCoefficientSilver * i;
        float gold = GameData::options->levelUpAwardCoefficientGold * float(i);
        // Names count from 0 but sprites from 1, so rank 0 takes Chevron_1 and rank 34 takes
        // Chevron_35. The daily gold is worked out from the uncut award and cut only afterwards.
        ranks.push_back(New<RankInfo>(i, "UI_NameRank_" + std::to_string(i),
            NIMBOTools::LoadSprite("Chevron_" + std::to_string(i + 1)), values(silver, Cut(gold)),
            values(Cut(float(silver) * dailySilverShare), Cut(gold * dailyGoldShare)), *m_profile));
    }
    // The namespace is needed because inside the class the plain name RanksInfo means this method.
    return New<KV::RanksInfo>(ranks);
}

std::string MainData::CurrentResourcesFolder() const { return NameOf(GameData::CurInterface()); }
}
