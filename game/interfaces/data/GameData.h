#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Injected.h"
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
    engine::WallTime serverTime;   // as the options brought it
    double receivedAt = 0;   // real time, seconds since the program's start
    double timeStamp = 0;   // of the server's time; this and the next two by the game clock
    double current = 0;
    double atStart = 0;   // of the program; for whoever asks when the service is gone
};

/// Loads the game server's options at the start and keeps them, with the game clock. All that is class-wide can be read
/// without the service.
class GameData final : public NodeSenderBase, public virtual IGameData
{
public:
    using GameMode = KV::GameMode;

    static constexpr const char* HangarSceneName = "scnh_standard";
    static constexpr GameMode DefaultGameMode = GameMode::Team;

    static inline engine::Global<GameOptions> options;

    static bool ServerDataReceived() { return *m_serverDataReceived; }   // the options are there
    static Interface CurInterface() { return Interface::Dustline; }
    static std::string InterfaceShortName() { return GetInterfaceShortName(CurInterface()); }
    static std::string GetInterfaceShortName(Interface product);
    static GameMode Mode();
    static void SetMode(GameMode mode);   // one that the server doesn't offer becomes one that it does
    static bool IsTeamMode() { return Mode() == GameMode::Team; }
    static int MaxPing();   // ms, for the master another one
    static std::vector<engine::Json> ConsumableOffers();   // of camouflages, then of decals

    /// The game clock. It follows the server's time. Ready times of modules and own stamps use it.
    static double CurrentTimeStamp();
    /// The same in Unix seconds, as all times from the server are.
    static double CorrectedCurrentTimeStamp();
    static bool TimeGettingError() { return !m_clock->isRunning; }   // nobody knows the server's time
    static bool IsFirstLaunchTodayApp();   // true once a day

    /// The secret that client and game server share: from the settings file, never shown, logged or sent.
    static std::string AuthenticationKey();
    static std::string GetBundleId();   // the application's name for the game server
    static bool IsPackageIntalled(const std::string& packageID);

    /// Reports a fatal error: forgets the chosen server and shows a box from which the player can only quit.
    static void CriticalError(const std::string& text);
    static void QuitGame();

    /// Reads the options and announces the catalogue. False when a required section is missing.
    bool LoadServerOptions(const engine::Json& all);

    int AccountManagementMinLevel() const override { return options->accountManagementMinLevel; }
    bool ImportantUpdate() const override { return options->importantUpdate; }
    Game CurrentGame() const override { return Game::Dustline; }
    bool Inited() const override { return true; }
    int MaxPlayers() const override { return options->maxPlayers; }
    int ChatMinAccessLevel() const override { return options->chatMinAccessLevel; }
    bool IsTapJoyEnabled() const override { return options->isTapJoyEnabled; }
    int DailyTasksFreeReplaces() const override { return options->dailyTasksFreeReplaces; }
    int BaseCaptureTime() const override { return options->baseCaptureTime; }
    uint32_t SteamAppId() const override { return 0; }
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

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // From the request for the options to the hangar
    engine::Routine ReceiveServerData();
    bool HasArrived(const Http::Response& answer);
    bool TakeAnswer(const Http::Response& answer);
    bool ReadAnswer(const Http::Response& answer);
    bool CheckVersion(const engine::Json& version);
    bool InitTime();
    void GameTimerTick();
    engine::Routine PhotonRegionsCheck(std::vector<std::string> allowed, std::string chosen);

    void ApplyMobileControl();
    void TakeBoxResult(const engine::Params& parameters);

    static inline engine::Global<engine::Ref<GameData>> m_instance;
    static inline engine::Global<GameClock> m_clock;
    static inline engine::Global<bool> m_serverDataReceived;
    static inline engine::Global<GameMode> m_gameMode;   // Unknown until one is set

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
