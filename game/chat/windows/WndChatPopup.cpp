/*
 * Runs the pop-up menu that opens beside a chat row and carries out the chosen action on that
 * row's author. InitPopup removes the buttons that the player's rights rule out, and CreatePopup
 * builds one control for each that remains. ShowPopup remembers the row in m_lastSelectedItem,
 * which the labels, the reactions and the return of the focus then read. m_popupButtons and
 * m_popupButtonsList run in parallel, so a change to the first needs a rebuild before
 * UpdateButtons pairs them by position.
 */
#include "engine/input/Keyboard.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/chat/windows/WndChat.h"
#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
// The ID is a player's for most requests, but a clan's for JoinClanRequest.
void AskForPlayerAction(int id, PlayerActionRequest action) { KELGUI::Event(KELEvent::PlayerRequest, {id, action}); }
}

/// The player sees only the buttons that he may use.
void WndChat::InitPopup()
{
    if (!m_profile->IsModerator())
        std::erase(m_popupButtons, PopupButton::Ban);
    // Clan actions are left to players without a clan, who may ask to join one, and to those who
    // lead theirs.
    if (IsBelowClanLevel() || (m_profile->Clan() && !LeadsClan()))
        std::erase(m_popupButtons, PopupButton::Clan);
    CreatePopup();
    // The focus is looked at through a zero delay instead of within the event itself, and
    // FocusSelectedRow then judges where it has gone.
    m_popup->OnDisabled().Add(this, [this](VNController&) { CallAfter(0, [this] { FocusSelectedRow(); }); });
}

void WndChat::CreatePopup()
{
    constexpr float width = 440, heightPerButton = 132, buttonStep = 122;
    // The exchange leaves the member list empty before the old controls are killed, so the loop
    // below fills it from the start.
    for (const Ref<KELController>& button : std::exchange(m_popupButtonsList, {}))
        button->View().Kill();
    const int count = int(m_popupButtons.size());
    for (int i = 0; i < count; ++i)
    {
        Ref<KELController> button = AddChild(m_popupButtonTemplate, m_popup->Here());
        // The slots are handed out in reverse: of four buttons, the first takes slot 3 and the
        // last slot 0.
        button->SetPosition({width / 2, KELTools::GetCenteredItemsPosition(count, count - 1 - i, buttonStep, 0), 0});
        button->View().SetIndex(firstPopupIndex + i);
        button->View().Open();
        m_popupButtonsList.push_back(button);
    }
    // ShowPopup reads this height to keep the menu on the screen. Four buttons give 4 * 132 = 528.
    m_popup->View().GetWidget("Background")->SetSize({width, heightPerButton * float(count)});
}

/// The pop-up stands beside the row, as far as the screen has room.
void WndChat::ShowPopup(const Ref<ItemChat>& row)
{
    // Set before the check below, so the player's own row is remembered too, though no menu opens
    // for it.
    m_lastSelectedItem = row;
    if (row->Content().Player()->Type() == ChatUserType::Me)
        return;
    // Comes before the placing, because a rebuild changes the background's height. Other players
    // are kept out here, since OfferBan itself does not check the right to ban.
    if (m_profile->IsModerator())
        OfferBan(m_currentTab != ChatTab::Clan);

    constexpr float edges = 40;   // above and below together
    KELView& popup = m_popup->View();
    const float rowY = row->Here().Position().y - Here().Position().y;
    // This is how far the menu may stand from the middle. On a height of 1080 with five buttons,
    // (1080 - 660 - 40) / 2 = 190, so a row at 300 puts it at 190. A menu too tall for the screen
    // gets 0 and stays in the middle.
    const float room = std::max(Rect().Height() - popup.GetWidget("Background")->Size().y - edges, 0.f) / 2;
    m_popup->Rect().SetAnchoredPosition({0, std::trunc(Limit(rowY, -room, room))});
    popup.Enable();
    popup.Open();
    UpdateButtons();
    // The list must not scroll away from under the open menu; HidePopup lets it move again.
    m_currentPanel->SetScrollable(false);
    row->View().PlayAnimation(KELAnimationEvent::Select);
}

void WndChat::HidePopup()
{
    if (!m_popup->View().IsEnabled())
        return;
    m_popup->View().Disable();
    m_currentPanel->SetScrollable(true);
    // The row can be gone by now, if the panel was rebuilt while the menu was open.
    if (m_lastSelectedItem)
        m_lastSelectedItem->View().PlayAnimation(KELAnimationEvent::Deselect);
}

/// A gamepad's frame returns from the pop-up to its row, unless another window has taken it.
void WndChat::FocusSelectedRow()
{
    Ref<engine::Selectable> focus = Selection::Current();
    // The focus must still be inside this window and the row still visible; otherwise it is left
    // where it is.
    if (NIMBOManager::IsGamepad() && focus && focus->Here().IsBelow(Here()) && m_lastSelectedItem &&
        m_lastSelectedItem->Here().IsActiveInTree())
        m_lastSelectedItem->JoyFocus();
}

void WndChat::OfferBan(bool offered)
{
    // Erasing also tells whether the button was there. If the offer stays as it was, the controls
    // are kept, which needs Ban to be the last entry already.
    const bool wasOffered = std::erase(m_popupButtons, PopupButton::Ban) > 0;
    if (offered)
        m_popupButtons.push_back(PopupButton::Ban);
    if (offered != wasOffered)
        CreatePopup();
}

void WndChat::UpdateButtons()
{
    const IUIPlayerInfo& player = *m_lastSelectedItem->Content().Player();
    const bool isInClan = bool(m_profile->Clan());
    for (size_t i = 0; i < m_popupButtons.size(); ++i)
    {
        const PopupButton button = m_popupButtons[i];
        std::string key = "UI_ChatPopup_" + NameOf(button);
        bool isEnabled = true;
        if (button == PopupButton::Copy)
            isEnabled = !m_lastSelectedItem->ShowsSticker();
        else if (button == PopupButton::Friend)
            key += player.IsFriend() ? "_Del" : "_Add";
        else if (button == PopupButton::Clan)
        {
            key += isInClan ? "_Add" : "_Del";   // invite him, or ask to join his
            // Exactly one of the two must have a clan: a member can invite someone without one,
            // and a player without one can ask to join. If both or neither have one, there is
            // nothing to ask.
            isEnabled = m_currentTab != ChatTab::Clan && isInClan != player.HasClan();
        }
        KELView& view = m_popupButtonsList[i]->View();
        view.SetWidget("Text", key);
        view.Perform(isEnabled ? KELViewEvent::Enable : KELViewEvent::Disable);
    }
}

void WndChat::PopupButtonReaction(PopupButton button)
{
    if (!m_lastSelectedItem)   // the panel was rebuilt meanwhile
        return;
    const IUIChatItem& line = m_lastSelectedItem->Content();
    const IUIPlayerInfo& player = *line.Player();
    switch (button)
    {
    case PopupButton::Write:
        return Reply(line.Name());
    case PopupButton::Copy:
        m_lastSelectedItem->Flash(m_copyColorMess);
        return Clipboard::Write(line.Message());
    case PopupButton::Info:
        return NIMBOTools::DataRequest({DataType::UI, DataKey::PlayerStat, player.ID()});
    case PopupButton::Friend:
        return AskForPlayerAction(
            player.ID(), player.IsFriend() ? PlayerActionRequest::RemoveFriend : PlayerActionRequest::AddFriend);
    case PopupButton::Clan:
        return AskAboutClan(player);
    case PopupButton::BlackList:
        return OfferBlock(player);
    case PopupButton::Ban:
        return AskForPlayerAction(player.ID(), PlayerActionRequest::Ban);
    }
}

/// Focusing the field marks nothing, so the caret can go to the end at once.
void WndChat::Reply(const std::string& name)
{
    // The name is added to what has been typed, so replying to two rows gives "Ann, Bob, ".
    m_field->SetContent(m_field->Content() + name + ", ");
    // The caret counts characters, not bytes: "Jörg, " has six characters but seven bytes in
    // UTF-8.
    m_field->SetCaret(int(CountCharacters(m_field->Content())));
    m_field->Focus();
}

/// Nothing in the game takes a block back, so it is asked first.
void WndChat::OfferBlock(const IUIPlayerInfo& player)
{
    // The message box gets no ID among its parameters, so the player is remembered here until it
    // is answered.
    m_playerToBlock = player.ID();
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::BlockPlayer, "UI_MB_BlockPlayer_Title",
            KELGUI::Localize("UI_MB_BlockPlayer_Text", EscapeMarkup(player.Name())), "UI_ChatPopup_BlackList",
            "UI_Cancel"});
}

void WndChat::AskAboutClan(const IUIPlayerInfo& player)
{
    // Whoever does not lead a clan asks to join the other player's, so this request carries the
    // clan's ID.
    if (!LeadsClan())
        return AskForPlayerAction(player.ClanID(), PlayerActionRequest::JoinClanRequest);
    const bool isMember = m_profile->Clan()->HasMember(player.ID());
    AskForPlayerAction(player.ID(), isMember ? PlayerActionRequest::RemoveFromClan : PlayerActionRequest::InviteToClan);
}
}
