/*
 * Plays the part of a player's profile with constants and a few values held in memory. Setters
 * write to fields or to the record, and the matching getters read them back, but nothing leaves
 * the object. Collections and prices are empty, while balance, checks and saving go to
 * NotImplemented. TDDPlayerListController takes the id, country code and clan for the tester's
 * identity from the profile service that this class can stand for.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/text/Json.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/PlayerRecord.h"
#include "game/interfaces/economy/SpecialOffer.h"

namespace KV
{
/// The fixed player "Tester", who owns nothing and is never saved.
class TDDProfile final : public Substitute<IProfile>
{
public:
    // Shows what SetLastVisit and SetLaunchesCount wrote. The other setters use separate fields,
    // so SetID or SetCountryCode leaves the record unchanged.
    const PlayerRecord& Record() const override { return m_record; }
    int ID() const override { return m_id; }
    void SetID(int id) override { m_id = id; }
    bool IsModerator() const override { return false; }
    // Never turns true, so code that waits for the profile to be ready would not proceed.
    bool Inited() const override { return false; }
    bool NewUser() const override { return false; }
    bool IsNewbie() const override { return false; }
    // The slot answers are independent constants, not worked out from one another. Changing one of
    // them, say to offer a free slot, means changing EmptySlots, MaxSlots and HasFreeHangarSlot to
    // match.
    int HangarSlots() const override { return 0; }
    int EmptySlots() const override { return 0; }
    int VIPTime() const override { return 0; }
    int MaxSlots() const override { return 0; }
    bool HasMaxSlots() const override { return false; }
    bool IsMaxLevel() const override { return false; }
    bool HasFreeHangarSlot() const override { return false; }
    // The identity made by TDDPlayerListController carries the name "Sandbox" instead; it does not
    // ask for this one.
    std::string PlayerName() const override { return "Tester"; }
    // Empty, as is HangarSlotPrice: there is no price object, so callers must test before reading
    // an amount.
    engine::Ref<CurrencyValue> ChangeNickPrice() const override { return {}; }
    // Must return a reference to a real balance, and this class holds none, so the call must not
    // be reached.
    Currency& Balance() const override { NotImplemented(); }
    ILevelCalculator& LevelCalculator() const override { NotImplemented(); }
    bool IsVip() const override { return false; }
    engine::Ref<CurrencyValue> HangarSlotPrice() const override { return {}; }
    bool BattleTutorialCompleted() const override { return false; }
    bool ClanTutorialCompleted() const override { return false; }
    // An empty list, not a list of false values, so callers must check the size before they index
    // it.
    std::vector<bool> ClanTutorialsCompleted() const override { return {}; }
    bool HangarTutorialCompleted() const override { return m_hangarTutorialCompleted; }
    // Kept in memory alone; a new object starts with the tutorial not completed.
    void SetHangarTutorialCompleted(bool completed) override { m_hangarTutorialCompleted = completed; }
    int BattleAmount() const override { return m_battleAmount; }
    void SetBattleAmount(int amount) override { m_battleAmount = amount; }
    std::string Region() const override { return {}; }
    std::string CountryCode() const override { return m_countryCode; }
    void SetCountryCode(const std::string& code) override { m_countryCode = code; }
    int TutorialIndex() const override { return m_tutorialIndex; }
    void SetTutorialIndex(int index) override { m_tutorialIndex = index; }
    std::vector<int>& AccomplishedTutorials() override { return Empty<std::vector<int>>(); }
    // Refers to the field itself, so a later SetBuyingBuffs changes what the caller sees and may
    // invalidate iterators into it.
    const std::vector<int>& BuyingBuffs() const override { return m_buyingBuffs; }
    void SetBuyingBuffs(std::vector<int> buffs) override { m_buyingBuffs = buffs; }
    // This and SetLaunchesCount write straight into the record; there is no getter beside them,
    // and the values are read through Record().
    void SetLastVisit(double time) override { m_record.lastVisit = time; }
    void SetLaunchesCount(int count) override { m_record.launchesCount = count; }
    std::string AppGUID() const override { return m_appGUID; }
    void SetAppGUID(const std::string& id) override { m_appGUID = id; }
    bool IsServerLogsEnabled() const override { return false; }
    // The KV:: prefix is needed because the method hides the type of the same name. The empty
    // result makes TestersIdentity skip the clan bonus.
    engine::Ref<KV::Clan> Clan() const override { return {}; }
    // Returned by reference, as are the collections below, so the object must outlive the call; {}
    // would leave a dangling reference.
    const std::vector<std::string>& ChatSmileKits() const override { return Empty<std::vector<std::string>>(); }
    const std::vector<int>& DoubleExpVehicles() const override { return Empty<std::vector<int>>(); }
    const engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>& VehiclesUpgrades() const override
    {
        return Empty<engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>>();
    }
    std::vector<KV::SocialAction>& SocialActivity() override { return Empty<std::vector<KV::SocialAction>>(); }
    const std::vector<SpecialOffer>& SpecialOffers() const override { return Empty<std::vector<SpecialOffer>>(); }
    const std::map<std::string, SpecialOffer>& SpecialOffersByName() const
    {
        return Empty<std::map<std::string, SpecialOffer>>();
    }
    const std::vector<std::string>& DisabledInnaps() const override { return Empty<std::vector<std::string>>(); }
    const std::vector<engine::Json>& IndividualProduct() const override { return Empty<std::vector<engine::Json>>(); }
    int FreeReplaces() const override { return 0; }
    const std::vector<engine::Ref<ITask>>& DailyTasks() const override
    {
        return Empty<std::vector<engine::Ref<ITask>>>();
    }
    void ChangeBalance(const CurrencyValue& value) override { NotImplemented(); }
    // Allows whichever item is asked about, without looking at it, so level or ownership does not
    // hold back a consumable in the sandbox.
    bool CanUse(const IConsumable& item) const override { return true; }
    void CheckBloc(bool loadTutorial) override { NotImplemented(); }
    void CheckTutorial(bool) override { NotImplemented(); }
    void CheckRankUps() override { NotImplemented(); }
    void CheckDaily() override { NotImplemented(); }
    void CheckNews() override { NotImplemented(); }
    // Constantly false. HearOfClanNews cannot change it, since that call goes to NotImplemented.
    bool HasClanNews() const override { return false; }
    void HearOfClanNews(int number) override { NotImplemented(); }
    void CheckRate() override { NotImplemented(); }
    void SetPlayerPrivilege(int privilege) override { NotImplemented(); }
    void SetPlayerLicense(bool accepted) override { NotImplemented(); }
    void ClampModuleReadyTimes() override { NotImplemented(); }
    // The callback is not used here, so no caller may count on being told that saving has
    // finished.
    void SaveToServer(SaveCallback finished) override { NotImplemented(); }
    void ApplyProfileChanges(const engine::Json& changes) override { NotImplemented(); }

private:
    // Apart from the last visit and the launch count, its fields keep the values that PlayerRecord
    // starts with.
    PlayerRecord m_record;
    // Used as the innerId of the tester's identity. It is a different number from testerId, 1001,
    // by which the battle knows the player.
    int m_id = 999;
    bool m_hangarTutorialCompleted = false;
    int m_battleAmount = 0;
    // Blank until SetCountryCode is called; the tester's identity copies whatever is here when it
    // is built.
    std::string m_countryCode;
    int m_tutorialIndex = 0;
    std::vector<int> m_buyingBuffs;
    // Stays blank until set; no id is generated for it.
    std::string m_appGUID;
};
}
