/*
 * Holds a clan's state as read from the server's JSON and answers questions about its members,
 * upkeep and prices. Create builds an empty clan and passes it through UpdateData, which also
 * serves later updates. Many values survive an update that leaves them out, while others are
 * reset, so the default given to each read matters. Times are kept as time stamps in seconds and
 * compared with the corrected game time when asked. Upgrade sizes and prices come from the shared
 * clan settings instead of the clan's own data.
 */
#include "game/interfaces/clans/Clan.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/clans/model/ClanConsumable.h"
#include "game/clans/model/MoneyTransfer.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/clans/ClanBuff.h"
#include "game/interfaces/clans/ClanLeagueType.h"
#include "game/interfaces/clans/ClanMember.h"
#include "game/interfaces/clans/ClanRank.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int day = 86'400;
constexpr int grace = 60 * day;   // after the upkeep's end

const std::vector<Place>& Places()
{
    // The static empty list gives the reference something to point at when there are no settings.
    static const std::vector<Place> none;
    Ref<ClanSettings> settings = GameData::options->clanSettings;
    return settings ? settings->Places : none;
}

/// Entries that are not objects are skipped.
template<class Interface, class Record> std::vector<Ref<Interface>> ReadRecords(const Json& list)
{
    std::vector<Ref<Interface>> records;
    for (const Json& entry : list.Items())
        if (entry.IsObject())
            records.push_back(New<Record>(entry));
    return records;
}

/// An upkeep total that is missing or 0 is worked out from the price of one place.
void Complete(Ref<CurrencyValue>& total, const Ref<CurrencyValue>& perSlot, int slots)
{
    // With 30 places at 5 each, the total becomes 150 in the currency of the single price. Without
    // a price per place the total stays as it is.
    if (perSlot && (!total || total->Amount().IsZero()))
        total = New<CurrencyValue>(perSlot->Type(), perSlot->Amount() * Decimal(slots));
}

int Now() { return Cut(GameData::CorrectedCurrentTimeStamp()); }
}

// Either reference may be null: without the data container the clan has no buffs, without the main
// data no consumables.
Clan::Clan(Ref<IDataContainer> dataContainer, Ref<IMainData> mainData)
    : m_dataContainer(dataContainer),
      m_mainData(mainData)
{
}

Ref<Clan> Clan::Create(const JsonPrefs& prefs, Ref<IDataContainer> dataContainer, Ref<IMainData> mainData)
{
    Ref<Clan> clan = New<Clan>(dataContainer, mainData);
    clan->UpdateData(prefs);
    return clan;
}

void Clan::UpdateData(const JsonPrefs& prefs)
{
    // Passing the current value as the default keeps it when the key is missing, so a partial
    // update does not wipe it.
    m_id = prefs.Value("id", m_id);
    m_name = prefs.Value("name", m_name);
    m_slogan = prefs.Value("slogan", m_slogan);
    m_place = prefs.Value("place", m_place);
    m_score = prefs.Value("score", m_score);
    m_image = prefs.Value("image", m_image);
    // Sprite loads its picture by this name, so it must not stay empty.
    if (m_image.empty())
        m_image = "Empty";
    m_commonFee = prefs.Value("commonFee", m_commonFee);
    m_commonFeeBegins = prefs.Value("commonFeeBegins", m_commonFeeBegins);
    m_maintenancePremium = prefs.Value("maintenancePremium", m_maintenancePremium);
    m_maintenanceEnds = prefs.Value("maintenanceEnds", m_maintenanceEnds);
    // Follows the line above, because the default end is 60 days after the upkeep's end just read.
    m_clanEnds = prefs.Value("clanEnds", m_maintenanceEnds + grace);
    m_premiumEnds = prefs.Value("premiumEnds", m_premiumEnds);
    // From here to the league, a missing key means 0 and not the earlier value.
    int slots = prefs.Value("maxMembersCount", 0);
    // Built from 0, the number of members and the limit; it is not given the number of free
    // places.
    m_freeSlots = New<Clamper>(0.f, float(prefs.Value("membersCount", 0)), float(slots));
    m_level = New<Clamper>(1.f, float(prefs.Value("level", 0)), float(Places().size()));
    m_leagueType = ClanLeagueType(prefs.Value("league", 0));
    m_coffersAccount = GetCurrencyValues(prefs.Value("coffersAccount"));

    auto price = [&](const char* key, Ref<CurrencyValue>& to) {
        // A price is replaced if the update names its currency; otherwise the earlier one stays.
        if (prefs.Contains(std::string(key) + "/currency"))
            to = prefs.Price(key);
    };
    price("prize", m_prize);
    // A prize of 0 is stored as null, so a prize that is there has an amount.
    if (m_prize && m_prize->Amount().IsZero())
        m_prize = nullptr;
    price("maintenancePricePerSlot", m_maintenancePricePerSlot);
    price("maintenancePricePerSlotPremium", m_maintenancePricePerSlotGold);
    price("maintenancePriceTotal", m_maintenancePriceTotal);
    price("maintenancePriceTotalPremium", m_maintenancePriceTotalPremium);
    // Must follow the reading of both prices, since it fills the gaps that they leave.
    Complete(m_maintenancePriceTotal, m_maintenancePricePerSlot, slots);
    Complete(m_maintenancePriceTotalPremium, m_maintenancePricePerSlotGold, slots);
    m_allPaymentAvailable = prefs.Value("maintenancePriceTotalButtonEnable", false);
    m_vipTransferAvailable = prefs.Value("maintenancePriceTotalPremiumButtonEnable", false);

    // These three lists are replaced only when sent, so an update without them keeps the earlier
    // ones.
    if (prefs.Contains("members"))
        SetMembers(prefs.Value("members"));
    if (prefs.Contains("contributions"))
        SetContributions(prefs.Value("contributions"));
    if (prefs.Contains("contributionsLast"))
        SetContributionsLast(prefs.Value("contributionsLast"));
    // Buffs and consumables are cleared on each update, unlike the lists above.
    SetBuffs(prefs);
    SetConsumables(prefs);
}

void Clan::SetMembers(const Json& list)
{
    m_members = ReadRecords<IUIClanMember, ClanMember>(list);
    UpdateFees();
}

void Clan::UpdateFees()
{
    // A sorted copy of the references, highest fee first, which leaves the order of m_members
    // alone. The stable sort keeps equal fees in the members' order. Has to run again whenever the
    // members are replaced.
    m_fees = m_members;
    std::ranges::stable_sort(m_fees, std::greater(), [](const Ref<IUIClanMember>& member) { return member->Fee(); });
}

void Clan::SetContributions(const Json& list) { m_contributions = ReadRecords<IUIMoneyTransfer, MoneyTransfer>(list); }

void Clan::SetContributionsLast(const Json& list)
{
    m_contributionsLast = ReadRecords<IUIMoneyTransfer, MoneyTransfer>(list);
}

void Clan::SetBuffs(const JsonPrefs& prefs)
{
    int enabled = prefs.Value("enabledBuff", -1);
    m_isBuffSwitchAvailable = prefs.Value("isBuffSwitchAllowed", false);
    // Reset first, so the enabled buff cannot outlast the list it came from. It stays null if no
    // buff that could be read has the enabled ID.
    m_enabledBuff = nullptr;
    m_buffs.clear();
    if (!m_dataContainer)
        return;
    // The try block is inside the loop, so one unreadable buff is logged and the others still
    // load.
    for (const Json& entry : prefs.Value("buffs").Items())
        try
        {
            Ref<ClanBuff> buff = New<ClanBuff>(entry, *m_dataContainer);
            m_buffs.push_back(buff);
            if (buff->ID() == enabled)
                m_enabledBuff = buff;
        }
        catch (const std::exception& unknown)
        {
            Log::Error("a clan's buff is left out: " + std::string(unknown.what()));
        }
}

void Clan::SetConsumables(const JsonPrefs& prefs)
{
    m_consumables.clear();
    if (!m_mainData)
        return;
    // Entries whose consumable is not known to the main data are skipped; a missing ID is looked
    // up as -1.
    for (const Json& entry : prefs.Value("consumables").Items())
        if (Ref<IConsumableEntity> known = m_mainData->GetConsumableByID(ExtractOrDefault(entry, "consumableId", -1)))
            m_consumables.push_back(New<ClanConsumable>(known, ExtractOrDefault(entry, "level", 0)));
}

Ref<Sprite> Clan::Sprite() const { return NIMBOTools::LoadSprite(m_image); }

// A text key built from the league's number, such as "UI_League_2", not the readable name.
std::string Clan::LeagueName() const { return "UI_League_" + std::to_string(int(m_leagueType)); }

Ref<IUIClanMember> Clan::GetMember(int id) const
{
    // An ID that is not in the member list gives null, which HasMember and IsLedBy rely on.
    auto found = std::ranges::find_if(m_members, [&](const Ref<IUIClanMember>& member) { return member->ID() == id; });
    return found == m_members.end() ? nullptr : *found;
}

bool Clan::HasMember(int playerID) const { return bool(GetMember(playerID)); }

bool Clan::IsLedBy(int playerID) const
{
    const Ref<IUIClanMember> member = GetMember(playerID);
    // Relies on the order of ClanRank, where DepCommander and the values before it count as
    // leading.
    return member && member->Rank() <= ClanRank::DepCommander;
}

const std::vector<int>& Clan::SizeValues() const
{
    // Read from the settings at the first call and then kept. If the settings are not there yet,
    // the list stays empty and the next call tries again.
    if (m_places.empty())
        for (const KV::Place& level : Places())
            m_places.push_back(level.Places);
    return m_places;
}

const Clan::Values& Clan::UpgradePrices() const
{
    if (m_upgradePrices.empty())
        for (const KV::Place& level : Places())
            m_upgradePrices.push_back(level.BuyPrice);
    return m_upgradePrices;
}

CurrencyType Clan::PrizeCurrencyType() const
{
    // The first member with a prize above 0 decides for the whole clan; None means that nobody has
    // one.
    for (const Ref<IUIClanMember>& member : m_members)
        if (member->Prize()->Amount() > 0)
            return member->Prize()->Type();
    return CurrencyType::None;
}

// Gives the seconds left until that moment, not a time stamp, as do the two upkeep methods below.
int Clan::CommonFeeBegins() const { return Cut(m_commonFeeBegins - GameData::CorrectedCurrentTimeStamp()); }

// Upkeep

int Clan::MaintenanceEnds() const { return Cut(m_maintenanceEnds - GameData::CorrectedCurrentTimeStamp()); }

int Clan::PremiumEnds() const { return Cut(m_premiumEnds - GameData::CorrectedCurrentTimeStamp()); }

// Whole days, rounded down: 49.5 days left give 49. A result of 0 means either that the upkeep is
// active or that less than a day remains.
int Clan::DaysBeforeClanRemoval() const { return IsMaintenanceActive() ? 0 : (m_clanEnds - Now()) / day; }

int Clan::NextPaymentExpiration() const
{
    constexpr int paid = 15 * day;
    // A payment adds 15 days to upkeep that is still running, so 3 days left become 18. After it
    // has lapsed, the 15 days count from now. The result is a time stamp.
    return (IsMaintenanceActive() ? m_maintenanceEnds : Now()) + paid;
}

std::string Clan::ToString() const
{
    return Format("[Clan: Id={0}, Name={1}, Slogan={2}, Image={3}, Place={4}, Score={5}]", m_id, m_name, m_slogan,
        m_image, m_place, m_score);
}
}
