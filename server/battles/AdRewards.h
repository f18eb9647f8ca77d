#pragma once

#include "game/interfaces/progression/RewardType.h"
#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

/// What a player can earn after a battle by watching advertising.
class AdRewards
{
public:
    /// Loads the rewards of the battle that has offered this one, or that this forced video followed.
    static AdRewards With(Books& books, Player& player, int reward);
    /// Starts the rewards of a battle that is ending now.
    AdRewards(Books& books, Player& player, int battle) : m_books(books), m_player(player), m_battle(battle) {}

    /// Offers those rewards of the rules that the player has a use for, none once the day's watches are used up. Null
    /// while advertising is off.
    engine::Json Offer(const engine::Json& award);

    void StartWatching(int reward);
    /// `isComplete`: the player hasn't skipped the video.
    void EndWatching(int reward, bool isComplete);
    /// Pays a reward; one that improves a vehicle goes to this one. Refused unless its video was watched for long
    /// enough.
    void Take(int reward, int vehicle);
    /// Pays what the player has earned by the last battle's videos and not taken: his game had ended, or the claim got
    /// lost. It runs when his game or his next battle starts.
    static void TakeLeftOver(Books& books, Player& player);
    int WatchesLeft() const;
    /// Whether a reward that improves a vehicle would improve this one.
    bool Suits(int vehicle, KV::RewardType type) const;

private:
    bool IsOfUse(const engine::Json& reward) const;
    engine::Json& WatchOf(int reward);
    const engine::Json& WatchedFor(int reward) const;
    bool IsLeftOver(const engine::Json& reward) const;
    std::optional<int> FirstSuited(KV::RewardType type) const;
    void Give(const engine::Json& reward, int vehicle);
    Vehicle Improved(int vehicle, KV::RewardType type);
    void Save();

    Books& m_books;
    Player& m_player;
    int m_battle = 0;
    engine::Json m_state;   // "rewards" and, by their ids, "watches"
};

}
