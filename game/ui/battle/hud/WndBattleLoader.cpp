/*
 * Starts a single animation when the window starts; it keeps no state and handles no events of its
 * own.
 */
#include "game/ui/battle/hud/WndBattleLoader.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleLoader)

void WndBattleLoader::OnStart() { View().PlayAnimation(KELAnimationEvent::Custom1); }
}
