/*
 * Holds the waits of the tutorial: coroutines that watch the battle until the player has done what
 * a step asks, and the bots that some of them depend on. LessonOf picks the routine whose end a
 * step waits for, while StartBesideStep starts work that runs alongside, such as spawning a bot or
 * turning the arrow. The two sides meet in shared fields: SpawnBot fills m_unitEnemy and
 * m_hasEnemyAppeared, and the fighting lessons read them. The step that orders the enemy must
 * therefore come before the steps that fight it.
 */
#include "game/progression/lessons/BattleTutorial.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/tutorial/ICheckPoint.h"
#include "game/interfaces/progression/tutorial/ITutorialTarget.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/progression/tutorial/TutorStep.h"
#include "game/progression/tutorial/TutorStepType.h"

using namespace engine;

namespace KV
{
namespace
{
// Only driving and aiming are listed, so a frozen bot keeps its other settings.
constexpr Setting frozenSettings[] = {
    Setting::MovingSpeed, Setting::Accelerate, Setting::TurnSpeed, Setting::TurretSpeed};
}

void BattleTutorial::StartBesideStep(const TutorStep& step)
{
    switch (step.StepType)
    {
    case TutorStepType::Capturing:
        RunRoutine(SpawnBot(allyBotRatios));
        return;
    case TutorStepType::EnemyAppears:
        // Set before the bot exists, because its vehicle takes time to appear and a lesson begun
        // meanwhile should wait for it instead of reporting a missing enemy.
        m_isEnemyOrdered = true;
        RunRoutine(SpawnBot(enemyBotRatios));
        return;
    case TutorStepType::AttackTaran:
        // Forgets hits from earlier steps, which would otherwise end the lesson at once.
        m_hasHitSomebody = false;
        RunRoutine(TurnArrowToEnemy());
        return;
    case TutorStepType::CapturingWithAlly:
        m_capturingRoutine = RunRoutine(ChangeCapturing());
        return;
    case TutorStepType::BarrelTaran:
        if (m_customAllySpawnPoint)
            FirstSpawnPoint().SetPose(m_customAllySpawnPoint->Position(), m_customAllySpawnPoint->Turn());
        return;
    default:
        return;
    }
}

std::optional<Routine> BattleTutorial::LessonOf(const TutorStep& step)
{
    // Without a target there is no lesson, even for types such as Shoot or Repair that make no use
    // of it.
    if (step.TargetID == TutorStep::none)
        return std::nullopt;
    auto target = m_tutorialTargets.find(step.TargetID);
    // An unknown target gives an empty list, which the lessons handle themselves. Inactive
    // checkpoints are included because a lesson switches each one on only when its turn comes.
    const CheckPoints checkPoints = target == m_tutorialTargets.end()
        ? CheckPoints()
        : target->second->Root()->AllBelow<ICheckPoint>(Inactive::Include);
    switch (step.StepType)
    {
    case TutorStepType::CheckPoints:
        return CheckPointsLesson(checkPoints);
    case TutorStepType::Attack:
        return AttackLesson();
    case TutorStepType::Repair:
        return RepairLesson();
    case TutorStepType::Shoot:
        return ShootLesson();
    case TutorStepType::BarrelTaran:
        return BarrelTaranLesson();
    case TutorStepType::RotateStick:
        return ControlLesson();
    case TutorStepType::Heal:
        return HealthLesson(checkPoints);
    case TutorStepType::CapturingWithAlly:
        return WaitForCaptureComplete(target == m_tutorialTargets.end() ? nullptr : target->second->Root());
    case TutorStepType::AttackTaran:
        return AttackTaranLesson();
    case TutorStepType::EnemyEscape:
        return DistanceToEnemyForEscape();
    default:
        return std::nullopt;
    }
}

// Driving

Routine BattleTutorial::CheckPointsLesson(CheckPoints checkPoints)
{
    if (checkPoints.empty())
        Log::Error("Lesson checkPoints is zero!!!", this);
    // The order in the scene need not follow the IDs: 3, 1, 2 are visited as 1, 2, 3. Points with
    // equal IDs keep their scene order.
    std::ranges::stable_sort(checkPoints, {}, [](const Ref<ICheckPoint>& point) { return point->ID(); });
    m_arrow.SwitchOn(true);
    for (const Ref<ICheckPoint>& point : checkPoints)
    {
        MarkOnMinimap(point.As<IIndicator>());
        point->SetActive(true);
        // The arrow is aimed and a frame passes before the first check, even if the player already
        // stands on the point. Player() is asked anew each time, so a replaced vehicle is
        // followed.
        do
        {
            m_arrow.PointAt(point->Transform()->Position());
            co_await NextFrame();
        } while (!point->Check(Player().Position()));
        point->SetActive(false);
        point->Apply();
    }
    MarkOnMinimap({});
    m_arrow.SwitchOn(false);
}

Routine BattleTutorial::ControlLesson()
{
    co_await Until([this] { return m_input->IsMoveOnCheckPoint(); });
}

// Damage and repair

Routine BattleTutorial::BarrelTaranLesson()
{
    // The cause of the damage does not matter, and a vehicle that arrives with 900 of 1000 has
    // already passed.
    co_await Until([this] { return Player().HPSystem()->Armor() < Player().HPSystem()->MaxArmor(); });
}

Routine BattleTutorial::RepairLesson()
{
    // The pause comes before the first look, so the lesson lasts at least a second. Any active
    // buff prolongs it, not just one that the step has added.
    do
        co_await Seconds(1);
    while (!Player().ActiveBuffs().empty());
}

/// Leads the player to a repair box, and ends with any gain of hit points.
Routine BattleTutorial::HealthLesson(CheckPoints checkPoints)
{
    if (checkPoints.empty())
    {
        Log::Error("Lesson checkPoints is zero!!!", this);
        co_return;
    }
    checkPoints[0]->SetActive(true);
    m_arrow.SwitchOn(true);
    Ref<IHPSystem> health = Player().HPSystem();
    // The mark follows the losses down, so a repair need not make good the damage. From 500, a hit
    // to 420 lowers the mark to 420, and a rise to 450 then ends the lesson. Measured against the
    // first 500, it would go on.
    for (int lowest = health->Armor(); health->Armor() <= lowest;)
    {
        lowest = health->Armor();
        m_arrow.PointAt(checkPoints[0]->Transform()->Position());
        co_await NextFrame();
    }
    checkPoints[0]->SetActive(false);
    m_arrow.SwitchOn(false);
}

// Fighting

Routine BattleTutorial::ShootLesson()
{
    Ref<IUnitWeapon> weapon = Player().GetWeapon(ShellType::Usual);
    Ref<IConsumable> shells = weapon ? weapon->Consumable().As<IConsumable>() : nullptr;
    // A missing weapon and a consumable of another kind both end here, so the tutorial goes on
    // instead of waiting for a shot that cannot come.
    if (!shells)
    {
        Log::Error("[BattleTutorial] The player's vehicle has no weapon to shoot with", this);
        co_return;
    }
    // Any change of the amount ends the lesson, such as 20 to 19. It is read once a second, so a
    // shot may be noticed up to a second late.
    const int amount = shells->Amount()->Whole();
    while (shells->Amount()->Whole() == amount)
        co_await Seconds(1);
}

// Tells whether an enemy was ordered, not whether it has arrived. Without this test the attack
// lesson would never end, since IsEnemyDestroyed stays false until an enemy has appeared.
bool BattleTutorial::HasEnemy() const
{
    if (!m_isEnemyOrdered)
        Log::Error("[BattleTutorial] A step needs an enemy, but none has appeared", this);
    return m_isEnemyOrdered;
}

/// A wreck may be removed at once, so an enemy that is gone counts as destroyed.
bool BattleTutorial::IsEnemyDestroyed() const
{
    // m_unitEnemy is null before the enemy arrives and again after its removal; the flag tells the
    // two apart.
    return m_hasEnemyAppeared && (!m_unitEnemy || m_unitEnemy->IsDestroyed());
}

Routine BattleTutorial::AttackTaranLesson()
{
    if (HasEnemy())
        co_await Until([this] { return m_hasHitSomebody || IsEnemyDestroyed(); });
}

Routine BattleTutorial::AttackLesson()
{
    if (!HasEnemy())
        co_return;
    co_await Until([this] { return IsEnemyDestroyed(); });
    m_arrow.SwitchOn(false);
}

Routine BattleTutorial::DistanceToEnemyForEscape()
{
    constexpr float farEnough = 5;
    constexpr double waitSeconds = 5, pollSeconds = 0.2;
    if (!HasEnemy())
        co_return;
    // Looks about 25 times, 0.2 seconds apart, and gives up after 5 seconds, so an enemy that
    // stays close cannot hold the player here. A missing enemy ends the lesson at once.
    for (double waited = 0; waited < waitSeconds && m_unitEnemy; waited += pollSeconds)
    {
        if (Length(m_unitEnemy->Position() - Player().Position()) >= farEnough)
            co_return;
        // Destroying the enemy ends the whole tutorial, not just this lesson.
        if (m_unitEnemy->IsDestroyed())
            co_return Complete(true);
        co_await Seconds(pollSeconds);
    }
}

Routine BattleTutorial::TurnArrowToEnemy()
{
    m_arrow.SwitchOn(true);
    // SpawnBot may still be waiting for the vehicle when this routine starts.
    co_await Until([this] { return bool(m_unitEnemy); });
    while (m_unitEnemy && !m_unitEnemy->IsDestroyed())
    {
        m_arrow.PointAt(m_unitEnemy->Position());
        co_await NextFrame();
    }
    m_arrow.SwitchOn(false);
}

// The base

Routine BattleTutorial::WaitForCaptureComplete(Ref<SceneObject> base)
{
    // Without a base there is nothing to point at, but the lesson still waits for the capture.
    m_arrow.SwitchOn(bool(base));
    while (!m_isBaseCaptured)
    {
        if (base)
            m_arrow.PointAt(base->Position());
        co_await NextFrame();
    }
    m_arrow.SwitchOn(false);
}

Routine BattleTutorial::ChangeCapturing()
{
    constexpr double interval = 0.1;
    while (!m_isBaseCaptured)   // the player may have captured it during an earlier lesson
    {
        co_await Seconds(interval);
        m_baseDispatcher->SendToInterfaceTutorial();
    }
}

// Bots. The first one joins the player's team, every later one the other.

Routine BattleTutorial::SpawnBot(int ratiosID)
{
    constexpr double settleSeconds = 0.1;
    const bool isEnemy = ratiosID == enemyBotRatios;
    Ref<IBotDispatcher> dispatcher = *IBotDispatcher::Instance;
    Ref<BotController> bot = dispatcher ? dispatcher->CreateBot(BotBehaviours::TutorialBot) : nullptr;
    if (!bot)
    {
        // Withdraws the order if the enemy could not be created, so that HasEnemy reports it; a
        // failed ally leaves the flag as it was.
        m_isEnemyOrdered &= !isEnemy;
        co_return;
    }
    co_await Until([&bot] { return bool(bot->PlayerInfo()->CurrentUnit()); });
    Ref<IUnitBehaviour> unit = bot->PlayerInfo()->CurrentUnit();
    if (isEnemy)
    {
        m_unitEnemy = unit;
        m_hasEnemyAppeared = true;
    }
    co_await Seconds(settleSeconds);
    // The ratios must come before the freeze. The other way round they would multiply zeros, and
    // UnfreezeEnemy would bring back the unscaled values.
    ApplyBotRatios(*unit, ratiosID);
    if (isEnemy)
        FreezeEnemy();
}

void BattleTutorial::ApplyBotRatios(IUnitBehaviour& bot, int ratiosID) const
{
    auto found = std::ranges::find(m_botRatios, ratiosID, &TutorBotRatios::ID);
    if (found == m_botRatios.end())
        return Log::Error(Format("[BattleTutorial] BotRatios {0} not fount!", ratiosID), this);
    for (Setting name : found->Ratios.Names())
    {
        Ref<Clamper> value = bot.Settings().TryGetValue(name);
        const float ratio = found->Ratios[name]->Current();
        // Hit points go through the HP system and leave the setting itself unchanged: a setting of
        // 1000 with a ratio of 0.5 gives 500 points.
        if (value && name == Setting::HP)
            bot.HPSystem()->SetArmor(Rounded(value->Current() * ratio), bot.OwnerID(), 0, false);
        else if (value)
            value->Multiply(ratio);
    }
}

/// The enemy can neither drive nor aim until the player's first hit.
void BattleTutorial::FreezeEnemy()
{
    for (Setting name : frozenSettings)
        if (Ref<Clamper> value = m_unitEnemy->Settings().TryGetValue(name))
        {
            // Has to precede the Set below, which wipes out the values that UnfreezeEnemy needs.
            m_storedSettings.Add(name, *value);
            value->Set(0, 0, 0);
        }
}

void BattleTutorial::UnfreezeEnemy()
{
    if (m_unitEnemy)
        for (Setting name : m_storedSettings.Names())
            m_unitEnemy->Settings().TryGetValue(name)->Set(*m_storedSettings.TryGetValue(name));
    // Emptied even if the enemy is gone, so a second call finds nothing to restore.
    m_storedSettings = {};
}
}
