/*
 * Chooses the label of a bank card, which IUIBankItem::ProductLabel returns.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(TypeProductLabel, None = 0, BestValue = 1, MostPopular = 2)
}
