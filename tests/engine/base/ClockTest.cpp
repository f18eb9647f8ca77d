/*
 * Moves a clock by hand and checks which readings follow at once and which wait for BeginFrame.
 */
#include "engine/base/Clock.h"

using namespace engine;

TEST(Clock, FollowsItsSteps)
{
    Clock clock(Clock::Source::Steps);
    clock.SetUtcNow({1000, 500'000'000});
    clock.SetMinutesEast(180);
    clock.Step(0.1);
    EXPECT_DOUBLE_EQ(clock.RealTime(), 0.1);   // read live
    EXPECT_EQ(clock.Time(), 0);
    clock.BeginFrame();
    EXPECT_FLOAT_EQ(clock.FrameTime(), 0.1f);
    EXPECT_NEAR(clock.Time(), 0.1, 1e-6);

    clock.BeginScene();
    clock.Scale = 0.5f;
    clock.Step(1);   // a long frame counts as 0.3 s
    clock.BeginFrame();
    // The 0.3 s times the scale of 0.5; the real frame time below keeps the whole second.
    EXPECT_FLOAT_EQ(clock.FrameTime(), 0.15f);
    EXPECT_FLOAT_EQ(clock.RealFrameTime(), 1);
    EXPECT_NEAR(clock.SceneTime(), 0.15, 1e-6);
    clock.SetInPhysics(true);
    EXPECT_FLOAT_EQ(clock.FrameTime(), 0.02f);

    // 1000.5 + 0.1 + 1 = 1001.6 s, which is 00:16 in UTC and 03:16 at 180 minutes east.
    EXPECT_EQ(clock.UtcNow().seconds, 1001);
    EXPECT_NEAR(clock.UtcNow().nanoseconds, 600'000'000, 10);
    EXPECT_EQ(clock.LocalNow().tm_hour, 3);

    clock.SetInPhysics(false);
    clock.Scale = 1e6f;
    clock.Step(0.1);
    clock.BeginFrame();
    EXPECT_FLOAT_EQ(clock.FrameTime(), 1) << "physics can't keep up with more";
}
