/*
 * Keeps the open requests to join the clan and shows one at a time, with arrows that step round
 * the list. A polled list goes through Follow, which delays it, to Take, which merges it into
 * m_offers; a click goes to Answer, which removes the shown one. Both change the list first and
 * then call Refresh, which brings m_current back into range, reports a change between empty and
 * filled, and sets the arrows.
 */
#include "game/chat/windows/ClanOffers.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanOffers)

namespace
{
bool Has(const ClanOffers::Offers& offers, const IUIClanMember& member)
{
    // Requests are compared by member ID, so a poll may bring new objects for the same people.
    return std::ranges::any_of(offers, [&](const Ref<IUIClanMember>& offer) { return offer->ID() == member.ID(); });
}
}

/// View indices in the template.
enum class ClanOffers::Button
{
    Accept = 18,
    Refuse = 19,
    Previous = 71,
    Next = 72,
};

void ClanOffers::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("arrows", m_arrows);
}

void ClanOffers::OnChildClick(const KELViewEventArgs& e)
{
    switch (e.IndexAs<Button>())
    {
    case Button::Accept:
        return Answer(true);
    case Button::Refuse:
        return Answer(false);
    case Button::Previous:
        return ShowOffer(m_current - 1);
    case Button::Next:
        return ShowOffer(m_current + 1);
    }
}

void ClanOffers::Follow(const Offers& open)
{
    constexpr const char* take = "take";
    CancelCalls(take);   // one answer of the server tells its list several times, and each time it is longer
    // The list is captured by value, because the caller's reference may no longer hold when the
    // call runs.
    CallAfter(
        0, [=, this] { Take(open); }, take);
}

void ClanOffers::Take(const Offers& open)
{
    if (!m_profile->Clan() || !m_profile->Clan()->IsLedBy(m_profile->ID()))
        return;
    const bool wasEmpty = IsEmpty();
    auto isAnswered = [&](const Ref<IUIClanMember>& offer) { return !Has(open, *offer); };
    // Must run before the erasing, while m_current still counts in the old list. With A, B, C and
    // C shown at 2, an answered A moves the index to 1, which is C again.
    m_current -= int(std::count_if(m_offers.begin(), m_offers.begin() + m_current, isAnswered));
    std::erase_if(m_offers, isAnswered);
    // New requests go to the end, so the index of the shown one stays right.
    for (const Ref<IUIClanMember>& offer : open)
        if (!Has(m_offers, *offer))
            m_offers.push_back(offer);
    Refresh(wasEmpty);
}

void ClanOffers::Answer(bool accepted)
{
    if (IsEmpty())
        return;
    // The ID is read before the erasing, which may release the member.
    const int id = m_offers[size_t(m_current)]->ID();
    // m_current now points at the next request. If the last in the list was answered it equals the
    // size, and ShowOffer wraps it to 0.
    m_offers.erase(m_offers.begin() + m_current);
    Refresh(false);
    KELGUI::Event(KELEvent::ClanAction, {accepted ? ClanAction::AcceptMember : ClanAction::RefuseMember, id});
}

void ClanOffers::Refresh(bool wasEmpty)
{
    if (!IsEmpty())
        ShowOffer(m_current);
    if (wasEmpty != IsEmpty())
        m_onToggled();
    const bool areSeveral = m_offers.size() > 1;
    for (const Ref<VNController>& arrow : m_arrows)
        if (arrow->View().IsOpened() != areSeveral)
            arrow->View().Perform(areSeveral ? KELViewEvent::Open : KELViewEvent::Close);
}

/// One step beyond an end is the other end.
void ClanOffers::ShowOffer(int at)
{
    const int count = int(m_offers.size());
    // The count must not be 0 here. With three requests, -1 becomes 2 and 3 becomes 0.
    m_current = (at + count) % count;
    KELDebug::Log(KELDebug::Source::Temp, "show {0}", m_current);
    const IUIClanMember& member = *m_offers[size_t(m_current)];
    View().SetWidget("Title",
        Format(KELGUI::Localize("UI_Clans_MembershipOffer"), "<color=#DCDCDCFF>" + EscapeMarkup(member.Name()),
            member.Level(), "</color>"));
    View().SetWidget("Value1", KELTools::CurrencyFormat(member.BattleRatingPrev()));
    View().SetWidget("Value2", KELTools::CurrencyFormat(member.BattleRating()));
}
}
