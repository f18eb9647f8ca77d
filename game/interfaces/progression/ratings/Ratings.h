/*
 * Holds one leaderboard with its finished rows. Create turns a server answer into boards grouped
 * by period, and OfFriends builds the friends' board; both return them through the read-only
 * interface. Nothing changes a board after construction.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/progression/ratings/IUIRatings.h"

namespace engine
{
class Json;
}

namespace KV
{
class IFriendsManager;
class IProfile;

class Ratings final : public engine::Object, public virtual IUIRatings
{
public:
    Ratings(
        std::string name, RatingPeriod period, RatingArea area, std::vector<engine::Ref<IUIRating>> list, int duration);
    /// All leaderboards of the game server's answer. The friends' one comes from the friends manager.
    static engine::OrderedMap<RatingPeriod, std::vector<engine::Ref<IUIRatings>>> Create(
        const engine::Json& data, const IProfile& profile, const IFriendsManager& friends);
    // Needs no server answer: the profile and the friends manager are its only sources.
    static engine::Ref<IUIRatings> OfFriends(const IProfile& profile, const IFriendsManager& friends);

    /// Does nothing: the rows are complete after construction.
    void CreateRatingList() {}

    RatingArea Area() const override { return m_area; }
    RatingPeriod Period() const override { return m_period; }
    const std::vector<engine::Ref<IUIRating>>& List() const override { return m_list; }
    std::string Name() const override { return m_name; }
    engine::Ref<IUIRating> Me() const override;
    int Duration() const override { return m_duration; }

private:
    std::string m_name;
    RatingPeriod m_period;
    RatingArea m_area;
    std::vector<engine::Ref<IUIRating>> m_list;
    // Fixed at construction and not counted down, so a window that shows the time left must
    // subtract what has passed since.
    int m_duration;
};
}
