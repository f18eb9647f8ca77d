/*
 * Checks what Curve and Gradient give at, between and outside their keys, and without any.
 */
#include "engine/base/maths/Curve.h"
#include "engine/base/maths/Gradient.h"

using namespace engine;

TEST(Curve, PassesThroughItsKeysAndNeverBeyond)
{
    // The keys are out of order on purpose. Between the equal keys at 1 and 2 the curve has to
    // stay flat, without a bulge.
    Curve curve({{2, 1}, {0, 0}, {1, 1}, {4, 0}});
    const std::pair<float, float> points[] = {{-1, 0}, {0, 0}, {1, 1}, {1.5f, 1}, {2, 1}, {4, 0}, {9, 0}};
    for (auto [place, value] : points)
        EXPECT_FLOAT_EQ(curve.At(place), value) << place;
    float last = 0;
    for (float place = 0; place <= 1; place += 0.05f)
    {
        EXPECT_GE(curve.At(place), last);
        last = curve.At(place);
        EXPECT_LE(last, 1);
    }
    EXPECT_FLOAT_EQ(Curve({{0, 1}, {10, 0}}).At(2.5f), 0.75f);   // two keys: a line
    EXPECT_EQ(Curve().At(1), 0);
    // Of two keys at one place the later one counts.
    EXPECT_EQ(Curve({{1, 2}, {1, 3}}).At(1), 3);   // a step
}

TEST(Gradient, ChangesEvenly)
{
    Gradient gradient({{1, Colour::Clear}, {0, Colour::White}});
    EXPECT_EQ(gradient.At(-1), Colour::White);
    // A quarter of the way from all ones to all zeros.
    EXPECT_EQ(gradient.At(0.25f), (Colour{0.75f, 0.75f, 0.75f, 0.75f}));
    EXPECT_EQ(gradient.At(2), Colour::Clear);
    EXPECT_EQ(Gradient().At(0.5f), Colour::White);
}
