/*
 * Keeps the player's places and their shifts, both by area. The maps are independent and stored as
 * given, so look up an area in each one separately.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/progression/ratings/IUIRatingsPlaces.h"

namespace KV
{
class RatingsPlaces final : public engine::Object, public virtual IUIRatingsPlaces
{
public:
    using ByArea = engine::OrderedMap<RatingArea, int>;

    RatingsPlaces(ByArea places, ByArea shifts) : m_places(std::move(places)), m_shifts(std::move(shifts)) {}

    const ByArea& Places() const override { return m_places; }
    const ByArea& Shifts() const override { return m_shifts; }

private:
    ByArea m_places;
    ByArea m_shifts;
};
}
