/*
 * Turns the server's options into GameOptions. Read walks through a fixed table of sections, each
 * with a name, a presence rule and the method that reads it. The method gets a copy of the current
 * options, and the copy replaces the shared ones once the method returns. ReadGame and
 * ReadCatalogue also keep results in the reader itself, from where the caller fetches them
 * afterwards.
 */
#include "game/data/options/OptionsReader.h"

#include "engine/base/Format.h"
#include "engine/roomservice/RoomLimits.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/catalogue/ReadList.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"

using namespace engine;

namespace KV
{
// The order matters: reading stops at the first required section that is missing or unreadable.
const OptionsReader::Section OptionsReader::sections[] = {
    {"GameData", Presence::Required, &OptionsReader::ReadGame, "ProfileInfo.LoadServerOptions: '{0}' key not found"},
    {"SocialSettings", Presence::Required, &OptionsReader::ReadSocial,
        "There is no '{0}' section in options from server."},
    {"ChatSmileKits", Presence::Required, &OptionsReader::ReadSmileKits},
    {"DiscountOfferItems", Presence::Optional, &OptionsReader::ReadDiscounts},
    {"AdsVideoSettings", Presence::Optional, &OptionsReader::ReadVideos},
    {"BotSettings", Presence::Required, &OptionsReader::ReadBots},
    {"TapjoySettings", Presence::Required, &OptionsReader::ReadTapjoy},
    {"TavroData", Presence::Required, &OptionsReader::ReadCatalogue},
    {"MatchmakerSettings", Presence::Required, &OptionsReader::ReadMatchmaker},
    {"TournamentAwards", Presence::Required, &OptionsReader::ReadTournament},
    {"IndividualProduction", Presence::Expected, &OptionsReader::ReadProductions},
    {"Chat", Presence::Required, &OptionsReader::ReadChat},
    {"ClanSettings", Presence::Required, &OptionsReader::ReadClans},
    {"ClanTournamentAwards", Presence::Required, &OptionsReader::ReadClanTournament},
    {"Maps", Presence::Required, &OptionsReader::ReadMaps},
    {"AdsServices", Presence::Any, &OptionsReader::ReadInterstitials},
    {"KorvaneOffer", Presence::Optional, &OptionsReader::ReadOtherGames},
    {"PhotonSettings", Presence::Optional, &OptionsReader::ReadRooms},
    {"Awards", Presence::Optional, &OptionsReader::ReadAwards},
    {"VIPDiscounts", Presence::Optional, &OptionsReader::ReadVipDiscounts},
    {"DonateCatalog", Presence::Required, &OptionsReader::ReadProducts},
    {"DailyTasks", Presence::Any, &OptionsReader::ReadDailyTasks},
};

bool OptionsReader::Read(const Json& all)
{
    for (const Section& section : sections)
    {
        const Json& found = all[section.name];
        // A section that is null, a number or a text counts as missing, just like an absent key.
        bool isMissing = !found.IsObject() && !found.IsList();
        if (isMissing && (section.presence == Presence::Required || section.presence == Presence::Expected))
            m_logger->Error(section.missing, section.name);
        if (isMissing && section.presence == Presence::Required)
            return false;
        // Missing required sections have ended the reading by now, and optional ones are skipped.
        // Expected and Any ones are still read, so their methods must cope with a value that is
        // neither object nor list.
        if (isMissing && section.presence == Presence::Optional)
            continue;

        // Starts from what the earlier sections set. When the method throws, this copy is dropped
        // and the shared options stay as they were; what the method stored in members or injected
        // objects is not part of it.
        GameOptions options = *GameData::options;
        (this->*section.read)(found, options);
        GameData::options = std::move(options);
    }
    return true;
}

namespace
{
// The order of the result matters, because SetMode falls back to its first entry, and the list is
// never empty. From {"Team": true, "NoSuch": 5} comes Team alone: the unknown name is skipped
// before its value is looked at.
std::vector<GameMode> ReadGameModes(const Json& modes)
{
    std::vector<GameMode> onOffer;
    for (const auto& [name, isOn] : modes.Members())
    {
        std::optional<GameMode> mode = Parse<GameMode>(name);
        if (!mode || *mode == GameMode::Unknown)
            continue;
        std::optional<bool> value = Convert<bool>(isOn);
        if (!value)
            throw std::invalid_argument(Format("the game mode {0} has the invalid value {1}", name, isOn.Write()));
        // If two names parse to the same mode, it is listed once.
        if (*value && std::ranges::find(onOffer, *mode) == onOffer.end())
            onOffer.push_back(*mode);
    }
    return onOffer.empty() ? std::vector{GameMode::Team} : onOffer;
}
}

void OptionsReader::ReadGame(const Json& section, GameOptions& options)
{
    // Checked before an option is written, since a missing or unreadable price rejects the whole
    // section.
    std::optional<Price> reward = Price::From(section["socialActivationReward"]);
    if (!reward)
        throw std::invalid_argument("'socialActivationReward' is not a price");
    m_socialActivationReward = reward->ToCurrencyValue();

    // These options keep their current value when the key is missing.
    Extract(section, "accountManagementMinLevel", options.accountManagementMinLevel, false);
    Extract(section, "maxPlayers", options.maxPlayers, false);
    // A value of 0 or -5 becomes 1, and one above the room's limit becomes that limit.
    options.maxPlayers = std::clamp(options.maxPlayers, 1, int(RoomLimits().members));   // each has a sign
    Extract(section, "battleDuration", options.battleDuration, false);
    Extract(section, "baseCaptureTime", options.baseCaptureTime, false);
    Extract(section, "maxPing", options.maxPing, false);
    Extract(section, "maxMasterPing", options.maxMasterPing, false);
    Extract(section, "pingDetectionPeriod", options.pingDetectionPeriod, false);
    Extract(section, "pingDetectionInterval", options.pingDetectionInterval, false);
    Extract(section, "shellHitSyncInterval", options.shellHitSyncInterval, false);
    options.changeNickPrice = Price::From(section["changeNickPrice"]).value_or(options.changeNickPrice);

    // Unlike above, a missing key here brings back the default instead of keeping the current
    // value: the number is 3 again, whatever was there before.
    options.battlesAsNewbie = ExtractOrDefault(section, "battlesAsNewbie", uint64_t(3));
    options.baseCaptureBuffs = ReadIds(section["captureBuffs"]);
    options.isAwardForRateGameEnabled = ExtractOrDefault(section["rateGame"], "enabled", false);
    // There is no fallback to the earlier price here, unlike changeNickPrice, which keeps its
    // current value when none can be read.
    options.awardForRateGame = Price::From(section["rateGame"]["price"]);
    options.playerSandboxLevel = ExtractOrDefault(section, "playerSandboxLevel", 6);
    options.timeBeforeCleaningUnits = ExtractOrDefault(section, "timeBeforeCleaningUnits", 10);
    options.isReconnectEnabled = ExtractOrDefault(section, "isReconnectEnabled", true);
    options.stateAlterMobileControl = ExtractOrDefault(section, "alterMobileControl", false);
    options.levelUpAwardCoefficientSilver = ExtractOrDefault(section, "levelUpAwardCoeffSilver", 500);
    options.levelUpAwardCoefficientGold = ExtractOrDefault(section, "levelUpAwardCoeffGold", 1.f);
    options.gameModes = ReadGameModes(section["gameModes"]);
    // Comes last because it changes an object outside the copied options, and ReadGameModes above
    // can still throw.
    m_masterChooseFactors->SetFactors(section["selectionOfMaster"]);
}

void OptionsReader::ReadCatalogue(const Json& section, GameOptions&)
{
    // Leaves GameOptions alone; LoadServerOptions takes the catalogue from the reader and sends it
    // on in its message.
    m_catalogue = New<UnitsDB::UnitsDB>(section, m_logger);
}
}
