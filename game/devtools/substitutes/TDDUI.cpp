/*
 * Answers any sprite request with a new blank sprite, whatever names are given.
 */
#include "game/devtools/substitutes/TDDUI.h"

using namespace engine;

namespace KV
{
Ref<Sprite> TDDUI::GetSprite(const std::string&, const std::string&) const
{
    constexpr int side = 128, channels = 4;
    // The vector starts with zeros, 128 * 128 * 4 = 65,536 bytes, so each channel of each pixel is
    // 0.
    return Sprite::Make(New<Texture>(side, side, std::vector<uint8_t>(side * side * channels)));
}
}
