#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/economy/SaleEnd.h"

namespace KV
{
/// An offer that the game server makes to this player alone.
class SpecialOffer
{
public:
    engine::Json innap;   // the product, as the bank's catalogue describes one
    int specialOfferId = -1;
    SaleEnd end;
    int unitId = 0;   // -1 for none, as the next two
    int camouflageId = 0;
    int decalId = 0;
    int alreadyBuyOfTimes = 0;
    int buyOfTimes = 0;   // how often it may be bought
};
}
