/*
 * Shows the chosen visual kits on a vehicle model and hides the others. Modules and decals go
 * through ShowKit, which switches scene objects by id, while camouflage is passed to a
 * MaterialsContainer that is found or added at first use. The shadow plane is handled apart and
 * settled once.
 */
#include "game/economy/kits/BodykitController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/economy/KitId.h"
#include "game/interfaces/fx/MaterialsContainer.h"
#include "game/interfaces/fx/ShadowPlane.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BodykitController)

namespace
{
// The id shown for an empty module slot, so the model's standard parts have to carry 0.
constexpr int stock = 0;
constexpr int none = -1;
}

void BodykitController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("enableShadowPlane", m_enableShadowPlane)("wheelsTransforms", m_wheelsTransforms);
}

template<class Kit> void BodykitController::ShowKit(int id)
{
    // Inactive kits are included because those hidden by an earlier call must be found again. With
    // stickers 1, 2 and 3 and the id 2, only sticker 2 ends up active; an id that no kit has, as
    // -1 is meant to be, hides them all.
    for (const Ref<Kit>& kit : Here().AllBelow<Kit>(Inactive::Include))
        kit->Here().SetActive(kit->id == id);
}

void BodykitController::SetupModule(ConsumableSlotType kind, Ref<IConsumable> module)
{
    int id = module ? module->ID() : stock;
    if (kind == ConsumableSlotType::Wheels)
        ShowKit<WheelKit>(id);
    else
        ShowKit<VisualModuleKit>(id);
}

void BodykitController::DrawDecal(Ref<IDecal> decal) { ShowKit<StickerKit>(decal ? decal->ID() : none); }

void BodykitController::DrawCamouflage(Ref<ICamouflage> camouflage, FXLocation camoType)
{
    Container().DrawCamouflage(camouflage, camoType);
}

void BodykitController::ResetCamouflageTexture() { Container().Recover(); }

MaterialsContainer& BodykitController::Container()
{
    if (!m_container)
        m_container = Here().GetOrAdd<MaterialsContainer>();
    return *m_container;
}

void BodykitController::SetShadowPlane()
{
    // Once a plane is found, later calls return here and its visibility stays as decided. A call
    // that finds none leaves m_shadowPlane empty, so the next one searches again.
    if (!m_enableShadowPlane || m_shadowPlane)
        return;
    Ref<ShadowPlane> plane = Here().GetBelow<ShadowPlane>(Inactive::Skip);
    if (!plane)
        return;
    m_shadowPlane = plane->Here();

    Ref<HangarController> hangar = HangarController::Instance();
    // Outside battle the hangar can force the plane for players without VIP. Otherwise the quality
    // level decides: 2 still shows it, 3 hides it.
    bool isForced = !m_sceneManager->InBattle() && !m_profile->IsVip() && hangar && hangar->ForceShadowPlaneShow();
    m_shadowPlane->SetActive(isForced || Quality::Level() <= SHADOW_PLANE_MAX_QUALITY_LEVEL);
}
}
