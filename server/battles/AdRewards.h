#pragma once

#include "server/Books.h"

namespace server
{

/// What a player can earn after a battle by watching advertising.
class AdRewards
{
public:
    /// Loads the rewards of the player's last battle that offered any.
    AdRewards(Books& books, int player);
    /// Starts the rewards of a battle that is ending now.
    AdRewards(Books& books, int player, int battle) : m_books(books), m_player(player), m_battle(battle) {}

    /// Offers the rewards of the rules, none once the day's watches are used up. Null while advertising is off.
    engine::Json Offer(const engine::Json& award);

    void StartWatching(int reward) { Note(reward, "start"); }
    void EndWatching(int reward) { Note(reward, "end"); }
    /// Pays a reward. Refused unless its video was watched for long enough.
    engine::Json Take(int reward);
    int WatchesLeft() const;

private:
    void Note(int reward, const char* moment);
    const engine::Json& WatchedFor(int reward) const;
    void Save();

    Books& m_books;
    int m_player;
    int m_battle = 0;
    engine::Json m_state;   // "rewards" and, by their ids, "watches"
};

}
