#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/tools/Interface.h"
#include "game/interfaces/data/GameOptions.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"

namespace engine
{
class RoomClient;
}

namespace Http
{
class Request;
class Response;
}

namespace KV
{
class EventInfo;
class IAssetBundlesLoader;
class IDevelopmentData;
class ILocalization;
class ILogger;
class IMailRuData;
class IProfile;
class ISceneManager;
class IUI;
enum class EventId : int;

/// The state of GameData's clock. The game clock counts seconds since 1971-01-01 00:00 UTC.
struct GameClock
{
    bool isRunning = false;
    engine::WallTime serverTime;   // from the options answer, or a later one
    double receivedAt = 0;   // real time since start-up when serverTime arrived, seconds
    double timeStamp = 0;   // serverTime in game clock seconds
    double current = 0;   // game clock seconds, updated once a second
    double atStart = 0;   // game clock minus real time; keeps the clock running after GameData is destroyed
};

/// Loads the game server's options at the start and keeps them, with the game clock. The static members also work
/// without an instance.
class GameData final : public NodeSenderBase, public virtual IGameData
{
public:
    using GameMode = KV::GameMode;

    static constexpr const char* HangarSceneName = "scnh_standard";
    static constexpr GameMode DefaultGameMode = GameMode::Team;

    static inline engine::Global<GameOptions> options;

    static bool ServerDataReceived() { return *m_serverDataReceived; }   // whether the options have been loaded
    static Interface CurInterface();
    static std::string InterfaceShortName() { return GetInterfaceShortName(CurInterface()); }
    static std::string GetInterfaceShortName(Interface product);
    static GameMode Mode();
    static void SetMode(GameMode mode);   // falls back to the first mode that the server offers
    static bool IsTeamMode() { return Mode() == GameMode::Team; }
    static int MaxPing();   // ms; the room's master has its own limit
    static float BattleDuration() { return options->battleDuration; }   // seconds
    static std::vector<engine::Json> ConsumableOffers();   // camouflage offers, then decal offers

    /// The game clock, which follows the server's time. Module ready times and the client's own timestamps use it.
    static double CurrentTimeStamp();
    /// The game clock in Unix seconds, for comparison with the server's deadlines.
    static double CorrectedCurrentTimeStamp();
    static engine::WallTime ServerTime() { return m_clock->serverTime; }   // when the clock was last set
    /// Sets the clock anew when the server's time has leapt away from it. Takes Unix seconds; returns whether it did.
    static bool FollowServerTime(int64_t now);
    static bool TimeGettingError() { return !m_clock->isRunning; }   // true until the clock has started
    static bool IsFirstLaunchTodayApp();   // true once a day

    /// The secret that client and game server share: from the settings file, never shown, logged or sent.
    static std::string AuthenticationKey();
    static std::string GetBundleId();   // the application's name for the game server
    static std::string GetLocale();   // "en-US", or "Error" when the device has none
    static void NoFullscreenForGameroom();
    static bool IsPackageIntalled(const std::string& packageID);

    /// Reports a fatal error: forgets the chosen server and shows a box from which the player can only quit.
    static void CriticalError(const std::string& text);
    static void QuitGame();

    /// Reads the options and sends the catalogue to the subscribers. Returns false when a required section is missing.
    bool LoadServerOptions(const engine::Json& all);

    int AccountManagementMinLevel() const override { return options->accountManagementMinLevel; }
    bool ImportantUpdate() const override { return options->importantUpdate; }
    Game CurrentGame() const override { return m_currentGame; }
    bool Inited() const override { return m_inited; }
    int MaxPlayers() const override { return options->maxPlayers; }
    int ChatMinAccessLevel() const override { return options->chatMinAccessLevel; }
    bool IsTapJoyEnabled() const override { return options->isTapJoyEnabled; }
    int DailyTasksFreeReplaces() const override { return options->dailyTasksFreeReplaces; }
    int BaseCaptureTime() const override { return options->baseCaptureTime; }
    uint32_t SteamAppId() const override { return m_steamAppId; }
    float AutoAimThreshold() const override { return 1.5f; }
    const std::vector<int>& BaseCaptureBuffs() const override { return options->baseCaptureBuffs; }
    const engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>& BotUpgrades() const override
    {
        return options->botUpgrades;
    }
    const std::vector<PhotonRegionServer>& AvailablePhotonServers() const override { return m_availablePhotonServers; }
    bool AdsIsEnabled() const override { return options->maxAdsWatches >= 1 && !options->adsVideoSettings.empty(); }
    int MaxAdsWatches() const override { return options->maxAdsWatches; }
    void SetMaxAdsWatches(int watches) override { options->maxAdsWatches = watches; }
    const std::vector<AdsVideoSetting>& AdsVideoSettings() const override { return options->adsVideoSettings; }
    void OpenMarket() override;
    void SetPhotonRegion(int id) override;

    void Reaction(Message message, engine::Params& parameters) override;
    void StartInit(EventId id, const EventInfo& info);

    void Init();   // chooses the product of this build
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void RegisterCustomTypes();
    void LoadCulture();

    // Start-up
    engine::Routine ReceiveServerData();
    void TellOfDamage();
    engine::Ref<Http::Request> MakeOptionsRequest() const;
    bool HasArrived(const Http::Response& answer);
    bool TakeAnswer(const Http::Response& answer);
    bool ReadAnswer(const Http::Response& answer);
    bool CheckVersion(const engine::Json& version);
    static void SetClock(int64_t serverTime);
    void GameTimerTick();

    // Regions
    engine::Routine PhotonRegionsCheck();
    std::vector<engine::Run> PingAvailableRegions();
    void ListPhotonServers();

    void ApplyMobileControl();
    void TakeBoxResult(const engine::Params& parameters);

    static inline engine::Global<engine::Ref<GameData>> m_instance;
    static inline engine::Global<GameClock> m_clock;
    static inline engine::Global<bool> m_serverDataReceived;
    static inline engine::Global<GameMode> m_gameMode;   // Unknown until one is set

    Game m_currentGame{};
    Interface m_currentInterface = Interface::Undefined;
    bool m_inited = false;
    uint32_t m_steamAppId = 0;   // set in the template of a build for that store
    std::vector<PhotonRegionServer> m_availablePhotonServers;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IAssetBundlesLoader> m_assetBundlesLoader;
    engine::Injected<IUI> m_ui;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IMailRuData> m_mailRuData{engine::Optional};
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"gameData"};
    engine::Injected<ILogger> m_httpLogger{"http"};
};
}
