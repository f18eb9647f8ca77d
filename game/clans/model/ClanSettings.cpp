#include "game/interfaces/clans/ClanSettings.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
Place::Place(const Json& entry)
    : Level(ExtractOrDefault(entry, "level", 0)),
      Places(ExtractOrDefault(entry, "places", 0)),
      BuyPrice(GetPrice(entry["buyPrice"])),
      TollPrice(GetPrice(entry["tollPrice"])),
      TollVipPrice(GetPrice(entry["tollVipPrice"]))
{
}

ClanSettings::ClanSettings(const Json& section)
    : MinLevelCreator(ExtractOrDefault(section, "minLevelCreator", 0)),
      MinLevelRequest(ExtractOrDefault(section, "minLevelRequest", 0)),
      CreatePrice(GetPrice(section["createPrice"])),
      MinLengthClanName(ExtractOrDefault(section, "minLengthClanName", 0)),
      MaxLengthClanName(ExtractOrDefault(section, "maxLengthClanName", 0)),
      MaxLengthClanDescription(ExtractOrDefault(section, "maxLengthClanDescription", 0))
{
    SetPlaces(section["places"]);
}

void ClanSettings::SetPlaces(const Json& list)
{
    Places.clear();
    for (const Json& place : list.Items())
        if (place.IsObject())
            Places.emplace_back(place);
}
}
