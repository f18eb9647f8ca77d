/*
 * Wraps a player's record, a Json object, and notes what happens to it. Three methods give access
 * for writing, each building on the next: Change lists the key for Changes and calls Edit, which
 * marks news and calls Take, which only marks the record as edited. The methods for money,
 * experience, premium and vehicles use these, so the one they pick decides what gets reported.
 * Vehicles lie under "Tavro", with their id as a text key.
 */
#include "server/players/Player.h"

#include "server/Refusal.h"
#include "server/books/Level.h"
#include "server/books/Time.h"

using namespace engine;

namespace server
{

namespace
{

// Experience that can be spent has its own key, apart from the "Experience" that Level reads.
const char* BalanceKey(KV::CurrencyType currency)
{
    switch (currency)
    {
    case KV::CurrencyType::Silver:
        return "Silver";
    case KV::CurrencyType::Gold:
        return "Gold";
    case KV::CurrencyType::Exp:
        return "ExperiencePoints";
    default:
        throw std::logic_error("No player has a balance of " + NameOf(currency));
    }
}

}

int Player::Level() const { return LevelOf(m_record["Experience"].Int()); }

Json& Player::Change(const char* key)
{
    // try_emplace leaves an existing entry alone, so a value already set to be shown for this key
    // survives.
    m_changed.try_emplace(key);
    return Edit(key);
}

Json& Player::Edit(const char* key)
{
    m_hasNews = true;
    return Take(key);
}

Json& Player::Take(const char* key)
{
    m_isEdited = true;
    return m_record.At(key);
}

// Marks the record as edited only if the key was there, and keeps an earlier mark.
void Player::TellOnce(const char* key) { m_isEdited |= m_record.Remove(key); }

Json Player::Changes() const
{
    Json changes = Json::Object();
    // A key without a value to show takes the record's present one, so after several changes only
    // the last appears.
    for (const auto& [key, shown] : m_changed)
        changes.Set(key, shown ? *shown : m_record[key]);
    return changes;
}

int64_t Player::Balance(KV::CurrencyType currency) const { return m_record[BalanceKey(currency)].Whole(); }

void Player::Earn(const Amount& amount)
{
    // An amount of 0 leaves no trace among the changes. Pay passes negative amounts through here.
    if (amount.Value != 0)
        Change(BalanceKey(amount.Currency)) = Balance(amount.Currency) + amount.Value;
}

void Player::EarnExperience(int64_t points)
{
    // The points go both to the balance and to the total, so spending them later doesn't lower the
    // level.
    Earn({KV::CurrencyType::Exp, points});
    // Capped at the largest int, because Level reads the total as one.
    if (points != 0)
        Change("Experience") =
            std::min<int64_t>(m_record["Experience"].Whole() + points, std::numeric_limits<int>::max());
}

void Player::AddPremium(int64_t seconds, int64_t now)
{
    // Time is added to whichever is later, the present end or now. Premium with two days left
    // grows from its end, and premium that ran out starts from now.
    Change("VipExpiration") = std::max(m_record["VipExpiration"].Whole(), now) + seconds;
}

void Player::Pay(const Amount& amount)
{
    if (amount.Value == 0)
        return;
    // Checked before anything changes. A balance equal to the price is enough and leaves 0.
    Require(Balance(amount.Currency) >= amount.Value, Http::Error::SHOP_NOT_ENOUGH_MONEY);
    Earn({amount.Currency, -amount.Value});
}

Vehicle Player::VehicleToChange(int id)
{
    std::string key = std::to_string(id);
    // An unknown vehicle is refused before Change can list anything.
    Require(m_record["Tavro"].Find(key));
    return Vehicle(Change("Tavro").At(key));
}

std::vector<int> Player::OwnVehicles() const
{
    std::vector<int> own;
    for (const auto& [id, vehicle] : m_record["Tavro"].Members())
        if (KV::Status(vehicle["status"].Int()) == KV::Status::Bought)
            own.push_back(vehicle["tankId"].Int());
    return own;
}

KV::Status Player::StatusOf(const VehicleModel& model) const
{
    const Json* record = m_record["Tavro"].Find(std::to_string(model.Id));
    // A vehicle without an entry in the record has the status that its model starts with.
    KV::Status status = record ? KV::Status((*record)["status"].Int()) : model.FirstStatus;
    return status == KV::Status::Default ? KV::Status::Examined : status;   // available from the start
}

bool Player::HasResearchedAll(const Catalogue& goods) const
{
    return std::ranges::all_of(goods.Vehicles(), [this](const auto& vehicle) {
        const KV::Status status = StatusOf(vehicle.second);
        // Any status other than these two counts as researched, and so an empty catalogue gives
        // true.
        return status != KV::Status::Locked && status != KV::Status::Unlocked;
    });
}

void Player::SetStatus(int vehicle, KV::Status status)
{
    Json& record = Change("Tavro").At(std::to_string(vehicle));
    // A vehicle that the record doesn't hold yet shows up as null here. The reference points into
    // the record, so the assignment creates its entry there.
    if (record.IsNull())
        record = Vehicle::NewRecord(vehicle, status);
    Vehicle(record).SetStatus(status);
}

void Player::UnlockSuccessors(const VehicleModel& model, const Catalogue& goods)
{
    for (int next : model.Unlocks)
        if (StatusOf(goods.GetVehicle(next)) == KV::Status::Locked)
            SetStatus(next, KV::Status::Unlocked);
}

void Player::EndWhatIsOver(int64_t now)
{
    for (const auto& [id, record] : m_record["Tavro"].Members())
    {
        // Edit is called only when something is due, so a call that finds nothing leaves the
        // record unmarked. The ready time is in game time, hence the conversion, while HasExpired
        // takes the server's.
        bool isReady = Vehicle::IsUpgrading(record) && record["moduleReadyTime"].Whole() <= GameTime(now);
        if (isReady)
            Vehicle(Edit("Tavro").At(id)).FinishUpgrade();
        if (Vehicle::HasExpired(record, now))
            Vehicle(Edit("Tavro").At(id)).DropExpired(now);
    }
}

bool Player::Owns(int vehicle) const
{
    return KV::Status(m_record["Tavro"][std::to_string(vehicle)]["status"].Int()) == KV::Status::Bought;
}

int Player::StockOf(int vehicle, int item) const
{
    int stock = 0;
    // The same item may stand in several entries, so their counts are added up. Without any the
    // stock is 0.
    for (const Json& entry : m_record["Tavro"][std::to_string(vehicle)]["consumables"].Items())
        if (entry["id"].Int() == item)
            stock += entry["count"].Int();
    return stock;
}

int64_t Player::BattleTotal(const std::string& name) const
{
    const int64_t total = m_record["OverallBattleStatistics"][name].Whole();
    // These two are told one lower than saved, but not below zero: a saved 5 gives 4, and both 1
    // and 0 give 0.
    return name == "BattlesCount" || name == "Victories" ? std::max<int64_t>(total - 1, 0) : total;
}

bool Player::EarnsDouble(int vehicle) const
{
    const std::vector<Json>& vehicles = m_record["DoubleExpTavro"].Items();
    return std::ranges::find(vehicles, Json(vehicle)) != vehicles.end();
}

}
