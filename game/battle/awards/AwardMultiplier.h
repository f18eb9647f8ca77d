#pragma once

#include "game/core/values/Currency.h"

namespace KV
{
/// Factors by currency. The award calculation doesn't read them.
struct AwardMultiplier
{
    AwardMultiplier()
    {
        for (CurrencyType type : {CurrencyType::Silver, CurrencyType::Exp, CurrencyType::Gold})
        {
            ratios.Add(type, 1);
            bonusRatios.Add(type, 1);
        }
    }

    Currency ratios;
    Currency bonusRatios;
};
}
