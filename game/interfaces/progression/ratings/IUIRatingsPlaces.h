#pragma once

#include "engine/base/OrderedMap.h"

namespace KV
{
enum class RatingArea : int;

/// The player's places of the week. An area in which he has none is missing.
class IUIRatingsPlaces
{
public:
    virtual ~IUIRatingsPlaces() = default;

    virtual const engine::OrderedMap<RatingArea, int>& Places() const = 0;
    virtual const engine::OrderedMap<RatingArea, int>& Shifts() const = 0;   // positive when he climbed
};
}
