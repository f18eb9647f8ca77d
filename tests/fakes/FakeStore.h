/*
 * Remembers which unit and which consumable are selected in the shop, and throws as soon as
 * something asks for money.
 */
#pragma once

#include "game/interfaces/economy/IStore.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Sells nothing.
class FakeStore final : public FakeService<IStore>
{
public:
    // Separate from currentUnit: SetCurrentUnitID(5) changes this number but leaves CurrentUnit()
    // as the test set it.
    int currentUnitID = -1;
    int currentConsumableID = -1;
    engine::Ref<IUnitHangar> currentUnit;

    int CurrentUnitID() const override { return currentUnitID; }
    void SetCurrentUnitID(int id) override { currentUnitID = id; }
    int CurrentConsumableID() const override { return currentConsumableID; }
    void SetCurrentConsumableID(int id) override { currentConsumableID = id; }
    engine::Ref<IUnitHangar> CurrentUnit() const override { return currentUnit; }
    // Throws instead of answering yes or no, so a test can't pass a purchase check by accident.
    bool RequireMoney(const CurrencyValue&) override { Unused(); }
    void NotEnoughMoney(engine::Ref<CurrencyValue>) override { Unused(); }
};
}
