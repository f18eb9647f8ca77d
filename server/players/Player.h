#pragma once

#include <map>
#include <optional>

#include "server/books/Time.h"
#include "server/players/Vehicle.h"

namespace server
{

/// A player's record, in the form in which it is stored and sent.
/// What is changed with Change() goes back to the client with the answer.
class Player
{
public:
    static constexpr KV::CurrencyType Currencies[] = {
        KV::CurrencyType::Silver, KV::CurrencyType::Gold, KV::CurrencyType::Exp};

    Player(int id, engine::Json record, int64_t newsTime = 0)
        : m_id(id),
          m_record(std::move(record)),
          m_newsTime(newsTime)
    {
    }

    int Id() const { return m_id; }
    const engine::Json& Record() const { return m_record; }
    const engine::Json& operator[](std::string_view key) const { return m_record[key]; }
    int Level() const;
    bool IsPremium(int64_t now) const { return m_record["VipExpiration"].Whole() > now; }

    engine::Json& Change(const char* key);
    /// Changes an entry without reporting it in the answer. The client gets it with its next profile.
    engine::Json& Edit(const char* key);
    /// Changes an entry without reporting it in the answer or updating NewsTime.
    engine::Json& Take(const char* key);
    engine::Json Changes() const;
    /// Removes a one-time entry from the record, once a profile has carried it.
    void TellOnce(const char* key);
    void LeaveOutOfChanges(const char* key) { m_changed.erase(key); }
    /// Reports a value to the client that differs from the stored one.
    void SendAs(const char* key, engine::Json value) { m_changed[key] = std::move(value); }

    bool IsEdited() const { return m_isEdited; }
    bool HasNews() const { return m_hasNews; }
    /// The time of the last server-initiated change, in Unix seconds.
    int64_t NewsTime() const { return m_newsTime; }

    int64_t Balance(KV::CurrencyType currency) const;
    void Earn(const Amount& amount);
    /// Counts for the level and can be spent on research.
    void EarnExperience(int64_t points);
    /// Prolongs the premium account, or starts it when it is over.
    void AddPremium(int64_t seconds, int64_t now);
    /// Refused when the balance doesn't cover it.
    void Pay(const Amount& amount);

    /// Refused when he has no record of the vehicle.
    Vehicle VehicleToChange(int id);
    std::vector<int> OwnVehicles() const;
    /// Also works for a vehicle that the player has no record of.
    KV::Status StatusOf(const VehicleModel& model) const;
    bool HasResearchedAll(const Catalogue& goods) const;
    void SetStatus(int vehicle, KV::Status status);
    /// Makes the vehicles after this one in the research tree available for research.
    void UnlockSuccessors(const VehicleModel& model, const Catalogue& goods);
    /// Completes finished upgrades and removes expired items. The client does the same locally.
    void EndWhatIsOver(int64_t now);

    bool Owns(int vehicle) const;
    /// Pieces of an item that a vehicle carries.
    int StockOf(int vehicle, int item) const;
    /// One of the totals that the game saves. It has counted the lesson as a battle and a victory: here it is neither.
    int64_t BattleTotal(const std::string& name) const;
    /// Whether the vehicle's next battle earns double experience.
    bool EarnsDouble(int vehicle) const;

private:
    int m_id;
    engine::Json m_record;
    std::map<std::string, std::optional<engine::Json>, std::less<>> m_changed;   // none: the stored value is sent
    int64_t m_newsTime;
    bool m_isEdited = false;
    bool m_hasNews = false;
};

}
