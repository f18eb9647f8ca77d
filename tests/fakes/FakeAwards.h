/*
 * Holds the results of the last battle as plain values that game code and tests can both read and
 * write. Nothing is worked out between them: each setter replaces one field, and a block from the
 * server is stored without being spread over the others. Only the reading of award parameters from
 * a list does real work.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/AwardParameter.h"
#include "game/interfaces/battle/IAwards.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
class FakeAwards final : public FakeService<IAwards>
{
public:
    engine::Ref<CurrencyValue> lastServerRating;
    Values lastServerAward;
    Values lastServerAmmo;
    Values lastServerConsumed;
    // This and lastServerDoubled can be set through the interface here but not read, so a test
    // looks at the fields.
    int lastServerClanFee{};
    std::vector<int> lastServerDoubled;
    bool isWaitingForBattleEnd{};
    int battleID{};
    engine::Json block;   // as the options brought it

    engine::Ref<CurrencyValue> LastServerRating() const override { return lastServerRating; }
    void SetLastServerRating(engine::Ref<CurrencyValue> rating) override { lastServerRating = rating; }
    // Gives out the field itself, so a caller that keeps the reference sees the next award that is
    // set.
    const Values& LastServerAward() const override { return lastServerAward; }
    void SetLastServerAward(Values award) override { lastServerAward = std::move(award); }
    const Values& LastServerAmmo() const override { return lastServerAmmo; }
    void SetLastServerAmmo(Values ammo) override { lastServerAmmo = std::move(ammo); }
    const Values& LastServerConsumed() const override { return lastServerConsumed; }
    void SetLastServerConsumed(Values consumed) override { lastServerConsumed = std::move(consumed); }
    void SetLastServerClanFee(int percent) override { lastServerClanFee = percent; }
    void SetLastServerDoubled(std::vector<int> cars) override { lastServerDoubled = std::move(cars); }
    bool IsWaitingForBattleEnd() const override { return isWaitingForBattleEnd; }
    void SetIsWaitingForBattleEnd(bool value) override { isWaitingForBattleEnd = value; }
    int BattleID() const override { return battleID; }
    void SetBattleID(int id) override { battleID = id; }
    // Keeps the block whole and leaves the lastServer fields as they are.
    void LoadFromServer(const engine::Json& awards) override { block = awards; }
    std::vector<AwardParameter> GetAwardParametersFromList(const engine::Json& list) const override
    {
        return AwardParameter::FromList(list);
    }
};
}
