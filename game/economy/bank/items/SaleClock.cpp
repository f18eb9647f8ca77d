/*
 * Counts down by GameData's corrected clock, subtracting in 64 bits before narrowing to int.
 */
#include "game/economy/bank/items/SaleClock.h"

#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
int SecondsUntil(int64_t time) { return int(time - int64_t(GameData::CorrectedCurrentTimeStamp())); }
}
