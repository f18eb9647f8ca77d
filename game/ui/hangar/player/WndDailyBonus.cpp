/*
 * Builds one card per day and brings today's card into view. Init creates the cards and remembers
 * the current one in m_today; when the window's own opening animation has ended, the list scrolls
 * to that card and, with a gamepad, focuses its button. Later selections by gamepad scroll to the
 * card they land on.
 */
#include "game/ui/hangar/player/WndDailyBonus.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/IUIDailyBonus.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/parts/ScrollTween.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/player/ItemDailyBonus.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndDailyBonus)

void WndDailyBonus::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("itemsParent", m_itemsParent)("sRect", m_sRect);
}

void WndDailyBonus::OnSetup(KELParams& param) { m_content = param.Get<IUIDailyAwards>(); }

void WndDailyBonus::Init()
{
    if (!m_content)
        return;
    int index = 0;
    for (const Ref<IUIDailyBonus>& day : m_content->Days())
    {
        Ref<ItemDailyBonus> card = m_itemsParent->AddChild(KELItem::DailyBonus, m_grid->Here()).As<ItemDailyBonus>();
        card->View().SetIndex(index++);
        card->Setup({day});
        // The subscription is to the card's inner button, which is why OnItemSelect has to go from
        // the button back to its parent.
        card->Button().OnJoySelect().Add(Bind<&WndDailyBonus::OnItemSelect>(this));
        if (day->Current())
            m_today = card;
    }
}

void WndDailyBonus::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Events of other controllers and other animations are ignored. m_today is null if there was
    // no content or no day was current.
    if (&controller != this || event != KELAnimationEvent::Open || !m_today)
        return;
    ScrollTo(*m_today);
    if (NIMBOManager::IsGamepad())
        m_today->Button().JoyFocus();
}

// Relies on the button being a direct child of its card; the whole card is to be centred, not the
// button.
void WndDailyBonus::OnItemSelect(VNController& button) { ScrollTo(*button.Parent()); }

void WndDailyBonus::ScrollTo(const KELController& card) const { ScrollToMiddle(*m_sRect, card.Rect()); }

void WndDailyBonus::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        NIMBOManager::NavigateBack();
}
}
