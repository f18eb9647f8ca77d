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
    // Until the profile tells the player's day
    m_current = m_id == 3;
    m_completed = m_id < 3;
}

Ref<Sprite> DailyBonus::Sprite() const { return NIMBOTools::LoadSprite("Daily_" + std::to_string(m_id - 1)); }

std::vector<Ref<IUIParameter>> DailyBonus::UIParameters() const { return {}; }

std::string DailyBonus::Description() const { return "UI_" + NameOf(m_currency->Type()); }
}
