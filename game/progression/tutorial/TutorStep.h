#pragma once

#include "engine/base/maths/Math.h"
#include "game/interfaces/progression/tutorial/ArrowSides.h"
#include "game/interfaces/progression/tutorial/ITutorialStep.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/progression/tutorial/TutorStepType.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class IInput;

/// An extra panel that explains the controls of one kind of device.
struct TutorialInfoPanel
{
    ControlsType Type = ControlsType::MouseAndKeyboard;
    std::string Name;   // resource path

    void Fields(engine::FieldList& fields);
};

/// Shows or hides a battle window when a step starts.
struct TutorUIElemetnActivater
{
    std::string Name = "new_element";   // a label for authors
    KELWindow Window = KELWindow::Ammunition;
    bool Enabled = true;
    bool ForMobile = true;   // applies under touch input only; false: under all other input only

    void Fields(engine::FieldList& fields);
};

/// One step of the battle, hangar or clan tutorial, as the content writes it.
struct TutorStep final : ITutorialStep
{
    static constexpr int none = -1;

    std::string StepName = "new_step";   // for the log
    TutorStepType StepType = TutorStepType::Click;
    int ElementID = none;   // the tutorialID of the controls that it points at
    std::string Text = "No_Text";   // what the coach says
    float StartDelay = 1;   // seconds
    KELWindow WaitForWindowDesktop = KELWindow::Background;   // it is shown when this window appears
    KELWindow WaitForWindowMobile = KELWindow::Background;

    // Hangar and clan
    ArrowSides ArrowSide = ArrowSides::Left;
    engine::Vec2 ClansPos;   // column and row of the clan coach, each 1 to 3

    // Battle
    int ID = none;   // of its task
    int TargetID = none;   // without a target it runs no lesson
    std::string TaskText = "No_Text";
    float TextDuration = 3;
    float CompleteDelay = 0.5f;
    bool Dark = false;
    bool Complete = false;   // its task is reported as ended
    bool ShowOnMinimap = false;
    bool CameraQuake = false;
    bool TimeStop = false;
    bool InfinityTooltip = false;   // the coach's line can't be skipped
    int BuffOn = none;   // given to the player's vehicle
    std::vector<ButtonKey> AllowButtons;
    std::vector<Axis> AllowAxises;
    std::vector<TutorialInfoPanel> Panels;
    std::vector<int> EnableTaskTargets;
    std::vector<int> DisableTaskTargets;
    std::vector<TutorUIElemetnActivater> EnableElements;
    std::vector<engine::Vec3> BotPoints;

    KELWindow WaitForWindow(const IInput& input) const;
    std::string GetPanelName(ControlsType type) const;   // empty without such a panel

    void Fields(engine::FieldList& fields);
};
}
