/*
 * Reads one award, with place 0 as the fallback; the world area has a fixed name key, and other
 * areas use the entry's name.
 */
#include "game/data/vehicles/TournamentAward.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
TournamentAward::TournamentAward(RatingArea area, const Json& entry)
    : place(ExtractOrDefault(entry, "place", 0)),
      award(GetPrice(entry["price"])),
      area(area),
      name(area == RatingArea::World ? "UI_RatingArea_World" : ExtractOrDefault(entry, "name", ""))
{
}
}
