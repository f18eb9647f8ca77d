/*
 * Checks three jobs that run over several frames: endless routines grouped by owner, pictures
 * fetched from a local web server, and tasks queued in a scheduler. Routines and tasks append
 * letters to one shared log, so its text shows who ran, how often and in what order. The picture
 * test counts callbacks instead and steps frames until each answer has arrived.
 */
#include "game/core/bus/RoutineManager.h"

#include "engine/render/Texture.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/TasksSheduler.h"
#include "tests/GameTest.h"
#include "tests/engine/net/WebServer.h"

using namespace engine;
using namespace KV;

namespace
{
struct RoutineManagerTest : GameTest
{
    // Static, because the coroutine and Word write to it without a fixture at hand. It therefore
    // outlives each test, and SetUp has to clear it.
    static inline std::string log;
    static Routine Say(std::string word)
    {
        // The wait stands in the loop's step, so the word is written once before the first wait
        // and then once per frame.
        for (;; co_await NextFrame())
            log += word;
    }

    void SetUp() override
    {
        GameTest::SetUp();
        log.clear();
        manager = Make<RoutineManager>();
    }
    // Counts frames of 0.02 seconds. What was written before the call is dropped, so only these
    // frames are heard.
    std::string HeardIn(int frames)
    {
        log.clear();
        Run(frames * 0.02);
        return log;
    }

    Ref<RoutineManager> manager;
    Ref<Object> first = New<SenderBase>();
    Ref<Object> second = New<SenderBase>();
};

TEST_F(RoutineManagerTest, EachOwnerHasOneRunOfARoutineAndStopsOnlyItsOwn)
{
    Routine a = Say("a");
    manager->StartStaticRoutine(first, a);
    manager->StartStaticRoutine(first, a);
    manager->StartStaticRoutine(first, Say("b"));
    manager->StartStaticRoutine(second, Say("c"));
    // The second start of the same routine for the same owner adds no run, or "a" would sound
    // twice per frame.
    EXPECT_EQ(HeardIn(2), "abcabc");

    manager->StopStaticRoutine(first, a);
    EXPECT_EQ(HeardIn(1), "bc");
    manager->StartStaticRoutine(first, a);
    // A restarted routine goes to the end of the order.
    EXPECT_EQ(HeardIn(1), "bca");
    manager->StopAllStaticRoutines(first);
    EXPECT_EQ(HeardIn(1), "c");

    second = nullptr;   // the routine outlives its owner
    EXPECT_EQ(HeardIn(1), "c");
}

TEST_F(RoutineManagerTest, PicturesComeFromTheWeb)
{
    std::vector<Ref<Sprite>> loaded;
    auto load = [&](const std::string& url) {
        manager->SetSpriteByURL(url, [&](const Ref<Sprite>& sprite) { loaded.push_back(sprite); });
    };
    // An empty address is answered within the call, with a null sprite and without a request.
    load("");
    ASSERT_EQ(loaded.size(), 1u);
    EXPECT_FALSE(loaded[0]);

    WebServer web;
    // Two pixels of four bytes each make the 8 bytes.
    std::string png = EncodePng(2, 1, std::vector<uint8_t>(8, 255));
    std::string length = "Content-Length: " + std::to_string(png.size()) + "\r\n\r\n";
    const std::pair<const char*, bool> cases[] = {{"HTTP/1.1 200 OK\r\n", true}, {"HTTP/1.1 404 Not Found\r\n", false}};
    for (auto [status, isPicture] : cases)
    {
        load(web.url + "/face.png");
        web.Take();
        // The empty address left one entry but no request, so the request's index is one less than
        // the number of results.
        web.Answer(loaded.size() - 1, status + length + png);
        for (size_t before = loaded.size(); loaded.size() == before;)
            Frame();
        // The 404 answer carries the same valid picture, so only the status can make the sprite
        // null.
        EXPECT_EQ(bool(loaded.back()), isPicture) << status;
    }
    EXPECT_EQ(loaded[1]->Size(), Vec2(2, 1));
}

// Writes its letter, waits a frame and writes it again, so tasks that overlap would mix their
// letters.
struct Word final : Sheduler::Task
{
    explicit Word(char letter) : letter(letter) {}
    Routine Run() override
    {
        RoutineManagerTest::log += letter;
        co_await NextFrame();
        RoutineManagerTest::log += letter;
    }
    char letter;
};

TEST_F(RoutineManagerTest, TasksRunOneAfterAnother)
{
    auto& sheduler = Make<Sheduler::TasksSheduler>();
    for (char letter : {'a', 'b', 'c'})
        sheduler.Shedule(New<Word>(letter));
    Run(0.2);
    EXPECT_EQ(log, "aabbcc");

    log.clear();
    // Has to be written before Create reads it.
    Write("resources/Pair.object.json", R"({ "TasksSheduler": { "maxParallelTasks": 2 } })");
    Ref<Sheduler::TasksSheduler> pair = Services::Active().Create("Pair")->Get<Sheduler::TasksSheduler>();
    for (char letter : {'a', 'b', 'c'})
        pair->Shedule(New<Word>(letter));
    // With two places, a and b start inside Shedule before any frame passes, while c waits for one
    // of them to end.
    EXPECT_EQ(log, "ab");
}
}
