/*
 * Gives the bare service a fixed price of one dollar, whatever the item.
 */
#include "game/social/hub/SocialService.h"

#include "game/interfaces/social/SocialPrice.h"

using namespace engine;

namespace KV
{
Ref<SocialPrice> SocialService::GetPriceById(const std::string& itemID) const
{
    return New<SocialPrice>(1.f, SocialCurrency::Dollar);
}
}
