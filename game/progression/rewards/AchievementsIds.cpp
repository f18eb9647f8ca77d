#include "game/interfaces/progression/AchievementsIds.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
namespace
{
using AchievementsByText = std::map<std::string, AchievementId>;

struct AchievementTables
{
    std::vector<AchievementsIds::Registration> registrations;
    bool isInited = false;
    AchievementsByText storeIdToEnum;
    AchievementsByText enumStringToEnum;
};

Global<AchievementTables> achievementTables;

constexpr const char* noAchievementsError = "!!! YOU MUST DEFINE ACHIEVEMENTS IDs !!!";

/// Returns the row of this product and platform; logs the error when there is none.
const AchievementsIds::Registration* CurrentRegistration(const char* error)
{
    for (const AchievementsIds::Registration& row : achievementTables->registrations)
        if (row.Product == GameData::CurInterface() && row.Service == AchievementsIds::CurrentPlayService())
            return &row;
    Log::Error(error);
    return nullptr;
}

std::optional<AchievementId> FindAchievement(const AchievementsByText& map, const char* mapName, const std::string& key)
{
    if (auto found = map.find(key); found != map.end())
        return found->second;
    Log::Error(Format("!!! {0} not contains key {1} !!!", mapName, key));
    return std::nullopt;
}
}

void AchievementsIds::Register(Registration registration)
{
    achievementTables->registrations.push_back(std::move(registration));
}

/// A Linux desktop has no play service.
PlayServiceType AchievementsIds::CurrentPlayService() { return PlayServiceType::Disabled; }

void AchievementsIds::Init()
{
    const Registration* row = achievementTables->isInited ? nullptr : CurrentRegistration(noAchievementsError);
    if (!row)
        return;
    for (const auto& [id, storeId] : row->Achievements)
    {
        achievementTables->storeIdToEnum[storeId] = id;
        achievementTables->enumStringToEnum[NameOf(id)] = id;
    }
    achievementTables->isInited = true;
}

std::optional<AchievementId> AchievementsIds::GetAchievementIdFromStoreId(const std::string& storeId)
{
    return FindAchievement(achievementTables->storeIdToEnum, "storeIdToEnum", storeId);
}

std::optional<AchievementId> AchievementsIds::GetAchieveIdFromEnumString(const std::string& name)
{
    return FindAchievement(achievementTables->enumStringToEnum, "enumStringToEnum", name);
}

std::string AchievementsIds::GetLeaderboardId()
{
    const Registration* row = CurrentRegistration("!!! YOU MUST DEFINE LEADERBOARD ID !!!");
    return row ? row->Leaderboard : "";
}

std::string AchievementsIds::GetAchievementIdFromDataDic(Id id)
{
    const Registration* row = CurrentRegistration(noAchievementsError);
    return row && row->Achievements.contains(id) ? row->Achievements.at(id) : "";
}
}
