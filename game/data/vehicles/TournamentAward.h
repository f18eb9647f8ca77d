#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/Status.h"
#include "game/interfaces/progression/RatingArea.h"
#include "game/interfaces/ui/IUITorneioAward.h"

namespace KV
{
/// A place that the player has reached in a tournament, and what it brought.
class TournamentAward final : public engine::Object, public virtual IUITorneioAward
{
public:
    /// From one area of the server's weekly results.
    TournamentAward(RatingArea area, const engine::Json& entry);

    int Place() const override { return m_place; }
    engine::Ref<CurrencyValue> Award() const override { return m_award; }
    RatingArea Area() const override { return m_area; }
    int ID() const override { return 0; }
    std::string Name() const override { return m_name; }
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }
    KV::Status Status() const override { return KV::Status::Locked; }

private:
    int m_place;
    engine::Ref<CurrencyValue> m_award;
    RatingArea m_area;
    std::string m_name;
};
}
