#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/inject/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/tools/Interface.h"
#include "game/interfaces/ads/AdsVideoSetting.h"
#include "game/interfaces/data/GameMode.h"
#include "game/interfaces/data/GameOptions.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"

namespace KV
{
class EventInfo;
class IAssetBundlesLoader;
class IAwards;
class IDevelopmentData;
class ILocalization;
class ILogger;
class IMailRuData;
class IMainData;
class IMatchMaker;
class IProfile;
class ISceneManager;
class IUI;
enum class EventId : int;

/// Holds the game server's options, the build's place in the product line, and the game clock. All that is class-wide
/// can be read without the service.
class GameData : public NodeSenderBase, public virtual IGameData
{
public:
    using GameMode = KV::GameMode;

    static constexpr const char* HangarSceneName = "scnh_standard";
    static constexpr GameMode DefaultGameMode = GameMode::Team;

    static inline engine::Global<GameOptions> options;

    static engine::Ref<GameData> Instance();
    static bool ServerDataReceived();

    static Interface CurInterface() { return Interface::Dustline; }
    static std::string InterfaceShortName();
    static std::string GetInterfaceShortName(Interface product);
    static GameMode Mode();
    static void SetMode(GameMode mode);   // one that the server doesn't offer becomes one that it does
    static bool IsTeamMode();
    static int MaxPing();   // ms, for the master another one
    static engine::Json ConsumableOffers();

    /// Game clock, in seconds since 1971: follows the server's time. Ready times of modules and own stamps use it.
    static double CurrentTimeStamp();
    /// The same in Unix seconds, as all times from the server are.
    static double CorrectedCurrentTimeStamp();
    static engine::WallTime ServerTime();
    static bool TimeGettingError();
    static bool IsFirstLaunchTodayApp();   // true once a day

    /// The secret that signs requests and answers: never logged, shown or sent.
    static std::string AuthenticationKey();

    /// For failures after which the game can't go on: shows the text and quits.
    static void CriticalError(const std::string& textKey);
    static void QuitGame();
    static std::string GetLocale();
    static std::string GetBundleId();
    static bool IsPackageIntalled(const std::string& packageID);
    static engine::Json CollectSystemInfo();

    bool LoadServerOptions(JsonPrefs& serverOptions);   // false when a required section is missing

    int AccountManagementMinLevel() const override;
    bool ImportantUpdate() const override;
    Game CurrentGame() const override { return Game::Dustline; }
    bool Inited() const override;
    int MaxPlayers() const override;
    int ChatMinAccessLevel() const override;
    bool IsTapJoyEnabled() const override;
    int DailyTasksFreeReplaces() const override;
    int BaseCaptureTime() const override;
    uint32_t SteamAppId() const override;
    float AutoAimThreshold() const override;
    const std::vector<int>& BaseCaptureBuffs() const override;
    const engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>& BotUpgrades() const override;
    const std::vector<PhotonRegionServer>& AvailablePhotonServers() const override;
    bool AdsIsEnabled() const override;
    int MaxAdsWatches() const override;
    void SetMaxAdsWatches(int watches) override;
    const std::vector<AdsVideoSetting>& AdsVideoSettings() const override;
    void OpenMarket() override;
    void SetPhotonRegion(int id) override;

    void Reaction(Message message, engine::Params& parameters) override;
    void StartInit(EventId id, const EventInfo& info);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

protected:
    virtual void Init();

private:
    engine::Routine ReceiveServerData();
    engine::Routine InitTime();
    engine::Routine PhotonRegionsCheck(std::string prefsRegion);
    void GameTimerTick();

    uint32_t m_steamAppId = 0;
    bool m_inited = false;

    int m_maxPlayers = 10;
    std::vector<GameMode> m_gameModes;
    GameMode m_gameMode = {};
    engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>> m_botUpgrades;
    int m_chatMinAccessLevel = 3;
    int m_dailyTasksFreeReplaces = 0;
    int m_maxAdsWatches = 0;
    std::vector<AdsVideoSetting> m_adsVideoSettings;
    bool m_isTapJoyEnabled = false;
    bool m_stateAlterMobileControl = false;
    float m_autoAimThreshold = 1.5f;
    std::vector<std::string> m_availablePhotonRegions;
    std::vector<PhotonRegionServer> m_availablePhotonServers;
    double m_currentTimeStamp = 0;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IMatchMaker> m_matchMaker;
    engine::Injected<IAwards> m_awards;
    engine::Injected<IAssetBundlesLoader> m_assetBundlesLoader;
    engine::Injected<IUI> m_ui;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IMailRuData> m_mailRuData{engine::Optional};
    engine::Injected<ILogger> m_logger{"gameData"};
    engine::Injected<ILogger> m_httpLogger{"http"};
};
}
