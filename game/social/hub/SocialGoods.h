#pragma once

#include "game/interfaces/social/SocialPrice.h"

namespace KV
{
/// An item of the shop as a network sells it.
struct SocialGoods
{
    std::string id;
    std::string name;
    engine::Ref<SocialPrice> price;
};
}
