/*
 * Waits, in coroutines, for the player to do what a step asks. Routines that guide him refresh the
 * arrow every frame, while others use Until or sleep between looks at the battle. The arrow is
 * shared, and a routine that switches it on switches it off when it finishes. Parameters are taken
 * by value, so the coroutine's frame keeps them alive across each wait.
 */
#include "game/progression/lessons/Lessons.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/interfaces/progression/tutorial/ICheckPoint.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/progression/lessons/DirectionArrow.h"
#include "game/progression/lessons/TutorialBot.h"

using namespace engine;

namespace KV
{
namespace
{
// Guards the three fighting lessons that need a bot; on false they end at once instead of using a
// null reference.
bool HasEnemy(const Ref<TutorialBot>& enemy)
{
    if (!enemy)
        Log::Error("[BattleTutorial] A step needs an enemy, but none has appeared");
    return bool(enemy);
}
}

// Driving

Routine CheckPointsLesson(Ref<IBattleController> battle, CheckPoints checkPoints, Ref<DirectionArrow> arrow,
    std::function<void(const Ref<ICheckPoint>&)> announce)
{
    if (checkPoints.empty())
        Log::Error("Lesson checkPoints is zero!!!");
    // The sort is stable, so checkpoints with equal IDs keep the order in which they were passed
    // in.
    std::ranges::stable_sort(checkPoints, {}, [](const Ref<ICheckPoint>& point) { return point->ID(); });
    arrow->SwitchOn(true);
    for (const Ref<ICheckPoint>& point : checkPoints)
    {
        announce(point);
        point->SetActive(true);
        // The body runs first, so the arrow is aimed and one frame passes even if the vehicle
        // already stands inside the radius.
        do
        {
            arrow->PointAt(point->Transform()->Position());
            co_await NextFrame();
        } while (!point->Check(battle->CurrentUnit()->Position()));
        point->SetActive(false);
        point->Apply();
    }
    arrow->SwitchOn(false);
}

Routine ControlLesson(Ref<IInput> input)
{
    co_await Until([&input] { return input->IsMoveOnCheckPoint(); });
}

// Damage and repair

Routine BarrelTaranLesson(Ref<IBattleController> battle)
{
    co_await Until([&battle] {
        const Ref<IHPSystem> health = battle->CurrentUnit()->HPSystem();
        return health->Armor() < health->MaxArmor();
    });
}

Routine RepairLesson(Ref<IBattleController> battle)
{
    // Waits before the first look, so the lesson lasts at least a second, even with no buffs.
    do
        co_await Seconds(1);
    while (!battle->CurrentUnit()->ActiveBuffs().empty());
}

Routine HealthLesson(Ref<IBattleController> battle, CheckPoints checkPoints, Ref<DirectionArrow> arrow)
{
    if (checkPoints.empty())
    {
        Log::Error("Lesson checkPoints is zero!!!");
        co_return;
    }
    checkPoints[0]->SetActive(true);
    arrow->SwitchOn(true);
    Ref<IHPSystem> health = battle->CurrentUnit()->HPSystem();
    // Follows the armor down and ends at the first rise: from 60, a hit to 40 lowers the mark to
    // 40, and a repair to 45 ends the loop.
    for (int lowest = health->Armor(); health->Armor() <= lowest;)
    {
        lowest = health->Armor();
        arrow->PointAt(checkPoints[0]->Transform()->Position());
        co_await NextFrame();
    }
    checkPoints[0]->SetActive(false);
    arrow->SwitchOn(false);
}

// Fighting

Routine ShootLesson(Ref<IBattleController> battle)
{
    Ref<IUnitWeapon> weapon = battle->CurrentUnit()->GetWeapon(ShellType::Usual);
    Ref<IConsumable> shells = weapon ? weapon->Consumable().As<IConsumable>() : nullptr;
    if (!shells)
    {
        Log::Error("[BattleTutorial] The player's vehicle has no weapon to shoot with");
        co_return;
    }
    const int amount = shells->Amount()->Whole();
    while (shells->Amount()->Whole() == amount)
        co_await Seconds(1);
}

Routine AttackTaranLesson(Ref<TutorialBot> enemy)
{
    if (!HasEnemy(enemy))
        co_return;
    // Hits before the lesson do not count: with 2 at the start, the third ends it.
    const int hits = enemy->PlayerHits();
    co_await Until([&] { return enemy->PlayerHits() > hits || enemy->IsDestroyed(); });
}

Routine AttackLesson(Ref<TutorialBot> enemy)
{
    if (HasEnemy(enemy))
        co_await Until([&enemy] { return enemy->IsDestroyed(); });
}

Routine EscapeLesson(Ref<IBattleController> battle, Ref<TutorialBot> enemy, Ref<IBattleTutorial> tutorial)
{
    constexpr float farEnough = 5;
    constexpr double waitSeconds = 5, pollSeconds = 0.2;
    if (!HasEnemy(enemy))
        co_return;
    // Adds up the intended pauses and reads no clock: steps of 0.2 reach 5 after about 25 looks. A
    // vehicle that disappears also ends the loop.
    for (double waited = 0; waited < waitSeconds && enemy->Unit(); waited += pollSeconds)
    {
        if (Distance(enemy->Unit()->Position(), battle->CurrentUnit()->Position()) >= farEnough)
            co_return;
        if (enemy->IsDestroyed())
            co_return tutorial->Skip(true);
        co_await Seconds(pollSeconds);
    }
}

// The base

Routine CaptureLesson(Ref<IBaseDispatcher> bases, Ref<SceneObject> place, Ref<DirectionArrow> arrow)
{
    arrow->SwitchOn(bool(place));
    while (!bases->IsCaptureDone())
    {
        if (place)
            arrow->PointAt(place->Position());
        co_await NextFrame();
    }
    arrow->SwitchOn(false);
}

// Displays

Routine PointAtEnemy(Ref<TutorialBot> enemy, Ref<DirectionArrow> arrow)
{
    arrow->SwitchOn(true);
    while (!enemy->IsDestroyed())
    {
        // Null until Join has found the vehicle; until then the arrow is not turned and the loop
        // goes on, since IsDestroyed is still false.
        if (enemy->Unit())
            arrow->PointAt(enemy->Unit()->Position());
        co_await NextFrame();
    }
    arrow->SwitchOn(false);
}

Routine ShowCapturing(Ref<IBaseDispatcher> bases)
{
    constexpr double interval = 0.1;
    // Pauses in both the start and the step of the loop, so the first send comes after 0.1 seconds
    // and the capture is checked right before each one.
    for (co_await Seconds(interval); !bases->IsCaptureDone(); co_await Seconds(interval))
        bases->SendToInterfaceTutorial();
}
}
