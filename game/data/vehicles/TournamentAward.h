#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/ui/IUITorneioAward.h"

namespace KV
{
/// The player's place in a tournament and its prize.
class TournamentAward final : public engine::Object, public virtual IUITorneioAward
{
public:
    TournamentAward() = default;
    /// Reads the entry for one area of the server's weekly results.
    TournamentAward(RatingArea area, const engine::Json& entry);

    int Place() const override { return place; }
    engine::Ref<CurrencyValue> Award() const override { return award; }
    RatingArea Area() const override { return area; }
    int ID() const override { return id; }
    std::string Name() const override { return name; }
    engine::Ref<engine::Sprite> Sprite() const override { return sprite; }
    KV::Status Status() const override { return status; }

    int place = 0;
    engine::Ref<CurrencyValue> award;
    RatingArea area{};
    int id = 0;
    std::string name;   // a text key or a name
    engine::Ref<engine::Sprite> sprite;
    KV::Status status = KV::Status::Locked;
};
}
