#pragma once

#include "engine/base/text/Json.h"
#include "engine/scene/Component.h"

namespace KV
{
/// Plays the game by commands from the standard input, one on each line, and answers each with a line "@ JSON" on the
/// standard output. The program ends with the input. The game itself never makes one.
///
///     start                  from the start screen into the hangar
///     wait WINDOW            until the window is open, for at most a long battle's time
///     sleep SECONDS
///     press KEY, hold KEY, release KEY     the key "Fire" is the primary mouse button
///     close WINDOW           presses Esc if the window is open
///     type TEXT
///     click WINDOW NAME      with the mouse, on the first enabled object of that name in the window, once there is one
///     texts WINDOW           answers with the texts that it shows
///     state                  answers with room, players, vehicles and bases, and with the error lines so far
///     cost                   answers with the time, live objects, memory and the longest frame since the last time
///     track PLAYER SECONDS   answers with [time, x, y, z] of that player's vehicle in every frame
///     autopilot              chooses cars, drives and fires until the next click, or until this battle is left
///
/// Four more commands set up a situation without the skill or the time that it takes:
///
///     closeRoom              on the master: ends the wait for further players
///     pushBase               from now on holds the own vehicle against the arm of the enemy's base
///     park X Z               from now on holds it at that place
///     hit PLAYER DAMAGE      reports a hit on that player's vehicle, as an own shell does
class ScriptedPlayer final : public engine::Component
{
public:
    void StepCreate() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void ReadInput();
    engine::Json TakeCost();
    engine::Routine Perform(std::string line);
    void PerformAtOnce(const std::string& command, const std::string& first, const std::string& second);
    engine::Routine WaitForWindow(std::string window);
    engine::Routine PassStartScreen();
    engine::Routine Click(std::string window, std::string name);
    engine::Routine Track(int playerId, double seconds);

    std::string m_input;   // read, but not performed yet
    bool m_hasInputEnded = false;
    engine::Run m_command;
    engine::Json m_answer;
    engine::Json m_errors = engine::Json::List();
    int m_logHandler = 0;
    std::optional<std::chrono::steady_clock::time_point> m_lastFrame;
    std::chrono::duration<double> m_longestFrame{};
    engine::Ref<engine::SceneObject> m_autopilot;
    std::function<void()> m_holdVehicle;   // runs every frame
};
}
