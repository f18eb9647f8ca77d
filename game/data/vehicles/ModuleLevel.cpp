/*
 * Stores one module level; the base boost price and the parameters are clones, so later changes to
 * the passed objects leave them alone.
 */
#include "game/interfaces/data/modules/ModuleLevel.h"

using namespace engine;

namespace KV
{
ModuleLevel::ModuleLevel(
    Ref<CurrencyValue> price, Ref<CurrencyValue> boostPrice, Ref<Clamper> upgradeTime, const Settings& parameters)
    : m_price(price),
      m_boostPrice(boostPrice),
      m_boostPriceBase(boostPrice->Clone()),
      m_upgradeTime(upgradeTime),
      m_parameters(parameters.Clone())
{
}
}
