/*
 * Plays a newcomer by looking at the screen and answering it. Station turns the open windows, the
 * lesson or the coach into a short name, Act does one fitting thing for that name, and GoTo
 * repeats the two until the goal appears or time runs out. Driving helpers hold keys, sticks or
 * fingers down across frames, so LetGo must release them before the next screen is dealt with. The
 * fields hasGamepad, hasTouchScreen and skipsLessons choose the manner and may be changed between
 * calls.
 */
#include "tests/game/road/NewcomerRoadTest.h"

#include "engine/base/Format.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Key.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/battle/bases/TeamBase.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/progression/lessons/BattleTutorial.h"
#include "game/progression/lessons/CheckPoint.h"
#include "game/progression/tutorial/TutorStep.h"
#include "game/progression/tutorial/TutorStepType.h"
#include "game/ui/framework/core/ICoach.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;
using namespace KV;

NewcomerRoadTest::NewcomerRoadTest()
{
    // SaveUpForTwinfork turns this on again for players who are past the beginning.
    serverOptions.ReadyPlayers = false;
    SetOption("GameData", "battleDuration", 45);
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);   // as shipped: their window is on the way
    SetBots(3);
}

// Null when no tutorial is active or it has no current step. Ask again after running frames, since
// the step may have changed.
const TutorStep* NewcomerRoadTest::Lesson()
{
    Ref<BattleTutorial> tutorial = FindFirst<BattleTutorial>(Inactive::Skip);
    return tutorial ? tutorial->CurrentStep() : nullptr;
}

Ref<VNController> NewcomerRoadTest::PointedAt()
{
    const Ref<ICoach> coach = NIMBOManager::FindWindow<ICoach>(KELWindow::Tutorial);
    if (!coach)
        return {};
    // Several controls can carry the awaited id; the lifted one is known by its parent, the
    // coach's window. Until it is lifted the result is empty, and Station reports that there is
    // nothing to do yet.
    for (const Ref<VNController>& control : NIMBOTools::GetTutorialController(coach->AwaitedElement()))
        if (control->Here().Parent() == Ref(View(KELWindow::Tutorial).Here()))
            return control;
    return {};
}

Ref<VNController> NewcomerRoadTest::ControlOf(int tutorialID)
{
    for (const Ref<VNController>& control : NIMBOTools::GetTutorialController(tutorialID))
        if (control->Here().IsActiveInTree())
            return control;
    return {};
}

// The first match wins, so the order is the rule: windows that lie over others are asked first. A
// MessageBox above the coach gives "MessageBox", and the coach is named once it has gone.
std::string NewcomerRoadTest::Station()
{
    using enum KELWindow;
    for (KELWindow window : {MessageBox, License, Login, RankUp, DailyBonus, BattleResult, EndBattle, UnitSelection,
             RateGame, AdvertisingModule, Notification})
        if (IsOpen(window))
            return NameOf(window);
    // The loader takes a key once its prompt has a text; before that he just waits.
    if (IsOpen(Loader))
        return View(Loader, "Prompt").GetWidget("Text")->Content().empty() ? "" : "Loader";
    if (const TutorStep* lesson = Lesson())
        return "lesson-" + lesson->StepName;
    if (IsOpen(Tutorial))
    {
        const Ref<VNController> control = PointedAt();
        return control ? Format("coach-{0}", control->TutorialID()) : "";
    }
    // Before the battle is on, or while he has no unit, there is nothing to steer.
    if (Service<ISceneManager>().InBattle())
        return Battle().BattleIsOn() && Battle().CurrentUnit() ? "battle" : "";
    if (IsOpen(TavroTree) || IsOpen(Shop) || IsOpen(Ranks))
        return "page";
    return IsOpen(Hangar) && IsOpen(PanelBot) && !IsOpen(MatchMaker) ? "hangar" : "";
}

std::string NewcomerRoadTest::CoachLine(const std::string& station)
{
    // Empty for other stations, which are therefore told apart by name alone.
    return station.starts_with("coach") ? View(KELWindow::Tutorial).GetWidget("Text")->Content() : "";
}

// Both the limit and the clock are real time. A goal that is already the last noted station
// returns at once and isn't noted again. In the free hangar nothing is pressed, so a goal beyond
// it must open by itself.
void NewcomerRoadTest::GoTo(const std::string& goal, double seconds)
{
    const double end = Time().RealTime() + seconds;
    while (Time().RealTime() < end)
    {
        const std::string station = Station();
        if (!station.empty() && (way.empty() || way.back() != station || m_coachLine != CoachLine(station)))
        {
            LetGo();
            Run(station.starts_with("lesson") ? 1.6 : 0.8);
            // A window that was merely passing by is gone after the pause and isn't noted; the
            // screen is read afresh.
            if (Station() != station)
                continue;
            way.push_back(station);
            m_coachLine = CoachLine(station);
            Picture(Format("way-{0:00}-{1}", int(way.size()), station));
            if (atEachStation)
            {
                atEachStation(station);
                // The callback may have changed the screen, so it is read again before acting. If
                // the station still stands it counts as known now, and the goal is checked.
                continue;
            }
        }
        if (station == goal)
            return LetGo();
        Act(station);
    }
    Picture("dead-end");
    throw std::runtime_error("no way to " + goal + " after " + testing::PrintToString(way));
}

// Does one thing and returns. Lessons and battles normally take one frame, so the steering is
// corrected from frame to frame; other stations get a second to respond. A lesson station needs a
// current lesson, because it is dereferenced here.
void NewcomerRoadTest::Act(const std::string& station)
{
    if (station.starts_with("lesson"))
        return skipsLessons ? SkipLessons() : Learn(*Lesson());
    if (station == "battle")
        return Fight();
    if (hasGamepad)
        ActWithGamepad(station);
    else if (station == "Loader")
        Press(Key::J);
    else if (station == "License")
        for (const char* path : {"Ticket/Tick", "Ticket/Accept"})
        {
            Click(View(KELWindow::License, path));
            Run(0.4);
        }
    else if (station == "Login")
    {
        Click(*View(KELWindow::Login).Here().Find("Form/Name/Input"));
        View(KELWindow::Login).Here().Find("Form/Name/Input/Field")->Get<TextField>()->SelectAll();
        // The name comes from the device, so different players usually differ: "player-12" is
        // typed whole, "player-1234" as "player-123".
        Type(device.substr(0, 10));
        Run(0.3);
        Click(View(KELWindow::Login, "Form/Confirm"));
    }
    else if (station.starts_with("coach"))
        Click(PointedAt()->View());
    else if (station == "EndBattle")
    {
        // The way out appears after a while. Until then only time passes, and GoTo calls again.
        if (const std::string leave = KELGUI::Localize("UI_Battle_ToHangar"); ShowsText(KELWindow::EndBattle, leave))
            ClickText(KELWindow::EndBattle, leave);
    }
    else if (station == "UnitSelection")
        Press(Key::Space);
    else if (!station.empty() && station != "hangar")
        Press(Key::Esc);
    Run(station.empty() ? 0.1 : 1);
}

void NewcomerRoadTest::ActWithGamepad(const std::string& station)
{
    // Walks the focus to the control and confirms it, without the pointer.
    auto use = [this](KELWindow window, const char* path) {
        PressPad(PadButton::Up);   // shows the focus frame
        MoveFocusTo(View(window, path).Here());
        PressPad(PadButton::A, 0.5);
    };
    if (station == "License")
    {
        use(KELWindow::License, "Ticket/Tick");
        use(KELWindow::License, "Ticket/Accept");
    }
    else if (station == "Login")
        use(KELWindow::Login, "Form/Other");
    else if (station == "AdvertisingModule" || station == "BattleResult" || station == "page")
        PressPad(PadButton::Start);
    else if (!station.empty() && station != "hangar")
        PressPad(PadButton::A);
}

void NewcomerRoadTest::SkipLessons()
{
    Keyboard::Set(Key::LeftAlt, true);   // frees the mouse while he drives
    Run(0.1);
    // The task window may be closed for a moment. Then nothing is clicked, and GoTo tries again on
    // its next pass.
    if (IsOpen(KELWindow::BattleTutorialTask))
        ClickText(KELWindow::BattleTutorialTask, KELGUI::Localize("UI_Battle_SkipLesson"));
    Keyboard::Set(Key::LeftAlt, false);
    Run(1);
}

void NewcomerRoadTest::ClickAround(const std::string& station)
{
    for (Vec2 place : {Vec2{1700, 700}, Vec2{100, 900}, Vec2{960, 1050}})
    {
        Pointer::MoveTo(place);
        Pointer::Set(0, true);
        // The button must stay down for a frame, or the game would never see the press.
        Frame();
        Pointer::Set(0, false);
        Run(0.3);
    }
    if (station.starts_with("coach"))
        for (Key key : {Key::Esc, Key::Space, Key::Tab, Key::Enter})
            Press(key);
}

void NewcomerRoadTest::Fight()
{
    Fire(true);
    if (const std::vector<Unit> enemies = Enemies(); !enemies.empty())
        SteerTo(enemies[0]->Position());
    Frame();
}

void NewcomerRoadTest::Learn(const TutorStep& lesson)
{
    const std::vector<Unit> enemies = Enemies();
    if (hasGamepad && lesson.Dark)
    {
        // The name is copied, since the press can replace the current step.
        const std::string line = lesson.StepName;
        PressPad(PadButton::A);
        EXPECT_TRUE(!Lesson() || Lesson()->StepName != line) << "A doesn't end the line " << line;
        return;
    }
    Fire(lesson.StepType == TutorStepType::Attack);
    if (!lesson.Dark && IsStuck())
        TurnAway();
    // A ring comes first, then the arm, then the first enemy. With none of them the steering stays
    // as it was.
    if (Ref<CheckPoint> ring = FindFirst<CheckPoint>(Inactive::Skip))
        SteerTo(ring->Position());
    else if (lesson.StepType == TutorStepType::CapturingWithAlly)
        PushArm();
    else if (!enemies.empty())
        SteerTo(enemies[0]->Position());
    Frame();
}

// The rest place moves along whenever he gets more than 2 metres from it, which restarts the
// clock. At 0.4 metres a second he covers 1.6 in 4 seconds and counts as stuck; at 1 metre a
// second he doesn't. Circling on the spot counts as stuck too.
bool NewcomerRoadTest::IsStuck()
{
    constexpr float metres = 2;
    constexpr double seconds = 4;
    if (Distance(Me().Position(), m_restPlace) > metres)
    {
        m_restPlace = Me().Position();
        m_restStart = Time().Time();
    }
    return Time().Time() - m_restStart > seconds;
}

void NewcomerRoadTest::TurnAway()
{
    const double end = Time().Time() + 1;
    while (Time().Time() < end && Lesson())
    {
        // The goal is taken anew from his present left in each frame, so he keeps turning.
        SteerTo(Me().Position() - Me().Transform()->Right());
        Frame();
    }
    // Gives him another 4 seconds to get away; otherwise the next call would turn him again at
    // once.
    m_restStart = Time().Time();
}

// Sets a state that lasts until the next call or LetGo. Firing on a touch screen needs the fire
// button to be active, as its place is read here.
void NewcomerRoadTest::Fire(bool isFiring)
{
    if (hasGamepad)
        Gamepads::Set(PadAxis::RightTrigger, isFiring);
    else if (!hasTouchScreen)
        Pointer::Set(0, isFiring);
    else if (isFiring)
        Touches::Set(firingFinger, PixelOf(ControlOf(fireButton)->Here()));
    else
        Touches::Lift(firingFinger);
}

void NewcomerRoadTest::DragStick(Vec3 heading)
{
    constexpr float reach = 120;   // pixels
    // The middle is measured once per touch, before the finger moves, and all drags refer to it.
    // LetGo forgets it, so the next drag puts the finger down anew.
    if (!m_stickMiddle)
    {
        m_stickMiddle = PixelOf(*ControlOf(steeringStick)->Here().Find("Stick"));
        Touches::Set(steeringFinger, *m_stickMiddle);
        Run(0.1);
    }
    // The ground direction becomes an offset in pixels: a heading of (0.6, 0, 0.8) moves the
    // finger by 72 and 96.
    Touches::Set(steeringFinger, *m_stickMiddle + Vec2{heading.x, heading.z} * reach);
}

void NewcomerRoadTest::SteerTo(Vec3 goal)
{
    const Vec3 ahead = Me().Transform()->Forward(), way = goal - Me().Position();
    if (hasTouchScreen)
        return DragStick(Normalised(way));
    // The signed angle on the ground from his heading to the goal, positive to the right: facing
    // (0, 0, 1) with the goal at (1, 0, 0) gives a quarter turn, so D. Height plays no part.
    const float angle = std::atan2(ahead.z * way.x - ahead.x * way.z, ahead.x * way.x + ahead.z * way.z);
    // The stick is fully over from a sixth of a radian, about 9.5 degrees, and eases off below
    // that.
    if (hasGamepad)
        return Gamepads::Set(PadAxis::LeftX, std::clamp(angle * 6, -1.f, 1.f));
    // Within 0.08 radians, about 4.6 degrees, neither key is held, which keeps him from swaying
    // between them.
    Keyboard::Set(Key::D, angle > 0.08f);
    Keyboard::Set(Key::A, angle < -0.08f);
}

void NewcomerRoadTest::PushArm()
{
    const SceneObject& spot = *FindFirst<TeamBase>(Inactive::Skip)->Here().Find("Arm/PushPoint");
    const Vec3 side = spot.Position() - spot.Forward() * 2.5f + spot.Right();   // the spot lies beyond the arm
    // How far he is past the side point along the spot's forward direction; negative while he is
    // still before it.
    const float ahead = Dot(Me().Position() - side, spot.Forward());
    // Two limits keep him from changing his mind midway. At 3 he is past the arm and turns back,
    // and he goes on so until -18; from there he attacks until he is beyond 1. At -10 he therefore
    // continues whichever he was doing.
    m_isRunningUp = ahead > (m_isRunningUp ? -18 : 1);
    // In the attack he aims 7 ahead of himself on the line, which draws him onto it, but no
    // farther than 2: at -19 the goal is -12, at 0 it is 2.
    SteerTo(side + spot.Forward() * (m_isRunningUp ? -30 : std::min(ahead + 7, 2.f)));
}

// Releases the inputs of all three devices, whichever is in use, and runs a frame so that the game
// notices.
void NewcomerRoadTest::LetGo()
{
    Keyboard::Set(Key::A, false);
    Keyboard::Set(Key::D, false);
    Pointer::Set(0, false);
    Gamepads::Set(PadAxis::LeftX, 0);
    Gamepads::Set(PadAxis::RightTrigger, 0);
    Touches::Lift(firingFinger);
    Touches::Lift(steeringFinger);
    m_stickMiddle.reset();
    Frame();
}

void NewcomerRoadTest::Begin()
{
    StartServer();
    StartGame();
    // Seeded last, so that random numbers drawn during the start don't shift the sequence the test
    // gets. Tests that call StartGame themselves don't get this.
    Random::Global().Seed(seed);
}

void NewcomerRoadTest::ExpectFreeHangar()
{
    do
    {
        GoTo("hangar");
        // A window may still open shortly after the hangar seems free. Then the way goes on
        // through it and the wait begins again.
        Run(2);
    } while (Station() != "hangar");
    ClickText(KELWindow::Hangar, KELGUI::Localize("UI_Tasks"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::Tasks, 2)) << testing::PrintToString(way);
    Run(0.5);
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::Tasks, 2));
}

// Callers use this before StartServer and may edit the same table further. Taking off the last
// vehicle relies on the Twinfork standing at the end of the list.
void NewcomerRoadTest::SaveUpForTwinfork(int slots, int gold)
{
    serverOptions.ReadyPlayers = true;
    EditTable("rules", [&](Json& rules) {
        Json& ready = rules.At("readyPlayer");
        ready.At("vehicles").Items().pop_back();   // the Twinfork is not researched yet
        ready.At("record").Set("TavroSlots", slots);
        ready.At("record").Set("Gold", gold);
        ready.At("record").Set("Silver", 10'000);
        ready.At("record").Set("ExperiencePoints", 2'000);
    });
}
