#pragma once

#include "server/Books.h"

namespace server
{

/// What a player can earn after a battle by watching advertising.
class AdRewards
{
public:
    /// Those of the player's last battle that offered any.
    AdRewards(Books& books, int player);
    /// Of a battle that ends now.
    AdRewards(Books& books, int player, int battle) : m_books(books), m_player(player), m_battle(battle) {}

    /// Offers the rewards of the rules. Null while advertising is off.
    engine::Json Offer(const engine::Json& award);

    void StartWatching(int reward) { Note(reward, "start"); }
    void EndWatching(int reward) { Note(reward, "end"); }
    /// Refused unless a video was watched for it, long enough.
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
