/*
 * Puts a vehicle's geometry under its object on activation and destroys it again on deactivation.
 * The resource path depends on the current interface, and the same interface's folder is released
 * once no other switcher is live.
 */
#include "game/economy/showroom/HangarVehiclesSwitcher.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/economy/kits/BodykitController.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/economy/HangarVehicle.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarVehiclesSwitcher)

void HangarVehiclesSwitcher::StepActivate()
{
    m_hangarVehicle = Here().Get<KV::HangarVehicle>();
    m_bodykitController = Here().Get<BodykitController>();
    LoadGeometry();
}

void HangarVehiclesSwitcher::LoadGeometry()
{
    std::string name = m_hangarVehicle->Info()->isComingSoon ? COMING_SOON_NAME : Here().Name;
    // With the interface name X and an object called 7_ussr_T34, this gives
    // "X/HangarVehicles/7_ussr_T34".
    std::string path = Format("{2}/{0}{1}", VEHICLES_PATH, name, NameOf(GameData::CurInterface()));
    Ref<Template> geometry = Resources::Load<Template>(path);
    if (!geometry)
        return Log::Error(Format("There is no tank prefab at {0}", path));
    Ref<SceneObject> made = m_container->Create(geometry);
    // Only the children of the created object are kept, in their local placement. They must move
    // out before its root is destroyed, or they would go with it.
    for (const Ref<SceneObject>& part : made->Children())
        part->SetParent(Here(), Keep::Local);
    Destroy(made);
}

void HangarVehiclesSwitcher::UnloadGeometry()
{
    // This takes every child, not just the loaded ones, so nothing lasting may be placed under
    // this object.
    for (const Ref<SceneObject>& part : Here().Children())
        Destroy(part);
    // Switchers may share meshes, so the last active one frees the folder.
    const auto isInUse = [this](
                             const Ref<HangarVehiclesSwitcher>& other) { return &*other != this && other->IsLive(); };
    if (std::ranges::none_of(FindAll<HangarVehiclesSwitcher>(Inactive::Skip), isInUse))
        Resources::UnloadFolder(NameOf(GameData::CurInterface()) + "/HangarVehicles");
}
}
