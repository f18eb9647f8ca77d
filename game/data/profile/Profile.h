#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Currency.h"
#include "game/core/values/LevelCalculator.h"
#include "game/data/profile/PlayerPrivileges.h"
#include "game/data/profile/PlayerRecord.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/SpecialOffer.h"

namespace KV
{
class IBank;
class IBattleStatistics;
class IControllerForItemProduction;
class IDataContainer;
class IDataHandler;
class IGameData;
class ILocalization;
class IMailBox;
class IMainData;
class IOptions;
class ISceneManager;
class IServerList;
class ISocialSettings;
class IStore;
class IUI;
class IUnitHangar;
class IUniversalAnaliticModule;
class IWebPageManager;
enum class ClanAction : int;
enum class DataKey : int;
enum class Status : int;

namespace Logger
{
class LogsManager;
}

/// The client's copy of the player's profile. Whole profiles arrive with the answer to a save, and changes with any
/// other answer. A save also uploads the data that only the client changes.
class Profile final : public NodeSenderBase, public virtual IProfile
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    int ID() const override { return m_id; }
    void SetID(int id) override { m_id = id; }
    bool IsModerator() const override { return m_playerPrivilege == PlayerPrivileges::Moderator; }
    bool Inited() const override { return m_inited; }
    bool NewUser() const override { return m_newUser && !m_skipLogin; }
    bool IsNewbie() const override;
    std::string PlayerName() const override { return m_playerName; }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override;
    std::string PlayerEmail() const override { return m_record.email; }
    bool PlayerEmailConfirmed() const override { return m_record.emailConfirmed; }
    std::string Region() const override;
    std::string CountryCode() const override { return m_countryCode; }
    void SetCountryCode(const std::string& code) override { m_countryCode = code; }
    std::string AppGUID() const override;
    void SetAppGUID(const std::string& id) override;
    void SetPlayerPrivilege(int privilege) override { m_playerPrivilege = PlayerPrivileges(privilege); }
    void SetPlayerLicense(bool accepted) override { m_licenseAccepted = accepted; }
    bool IsServerLogsEnabled() const override { return m_isServerLogsEnabled; }
    bool SendConversionAllowed() const override { return m_record.sendConversionAllowed; }

    Currency& Balance() const override { return *m_balance; }
    void ChangeBalance(const CurrencyValue& value) override { Event(Message::BalanceChanged); }
    ILevelCalculator& LevelCalculator() const override { return *m_levelCalculator; }
    bool IsMaxLevel() const override { return m_levelCalculator->Level() >= KV::LevelCalculator::MaxLevel; }
    int LastLevelUpAward() const override { return m_record.lastLevelUpAward; }
    int VIPTime() const override;
    bool IsVip() const override;

    int HangarSlots() const override { return m_hangarSlots; }
    int EmptySlots() const override;
    int MaxSlots() const override { return m_maxHangarSlots + m_startHangarSlots; }
    bool HasMaxSlots() const override { return m_hangarSlots >= MaxSlots(); }   // an offer's car brings a further one
    bool HasFreeHangarSlot() const override { return EmptySlots() > 0; }
    engine::Ref<CurrencyValue> HangarSlotPrice() const override;
    int CurrentVehicle() const override { return m_record.currentVehicle; }
    const std::vector<int>& DoubleExpVehicles() const override { return m_doubleExpVehicles; }
    const engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>& VehiclesUpgrades() const override
    {
        return m_vehiclesUpgrades;
    }
    void ClampModuleReadyTimes() override;

    bool BattleTutorialCompleted() const override;
    bool ClanTutorialCompleted() const override;
    std::vector<bool> ClanTutorialsCompleted() const override;
    bool HangarTutorialCompleted() const override { return m_hangarTutorialCompleted; }
    void SetHangarTutorialCompleted(bool completed) override;
    int TutorialIndex() const override { return m_record.tutorialIndex; }
    void SetTutorialIndex(int index) override { m_record.tutorialIndex = index; }
    std::vector<int>& AccomplishedTutorials() override { return m_record.accomplishedTutorials; }

    int BattleAmount() const override { return m_battlesAmount; }
    void SetBattleAmount(int amount) override { m_battlesAmount = amount; }
    int LaunchesCount() const override { return m_record.launchesCount; }
    void SetLaunchesCount(int count) override { m_record.launchesCount = count; }
    double LastVisit() const override { return m_record.lastVisit; }
    void SetLastVisit(double time) override { m_record.lastVisit = time; }
    int DaysInARow() const override { return m_record.daysInARow; }
    int64_t NextDayTimestamp() const override { return m_record.nextDayTimestamp; }
    int DailyBonusIndex() const override { return m_record.dailyBonusIndex; }
    bool DailyBonusIsObtained() const override { return m_record.dailyBonusIsObtained; }
    int FreeReplaces() const override { return m_freeReplaces; }
    const std::vector<engine::Ref<ITask>>& DailyTasks() const override { return m_tasks; }
    bool IsGameRated() const override { return m_record.isGameRated; }
    const engine::Json& Achievements() const override { return m_record.achievements; }

    engine::Ref<KV::Clan> Clan() const override { return m_clan; }
    int EndBanTimeForJoinClan() const override { return m_record.endBanTimeForJoinClan; }
    std::vector<KV::SocialAction>& SocialActivity() override { return m_socialActivity; }
    bool SocialActivated() const override { return m_record.socialActivated; }
    bool IsSocialActivated() const { return m_record.isSocialActivated; }
    const std::vector<std::string>& ChatSmileKits() const override { return m_chatSmileKits; }

    const engine::OrderedMap<std::string, KorvaneOffersStatus>& KorvaneOffers() const override
    {
        return m_record.korvaneOffers;
    }
    const std::vector<SpecialOffer>& SpecialOffers() const override { return m_specialOffers; }
    const std::vector<std::string>& DisabledInnaps() const override { return m_disabledInnaps; }
    const std::vector<engine::Json>& IndividualProduct() const override { return m_individualProduct; }
    const std::vector<int>& BuyingBuffs() const override { return m_buyingBuffs; }
    void SetBuyingBuffs(std::vector<int> buffs) override { m_buyingBuffs = std::move(buffs); }

    void SaveToServer(SaveCallback finished = {}) override;
    void ApplyProfileChanges(const engine::Json& changes) override;

    // Prompts on entering the hangar
    void CheckBloc(bool loadTutorial) override;
    void CheckTutorial() override;
    void CheckRankUps() override;
    void CheckDaily() override;
    void CheckNews() override;
    void CheckRate() override;

    void NextWindow(const engine::Params& parameters) { Event(Message::LayoutRequest, parameters); }
    /// Unlocks the interface after a second.
    engine::Routine DelayerdSend();

private:
    static constexpr int lastTutorialVehicle = 6;

    std::vector<engine::Ref<ISender>> Senders() const;

    // Parsing the game server's answers
    bool LoadProfile(const engine::Json& envelope);
    bool IsComplete(const engine::Json& data) const;
    engine::Json WithLaterChanges(engine::Json stored) const;
    void ApplyLoadedData(const engine::Json& data);
    void TakeFields(const engine::Json& data);
    void TakeLists(const engine::Json& data);
    void TakeBalance(const engine::Json& data);
    void SetPlayerName(const std::string& name);
    void LoadGameMode(const engine::Json& data);
    void GetDoubleExpVehiclesList(const engine::Json& list);
    void GetIndividualProductions(const engine::Json& list);
    void GetSocialActivity(const engine::Json& list);
    void LoadLanguage(int language);
    void LoadDailyTasks(const engine::Json& tasks);
    void LoadKorvaneOffers(const engine::Json& offers);
    void LoadSpecialOffers(const engine::Json& offers);
    void LoadClan(const engine::Json& info);
    void ChangeClan(const engine::Json& info);
    void LoadLogLevels(const engine::Json& channels);
    void FindBuyingBuffs();
    void ApplyPlayerInfo();
    void NotifyAboutChanges();
    template<class T> void Take(const engine::Json& data, const char* key, T& field) const;
    template<class T> void TakeList(const engine::Json& data, const char* key, std::vector<T>& list) const;
    template<class T> std::vector<T> ReadList(const engine::Json& values, const char* key) const;

    // Vehicles
    void ForgetVehicles();
    void GetVehiclesFromDict(const engine::Json& units, bool isChange);
    void InitProfile(const engine::Params& parameters);
    void ApplyVehicle(const engine::Json& record);
    void ApplyAutoRefill(const engine::Json& choices, IUnitHangar& vehicle) const;
    void InstallConsumables(const engine::Json& items, IUnitHangar& vehicle) const;

    // Saving
    engine::Json PrepareForSave() const;
    void SaveFinished(Http::Response& response, bool success);

    // Messages
    void LogReaction(Message message, const std::string& parameters) const;
    void Announce(const engine::Json& units, const engine::Json* weeklyAwards, int side);
    void HearServerData(const engine::Params& parameters);
    void HearRequest(const engine::Params& parameters);
    void HearResponse(const engine::Params& parameters);
    void HearRating(const engine::Params& parameters);
    void HearClanAction(const engine::Params& parameters);
    void ClaimLevelUpAward();
    void PickSide(int side);
    void EnterGame();
    void LogIn();
    bool MayEnterHangar() const;
    static int VictoriesToRate();
    void CheckOffers();
    void ShowNews();
    void ShowWeeklyAwards();
    Status VehicleStatus(int id) const;

    bool m_debug = false;   // template setting: extra diagnostic log lines

    int m_id = 0;
    std::string m_playerName;
    std::string m_countryCode;
    mutable std::string m_appGUID;
    PlayerPrivileges m_playerPrivilege = PlayerPrivileges::None;
    bool m_licenseAccepted = false;
    bool m_isServerLogsEnabled = false;
    PlayerRecord m_record;
    engine::Ref<Currency> m_balance = engine::New<Currency>();
    engine::Ref<KV::LevelCalculator> m_levelCalculator = engine::New<KV::LevelCalculator>();

    int m_hangarSlots = 3;
    int m_startHangarSlots = 0;
    int m_maxHangarSlots = 10;   // slots for sale, in addition to the start slots
    engine::OrderedMap<int, engine::Ref<VehicleUpgrades>> m_vehiclesUpgrades;   // by vehicle id
    std::vector<int> m_doubleExpVehicles;
    int m_blocId = -1;   // the player's side; -1 until one is chosen
    int m_battlesAmount = 0;
    bool m_hangarTutorialCompleted = false;

    int m_freeReplaces = 0;
    std::vector<engine::Ref<ITask>> m_tasks;
    engine::Ref<KV::Clan> m_clan;
    std::vector<KV::SocialAction> m_socialActivity;
    std::vector<std::string> m_chatSmileKits;
    std::vector<SpecialOffer> m_specialOffers;
    std::vector<std::string> m_disabledInnaps;
    std::vector<engine::Json> m_individualProduct;
    std::vector<int> m_buyingBuffs;
    engine::Json m_weeklyAwards;   // cleared once they are shown

    bool m_inited = false;
    bool m_newUser = false;
    bool m_skipLogin = false;
    bool m_anyKeyPressed = false;
    int m_starNumberRateGame = 0;
    engine::Ref<engine::SceneObject> m_hangarTutorial;
    engine::Ref<engine::SceneObject> m_clanTutorial;

    int64_t m_lastProfileSaveTimestamp = 0;   // server timestamp of the profile version held here
    bool m_isSaveToServerActive = false;
    engine::Json m_saved;   // what the last save uploaded
    bool m_isSaveToServerRequired = false;   // another save was requested during the active one
    std::vector<SaveCallback> m_awaitedSaveCallbacks;

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IBank> m_bank;
    engine::Injected<IServerList> m_serverList;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IStore> m_store;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IOptions> m_options;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IMailBox> m_mailBox;
    engine::Injected<IUI> m_ui;
    engine::Injected<IWebPageManager> m_webPageManager;
    engine::Injected<IControllerForItemProduction> m_controllerForItemProduction;
    engine::Injected<Logger::LogsManager> m_logsManager;
    engine::Injected<ILogger> m_logger{"gameData"};
    engine::Injected<IUniversalAnaliticModule> m_universalAnalitic{engine::Optional};
};

/// Sets the field only when the data contain the key. An unreadable value is logged.
template<class T> void Profile::Take(const engine::Json& data, const char* key, T& field) const
{
    const engine::Json* value = data.Find(key);
    if (!value)
        return;
    if (std::optional<T> read = Convert<T>(*value))
        field = std::move(*read);
    else
        m_logger->Error("the profile's {0} can't be read", key);
}

template<class T> void Profile::TakeList(const engine::Json& data, const char* key, std::vector<T>& list) const
{
    const engine::Json* values = data.Find(key);
    if (!values)
        return;
    if (!values->IsList())
        return m_logger->Error("the profile's {0} is not a list", key);
    list = ReadList<T>(*values, key);
}

/// Skips and logs the entries that can't be converted.
template<class T> std::vector<T> Profile::ReadList(const engine::Json& values, const char* key) const
{
    std::vector<T> list;
    for (const engine::Json& value : values.Items())
        if (std::optional<T> read = Convert<T>(value))
            list.push_back(std::move(*read));
        else
            m_logger->Error("the profile's {0} has the invalid entry {1}", key, value.Write());
    return list;
}
}
