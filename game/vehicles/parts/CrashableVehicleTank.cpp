/*
 * Gets a wreck ready while the vehicle lives and swaps it in when the vehicle is killed. StepStart
 * loads the model, PrepareWreck creates it hidden and only then subscribes to kills, and Crash
 * hands over to the wreck, which detaches itself from the vehicle.
 */
#include "game/vehicles/parts/CrashableVehicleTank.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/parts/CrashTransformVehicle.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableVehicleTank)

void CrashableVehicleTank::StepStart()
{
    m_unit = Here().Get<IUnitBehaviour>();
    if (!m_unit || !m_mainData->GetUnitBattle(m_unit->UnitOptions().id))
        return;
    // Id 7 gives "units/07".
    std::string bundle = Format("units/{0:D2}", m_unit->UnitOptions().id);
    AssetBundleManager::LoadAssetAsync<Template>(bundle, "Crash")
        .Then(
            this, [this](Ref<Template> model) { PrepareWreck(model); },
            [this, bundle](const std::string&) {
                Log::Error("Fail! Load crashModel: " + bundle);
                // A failed load still goes on, to look for a wreck within the vehicle.
                PrepareWreck(nullptr);
            });
}

/// Without a model the vehicle's template may carry a wreck of its own.
void CrashableVehicleTank::PrepareWreck(const Ref<Template>& model)
{
    Ref<SceneObject> holder = Here();
    if (model)
    {
        holder = Here().TheServices().Create(model, {Vec3::Zero, Rotation(), Here()});
        holder->SetActive(false);
    }
    // Inactive objects must be included, since the holder has just been switched off.
    m_wreck = holder->GetBelow<CrashTransformVehicle>(Inactive::Include);
    if (!m_wreck)
        return Log::Error("crashObject == null, " + Here().Name);
    m_wreck->Init();
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&CrashableVehicleTank::OnTankKilled>(this));
}

void CrashableVehicleTank::OnTankKilled(EventId, const EventInfo& info)
{
    // The event comes for every killed unit, so the owner's id picks out this one.
    if (info.As<EventInfo_II>().int1 == m_unit->OwnerID())
        Crash();
}

void CrashableVehicleTank::Crash()
{
    // Taking the wreck out of the member makes a second call do nothing.
    Ref<CrashTransformVehicle> wreck = std::exchange(m_wreck, nullptr);
    if (!wreck)
        return;
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&CrashableVehicleTank::OnTankKilled>(this));
    wreck->Crash(m_unit->TurretController()->Turret()->Turn());
}

void CrashableVehicleTank::StepDestroy()
{
    // A vehicle may be removed without having been killed, and then the subscription from
    // PrepareWreck still stands.
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&CrashableVehicleTank::OnTankKilled>(this));
}
}
