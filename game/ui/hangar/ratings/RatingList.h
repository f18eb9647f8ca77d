#pragma once

#include "engine/scene/Tween.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IUIRating;

/// The scrolling rows of a leaderboard. After the player has gained or lost places, his row climbs or falls from the
/// old place to the new.
class RatingList final : public VNController
{
public:
    using Rows = std::vector<engine::Ref<IUIRating>>;

    /// With an old place, the player's row stands there until the list is presented.
    void Fill(const Rows& rows, std::optional<int> oldPlace);
    /// Once the list is visible: scrolls to the player's row, and lets it move to its new place.
    void Present();
    void ClearTweens();

    void Fields(engine::FieldList& fields) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    struct Animation;

    void AddRow(const IUIRating& row);
    void ShowPrizeMarkers();
    float RowY(int index) const;
    void ScrollTo(int index, double seconds);

    void PrepareClimb(int oldPlace);
    void Climb();
    void PassRows();
    /// From the player's row towards the index at which it is seen: 1 for a climb, -1 for a fall.
    int Behind() const { return m_shownAt > m_own ? 1 : -1; }
    void EndClimb();

    engine::Ref<engine::LayoutRect> m_content;   // holds the rows
    std::vector<engine::Ref<VNController>> m_placesInList;   // prize markers beside the first rows
    int m_itemSize = 80;   // from row to row
    float m_animationTime = 4;   // seconds of the climb
    int m_sound1 = -1;   // the climb begins
    int m_sound2 = -1;   // a row is passed
    int m_sound3 = -1;   // the climb ends

    Rows m_rows;
    std::vector<engine::Ref<KELController>> m_items;   // of each row
    int m_own = -1;   // index of the player's row
    int m_shownAt = -1;   // the index at which it is seen; another one until it has moved
    int m_oldPlace = 0;
    int m_rowsToPass = 0;   // in the whole move
    std::vector<engine::Tween> m_tweens;
};

/// The flag of a country code; a blank one for a player without a country.
engine::Ref<engine::Sprite> CountryFlag(const std::string& country);
}
