#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUIRating;
enum class RatingArea : int;
enum class RatingPeriod : int;

/// A leaderboard.
class IUIRatings
{
public:
    virtual ~IUIRatings() = default;

    virtual RatingArea Area() const = 0;
    virtual RatingPeriod Period() const = 0;
    virtual const std::vector<engine::Ref<IUIRating>>& List() const = 0;
    virtual std::string Name() const = 0;
    virtual engine::Ref<IUIRating> Me() const = 0;   // none when the player has no row
    virtual int Duration() const = 0;   // s left of the tournament when the list was read
};
}
