/*
 * Encodes one opaque red and one half-transparent blue pixel as PNG and checks what decoding
 * gives: the same bytes, nothing for other data, and zeros in the full size for a PNG without its
 * last 20 bytes.
 */
#include "engine/render/Texture.h"

#include "tests/EngineTest.h"

using namespace engine;

using TextureTest = EngineTest;

TEST_F(TextureTest, APictureDecodedOnDemandHasItsPixelsOrStaysTransparent)
{
    const std::vector<uint8_t> pixels{255, 0, 0, 255, 0, 0, 255, 128};
    const std::string png = EncodePng(2, 1, pixels);
    EXPECT_EQ(Texture::DecodeOnDemand(png)->Pixels(), pixels);
    EXPECT_EQ(Texture::DecodeOnDemand(png)->Pixel(1, 0).b, 1);
    EXPECT_FALSE(Texture::DecodeOnDemand("no picture"));
    EXPECT_FALSE(Texture::Decode("P6 1 1 255\n123")) << "only PNG and JPEG are read";

    Expect("pixels are damaged");
    EXPECT_EQ(Texture::DecodeOnDemand(png.substr(0, png.size() - 20))->Pixels(), std::vector<uint8_t>(pixels.size()));
}
