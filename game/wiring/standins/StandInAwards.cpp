/*
 * Holds no battle results: the setters and LoadFromServer drop what they get, so the getters
 * answer empty values whatever was set before.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/battle/AwardParameter.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInAwards final : public StandIn<IAwards>
{
public:
    engine::Ref<CurrencyValue> LastServerRating() const override { return {}; }
    void SetLastServerRating(engine::Ref<CurrencyValue> rating) override {}
    const Values& LastServerAward() const override { return None<Values>(); }
    void SetLastServerAward(Values award) override {}
    const Values& LastServerAmmo() const override { return None<Values>(); }
    void SetLastServerAmmo(Values ammo) override {}
    const Values& LastServerConsumed() const override { return None<Values>(); }
    void SetLastServerConsumed(Values consumed) override {}
    bool IsWaitingForBattleEnd() const override { return {}; }
    void SetIsWaitingForBattleEnd(bool value) override {}
    // Stays 0 whatever SetBattleID was given.
    int BattleID() const override { return {}; }
    void SetBattleID(int id) override {}
    void LoadFromServer(const engine::Json& block) override {}
    // Empty for every list, without reading the JSON.
    std::vector<AwardParameter> GetAwardParametersFromList(const engine::Json& list) const override { return {}; }
};

ENGINE_CLASS(StandInAwards)
}
