/*
 * Translates between achievement members and the identifiers that a play service uses for them.
 * The rows of one asset are picked by product and service. Init copies the matching row into two
 * global maps, which answer the lookups from store identifier or member name, so it must succeed
 * before these find anything. The leaderboard and the lookup from member to store identifier read
 * the asset directly and need no Init.
 */
#include "game/interfaces/progression/AchievementsIds.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
/// The identifiers that the products have at the play services.
class AchievementsTable final : public Asset
{
public:
    struct Row
    {
        Interface product = Interface::Undefined;
        std::vector<PlayServiceType> services;   // that share these identifiers
        std::string leaderboard;
        Json achievements;   // identifiers by member name of AchievementId

        void Fields(FieldList& fields)
        {
            fields("product", product)("services", services)("leaderboard", leaderboard)("achievements", achievements);
        }
    };

    void Fields(FieldList& fields) override { fields("rows", rows); }

    std::vector<Row> rows;
};

ENGINE_CLASS(AchievementsTable)

namespace
{
using AchievementsByText = std::map<std::string, AchievementId>;

struct AchievementTables
{
    // Set only after a row was found, so a failed Init can be tried again with another target.
    bool isInited = false;
    AchievementsByText storeIdToEnum;
    AchievementsByText enumStringToEnum;
};

Global<AchievementTables> achievementTables;

constexpr const char* noAchievementsError = "!!! YOU MUST DEFINE ACHIEVEMENTS IDs !!!";

/// Returns the row of this product and service; logs the error when there is none.
const AchievementsTable::Row* FindIdentifiers(AchievementsIds::Target target, const char* error)
{
    // The first row that fits wins; a row can serve several services, but just one product.
    for (const AchievementsTable::Row& row : Resources::Load<AchievementsTable>("Entities/AchievementsIds")->rows)
        if (row.product == target.Product && std::ranges::count(row.services, target.Service) > 0)
            return &row;
    Log::Error(error);
    return nullptr;
}

std::optional<AchievementId> FindAchievement(const AchievementsByText& map, const char* mapName, const std::string& key)
{
    if (auto found = map.find(key); found != map.end())
        return found->second;
    // An unknown key, or a lookup before Init, is logged and gives no value.
    Log::Error(Format("!!! {0} not contains key {1} !!!", mapName, key));
    return std::nullopt;
}
}

PlayServiceType AchievementsIds::CurrentPlayService()
{
#if defined(__ANDROID__)
    return PlayServiceType::GooglePlay;
#elif defined(__ENVIRONMENT_IPHONE_OS_VERSION_MIN_REQUIRED__)
    // This branch stands before __APPLE__, which Apple's compilers define for iOS too; the other
    // way round, iOS would get the Mac service.
    return PlayServiceType::IOSGameCenter;
#elif defined(__APPLE__)
    return PlayServiceType::MACGameCenter;
#elif defined(__wasm__)
    return PlayServiceType::SocialNetworks;
#else
    return PlayServiceType::Disabled;
#endif
}

AchievementsIds::Target AchievementsIds::CurrentTarget() { return {GameData::CurInterface(), CurrentPlayService()}; }

void AchievementsIds::Init(Target target)
{
    // Once filled, the maps stay: a later call does nothing, even for another target.
    const auto* row = achievementTables->isInited ? nullptr : FindIdentifiers(target, noAchievementsError);
    if (!row)
        return;
    // Members without an entry in the row are left out of both maps, so GetAchieveIdFromEnumString
    // does not know their names either.
    for (Id id : Members<Id>())
        if (const Json* storeId = row->achievements.Find(NameOf(id)))
        {
            // If two members share a store identifier, the later one wins.
            achievementTables->storeIdToEnum[storeId->Text()] = id;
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

std::string AchievementsIds::GetLeaderboardId(Target target)
{
    const auto* row = FindIdentifiers(target, "!!! YOU MUST DEFINE LEADERBOARD ID !!!");
    return row ? row->leaderboard : "";
}

std::string AchievementsIds::GetAchievementIdFromDataDic(Id id, Target target)
{
    const auto* row = FindIdentifiers(target, noAchievementsError);
    return row ? row->achievements[NameOf(id)].Text() : "";
}
}
