/*
 * Binds a team icon to a vehicle or updates its state, then picks the rhomb by side and shows or
 * hides it.
 */
#include "game/ui/battle/map/ItemBattleIndicatorCommand.h"

#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleIndicatorCommand)

void ItemBattleIndicatorCommand::Setup(KELParams& param)
{
    const bool binds = param.Bool();
    if (binds)
        SetIndicator(param.Get<IUnitIndicator>());
    // A true flag brings a new vehicle and clears the old state, so a slot whose last vehicle was
    // destroyed becomes visible again. A false flag keeps the vehicle and brings only a state.
    m_stateUnitIndicator = binds ? StateUnitIndicator::None : param.Get<StateUnitIndicator>();
    if (Ref<IUnitIndicator> unit = Indicator().As<IUnitIndicator>())
        View().SetWidget("ImageTypeTank", NIMBOTools::LoadSprite(unit->IsAlly() ? "rhomb_green" : "rhomb_red"));
    View().EnableWidget("ImageTypeTank", EnableIndicator());
}
}
