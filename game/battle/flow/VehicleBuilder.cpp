/*
 * Turns one creation record into a vehicle in two stages. The root object with its shared view,
 * sync components and rigid body exists at once, and the model and its controller join it when the
 * bundle has loaded. Both stages work on the same root, which holds everything the network needs,
 * while the model hangs below it. The caller gets the unit only after it is fully wired.
 */
#include "game/battle/flow/VehicleBuilder.h"

#include "engine/bundles/AssetBundleManager.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/RigidBody.h"
#include "engine/rooms/SharedView.h"
#include "engine/rooms/TransformSync.h"
#include "engine/scene/inject/Services.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/NetworkSync.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/UnitOptions.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float maxSeparationSpeed = 5;   // m/s
}

void VehicleBuilder::Build(std::function<void(IUnitBehaviour&)> onBuilt)
{
    TankData& data = *m_creation.data;
    data.SetUnitBattle(m_mainData->GetUnitBattle(data.unitId));
    // Without a battle vehicle for this unit id nothing is built and onBuilt is never called.
    // ObjectName reads that vehicle's name, so the check has to come first. Unit id 7 loads the
    // bundle "units/07".
    if (data.UnitBattle())
        Build({ObjectName(), Format("units/{0:D2}", data.unitId)}, std::move(onBuilt));
}

void VehicleBuilder::Build(const Look& look, std::function<void(IUnitBehaviour&)> onBuilt)
{
    if (!MakeRoot(look.name))
        return;
    m_logger->Log("{0}: Load unit model async {1}", m_root->Name, look.bundle);
    // The callback holds a Ref to the builder, so m_root and m_creation last until the model
    // arrives, even if the caller has let go of the builder.
    AssetBundleManager::LoadAssetAsync<Template>(look.bundle, "Battle")
        .Then(&*m_root, [self = Ref(*this), onBuilt = std::move(onBuilt)](Ref<Template> model) {
            if (!self->m_root->IsDying())
                onBuilt(self->AttachModel(model));
        });
}

std::string VehicleBuilder::ObjectName() const
{
    int playerId = m_creation.data->PlayerID();
    std::string unitName = m_creation.data->UnitBattle()->Name();
    if (m_creation.isPlayer)
        return Format("{0}_{1}_{2}", m_sender == m_rooms->Me().actor ? "Vehicle" : "Clone", playerId, unitName);
    // A bot that isn't in the player list still gets its vehicle; its name then shows team -1.
    Ref<PlayerController> bot = m_playerListController->GetPlayerController(playerId);
    return Format("Bot_{0}_{1}_{2} (bot)", playerId, unitName, bot ? bot->Team() : -1);
}

/// Returns false when the view id is taken.
bool VehicleBuilder::MakeRoot(const std::string& name)
{
    m_root = MakeObject(name);
    m_root->SetPose(m_creation.position, m_creation.rotation);
    SharedView& view = m_root->Add<SharedView>();
    if (!view.SetId(m_creation.viewId, {m_creation.data, m_creation.behaviour}))
    {
        Destroy(m_root);
        return false;
    }
    view.observed.push_back(m_root->Add<TransformSync>());
    view.observed.push_back(m_root->Add<NetworkSync>());
    // There is no model on the root yet, so it must stay where it is until AttachModel lets it
    // fall.
    m_root->Add<RigidBody>().Falls = false;
    return true;
}

IUnitBehaviour& VehicleBuilder::AttachModel(const Ref<Template>& modelTemplate)
{
    const std::string& name = m_root->Name;
    m_logger->Log("{0}: Unit loaded", name);
    Ref<SceneObject> model =
        Services::Active().Create(modelTemplate, {.position = Vec3(), .turn = Rotation(), .parent = m_root});
    model->Name = "Battle_" + name;

    Ref<RigidBody> body = m_root->Get<RigidBody>();
    body->Falls = true;
    body->MaxSeparationSpeed = maxSeparationSpeed;
    // The body sits on the root and not on the model, so the model's options have to be told of
    // it.
    model->Get<UnitOptions>()->rigidbody = body;

    Ref<IUnitBehaviour> unit =
        model->Add(m_creation.isPlayer ? "TankControllerVN" : "TankBotControllerVN").As<IUnitBehaviour>();
    if (Ref<NavObstacle> obstacle = model->Get<NavObstacle>())
        obstacle->SwitchOn(false);
    else
        m_logger->Error("Unit {0} not's obstracle", name);

    // The unit gets its view, sync and transform before OnSpawned, so that it can use them there.
    Ref<SharedView> view = m_root->Get<SharedView>();
    unit->SetSharedView(view);
    unit->SetTransformSync(m_root->Get<TransformSync>());
    unit->SetTransform(m_root);
    m_logger->Verbose("{0}: OnPhotonInstantiate", name);
    unit.As<ISpawned>()->OnSpawned(m_sender, std::floor(m_rooms->Time()), *view);

    // The root was made before the model was known, so it takes over the model's layer only now.
    m_root->Layer = model->Layer;
    m_root->Get<NetworkSync>()->Init(unit->TurretController(), *unit, *view);
    return *unit;
}
}
