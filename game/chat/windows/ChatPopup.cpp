/*
 * Shows a column of buttons beside another player's chat row and carries out the one that is
 * clicked. ShowFor() remembers the row and its panel, rebuilds the buttons if the offered set has
 * changed, and then sets each one's text and state for this player. A click goes through
 * OnChildClick(), which hides the pop-up and then acts on the remembered row. Most actions leave
 * as events or requests; blocking waits for the answer of a message box, which returns through
 * KELEventHandler().
 */
#include "game/chat/windows/ChatPopup.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/chat/windows/ChatPanel.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/ChatUserType.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatPopup)

namespace
{
// MakeButtons() adds a button's position to this and OnChildClick() subtracts it again, so 102 is
// the third button from the top.
constexpr int firstButtonIndex = 100;   // the view index of the topmost button

bool LeadsClan(const IProfile& player) { return player.Clan() && player.Clan()->IsLedBy(player.ID()); }

void AskForPlayerAction(int id, PlayerActionRequest action) { KELGUI::Event(KELEvent::PlayerRequest, {id, action}); }
}

void ChatPopup::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("popupButtons", m_popupButtons)("popupButtonTemplate", m_popupButtonTemplate);
    fields("input", m_input)("copyColorMess", m_copyColorMess);
}

// The answer to the block question arrives as an event.
void ChatPopup::OnStart() { EnableEvents(true); }

// Showing and hiding

void ChatPopup::ShowFor(const Ref<ItemChat>& row, ChatPanel& panel)
{
    // The player's own rows get no pop-up.
    if (row->Content().Player()->Type() == ChatUserType::Me)
        return;
    m_row = row;
    m_panel = panel;
    // The keys keep the order in which the buttons were made, so this comparison notices a change
    // of order as well as of content.
    if (const std::vector<Button> offered = Offered(); offered != m_buttons.Keys())
        MakeButtons(offered);
    // Comes after MakeButtons(), which sets the background's size that the placement reads.
    MoveBesideRow();
    View().Enable();
    View().Open();
    // Done at each showing, even with the same buttons, because texts and states depend on the
    // player in the row.
    for (const auto& [button, controller] : m_buttons)
        ShowButton(button, controller->View());
    panel.SetScrollable(false);
    row->View().PlayAnimation(KELAnimationEvent::Select);
}

void ChatPopup::Hide()
{
    // Also covers a call before the first ShowFor(), when m_panel isn't set yet.
    if (!View().IsEnabled())
        return;
    View().Disable();
    m_panel->SetScrollable(true);
    if (m_row)   // the panel may have been rebuilt meanwhile
        m_row->View().PlayAnimation(KELAnimationEvent::Deselect);
}

/// Beside the row, as far as there is room below the page's head, whose shade would dim the upper buttons.
void ChatPopup::MoveBesideRow()
{
    constexpr float headHeight = 150, edge = 20;
    const KELController& window = *Parent();
    const float rowY = m_row->Here().Position().y - window.Here().Position().y;
    const float height = View().GetWidget("Background")->Size().y;
    // How far the pop-up can move from the middle before it touches the window's edge. For a
    // window of 1080 and six buttons (792) this is 144, so the position is limited to -124 up to
    // -6: 20 from the lower edge and 150 from the upper one.
    const float room = (window.Rect().Height() - height) / 2;
    const float highest = room - headHeight;
    // With seven buttons (924) the same window leaves 78, and the limits would cross at -58 and
    // -72. The inner min() then makes both -72, so the space below the head wins over the lower
    // edge.
    Rect().SetAnchoredPosition({0, std::trunc(Limit(rowY, std::min(edge - room, highest), highest))});
}

// Buttons

std::vector<ChatPopupButton> ChatPopup::Offered() const
{
    // In the clan's room even a moderator gets no ban button.
    const bool mayBan = m_profile->IsModerator() && m_panel->Tab() != ChatTab::Clan;
    const bool hasClanLevel = m_profile->LevelCalculator().Level() >= GameData::options->clanSettings->MinLevelRequest;
    // Someone without a clan may ask to join one, and a leader may invite. An ordinary member can
    // do neither, so the button is left out for him.
    const bool mayAskAboutClan = hasClanLevel && (!m_profile->Clan() || LeadsClan(*m_profile));
    std::vector<Button> offered = m_popupButtons;
    if (!mayBan)
        std::erase(offered, Button::Ban);
    if (!mayAskAboutClan)
        std::erase(offered, Button::Clan);
    return offered;
}

void ChatPopup::MakeButtons(const std::vector<Button>& offered)
{
    constexpr float width = 440, heightPerButton = 132, buttonStep = 122;
    for (const auto& [button, controller] : std::exchange(m_buttons, {}))
        controller->View().Kill();
    const int count = int(offered.size());
    for (int i = 0; i < count; ++i)
    {
        Ref<KELController> button = AddChild(m_popupButtonTemplate);
        button.As<VNController>()->SetLeadsOn(i == 0);   // a gamepad's focus begins on the reply, not on the block
        // The index is turned round so that the first button offered gets the top place: of five,
        // button 0 takes position 4.
        button->SetPosition({width / 2, KELTools::GetCenteredItemsPosition(count, count - 1 - i, buttonStep, 0), 0});
        button->View().SetIndex(firstButtonIndex + i);
        button->View().Open();
        m_buttons.Set(offered[size_t(i)], button);
    }
    // Five buttons give a height of 660. MoveBesideRow() reads this size back.
    View().GetWidget("Background")->SetSize({width, heightPerButton * float(count)});
}

void ChatPopup::ShowButton(Button button, KELView& view) const
{
    const IUIPlayerInfo& player = *m_row->Content().Player();
    const bool isInClan = bool(m_profile->Clan());
    // Friend and Clan get a second part below, as in "UI_ChatPopup_Friend_Del" for someone who is
    // already a friend.
    std::string key = "UI_ChatPopup_" + NameOf(button);
    bool isEnabled = true;
    if (button == Button::Copy)
        isEnabled = !m_row->ShowsSticker();
    else if (button == Button::Friend)
        key += player.IsFriend() ? "_Del" : "_Add";
    else if (button == Button::Clan)
    {
        key += isInClan ? "_Add" : "_Del";   // invite him, or ask to join his
        // Exactly one of the two must have a clan: a leader can invite only a player without one,
        // and a player without one can ask only somebody who has one. Otherwise the button stays
        // in place but disabled.
        isEnabled = m_panel->Tab() != ChatTab::Clan && isInClan != player.HasClan();
    }
    view.SetWidget("Text", key);
    view.Perform(isEnabled ? KELViewEvent::Enable : KELViewEvent::Disable);
}

void ChatPopup::OnChildClick(const KELViewEventArgs& e)
{
    Hide();
    // Hide() keeps m_row, so it can still be used here unless the row itself has gone with a
    // rebuilt panel.
    if (m_row)
        OnButton(m_buttons.Keys().at(size_t(e.Index() - firstButtonIndex)));
}

void ChatPopup::OnButton(Button button)
{
    const IUIChatItem& line = m_row->Content();
    const IUIPlayerInfo& player = *line.Player();
    switch (button)
    {
    case Button::Write:
        return Reply(line.Name());
    case Button::Copy:
        m_row->Flash(m_copyColorMess);
        return Clipboard::Write(line.Message());
    case Button::Info:
        return NIMBOTools::DataRequest({DataType::UI, DataKey::PlayerStat, player.ID()});
    case Button::Friend:
        return AskForPlayerAction(
            player.ID(), player.IsFriend() ? PlayerActionRequest::RemoveFriend : PlayerActionRequest::AddFriend);
    case Button::Clan:
        return AskAboutClan(player);
    case Button::BlackList:
        return OfferBlock(player);
    case Button::Ban:
        return AskForPlayerAction(player.ID(), PlayerActionRequest::Ban);
    }
}

/// Focusing the field marks nothing, so the caret can go to the end at once.
void ChatPopup::Reply(const std::string& name)
{
    // The name is added to what is already typed: "Hi " becomes "Hi Max, ".
    m_input->SetContent(m_input->Content() + name + ", ");
    // The caret counts characters, while the string's size counts bytes, which would be too many
    // for a name with letters outside ASCII.
    m_input->SetCaret(int(CountCharacters(m_input->Content())));
    m_input->Focus();
}

/// Nothing in the game takes a block back, so it is asked first.
void ChatPopup::OfferBlock(const IUIPlayerInfo& player)
{
    // The answer is handled without the row, which may be gone or replaced by then, so the id is
    // kept here.
    m_playerToBlock = player.ID();
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::BlockPlayer, "UI_MB_BlockPlayer_Title",
            KELGUI::Localize("UI_MB_BlockPlayer_Text", EscapeMarkup(player.Name())), "UI_ChatPopup_BlackList",
            "UI_Cancel"});
}

void ChatPopup::KELEventHandler(KELEvent event, KELParams& param)
{
    // Results of other message boxes arrive here too, so the type is checked before the answer.
    if (event == KELEvent::MessageBoxResult && param.Get<MessageBoxType>() == MessageBoxType::BlockPlayer &&
        param.Bool())
        AskForPlayerAction(m_playerToBlock, PlayerActionRequest::BlackList);
}

void ChatPopup::AskAboutClan(const IUIPlayerInfo& player)
{
    // Whoever doesn't lead a clan has none, as Offered() leaves the button out for ordinary
    // members. This request carries the clan's id, while the others carry the player's.
    if (!LeadsClan(*m_profile))
        return AskForPlayerAction(player.ClanID(), PlayerActionRequest::JoinClanRequest);
    const bool isMember = m_profile->Clan()->HasMember(player.ID());
    AskForPlayerAction(player.ID(), isMember ? PlayerActionRequest::RemoveFromClan : PlayerActionRequest::InviteToClan);
}
}
