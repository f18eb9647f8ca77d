/*
 * Pins down the conventions of the maths: how rotations turn, how angles are read back, and how
 * steps, springs and rounding behave at their limits. Angles are in degrees and stand in a Vec3 as
 * pitch, yaw and roll. Results that pass through rotations are compared with a tolerance, while a
 * goal that is reached by a plain step must be hit exactly.
 */
#include "engine/base/maths/Math.h"

using namespace engine;

namespace
{
void ExpectNear(Vec3 value, Vec3 wanted, float tolerance = 1e-4f)
{
    EXPECT_LT(Distance(value, wanted), tolerance) << value << " instead of " << wanted;
}
}

TEST(Math, TurnsTheAgreedWay)
{
    ExpectNear(Rotation::FromAngles({0, 90, 0}) * Vec3::Forward, Vec3::Right);   // yaw turns z towards x
    ExpectNear(Rotation::FromAngles({90, 0, 0}) * Vec3::Forward, -Vec3::Up);   // pitch looks down
    ExpectNear(Rotation::FromAngles({0, 0, 90}) * Vec3::Right, Vec3::Up);
    // Roll first, yaw last.
    ExpectNear(Rotation::FromAngles({0, 90, 90}) * Vec3::Right, Vec3::Up);
    // Pitch tips Up to Forward, then yaw turns that to Right. With yaw first, Up would stay as it
    // was and end at Forward.
    ExpectNear(Rotation::FromAngles({90, 90, 0}) * Vec3::Up, Vec3::Right);
}

TEST(Math, ReadsAnglesBack)
{
    // At a pitch of 90 or 270, yaw and roll turn about the same axis and can't be told apart.
    // Those cases have no roll, as the whole turn is read back as yaw.
    const Vec3 cases[] = {{0, 0, 0}, {10, 20, 30}, {350, 200, 100}, {45, 359, 180}, {90, 40, 0}, {270, 300, 0}};
    for (Vec3 angles : cases)
        ExpectNear(Rotation::FromAngles(angles).Angles(), angles, 0.06f);
}

TEST(Math, FacesADirection)
{
    const Vec3 directions[] = {
        {0, 0, 5}, {1, 0, 0}, {0, 0, -1}, {-1, 0.5f, 0.3f}, {0, 1, 0}, {0, -1, 0}, {-0.2f, -3, -2}};
    for (Vec3 forward : directions)
    {
        Rotation turn = Rotation::Facing(forward);
        ExpectNear(turn * Vec3::Forward, Normalised(forward));
        // Straight up and straight down leave the choice of Up open, but it may not point below
        // the horizon.
        EXPECT_GE((turn * Vec3::Up).y, -1e-4f) << forward;
        EXPECT_NEAR(Dot(turn, turn), 1, 1e-4f);
        ExpectNear(Rotation::Between(Vec3::Right, forward) * Vec3::Right, Normalised(forward));
    }
    EXPECT_EQ(Rotation::Facing({}), Rotation());
}

TEST(Math, MeasuresAngles)
{
    EXPECT_NEAR(Angle(Vec3::Up, Vec3{0, 1, 1}), 45, 1e-4f);
    EXPECT_EQ(Angle(Vec3(), Vec3::Up), 0);
    EXPECT_NEAR(SignedAngle(Vec3::Forward, Vec3::Right, Vec3::Up), 90, 1e-4f);
    EXPECT_NEAR(SignedAngle(Vec3::Right, Vec3::Forward, Vec3::Up), -90, 1e-4f);
    EXPECT_EQ(SignedAngle(Vec3(), Vec3::Forward, Vec3::Up), 0);
    EXPECT_FLOAT_EQ(AngleDifference(350, 10), 20);
    EXPECT_FLOAT_EQ(AngleDifference(10, 350), -20);
    EXPECT_FLOAT_EQ(AngleDifference(0, 180), 180);
    EXPECT_FLOAT_EQ(AngleDifference(180, 0), 180);
    EXPECT_NEAR(Angle(Rotation::FromAngles({0, 10, 0}), Rotation::FromAngles({0, 350, 0})), 20, 0.01f);
}

TEST(Math, StopsAtTheGoal)
{
    EXPECT_EQ(StepTowards(1.f, 3.f, 1.5f), 2.5f);
    EXPECT_EQ(StepTowards(1.f, -3.f, 9.f), -3.f);
    EXPECT_EQ(StepTowards(Vec3(), {0, 0, 2}, 5), (Vec3{0, 0, 2}));
    // Both limits apply at once: 30 degrees of the 90, and 1 of the 2 by which the length has to
    // grow.
    ExpectNear(
        TurnTowards(Vec3::Forward, Vec3::Right * 3, 30, 1), Rotation::FromAngles({0, 30, 0}) * Vec3::Forward * 2);
    ExpectNear(TurnTowards(Vec3::Forward, Vec3::Right, 100, 1), Vec3::Right);
    Rotation half = TurnTowards(Rotation(), Rotation::FromAngles({0, 90, 0}), 45);
    EXPECT_TRUE(SameAs(half, Rotation::FromAngles({0, 45, 0})));
}

TEST(Math, ApproachesLikeACriticallyDampedSpring)
{
    float speed = 0;
    // The rate of the spring is 2 / 0.5 = 4, so after a time t the distance left is 10 * (1 + 4t)
    // * exp(-4t). With t = 0.1 that is 14 * exp(-0.4).
    EXPECT_NEAR(Approach(0.f, 10.f, speed, 0.5f, 0.1f), 10 - 14 * std::exp(-0.4f), 1e-4f);
    EXPECT_NEAR(speed, 16 * std::exp(-0.4f), 1e-3f);

    float place = 0;
    speed = 0;
    for (int i = 0; i < 200; ++i)
    {
        float next = Approach(place, 10.f, speed, 0.5f, 0.02f);
        ASSERT_GE(next, place);
        ASSERT_LE(next, 10.0001f);
        place = next;
    }
    EXPECT_NEAR(place, 10, 0.001f);
    EXPECT_EQ(Approach(3.f, 3.f, speed = 0, 0, 0), 3);   // no time at all
}

TEST(Math, RoundsAndCutsWithinTheLimits)
{
    // Rounded takes a half to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. Cut drops the
    // fraction. Beyond the range of int both stop at its limit, and NaN gives 0.
    const std::tuple<double, int, int> cases[] = {{2.5, 2, 2}, {3.5, 4, 3}, {-2.5, -2, -2}, {-2.7, -3, -2},
        {1e20, INT_MAX, INT_MAX}, {-1e20, INT_MIN, INT_MIN}, {std::nan(""), 0, 0}};
    for (auto [number, rounded, cut] : cases)
    {
        EXPECT_EQ(Rounded(number), rounded) << number;
        EXPECT_EQ(Cut(number), cut) << number;
    }
    EXPECT_EQ(CutLong(9.3e18), INT64_MAX);
}

TEST(Math, RepeatsAlsoBelowZero)
{
    EXPECT_FLOAT_EQ(Repeat(-30, 360), 330);
    EXPECT_FLOAT_EQ(Repeat(720, 360), 0);
    // In float, 360 - 1e-9 is 360 again, so merely adding the length would break the rule that the
    // result stays below it.
    EXPECT_LT(Repeat(-1e-9f, 360), 360);
}

TEST(Math, TellsNearlyEqualFromEqual)
{
    EXPECT_EQ(Normalised(Vec3{1e-6f, 0, 0}), Vec3());
    EXPECT_TRUE(SameAs(Vec3{1, 0, 0}, Vec3{1.000005f, 0, 0}));
    EXPECT_FALSE((Vec3{1, 0, 0} == Vec3{1.000005f, 0, 0}));
    EXPECT_FALSE(SameAs(Vec3{1, 0, 0}, Vec3{1.0001f, 0, 0}));
}
