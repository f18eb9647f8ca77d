/*
 * Keeps the clan tab's strip of membership offers in step with the requests that are open.
 * UpdateOffers merges m_openOffers into m_offers, and OnOffersDropped then refreshes or hides the
 * strip after a removal. m_inviteCurrent is the position of the shown offer, and InviteShow is
 * where it is wrapped into range. An answer takes the same path: the offer leaves the list first,
 * then the decision goes out as a ClanAction event.
 */
#include "engine/base/Format.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/chat/windows/WndChat.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
bool Has(const std::vector<Ref<IUIClanMember>>& offers, const IUIClanMember& member)
{
    // IDs are compared, not references, so a request that arrives as a new object still counts as
    // the same one.
    return std::ranges::any_of(offers, [&](const Ref<IUIClanMember>& offer) { return offer->ID() == member.ID(); });
}
}

/// Every poll repeats the open requests. Only a change among them changes the strip, so that the list keeps its place.
void WndChat::UpdateOffers()
{
    if (!LeadsClan())
        return;
    // Adding comes first, so a full exchange does not empty the list in between. With {A} shown
    // and {B} open, the list becomes {A, B}, then {B}, and the strip stays open.
    AddNewOffers();
    DropAnsweredOffers();
}

void WndChat::AddNewOffers()
{
    const bool hadNone = m_offers.empty();
    for (const Ref<IUIClanMember>& offer : m_openOffers)
        if (!Has(m_offers, *offer))
            m_offers.push_back(offer);
    if (hadNone && !m_offers.empty())
    {
        InviteShow(0);
        if (m_currentTab == ChatTab::Clan)
            ShowOffersStrip(true);
    }
    if (m_offers.size() > 1)
        for (const Ref<VNController>& arrow : {m_inviteL, m_inviteR})
            arrow->View().Open();
}

/// Another leader has answered them. The shown one stays, unless it is among them.
void WndChat::DropAnsweredOffers()
{
    // Runs backwards, so an erasure does not move the entries still to be checked.
    for (int i = int(m_offers.size()) - 1; i >= 0; --i)
        if (!Has(m_openOffers, *m_offers[size_t(i)]))
        {
            m_offers.erase(m_offers.begin() + i);
            // An earlier entry is gone, so the shown offer has moved down by one. If the shown one
            // itself goes, the index stays and names its successor.
            if (i < m_inviteCurrent)
                --m_inviteCurrent;
            OnOffersDropped();
        }
}

void WndChat::OnOffersDropped()
{
    if (m_offers.size() == 1)
        for (const Ref<VNController>& arrow : {m_inviteL, m_inviteR})
            arrow->View().Close();
    if (m_offers.empty())
        ShowOffersStrip(false);
    else
        InviteShow(m_inviteCurrent);
}

/// One step beyond an end is the other end.
void WndChat::InviteShow(int at)
{
    const int count = int(m_offers.size());
    // With three offers, -1 gives (-1 + 3) % 3 = 2 and 3 gives 0. The list must not be empty,
    // because its size is the divisor.
    m_inviteCurrent = (at + count) % count;
    KELDebug::Log(KELDebug::Source::Temp, "show {0}", m_inviteCurrent);
    const IUIClanMember& member = *m_offers[size_t(m_inviteCurrent)];
    KELView& strip = m_invite->View();
    strip.SetWidget("Title",
        Format(KELGUI::Localize("UI_Clans_MembershipOffer"), "<color=#DCDCDCFF>" + EscapeMarkup(member.Name()),
            member.Level(), "</color>"));
    strip.SetWidget("Value1", KELTools::CurrencyFormat(member.BattleRatingPrev()));
    strip.SetWidget("Value2", KELTools::CurrencyFormat(member.BattleRating()));
}

/// The strip takes its room from the top of the shown panel.
void WndChat::ShowOffersStrip(bool shown)
{
    constexpr float stripHeight = 200;
    LayoutRect& panel = m_currentPanel->Rect();
    panel.SetOffsetMax({panel.OffsetMax().x, shown ? -stripHeight : 0});
    m_currentPanel->ScrollToTop();
    // While the sticker area is open, the shade keeps its place; ShowStickerArea moves it when
    // that area closes.
    if (!shown || !m_groupSmile->View().IsEnabled())
        MoveShade(shown);
    if (!shown)
        return m_invite->View().Disable();
    KELDebug::Log(KELDebug::Source::Temp, "InviteOpen");
    m_invite->Here().MoveToIndex(-1);
    m_invite->View().Enable();
}

void WndChat::MoveShade(bool belowStrip)
{
    constexpr float belowStripY = -220;
    m_inputCont->View().GetWidget("GradT")->SetPos({0, belowStrip ? belowStripY : 0, 0});
}

void WndChat::AnswerOffer(bool accepted)
{
    if (m_offers.empty())
        return;
    // The ID is read before the erasure, after which the same index names another offer.
    const int id = m_offers[size_t(m_inviteCurrent)]->ID();
    m_offers.erase(m_offers.begin() + m_inviteCurrent);
    OnOffersDropped();
    KELGUI::Event(KELEvent::ClanAction, {accepted ? ClanAction::AcceptMember : ClanAction::RefuseMember, id});
}
}
