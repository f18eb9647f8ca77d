/*
 * Builds one calendar day from a server entry, with its number and its price as a currency value,
 * and derives the sprite and text keys from them.
 */
#include "game/interfaces/progression/DailyBonus.h"

#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
DailyBonus::DailyBonus(const Json& entry)
    : m_id(ExtractOrDefault(entry, "day", 0)),
      m_currency(New<CurrencyValue>(ExtractOrDefault(entry["price"], "currency", CurrencyType::None),
          ExtractOrDefault(entry["price"], "value", 0)))
{
    constexpr int sampleDay = 3;   // until the profile tells the player's
    m_current = m_id == sampleDay;
    m_completed = m_id < sampleDay;
}

// Days count from 1 but sprites from 0, so day 1 loads "Daily_0".
Ref<Sprite> DailyBonus::Sprite() const { return NIMBOTools::LoadSprite("Daily_" + std::to_string(m_id - 1)); }

std::vector<Ref<IUIParameter>> DailyBonus::UIParameters() const { return {}; }

std::string DailyBonus::Description() const { return "UI_" + NameOf(m_currency->Type()); }
}
