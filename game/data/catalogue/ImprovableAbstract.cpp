/*
 * Reads what improvable buffs and consumables have in common: settings by level and premium state,
 * and the unlock price of each level. The two lookups by level return clones, so a caller can
 * change the result without altering the catalogue. Settings returns the shared base set itself.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Currency.h"
#include "game/data/catalogue/ExtendedSettings.h"
#include "game/interfaces/data/UnitsDB.h"

using namespace engine;

namespace KV::UnitsDB
{
LevelInfo::LevelInfo(const Json& entry) : m_level(ExtractOrDefault(entry, "level", 0)), m_unlockCost(New<Currency>())
{
    constexpr std::pair<const char*, CurrencyType> kinds[] = {
        {"silver", CurrencyType::Silver}, {"gold", CurrencyType::Gold}, {"exp", CurrencyType::Exp}};
    // A missing or zero amount adds no currency to the cost.
    for (auto [key, type] : kinds)
        if (int64_t amount = ExtractOrDefault(entry["unlockCost"], key, int64_t(0)))
            m_unlockCost->Add(type, amount);
}

const std::vector<Ref<CurrencyValue>>& LevelInfo::Price() const { return m_unlockCost->ToList(); }

ImprovableAbstract::ImprovableAbstract(const Json& entry)
    : m_settings(std::make_unique<ExtendedSettings>(entry["settings"]))
{
    for (const Json& level : entry["levels"].Items())
        if (level.IsObject())
            m_levels.push_back(New<LevelInfo>(level));
}

ImprovableAbstract::~ImprovableAbstract() = default;

KV::Settings& ImprovableAbstract::Settings() const { return m_settings->BaseSettings(); }

Ref<KV::Settings> ImprovableAbstract::GetSpecificSettings(int level, bool isVip) const
{
    // A premium player falls back to the plain set: level 2 with premium tries (2, true), then (2,
    // false).
    for (bool premium : {isVip, false})
        if (Ref<KV::Settings> found = m_settings->GetSpecificSettings(level, premium))
            return found->Clone();
    Log::Error(Format(
        "UnitsDB: Improvable buff or consumable, try get null settings for level {0} and vip={1}", level, isVip));
    return New<KV::Settings>();
}

// Has no fallback and logs nothing: null tells the caller that this exact combination has no
// settings.
Ref<KV::Settings> ImprovableAbstract::GetVipSettings(int level, bool isVip) const
{
    Ref<KV::Settings> found = m_settings->GetSpecificSettings(level, isVip);
    return found ? found->Clone() : nullptr;
}
}
