/*
 * Carries a new level together with its award. The constructor takes plain amounts and wraps them
 * as silver and gold, so the order of the two numbers matters.
 */
#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/progression/ratings/IUIRankUp.h"

namespace KV
{
class RankUp final : public engine::Object, public virtual IUIRankUp
{
public:
    /* Both values are created whatever the amount, so an award of 0 is not an empty reference. */
    RankUp(int level, int silver, int gold)
        : m_chevron(level),
          m_silver(engine::New<CurrencyValue>(CurrencyType::Silver, silver)),
          m_gold(engine::New<CurrencyValue>(CurrencyType::Gold, gold))
    {
    }

    int Chevron() const override { return m_chevron; }
    engine::Ref<CurrencyValue> Value1() const override { return m_silver; }
    engine::Ref<CurrencyValue> Value2() const override { return m_gold; }

private:
    int m_chevron;
    engine::Ref<CurrencyValue> m_silver;
    engine::Ref<CurrencyValue> m_gold;
};
}
