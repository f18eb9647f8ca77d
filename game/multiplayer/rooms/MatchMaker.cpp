#include "game/multiplayer/rooms/MatchMaker.h"

#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/Constants.h"
#include "game/core/tools/MiscTools.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;
using Matchmaking::MatchmakerRule;

namespace KV::NET
{
ENGINE_CLASS(MatchMaker)

namespace
{
constexpr double searchDelay = 0.5;   // seconds after the window has opened
constexpr double mapSlotLength = 100;   // seconds in which all clients without a room load the same map
constexpr MapId firstMap = MapId::scnb_flotsa_1;   // of a new player
constexpr int mostBadRooms = 2;
constexpr int notCountingYet = 0;   // the value of RoomKey::CloseTime
constexpr const char* lastMapKey = "LastBattleMap";
constexpr int farthestGroup = 2;   // levels between the own group and a room's

int CalcGroupPriority(const MatchmakerRule& rule, int ownGroup, int roomLevel)
{
    const int chances[] = {
        rule.beforeLastChance, rule.lastChance, rule.normalChance, rule.nextChance, rule.afterNextChance};
    int delta = roomLevel - ownGroup;
    return std::abs(delta) <= farthestGroup ? chances[delta + farthestGroup] : 0;
}

bool Has(const RoomInfo& room, const char* key, int value) { return room.properties.Get(key) == Value(value); }
MapId MapOf(const RoomInfo& room) { return MapId(room.properties.Get(RoomKey::Map).Or(0)); }
}

void MatchMaker::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("maximumStartTime", m_maximumStartTime)("ignoreRoomsWithLifeTime", m_ignoreRoomsWithLifeTime)(
        "debug", m_debug);
}

void MatchMaker::StepStart()
{
    m_ui->AddSubscriber(*this);
    AddSubscriber(*m_ui);
}

void MatchMaker::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void MatchMaker::SetMatchmakerRules(const Json& rules)
{
    if (rules.IsNull())
        return m_logger->Error("No matchmaker rules loaded!");
    m_rules.clear();
    for (const Json& rule : rules.Items())
        m_rules.push_back(MatchmakerRule::FromDictionary(rule));
}

// The matchmaking window

void MatchMaker::Reaction(Message message, Params& parameters)
{
    if (message != Message::WindowOpened && message != Message::WindowClosed)
        return;
    if (PickByValue<KELWindow>(parameters) != KELWindow::MatchMaker)
        return;
    StopRoutine(m_startRoutine);
    if (message == Message::WindowClosed)
        return;
    m_hasMoved = false;
    m_startRoutine = RunRoutine(StartTime());
}

Routine MatchMaker::StartTime()
{
    co_await Seconds(searchDelay);
    if (m_debug)
        m_logger->Log("{0} begin start time!", Here().Name);
    for (int time = 0;; ++time)
    {
        std::string roomName;
        if (MapId map = GetSuitableMapId(roomName); !roomName.empty())
        {
            SelectedRooms->Set(map, roomName);
            co_return LoadMap(NameOf(map));
        }
        if (float(time) >= m_maximumStartTime)
            break;
        co_await Seconds(1);
    }
    if (!m_sceneManager->BattleMaps().empty())
        co_return LoadMap(MapForOwnRoom());
    Event(Message::MessageBox,
        {MessageBoxType::Notification, "UI_MB_ApplicationErrorTitle", "UI_MB_NoBattleMap", "UI_OK"});
}

MapId MatchMaker::GetSuitableMapId(std::string& roomName)
{
    int group = GetMatchmakingGroup(m_mainData->Group());
    m_logger->Log("SelectedGroup: {0}", group);
    const RoomInfo* room = FindRoom(std::nullopt, group);
    roomName = room ? room->name : "";
    return room ? MapOf(*room) : MapId::random_map;
}

/// Players who press Battle at about the same time load the same map, so that they seldom have to change it to meet.
/// Who has just fought on it takes the next slot's, as do those who fought there with him.
std::string MatchMaker::MapForOwnRoom() const
{
    const std::vector<Ref<IMapEntity>>& maps = m_sceneManager->BattleMaps();
    const auto first = std::ranges::find(maps, NameOf(firstMap), &IMapEntity::Path);
    if (m_battleStatistics->BattlesFought() == 0 && first != maps.end())
        return (*first)->Path();

    const double now = GameData::CorrectedCurrentTimeStamp();
    int64_t slot = CutLong(now / mapSlotLength);
    while (maps.size() > 1 && maps[MapOfSlot(slot, maps.size())]->Path() == Prefs::Text(lastMapKey))
        ++slot;
    const size_t index = MapOfSlot(slot, maps.size());
    if (m_debug)
        m_logger->Error("{0} Current Correct Time Stamp '{1}'; Index '{2}'", Here().Name, CutLong(now), int(index));
    return maps[index]->Path();
}

size_t MatchMaker::MapOfSlot(int64_t slot, size_t maps)
{
    Random random{uint64_t(slot) / maps};
    std::vector<size_t> order(maps);
    std::iota(order.begin(), order.end(), 0);
    for (size_t left = maps; left > 1; --left)
        std::swap(order[left - 1], order[size_t(random.Range(0, int(left)))]);
    return order[uint64_t(slot) % maps];
}

void MatchMaker::LoadMap(const std::string& map)
{
    if (m_debug)
        m_logger->Error("{0} - Load Map: {1}", Here().Name, map);
    Event(Message::LoadMapRequest, {MapType::Battle, map});
}

void MatchMaker::ChangeMap(const std::string& map)
{
    Services::Active().Get<IConnector>()->ForcedDisconnect([] {});
    LoadMap(map);
}

/// Only once in a search: that room may have closed when its map is there, and the next one be on a third map.
void MatchMaker::MoveTo(const RoomInfo& room)
{
    m_hasMoved = true;
    const MapId map = MapOf(room);
    SelectedRooms->Set(map, room.name);
    ChangeMap(NameOf(map));
}

void MatchMaker::OnBattleBegun()
{
    m_badRooms = 0;
    Prefs::Set(lastMapKey, m_sceneManager->CurrentMap()->Path());
    Prefs::Save();
}

// Rooms

bool MatchMaker::IsAvoided(const std::string& roomName) const
{
    return roomName == m_previousRoom || m_avoidedRooms.contains(roomName);
}

/// A room is hidden once its battle begins. So a closed one that is listed is new, and about to open.
bool MatchMaker::CheckRoom(const RoomInfo& room, std::optional<int> mapId) const
{
    if (IsAvoided(room.name) || room.players >= room.maxPlayers || !Has(room, RoomKey::Mode, int(GameData::Mode())))
        return false;
    if (mapId)
        return Has(room, RoomKey::Map, *mapId);

    // The room's creator wrote the number, so it may name anything.
    std::string map = NameOf(MapOf(room));
    auto isThatMap = [&](const Ref<IMapEntity>& known) { return known->Path() == map; };
    const int closeTime = room.properties.Get(RoomKey::CloseTime).Or(0);
    return std::ranges::any_of(m_sceneManager->BattleMaps(), isThatMap) &&
        (closeTime == notCountingYet || float(closeTime) > m_ignoreRoomsWithLifeTime);
}

const RoomInfo* MatchMaker::FindRoom(std::optional<int> mapId, int group) const
{
    RoomCandidates candidates;
    for (const RoomInfo& room : m_rooms->Rooms())
        if (Has(room, RoomKey::Level, group) && CheckRoom(room, mapId))
            candidates.push_back(&room);
    std::ranges::stable_partition(candidates, &RoomInfo::open);
    return m_strategy(candidates, MyClan());
}

int MatchMaker::MyClan() const { return m_profile->Clan() ? m_profile->Clan()->ID() : 0; }

bool MatchMaker::CanJoin(const std::string& roomName) const
{
    auto room = std::ranges::find(m_rooms->Rooms(), roomName, &RoomInfo::name);
    return room != m_rooms->Rooms().end() && !IsAvoided(roomName) && HasPlaceForClan(ClansIn(*room), MyClan());
}

/// The lobby's list tells of a newcomer's clan some seconds later. So those who enter together count again.
bool MatchMaker::IsOneTooManyOfHisClan() const
{
    std::vector<int> earlierClans;
    for (const Ref<IUIPlayer>& player : m_mainData->PlayerListInfo().PlayersData())
        if (player->ID() < m_rooms->Me().actor)
            earlierClans.push_back(player->ClanID());
    return !HasPlaceForClan(earlierClans, MyClan());
}

/// By the lobby's list as it was when the player entered his room.
bool MatchMaker::FightsWithoutHisClan() const
{
    const Ref<Room> mine = m_rooms->CurrentRoom();
    return mine && std::ranges::any_of(m_rooms->Rooms(), [&](const RoomInfo& room) {
        return room.properties.Get(RoomKey::Level) == mine->Properties().Get(RoomKey::Level) &&
            HasPairOf(ClansIn(room), MyClan());
    });
}

void MatchMaker::AvoidRoom(std::string name)
{
    m_avoidedRooms.insert(std::move(name));
    ++m_badRooms;
}

/// A room on another map comes before one of the player's own: whoever waits there may be his friend. But somebody may
/// have opened many rooms that lead nowhere, so after a few of them the player gets his own.
std::string MatchMaker::SelectRoom(int mapId, bool createIfNeeded, int group)
{
    if (m_rooms->State() != RoomState::Lobby)
        return "";
    int level = GetMatchmakingGroup(group);
    const bool mayJoin = m_badRooms < mostBadRooms;
    if (const RoomInfo* room = mayJoin ? FindRoom(mapId, level) : nullptr)
        return room->name;
    if (!createIfNeeded)
        return "";
    if (const RoomInfo* room = mayJoin && !m_hasMoved ? FindRoom(std::nullopt, level) : nullptr)
        MoveTo(*room);
    else if (const std::string map = NameOf(MapId(mapId)); map == Prefs::Text(lastMapKey) && map != MapForOwnRoom())
        ChangeMap(MapForOwnRoom());   // he came for a room that has closed meanwhile
    else
        CreateRoom(mapId, level);
    return "";
}

/// The room is closed until the game server has accepted the battle.
bool MatchMaker::CreateRoom(int mapId, int selectedGroup)
{
    using Ints = std::vector<int>;
    return m_rooms->Create({
        .properties = {{RoomKey::Level, selectedGroup}, {RoomKey::Map, mapId}, {RoomKey::Mode, int(GameData::Mode())},
            {RoomKey::PlaceReserve, 0}, {RoomKey::BotCount, 0}, {RoomKey::CloseTime, notCountingYet},
            {RoomKey::Clans, Ints()}, {RoomKey::Marker, 1}, {RoomKey::LastMaster, -1}, {RoomKey::PreviousMaster, -1},
            {RoomKey::BotSelectedUnits, ValueMap()}, {RoomKey::BotUsedUnitCounts, ValueMap()},
            {RoomKey::BotUsedUnits, Ints()}, {RoomKey::BotConsumableCounts, ValueMap()},
            {RoomKey::BotConsumables, Ints()}},
        .lobbyKeys = {RoomKey::Level, RoomKey::Map, RoomKey::Mode, RoomKey::PlaceReserve, RoomKey::BotCount,
            RoomKey::CloseTime, RoomKey::Clans},
        .maxPlayers = uint8_t(m_gameData->MaxPlayers()),
        .open = false,
    });
}

// Groups

int MatchMaker::GetMatchmakingGroup(int vehicleGroup)
{
    if (!m_rules.empty())
        IBotDispatcher::botTypePriorities = m_rules.front().botTypeChances.At(-farthestGroup);
    if (vehicleGroup == Constants::MATCHMAKING_SANDBOX_VEHICLE_GROUP &&
        m_profile->LevelCalculator().Level() <= GameData::options->playerSandboxLevel)
        return Constants::MATCHMAKING_SANDBOX_GROUP;
    if (m_rules.empty())
        return vehicleGroup;

    const MatchmakerRule& rule = SelectMatchmakerRule();
    int topGroup = 0;
    for (const Ref<IUnitHangar>& unit : m_mainData->MyUnits())
        topGroup = std::max(topGroup, unit->VehicleGroup());
    std::vector<int> weights;
    for (int level = 1; level <= topGroup + farthestGroup; ++level)
        weights.push_back(CalcGroupPriority(rule, vehicleGroup, level));

    int chosen = MiscTools::GetRandomIndex(weights) + 1;
    // When all weights are 0 the draw gives level 1, which may be too far from the own group.
    if (!rule.botTypeChances.Has(vehicleGroup - chosen))
        return vehicleGroup;
    IBotDispatcher::botTypePriorities = rule.botTypeChances.At(vehicleGroup - chosen);
    return chosen;
}

const MatchmakerRule& MatchMaker::SelectMatchmakerRule() const
{
    const auto battles = int64_t(m_battleStatistics->BattlesFought());
    auto rule = std::ranges::find_if(m_rules, [&](const MatchmakerRule& each) { return each.battlesLimit > battles; });
    return rule == m_rules.end() ? m_rules.back() : *rule;
}
}
