#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Price.h"

namespace Tavro::Models
{
ENGINE_ENUM(WeeklyAwardsArea, World = 0, Country = 1, Region = 2, Clans = 3)

/// The prize for one place of a weekly rating.
struct WeeklyAward
{
    /// Throws std::invalid_argument for a place below 1 or a missing price.
    WeeklyAward(WeeklyAwardsArea area, const engine::Json& dictionary);

    WeeklyAwardsArea Area;
    std::string AreaName;
    KV::Price Award;
    int Place;
};

/// The currency that an award's icon shows.
class MoneyIcon
{
public:
    KV::PriceCurrency Currency() const { return m_currency; }
    void SetCurrency(KV::PriceCurrency currency) { m_currency = currency; }

    void Fields(engine::FieldList& fields);

private:
    KV::PriceCurrency m_currency = KV::PriceCurrency::Silver;
};

/// The scene object that shows an award, and its icon.
class AwardForPlace final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;

    engine::Ref<engine::SceneObject> awardContainer;
    MoneyIcon moneyIcon;
};
}
