#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace Http
{
class Response;
}

namespace KV
{
class Clan;
class Currency;
class CurrencyValue;
class IConsumable;
class ILevelCalculator;
class ITask;
class SpecialOffer;
class VehicleUpgrades;
struct PlayerRecord;
enum class KorvaneOffersStatus : int;
enum class SocialAction : int;

/// The client's copy of the player's profile on the game server.
class IProfile : public virtual ISender, public virtual ISubscriber
{
public:
    using SaveCallback = std::function<void(Http::Response& response, bool success)>;

    /// The entries that the game only reads. Those below that have a function of their own are the oldest.
    virtual const PlayerRecord& Record() const = 0;

    virtual int ID() const = 0;
    virtual void SetID(int id) = 0;
    virtual bool IsModerator() const = 0;
    virtual bool Inited() const = 0;
    virtual bool NewUser() const = 0;
    virtual bool IsNewbie() const = 0;

    virtual int HangarSlots() const = 0;
    virtual int EmptySlots() const = 0;
    virtual int VIPTime() const = 0;   // seconds of premium time left; negative once expired
    virtual int MaxSlots() const = 0;
    virtual bool HasMaxSlots() const = 0;
    virtual bool IsMaxLevel() const = 0;
    virtual bool HasFreeHangarSlot() const = 0;

    virtual std::string PlayerName() const = 0;
    virtual engine::Ref<CurrencyValue> ChangeNickPrice() const = 0;   // a new value at each call
    virtual Currency& Balance() const = 0;
    virtual ILevelCalculator& LevelCalculator() const = 0;
    std::string PlayerEmail() const;
    bool PlayerEmailConfirmed() const;
    virtual bool IsVip() const = 0;
    virtual engine::Ref<CurrencyValue> HangarSlotPrice() const = 0;   // -1 gold when no slot is for sale

    virtual bool BattleTutorialCompleted() const = 0;
    virtual bool ClanTutorialCompleted() const = 0;
    virtual std::vector<bool> ClanTutorialsCompleted() const = 0;
    virtual bool HangarTutorialCompleted() const = 0;
    virtual void SetHangarTutorialCompleted(bool completed) = 0;

    virtual int BattleAmount() const = 0;
    virtual void SetBattleAmount(int amount) = 0;
    virtual std::string Region() const = 0;   // the game server's name
    virtual std::string CountryCode() const = 0;
    virtual void SetCountryCode(const std::string& code) = 0;

    virtual int TutorialIndex() const = 0;
    virtual void SetTutorialIndex(int index) = 0;
    virtual std::vector<int>& AccomplishedTutorials() = 0;   // modified by the tutorials
    virtual const std::vector<int>& BuyingBuffs() const = 0;
    virtual void SetBuyingBuffs(std::vector<int> buffs) = 0;

    int LastLevelUpAward() const;
    bool IsGameRated() const;
    double LastVisit() const;   // game clock seconds
    virtual void SetLastVisit(double time) = 0;
    int CurrentVehicle() const;
    int DailyBonusIndex() const;
    bool DailyBonusIsObtained() const;

    int LaunchesCount() const;
    virtual void SetLaunchesCount(int count) = 0;
    virtual std::string AppGUID() const = 0;   // the device's id at the game server, its login
    virtual void SetAppGUID(const std::string& id) = 0;
    int DaysInARow() const;
    virtual bool IsServerLogsEnabled() const = 0;

    virtual engine::Ref<KV::Clan> Clan() const = 0;
    virtual const std::vector<std::string>& ChatSmileKits() const = 0;
    virtual const std::vector<int>& DoubleExpVehicles() const = 0;
    /// By vehicle id.
    virtual const engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>& VehiclesUpgrades() const = 0;

    virtual std::vector<KV::SocialAction>& SocialActivity() = 0;   // the social services append reported actions
    bool SocialActivated() const;
    const engine::OrderedMap<std::string, KorvaneOffersStatus>& KorvaneOffers() const;   // by package id
    virtual const std::vector<SpecialOffer>& SpecialOffers() const = 0;
    virtual const std::vector<std::string>& DisabledInnaps() const = 0;
    bool SendConversionAllowed() const;
    virtual const std::vector<engine::Json>& IndividualProduct() const = 0;

    virtual int FreeReplaces() const = 0;
    virtual const std::vector<engine::Ref<ITask>>& DailyTasks() const = 0;
    int64_t NextDayTimestamp() const;   // Unix seconds
    int EndBanTimeForJoinClan() const;   // Unix seconds
    const engine::Json& Achievements() const;

    /// Only sends BalanceChanged. The new amounts arrive with the server's profile changes.
    virtual void ChangeBalance(const CurrencyValue& value) = 0;
    /// A clan's supplies are for its members, while its upkeep is paid.
    virtual bool CanUse(const IConsumable& item) const = 0;
    virtual void CheckBloc(bool loadTutorial) = 0;
    virtual void CheckTutorial(bool hasLostBattle) = 0;
    virtual void CheckRankUps() = 0;
    virtual void CheckDaily() = 0;
    virtual void CheckRate() = 0;
    /// Saves, and then shows the prizes and the clan invitations that have come meanwhile.
    virtual void CheckNews() = 0;
    /// Whether others have changed the player's membership of a clan, and he hasn't been told.
    virtual bool HasClanNews() const = 0;
    /// Each answer of the game server carries the number of the latest news.
    virtual void HearOfClanNews(int number) = 0;
    virtual void SetPlayerPrivilege(int privilege) = 0;
    virtual void SetPlayerLicense(bool accepted) = 0;
    virtual void ClampModuleReadyTimes() = 0;
    virtual void SaveToServer(SaveCallback finished = {}) = 0;
    virtual void ApplyProfileChanges(const engine::Json& changes) = 0;
};
}
