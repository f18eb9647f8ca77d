#pragma once

#include "engine/base/Format.h"
#include "game/interfaces/battle/IUIEndBattle.h"
#include "game/interfaces/ui/KELTools.h"

namespace KV
{
/// The damage of both sides in their colours.
inline std::string DamageText(DamageScore damage)
{
    return engine::Format("<color=#8aff98>{0}</color>:<color=#f95565>{1}</color>",
        KELTools::CurrencyFormat(int64_t(damage.own)), KELTools::CurrencyFormat(int64_t(damage.rival)));
}
}
