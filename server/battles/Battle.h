#pragma once

#include <optional>

#include "server/Books.h"
#include "server/battles/BattleTotals.h"

namespace server
{

/// A battle that a client has registered.
class Battle
{
public:
    /// Begins a battle and returns its id. The time of the player's battle before it ends now, but it can still be
    /// reported.
    static int Begin(Books& books, const Player& player, const std::string& room, int clanFee);
    /// Whether the player is in a battle that he hasn't reported yet.
    static bool IsOn(Books& books, const Player& player);
    /// Returns none when the battle is unknown, another player's, or too many battles ago.
    static std::optional<Battle> Find(Books& books, const Player& player, int id);

    /// Adds a batch of events. After a failed delivery the client resends the batch with newer events appended.
    void Add(std::span<const engine::Json> events);
    void Save(Books& books) const;

    int Id() const { return m_id; }
    /// Whether the player's account was premium when the battle began.
    bool IsPremium() const { return m_isPremium; }
    /// What the player's clan took of a battle then, in percent.
    int ClanFee() const { return m_clanFee; }
    /// The latest time at which it can have ended, which is now unless the report is late.
    int64_t EndTime() const { return m_endTime; }
    const BattleTotals& Totals() const { return m_totals; }
    /// The stored answer to the end-of-battle report; empty until then.
    const std::string& Answer() const { return m_answer; }
    void End(Books& books, const std::string& answer);

private:
    Battle(int id, BattleTotals totals) : m_id(id), m_totals(std::move(totals)) {}

    int m_id;
    BattleTotals m_totals;
    int64_t m_endTime = 0;
    bool m_isPremium = false;
    int m_clanFee = 0;
    engine::Json m_lastBatch;   // its count of events and their digest
    std::string m_answer;
};

}
