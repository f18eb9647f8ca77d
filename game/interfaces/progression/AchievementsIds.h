#pragma once

#include "engine/base/Enum.h"
#include "game/core/tools/Interface.h"

namespace KV
{
ENGINE_ENUM(AchievementId, ReachedLevel2 = 2, ReachedLevel3 = 3, ReachedLevel4 = 4, ReachedLevel5 = 5,
    ReachedLevel6 = 6, ReachedLevel7 = 7, ReachedLevel8 = 8, ReachedLevel9 = 9, ReachedLevel10 = 10,
    ReachedLevel11 = 11, ReachedLevel12 = 12, ReachedLevel13 = 13, ReachedLevel14 = 14, ReachedLevel15 = 15,
    ReachedLevel16 = 16, ReachedLevel17 = 17, ReachedLevel18 = 18, ReachedLevel19 = 19, ReachedLevel20 = 20,
    ReachedLevel21 = 21, ReachedLevel22 = 22, ReachedLevel23 = 23, ReachedLevel24 = 24, ReachedLevel25 = 25,
    ReachedLevel26 = 26, ReachedLevel27 = 27, ReachedLevel28 = 28, ReachedLevel29 = 29, ReachedLevel30 = 30,
    ReachedLevel31 = 31, ReachedLevel32 = 32, ReachedLevel33 = 33, ReachedLevel34 = 34, ReachedLevel35 = 35,
    ReachedLevel36 = 36, NewbieTankMan = 37, ExperiencedTanker = 38, ProfessionalTanker = 39, Shredder = 40,
    Killer = 41, Terminator = 42, Ordinary = 43, Sergeant = 44, Colonel = 45, Gambler = 46, Admirer = 47, Fans = 48,
    Scout = 49, Travelers = 50, Wanderer = 51, Survivor = 52)

ENGINE_ENUM(PlayServiceType, Disabled = 0, GooglePlay = 1, IOSGameCenter = 2, MACGameCenter = 3, SocialNetworks = 4)

/// The identifiers of achievements and of the leaderboard at the play services, from the asset
/// "Entities/AchievementsIds". A lookup that fails logs an error and returns an empty result.
class AchievementsIds
{
public:
    using Id = AchievementId;
    using PlayServiceType = KV::PlayServiceType;

    /// A product at a play service.
    struct Target
    {
        Interface Product;
        PlayServiceType Service;
    };

    static PlayServiceType CurrentPlayService();
    static Target CurrentTarget();
    /// Fills the maps that the two reverse lookups read. Without identifiers it can be called again later.
    static void Init(Target target = CurrentTarget());
    static std::optional<Id> GetAchievementIdFromStoreId(const std::string& storeId);
    static std::optional<Id> GetAchieveIdFromEnumString(const std::string& name);
    static std::string GetLeaderboardId(Target target = CurrentTarget());
    static std::string GetAchievementIdFromDataDic(Id id, Target target = CurrentTarget());
};
}
