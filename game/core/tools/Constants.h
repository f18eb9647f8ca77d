#pragma once

namespace KV::Constants
{
constexpr float MAX_ENTER_ROOM_WAITING = 6;
constexpr int BONUS_START_PRICE = 1;
constexpr float NEWBIE_DAMAGE_RATIO = 0.5f;
constexpr float CRIT_DAMAGE_RATIO = 1.31f;
constexpr float NORM_DAMAGE_RATIO = 0.71f;
constexpr float RANDOM_DAMAGE_RATIO_LOWER_BOUND = 0.9f;
constexpr float RANDOM_DAMAGE_RATIO_UPPER_BOUND = 1.1f;
constexpr float BONUS_PRICE_INCREASE_RATIO = 2;
constexpr float PROLONG_PRICE_INCREASE_RATIO = 2;
constexpr int NEWBIE_BATTLES_AMOUNT = 5;
constexpr int NEWBIE_VEHICLE_ID = 1;
// A player with a vehicle of this group is matched in a separate group, up to the options' sandbox level.
constexpr int MATCHMAKING_SANDBOX_GROUP = 100;
constexpr int MATCHMAKING_SANDBOX_VEHICLE_GROUP = 1;
}
