/*
 * Draws sprites from sheets written before Start() and compares the raw pixels, four bytes each.
 * Every test expects full white and opacity, so a shape that is missing or cut short shows at
 * once.
 */
#include "engine/widgets/drawing/SpriteDrawing.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
class SpriteDrawingTest : public EngineTest
{
};

TEST_F(SpriteDrawingTest, DrawingsThatUseEachOtherInACircleShowTheirOwnShapes)
{
    // Each box covers one half of the 64 × 64 area. Both pixels are filled only if egg also shows
    // the box of hen, whose use of egg is left out.
    Write("resources/Signs.sprites.json", R"({
        "egg": { "shapes": [{ "use": "hen" }, { "box": [0, 0, 32, 64] }] },
        "hen": { "shapes": [{ "use": "egg" }, { "box": [32, 0, 32, 64] }] } })");
    Start();
    Expect("hen: egg uses itself");
    const std::vector<uint8_t> pixels = Resources::Load<Sprite>("Signs/egg")->Drawing()->Draw(2, 1);
    EXPECT_EQ(pixels, std::vector<uint8_t>(8, 255));
}

TEST_F(SpriteDrawingTest, DrawingsThatUseEachOtherWithoutEndShowTheFirstOnes)
{
    Json signs = Json::Object();
    // No drawing in this chain uses itself, so only a limit on depth can end it.
    for (int i = 0; i < 9'000; ++i)
        signs.Set(std::to_string(i),
            *Json::Parse(
                R"({ "shapes": [{ "use": ")" + std::to_string(i + 1) + R"(" }, { "box": [0, 0, 64, 64] }] })"));
    Write("resources/Signs.sprites.json", signs.Write());
    Start();
    Expect("drawings use each other without end");
    EXPECT_EQ(Resources::Load<Sprite>("Signs/0")->Drawing()->Draw(1, 1), std::vector<uint8_t>(4, 255));
}

TEST_F(SpriteDrawingTest, AnEdgeMayBeNearlyLevel)
{
    // As a float, 1e-45 is the smallest value above zero; dividing 64 by it overflows to infinity.
    Write("resources/Signs.sprites.json",
        R"({ "wedge": { "shapes": [{ "poly": [[0, 0], [64, 1e-45], [64, 64], [0, 64]] }] } })");
    Start();
    const std::vector<uint8_t> pixels = Resources::Load<Sprite>("Signs/wedge")->Drawing()->Draw(64, 64);
    EXPECT_EQ(pixels, std::vector<uint8_t>(64 * 64 * 4, 255));
}
}
