/*
 * Moves one section of the options JSON at a time into GameOptions or into an injected service.
 * Readers for larger content store the Json as it is, or hand it whole to an object built from it,
 * while plain numbers and flags are extracted on the spot. Awards go to m_awards instead of
 * GameOptions, and ReadDiscounts serves both sides: offer lists to the options, season flags to
 * m_mainData.
 */
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ILogger.h"
#include "game/data/options/OptionsReader.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/data/IMainData.h"

using namespace engine;

// The sections for networks, chat, clans, tournaments and the shop. Their modules parse most of the content themselves.
namespace KV
{
void OptionsReader::ReadSocial(const Json& section, GameOptions& options)
{
    options.socialPrices = section["prices"];
    options.socialGroups = section["groups"];
    options.vkImagesAchievements = section["vkImages"]["achievements"];
    options.vkImagesLevels = section["vkImages"]["levels"];
}

// The section itself is the value here, with no key inside it to look up.
void OptionsReader::ReadSmileKits(const Json& section, GameOptions& options) { options.smileKitPrices = section; }

void OptionsReader::ReadDiscounts(const Json& section, GameOptions& options)
{
    options.bankOffersList = section["BankOffers"];
    options.vehicleOffersList = section["TankOffers"];
    options.decalOffersList = section["DecalOffers"];
    options.patternOffersList = section["PatternOffers"];
    options.vipsOffersList = section["VIPOffers"];
    // Both flags are set on each read, so a section without them switches the season off again.
    m_mainData->SetIsNewYear(ExtractOrDefault(section, "isNewYear", false));
    m_mainData->SetIsHalloween(ExtractOrDefault(section, "isHalloween", false));
}

void OptionsReader::ReadTournament(const Json& section, GameOptions& options)
{
    options.tournamentAwardsJSONPrefs = New<JsonPrefs>(section);
    // The default also gives the type: int64_t, where a plain 0 would be an int. A section without
    // "endTime" leaves 0.
    options.weeklyTournamentEndTime = ExtractOrDefault(section, "endTime", int64_t(0));
}

void OptionsReader::ReadProductions(const Json& section, GameOptions& options)
{
    // Only the items under "productions" are kept, wrapped in a new list; other keys of the
    // section are dropped.
    options.individualProduction = Json::List(section["productions"].Items());
}

void OptionsReader::ReadChat(const Json& section, GameOptions& options)
{
    Extract(section, "minAccessLevel", options.chatMinAccessLevel, false);
    Extract(section, "minComplainLevel", options.chatMinComplainLevel, false);
    Extract(section, "isComplaintsEnabled", options.chatIsComplaintsEnabled, false);
    Extract(section, "moderatorAvailableBanTime", options.chatModeratorAvailableBanTime, false);
}

void OptionsReader::ReadClans(const Json& section, GameOptions& options)
{
    options.clanSettings = New<ClanSettings>(section);
}

void OptionsReader::ReadClanTournament(const Json& section, GameOptions& options)
{
    // A new object replaces that of an earlier read, so awards of two reads don't mix.
    options.clans = New<Clans>();
    options.clans->SetAwards(section);
}

// The options stay untouched, because the awards live in their own service.
void OptionsReader::ReadAwards(const Json& section, GameOptions&) { m_awards->LoadFromServer(section); }

// The content is dropped; only the section's presence is logged.
void OptionsReader::ReadVipDiscounts(const Json&, GameOptions&) { m_logger->Warning("Options Contains VIPDiscounts!"); }

void OptionsReader::ReadProducts(const Json& section, GameOptions& options) { options.products = section; }

void OptionsReader::ReadDailyTasks(const Json& section, GameOptions& options)
{
    options.dailyTasksFreeReplaces = ExtractOrDefault(section, "freeReplaces", 0);
}
}
