#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBuffDispatcher;
class IRoutineManager;
class IUIConsumable;

/// One slot of the consumables bar. Its view is selected while the consumable runs, cools down or can't be used. It
/// only watches the consumable's timers; the battle counts them down.
class ItemConsumableBattle final : public VNController
{
public:
    bool IsActive() const { return m_isActive; }   // ready for use

    void Fields(engine::FieldList& fields) override;
    /// Takes the consumable, and true when the bar is built for a new vehicle. Without a consumable the slot is empty.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void StepDestroy() override;
    void UpdateEventHandler(KELUpdateType type) override;

private:
    enum class TypeCounterTime
    {
        ActiveTimer = 1,
        CoolDownTimer = 2,
    };

    void Clear();
    bool HasTimerJustStarted() const;
    void StartTimers();
    engine::Routine LifeTime();
    void CheckOnNeed();
    void SetReady(bool isReady);
    void TimerUpdate();

    bool m_radial = false;   // keeps the template's background and shows no key number

    engine::Ref<IUIConsumable> m_item;
    engine::Run m_lifeTimeRoutine;
    bool m_isActive = true;
    TypeCounterTime m_curTimerType = TypeCounterTime::ActiveTimer;
    engine::Injected<IBuffDispatcher> m_buffDispatcher;
    engine::Injected<IRoutineManager> m_routineManager;
};
}
