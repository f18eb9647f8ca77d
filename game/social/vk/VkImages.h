#pragma once

namespace KV
{
enum class AchievementId : int;
}

/// The ids of the photos at VK that the game options name for wall posts. A missing one is logged.
namespace KV::VkImages
{
std::optional<std::string> OfLevel(int level);
std::optional<std::string> OfAchievement(AchievementId achievement);
}
