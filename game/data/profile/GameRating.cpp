/*
 * Counts victories in the preferences until there are enough to ask for a rating, then follows the
 * player's answer. CountVictory requests the window, PutOff raises the goal, and Rate keeps the
 * stars and tells the server. Confirmed must come after Rate, since it decides by the stars kept
 * there.
 */
#include "game/data/profile/GameRating.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/RateGame.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
namespace
{
// Preference keys
constexpr const char* victoriesNeeded = "VictoriesToRate";
constexpr const char* victoriesCounted = "VictoriesCount";

int VictoriesNeeded() { return Prefs::Int(victoriesNeeded, 3); }
}

void GameRating::CountVictory()
{
    // Victories before the end of the hangar tutorial, or after a rating, are not counted at all.
    if (!m_profile.HangarTutorialCompleted() || m_profile.IsGameRated())
        return;
    const int victories = Prefs::Int(victoriesCounted) + 1;
    Prefs::Set(victoriesCounted, victories);
    // The count isn't reset here, so each further victory asks again until the player rates or
    // puts it off.
    if (victories >= VictoriesNeeded())
    {
        const std::optional<Price>& award = GameData::options->awardForRateGame;
        bool isAwarded = GameData::options->isAwardForRateGameEnabled && award;
        m_profile.Event(Message::LayoutRequest,
            {KELWindow::RateGame, New<RateGame>(isAwarded ? award->ToCurrencyValue() : nullptr)});
    }
    Prefs::Save();
}

void GameRating::PutOff()
{
    constexpr int postponedVictories = 10;
    // The goal grows by 10 from its present value while the count restarts: 3 becomes 13, and a
    // second delay makes it 23.
    Prefs::Set(victoriesNeeded, VictoriesNeeded() + postponedVictories);
    Prefs::Set(victoriesCounted, 0);
    Prefs::Save();
}

void GameRating::Rate(int stars)
{
    m_stars = stars;
    m_profile.Event(Message::DataRequest, {DataType::Server, DataKey::RateGameConfirm});
}

void GameRating::Confirmed()
{
    constexpr int goodRating = 3;   // stars, of 5
    if (m_stars >= goodRating)
        m_gameData->OpenMarket();
}
}
