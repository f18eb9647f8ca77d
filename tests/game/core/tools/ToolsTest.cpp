/*
 * Covers small helpers that mostly turn one value into another: rounding, weighted draws, angles,
 * colour texts, directions, comparers and dates. Most are called directly with a table or a few
 * numbers. The cases at the end need a started engine, because they depend on the clock, the time
 * zone or the screen. Random results are checked either with weights that leave one outcome or by
 * counting many draws.
 */
#include "engine/base/Calendar.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "game/core/tools/Circle.h"
#include "game/core/tools/HelpTools.h"
#include "game/core/tools/Interface.h"
#include "game/core/tools/MiscTools.h"
#include "game/core/tools/RaycastComparers.h"
#include "game/core/tools/TransformTools.h"
#include "game/core/values/VectorI2.h"
#include "tests/EngineTest.h"
#include "tests/Screenshots.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(MiscTools, PricesRoundToSteps)
{
    // A step is added only when the remainder exceeds half of it, so 1250 goes down and 1251 up. A
    // negative price drops its remainder towards zero: -1260 becomes -1200, not -1300.
    const std::tuple<const char*, int, int> cases[] = {
        {"1234.9", 100, 1200}, {"1250", 100, 1200}, {"1251", 100, 1300}, {"-1260", 100, -1200}, {"7", 5, 5}};
    for (auto [value, step, rounded] : cases)
        EXPECT_EQ(MiscTools::Round(*Decimal::Parse(value), step), rounded) << value;
}

TEST(MiscTools, WeightsDecide)
{
    for (int i = 0; i < 50; ++i)
    {
        // An entry of weight 0 is not drawn while another has weight. When all are 0, the index
        // draw falls back to the first entry and the value draw to the last.
        EXPECT_EQ(MiscTools::GetRandomIndex({0, 5, 0}), 1);
        EXPECT_EQ(MiscTools::GetRandomIndex({0, 0}), 0);
        EXPECT_EQ(MiscTools::GetRandomFromSeveral<char>({0, 0, 0}, {'a', 'b', 'c'}, 1)[0], 'c');
        EXPECT_EQ(MiscTools::GetRandomFromSeveral<char>({3, 0}, {'a', 'b'}, 1)[0], 'a');
    }
    // Negative weights select nothing, and the result is a zero char.
    EXPECT_EQ(MiscTools::GetRandomFromSeveral<char>({-1, -2}, {'a', 'b'}, 1)[0], 0);
    int first = 0;
    for (int i = 0; i < 1000; ++i)
        first += MiscTools::GetRandomIndex({1, 1}) == 0;
    // The standard deviation of 1000 even draws is about 16, so a margin of 100 practically never
    // fails by chance.
    EXPECT_NEAR(first, 500, 100);
}

TEST(HelpTools, AxesAndAngles)
{
    // Sensitivity 0.5 leaves the axis as it is, 0 gives 0.5 cubed = 0.125, and 1 lifts small
    // values while keeping their sign. Full deflection then ends at 0.981, not at 1.
    EXPECT_EQ(HelpTools::ApplySensitivity(0.3f, 0.5f), 0.3f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(0.5f, 0), 0.125f, 1e-6f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(-0.5f, 1), -0.814f, 0.001f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(1, 1), 0.981f, 0.001f);
    // 350 is the same direction as -10 and thus in range, but it comes back as 350 and isn't
    // wrapped.
    EXPECT_EQ(HelpTools::ClampAngle(350, -30, 30), 350);
    EXPECT_EQ(HelpTools::ClampAngle(100, -30, 30), 30);
}

TEST(Interface, FollowsTheGameWithoutItsStore)
{
    EXPECT_EQ(ClearGameFlags(Game::DustlineAmazon), Game::Dustline);
    EXPECT_EQ(ToInterface(Game::HullstormAmazon), Interface::Hullstorm);
    EXPECT_EQ(ToInterface(Game::Undefined), Interface::Undefined);
}

TEST(HelpTools, TextsAndDirections)
{
    // Each channel is scaled by 255 and cut off: 0.5 gives 127 = 7F, 0.02 gives 5 = 05.
    EXPECT_EQ(HelpTools::To2DToolKitColorFormatString({1, 0.5f, 0, 0.02f}, "^C"), "^CFF7F0005");
    EXPECT_EQ(HelpTools::MakeFirstLetterBigAndSmallAnother("dUST"), "Dust");
    EXPECT_EQ((VectorI2{3, -4}).ToString(), "<3 -4>");

    EXPECT_NEAR(HelpTools::AngleSigned({1, 0}), -90, 0.001f);
    // The height is dropped before normalising: (3, 4) has length 5, hence 0.6 and 0.8. A purely
    // vertical vector gives zero instead of a division by zero.
    EXPECT_TRUE(SameAs(GetHorizontalIdentity({3, 9, 4}), {0.6f, 0, 0.8f}));
    EXPECT_EQ(GetHorizontalIdentity({0, 5, 0}), Vec3::Zero);
    EXPECT_EQ(GetVerticalIdentity({3, -9, 4}), -Vec3::Up);
}

TEST(Circle, ContainsItsRim)
{
    const Circle circle{{1, 0}, 2};
    EXPECT_TRUE(circle.Inside({3, 0}));
    // The offset (1.5, 1.5) is about 2.12 long, just over the radius.
    EXPECT_FALSE(circle.Inside({2.5f, 1.5f}));
}

TEST(RaycastComparers, DifferInTheirTreatmentOfNaN)
{
    // The plain comparer calls NaN equal to everything, which is no valid sort order: 1 and 2
    // would both equal NaN but not each other. The other one puts NaN before all numbers.
    const std::tuple<float, float, int, int> cases[] = {
        {1, 2, -1, -1}, {2, 1, 1, 1}, {2, 2, 0, 0}, {NAN, 1, 0, -1}, {1, NAN, 0, 1}, {NAN, NAN, 0, 0}};
    for (auto [first, second, plain, total] : cases)
    {
        Hit a, b;
        a.Distance = first;
        b.Distance = second;
        EXPECT_EQ(RaycastComparer::Compare(a, b), plain) << first << " " << second;
        EXPECT_EQ(RaycastHitComparer::Compare(a, b), total) << first << " " << second;
        EXPECT_EQ(RaycastHitComparer()(a, b), total < 0);
    }
}

TEST_F(EngineTest, GameTimeStampsCountFrom1971)
{
    Start();
    Time().SetMinutesEast(180);
    // An empty date is the start of 1970, 365 days of 86,400 s before the origin.
    EXPECT_EQ(MiscTools::ConvertToUnixTimestamp({}), -31'536'000);
    EXPECT_EQ(DateText(MiscTools::TimestampToDate(60, true), "yyyy-MM-dd HH:mm"), "1971-01-01 00:01");
    EXPECT_EQ(DateText(MiscTools::TimestampToDate(60, false), "yyyy-MM-dd HH:mm"), "1971-01-01 03:01");
    EXPECT_EQ(MiscTools::UnixOrigin(), -3 * 3600);
}

TEST_F(EngineTest, AFadingAlphaSwingsBetweenItsMinimumAndOne)
{
    std::set<float> alphas;
    for (int i = 0; i < 100; ++i)
    {
        Frame();
        alphas.insert(MiscTools::GetFadingAlpha(0.5f, 0.2f, 0));
    }
    // The set is sorted, so its ends are the lowest and highest alpha seen. Frames sample the
    // swing at intervals and may miss the exact extremes, hence the tolerance.
    EXPECT_NEAR(*alphas.begin(), 0.2f, 0.01f);
    EXPECT_NEAR(*alphas.rbegin(), 1, 0.01f);
}

TEST_F(EngineTest, AScreenshotCoversTheScreenAndNeedsARenderer)
{
    content = "content";
    Start();
    // No renderer is open yet, so there is no picture.
    EXPECT_FALSE(MiscTools::GetScreenshot());
    if (!Screenshots::AreWanted())
        return;

    Screenshots screenshots;
    screenshots.Open();
    const Ref<Texture> picture = MiscTools::GetScreenshot();
    screenshots.Close();
    ASSERT_TRUE(picture);
    EXPECT_EQ((PixelSize{picture->Width(), picture->Height()}), Screen::Size());
}

TEST_F(EngineTest, TheScreenRemembersAutoRotationWithoutAWindow)
{
    Start();
    EXPECT_TRUE(Screen::IsAutoRotating());
    Screen::SetAutoRotation(false);
    EXPECT_FALSE(Screen::IsAutoRotating());
}
}
