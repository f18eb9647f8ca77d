#include "game/interfaces/clans/ClanMember.h"

#include "engine/base/maths/Random.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/clans/ClanRank.h"

using namespace engine;

namespace KV
{
ClanMember::ClanMember(const Json& entry)
    : m_id(ExtractOrDefault(entry, "id", 0)),
      m_name(ExtractOrDefault(entry, "nickName", "")),
      m_totalScore(ExtractOrDefault(entry, "totalScore", 0)),
      m_totalScorePrev(ExtractOrDefault(entry, "totalScorePrev", 0)),
      m_prize(GetPrice(entry["prize"])),
      m_rank(ClanRank(ExtractOrDefault(entry, "rank", uint8_t(0)))),
      m_fee(std::max(0, ExtractOrDefault(entry, "fee", 0))),
      m_country(ExtractOrDefault(entry, "countryCode", ""))
{
    auto invented = [](int below) { return Random::Global().Range(0, below); };
    auto number = [&](const char* key, int below) {
        int value = ExtractOrDefault(entry, key, 0);
        return value == -1 ? invented(below) : value;
    };
    if (m_name.empty())
        m_name = "Member " + std::to_string(invented(20));
    m_level = number("level", 20);
    m_battleRating = number("battleRating", 1'000'000);
    m_battleRatingPrev = number("battleRatingPrev", 1'000'000);
}
}
