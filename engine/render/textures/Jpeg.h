#pragma once

namespace engine
{
class Texture;

/// Returns the picture as the bytes of a JPEG file, without its alpha. The quality goes from 1 to 100.
std::string EncodeJpeg(const Texture& picture, int quality = 75);
}
