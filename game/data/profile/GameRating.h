#pragma once

#include "engine/base/objects/Injected.h"

namespace KV
{
class IGameData;
class IProfile;

/// Asks a player who has won some battles to rate the game, and opens the market after a good rating.
class GameRating
{
public:
    /// Messages go out through the profile.
    explicit GameRating(IProfile& profile) : m_profile(profile) {}

    void CountVictory();
    void PutOff();
    void Rate(int stars);
    void Confirmed();   // by the game server

private:
    IProfile& m_profile;
    int m_stars = 0;

    engine::Injected<IGameData> m_gameData;
};
}
