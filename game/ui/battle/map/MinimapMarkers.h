#pragma once

#include "game/ui/battle/map/ItemIndicatorMap.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;

/// Another player's vehicle on the minimap: the sign of its class in the colour of its side.
class ItemBattleMapIndicatorAnyUnit final : public ItemIndicatorMap
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    std::array<std::string, 3> m_classSprites{"none", "none", "none"};   // by UnitClass
};

/// The player's own vehicle on the minimap, with the directions of its body and its turret.
class ItemBattleMapIndicatorMineUnit final : public ItemIndicatorMap
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void UpdateItemPosition() override;

private:
    engine::Ref<engine::SceneObject> m_rectUnitTransform;
    engine::Ref<engine::SceneObject> m_rectVisibleTransform;
    engine::Injected<IBattleController> m_battleController;
};

/// A check point or a target of the tutorial on the minimap.
class ItemBattleMapIndicatorCommonTarget final : public ItemIndicatorMap
{
public:
    void OnSetup(KELParams& param) override;
};

/// The mark of a call-out. It is killed at once and seen for as long as its Kill animation plays.
class ItemBattleMapIndicatorWarning final : public VNController
{
};
}
