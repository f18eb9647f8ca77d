/*
 * Shows one consumable as ready, busy or cooling down. OnSetup takes the consumable, resets its
 * timers or follows them, and ends in CheckOnNeed, which decides whether it is ready. The LifeTime
 * routine waits for the active time and the cooldown in turn, and m_curTimerType tells TimerUpdate
 * which of them it is in. The routine is run by the routine manager but uses this object, so
 * StepDestroy has to stop it first.
 */
#include "game/ui/battle/controls/ItemConsumableBattle.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/ConsumableType.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemConsumableBattle)

namespace
{
bool IsAtItsStart(const Clamper& timer)
{
    constexpr float tolerance = 1e-6f;
    // The tolerance is relative: for a maximum of 30 it is 0.00003, so a timer that has run for
    // even one frame no longer counts. A maximum of 0 means that there is no timer to start.
    return timer.Max() > 0 && std::abs(timer.Max() - timer.Current()) < tolerance * timer.Max();
}
}

void ItemConsumableBattle::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("radial", m_radial);
}

void ItemConsumableBattle::Init() { View().EnableWidget("Key", !m_input->IsMobile()); }

void ItemConsumableBattle::StepDestroy()
{
    if (m_lifeTimeRoutine.IsRunning())
        m_routineManager->StopStaticRoutine(m_lifeTimeRoutine);
    VNController::StepDestroy();
}

void ItemConsumableBattle::OnSetup(KELParams& param)
{
    m_item = param.Get<IUIConsumable>();
    SetAlpha(m_item ? 1 : 0);   // during a battle nobody can fill an empty slot
    if (!m_item)
        return Clear();
    // With the same vehicle, a setup also comes when another slot was used, so a routine begins
    // only for a timer at its very start.
    if (const bool isNewVehicle = param.Bool(); isNewVehicle)
        Clear();
    else if (HasTimerJustStarted())
        StartTimers();

    View().SetWidget("Image", m_item->Sprite());
    View().ShowWidget("Image");
    if (!m_radial && m_item->SlotType() == ConsumableSlotType::Consumables)
    {
        View().SetWidget("Background", NIMBOTools::LoadSprite("DeBuffBlue"));
        // Number 0 reads as 1.
        View().SetWidget("TextButton", m_maindata->Slots().NumberOf(m_item->SlotID()) + 1);
    }
    CheckOnNeed();
}

void ItemConsumableBattle::Clear()
{
    m_routineManager->StopStaticRoutine(m_lifeTimeRoutine);
    // Set before SetReady, whose TimerUpdate would otherwise read the cooldown of an item that may
    // be none.
    m_curTimerType = TypeCounterTime::ActiveTimer;
    SetReady(true);
    View().HideWidget("Image");
    if (!m_item)
        return;
    m_item->ActiveTime()->Reset();
    m_item->CoolDown()->Reset();
}

bool ItemConsumableBattle::HasTimerJustStarted() const
{
    return (m_item->IsActive() && IsAtItsStart(*m_item->ActiveTime())) || IsAtItsStart(*m_item->CoolDown());
}

/// A routine of the slot itself would end when the settings switch the bar off, and the slot would stay busy.
void ItemConsumableBattle::StartTimers()
{
    if (m_lifeTimeRoutine.IsRunning())
    {
        Log::Warning(Format("LifeTimeRoutine for '{0}' already exists!", Here().Name), this);
        m_routineManager->StopStaticRoutine(m_lifeTimeRoutine);
    }
    m_lifeTimeRoutine = m_routineManager->StartStaticRoutine(*this, LifeTime());
}

// The routine doesn't count the timers down, it waits for them. With an active time of 10 seconds
// and then a cooldown of 60, the progress is hidden for the first 10 and shown after that.
Routine ItemConsumableBattle::LifeTime()
{
    m_curTimerType = TypeCounterTime::ActiveTimer;
    co_await Until([this] { return m_item->ActiveTime()->Current() <= 0; });
    m_curTimerType = TypeCounterTime::CoolDownTimer;
    // Shows the progress now and not at the next second's update.
    TimerUpdate();
    co_await Until([this] { return m_item->CoolDown()->Current() <= 0; });
    // Set back first, so that the check below hides the progress.
    m_curTimerType = TypeCounterTime::ActiveTimer;
    CheckOnNeed();
}

void ItemConsumableBattle::CheckOnNeed()
{
    if (m_item->SlotType() != ConsumableSlotType::Consumables)
        return;
    const IConsumableBattle& consumable = *m_item.As<IConsumableBattle>();
    // A running timer outranks the other conditions. Without one, a ShellChanger that has an owner
    // needs ammo, and other types ask CanUse; if there is no buff dispatcher, those count as not
    // ready.
    if (m_item->ActiveTime()->Current() > 0 || m_item->CoolDown()->Current() > 0)
    {
        SetReady(false);
        EnableUpdate(true);
    }
    else if (consumable.Type() != ConsumableType::ShellChanger)
        SetReady(m_buffDispatcher && consumable.CanUse(*m_buffDispatcher));
    else
        SetReady(!consumable.Owner() || consumable.Owner()->UnitBattle()->HasAmmo());
}

// The selected look means busy. Becoming ready also ends the updates, but becoming busy doesn't
// start them: CheckOnNeed does that, and only for a running timer.
void ItemConsumableBattle::SetReady(bool isReady)
{
    m_isActive = isReady;
    if (isReady)
    {
        View().Deselect();
        EnableUpdate(false);
    }
    else
        View().Select();
    TimerUpdate();
}

void ItemConsumableBattle::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        TimerUpdate();
}

void ItemConsumableBattle::TimerUpdate()
{
    // Returns before m_item is read, so an empty slot can pass through here.
    if (m_curTimerType != TypeCounterTime::CoolDownTimer)
        return View().HideWidget("Progress");
    View().ShowWidget("Progress");
    View().SetWidget("Progress", m_item->CoolDown()->Percent());
}
}
