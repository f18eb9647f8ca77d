/*
 * Fills the award window from one IUIClanAward, in one of two layouts. OnSetup stores the award
 * and the notification's id, and Init then draws everything, or nothing if there is no award.
 * Victory() decides between ShowPrize, which keeps the template's layout, and ShowLeagueChange,
 * which rearranges it; the sprites and glows of the leagues follow for both. A click on a button
 * sends the stored id with the request to receive the award and hides the window.
 */
#include "game/clans/windows/WndClanAward.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Clip.h"
#include "game/clans/model/ClanAward.h"
#include "game/clans/windows/ClanViews.h"
#include "game/interfaces/clans/IUIClanAward.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndClanAward)

void WndClanAward::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("top", m_top)("colors", m_colors)("plankMaskR", m_plankMaskR)("leagueMaskR", m_leagueMaskR);
}

void WndClanAward::OnSetup(KELParams& param)
{
    m_id = param.String();
    m_content = param.Get<IUIClanAward>();
}

void WndClanAward::Init()
{
    if (!m_content)
        return;
    const bool isPrize = m_content->Victory();
    m_top->View().SetWidget("Title", isPrize ? "UI_ClanAward_TitleVictory" : "UI_ClanAward_TitleShift");
    if (isPrize)
        ShowPrize();
    else
        ShowLeagueChange();

    // A prize shows the same league on both sides, while a league change has the previous one on
    // the left and the new one on the right.
    const int left = isPrize ? m_content->League() : m_content->PrevLeague(), right = m_content->League();
    SetSprite("TrumpetL", "Trumpet_", left);
    View().SetWidget("GlowL", ColorOf(left));
    SetSprite("TrumpetR", "Trumpet_", right);
    SetSprite("Plank", "Plank_", right);
    SetSprite("Image", "League_", right);
    View().SetWidget("GlowR", ColorOf(right));
}

void WndClanAward::ShowPrize()
{
    constexpr int plainCup = 4;
    const int place = m_content->Place();
    View().SetWidget("LeagueTitle", "UI_League_" + std::to_string(m_content->League()));
    View().SetWidget("Text", KELGUI::Localize("UI_ClanAward_TakenPlace", place));
    // Places 1 to 3 have cups of their own and all later ones share the fourth: place 7 loads
    // "CupClan_4".
    SetSprite("Cup", "CupClan_", std::min(place, plainCup));
    View().SetWidget("Value1", ClanViews::Grouped(m_content->Investment()));
    // Award() is dereferenced unchecked, so an award with a victory has to carry a value.
    NIMBOTools::ShowPriceInfo(*View().GetWidget("Icon2"), *View().GetWidget("Value2"), *m_content->Award());
}

void WndClanAward::ShowLeagueChange()
{
    constexpr Vec3 bandPlace{0, -360, 0}, subtitlePlace{0, -120, 0};
    constexpr Vec2 subtitleSize{344, 160};
    // The widgets of the prize layout go off and those of the shift layout come on. Nothing here
    // switches them back.
    for (const char* widget : {"Bottom", "Cup", "LeagueTitle"})
        View().EnableWidget(widget, false);
    for (const char* widget : {"BottomShift", "SeparatorV", "PlankMaskL", "LeagueMaskL"})
        View().EnableWidget(widget, true);
    for (const Ref<Clip>& mask : {m_plankMaskR, m_leagueMaskR})
        if (mask)
            mask->SwitchOn(true);
    View().GetWidget("Gradient")->SetPos(bandPlace);
    KELWidget& subtitle = *View().GetWidget("Subtitle");
    subtitle.Set("UI_ClanAward_SubtitleShift");
    subtitle.SetPos(subtitlePlace);
    subtitle.SetSize(subtitleSize);
    SetSprite("PlankPrev", "Plank_", m_content->PrevLeague());
    SetSprite("ImagePrev", "League_", m_content->PrevLeague());
    View().SetWidget("NewLeague", "UI_League_" + std::to_string(m_content->League()));
}

void WndClanAward::SetSprite(const std::string& widget, const std::string& prefix, int number)
{
    View().SetWidget(widget, NIMBOTools::LoadSprite(prefix + std::to_string(number)));
}

/// An unknown league has the colour of the highest one.
Colour WndClanAward::ColorOf(int league) const
{
    // Leagues count from 1 and colours from 0. League 0 wraps round to a huge index, and with five
    // colours league 6 gives index 5; both fall back to index 0. The template has to list at least
    // one colour, since at(0) throws on an empty list.
    const size_t index = size_t(league) - 1;
    return m_colors.at(index < m_colors.size() ? index : 0);
}

void WndClanAward::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // The index of the button isn't looked at: a click on any button of this window claims the
    // award.
    KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::ClanAwardReceive, m_id});
    KELGUI::Hide({KELWindow::ClanAward});
}
}
