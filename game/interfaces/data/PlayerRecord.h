#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/text/Json.h"

#include <cstdint>
#include <string>

namespace KV
{
enum class KorvaneOffersStatus : int;

/// The entries of the player's profile that the game only reads. A full load from the game server replaces them, and
/// those that it lacks get these defaults.
struct PlayerRecord
{
    std::string email;
    bool emailConfirmed = false;
    bool nickEntered = true;
    bool nickRejected = true;
    bool sendConversionAllowed = false;

    double lastVisit = 0;   // game clock seconds
    int currentVehicle = 0;
    int64_t vipExpiration = 0;   // Unix seconds
    int64_t nextDayTimestamp = 0;   // Unix seconds
    int endBanTimeForJoinClan = 0;   // Unix seconds
    int clanNews = 0;   // number of the latest that the profile has brought
    int lastLevelUpAward = 1;
    int launchesCount = 1;
    int daysInARow = 0;
    int dailyBonusIndex = 0;
    bool dailyBonusIsObtained = false;
    bool isGameRated = false;
    bool socialActivated = false;   // the reward for a social login was taken
    bool wasSocialActivatedAtLoad = false;

    engine::Json achievements;
    engine::OrderedMap<std::string, KorvaneOffersStatus> korvaneOffers;   // by package id
};
}
