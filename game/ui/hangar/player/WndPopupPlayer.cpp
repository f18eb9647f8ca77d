/*
 * Opens a column of buttons next to the pointer and turns clicks on them into requests about one
 * player. OnSetup takes the player's info and places the popup; Init then creates the buttons from
 * the list in the resource. A button's index, not its caption, decides what a click does. Without
 * player info the buttons still appear, but clicks have no effect.
 */
#include "game/ui/hangar/player/WndPopupPlayer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndPopupPlayer)

/// The buttons are numbered from the top.
enum class WndPopupPlayer::Button
{
    Friendship = 100,
    Statistics = 101,
};

void WndPopupPlayer::ChatButton::Fields(FieldList& fields) { fields("key", key)("sprite", sprite); }

void WndPopupPlayer::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("popupButtonTemplate", m_popupButtonTemplate)("redButton", m_redButton)("popupButtons", m_popupButtons);
}

void WndPopupPlayer::OnSetup(KELParams& param)
{
    m_info = param.Get<IUIPlayerInfo>();
    PlaceBesidePointer();
}

void WndPopupPlayer::PlaceBesidePointer()
{
    constexpr Vec2 fromPointer{320, -100}, edges{40, 40};
    const Vec2 screen = Rect().Above()->Size();
    // The pointer is converted from pixels to canvas units, then measured from the middle of the
    // screen instead of its corner, then shifted to the side.
    const Vec2 wanted = Pointer::Position() * Rect().TheCanvas()->UnitsPerPixel() - screen / 2 + fromPointer;
    // Half the free space is how far the popup may move from the middle. On a 1920 by 1080 screen
    // a 400 by 300 popup has room {740, 370}. A pointer at {1800, 500}, at one unit per pixel,
    // asks for {1160, -140} and gets {740, -140}, which leaves 20 units to the right edge.
    const Vec2 room = (screen - Rect().Size() - edges) / 2;
    Rect().SetAnchoredPosition({Limit(wanted.x, -room.x, room.x), Limit(wanted.y, -room.y, room.y)});
}

void WndPopupPlayer::Init()
{
    constexpr float buttonStep = 122;
    const int count = int(m_popupButtons.size());
    for (int i = 0; i < count; ++i)
    {
        Ref<KELController> button = AddChild(m_popupButtonTemplate);
        // The order is reversed because y grows upward: the first entry of the list needs the
        // highest position.
        button->SetPosition({0, KELTools::GetCenteredItemsPosition(count, count - 1 - i, buttonStep, 0), 0});
        KELView& view = button->View();
        // Indices run from 100 in list order, so the list must begin with the friendship entry and
        // continue with statistics to match Button.
        view.SetIndex(int(Button::Friendship) + i);
        // Only the first button changes for a friend; it then gets the removal text and the red
        // background in place of its own.
        const bool removesFriend = i == 0 && m_info && m_info->IsFriend();
        button.As<VNController>()->SetLeadsOn(!removesFriend);   // a gamepad's focus doesn't begin on it
        view.SetWidget("Text", removesFriend ? "UI_RemoveFriend" : m_popupButtons[size_t(i)].key);
        view.SetWidget(
            "Background", removesFriend ? m_redButton : NIMBOTools::LoadSprite(m_popupButtons[size_t(i)].sprite));
    }
}

void WndPopupPlayer::OnChildClick(const KELViewEventArgs& e)
{
    if (!m_info)
        return;
    if (e.IndexAs<Button>() == Button::Friendship)
        KELGUI::Event(KELEvent::PlayerRequest,
            {m_info->ID(), m_info->IsFriend() ? PlayerActionRequest::RemoveFriend : PlayerActionRequest::AddFriend});
    else if (e.IndexAs<Button>() == Button::Statistics)
        NIMBOTools::DataRequest({DataType::UI, DataKey::PlayerStat, m_info->ID()});
}
}
