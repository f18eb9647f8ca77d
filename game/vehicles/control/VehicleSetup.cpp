/*
 * Puts a spawned vehicle together, brings it into the battle and takes it out again. OnSpawned
 * binds the network view and calls SetUp, which finds the parts, subscribes, reads the settings,
 * builds weapon and hit points, and then splits by owner: the player's own vehicle, a bot's, or
 * another player's. JoinBattle makes the vehicle known to the battle's services. StepDestroy
 * undoes the subscriptions and registrations and tells the others that the vehicle is gone. The
 * order within SetUp matters, as later steps use what earlier ones have stored.
 */
#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/Tag.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/ICollidersContainer.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/VehicleCreation.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/MinimapItem.h"
#include "game/vehicles/control/BodyArt.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MinimapItem)
ENGINE_CLASS(MRPlayer)

void VehicleController::StepCreate()
{
    VehicleState::StepCreate();
    m_damage.FindCritZones(Here());
    // Has to be in place before AnnounceOwnVehicle starts the bought buffs, or their start would
    // go unnoticed here.
    m_buffs.Started().Add(Bind<&VehicleController::OnBuffStarted>(this));
}

void VehicleController::OnSpawned(int sender, double time, engine::SharedView& view)
{
    // Comes first because IsBot() and IsSimulated() read the view, and the whole set-up branches
    // on them.
    BindToView(sender, view);
    m_logger->Log(this, "Spawned by {0}, isMine: {1}", Player() ? Player()->name : "", view.IsMine());
    try
    {
        SetUp();
    }
    catch (const std::exception& failure)
    {
        // The failure ends here, so one broken vehicle doesn't stop the caller. Steps that were
        // already done are not rolled back.
        Log::Exception("the set-up of a vehicle failed", this);
        Http::Manager::ReportException("VehicleController.OnSpawned", failure);
    }
}

void VehicleController::SetUp()
{
    ReadSpawnRecord();
    InitComponents(false);
    m_battleController->AddUnit(OwnerID(), *this);
    SetSimulated(IsSimulated());
    if (CameraPoint())
        CameraPoint()->SetParent(Transform());
    if (Bumper())
        Bumper()->SetActive(true);
    Subscribes();
    InitSettings();

    // The weapon type is stored as a number in the settings, so InitSettings must have run. The
    // setting's maximum is made whole and taken as the enum's value.
    m_mainWeapon = GetWeaponByType(WeaponType(Cut(Settings()[Setting::TypeOfWeapon]->Max())));
    m_mainWeapon->InstantReload();
    // A hit point system on the model is preferred to a new one. It must be known before
    // SetUpOwnVehicle and JoinBattle, which use it unchecked.
    m_hpSystem = Here().Get<IHPSystem>();
    if (!m_hpSystem)
        m_hpSystem = Here().Add("HitPointsSystem").As<IHPSystem>();

    if (Ref<IMapEntity> map = m_sceneManager->CurrentMap())   // the sandbox has none
        ApplyBodyArt(*this, *m_mainData, map->Location());
    // Only the simulating client wakes the bot's AI; a client that becomes master later does so in
    // OnIamMaster.
    if (IsBot() && IsSimulated())
        ReanimateBot();
    SetLayers();
    ApplySpawnParameters();
    if (IsMine())
        SetUpOwnVehicle();
    else if (IsBot())
        m_consumables.InstallOfBot();

    JoinBattle();
    if (IsMine())
        AnnounceOwnVehicle();
    if (!m_mainData->Consumables().empty())   // the sandbox has no shells
        m_mainWeapon->FirstCharge();
}

void VehicleController::SetUpOwnVehicle()
{
    namespace Tag = Korvane::LiteralKeys::Tag;
    Here().Tag = Tag::Name(Tag::Key::Player);
    // Must come before InstallOwn below, which would otherwise have its work reset.
    m_mainData->ResetConsumables();
    // The player's vehicle starts with full armor, taken from the maximum of the HP setting.
    m_hpSystem->SetArmor(Cut(Settings()[Setting::HP]->Max()), -1, 0, false);
    m_battleController->SetMainVehicle(*this);
    m_backInverse = m_options->BackingReverse();
    m_consumables.InstallOwn();
}

void VehicleController::JoinBattle()
{
    // Sent on this client only.
    Dispatcher::Send(EventId::UnitJoinedBattle, EventInfo_I(OwnerID()), EventTargetType::Local);
    m_teamManager->UnitCreated(*this);
    if (m_baseDispatcher)
        m_baseDispatcher->AddCapturer(*this);
    SendToContainer();
    m_hpSystem->AddSubscriber(*this);
    // The call also creates the aiming component if there is none yet. Other players' vehicles
    // skip this, as their aiming isn't worked out here.
    if (IsSimulated() || IsBot())
        AddSubscriber(AimingBehaviour());
    TurretController()->Init(Settings());
    CollectBoundColliders();
    RestartOdometer(Position());
    if (PlayerData())
        PlayerData()->SetUnitBehavior(*this);
    // No respawn effect is shown for vehicles that appear before the battle is on.
    if (m_battleController->BattleIsOn())
        SendMessageToFX(Message::EffectRequest, {EffectTarget::Respawn, true, true});
}

void VehicleController::AnnounceOwnVehicle()
{
    SendMessageToFX(Message::EffectRequest, {EffectTarget::Permanent, true});
    Dispatcher::Send(EventId::MainTankAppeared, EventInfo_SimpleEvent(), EventTargetType::Local);
    m_buffs.StartBought();
    m_buffs.StartClanBuff();
}

// Parts of the model

void VehicleController::InitComponents(bool force)
{
    // Comes first, since the looks and the obstacle are built on the parts found here.
    FindParts(force);
    m_looks.Init();
    InitObstacle();
}

void VehicleController::SendToContainer()
{
    // Inactive colliders are included, and StepDestroy removes them by the same search, so none
    // stays registered.
    m_collidersContainer->AddCollidable(Here().AllBelow<Collider>(Inactive::Include), *this);
}

// Subscriptions and removal

template<class Function> void VehicleController::ForEachHandler(Function function)
{
    using Self = VehicleController;
    // One table serves both Subscribe and Unsubscribe, so a handler added here is also removed.
    // Each pass binds anew, which relies on equal bindings being recognised as the same handler.
    function(EventId::TankTakesDamage, Bind<&Self::OnUnitTakesDamage>(this));
    function(EventId::NowImMaster, Bind<&Self::OnIamMaster>(this));
    function(EventId::MasterSwitched, Bind<&Self::OnMasterSwitched>(this));
    function(EventId::TargetAimed, Bind<&Self::OnTargetAimed>(this));
    function(EventId::BattleStart, Bind<&Self::OnBattleStart>(this));
    function(EventId::PhotonDisconnectWithCause, Bind<&Self::OnDisconnect>(this));
    if (IsBot())
        function(EventId::PhotonRoomCustomPropertiesChanged, Bind<&Self::RoomPropsChanged>(this));
}

/// A bot's vehicle listens for the first change of the room's properties only.
void VehicleController::RoomPropsChanged(EventId id, const EventInfo&)
{
    // The binding must match the one in ForEachHandler, or the handler would stay subscribed.
    Dispatcher::Unsubscribe(id, Bind<&VehicleController::RoomPropsChanged>(this));
}

int VehicleController::CheckBotStat(const std::string& propertyKey) const
{
    Ref<Room> room = m_rooms->CurrentRoom();
    return room ? room->Properties().Get(propertyKey).Or(0) : 0;
}

/// The services that the player's own vehicle listens to.
std::vector<Ref<ISender>> VehicleController::HeardServices() const
{
    std::vector<Ref<ISender>> services{m_gameController.TheRef(), m_teamManager.TheRef(), m_battleController.TheRef(),
        m_input.TheRef(), m_console.TheRef(), m_options.TheRef()};
    // Services that aren't present are dropped, so callers can use each entry without a test.
    std::erase(services, nullptr);
    return services;
}

void VehicleController::Subscribes()
{
    ForEachHandler([](EventId id, auto handler) { Dispatcher::Subscribe(id, handler); });
    m_buffs.Subscribe();
    // The interface, the statistics and the services deal with the local player's vehicle only;
    // the event handlers and buffs above are for all vehicles.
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
    m_buffs.Unsubscribe();
    // There is no IsMine() test as in Subscribes, so RemoveSubscriber must put up with a vehicle
    // that never subscribed.
    for (const Ref<ISender>& service : HeardServices())
        service->RemoveSubscriber(*this);
}

void VehicleController::StepDestroy()
{
    // A vehicle that was never set up has nothing to take back.
    if (!IsSetUp())
        return;
    Unsubscribes();
    const bool battleEnded = m_mainData->BattleEnded();
    m_logger->Verbose(this, "Removed. Destroyed: {0}, battle ended: {1}", IsDestroyed(), battleEnded);
    // A vehicle that vanishes alive during the battle counts as killed, with -1 for "no attacker".
    // A destroyed one has had its kill reported already.
    if (!IsDestroyed() && !battleEnded)
    {
        m_logger->Verbose(this, "Send UnitKilled event");
        Dispatcher::Send(EventId::UnitKilled, EventInfo_II(OwnerID(), -1), EventTargetType::Local);
    }
    Event(Message::UnitBattleDestroyed, {this});
    Dispatcher::Send(EventId::TankLeftTheGame, EventInfo_I(OwnerID()), EventTargetType::Local);

    // Players who join later must not create this vehicle.
    if (IsSimulated() && !m_rooms->IsOffline())
        m_rooms->Send(VehicleCreation::EventCode, VehicleCreation::RemovalContent(SharedView()->Id()),
            Receivers::Others, 0, Kept::Remove);
    if (!battleEnded && m_baseDispatcher)
        m_baseDispatcher->RemoveCapturer(*this);
    if (m_collidersContainer)
        m_collidersContainer->RemoveCollidable(Here().AllBelow<Collider>(Inactive::Include));
}
}
