/*
 * Describes one leaderboard row as the screens see it through IUIRating. GetList is what fills the
 * private fields, and the rest is read access, so a row doesn't change once it is in the list.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/RatingArea.h"

namespace engine
{
class Json;
class Sprite;
}

namespace KV
{
class CurrencyValue;
class IFriendsManager;
class IProfile;
class IUIPlayerInfo;

/// A row of a leaderboard.
class Rating final : public engine::Object, public virtual IUIRating
{
public:
    using Prizes = engine::OrderedMap<int, engine::Ref<CurrencyValue>>;   // by place

    /// The rows of the game server's list. An entry that is no object is logged and left out.
    static std::vector<engine::Ref<IUIRating>> GetList(const Prizes& awards, const engine::Json& list, RatingArea area,
        const IProfile& profile, const engine::Ref<IFriendsManager>& friends);

    int ID() const override;
    std::string Name() const override;
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }   // players have no portraits
    KV::Status Status() const override { return {}; }
    engine::Ref<IUIPlayerInfo> Player() const override { return m_player; }
    int Score() const override { return m_score; }
    int Place() const override { return m_place; }
    engine::Ref<CurrencyValue> Award() const override { return m_award; }
    int Expa() const { return m_expa; }
    RatingArea Area() const { return m_area; }

private:
    // ID and Name go through this without a check, so a row is usable only after GetList has set
    // it.
    engine::Ref<IUIPlayerInfo> m_player;
    int m_score = 0;
    int m_expa = 0;
    int m_place = 0;
    // Stays null for a row whose score is zero or less, so callers have to allow for a row without
    // a prize.
    engine::Ref<CurrencyValue> m_award;
    RatingArea m_area = RatingArea::World;
};
}
