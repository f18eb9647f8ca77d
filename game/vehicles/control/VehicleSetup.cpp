#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/IMeshed.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/Tag.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/core/values/SettingsContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/battle/ICritZoneController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/VehicleCreation.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/bots/navigation/ObstaclePolygon.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/IEffectsSettings.h"
#include "game/interfaces/fx/ISoundSettings.h"
#include "game/interfaces/fx/IVehicleMarker.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/MinimapItem.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/common/FindPart.h"
#include "game/vehicles/control/BodyArt.h"
#include "game/vehicles/weapons/TurretController.h"
#include "game/vehicles/weapons/WeaponMultishot.h"
#include "game/vehicles/weapons/WeaponShotgun.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MinimapItem)
ENGINE_CLASS(MRPlayer)

namespace
{
void CollectObjects(SceneObject& object, std::vector<Ref<SceneObject>>& objects)
{
    objects.push_back(object);
    object.ForEachChild([&](SceneObject& child) { CollectObjects(child, objects); });
}
}

void VehicleController::StepCreate()
{
    m_transform = Here();
    m_opts = Here().GetOrAdd<KV::UnitOptions>();
    m_settingsContainer = Here().GetOrAdd<SettingsContainer>();
    m_critZoneController = Here().Get<ICritZoneController>();
}

void VehicleController::OnSpawned(int sender, double time, engine::SharedView& view)
{
    m_view = view;
    m_player = m_rooms->Player(sender);
    m_logger->Log(this, "Spawned by {0}, isMine: {1}", m_player ? m_player->name : "", view.IsMine());
    try
    {
        SetUp();
    }
    catch (const std::exception& failure)
    {
        Log::Exception("the set-up of a vehicle failed", this);
        Http::Manager::ReportException("VehicleController.OnSpawned", failure);
    }
}

void VehicleController::SetUp()
{
    BindToSpawnRecord();
    InitComponents(false);
    m_battleController->AddUnit(OwnerID(), *this);
    SetSimulated(IsSimulated());
    m_checkObstacleMask = Layers::Mask({"Default", "Terrain"});
    if (CameraPoint())
        CameraPoint()->SetParent(m_transform);
    if (m_bumper)
        m_bumper->SetActive(true);
    Subscribes();
    InitSettings();

    m_mainWeapon = GetWeaponByType(WeaponType(Cut(Settings()[Setting::TypeOfWeapon]->Max())));
    m_mainWeapon->InstantReload();
    m_hpSystem = Here().Get<IHPSystem>();
    if (!m_hpSystem)
        m_hpSystem = Here().Add("HitPointsSystem").As<IHPSystem>();

    if (Ref<IMapEntity> map = m_sceneManager->CurrentMap())   // the sandbox has none
        ApplyBodyArt(*this, *m_mainData, map->Location());
    if (IsBot() && IsSimulated())
        ReanimateBot();
    SetLayers();
    ApplySpawnParameters();
    if (IsMine())
        SetUpOwnVehicle();
    else if (IsBot())
        InstallBotConsumables();

    JoinBattle();
    if (IsMine())
        AnnounceOwnVehicle();
    if (!m_mainData->Consumables().empty())   // the sandbox has no shells
        m_mainWeapon->FirstCharge();
}

void VehicleController::BindToSpawnRecord()
{
    m_data = m_view->Values().at(0).As<TankData>();
    m_data->SetUnitBattle(m_mainData->GetUnitBattle(m_data->unitId));
    if (!IsBot())
        m_data->SetPlayerID(m_view->OwnerId());
    m_playerData = m_mainData->PlayerListInfo().GetPlayer(OwnerID());
    m_id = int64_t(OwnerID()) << 32 | uint32_t(m_data->unitId);
}

void VehicleController::SetUpOwnVehicle()
{
    namespace Tag = Korvane::LiteralKeys::Tag;
    Here().Tag = Tag::Name(Tag::Key::Player);
    m_mainData->ResetConsumables();
    m_hpSystem->SetArmor(Cut(Settings()[Setting::HP]->Max()), -1, 0, false);
    m_battleController->SetMainVehicle(*this);
    m_backInverse = m_options->BackingReverse();
    InstallOwnConsumables();
}

void VehicleController::JoinBattle()
{
    Dispatcher::Send(EventId::UnitJoinedBattle, EventInfo_I(OwnerID()), EventTargetType::Local);
    m_teamManager->UnitCreated(*this);
    if (m_baseDispatcher)
        m_baseDispatcher->AddCapturer(*this);
    SendToContainer();
    m_hpSystem->AddSubscriber(*this);
    if (IsSimulated() || IsBot())
        AddSubscriber(AimingBehaviour());
    m_turretController->Init(Settings());
    CollectBoundColliders();
    m_storedVehiclePosition = Position();
    if (m_playerData)
        m_playerData->SetUnitBehavior(*this);
    if (m_battleController->BattleIsOn())
        SendMessageToFX(Message::EffectRequest, {EffectTarget::Respawn, true, true});
}

void VehicleController::AnnounceOwnVehicle()
{
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Permanent, true});
    Dispatcher::Send(EventId::MainTankAppeared, EventInfo_SimpleEvent(), EventTargetType::Local);
    ActivateBuffFromIndividualProduction();
    ActivateClanBuff();
}

// Parts of the model

void VehicleController::InitComponents(bool force)
{
    if (!m_opts->rigidbody)
        m_opts->rigidbody = Here().GetAbove<engine::RigidBody>();
    RigidBody().Drag = 2;
    RigidBody().Mass = UnitBattle()->Settings()[Setting::Mass]->Max();

    FindParts(force);
    m_soundsSettings = Here().GetAll<ISoundSettings>();
    m_effectsSettings = Here().AllBelow<IEffectsSettings>(Inactive::Include);
    if (!Here().Get<MinimapItem>())
        AddMinimapMarker();
    m_vehicleMarker = Here().GetBelow<IVehicleMarker>(Inactive::Skip);
    if (m_vehicleMarker)
        m_vehicleMarker->Init(*this);
    InitObstacle();
}

void VehicleController::FindParts(bool force)
{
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
    if (Ref<SceneObject> coarse = Here().Find("Body/LowQualityCollider"); coarse && (force || !m_lowQualityCollider))
        m_lowQualityCollider = coarse->Get<Collider>();

    m_turretController = Here().GetOrAdd<KV::TurretController>();
    m_turretController->Init();
    if (Ref<SceneObject> turret = m_turretController->Turret())
        FindPart(m_opts->forCam, *turret, {"ForCamera"});
}

void VehicleController::AddMinimapMarker()
{
    MinimapItem& marker = IsMine() ? Here().Add<MRPlayer>() : Here().Add<MinimapItem>();
    const char* sprite = IsMine() ? "radarItemPlayer" : IsAlly() ? "radarItemAlly" : "radarItemEnemy";
    marker.mDisplaySprite = m_ui->GetSprite("Battle", sprite);
    marker.mStayOnMapBorder = !IsMine();
}

void VehicleController::InitObstacle()
{
    constexpr float outerScale = 2.5f;
    std::vector<Vec3> outline = GabaritPoints();
    if (outline.size() == 4)
        std::swap(outline[1], outline[2]);   // the corners come crosswise
    m_obstacle = New<Navigation::ObstaclePolygon>(outline, m_transform->Forward());
    for (Vec3& point : outline)
        point = Position() + (point - Position()) * outerScale;
    m_obstacleOuter = New<Navigation::ObstaclePolygon>(outline, m_transform->Forward());
}

void VehicleController::CollectBoundColliders()
{
    m_boundColliders.clear();
    for (const Ref<SceneObject>& part : {m_body, m_turretController->Turret()})
        if (part)
            for (const Ref<Collider>& collider : part->AllBelow<Collider>(Inactive::Skip))
                if (collider->SwitchedOn() && !std::ranges::count(m_boundColliders, collider))
                    m_boundColliders.push_back(collider);
}

void VehicleController::SendToContainer()
{
    m_collidersContainer->AddCollidable(Here().AllBelow<Collider>(Inactive::Include), *this);
}

void VehicleController::SetSimulated(bool isSimulated)
{
    engine::RigidBody& body = RigidBody();
    body.Kinematic = !isSimulated;
    body.Falls = isSimulated;
    body.Continuous = isSimulated;
}

// Parameters and the weapon

void VehicleController::InitSettings()
{
    if (!UnitBattle())
        return Log::Error("UnitBattle == null, " + Name());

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
    if (Settings()[Setting::TurnSpeed]->IsZero())
        Settings().Add(Setting::TurnSpeed, *Settings()[Setting::MovingSpeed]);
    Settings().Init(true);
}

/// The spawn record has the upgraded values. The speeds are then converted from the catalogue's units.
void VehicleController::ApplySpawnParameters()
{
    KV::Settings& settings = Settings();
    settings[Setting::Damage]->Set(float(m_data->attack), true);
    settings[Setting::TurretSpeed]->Set(m_data->turretSpeed, true);
    settings[Setting::MovingSpeed]->Set(m_data->movingSpeed, true);
    settings[Setting::RPM]->Set(m_data->rof, true);
    settings[Setting::MovingSpeed]->Multiply(m_opts->moveSpeedKoefficient);
    settings[Setting::TurnSpeed]->Multiply(m_opts->turnSpeedRatio);
}

Ref<KV::Weapon> VehicleController::GetWeaponByType(WeaponType type)
{
    GunShellInfo shells = GunShellInfo::GetShellInfoFromSettings(Settings(), m_opts->shellName);
    if (type == WeaponType::Shotgun)
        return New<WeaponShotgun>(*m_battleController, *this, shells);
    if (type == WeaponType::DoubleRailgun)
        return New<WeaponMultishot>(
            *m_battleController, *this, shells, m_opts->additionalShotPoints, m_turretController->ShotPoint());
    return New<KV::Weapon>(*m_battleController, *this, shells);
}

// Layers

void VehicleController::SetLayers()
{
    const char* side = IsMine() ? "Player" : IsMainsFriend() ? "Friend" : "Enemy";
    m_ownLayer = IsBot() ? (*IBotDispatcher::Instance)->GetNewBotLayer(Team()) : Layers::Number(side);
    Here().Tag = side;

    const int armorZone = Layers::Number("ArmorZone");
    for (const Ref<SceneObject>& object : m_opts->transforms)
        if (object && object->Layer != armorZone)
            object->Layer = m_ownLayer;
    if (m_bumper)
        m_bumper->Layer = Layers::Number("Bumper");
    if (m_body && IsMine())
        m_body->Layer = Layers::Number("MainCollider");

    m_logger->Log("'{0}' resets its masks after the set-up", Name());
    CallAfter(0, [this] { ResetMasks(); });
}

void VehicleController::ResetMasks()
{
    m_logger->Verbose("'{0}' reset masks!", Name());

    // In a free-for-all battle the bots that share a layer are enemies of each other.
    const LayerMask ownLayer(1u << m_ownLayer);
    m_hitMask = m_battleController->HitMask();
    if (IsMine())
        m_hitMask = m_hitMask & ~Layers::Mask({"Player", "MainCollider"});
    else if (IsBot() && GameData::IsTeamMode())
        m_hitMask = m_hitMask & ~ownLayer;
    m_othersLayerMask = (Layers::Mask({"Enemy", "Friend", "Player"}) | *IBotDispatcher::BotsCommonMask) & ~ownLayer;
}

// Subscriptions and removal

template<class Function> void VehicleController::ForEachHandler(Function function)
{
    using Self = VehicleController;
    function(EventId::TankTakesDamage, Bind<&Self::OnUnitTakesDamage>(this));
    function(EventId::NowImMaster, Bind<&Self::OnIamMaster>(this));
    function(EventId::MasterSwitched, Bind<&Self::OnMasterSwitched>(this));
    function(EventId::StartBuff, Bind<&Self::OnBuffStart>(this));
    function(EventId::StopBuff, Bind<&Self::OnBuffStop>(this));
    function(EventId::UseBuffBlocker, Bind<&Self::OnBlockBuffs>(this));
    function(EventId::TargetAimed, Bind<&Self::OnTargetAimed>(this));
    function(EventId::BattleStart, Bind<&Self::OnBattleStart>(this));
    function(EventId::PlayerDisconnected, Bind<&Self::OnPlayerDisconnected>(this));
    function(EventId::PhotonDisconnectWithCause, Bind<&Self::OnDisconnect>(this));
    if (IsBot())
        function(EventId::PhotonRoomCustomPropertiesChanged, Bind<&Self::RoomPropsChanged>(this));
}

/// A bot's vehicle listens for the first change of the room's properties only.
void VehicleController::RoomPropsChanged(EventId id, const EventInfo&)
{
    Dispatcher::Unsubscribe(id, Bind<&VehicleController::RoomPropsChanged>(this));
}

/// The services that the player's own vehicle listens to.
std::vector<Ref<ISender>> VehicleController::HeardServices() const
{
    std::vector<Ref<ISender>> services{m_gameController.TheRef(), m_teamManager.TheRef(), m_battleController.TheRef(),
        m_input.TheRef(), m_console.TheRef(), m_options.TheRef()};
    std::erase(services, nullptr);
    return services;
}

void VehicleController::Subscribes()
{
    ForEachHandler([](EventId id, auto handler) { Dispatcher::Subscribe(id, handler); });
    if (!IsMine())
        return;
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_statistics.TheRef());
    for (const Ref<ISender>& service : HeardServices())
        service->AddSubscriber(*this);
}

void VehicleController::Unsubscribes()
{
    ForEachHandler([](EventId id, auto handler) { Dispatcher::Unsubscribe(id, handler); });
    for (const Ref<ISender>& service : HeardServices())
        service->RemoveSubscriber(*this);
}

void VehicleController::StepDestroy()
{
    if (!m_data)   // it was never set up
        return;
    Unsubscribes();
    const bool battleEnded = m_mainData->BattleEnded();
    m_logger->Verbose(this, "Removed. Destroyed: {0}, battle ended: {1}", m_isDestroyed, battleEnded);
    if (!m_isDestroyed && !battleEnded)
    {
        m_logger->Verbose(this, "Send UnitKilled event");
        Dispatcher::Send(EventId::UnitKilled, EventInfo_II(OwnerID(), -1), EventTargetType::Local);
    }
    Event(Message::UnitBattleDestroyed, {this});
    Dispatcher::Send(EventId::TankLeftTheGame, EventInfo_I(OwnerID()), EventTargetType::Local);

    // Players who join later must not create this vehicle.
    if (IsSimulated() && !m_rooms->IsOffline())
        m_rooms->Send(VehicleCreation::EventCode, VehicleCreation::RemovalContent(m_view->Id()), Receivers::Others, 0,
            Kept::Remove);
    if (!battleEnded && m_baseDispatcher)
        m_baseDispatcher->RemoveCapturer(*this);
    if (m_collidersContainer)
        m_collidersContainer->RemoveCollidable(Here().AllBelow<Collider>(Inactive::Include));
}
}
