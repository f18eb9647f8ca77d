#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class ICheckPoint;
class ITutorialTarget;
enum class BattleLessons : int;

/// The scripted first battle.
class IBattleTutorial : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool IsCompleted() const = 0;
    virtual BattleLessons CurrentBattleLesson() const = 0;
    virtual void SetCurrentBattleLesson(BattleLessons lesson) = 0;
    virtual const std::vector<int>& ConsumableIds() const = 0;   // what the player's vehicle carries
    virtual const std::vector<engine::Vec3>& BotPoints() const = 0;   // of the current step

    /// Ends the tutorial as completed. `passToController` opens the end-of-battle window.
    virtual void Skip(bool passToController) = 0;
    virtual void AddCheckPoint(engine::Ref<ICheckPoint> checkPoint) = 0;
    virtual void AddTutorialTarget(engine::Ref<ITutorialTarget> target) = 0;
};
}
