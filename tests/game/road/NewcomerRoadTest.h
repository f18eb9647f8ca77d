#pragma once

#include "game/interfaces/ui/KELGUI.h"
#include "game/progression/tutorial/TutorStep.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/WithGamepad.h"

namespace KV
{
class VNController;
}

/// A new player's way from an empty data folder, by keys and clicks alone. He does whatever the screen asks of him.
class NewcomerRoadTest : public WithGamepad<BattleTest>
{
protected:
    NewcomerRoadTest();

    void Begin();
    /// One who has learnt all and saved up for the Twinfork.
    void SaveUpForTwinfork(int slots, int gold);

    // The screen

    static bool IsOpen(KV::KELWindow window) { return KV::KELGUI::WindowExists(window); }
    static const KV::TutorStep* Lesson();
    /// The control that the hangar's coach has lifted onto his sheet.
    engine::Ref<KV::VNController> PointedAt();
    /// A control of the battle by its tutorial id, wherever a coach has put it.
    static engine::Ref<KV::VNController> ControlOf(int tutorialID);
    static constexpr int patchKit = 1, steeringStick = 4, fireButton = 5;
    /// What the screen asks for; "hangar" when he is free, empty while nothing can be done.
    std::string Station();
    /// Tells apart two steps in which the coach points at the same control.
    std::string CoachLine(const std::string& station);
    /// The hangar answers: the tasks open, and Esc closes them.
    void ExpectFreeHangar();

    // The way

    /// Follows the screen until this station has come. Each new one is noted and pictured. Throws at a dead end.
    void GoTo(const std::string& goal, double seconds = 400);
    void Act(const std::string& station);
    void SkipLessons();
    void ClickAround(const std::string& station);
    /// Takes a run-up, and drives against the arm from its right side.
    void PushArm();
    void LetGo();

    std::vector<std::string> way;
    bool skipsLessons = false;
    bool hasTouchScreen = false;
    bool hasGamepad = false;
    std::function<void(const std::string&)> atEachStation;

private:
    static constexpr int firingFinger = 1, steeringFinger = 2;

    void ActWithGamepad(const std::string& station);
    void Fight();
    void Learn(const KV::TutorStep& lesson);
    /// Returns whether the car has hardly moved for some seconds.
    bool IsStuck();
    /// Steers to the left for a moment, as a player does in front of an obstacle.
    void TurnAway();
    void Fire(bool isFiring);
    /// The stick of a touch screen names the heading.
    void DragStick(engine::Vec3 heading);
    void SteerTo(engine::Vec3 goal);

    std::string m_coachLine;   // at the last station of the way
    bool m_isRunningUp = false;
    engine::Vec3 m_restPlace;
    double m_restStart = 0;
    std::optional<engine::Vec2> m_stickMiddle;   // while a finger is on the stick
};
