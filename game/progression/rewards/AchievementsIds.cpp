#include "game/interfaces/progression/AchievementsIds.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/tools/Interface.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
namespace
{
/// Under which names one product is registered at one play service.
struct Registration
{
    Interface product;
    PlayServiceType service;
    std::string leaderboard;
    std::map<AchievementId, std::string> achievements;
};

/// A product that is published at a play service gets a row here. Dustline has none yet.
const Registration* CurrentRegistration()
{
    static const std::vector<Registration> registrations;
    for (const Registration& row : registrations)
        if (row.product == GameData::CurInterface() && row.service == AchievementsIds::CurrentPlayService())
            return &row;
    return nullptr;
}

const std::map<AchievementId, std::string>& RegisteredAchievements()
{
    static const std::map<AchievementId, std::string> none;
    if (const Registration* row = CurrentRegistration())
        return row->achievements;
    Log::Error("!!! YOU MUST DEFINE ACHIEVEMENTS IDs !!!");
    return none;
}
}

/// A Linux desktop has no play service.
PlayServiceType AchievementsIds::CurrentPlayService() { return PlayServiceType::Disabled; }

std::optional<AchievementId> AchievementsIds::GetAchievementIdFromStoreId(const std::string& storeId)
{
    for (const auto& [id, registered] : RegisteredAchievements())
        if (registered == storeId)
            return id;
    Log::Error(Format("!!! storeIdToEnum not contains key {0} !!!", storeId));
    return std::nullopt;
}

std::optional<AchievementId> AchievementsIds::GetAchieveIdFromEnumString(const std::string& name)
{
    if (std::optional<Id> id = Parse<Id>(name); id && RegisteredAchievements().contains(*id))
        return id;
    Log::Error(Format("!!! enumStringToEnum not contains key {0} !!!", name));
    return std::nullopt;
}

std::string AchievementsIds::GetLeaderboardId()
{
    if (const Registration* row = CurrentRegistration())
        return row->leaderboard;
    Log::Error("!!! YOU MUST DEFINE LEADERBOARD ID !!!");
    return "";
}

std::string AchievementsIds::GetAchievementIdFromDataDic(Id id)
{
    const auto& achievements = RegisteredAchievements();
    auto found = achievements.find(id);
    return found == achievements.end() ? "" : found->second;
}
}
