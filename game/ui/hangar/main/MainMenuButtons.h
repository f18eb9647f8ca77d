/*
 * Carries six references to scene objects for other code to read through getters, and has no logic
 * of its own. The references are bound to names in Fields and have no setters.
 */
#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Where the main buttons of the hangar stand.
class MainMenuButtons final : public engine::Component
{
public:
    engine::Ref<engine::SceneObject> VehicleShopBtn() const { return m_vehicleShopBtn; }
    engine::Ref<engine::SceneObject> ModuleShopBtn() const { return m_moduleShopBtn; }
    engine::Ref<engine::SceneObject> PatternShopBtn() const { return m_patternShopBtn; }
    engine::Ref<engine::SceneObject> DecalShopBtn() const { return m_decalShopBtn; }
    engine::Ref<engine::SceneObject> GoToBattleBtn() const { return m_goToBattleBtn; }
    engine::Ref<engine::SceneObject> BackBtn() const { return m_backBtn; }

    void Fields(engine::FieldList& fields) override;

private:
    // Nothing here checks these: one that was not filled stays an empty reference, and its getter
    // returns it as such.
    engine::Ref<engine::SceneObject> m_vehicleShopBtn;
    engine::Ref<engine::SceneObject> m_moduleShopBtn;
    engine::Ref<engine::SceneObject> m_patternShopBtn;
    engine::Ref<engine::SceneObject> m_decalShopBtn;
    engine::Ref<engine::SceneObject> m_goToBattleBtn;
    engine::Ref<engine::SceneObject> m_backBtn;
};
}
