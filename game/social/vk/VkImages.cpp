/*
 * Looks up photo ids in the game options, by position for levels and by name for achievements.
 * Both ways end in PhotoId, which turns an empty id into a warning and nullopt.
 */
#include "game/social/vk/VkImages.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/social/hub/NetworkAnswers.h"

using namespace engine;

namespace KV::VkImages
{
static std::optional<std::string> PhotoId(const Json& entry, const std::string& subject)
{
    if (std::string id = TextIn(entry); !id.empty())
        return id;
    Log::Warning("the options name no VK picture for " + subject);
    return std::nullopt;
}

std::optional<std::string> OfLevel(int level)
{
    const std::vector<Json>& levels = std::as_const(GameData::options->vkImagesLevels).Items();
    // Levels count from 1 and the list from 0: with 30 entries, level 30 reads index 29, while 0
    // and 31 count as missing.
    const bool isListed = level >= 1 && level <= int(levels.size());
    return PhotoId(isListed ? levels[size_t(level - 1)] : Json(), Format("level {0}", level));
}

std::optional<std::string> OfAchievement(AchievementId achievement)
{
    return PhotoId(GameData::options->vkImagesAchievements[NameOf(achievement)], NameOf(achievement));
}
}
