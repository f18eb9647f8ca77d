/*
 * Checks in which frame a routine goes on after each kind of wait, and what ends it: its caller,
 * itself, a deactivated object or an error. Walker's routines note a letter and the number of
 * frames since the Walker was made, so "d6" means that d was reached in frame 6. SetUp makes a new
 * Walker for each test, after a first frame.
 */
#include "engine/base/Clock.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
/// Notes the frames in which its routines go on.
class Walker : public Component
{
public:
    std::vector<std::string> notes;
    Run run;
    bool isOpen = false;

    void Note(const std::string& text) { notes.push_back(text + std::to_string(Time().FrameCount() - begin)); }
    int begin = Time().FrameCount();

    Routine Waits()
    {
        Note("a");
        co_await NextFrame();
        Note("b");
        co_await Seconds(0);
        Note("c");
        co_await Seconds(0.1);
        Note("d");
        co_await Until([this] { return isOpen; });
        Note("e");
    }
    Routine Part()
    {
        Note("p");
        co_await NextFrame();
        Note("q");
    }
    Routine Whole()
    {
        co_await Part();
        Note("w");
        co_await Until([] { return true; });
        Note("x");
    }
    Routine StopsItself()
    {
        // RunRoutine carries a routine up to its first wait before it returns, so this wait gives
        // the caller time to store the handle in run, which the next line needs.
        co_await NextFrame();
        StopRoutine(run);
        Note("s");
        co_await NextFrame();
        Note("never");
    }
    Routine AwaitsRun()
    {
        co_await run;
        Note("r");
    }
    Routine Fails()
    {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }

    std::string Notes()
    {
        std::string all;
        for (const std::string& note : std::exchange(notes, {}))
            all += note;
        return all;
    }
};

class RoutineTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Frame();
        walker = MakeObject("Walker").Add<Walker>();
    }
    Ref<Walker> walker;
};

TEST_F(RoutineTest, EachWaitGoesOnInItsFrame)
{
    auto run = walker->RunRoutine(walker->Waits());
    EXPECT_EQ(walker->Notes(), "a0");
    // With 0.02 s a frame, this covers frames 0 to 19. Seconds(0) ends one frame later, at 1, and
    // Seconds(0.1) five frames after that, at 6.
    EngineTest::Run(0.4);
    EXPECT_EQ(walker->Notes(), "b0c1d6");   // the frame that begins now is number 0
    EXPECT_TRUE(run.IsRunning());
    walker->isOpen = true;
    Frame();
    EXPECT_EQ(walker->Notes(), "e20");
    EXPECT_TRUE(run.IsDone());
}

TEST_F(RoutineTest, NestedRoutinesAreStoppedWithTheirCaller)
{
    walker->RunRoutine(walker->Whole());
    Frame();
    // A condition that already holds costs no frame, so x follows w at once.
    EXPECT_EQ(walker->Notes(), "p0q0w0x0");

    Routine whole = walker->Whole();
    auto run = walker->RunRoutine(whole);
    walker->StopRoutine(run);
    Frame();
    EXPECT_EQ(walker->Notes(), "p1");
    EXPECT_FALSE(run.IsDone());
    walker->RunRoutine(whole);   // goes on where it stood
    EXPECT_EQ(walker->Notes(), "q2w2x2");
}

TEST_F(RoutineTest, ARunMayEndItselfAndThoseWhoAwaitItNeverGoOn)
{
    walker->run = walker->RunRoutine(walker->StopsItself());
    walker->RunRoutine(walker->AwaitsRun());
    EngineTest::Run(0.1);
    // After stopping itself the routine still runs on to its next wait, hence the s. A stopped run
    // is never done, so r isn't noted.
    EXPECT_EQ(walker->Notes(), "s0");

    walker->run = walker->RunRoutine(walker->Part());
    walker->RunRoutine(walker->AwaitsRun());
    EngineTest::Run(0.1);
    EXPECT_EQ(walker->Notes(), "p5q5r5");
}

TEST_F(RoutineTest, DeactivationEndsRoutinesButNotTimedCalls)
{
    auto run = walker->RunRoutine(walker->Part());
    walker->CallAfter(0, [walker = &*walker] { walker->Note("call"); });
    walker->CallEvery(
        0.02, 0.04, [walker = &*walker] { walker->Note("every"); }, "key");
    EXPECT_EQ(walker->Notes(), "p0");
    walker->Here().SetActive(false);
    walker->RunRoutine(walker->Part());   // refused
    EngineTest::Run(0.12);
    // The six frames are 0 to 5. The first repeated call is due after 0.02 s, still in frame 0,
    // and the others follow every 0.04 s, in frames 2 and 4.
    EXPECT_EQ(walker->Notes(), "call0every0every2every4");
    EXPECT_TRUE(walker->IsCallPending("key"));
    walker->CancelCalls("key");
    EngineTest::Run(0.1);
    EXPECT_EQ(walker->Notes(), "");
    EXPECT_FALSE(run.IsRunning());
}

TEST_F(RoutineTest, AnErrorEndsOnlyItsRoutine)
{
    Expect("broken");
    auto broken = walker->RunRoutine(walker->Fails());
    walker->RunRoutine(walker->Part());
    Frame();
    EXPECT_EQ(walker->Notes(), "p0q0");
    EXPECT_FALSE(broken.IsRunning());
    EXPECT_FALSE(broken.IsDone());
}
}
