#include "game/clans/model/ClanAward.h"

#include "engine/base/maths/Random.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"

using namespace engine;

namespace KV
{
ClanAward::ClanAward(const Json& notice)
    : m_league(ExtractOrDefault(notice, "league", 0)),
      m_prevLeague(ExtractOrDefault(notice, "prevLeague", 0)),
      m_place(ExtractOrDefault(notice, "place", 0)),
      m_victory(ExtractOrDefault(notice, "victory", false)),
      m_investment(ExtractOrDefault(notice, "investment", 0)),
      m_award(GetPrice(notice["award"])),
      m_idNotification(ExtractOrDefault(notice, "id", ""))
{
}

bool ClanAward::IsComplete(const Json& notice) { return notice["victory"].IsBool() && !notice["id"].IsNull(); }

int ClanAward::KeptLeague(int& league)
{
    if (league == unknown)
        league = Random::Global().Range(0, 4);
    return league;
}

int ClanAward::Place() const { return m_place == unknown ? Random::Global().Range(1, 6) : m_place; }

int ClanAward::Investment() const { return m_investment == unknown ? 10 : m_investment; }

Ref<CurrencyValue> ClanAward::Award() const
{
    return m_award ? m_award : New<CurrencyValue>(CurrencyType::Gold, 10'000);
}
}
