/*
 * Runs the battle chat's panel of ready phrases. A click on a phrase makes it send its own name
 * and text as a Chat button event; the panel only picks out which child was clicked. Opening and
 * closing play animations on the children, and the panel is killed once its own closing animation
 * is over.
 */
#include "game/ui/battle/chat/ItemBattleChatButtons.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemChatBattle)
ENGINE_CLASS(ItemBattleChatButtons)

void ItemChatBattle::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("chatByttonName", m_chatByttonName)("testMessage", m_testMessage);
}

void ItemChatBattle::Init()
{
    // Mouse events on the ignore list don't arrive, so both are taken off it for the highlighting
    // below to work.
    std::erase(IgnoreEvents(), KELViewEvent::MouseIn);
    std::erase(IgnoreEvents(), KELViewEvent::MouseOut);
}

void ItemChatBattle::OnViewMouseIn() { View().PlayAnimation(KELAnimationEvent::Select); }
void ItemChatBattle::OnViewMouseOut() { View().PlayAnimation(KELAnimationEvent::Deselect); }

void ItemChatBattle::Send() const
{
    KELGUI::Event(KELEvent::Button, {ButtonKey::Chat, ButtonMode::Up, m_chatByttonName, m_testMessage});
}

void ItemBattleChatButtons::OnChildClick(const KELViewEventArgs& e)
{
    const Ref<ItemChatBattle> phrase = e.controller.Here().Get<ItemChatBattle>();   // or the cross, or the pen
    // A click during the closing animation sends nothing.
    if (phrase && !View().IsClosing())
        phrase->Send();
}

void ItemBattleChatButtons::OnViewOpen()
{
    for (const Ref<KELView>& child : View().Children())
        child->PlayAnimation(KELAnimationEvent::Enable);
    // The zero delay puts the focus off until this call has returned. It goes to the first active
    // phrase.
    if (NIMBOManager::IsGamepad())
        DelayedFunction(0, [this] { Here().GetBelow<ItemChatBattle>(Inactive::Skip)->JoyFocus(); });
}

void ItemBattleChatButtons::OnViewClose()
{
    for (const Ref<KELView>& child : View().Children())
        child->PlayAnimation(KELAnimationEvent::Disable);
}

void ItemBattleChatButtons::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Other controllers and other animations are passed over, so the panel isn't killed early.
    if (&controller == this && event == KELAnimationEvent::Close)
        View().Kill();
}
}
