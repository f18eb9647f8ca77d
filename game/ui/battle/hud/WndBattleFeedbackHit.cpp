/*
 * Filters hit events down to those that cost the player's own vehicle health, then writes the
 * damage to a widget and starts its animation. Nothing is kept between hits.
 */
#include "game/ui/battle/hud/WndBattleFeedbackHit.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleFeedbackHit)

void WndBattleFeedbackHit::KELEventHandler(KELEvent event, KELParams& param)
{
    constexpr auto popsUp = KELAnimationEvent::Custom1;
    // A hit without damage ends here, so no zero pops up; 1 is the smallest number shown.
    if (event != KELEvent::Hit || param.Int() < 1)
        return;
    // An event without a unit is treated like a hit on somebody else.
    if (Ref<IUnitIndicator> unit = param.Get<IUnitIndicator>(); !unit || !unit->IsMine())
        return;
    Log::Warning(Format("WndBattleFeedbackHit -> Hit; DamageHP: {0}", param.Int()));
    View().SetWidget("DamageHP", param.Int());
    View().PlayAnimation(popsUp);
}
}
