/*
 * Carries the reward offered for rating the game.
 */
#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/progression/IUIRateGame.h"

namespace KV
{
class RateGame final : public engine::Object, public virtual IUIRateGame
{
public:
    explicit RateGame(engine::Ref<CurrencyValue> reward) : m_reward(reward) {}

    engine::Ref<CurrencyValue> Reward() const override { return m_reward; }
    /* An empty reference and an amount of -1 both mean no reward; an amount of 0 still counts as
       one. */
    bool Full() const override { return m_reward && m_reward->Amount() != -1; }

private:
    engine::Ref<CurrencyValue> m_reward;
};
}
