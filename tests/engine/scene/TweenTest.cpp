/*
 * Plays tweens on one float, frame by frame, and compares it with a linear course. To() builds
 * each tween from a getter and a setter on `value`, while `done` counts the OnDone calls, so a
 * test sees both where a tween stands and whether it ended.
 */
#include "engine/scene/Tween.h"
#include "engine/base/Clock.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
class TweenTest : public EngineTest
{
protected:
    void SetUp() override { Frame(); }

    Tween To(float goal, double duration)
    {
        return Tween::To<float>([this] { return value; }, [this](float v) { value = v; }, goal, duration)
            .Ease(Ease::Linear);
    }

    float value = 0;
    int done = 0;
};

TEST_F(TweenTest, ItStartsFromTheValueAtItsOwnStart)
{
    To(10, 1).Delay(0.5).OnDone([this] { ++done; });
    Run(0.4);
    value = 4;
    // The start value is read when the delay ends, at 0.5. At 1.0 half the length is over: 4 + (10
    // - 4) / 2 = 7.
    Run(0.6);
    EXPECT_NEAR(value, 7, 0.01);
    EXPECT_EQ(done, 0);
    Run(0.6);
    EXPECT_EQ(value, 10);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, KillStopsWhereItStandsAndCompleteJumpsToTheEnd)
{
    Tween killed = To(10, 1).OnDone([this] { ++done; });
    Run(0.5);
    killed.Kill();
    killed.Kill();
    Run(1);
    EXPECT_NEAR(value, 5, 0.01);
    EXPECT_EQ(done, 0);

    To(20, 1).Named("a_B").OnDone([this] { ++done; });
    EXPECT_EQ(Tweens::Playing(), (std::vector<std::string>{"a_B"}));
    Tweens::Complete("a_B");
    EXPECT_EQ(value, 20);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, LengthZeroCompletesAlsoWhileTimeStands)
{
    Time().Scale = 0;
    To(3, 0).OnDone([this] { ++done; });
    To(9, 1);
    Frame();
    EXPECT_EQ(value, 3);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, LoopsGoBackAndForth)
{
    To(10, 0.1).Loops(2, Loop::BackAndForth);
    Run(0.1);
    EXPECT_NEAR(value, 10, 0.01);
    Run(0.2);
    EXPECT_NEAR(value, 0, 0.01);
}

TEST_F(TweenTest, ASequencePlaysOneAfterAnotherAtItsOwnPace)
{
    Sequence sequence =
        Sequence("s").Pause(0.1).Append(To(10, 0.2)).Append(To(0, 0.2)).TimeScale(0.5).OnDone([this] { ++done; });
    // Duration() is 0.1 + 0.2 + 0.2 in the sequence's own time. At half pace 0.4 seconds count as
    // 0.2, which is the middle of the first tween.
    EXPECT_NEAR(sequence.Duration(), 0.5, 1e-6);
    Run(0.4);
    EXPECT_NEAR(value, 5, 0.01);
    Run(0.7);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(done, 1);

    value = 5;
    // Restart puts back the 0 from which the first tween began, not the 5 just written.
    sequence.Restart();
    EXPECT_EQ(value, 0);
    Run(0.6);
    EXPECT_NEAR(value, 10, 0.01);
}

TEST_F(TweenTest, ItEndsSilentlyWithItsObject)
{
    Ref<SceneObject> object = MakeObject("O");
    To(10, 1).Bound(*object).OnDone([this] { ++done; });
    Destroy(object);
    Run(2);
    EXPECT_LT(value, 1);
    EXPECT_EQ(done, 0);
}
}
