/*
 * Declares the component that puts modules, decals, camouflage and the shadow plane on a model.
 * Resetting a module or a decal is the matching set call with an empty Ref, so a change to
 * SetupModule or DrawDecal reaches the reset as well. No chosen ids are stored: the choice lives
 * in the active state of the scene objects.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/economy/IPatternController.h"

namespace KV
{
class IProfile;
class ISceneManager;
class MaterialsContainer;

/// The kit painter of a vehicle model, in the hangar and in battle.
class BodykitController final : public engine::Component, public virtual IPatternController
{
public:
    void SetupModule(ConsumableSlotType kind, engine::Ref<IConsumable> module) override;
    void ResetModule(ConsumableSlotType kind) override { SetupModule(kind, {}); }
    void DrawCamouflage(engine::Ref<ICamouflage> camouflage, FXLocation camoType) override;
    void DrawDecal(engine::Ref<IDecal> decal) override;
    void ResetCamouflageTexture() override;
    void ResetDecal() override { DrawDecal({}); }

    // May add a MaterialsContainer to the scene object when it has none.
    MaterialsContainer& Container();
    void SetShadowPlane() override;

    void Fields(engine::FieldList& fields) override;

private:
    static constexpr int SHADOW_PLANE_MAX_QUALITY_LEVEL = 2;

    // Its body is in the .cpp, so calls for further kit types belong there.
    template<class Kit> void ShowKit(int id);

    bool m_enableShadowPlane = false;
    std::vector<engine::Ref<engine::SceneObject>> m_wheelsTransforms;   // unused
    engine::Ref<engine::SceneObject> m_shadowPlane;
    // Empty until the first call of Container(), so go through that method.
    engine::Ref<MaterialsContainer> m_container;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
};
}
