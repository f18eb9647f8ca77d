/*
 * Keeps its window in front by moving it to the end again whenever another window opens, and
 * delays its own closing when the battle loader's page comes up.
 */
#include "game/ui/framework/pages/WndLocker.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndLocker)

void WndLocker::Init()
{
    Here().MoveToIndex(-1);
    // The sign is optional; without a first child there is simply no animation.
    if (Ref<KELController> sign = GetChild(0))
        sign->View().PlayAnimation(KELAnimationEvent::Custom1);
}

void WndLocker::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowOpened)
        Here().MoveToIndex(-1);
    else if (event == KELEvent::Page && param.Get<VNPage>() == VNPage::BattleLoader)
        View().SetAnimationDelay(KELAnimationEvent::Close, 0.3f);   // keeps the lock until the loader covers the screen
}
}
