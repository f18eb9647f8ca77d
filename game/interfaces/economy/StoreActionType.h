/*
 * Lists the store's actions with their outcomes; only Buy and Examine have a failure value.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(StoreActionType, Buy = 0, Sell = 1, BuyFail = 2, SuccessBuy = 3, SuccessSell = 4, Examine = 5,
    ExamineFail = 6, SuccessExamine = 7, Unlock = 8, SuccessUnlock = 9, Install = 10, Boost = 11, SuccessBoost = 12)
}
