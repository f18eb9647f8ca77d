#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
class Texture;
}

namespace KV
{
/// Spreads the colours of opaque pixels into the transparent ones beside them, one pixel in each pass, so that
/// filtering draws no dark rim round a cut-out. A pixel among transparent ones stays as it is.
namespace TextureDilation
{
/// Pixels that are less than half opaque take their neighbours' colour and become opaque.
void Dilation(engine::Texture& texture, int padding);
/// One pass in which every pixel takes of its neighbours' colour as much as it is transparent.
void Dilation(std::vector<engine::Colour>& pixels, int width, int height, bool tiled);
/// Dilates the colours and keeps the alpha.
void Apply(engine::Texture& texture, int padding, bool tiled);
}
}
