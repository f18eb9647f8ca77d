/*
 * Builds the rows of a leaderboard and moves the player's own row from its old index to the new
 * one. Fill creates the rows and, given an old place, PrepareClimb rearranges them as they stood
 * before the move. Present scrolls there and plays the lift animation, whose completion starts
 * Climb; its tween calls PassRows at each step and EndClimb at the end. These steps share m_own,
 * the true index, and m_shownAt, the index where the row is seen; the move is over once both are
 * equal.
 */
#include "game/ui/hangar/ratings/RatingList.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Tween.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/progression/PersonalStatistics.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/parts/ScrollTween.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(RatingList)

/// Animation sets of a row.
struct RatingList::Animation
{
    static constexpr auto lift = KELAnimationEvent::Custom1;
    static constexpr auto setDown = KELAnimationEvent::Custom2;
    static constexpr auto passRow = KELAnimationEvent::Custom3;
};

namespace
{
constexpr double presentSeconds = 1;

// The tween holds a reference to the row's rect, so the row must outlive it; that is why Fill
// clears the tweens before it kills the rows.
Tween MoveRow(KELController& row, float y, double seconds)
{
    LayoutRect& rect = row.Rect();
    return Tween::To<float>([&rect] { return rect.AnchoredPosition().y; },
        [&rect](float now) {
            rect.SetAnchoredPosition({0, now});
        },
        y, seconds)
        .Bound(row);
}
}

Ref<Sprite> CountryFlag(const std::string& country)
{
    return NIMBOTools::LoadSprite((country.empty() ? "xx" : country) + "@1x");
}

void RatingList::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("content", m_content)("placesInList", m_placesInList)("itemSize", m_itemSize);
    fields("animationTime", m_animationTime)("sound1", m_sound1)("sound2", m_sound2)("sound3", m_sound3);
}

// Rows

void RatingList::Fill(const Rows& rows, std::optional<int> oldPlace)
{
    constexpr int lowerMargin = 60;
    ClearTweens();
    for (const Ref<KELController>& item : std::exchange(m_items, {}))
        item->View().Kill();
    m_rows = rows;
    // AddRow takes the first row of the player as his own while this is -1, and numbers rows by
    // the size of m_items, emptied above.
    m_own = -1;
    for (const Ref<IUIRating>& row : m_rows)
        AddRow(*row);
    m_shownAt = m_own;
    m_content->SetSizeAlong(1, float(int(m_rows.size()) * m_itemSize + lowerMargin));
    ShowPrizeMarkers();
    if (oldPlace && m_own != -1)
        PrepareClimb(*oldPlace);
}

// The middle of a row, counting downwards: with 80 per row, index 0 lies at -40 and index 3 at
// -280.
float RatingList::RowY(int index) const { return -(float(index) + 0.5f) * float(m_itemSize); }

void RatingList::AddRow(const IUIRating& row)
{
    constexpr Colour ownName{1, 0.92156863f, 0.015686275f, 1};
    const int index = int(m_items.size());
    const IUIPlayerInfo& player = *row.Player();
    m_items.push_back(AddChild(KELItem::Rating, m_content->Here()));
    m_items.back()->SetPosition({0, RowY(index), 0});

    KELView& view = m_items.back()->View();
    view.SetIndex(index);
    view.SetPlainWidget("Name", row.Name());
    view.SetWidget("Place", row.Place());
    view.SetWidget("ScoreValue", KELTools::CurrencyFormat(int64_t(row.Score())));
    view.SetWidget("Flag", CountryFlag(player.Country()));
    view.SetWidget("Chevron",
        NIMBOTools::LoadSprite(
            Format("Chevron_Small_{0}", std::min(player.Chevron(), PersonalStatistics::highestChevron))));
    if (Ref<CurrencyValue> award = row.Award())
    {
        view.SetWidget("AwardValue", KELTools::CurrencyFormat(award->Amount()));
        view.SetWidget("AwardIcon", NIMBOTools::GetPriceIcon(award->Type()));
    }
    if (!player.IsMe() || m_own != -1)
        return;
    m_own = index;
    view.SetWidget("Name", ownName);
    view.EnableWidget("FrameActive", true);
}

void RatingList::ShowPrizeMarkers()
{
    for (size_t i = 0; i < m_placesInList.size(); ++i)
    {
        VNController& marker = *m_placesInList[i];
        Ref<CurrencyValue> award = i < m_rows.size() ? m_rows[i]->Award() : nullptr;
        marker.Here().SetActive(bool(award));
        if (!award)
            continue;
        marker.Here().MoveToIndex(-1);   // over its row
        marker.View().SetWidget("Icon", NIMBOTools::GetPriceIcon(award->Type()));
        marker.View().SetWidget("Value", KELTools::CurrencyFormat(award->Amount()));
    }
}

void RatingList::OnChildClick(const KELViewEventArgs& e)
{
    // A negative index becomes a huge number in the cast, so one comparison rejects both ends.
    if (e.Item() != KELItem::Rating || size_t(e.Index()) >= m_rows.size())
        return;
    if (Ref<IUIPlayerInfo> player = m_rows[size_t(e.Index())]->Player(); !player->IsMe())
        KELGUI::Event(KELEvent::PlayerClicked, {player});
}

/// Brings the row to the middle, as far as the list allows.
void RatingList::ScrollTo(int index, double seconds)
{
    const int count = int(m_rows.size()), edges = int(Rect().Height()) / m_itemSize;
    KELDebug::Log(KELDebug::Source::Temp, "edges {0}", edges);
    // 1 is the top, 0 the bottom. With 50 rows and 10 in view, index 20 gives 1 - (20 - 5) / 40 =
    // 0.625; up to index 5 the list stays at the top, from 45 on at the bottom. The first case
    // also takes -1, a list without the player, and keeps the divisor above zero.
    const float position = index <= edges / 2 || count <= edges ? 1
        : index >= count - edges / 2                            ? 0
                                     : 1 - (float(index) - float(edges) / 2) / float(count - edges);
    KELDebug::Log(KELDebug::Source::Temp, "ScrollTo {0}", position);
    m_tweens.push_back(ScrollSmoothly(*Here().Get<ScrollView>(), position, seconds).Ease(Ease::InOutCubic));
}

void RatingList::ClearTweens()
{
    for (const Tween& tween : std::exchange(m_tweens, {}))
        tween.Kill();
}

// The climb

/// Shows the list as it was: the rows that the player has passed stand one place higher, or lower before a fall.
void RatingList::PrepareClimb(int oldPlace)
{
    m_oldPlace = oldPlace;
    const int behind = oldPlace > m_rows[size_t(m_own)]->Place() ? 1 : -1;
    // One test for both directions: has the row a place between the player's new and old one? The
    // cast also ends the walk at index -1.
    const auto wasPassed = [&](int index) {
        return size_t(index) < m_rows.size() && (oldPlace - m_rows[size_t(index)]->Place()) * behind >= 0;
    };
    // Old place 5, new place 2, rows with places 1 to 6: the player's index is 1, and the rows at
    // 2, 3 and 4 move up one slot with the labels 2, 3 and 4. m_shownAt ends at 4, where his row
    // gets the label 5, and three rows are to be passed. An old place beyond the list ends at the
    // last row.
    while (wasPassed(m_shownAt + behind))
    {
        m_shownAt += behind;
        KELController& passed = *m_items[size_t(m_shownAt)];
        passed.SetPosition({0, RowY(m_shownAt - behind), 0});
        passed.View().SetWidget("Place", m_rows[size_t(m_shownAt)]->Place() - behind);
    }
    m_rowsToPass = std::abs(m_shownAt - m_own);
    if (m_shownAt == m_own)
        return;
    m_items[size_t(m_own)]->SetPosition({0, RowY(m_shownAt), 0});
    m_items[size_t(m_own)]->View().SetWidget("Place", oldPlace);
}

void RatingList::Present()
{
    ScrollTo(m_shownAt, presentSeconds);
    if (m_shownAt == m_own)
        return;
    KELController& own = *m_items[size_t(m_own)];
    constexpr Colour gain{0, 1, 0, 1}, loss{1, 0, 0, 1};
    KELDebug::Log(KELDebug::Source::Temp, "ANIMATE {0}->{1}", m_shownAt, m_own);
    own.View().SetWidget("Change", m_shownAt > m_own ? gain : loss);
    // Keeps it above the rows it passes; EndClimb raises the prize markers again.
    own.Here().MoveToIndex(-1);
    own.View().PlayAnimation(Animation::lift);
}

void RatingList::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // Without a row of the player both indices are -1, so the second test also keeps -1 from being
    // used as an index.
    if (event == Animation::lift && m_shownAt != m_own && &controller == &*m_items[size_t(m_own)])
        Climb();
}

void RatingList::Climb()
{
    NIMBOTools::PlaySound(m_sound1);
    // Same duration and easing as the row's tween, so the view travels along.
    ScrollTo(m_own, m_animationTime);
    m_tweens.push_back(MoveRow(*m_items[size_t(m_own)], RowY(m_own), m_animationTime)
                           .Ease(Ease::InOutCubic)
                           .OnStep([this] { PassRows(); })
                           .OnDone([this] { EndClimb(); }));
}

/// Each row that the player's has reached slides to its true place.
void RatingList::PassRows()
{
    constexpr float reach = 20;
    constexpr double allSlidesSeconds = 2;
    const int behind = Behind();
    KELController& own = *m_items[size_t(m_own)];
    // Climbing from index 4 with rows of 80, the next slot is at -280, so the row there gives way
    // once the player's reaches -300. The factor mirrors the test for a fall. It is a loop because
    // one step of the tween may cross several slots.
    while (m_shownAt != m_own && (RowY(m_shownAt - behind) - own.Rect().AnchoredPosition().y) * float(behind) <= reach)
    {
        KELController& passed = *m_items[size_t(m_shownAt)];
        passed.View().SetWidget("Place", m_rows[size_t(m_shownAt)]->Place());
        // The more rows, the quicker each slides: with three, 2 / 3 of a second.
        m_tweens.push_back(MoveRow(passed, RowY(m_shownAt), allSlidesSeconds / m_rowsToPass).Ease(Ease::Linear));

        m_shownAt -= behind;
        const int place = m_rows[size_t(m_shownAt)]->Place();
        KELDebug::Log(
            KELDebug::Source::Temp, "{0} {1} == {2} {3}", std::abs(m_shownAt - m_own), m_shownAt, m_oldPlace, place);
        own.View().SetWidget("Place", place);
        // A climb from place 5 to 2 shows +1, +2, +3; a fall shows the bare number in the colour
        // set by Present.
        own.View().SetWidget("Change", (behind > 0 ? "+" : "") + std::to_string(std::abs(m_oldPlace - place)));
        own.View().PlayAnimation(Animation::passRow);
        NIMBOTools::PlaySound(m_sound2);
    }
}

void RatingList::EndClimb()
{
    // The row is at its final height now, where the remaining rows all meet the reach test, so
    // m_shownAt arrives at m_own.
    PassRows();
    NIMBOTools::PlaySound(m_sound3);
    m_items[size_t(m_own)]->View().PlayAnimation(Animation::setDown);
    ShowPrizeMarkers();
}
}
