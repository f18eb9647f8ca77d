#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/core/values/Price.h"
#include "game/interfaces/ads/AdsVideoSetting.h"
#include "game/interfaces/ads/GameOffer.h"
#include "game/interfaces/bots/TacticalExpressionModel.h"
#include "game/interfaces/data/GameMode.h"
#include "game/interfaces/data/maps/VNMapInfo.h"

namespace KV
{
class ClanSettings;
class Clans;
class JsonPrefs;
enum class UnitClass : int;

/// The game server's options, with the defaults that hold until they arrive. Lists and objects that belong to one
/// module are kept as JSON for that module to read.
struct GameOptions
{
    GameOptions();
    GameOptions(const GameOptions&);
    GameOptions(GameOptions&&) noexcept;
    GameOptions& operator=(const GameOptions&);
    GameOptions& operator=(GameOptions&&) noexcept;
    ~GameOptions();

    // Start
    std::string version;
    std::string marketURL;
    bool importantUpdate = false;   // the server demands a newer build
    int accountManagementMinLevel = 4;

    // Battle
    int maxPlayers = 10;   // in one room
    std::vector<GameMode> gameModes;   // on offer
    uint64_t battlesAsNewbie = 5;
    float battleDuration = 300;   // seconds
    int baseCaptureTime = 60;   // seconds
    std::vector<int> baseCaptureBuffs;
    int maxPing = 300;   // ms
    int maxMasterPing = 300;   // ms
    float pingDetectionPeriod = 8;   // seconds
    float pingDetectionInterval = 1;   // seconds
    float shellHitSyncInterval = 0.3f;   // seconds
    int playerSandboxLevel = 6;
    int timeBeforeCleaningUnits = 10;   // seconds that a wreck stays
    bool isReconnectEnabled = true;
    std::optional<std::vector<VNMapInfo>> mapsList;

    // Room service
    std::string photonProtocol = "Tcp";   // for information: the room client has only this transport
    std::vector<std::string> availablePhotonRegions;   // region codes

    // Player
    bool isAwardForRateGameEnabled = false;
    std::optional<Price> awardForRateGame = Price{5000, PriceCurrency::Silver};
    Price changeNickPrice{10, PriceCurrency::Gold};
    bool stateAlterMobileControl = false;   // applied once for each installation
    int dailyTasksFreeReplaces = 0;
    int levelUpAwardCoefficientSilver = 0;
    float levelUpAwardCoefficientGold = 0;

    // Bots
    bool isBotsEnabled = true;
    int numberOfAllowedRespawnsBot = 0;
    uint64_t respawnBotIfCountBattleMore = 0;
    int shellDefaultIdForBots = 1;
    int minBotCount = 1;
    int maxBotCount = 3;
    /// The lowest and highest module upgrade offset, by bot level and vehicle class.
    engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>> botUpgrades;
    engine::OrderedMap<int, int> weightsOfChoiceConsumablesBots;   // by consumable id
    engine::OrderedMap<int, std::vector<TacticalExpressions::TacticalExpressionModel>> useConsumablesBotsModel;

    // Social networks and chat
    engine::Json socialPrices;
    engine::Json socialGroups;   // the names of the game's groups, by "vk", "fb" and "ok"
    engine::Json vkImagesAchievements;
    engine::Json vkImagesLevels;
    engine::Json smileKitPrices;
    int chatMinAccessLevel = 3;   // player levels
    int chatMinComplainLevel = 9;
    bool chatIsComplaintsEnabled = true;
    int chatModeratorAvailableBanTime = 3600;   // seconds

    // Clans and tournaments
    engine::Ref<ClanSettings> clanSettings;
    engine::Ref<Clans> clans;
    engine::Ref<JsonPrefs> tournamentAwardsJSONPrefs;
    int64_t weeklyTournamentEndTime = 0;   // Unix seconds

    // Bank
    engine::Json products;
    engine::Json bankOffersList;
    engine::Json vehicleOffersList;
    engine::Json decalOffersList;
    engine::Json patternOffersList;
    engine::Json vipsOffersList;
    engine::Json individualProduction;

    // Advertising
    int maxAdsWatches = 0;
    engine::Json adsVideoSettingsListObj;   // as the server sent them
    std::vector<AdsVideoSetting> adsVideoSettings;   // the enabled ones, by priority
    bool isTapJoyEnabled = false;
    std::string tapJoyAndroidSdkKey;
    std::string tapJoyAndroidGcmSenderId;
    std::string tapJoyIosSdkKey;
    std::vector<Korvane::Offers::GameOffer> gamesOffers;
};
}
