#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/data/GameOptions.h"

namespace KV::NET::Master
{
class MasterChooseFactorsFromJson;
}

namespace KV::UnitsDB
{
class UnitsDB;
}

namespace KV
{
class IAwards;
class IDevelopmentData;
class ILogger;
class IMainData;
class IMatchMaker;

/// Reads the game server's options section by section, in a fixed order. A section is applied whole or not at all, and
/// earlier ones stay applied.
class OptionsReader final : public engine::Object
{
public:
    /// Logs an error and returns false when a required section is missing. Throws for an unreadable one.
    bool Read(const engine::Json& all);

    // Results that go to DataContainer instead of GameOptions
    engine::Ref<CurrencyValue> SocialActivationReward() const { return m_socialActivationReward; }
    engine::Ref<UnitsDB::UnitsDB> Catalogue() const { return m_catalogue; }

private:
    enum class Presence
    {
        Required,
        Expected,   // optional, but its absence is logged as an error
        Optional,
        Any,   // read even when absent, which resets its options to their defaults
    };
    struct Section
    {
        const char* name;
        Presence presence;
        void (OptionsReader::*read)(const engine::Json& section, GameOptions& options);
        const char* missing = "There is no '{0}' section in options from server";
    };
    static const Section sections[];

    void ReadGame(const engine::Json& section, GameOptions& options);
    void ReadBots(const engine::Json& section, GameOptions& options);
    void ReadBotConsumables(const engine::Json& list, GameOptions& options) const;
    void ReadCatalogue(const engine::Json& section, GameOptions& options);
    void ReadMatchmaker(const engine::Json& section, GameOptions& options);
    void ReadMaps(const engine::Json& section, GameOptions& options);
    void ReadRooms(const engine::Json& section, GameOptions& options);
    void ReadSocial(const engine::Json& section, GameOptions& options);
    void ReadSmileKits(const engine::Json& section, GameOptions& options);
    void ReadDiscounts(const engine::Json& section, GameOptions& options);
    void ReadTournament(const engine::Json& section, GameOptions& options);
    void ReadProductions(const engine::Json& section, GameOptions& options);
    void ReadChat(const engine::Json& section, GameOptions& options);
    void ReadClans(const engine::Json& section, GameOptions& options);
    void ReadClanTournament(const engine::Json& section, GameOptions& options);
    void ReadAwards(const engine::Json& section, GameOptions& options);
    void ReadVipDiscounts(const engine::Json& section, GameOptions& options);
    void ReadProducts(const engine::Json& section, GameOptions& options);
    void ReadDailyTasks(const engine::Json& section, GameOptions& options);
    void ReadVideos(const engine::Json& section, GameOptions& options);
    void ReadTapjoy(const engine::Json& section, GameOptions& options);
    void ReadInterstitials(const engine::Json& section, GameOptions& options);
    void ReadOtherGames(const engine::Json& section, GameOptions& options);

    engine::Ref<CurrencyValue> m_socialActivationReward;
    engine::Ref<UnitsDB::UnitsDB> m_catalogue;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IAwards> m_awards;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<NET::Master::MasterChooseFactorsFromJson> m_masterChooseFactors;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
