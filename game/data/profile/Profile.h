/*
 * Holds the player's state behind IProfile and answers many questions straight from its members.
 * Separate parts own the tutorials, vehicles, productions, saves, hangar entry, prompts and
 * rating; several get a reference to the profile, through which they send messages and read state.
 * PlayerRecord keeps the plain values that IProfile's own getters read. Between StepStart and
 * StepDestroy the object is subscribed to the buses, whose messages arrive in Reaction.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Currency.h"
#include "game/core/values/LevelCalculator.h"
#include "game/data/profile/GameRating.h"
#include "game/data/profile/HangarEntry.h"
#include "game/data/profile/HangarPrompts.h"
#include "game/data/profile/OwnProductions.h"
#include "game/data/profile/PlayerPrivileges.h"
#include "game/data/profile/ProfileSaves.h"
#include "game/data/profile/StoredSettings.h"
#include "game/data/profile/TutorialProgress.h"
#include "game/data/profile/VehicleRecords.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/PlayerRecord.h"
#include "game/interfaces/economy/SpecialOffer.h"

namespace KV
{
// The names are enough for the Injected members and reference parameters below. A source file that
// calls into one of these types has to include its header.
class IBattleStatistics;
class IDataContainer;
class IDataHandler;
class IMailBox;
class IMainData;
class ISceneManager;
class IServerList;
class ISocialSettings;
class IStore;
class IUI;
class IUniversalAnaliticModule;
class IWebPageManager;
class ProfileFields;

/// The client's copy of the player's profile. Whole profiles arrive with the answer to a save, and changes with any
/// other answer. It reads them and hears the buses; what the game does with the data is up to its parts.
class Profile final : public NodeSenderBase, public virtual IProfile
{
public:
    void Fields(engine::FieldList& fields) override;
    // Subscribes to the senders, so the injected services must be there by now.
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    // The getters in IProfile.cpp read through this, so a field of the record needs no member of
    // its own here.
    const PlayerRecord& Record() const override { return m_record; }
    int ID() const override { return m_id; }
    void SetID(int id) override { m_id = id; }
    // An exact comparison: an Administrator (2) is not a Moderator (1) here.
    bool IsModerator() const override { return m_playerPrivilege == PlayerPrivileges::Moderator; }
    bool Inited() const override { return m_inited; }
    // Someone who has skipped the login no longer counts as new, even without a nickname.
    // HangarEntry::LogIn applies the same two flags.
    bool NewUser() const override { return m_entry.isNewUser && !m_entry.isLoginSkipped; }
    bool IsNewbie() const override;
    std::string PlayerName() const override { return m_playerName; }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override;
    std::string Region() const override;
    std::string CountryCode() const override { return m_countryCode; }
    void SetCountryCode(const std::string& code) override { m_countryCode = code; }
    std::string AppGUID() const override;
    void SetAppGUID(const std::string& id) override;
    // The number is cast as it comes, so the values of the enumeration must stay those that the
    // server sends.
    void SetPlayerPrivilege(int privilege) override { m_playerPrivilege = PlayerPrivileges(privilege); }
    void SetPlayerLicense(bool accepted) override { m_entry.isLicenseAccepted = accepted; }
    bool IsServerLogsEnabled() const override { return m_isServerLogsEnabled; }

    // A const profile still hands out a balance that can be changed, since the constness doesn't
    // reach through the Ref. HangarPrompts reads silver and experience from it.
    Currency& Balance() const override { return *m_balance; }
    void ChangeBalance(const CurrencyValue& value) override { Event(Message::BalanceChanged); }
    ILevelCalculator& LevelCalculator() const override { return *m_levelCalculator; }
    // The KV:: is needed: inside the class, LevelCalculator alone names the method above, not the
    // type.
    bool IsMaxLevel() const override { return m_levelCalculator->Level() >= KV::LevelCalculator::MaxLevel; }
    int VIPTime() const override;
    bool IsVip() const override;

    int HangarSlots() const override { return m_hangarSlots; }
    int EmptySlots() const override;
    // Slots for sale, start slots and one for each kit: 10 + 3 + 2 gives 15. A new kit raises the
    // limit, so it doesn't use up a slot on sale.
    int MaxSlots() const override { return m_maxHangarSlots + m_startHangarSlots + SlotsOfKits(); }
    // Uses >=, so a player above the limit also counts as full.
    bool HasMaxSlots() const override { return m_hangarSlots >= MaxSlots(); }
    bool HasFreeHangarSlot() const override { return EmptySlots() > 0; }
    engine::Ref<CurrencyValue> HangarSlotPrice() const override;
    const std::vector<int>& DoubleExpVehicles() const override { return m_doubleExpVehicles; }
    // Refers to the live records instead of copying them, so don't keep it longer than the
    // profile.
    const VehicleRecords::Upgrades& VehiclesUpgrades() const override { return m_vehicles.All(); }
    void ClampModuleReadyTimes() override { m_vehicles.ClampModuleReadyTimes(); }

    bool BattleTutorialCompleted() const override { return m_tutorials.IsBattleCompleted(); }
    bool ClanTutorialCompleted() const override { return m_tutorials.IsClanCompleted(); }
    std::vector<bool> ClanTutorialsCompleted() const override
    {
        // Copies the steps one by one into the vector that the interface asks for; changing the
        // result doesn't change the progress.
        return std::vector<bool>(m_tutorials.clanSteps.begin(), m_tutorials.clanSteps.end());
    }
    bool HangarTutorialCompleted() const override { return m_tutorials.isHangarCompleted; }
    // Goes through a method of TutorialProgress, unlike the index below, which is assigned
    // directly. Keep to it instead of writing the flag.
    void SetHangarTutorialCompleted(bool completed) override { m_tutorials.SetHangarCompleted(completed); }
    int TutorialIndex() const override { return m_tutorials.index; }
    void SetTutorialIndex(int index) override { m_tutorials.index = index; }
    // Gives out the list itself, so callers can add to it. HangarPrompts searches it to learn
    // whether the player has been told of lives.
    std::vector<int>& AccomplishedTutorials() override { return m_tutorials.accomplished; }

    int BattleAmount() const override { return m_battlesAmount; }
    void SetBattleAmount(int amount) override { m_battlesAmount = amount; }
    // Changes only the record in memory: nothing is announced or sent from here. The same holds
    // for SetLastVisit.
    void SetLaunchesCount(int count) override { m_record.launchesCount = count; }
    void SetLastVisit(double time) override { m_record.lastVisit = time; }
    int FreeReplaces() const override { return m_freeReplaces; }
    const std::vector<engine::Ref<ITask>>& DailyTasks() const override { return m_tasks; }

    // Null without a clan, so test it before use, as CanUse does.
    engine::Ref<KV::Clan> Clan() const override { return m_clan; }
    bool CanUse(const IConsumable& item) const override;
    std::vector<KV::SocialAction>& SocialActivity() override { return m_socialActivity; }
    // Tells the state at load, whereas SocialActivated in IProfile reads a separate field of the
    // record.
    bool IsSocialActivated() const { return m_record.wasSocialActivatedAtLoad; }
    const std::vector<std::string>& ChatSmileKits() const override { return m_chatSmileKits; }

    const std::vector<SpecialOffer>& SpecialOffers() const override { return m_specialOffers; }
    const std::vector<std::string>& DisabledInnaps() const override { return m_disabledInnaps; }
    // The productions as raw Json, expired ones included; BuyingBuffs has only the ids of those
    // still running.
    const std::vector<engine::Json>& IndividualProduct() const override { return m_productions.All(); }
    const std::vector<int>& BuyingBuffs() const override { return m_productions.buffs; }
    // Holds only until the next FindBuffs, which clears the list and fills it from the
    // productions.
    void SetBuyingBuffs(std::vector<int> buffs) override { m_productions.buffs = std::move(buffs); }

    // The callback may be left out. CheckNews passes one to go on after the answer.
    void SaveToServer(SaveCallback finished = {}) override { m_saves.Save(std::move(finished)); }
    void ApplyProfileChanges(const engine::Json& changes) override;

    void CheckBloc(bool loadTutorial) override;
    void CheckTutorial(bool hasLostBattle) override { m_prompts.CheckTutorial(hasLostBattle); }
    void CheckRankUps() override { m_prompts.CheckRankUps(); }
    void CheckDaily() override { m_prompts.CheckDaily(); }
    void CheckNews() override;
    // ShowNews and CheckNews clear this flag, so it tells of news not yet shown.
    bool HasClanNews() const override { return m_prompts.hasClanNews; }
    // The |= never takes back news already heard of. With 4 in the record, a 5 sets the flag, and
    // a later 4 leaves it set.
    void HearOfClanNews(int number) override { m_prompts.hasClanNews |= number > m_record.clanNews; }
    // Not a mere check: each call adds a victory to the stored count, so call it once for each
    // battle won.
    void CheckRate() override { m_rating.CountVictory(); }

    // Passes the parameters on unchanged as a request for a window or page.
    void NextWindow(const engine::Params& parameters) { Event(Message::LayoutRequest, parameters); }
    /// Unlocks the interface after a second.
    engine::Routine DelayerdSend();

private:
    std::vector<engine::Ref<ISender>> Senders() const;
    // Use this rather than assigning m_playerName, or listeners miss NickChanged.
    void SetPlayerName(const std::string& name);
    /// Each kit comes once, with a place for its car that isn't one of those on sale.
    int SlotsOfKits() const { return int(m_disabledInnaps.size()); }

    // The stored form
    engine::Json PrepareForSave() const;
    // The result goes back to m_saves, which calls this through the lambda given to it below.
    bool LoadProfile(const engine::Json& envelope);
    bool IsComplete(const engine::Json& data) const;
    engine::Json WithLaterChanges(engine::Json stored) const;
    void ApplyLoadedData(const engine::Json& data);

    // Readers of the stored profile and of change sets
    void LoadTutorials(const ProfileFields& fields);
    void TakeFields(const engine::Json& data);
    void TakeLists(const engine::Json& data);
    void TakeNotifications(const engine::Json& data);
    void TakeBalance(const engine::Json& data);
    void GetDoubleExpVehiclesList(const engine::Json& data);
    void GetIndividualProductions(const engine::Json& list);
    void GetSocialActivity(const engine::Json& list);
    void LoadDailyTasks(const engine::Json& tasks);
    void LoadKorvaneOffers(const engine::Json& offers);
    void LoadClan(const engine::Json& info);
    void ChangeClan(const engine::Json& info);
    void Announce(const engine::Json& units, const engine::Json* weeklyAwards, int side);
    void ApplyPlayerInfo();
    void NotifyAboutChanges();

    // Messages
    void LogReaction(Message message, const std::string& parameters) const;
    void HearServerData(const engine::Params& parameters);
    void HearRequest(const engine::Params& parameters);
    void HearResponse(const engine::Params& parameters);
    void HearRating(const engine::Params& parameters);
    void HearClanAction(const engine::Params& parameters);
    void ClaimLevelUpAward();

    // Declared before m_vehicles, whose initialiser uses it: members are initialised in the order
    // of their declaration.
    bool m_debug = false;   // template setting: extra diagnostic log lines

    // Both lambdas capture this, so the profile must stay at its address while m_saves can call
    // them.
    ProfileSaves m_saves{
        [this] { return PrepareForSave(); }, [this](const auto& profile) { return LoadProfile(profile); }};
    VehicleRecords m_vehicles{*this, m_debug};
    TutorialProgress m_tutorials;
    OwnProductions m_productions;
    StoredSettings m_settings;
    // The parts receive the profile while it is still being built, before the members further down
    // exist. Their constructors may therefore only store the reference, as HangarEntry,
    // HangarPrompts and GameRating do.
    HangarEntry m_entry{*this};
    HangarPrompts m_prompts{*this};
    GameRating m_rating{*this};

    int m_id = 0;
    std::string m_playerName;
    std::string m_countryCode;
    // No rights until SetPlayerPrivilege or other code of the class assigns some.
    PlayerPrivileges m_playerPrivilege = PlayerPrivileges::None;
    bool m_isServerLogsEnabled = false;
    bool m_inited = false;
    PlayerRecord m_record;
    // Created with the profile because Balance() dereferences it without a test; it must not
    // become null. The same goes for the level calculator.
    engine::Ref<Currency> m_balance = engine::New<Currency>();
    engine::Ref<KV::LevelCalculator> m_levelCalculator = engine::New<KV::LevelCalculator>();

    // All slots that the player has now: those from the start, bought ones and those of kits.
    // HangarSlotPrice subtracts the first and last to count the bought ones.
    int m_hangarSlots = 3;
    // Used by MaxSlots, while HangarSlotPrice asks m_mainData for its start slots; the two should
    // agree.
    int m_startHangarSlots = 0;
    int m_maxHangarSlots = 10;   // slots for sale, in addition to the start slots
    std::vector<int> m_doubleExpVehicles;
    int m_battlesAmount = 0;

    int m_freeReplaces = 0;
    std::vector<engine::Ref<ITask>> m_tasks;
    // Decides in CanUse whether items for clans are allowed.
    engine::Ref<KV::Clan> m_clan;
    engine::Ref<engine::SceneObject> m_clanTutorial;
    std::vector<KV::SocialAction> m_socialActivity;
    std::vector<std::string> m_chatSmileKits;
    std::vector<SpecialOffer> m_specialOffers;
    // Its size is also the number of kit slots, so an entry too many raises MaxSlots and moves
    // HangarSlotPrice back by one.
    std::vector<std::string> m_disabledInnaps;

    // Some of these services are also senders on the buses. One that the profile should hear has
    // to be added to Senders() too.
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IServerList> m_serverList;
    engine::Injected<IStore> m_store;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IMailBox> m_mailBox;
    engine::Injected<IUI> m_ui;
    engine::Injected<IWebPageManager> m_webPageManager;
    engine::Injected<ILogger> m_logger{"gameData"};
    // Marked as optional, so it may be absent and needs a test before use.
    engine::Injected<IUniversalAnaliticModule> m_universalAnalitic{engine::Optional};
};
}
