/*
 * Keeps what the battle view follows: the camera's hit point, the aimed unit and the active buffs
 * whose indicator is the player's own. The setters store the new value before they raise their
 * action, and DeBuff messages from BuffDispatcher keep the buff list current.
 */
#include "game/interfaces/battle/BattleDataContainer.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"

using namespace engine;

namespace KV
{
void BattleDataContainer::SetCameraRaycastHit(const Hit& hit, Vec3 point)
{
    m_cameraRaycastHit = hit;
    m_cameraHitPoint = point;
    CameraPointChangedAction();
}

void BattleDataContainer::SetAimedTarget(Ref<IUnitBehaviour> target)
{
    // Aiming at the same unit again raises no action and leaves its mark alone.
    if (target == m_target)
        return;
    if (m_target)
        m_target->SetMarkedStatus(false, true);
    m_target = target;
    if (m_target)
        m_target->SetMarkedStatus(true, true);
    TargetAimed();
}

void BattleDataContainer::Reaction(Message message, Params& parameters)
{
    if (message != Message::DeBuff)
        return;
    Ref<IUIBuff> buff = PickByValue<IUIBuff>(parameters);
    if (!buff || !buff->Indicator() || !buff->Indicator()->IsMine())
        return;
    // A refresh also arrives as a start, so removing first keeps the buff from being listed twice.
    ActiveBuffs.Remove(buff);
    bool isStarted = PickByValue<bool>(parameters);
    if (isStarted)
        ActiveBuffs.Add(buff);
}
}
