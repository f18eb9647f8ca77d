/*
 * Runs a script from the standard input, one command at a time, on top of the normal frames.
 * StepFrame reads what has arrived, cuts off one line and starts Perform as a routine; until that
 * ends, no further line is taken. Perform leaves its result in m_answer, which the helper routines
 * may replace, and prints it at the end. Errors logged meanwhile are gathered by a handler and
 * handed out with the state.
 */
#include "game/devtools/script/ScriptedPlayer.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/LiveObjects.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "game/devtools/script/BattleProbe.h"
#include "game/devtools/script/ScreenProbe.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"

#include <poll.h>
#include <unistd.h>

using namespace engine;

namespace KV
{
namespace
{
constexpr double longestWindowWait = 400;   // seconds
constexpr double longestButtonWait = 60;

// A name that is no key becomes Key::None instead of failing.
void SetKey(const std::string& name, bool isDown)
{
    if (name == "Fire")
        Pointer::Set(0, isDown);
    else
        Keyboard::Set(Parse<Key>(name).value_or(Key::None), isDown);
}

KELWindow WindowNamed(const std::string& name) { return Parse<KELWindow>(name).value_or(KELWindow::None); }

float NumberOf(const std::string& word) { return std::strtof(word.c_str(), nullptr); }

Json Failure(const std::string& why) { return Json::Object({{"failed", why}}); }
}

void ScriptedPlayer::StepCreate()
{
    m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        if (line.kind == LogKind::Error)
            m_errors.Add(line.text);
        // Passing the line on keeps the other log handlers working.
        next(line);
    });
}

// The handler holds a pointer to this object, so it must not outlive it.
void ScriptedPlayer::StepDestroy() { Log::RemoveHandler(m_logHandler); }

void ScriptedPlayer::StepFrame()
{
    const auto now = std::chrono::steady_clock::now();
    // In the first frame there is no earlier time, so now is compared with itself and counts as
    // zero.
    m_longestFrame = std::max<std::chrono::duration<double>>(m_longestFrame, now - m_lastFrame.value_or(now));
    m_lastFrame = now;
    // Placed before the test for a running command, so that the vehicle is also held during long
    // commands such as wait or track.
    if (m_holdVehicle)
        m_holdVehicle();
    if (m_command.IsRunning())
        return;
    ReadInput();
    size_t end = m_input.find('\n');
    // The program quits only when the input has ended and no complete line is left, so lines that
    // were already read are still performed.
    if (end == std::string::npos)
        return m_hasInputEnded ? App::Quit() : void();
    std::string line = m_input.substr(0, end);
    m_input.erase(0, end + 1);
    if (!line.empty() && !line.starts_with('#'))
        m_command = RunRoutine(Perform(line));
}

void ScriptedPlayer::ReadInput()
{
    // A timeout of zero makes poll return at once; read is called only when it won't block, and
    // the frame is not held up.
    for (pollfd input{STDIN_FILENO, POLLIN, 0}; !m_hasInputEnded && poll(&input, 1, 0) > 0;)
    {
        char bytes[4096];
        ssize_t size = read(STDIN_FILENO, bytes, sizeof bytes);
        m_hasInputEnded = size <= 0;
        // At the end a line break is added, so that a last line without one is performed as well.
        m_input += m_hasInputEnded ? std::string_view("\n") : std::string_view(bytes, size_t(size));
    }
}

// The line is taken by value because the routine goes on after the caller's string is gone.
Routine ScriptedPlayer::Perform(std::string line)
{
    std::string command, first, second;
    std::istringstream(line) >> command >> first >> second;
    m_answer = "done";
    if (command == "start")
        co_await PassStartScreen();
    else if (command == "wait")
        co_await WaitForWindow(first);
    else if (command == "sleep")
        co_await RealSeconds(NumberOf(first));
    else if (command == "press")
    {
        SetKey(first, true);
        co_await NextFrame();
        SetKey(first, false);
    }
    else if (command == "close")
    {
        // The window's existence serves as the key state: if it isn't open, Esc is merely set to
        // released and nothing is pressed.
        SetKey("Esc", KELGUI::WindowExists(WindowNamed(first)));
        co_await NextFrame();
        SetKey("Esc", false);
    }
    else if (command == "type")
        Keyboard::Type(line.substr(std::min(line.size(), command.size() + 1)));
    else if (command == "click")
        co_await Click(first, second);
    else if (command == "track")
        co_await Track(Cut(NumberOf(first)), NumberOf(second));
    else
        PerformAtOnce(command, first, second);
    // Even a command that is done at once takes a frame before its answer and before the next
    // line.
    co_await NextFrame();
    std::printf("@ %s\n", m_answer.Write().c_str());
    // Output to a pipe is buffered, so without the flush the other side could wait for an answer
    // that is still held here.
    std::fflush(stdout);
}

// Handles the commands that need no waiting. Those that set no answer keep the "done" from
// Perform.
void ScriptedPlayer::PerformAtOnce(const std::string& command, const std::string& first, const std::string& second)
{
    if (command == "hold" || command == "release")
        SetKey(first, command == "hold");
    else if (command == "texts")
        m_answer = ScreenProbe::VisibleTexts(WindowNamed(first));
    else if (command == "state")
        (m_answer = BattleProbe::State()).Set("errors", m_errors);
    else if (command == "cost")
        m_answer = TakeCost();
    else if (command == "autopilot")
        m_autopilot = MakeObject("Autopilot").Add<Trials::Autopilot>().Here();
    else if (command == "pushBase")
        m_holdVehicle = BattleProbe::HoldAgainstEnemyBase;
    else if (command == "park")
        m_holdVehicle = [place = Vec2{NumberOf(first), NumberOf(second)}] { BattleProbe::HoldAt(place); };
    else if (command == "closeRoom")
        BattleProbe::EndRoomTime();
    else if (command == "hit")
        BattleProbe::Hit(Cut(NumberOf(first)), Cut(NumberOf(second)));
    else
        m_answer = Failure("there is no such command");
}

Routine ScriptedPlayer::WaitForWindow(std::string window)
{
    double end = Time().RealTime() + longestWindowWait;
    co_await Until([&] { return KELGUI::WindowExists(WindowNamed(window)) || Time().RealTime() > end; });
    // The wait ends by the window or by the time limit, and only this second look tells which.
    if (!KELGUI::WindowExists(WindowNamed(window)))
        m_answer = Failure("the window did not open");
}

// Reading resets the longest frame to zero, so each answer covers the time since the previous one.
Json ScriptedPlayer::TakeCost()
{
    return Json::Object({{"time", Time().RealTime()}, {"liveObjects", LiveObjects()}, {"megabytes", App::UsedMemory()},
        {"longestFrame", std::exchange(m_longestFrame, {}).count()}});
}

/// The start screen takes a key only once everything is loaded.
Routine ScriptedPlayer::PassStartScreen()
{
    constexpr double pressInterval = 0.04;   // seconds
    // J is pressed and released in turn, because a press made before loading is complete has no
    // effect. There is no time limit.
    for (bool isDown = true; !KELGUI::WindowExists(KELWindow::PanelBot); isDown = !isDown)
    {
        Keyboard::Set(Key::J, isDown);
        co_await RealSeconds(pressInterval);
    }
    // The loop may end just after a press, which would leave the key held down.
    Keyboard::Set(Key::J, false);
}

Routine ScriptedPlayer::Click(std::string window, std::string name)
{
    if (m_autopilot)
        Destroy(m_autopilot);   // it sets the mouse button in every frame
    // Waits out the interface's minimum delay, so that this click doesn't come too soon after an
    // earlier one.
    co_await RealSeconds(KELGUI::MinimumDelayBetweenClicks());
    const double end = Time().RealTime() + longestButtonWait;
    // Trying also moves the mouse, so while the wait lasts the pointer follows an object that
    // changes its place.
    co_await Until([&] {
        const bool canBeClicked = !KELGUI::BlockingAnimationExists() && ScreenProbe::PointAt(WindowNamed(window), name);
        return canBeClicked || Time().RealTime() > end;
    });
    if (!ScreenProbe::PointAt(WindowNamed(window), name))
    {
        m_answer = Failure("there is nothing to click");
        co_return;
    }
    // Press and release fall in different frames, so that the interface sees the button down for
    // one.
    Pointer::Set(0, true);
    co_await NextFrame();
    Pointer::Set(0, false);
}

Routine ScriptedPlayer::Track(int playerId, double seconds)
{
    m_answer = Json::List();
    // Frames in which the player has no vehicle add no entry, so the times in the list may have
    // gaps.
    for (double end = Time().RealTime() + seconds; Time().RealTime() < end; co_await NextFrame())
        if (std::optional<Vec3> place = BattleProbe::PositionOf(playerId))
            m_answer.Add(Json::List({Time().RealTime(), place->x, place->y, place->z}));
}
}
