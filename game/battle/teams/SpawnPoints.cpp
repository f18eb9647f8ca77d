/*
 * Chooses where vehicles appear on the map and remembers which places are promised to whom. Of the
 * holders in the scene, the one whose name suits the mode keeps its points, in one list per team
 * or in list 0 for everybody outside team mode. A random choice passes over points that are
 * inactive, occupied or reserved. Reservations belong to a player within a list; clients other
 * than the master copy them from events, and all of them lapse shortly after the battle starts.
 */
#include "game/battle/teams/SpawnPoints.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/tools/Layer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SpawnPoints)

namespace
{
namespace Layer = Korvane::LiteralKeys::Layer;

constexpr float wreckRadius = 8;   // a point this close to a wreck is closed
constexpr float reservationTime = 10;   // seconds after the battle's start
constexpr float groundClearance = 0.05f;
constexpr float groundSearchDepth = 100;
constexpr float alignSearchDepth = 300;
}

// Inactive holders are searched too, and the name decides, so the result doesn't depend on whether
// StepCreate has already switched the others off.
Ref<SpawnPoints> SpawnPoints::FindForMode()
{
    for (const Ref<SpawnPoints>& holder : FindAll<SpawnPoints>(Inactive::Include))
        if (holder->FitsMode())
            return holder;
    return {};
}

// The name's ending is the only link to the mode: "Points_T" serves team battles and "Points_D"
// the rest. Renaming the object in the scene can leave a mode without points.
bool SpawnPoints::FitsMode() const { return Here().Name.ends_with(GameData::IsTeamMode() ? "_T" : "_D"); }

void SpawnPoints::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("terrainAligning", m_terrainAligning)("drawPoints", m_drawPoints);
}

void SpawnPoints::StepCreate()
{
    if (FitsMode())
        CollectPoints();
    else
        Here().SetActive(false);
}

void SpawnPoints::StepStart()
{
    m_teamManager->AddSubscriber(*this);
    m_playerListController->AddSubscriber(*this);
    m_battleController->AddSubscriber(*this);   // tells who has left the room
    Dispatcher::Subscribe(EventId::PlayerTeamChanged, Bind<&SpawnPoints::OnPlayerTeamChange>(this));
}

void SpawnPoints::StepDestroy()
{
    // Names the same method and object as in StepStart, so that the handler added there is the one
    // removed.
    Dispatcher::Unsubscribe(EventId::PlayerTeamChanged, Bind<&SpawnPoints::OnPlayerTeamChange>(this));
}

void SpawnPoints::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Disconnected:
        // The index is irrelevant when releasing, as the entry is found by team and player.
        return SetReserved(PickByName<Message::Disconnected, int>(parameters, "team"), -1,
            PickByName<Message::Disconnected, int>(parameters, "playerId"), false);
    case Message::BattleStarted:
        return CallAfter(reservationTime, [this] { m_reservedPoints.clear(); });
    case Message::UnitBattleDestroyed:
        if (auto unit = m_battleController->GetUnitByPlayerID(PickByValue<int>(parameters)); unit && unit->Transform())
            CheckPointsOnBlock(unit->Position());
        return;
    case Message::PlayerConnected:
        // Lets a client learn the reservation that a connecting player already carries. A negative
        // index means he has none, and the master is left out because it keeps its own.
        if (auto player = PickByValue<PlayerController>(parameters);
            player && !m_rooms->IsMaster() && player->ReservedSpawnPoint() >= 0)
            SetReserved(player->Team(), player->ReservedSpawnPoint(), player->ID(), true);
        return;
    default:
        return;
    }
}

// The lists

void SpawnPoints::CollectPoints()
{
    // Set before the checks, so after an error the lists are empty rather than absent and Points()
    // doesn't repeat the search. Collecting again also brings back points that wrecks had closed.
    m_points.emplace();
    Ref<SceneObject> first = Here().Find("0");
    Ref<SceneObject> second = Here().Find("1");
    if (!first || (GameData::IsTeamMode() && !second))
        return Log::Error("SpawnPoints Parent not found! The object SpawnPoints must contains object <0> in both modes "
                          "and object <1> only in team mode.");
    m_points->push_back(first->Children());
    if (second)
        m_points->push_back(second->Children());
}

const std::vector<SpawnPoints::TeamPoints>& SpawnPoints::Points()
{
    if (!m_points)
        CollectPoints();
    return *m_points;
}

// Reservations and point lists both go through this, so outside team mode players of different
// teams compete for the same points.
int SpawnPoints::ListOf(int teamId) const { return GameData::IsTeamMode() ? teamId : 0; }

/// The last point of a team always stays.
void SpawnPoints::CheckPointsOnBlock(Vec3 wreck)
{
    auto isBlocked = [&](const Ref<SceneObject>& point) { return Distance(point->Position(), wreck) <= wreckRadius; };
    // Each list loses at most one point per wreck, the first one found in range.
    for (TeamPoints& points : *m_points)
        if (auto blocked = std::ranges::find_if(points, isBlocked); blocked != points.end() && points.size() > 1)
            points.erase(blocked);
}

// Looks straight down from each point for terrain. With ground at height 12 and m_terrainAligning
// at 0.5, the point ends at 12.5; a point with no terrain below within the search depth stays
// where it is.
void SpawnPoints::Align()
{
    CollectPoints();
    for (const TeamPoints& points : Points())
        for (const Ref<SceneObject>& point : points)
            if (Hit ground; Physics::Ray(
                    point->Position(), -Vec3::Up, alignSearchDepth, Layer::Mask({Layer::Key::Terrain}), ground))
                point->SetPosition(ground.Point + Vec3::Up * m_terrainAligning);
}

// Choosing a point

Ref<SceneObject> SpawnPoints::GetPoint(int teamId, int playerId, int index)
{
    // The casts turn a negative team or index into a huge number, so one comparison covers both
    // ends of the range, and whatever falls outside gets a random point.
    size_t list = size_t(ListOf(teamId));
    if (list < Points().size() && size_t(index) < Points()[list].size())
        return Points()[list][index];
    return GetRandomPoint(teamId, playerId);
}

Ref<SceneObject> SpawnPoints::GetRandomPoint(int teamId, int playerId)
{
    // The first spawn before the battle tutorial is completed takes the first point of the first
    // list, whatever the team. Later spawns are random.
    if (!m_profile->BattleTutorialCompleted() && !std::exchange(m_didSpawnForTutorial, true))
        return Points().at(0).at(0);
    int index = GetRandomIndex(teamId, playerId, false);
    // Repeats the replacement of a negative team by 1 from GetRandomIndex; otherwise the index
    // could be applied to a different list from the one it was drawn from.
    return Points().at(ListOf(teamId < 0 ? 1 : teamId)).at(index);
}

Ref<SceneObject> SpawnPoints::GetRandomPoint(IUnitBehaviour& vehicle, int teamId, int playerId)
{
    Ref<SceneObject> point = GetRandomPoint(teamId, playerId);
    // Moves the scene's own point, not a copy, so later callers find it at the height that suited
    // this vehicle.
    point->SetPosition(GetCorrectPosition(vehicle, point));
    return point;
}

int SpawnPoints::GetRandomIndex(int teamId, int playerId, bool reserve)
{
    if (teamId < 0)
    {
        Log::Error(Format("Points.Count: {0}, try get for team {1}", int(Points().size()), teamId), this);
        teamId = 1;
    }
    const TeamPoints& points = Points().at(ListOf(teamId));
    int count = int(points.size());
    int start = Random::Global().Range(0, count);
    // Walks once round the list from a random start, so every point is tried before giving up.
    // With 4 points and a start of 2 the order is 2, 3, 0, 1.
    for (int step = 0; step < count; ++step)
    {
        int index = (start + step) % count;
        if (!points[index]->IsActive() || !CheckPointAccessibility(points[index]->Position()) ||
            IsReserved(teamId, index))
            continue;
        if (reserve)
            SetReserved(teamId, index, playerId, true);
        return index;
    }
    Log::Error(Format("There are no free points for team {0}, total: {1}", teamId, count));
    // The caller still gets an index, though that point isn't free, and no reservation is made for
    // it even if one was asked for.
    return start;
}

bool SpawnPoints::CheckPointAccessibility(Vec3 point) const
{
    LayerMask vehicles = Layer::Mask({Layer::Key::Enemy, Layer::Key::Player}) | *IBotDispatcher::BotsCommonMask;
    if (GameData::IsTeamMode())
        vehicles = vehicles | Layer::Mask({Layer::Key::Friend});
    // Room for one collider is enough, since only the difference between none and some matters.
    std::array<Ref<Collider>, 1> found;
    return Physics::FindInSphere(point, CHECK_SPHERE_RADIUS, vehicles, found) == 0;
}

// Gives the height at which the vehicle's lowest active collider just clears the ground. With the
// root at 5, the lowest edge at 4.2 and ground at 10, the result is 10 + 0.8 + 0.05 = 10.85.
// Without a target the vehicle's own position is used, and without ground below the position comes
// back unchanged.
Vec3 SpawnPoints::GetCorrectPosition(IUnitBehaviour& vehicle, Ref<SceneObject> target)
{
    Ref<SceneObject> root = vehicle.Transform();
    Vec3 position = (target ? target : root)->Position();
    Hit ground;
    if (!Physics::Ray(position, -Vec3::Up, groundSearchDepth, m_battleController->TerrainLayerMask(), ground))
        return position;

    std::optional<float> lowest;
    for (const Ref<Collider>& collider : root->AllBelow<Collider>(Inactive::Skip))
        lowest = std::min(lowest.value_or(INFINITY), collider->WorldBounds().Min.y);
    return {
        position.x, ground.Point.y + std::abs(root->Position().y - lowest.value_or(0)) + groundClearance, position.z};
}

// Reservations

bool SpawnPoints::IsReserved(int teamId, int index) const
{
    // Entries are keyed by player, so finding an index means going through them all. The player's
    // own reservation counts as taken too.
    return std::ranges::any_of(m_reservedPoints,
        [&](const auto& reserved) { return reserved.first.first == ListOf(teamId) && reserved.second == index; });
}

int SpawnPoints::GetReserved(int teamId, int playerId) const
{
    auto reserved = m_reservedPoints.find({ListOf(teamId), playerId});
    return reserved == m_reservedPoints.end() ? -1 : reserved->second;
}

// A player holds at most one point per list: a new index replaces the earlier one. Releasing
// something that isn't reserved does nothing.
void SpawnPoints::SetReserved(int teamId, int index, int playerId, bool val)
{
    if (val)
        m_reservedPoints[{ListOf(teamId), playerId}] = index;
    else
        m_reservedPoints.erase({ListOf(teamId), playerId});
}

/// The master has made the reservation itself when it chose the index.
void SpawnPoints::OnPlayerTeamChange(EventId, const EventInfo& info)
{
    const auto& change = info.As<EventInfo_IIII>();   // player, new team, old team, index
    if (!m_rooms->IsMaster())
        SetReserved(change.int2, change.int4, change.int1, true);
}

void SpawnPoints::DrawGizmos()
{
    if (!m_drawPoints || !FitsMode())
        return;
    for (const TeamPoints& team : Points())
        for (const Ref<SceneObject>& point : team)
        {
            // Shows only whether a vehicle is in the way; a reserved point can still be green.
            const Colour colour = CheckPointAccessibility(point->Position()) ? Colour::Green : Colour::Red;
            DebugDraw::Sphere(point->Position(), CHECK_SPHERE_RADIUS, colour);
            DebugDraw::Line(point->Position(), point->Position() + point->Forward() * CHECK_SPHERE_RADIUS, colour);
        }
}
}
