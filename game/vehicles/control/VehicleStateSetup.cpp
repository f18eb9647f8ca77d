/*
 * Prepares a spawned vehicle in steps that build on each other. StepCreate fetches the options and
 * settings container, BindToView supplies the view, and ReadSpawnRecord takes from it the data
 * that tells owner and unit. FindParts then needs the unit for the mass, and finds the body,
 * turret and object list that CollectBoundColliders and SetLayers work on. InitSettings must come
 * before ApplySpawnParameters, which changes the entries it has put in place.
 */
#include "game/vehicles/control/VehicleState.h"

#include "engine/base/Log.h"
#include "engine/meshes/IMeshed.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/SettingsContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/common/FindPart.h"
#include "game/vehicles/weapons/TurretController.h"

using namespace engine;

namespace KV
{
namespace
{
// Depth first, each parent before its children, with the starting object itself included.
void CollectObjects(SceneObject& object, std::vector<Ref<SceneObject>>& objects)
{
    objects.push_back(object);
    object.ForEachChild([&](SceneObject& child) { CollectObjects(child, objects); });
}
}

void VehicleState::StepCreate()
{
    // Only a starting value: SetTransform replaces it with the root object.
    m_transform = Here();
    m_opts = Here().GetOrAdd<KV::UnitOptions>();
    m_settingsContainer = Here().GetOrAdd<SettingsContainer>();
    m_checkObstacleMask = Layers::Mask({"Default", "Terrain"});
}

void VehicleState::BindToView(int sender, engine::SharedView& view)
{
    // Until a view is set, IsBot is true and IsSimulated false, whoever owns the vehicle.
    m_view = view;
    m_player = m_rooms->Player(sender);
}

void VehicleState::ReadSpawnRecord()
{
    m_data = m_view->Values().at(0).As<TankData>();
    m_data->SetUnitBattle(m_mainData->GetUnitBattle(m_data->unitId));
    // A player's vehicle takes its id from the view's owner, while a bot keeps the one in its
    // record. This must precede the player lookup below, because OwnerID reads the record.
    if (!IsBot())
        m_data->SetPlayerID(m_view->OwnerId());
    m_playerData = m_mainData->PlayerListInfo().GetPlayer(OwnerID());
    // The player id fills the upper 32 bits and the unit id the lower: player 3 with unit 7 gives
    // 3 * 2^32 + 7 = 12884901895. The unsigned cast keeps a negative unit id from setting the
    // upper bits as well.
    m_id = int64_t(OwnerID()) << 32 | uint32_t(m_data->unitId);
}

void VehicleState::FindParts(bool force)
{
    // The body stands above the model, on the root. One that is already assigned is kept.
    if (!m_opts->rigidbody)
        m_opts->rigidbody = Here().GetAbove<engine::RigidBody>();
    RigidBody().Drag = 2;
    // Read from the unit and not from the vehicle's own settings, so InitSettings need not have
    // run.
    RigidBody().Mass = UnitBattle()->Settings()[Setting::Mass]->Max();

    // A list that is already filled is kept unless the caller forces a new search. SetLayers later
    // goes through this list, so an object absent from it keeps its layer.
    if (force || m_opts->transforms.empty())
    {
        m_opts->transforms.clear();
        CollectObjects(Here(), m_opts->transforms);
    }
    FindPart(m_body, Here(), {"Body/Mesh_Body", "Mesh_Body", "Body"});
    FindPart(m_bumper, Here(), {"Body/Bumper"});
    FindPart(m_indicatorPoint, Here(), {"IndicatorPoint"});
    if (Ref<IMeshed> shown = m_body ? m_body->GetBelow<IMeshed>(Inactive::Skip) : nullptr; shown && shown->TheMesh())
        m_bodyMeshBounds = shown->TheMesh()->Bounds();

    m_turretController = Here().GetOrAdd<KV::TurretController>();
    // Init comes before the turret is asked for, here and in CollectBoundColliders.
    m_turretController->Init();
    if (Ref<SceneObject> turret = m_turretController->Turret())
        FindPart(m_opts->forCam, *turret, {"ForCamera"});
}

void VehicleState::CollectBoundColliders()
{
    // Emptied first so that the step can be repeated. The body's colliders go in before the
    // turret's, and the duplicate check matters when the turret hangs below the body, since it is
    // then searched twice.
    m_boundColliders.clear();
    for (const Ref<SceneObject>& part : {m_body, m_turretController->Turret()})
        if (part)
            for (const Ref<Collider>& collider : part->AllBelow<Collider>(Inactive::Skip))
                if (collider->SwitchedOn() && !std::ranges::count(m_boundColliders, collider))
                    m_boundColliders.push_back(collider);
}

// A copy is kinematic and without gravity, so that local physics does not pull it away from the
// motion it is given. Needs the rigid body from FindParts.
void VehicleState::SetSimulated(bool isSimulated)
{
    engine::RigidBody& body = RigidBody();
    body.Kinematic = !isSimulated;
    body.Falls = isSimulated;
    body.Continuous = isSimulated;
}

void VehicleState::InitSettings()
{
    if (!UnitBattle())
        return Log::Error("UnitBattle == null, " + Name());

    // The own vehicle takes all the unit's settings. The others get HP and battering damage from
    // the spawn record and are joined with the unit's base settings.
    if (IsMine())
        SetSettings(UnitBattle()->Settings());
    else
    {
        if (!IsBot())
            SetSettings(KV::Settings());   // what a template sets is for bots
        Settings().Add(Setting::HP, Clamper(float(m_data->maxArmor)));
        Settings().Add(Setting::BatteringDamage, Clamper(m_data->batteringDamage));
        Settings().Contact(*UnitBattle()->BaseSettings());
    }
    // A unit without a turn speed borrows its moving speed. This happens before
    // ApplySpawnParameters scales the two by different factors.
    if (Settings()[Setting::TurnSpeed]->IsZero())
        Settings().Add(Setting::TurnSpeed, *Settings()[Setting::MovingSpeed]);
    Settings().Init(true);
}

/// The spawn record has the upgraded values. The speeds are then converted from the catalogue's units.
void VehicleState::ApplySpawnParameters()
{
    KV::Settings& settings = Settings();
    settings[Setting::Damage]->Set(float(m_data->attack), true);
    settings[Setting::TurretSpeed]->Set(m_data->turretSpeed, true);
    settings[Setting::MovingSpeed]->Set(m_data->movingSpeed, true);
    settings[Setting::RPM]->Set(m_data->rof, true);
    // Must follow the Set above, which would overwrite the converted speed: 50 with a factor of
    // 0.2 becomes 10. The turn speed is only multiplied and never set here, so running this step
    // twice on the same settings would scale it twice.
    settings[Setting::MovingSpeed]->Multiply(m_opts->moveSpeedKoefficient);
    settings[Setting::TurnSpeed]->Multiply(m_opts->turnSpeedRatio);
}

// Layers

void VehicleState::SetLayers()
{
    const char* side = IsMine() ? "Player" : IsMainsFriend() ? "Friend" : "Enemy";
    // A bot's layer depends on its team and a player's on the side, but the tag below names the
    // side for both.
    m_ownLayer = IsBot() ? (*IBotDispatcher::Instance)->GetNewBotLayer(Team()) : Layers::Number(side);
    Here().Tag = side;

    // Armour zones keep their own layer, so they stay distinguishable from the rest of the model.
    const int armorZone = Layers::Number("ArmorZone");
    for (const Ref<SceneObject>& object : m_opts->transforms)
        if (object && object->Layer != armorZone)
            object->Layer = m_ownLayer;
    // The bumper and the own body come after the loop, which would otherwise put them back on the
    // common layer.
    if (m_bumper)
        m_bumper->Layer = Layers::Number("Bumper");
    if (m_body && IsMine())
        m_body->Layer = Layers::Number("MainCollider");

    m_logger->Log("'{0}' resets its masks after the set-up", Name());
    CallAfter(0, [this] { ResetMasks(); });
}

void VehicleState::ResetMasks()
{
    m_logger->Verbose("'{0}' reset masks!", Name());

    // In a free-for-all battle the bots that share a layer are enemies of each other.
    const LayerMask ownLayer(1u << m_ownLayer);
    // Starts afresh from the battle's mask, so repeated calls do not pile up. The own vehicle
    // leaves out both layers its parts are on, and a bot in team mode leaves out the layer of its
    // team's bots.
    m_hitMask = m_battleController->HitMask();
    if (IsMine())
        m_hitMask = m_hitMask & ~Layers::Mask({"Player", "MainCollider"});
    else if (IsBot() && GameData::IsTeamMode())
        m_hitMask = m_hitMask & ~ownLayer;
    m_othersLayerMask = (Layers::Mask({"Enemy", "Friend", "Player"}) | *IBotDispatcher::BotsCommonMask) & ~ownLayer;
}
}
