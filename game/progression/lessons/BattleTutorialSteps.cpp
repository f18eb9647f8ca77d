/*
 * Walks the steps one after another. NextStep advances the index and launches RunStep, which
 * starts the step, applies its actions a moment later, waits for its lesson or a fixed time and
 * calls NextStep again; past the last step Complete takes over. SkipTooltip breaks into this loop
 * by stopping both routines and moving on itself, and m_actedStepIndex tells it whether the step's
 * actions are still due. Tasks, windows, controls and minimap marks go out as messages, while the
 * bots and the arrow sit in fields that outlast a step.
 */
#include "game/progression/lessons/BattleTutorial.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/progression/TaskState.h"
#include "game/interfaces/progression/tutorial/ICheckPoint.h"
#include "game/interfaces/progression/tutorial/ITutorialTarget.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/progression/lessons/TutorialBot.h"
#include "game/progression/tutorial/TutorStep.h"
#include "game/progression/tutorial/TutorStepType.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr double actionsDelay = 0.3;   // seconds from a step's start to its actions and its lesson
constexpr int allyRatios = 1, enemyRatios = 2;   // ids of the map's sets
}

void BattleTutorial::NextStep()
{
    MarkOnMinimap({});
    ++m_currentStepIndex;
    if (CurrentStep())
        m_stepRoutine = RunRoutine(RunStep());
    else
        Complete(true);
}

Routine BattleTutorial::RunStep()
{
    // The reference points into m_steps and is held across the waits, so the list must not change
    // while a step runs.
    const TutorStep& step = *CurrentStep();
    co_await Seconds(step.StartDelay);
    StartStep(step);
    co_await Seconds(actionsDelay);
    ApplyStepActions(step);

    // An empty routine means that the step teaches nothing to wait for; only then does
    // CompleteDelay set its length.
    if (Routine lesson = LessonOf(step))
    {
        m_lessonRoutine = RunRoutine(lesson);
        // The lesson has a routine of its own, so this one waits until that has ended, whether by
        // success or by giving up.
        co_await Until([this] { return !TaskWaiter(); });
    }
    else
        co_await Seconds(step.CompleteDelay);
    if (step.Complete)
        Event(Message::TutorialTask, {step.ID, step.ElementID, TaskState::End});
    NextStep();
}

void BattleTutorial::StartStep(const TutorStep& step)
{
    constexpr int noPerformer = -1, firstLevel = 0;
    constexpr bool isPremium = false, isFake = false;
    m_battleController->SetBattlePausedFlag(step.TimeStop);
    // If the step needs a window first, the task is held back, and Reaction sends it when that
    // window appears.
    if (const KELWindow window = step.WaitForWindow(*m_input); window == KELWindow::None)
        SendTask(step);
    else
        m_waitForWindow = window;
    if (step.CameraQuake)
        m_container->Get<IMainCamera>()->Quake();
    if (step.BuffOn != TutorStep::none)
        m_buffDispatcher->AddBuff(Player().BuffController(), noPerformer, step.BuffOn, firstLevel, isPremium, isFake);
    // Bots and marks hang on the target, so an EnemyAppears step without a TargetID sends no
    // enemy.
    if (step.TargetID == TutorStep::none)
        return;

    // Comes before the lookup, so a step whose TargetID is not registered still gets its bot or
    // display.
    StartBesideStep(step);
    auto target = m_tutorialTargets.find(step.TargetID);
    if (target == m_tutorialTargets.end())
        return;
    if (step.StepType != TutorStepType::CheckPoints)   // that lesson marks one checkpoint after another
        MarkOnMinimap(target->second.As<IIndicator>());
    target->second->Complete();
}

void BattleTutorial::ApplyStepActions(const TutorStep& step)
{
    // Noted first, so that a skip from here on does not apply the same actions twice.
    m_actedStepIndex = m_currentStepIndex;
    if (step.StepType == TutorStepType::Gretings)
        MoveToStart();
    // A target named in both lists is switched off, and one named in neither keeps its state.
    for (const auto& [id, target] : m_tutorialTargets)
        if (std::ranges::count(step.DisableTaskTargets, id))
            target->SetActive(false);
        else if (std::ranges::count(step.EnableTaskTargets, id))
            target->SetActive(true);
    ShowWindows(step);
    // Steps only add controls. What one has allowed stays allowed in the next, and the denied
    // lists were locked once, before the first step.
    AllowControls(step.AllowAxises, step.AllowButtons, true);
}

/// The lessons are laid out from the first spawn point. Height and tilt are ignored: the vehicle settles on its
/// springs.
void BattleTutorial::MoveToStart()
{
    constexpr float mostMetres = 1, mostDegrees = 1;
    const SceneObject& start = FirstSpawnPoint();
    SceneObject& vehicle = *Player().Transform();
    // Being 0.4 metres and 0.5 degrees off is accepted. At 1.5 metres the error is logged and the
    // angle is not looked at, since either error resets both position and turn.
    if (Length(OnPlane(vehicle.Position() - start.Position(), Vec3::Up)) >= mostMetres)
        Log::Error(Format("something wrong pos! {0} {1}", start.Position(), vehicle.Position()), this);
    else if (Angle(OnPlane(vehicle.Forward(), Vec3::Up), OnPlane(start.Forward(), Vec3::Up)) >= mostDegrees)
        Log::Error(Format("something wrong rot! {0} {1}", start.Forward(), vehicle.Forward()), this);
    else
        return;
    vehicle.SetPose(start.Position(), start.Turn());
}

void BattleTutorial::SkipTooltip()
{
    const TutorStep* step = CurrentStep();
    // A tooltip can be skipped only if it has a text and a limited duration.
    if (IsDying() || !step || step->InfinityTooltip || step->Text.empty() || step->TextDuration <= 0)
        return;
    // Both routines must stop. If the step's routine went on, it would find its lesson ended and
    // call NextStep too, which would jump over a step.
    StopRoutine(m_lessonRoutine);
    StopRoutine(m_stepRoutine);
    // Later steps count on these targets and controls. If step 4 is skipped within its first 0.3
    // seconds, the acted index is still 3 and the actions are applied now.
    if (m_actedStepIndex != m_currentStepIndex)   // the player was quicker
        ApplyStepActions(*step);
    NextStep();
}

// What a step teaches

void BattleTutorial::StartBesideStep(const TutorStep& step)
{
    switch (step.StepType)
    {
    case TutorStepType::Capturing:
        m_ally = SendBot(allyRatios, /*isFrozen*/ false);
        return;
    case TutorStepType::EnemyAppears:
        m_enemy = SendBot(enemyRatios, /*isFrozen*/ true);
        return;
    case TutorStepType::AttackTaran:
        if (m_enemy)
            RunRoutine(PointAtEnemy(m_enemy, m_arrow));
        return;
    case TutorStepType::CapturingWithAlly:
        RunRoutine(ShowCapturing(m_baseDispatcher));
        return;
    case TutorStepType::BarrelTaran:
        // Moves the spawn point and not a vehicle: whoever is already in the battle stays put,
        // while FirstSpawnPoint gives the new pose from now on.
        if (m_customAllySpawnPoint)
            FirstSpawnPoint().SetPose(m_customAllySpawnPoint->Position(), m_customAllySpawnPoint->Turn());
        return;
    default:
        return;
    }
}

Routine BattleTutorial::LessonOf(const TutorStep& step)
{
    if (step.TargetID == TutorStep::none)
        return {};
    auto target = m_tutorialTargets.find(step.TargetID);
    const Ref<SceneObject> place = target == m_tutorialTargets.end() ? nullptr : target->second->Root();
    // A target that is not registered leaves the place null and the list empty, and the lesson is
    // still chosen by the step's type.
    const CheckPoints checkPoints = place ? place->AllBelow<ICheckPoint>(Inactive::Include) : CheckPoints();
    switch (step.StepType)
    {
    case TutorStepType::CheckPoints:
        // The lesson reports each next checkpoint through this callback, and MarkOnMinimap moves
        // the mark there if the step shows marks at all.
        return CheckPointsLesson(m_battleController, checkPoints, m_arrow,
            [this](const Ref<ICheckPoint>& next) { MarkOnMinimap(next.As<IIndicator>()); });
    case TutorStepType::RotateStick:
        return ControlLesson(m_input);
    case TutorStepType::BarrelTaran:
        return BarrelTaranLesson(m_battleController);
    case TutorStepType::Repair:
        return RepairLesson(m_battleController);
    case TutorStepType::Heal:
        return HealthLesson(m_battleController, checkPoints, m_arrow);
    case TutorStepType::Shoot:
        return ShootLesson(m_battleController);
    case TutorStepType::AttackTaran:
        return AttackTaranLesson(m_enemy);
    case TutorStepType::Attack:
        return AttackLesson(m_enemy);
    case TutorStepType::EnemyEscape:
        return EscapeLesson(m_battleController, m_enemy, *this);
    case TutorStepType::CapturingWithAlly:
        return CaptureLesson(m_baseDispatcher, place, m_arrow);
    default:
        return {};
    }
}

Ref<TutorialBot> BattleTutorial::SendBot(int ratiosID, bool isFrozen)
{
    auto found = std::ranges::find(m_botRatios, ratiosID, &TutorBotRatios::ID);
    // A missing set is only logged; the bot then joins with empty ratios, so that the steps that
    // need it can go on.
    if (found == m_botRatios.end())
        Log::Error(Format("[BattleTutorial] BotRatios {0} not fount!", ratiosID), this);
    Ref<TutorialBot> bot = TutorialBot::Create();
    // Join runs on its own, so the caller gets the bot before it has joined. If none could be
    // created the caller gets null, which the AttackTaran step and OnUnitTakesDamage check for.
    if (bot)
        RunRoutine(bot->Join(found == m_botRatios.end() ? Settings() : found->Ratios, isFrozen));
    return bot;
}

// What a step shows and allows

void BattleTutorial::SendTask(const TutorStep& step)
{
    // A mobile device takes the mobile panel whatever controls type the input reports.
    const std::string panel = step.GetPanelName(m_input->IsMobile() ? ControlsType::Mobile : m_input->ControlsType());
    Event(Message::TutorialTask,
        {step.ID, step.ElementID, step.Text, step.TextDuration, step.TaskText, panel, step.Dark, TaskState::Begin,
            step.InfinityTooltip});
}

/// On a touch device either of the two consumable panels may be the one on the screen.
void BattleTutorial::ShowWindows(const TutorStep& step)
{
    constexpr KELWindow consumablePanels[] = {KELWindow::BattleConsumables, KELWindow::WndBattleConsumablesCompact};
    const bool isMobile = m_input->IsMobile();
    for (const TutorUIElemetnActivater& element : step.EnableElements)
    {
        if (element.ForMobile != isMobile)
            continue;
        // A mobile step that hides one consumable panel sends two messages, one for each panel.
        // The greeting step and other devices address just the named window.
        if (isMobile && step.StepType != TutorStepType::Gretings &&
            std::ranges::count(consumablePanels, element.Window))
            for (KELWindow panel : consumablePanels)
                Event(Message::WndActivatedAlpha, {panel, element.Enabled});
        else
            Event(Message::WndActivatedAlpha, {element.Window, element.Enabled});
    }
}

void BattleTutorial::AllowControls(const std::vector<Axis>& axes, const std::vector<ButtonKey>& buttons, bool allow)
{
    for (Axis axis : axes)
        Event(Message::EnableAxis, {axis, allow});
    for (ButtonKey key : buttons)
        Event(Message::EnableButton, {key, allow});
}

void BattleTutorial::MarkOnMinimap(const Ref<IIndicator>& indicator)
{
    const std::vector<KELWindow> minimap{KELWindow::BattleMiniMap};
    // The old mark goes before a new one is added, so there is never more than one. The exchange
    // also empties the field, which keeps a mark from being removed twice.
    if (Ref<IIndicator> old = std::exchange(m_currentMapIndicator, {}))
        Event(Message::RemoveIndicator, {old, minimap});
    // The indicator is tested first because NextStep calls this with none before the first step,
    // when CurrentStep() is null.
    if (!indicator || !CurrentStep()->ShowOnMinimap)
        return;
    m_currentMapIndicator = indicator;
    Event(Message::AddIndicator, {indicator, minimap});
}
}
