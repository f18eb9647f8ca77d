/*
 * Reads the running battle into JSON and forces a few situations in it. State starts with the room
 * and the profile and, if there is a battle, adds its players, bases and bonuses; the helpers
 * above it build the nested parts. HoldAgainstEnemyBase, HoldAt and Hit act through the own
 * vehicle and do nothing without a live one. A hold sets the pose a single time, so the caller has
 * to repeat it in each frame for which the vehicle is to stay.
 */
#include "game/devtools/script/BattleProbe.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"
#include "game/battle/statistics/ScoreCounter.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/ShellType.h"

using namespace engine;

namespace KV::BattleProbe
{
namespace
{
constexpr float gapToArm = 0.2f;

// Looked up anew on each call and null outside a battle, so callers test the result before they
// use it.
Ref<IBattleController> Battle() { return Services::Active().Find<IBattleController>(); }

// Null without a battle, without a current unit or once that unit is destroyed. A result therefore
// implies that there is a battle, which Hit relies on.
Ref<IUnitBehaviour> OwnVehicle()
{
    Ref<IUnitBehaviour> unit = Battle() ? Battle()->CurrentUnit() : nullptr;
    return unit && !unit->IsDestroyed() ? unit : nullptr;
}

Json RoomState()
{
    RoomClient& rooms = *Services::Project().Get<RoomClient>();
    Ref<Room> room = rooms.CurrentRoom();
    if (!room)
        return {};
    // A master of -1 means that the room has none at the moment; 0 under "lm" or "pm" is also what
    // an unset property gives.
    return Json::Object({{"name", room->Name()}, {"isOpen", room->IsOpen()}, {"me", rooms.Me().actor},
        {"master", rooms.Master() ? rooms.Master()->actor : -1}, {"members", int(rooms.Players().size())},
        {"lm", room->Properties().Get(RoomKey::LastMaster).Or(0)},
        {"pm", room->Properties().Get(RoomKey::PreviousMaster).Or(0)}, {"roundTrip", rooms.RoundTrip()}});
}

Json VehicleState(IUnitBehaviour& unit)
{
    Json buffs = Json::List();
    for (const Ref<BattleBuff>& buff : unit.ActiveBuffs())
        buffs.Add(buff->ID());
    Json supplies = Json::List();
    for (const Ref<IConsumable>& item : unit.InstalledBattleConsumables().GetList())
        supplies.Add(item->Amount()->Whole());
    Vec3 place = unit.Position();
    return Json::Object({{"hitPoints", unit.HPSystem()->Armor()}, {"isDestroyed", unit.IsDestroyed()},
        {"position", Json::List({place.x, place.y, place.z})}, {"buffs", buffs}, {"supplies", supplies}});
}

// A player without a statistics record or a registered vehicle simply lacks those keys, so a
// missing value can be told from a zero.
Json PlayerState(IBattleController& battle, const IUIPlayer& player)
{
    Json state = Json::Object({{"name", player.Name()}, {"team", player.Team()}, {"hasLeft", player.IsLeave()}});
    if (Ref<PlayerStat> record = battle.GameStat().Get(player.ID()))
        for (auto parameter : {StatisticParameter::Kills, StatisticParameter::Deaths, StatisticParameter::Damage})
            state.Set(NameOf(parameter), record->Stats().Get(parameter));
    if (Ref<IUnitBehaviour> unit = battle.Units().Get(player.ID()))
        state.Set("vehicle", VehicleState(*unit));
    return state;
}
}

Json State()
{
    Json state = Json::Object({{"room", RoomState()}});
    // The balance is read only from an initialised profile; until then the key "silver" is absent.
    if (IProfile& profile = *Services::Project().Get<IProfile>(); profile.Inited())
        state.Set("silver", profile.Balance().Silver());
    Ref<IBattleController> battle = Battle();
    if (!battle)
        return state;
    state.Set("hasStarted", battle->BattleStarted());
    state.Set("hasEnded", battle->BattleEnded());
    // True only for a battle that is over without a normal disconnect; while it still runs, this
    // stays false.
    state.Set("endedByLostConnection", battle->BattleEnded() && !battle->NormalDisconnect());
    state.Set("clock", battle->TimeAfterStartBattlePhoton());
    if (Ref<ScoreCounter> counter = FindFirst<ScoreCounter>(Inactive::Skip))
        state.Set("score", Json::List({counter->Score(0), counter->Score(1)}));
    for (const Ref<IUIPlayer>& player : Services::Project().Get<IMainData>()->PlayerListInfo().PlayersData())
        state.At("players").Set(std::to_string(player->ID()), PlayerState(*battle, *player));
    // The indicator's progress is turned round: a progress of 0.25 is reported as 0.75 captured.
    // The key is the base's team.
    for (const Ref<IBaseIndicator>& base : FindAll<IBaseIndicator>(Inactive::Skip))
        state.At("captured").Set(std::to_string(base->Team()), 1 - base->Progress());
    // Points that hold no bonus now are left out, and of the place only x and z are reported.
    for (const Ref<Dustline::BonusSpawnPoint>& point : FindAll<Dustline::BonusSpawnPoint>(Inactive::Skip))
        if (Vec3 place = point->DestinationPoint(); point->CurrentBonus())
            state.At("bonuses").Add(Json::List({NameOf(point->CurrentMapBonusType()), place.x, place.z}));
    return state;
}

// Empty without a battle or without a registered vehicle for that player. Unlike OwnVehicle it
// does not test for destruction, so a wreck that is still registered has a position too.
std::optional<Vec3> PositionOf(int playerId)
{
    Ref<IUnitBehaviour> unit = Battle() ? Battle()->Units().Get(playerId) : nullptr;
    return unit ? std::optional(unit->Position()) : std::nullopt;
}

void HoldAgainstBase(IUnitBehaviour& unit, int baseTeam)
{
    for (const Ref<IBaseIndicator>& base : FindAll<IBaseIndicator>(Inactive::Skip))
    {
        if (base->Team() != baseTeam)
            continue;
        Vec3 nearSide = base->PositiveProgressCollider()->WorldBounds().Centre();
        Vec3 farSide = base->NegativeProgressCollider()->WorldBounds().Centre();
        // The direction runs from the positive collider's centre to the negative one's. The height
        // is dropped before normalising, so the vehicle is turned without being tilted.
        Vec3 ahead = Normalised(Vec3{farSide.x - nearSide.x, 0, farSide.z - nearSide.z});
        SceneObject& root = *unit.Transform();
        // The turn comes first because the front point moves with it; the way computed next has to
        // start from the turned vehicle.
        root.SetPose(root.Position(), Rotation::Facing(ahead));
        // Moves the root by what the front still lacks. With the near side at x = 10, ahead along
        // +x and the front at x = 7, the front must reach 9.8, so the root is moved by 2.8.
        Vec3 way = nearSide - ahead * gapToArm - unit.FrontPoint();
        root.SetPose({root.Position().x + way.x, base->Position().y, root.Position().z + way.z}, root.Turn());
        // Without this, the speed gathered so far would carry the vehicle on from the new pose.
        root.Get<RigidBody>()->SetVelocity({});
    }
}

// Teams are numbered 0 and 1, so 1 - team is the other one.
void HoldAgainstEnemyBase()
{
    if (Ref<IUnitBehaviour> unit = OwnVehicle())
        HoldAgainstBase(*unit, 1 - unit->Team());
}

void HoldAt(Vec2 place)
{
    constexpr float height = 0.5f;
    Ref<IUnitBehaviour> unit = OwnVehicle();
    if (!unit)
        return;
    unit->Transform()->SetPose({place.x, height, place.y}, {});
    unit->Transform()->Get<RigidBody>()->SetVelocity({});
}

// Hands the master's clock a state with the closing time, through the same method that reads a
// state from a source. Nothing happens if no active master is found.
void EndRoomTime()
{
    if (Ref<IStateSource> clock = FindFirst<IMaster>(Inactive::Skip).As<IStateSource>())
        clock->ReadState({float(Services::Project().Get<IMainData>()->TimeToCloseRoom())});
}

void Hit(int playerId, int damage)
{
    Ref<IUnitBehaviour> attacker = OwnVehicle();
    // The own vehicle is named as the attacker and the victim's own position as the place of the
    // hit. An unknown player id leaves everything as it is.
    if (Ref<IUnitBehaviour> victim = attacker ? Battle()->Units().Get(playerId) : nullptr)
        victim->ChangeHitPoints(attacker->OwnerID(), damage, victim->Position(), ShellType::Usual, false);
}
}
