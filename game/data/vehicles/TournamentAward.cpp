#include "game/data/vehicles/TournamentAward.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
TournamentAward::TournamentAward(RatingArea area, const Json& entry)
    : m_place(ExtractOrDefault(entry, "place", 0)),
      m_award(GetPrice(entry["price"])),
      m_area(area),
      m_name(area == RatingArea::World ? "UI_RatingArea_World" : ExtractOrDefault(entry, "name", ""))
{
}
}
