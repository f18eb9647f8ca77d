/*
 * Bakes two gradients into a texture one pixel high, with the colour in the first three bytes and
 * the red of the smoothness gradient in the fourth.
 */
#include "game/interfaces/fx/IridescenceGradients.h"

#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
Ref<Texture> IridescenceGradients::Texture() const
{
    auto toByte = [](float share) { return uint8_t(std::lround(Limit01(share) * 255)); };
    std::vector<uint8_t> pixels;
    for (int i = 0; i < texResolution; ++i)
    {
        // Four pixels would sample 0, 0.25, 0.5 and 0.75, so the gradient's very end is not
        // reached.
        float place = float(i) / texResolution;
        Colour colour = colors.At(place);
        for (float share : {colour.r, colour.g, colour.b, smoothness.At(place).r})
            pixels.push_back(toByte(share));
    }
    Ref<engine::Texture> texture = New<engine::Texture>(texResolution, 1, std::move(pixels));
    texture->Repeats = false;
    return texture;
}

void IridescenceGradients::Fields(FieldList& fields)
{
    fields("name", name)("colors", colors)("smoothness", smoothness);
}
}
