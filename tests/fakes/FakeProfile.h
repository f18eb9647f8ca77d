/*
 * Plays the player's profile from public fields, so a test can arrange a player and afterwards see
 * what the code under test did to him. Simple setters write the field that the getter reads.
 * Changes from the server are collected in a list instead of being applied, and requests to save
 * are kept with their callbacks unanswered. The periodic checks and the balance change do nothing.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/core/values/Currency.h"
#include "game/core/values/LevelCalculator.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/PlayerRecord.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Whoever plays, as the test wants him.
class FakeProfile final : public FakeService<IProfile>
{
public:
    // Also the target of SetLastVisit() and SetLaunchesCount(), which have no fields of their own;
    // a test reads the results here.
    PlayerRecord record;
    int id = 1;
    // By default the profile is ready and the battle tutorial is done, while the hangar tutorial
    // is still open. A test of the first battle has to clear battleTutorialCompleted.
    bool inited = true;
    std::string playerName = "Fox";
    engine::Ref<CurrencyValue> changeNickPrice;
    bool isVip{};
    bool battleTutorialCompleted = true;
    bool hangarTutorialCompleted{};
    int battleAmount{};
    std::string countryCode;
    int tutorialIndex{};
    std::vector<int> accomplishedTutorials;
    std::vector<int> buyingBuffs;
    std::string appGUID;
    // The KV:: prefix is needed, as the Clan() method hides the type's name inside the class.
    engine::Ref<KV::Clan> clan;
    std::vector<std::string> chatSmileKits;
    std::vector<int> doubleExpVehicles;
    engine::OrderedMap<int, engine::Ref<VehicleUpgrades>> vehiclesUpgrades;
    std::vector<KV::SocialAction> socialActivity;
    std::vector<std::string> disabledInnaps;
    std::vector<engine::Json> individualProduct;
    std::vector<engine::Ref<ITask>> dailyTasks;
    // Created at once because Balance() dereferences it; a test may replace it but must not leave
    // it empty. The same holds for levelCalculator.
    engine::Ref<Currency> balance = engine::New<Currency>();
    engine::Ref<KV::LevelCalculator> levelCalculator = engine::New<KV::LevelCalculator>();
    std::vector<engine::Json> changes;   // as the game server sent them
    // Makes ApplyProfileChanges() throw until the test clears it again.
    bool failsToChange{};
    // Holds one callback for each call of SaveToServer(), in order. Nothing here calls them, so a
    // save stays pending until the test does, and the size of the list tells how many saves were
    // asked for.
    std::vector<SaveCallback> saves;

    const PlayerRecord& Record() const override { return record; }
    int ID() const override { return id; }
    void SetID(int id) override { this->id = id; }
    bool IsModerator() const override { return false; }
    bool Inited() const override { return inited; }
    bool NewUser() const override { return false; }
    bool IsNewbie() const override { return false; }
    // The slot queries are fixed and don't follow from one another: the player has 0 of at most 0
    // slots, and yet HasMaxSlots() is false.
    int HangarSlots() const override { return 0; }
    int EmptySlots() const override { return 0; }
    int VIPTime() const override { return 0; }
    int MaxSlots() const override { return 0; }
    bool HasMaxSlots() const override { return false; }
    bool IsMaxLevel() const override { return false; }
    bool HasFreeHangarSlot() const override { return false; }
    std::string PlayerName() const override { return playerName; }
    engine::Ref<CurrencyValue> ChangeNickPrice() const override { return changeNickPrice; }
    // Const, yet it hands out the real balance for change, so code can alter it here even though
    // ChangeBalance() does nothing.
    Currency& Balance() const override { return *balance; }
    ILevelCalculator& LevelCalculator() const override { return *levelCalculator; }
    bool IsVip() const override { return isVip; }
    engine::Ref<CurrencyValue> HangarSlotPrice() const override { return {}; }
    bool BattleTutorialCompleted() const override { return battleTutorialCompleted; }
    bool ClanTutorialCompleted() const override { return false; }
    std::vector<bool> ClanTutorialsCompleted() const override { return {}; }
    bool HangarTutorialCompleted() const override { return hangarTutorialCompleted; }
    void SetHangarTutorialCompleted(bool completed) override { hangarTutorialCompleted = completed; }
    int BattleAmount() const override { return battleAmount; }
    void SetBattleAmount(int amount) override { battleAmount = amount; }
    std::string Region() const override { return {}; }
    std::string CountryCode() const override { return countryCode; }
    void SetCountryCode(const std::string& code) override { countryCode = code; }
    int TutorialIndex() const override { return tutorialIndex; }
    void SetTutorialIndex(int index) override { tutorialIndex = index; }
    // Returned for change: an entry that the caller adds lands in the field and is visible to the
    // test.
    std::vector<int>& AccomplishedTutorials() override { return accomplishedTutorials; }
    const std::vector<int>& BuyingBuffs() const override { return buyingBuffs; }
    void SetBuyingBuffs(std::vector<int> buffs) override { buyingBuffs = buffs; }
    void SetLastVisit(double time) override { record.lastVisit = time; }
    void SetLaunchesCount(int count) override { record.launchesCount = count; }
    std::string AppGUID() const override { return appGUID; }
    void SetAppGUID(const std::string& id) override { appGUID = id; }
    bool IsServerLogsEnabled() const override { return false; }
    engine::Ref<KV::Clan> Clan() const override { return clan; }
    const std::vector<std::string>& ChatSmileKits() const override { return chatSmileKits; }
    const std::vector<int>& DoubleExpVehicles() const override { return doubleExpVehicles; }
    const engine::OrderedMap<int, engine::Ref<VehicleUpgrades>>& VehiclesUpgrades() const override
    {
        return vehiclesUpgrades;
    }
    std::vector<KV::SocialAction>& SocialActivity() override { return socialActivity; }
    // No field backs this reference, so asking for the offers throws.
    const std::vector<SpecialOffer>& SpecialOffers() const override { Unused(); }
    const std::vector<std::string>& DisabledInnaps() const override { return disabledInnaps; }
    const std::vector<engine::Json>& IndividualProduct() const override { return individualProduct; }
    int FreeReplaces() const override { return 0; }
    const std::vector<engine::Ref<ITask>>& DailyTasks() const override { return dailyTasks; }
    // The value is dropped. A test that expects a new balance won't find it in balance.
    void ChangeBalance(const CurrencyValue& value) override {}
    // Says yes to any item, without regard to level, VIP state or balance.
    bool CanUse(const IConsumable& item) const override { return true; }
    // This check and the ones after it have no effect, so calling them leaves no trace for a test
    // to count.
    void CheckBloc(bool loadTutorial) override {}
    void CheckTutorial(bool) override {}
    void CheckRankUps() override {}
    void CheckDaily() override {}
    void CheckNews() override {}
    bool HasClanNews() const override { return false; }
    void HearOfClanNews(int number) override {}
    void CheckRate() override {}
    void SetPlayerPrivilege(int privilege) override {}
    void SetPlayerLicense(bool accepted) override {}
    void ClampModuleReadyTimes() override {}
    void SaveToServer(SaveCallback finished) override { saves.push_back(finished); }
    void ApplyProfileChanges(const engine::Json& changes) override
    {
        // Thrown before the changes are stored, so a failed call adds nothing to the list: after
        // one good and one failed call it holds one entry.
        if (failsToChange)
            throw std::runtime_error("the profile fails");
        // Only recorded: the other fields keep their values whatever the changes say. The this->
        // is needed because the parameter hides the list.
        this->changes.push_back(changes);
    }
};
}
