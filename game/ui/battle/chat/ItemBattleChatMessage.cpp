/*
 * Fills and sizes one message line. OnSetup reads the event's parameters and writes the left text,
 * the picture and the right text, and ColourOf picks a side's colour for a name. FitToTexts runs
 * last because it measures what the widgets then hold: it places them from left to right and sets
 * the line's width. If the right text has to wrap, GrowFor sets the height too, which depends on
 * the width set before.
 */
#include "game/ui/battle/chat/ItemBattleChatMessage.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/PickByName.h"
#include "game/core/text/ShownName.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/text/ChatLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleChatMessage)

namespace
{
/// Returns whether the right text of a line is the name of a victim.
bool NamesVictim(ChatMessage kind)
{
    // These kinds carry a victim's name in "text". With any other kind a text counts as something
    // said: it goes through ShownChatLine and has the neutral colour.
    constexpr ChatMessage attacks[] = {ChatMessage::Destroy, ChatMessage::Stun, ChatMessage::Burn,
        ChatMessage::TurretBlock, ChatMessage::ReloadBlock, ChatMessage::OneShotKill, ChatMessage::SlowDawn};
    return std::ranges::count(attacks, kind) > 0;
}
}

void ItemBattleChatMessage::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("colorOurTeam", m_colorOurTeam)("colorOtherTeam", m_colorOtherTeam)("colorNeutralTeam", m_colorNeutralTeam);
    fields("patchSprites", m_patchSprites)("mostWidth", m_mostWidth)("mostHeight", m_mostHeight);
}

void ItemBattleChatMessage::OnSetup(KELParams& param)
{
    const std::string name = PickByName<KELEvent::ChatMessage, std::string>(param, "name");
    const std::string icon = PickByName<KELEvent::ChatMessage, std::string>(param, "icon");
    const std::string text = PickByName<KELEvent::ChatMessage, std::string>(param, "text");
    const bool isOurs = param.Bool();
    const bool namesVictim = NamesVictim(param.Get<ChatMessage>());

    View().SetPlainWidget("TextLeft", ShownName(name));
    View().SetWidget("TextLeft", ColourOf(name, isOurs));
    View().SetWidget("Image", NIMBOTools::LoadSprite(icon));
    // An event without text still says something: the icon's name completes the key, so an icon
    // "Fire" would look up "UI_BattleChatMessage_Fire".
    View().SetPlainWidget("TextRight",
        text.empty()      ? KELGUI::Localize("UI_BattleChatMessage_" + icon)
            : namesVictim ? ShownName(text)
                          : ShownChatLine(text));
    // The victim is on the other side from the one who acts, hence the negation.
    View().SetWidget("TextRight", namesVictim ? ColourOf(text, !isOurs) : m_colorNeutralTeam);
    FitToTexts();
}

/// In a Deathmatch only the own name has the own team's colour.
Colour ItemBattleChatMessage::ColourOf(const std::string& name, bool isOfOwnTeam) const
{
    // Without an own player, a Deathmatch gives the name the other team's colour. The parameter
    // counts in team modes alone.
    const Ref<IUIPlayer> me = m_maindata->PlayerListInfo().MyPlayer();
    const bool isOurs = GameData::IsTeamMode() ? isOfOwnTeam : me && me->Name() == name;
    return isOurs ? m_colorOurTeam : m_colorOtherTeam;
}

/// A name that doesn't fit becomes smaller and then ends in "…". What is said goes on in smaller rows.
void ItemBattleChatMessage::FitToTexts()
{
    constexpr float margin = 16, gap = 12, nameShare = 0.35f, sizeOfRows = 28;
    float x = margin;
    const auto place = [&](const char* name, float mostWidth) {
        const KELWidget& widget = *View().GetWidget(name);
        const float width =
            std::min(widget.IsText() ? widget.Text()->PreferredWidth() + 1 : widget.Size().x, mostWidth);
        widget.Rect().SetAnchoredPosition({x, 0});
        widget.Rect().SetSizeAlong(0, width);
        x += width + gap;
    };
    // With a width of 620 the name gets at most 217, so the picture starts at 16 + 217 + 12 = 245
    // or further left.
    place("TextLeft", m_mostWidth * nameShare);
    place("Image", m_mostWidth);

    const float room = m_mostWidth - margin - x;
    engine::Text& said = *View().GetWidget("TextRight")->Text();
    // Asked before the size and the flow change, since both affect the measured width.
    const bool needsRows = said.PreferredWidth() > room;
    if (needsRows)
    {
        said.SetSize(sizeOfRows);
        said.SetFlow(TextFlow::Wraps);
    }
    place("TextRight", room);
    // x already includes a gap after the last widget, which gives way to the margin.
    Rect().SetSizeAlong(0, x - gap + margin);
    if (needsRows)
        GrowFor(said);
}

void ItemBattleChatMessage::GrowFor(engine::Text& rows)
{
    constexpr float margins = 16;
    // Rows 400 high would need 416; the line stops at 290, the rows get 274, and the rest is cut
    // off.
    const float height = std::min(rows.PreferredHeight() + margins, m_mostHeight);
    rows.Rect().SetSizeAlong(1, height - margins);
    rows.SetCutBelow(true);   // other members of a room can send any text
    Rect().SetSizeAlong(1, height);
}
}
