#pragma once

#include "engine/scene/Routine.h"

#include <functional>
#include <vector>

namespace engine
{
class SceneObject;
}

/// The lessons of the first battle: what a step asks of the player. Each routine ends when he has done it, and keeps
/// what it must remember in its locals. BattleTutorial::LessonOf says which step runs which. A lesson without its
/// enemy, checkpoint or weapon logs an error and ends at once.
namespace KV
{
class DirectionArrow;
class IBaseDispatcher;
class IBattleController;
class IBattleTutorial;
class ICheckPoint;
class IInput;
class TutorialBot;

using CheckPoints = std::vector<engine::Ref<ICheckPoint>>;

// Driving

/// One checkpoint after another; `announce` is told each as it is shown.
engine::Routine CheckPointsLesson(engine::Ref<IBattleController> battle, CheckPoints checkPoints,
    engine::Ref<DirectionArrow> arrow, std::function<void(const engine::Ref<ICheckPoint>&)> announce);
engine::Routine ControlLesson(engine::Ref<IInput> input);   // pull the stick back

// Damage and repair

engine::Routine BarrelTaranLesson(engine::Ref<IBattleController> battle);   // take damage
engine::Routine RepairLesson(engine::Ref<IBattleController> battle);   // wait until all buffs have ended
/// Leads the player to a repair box, and ends with any gain of hit points.
engine::Routine HealthLesson(
    engine::Ref<IBattleController> battle, CheckPoints checkPoints, engine::Ref<DirectionArrow> arrow);

// Fighting

engine::Routine ShootLesson(engine::Ref<IBattleController> battle);
engine::Routine AttackTaranLesson(engine::Ref<TutorialBot> enemy);   // hit somebody
engine::Routine AttackLesson(engine::Ref<TutorialBot> enemy);   // destroy him
/// Get away, or hold out near him for some seconds. Whoever destroys him there has nothing more to learn.
engine::Routine EscapeLesson(
    engine::Ref<IBattleController> battle, engine::Ref<TutorialBot> enemy, engine::Ref<IBattleTutorial> tutorial);

// The base

engine::Routine CaptureLesson(
    engine::Ref<IBaseDispatcher> bases, engine::Ref<engine::SceneObject> place, engine::Ref<DirectionArrow> arrow);

// Displays that run beside the lessons, also beyond the end of their step

engine::Routine PointAtEnemy(engine::Ref<TutorialBot> enemy, engine::Ref<DirectionArrow> arrow);
engine::Routine ShowCapturing(engine::Ref<IBaseDispatcher> bases);
}
