/*
 * Builds the description of one rank, whose id doubles as the level: the experience it needs is
 * looked up once, at construction, in the profile's level calculator.
 */
#include "game/interfaces/progression/ratings/RankInfo.h"

#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/IProfile.h"

using namespace engine;

namespace KV
{
RankInfo::RankInfo(
    int id, std::string name, Ref<engine::Sprite> sprite, Values awards, Values daily, const IProfile& profile)
    : m_id(id),
      m_name(std::move(name)),
      m_sprite(sprite),
      m_awards(std::move(awards)),
      m_daily(std::move(daily)),
      m_exp(profile.LevelCalculator().GetExpFromLevel(id))
{
}
}
