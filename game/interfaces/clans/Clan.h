#pragma once

#include "game/interfaces/clans/IUIClan.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDataContainer;
class IMainData;
class JsonPrefs;

/// A clan as the game server describes it: the player's own, or one that a window shows.
class Clan final : public engine::Object, public virtual IUIClan
{
public:
    using Values = std::vector<engine::Ref<CurrencyValue>>;
    using MemberList = std::vector<engine::Ref<IUIClanMember>>;
    using Transfers = std::vector<engine::Ref<IUIMoneyTransfer>>;
    using Items = std::vector<engine::Ref<IUIClanItem>>;

    /// Without the data container it has no buffs, without the main data no consumables.
    explicit Clan(engine::Ref<IDataContainer> dataContainer = {}, engine::Ref<IMainData> mainData = {});
    static engine::Ref<Clan> Create(
        const JsonPrefs& prefs, engine::Ref<IDataContainer> dataContainer = {}, engine::Ref<IMainData> mainData = {});

    /// Applies the server's description. Of the keys that it leaves out, texts, score, place, fee, upkeep, members and
    /// contributions keep their values; slots, level, league, coffers, flags, buffs and consumables are reset.
    void UpdateData(const JsonPrefs& prefs);
    // Each rebuilds one list from a list of JSON objects.
    void SetMembers(const engine::Json& list);
    void SetContributions(const engine::Json& list);
    void SetContributionsLast(const engine::Json& list);
    /// Orders the members by their fee, highest first.
    void UpdateFees();

    void SetID(int id) { m_id = id; }
    void SetName(std::string name) { m_name = std::move(name); }
    void SetSlogan(std::string slogan) { m_slogan = std::move(slogan); }
    void SetImage(std::string image) { m_image = std::move(image); }
    void SetPlace(int place) { m_place = place; }
    void SetScore(int score) { m_score = score; }

    int ID() const override { return m_id; }
    std::string Name() const override { return m_name; }
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override { return m_status; }
    void SetStatus(KV::Status status) { m_status = status; }
    const std::string& Image() const { return m_image; }
    int Place() const { return m_place; }

    bool HasMember(int playerID) const override;
    bool IsLedBy(int playerID) const;   // as its commander or a deputy
    engine::Ref<IUIClanMember> GetMember(int id) const override;
    engine::Ref<IUIClanMember> Me(int id) const override { return GetMember(id); }
    ClanLeagueType LeagueType() const override { return m_leagueType; }
    std::string LeagueName() const override;
    engine::Ref<Clamper> Level() const override { return m_level; }
    engine::Ref<Clamper> FreeSlots() const override { return m_freeSlots; }
    int Score() const override { return m_score; }
    engine::Ref<CurrencyValue> Prize() const override { return m_prize; }
    int CommonFee() const override { return m_commonFee; }
    int CommonFeeBegins() const override;
    std::string Slogan() const override { return m_slogan; }
    const MemberList& Members() const override { return m_members; }
    const std::vector<int>& SizeValues() const override;
    const Values& UpgradePrices() const override;
    const Values& CoffersAccount() const override { return m_coffersAccount; }

    engine::Ref<CurrencyValue> MaintenancePricePerSlot() const override { return m_maintenancePricePerSlot; }
    engine::Ref<CurrencyValue> MaintenancePricePerSlotGold() const override { return m_maintenancePricePerSlotGold; }
    engine::Ref<CurrencyValue> MaintenancePriceTotal() const override { return m_maintenancePriceTotal; }
    engine::Ref<CurrencyValue> MaintenancePriceTotalPremium() const override { return m_maintenancePriceTotalPremium; }
    CurrencyType PrizeCurrencyType() const override;
    bool IsMaintenanceActive() const override { return MaintenanceEnds() > 0; }
    int MaintenanceEnds() const override;
    int UnixTimeMaintenanceEnds() const { return m_maintenanceEnds; }
    int DaysBeforeClanRemoval() const;   // 0 while the upkeep is paid
    int NextPaymentExpiration() const override;
    bool MaintenancePremium() const override { return m_maintenancePremium; }
    int PremiumEnds() const override;
    bool AllPaymentAvailable() const override { return m_allPaymentAvailable; }
    bool VIPTransferAvailable() const override { return m_vipTransferAvailable; }

    const Transfers& Contributions() const override { return m_contributions; }
    const Transfers& ContributionsLast() const override { return m_contributionsLast; }
    const Transfers& ReceivedAwards() const override { return m_receivedAwards; }
    const MemberList& Fees() const override { return m_fees; }
    engine::Ref<IUIClanItem> CurrentBonus() const override { return m_enabledBuff; }
    const Items& Bonuses() const override { return m_buffs; }
    const Items& Consumables() const override { return m_consumables; }
    bool ReplaceBonusAvailable() const override { return m_isBuffSwitchAvailable || m_maintenancePremium; }

    bool operator==(const Clan& other) const { return m_id == other.m_id; }
    size_t GetHashCode() const { return std::hash<int>()(m_id); }
    std::string ToString() const;

private:
    void SetBuffs(const JsonPrefs& prefs);
    void SetConsumables(const JsonPrefs& prefs);

    engine::Ref<IDataContainer> m_dataContainer;
    engine::Ref<IMainData> m_mainData;

    int m_id = 0;
    std::string m_name;
    std::string m_slogan;
    std::string m_image = "Empty";
    int m_place = 0;
    int m_score = 0;
    engine::Ref<CurrencyValue> m_prize;
    KV::Status m_status = {};
    ClanLeagueType m_leagueType = {};
    engine::Ref<Clamper> m_level;
    engine::Ref<Clamper> m_freeSlots;
    mutable std::vector<int> m_places;   // this and the prices are copied from the options at their first read
    mutable Values m_upgradePrices;

    int m_commonFee = 0;
    int m_commonFeeBegins = 0;   // Unix seconds
    Values m_coffersAccount;
    int m_maintenanceEnds = 0;   // Unix seconds
    int m_clanEnds = 0;   // Unix seconds; when it is dissolved, unless its upkeep is paid
    bool m_maintenancePremium = false;
    int m_premiumEnds = 0;   // Unix seconds
    engine::Ref<CurrencyValue> m_maintenancePricePerSlot;
    engine::Ref<CurrencyValue> m_maintenancePricePerSlotGold;
    engine::Ref<CurrencyValue> m_maintenancePriceTotal;
    engine::Ref<CurrencyValue> m_maintenancePriceTotalPremium;
    bool m_allPaymentAvailable = false;
    bool m_vipTransferAvailable = false;

    MemberList m_members;
    MemberList m_fees;
    Transfers m_contributions;
    Transfers m_contributionsLast;
    Transfers m_receivedAwards;
    engine::Ref<IUIClanItem> m_enabledBuff;
    bool m_isBuffSwitchAvailable = false;
    Items m_buffs;
    Items m_consumables;
};
}
