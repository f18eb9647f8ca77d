/*
 * Sets up the minimap's markers and keeps the player's own one turned the right way. The setup
 * parameters start with a flag for vehicles: true brings an indicator to bind, false leaves the
 * bound one in place. Placement comes from ItemIndicatorMap, and the own vehicle's marker adds the
 * directions of body and turret to it.
 */
#include "game/ui/battle/map/MinimapMarkers.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/map/StateUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleMapIndicatorAnyUnit)
ENGINE_CLASS(ItemBattleMapIndicatorMineUnit)
ENGINE_CLASS(ItemBattleMapIndicatorCommonTarget)
ENGINE_CLASS(ItemBattleMapIndicatorWarning)

void ItemBattleMapIndicatorAnyUnit::Fields(FieldList& fields)
{
    ItemIndicatorMap::Fields(fields);
    fields("nameTankOtherLT", m_classSprites[0])("nameTankOtherCT", m_classSprites[1])(
        "nameTankOtherTT", m_classSprites[2]);
}

void ItemBattleMapIndicatorAnyUnit::OnSetup(KELParams& param)
{
    constexpr auto blinks = KELAnimationEvent::Custom3;
    if (param.Bool())
        SetIndicator(param.Get<IUnitIndicator>());
    else if (param.Get<StateUnitIndicator>() == StateUnitIndicator::UnitSendMessageForChat)
    {
        // Index -1 makes it the last child, so it is drawn over its neighbours while it blinks.
        Here().MoveToIndex(-1);
        View().PlayAnimation(blinks);
    }

    // Both branches go on to here, so a chat message also repaints the marker from the indicator
    // bound earlier.
    Ref<IUnitIndicator> unit = Indicator().As<IUnitIndicator>();
    if (!unit)
        return;
    // A class outside the three entries keeps the present picture. The cast to size_t turns a
    // negative value into a huge one, which the same check rejects.
    if (const size_t unitClass = size_t(unit->Class()); unitClass < m_classSprites.size())
        View().SetWidget("ImageTypeTank", NIMBOTools::LoadSprite(m_classSprites[unitClass]), /*setNativeSize*/ true);
    View().SetWidget("ImageTypeTank", unit->IsAlly() ? Colour::Green : Colour::Red);
    // Allies are finished here; an enemy's marker sounds and blinks each time it is set up.
    if (unit->IsAlly())
        return;
    NIMBOTools::PlaySound(Sound());
    View().PlayAnimation(blinks);
}

void ItemBattleMapIndicatorMineUnit::Fields(FieldList& fields)
{
    ItemIndicatorMap::Fields(fields);
    fields("rectUnitTransform", m_rectUnitTransform)("rectVisibleTransform", m_rectVisibleTransform);
}

void ItemBattleMapIndicatorMineUnit::OnSetup(KELParams& param)
{
    if (param.Bool())
        SetIndicator(param.Get<IUnitIndicator>());
}

void ItemBattleMapIndicatorMineUnit::UpdateItemPosition()
{
    ItemIndicatorMap::UpdateItemPosition();
    // The current vehicle must exist. The minimap's StepFrame checks this before it moves any
    // marker.
    const IUnitBehaviour& unit = *m_battleController->CurrentUnit();
    m_rectUnitTransform->SetLocalAngles({0, 0, -unit.Body()->Angles().y});
    // Both angles are world angles, negated because yaw and screen rotation run in opposite
    // directions. With the body at 30 and the turret 20 further, the two parts get -30 and -50.
    m_rectVisibleTransform->SetLocalAngles({0, 0, -unit.TurretController()->Turret()->Angles().y});
}

void ItemBattleMapIndicatorCommonTarget::OnSetup(KELParams& param)
{
    constexpr auto pulses = KELAnimationEvent::Custom1;
    // The indicator has to be bound before UpdateItemPosition below reads its position.
    SetIndicator(param.Get<IIndicator>());
    Here().MoveToIndex(-1);
    View().PlayAnimation(pulses);
    UpdateItemPosition();
}
}
