/*
 * Shows the picture and the running time of one buff or consumable. OnSetup takes either from the
 * parameters and makes a clock of its own, and LifeTime then counts that clock down by calling
 * itself once a second. A consumable's cell removes itself at the end, whereas a buff's cell stays
 * until its owner kills it.
 */
#include "game/ui/battle/buffs/ItemBattleDebuf.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleDebuf)

void ItemBattleDebuf::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("progressImage", m_progressImage)("shine", m_shine);
    fields("emptySprite", m_emptySprite)("patchSprites", m_patchSprites);
}

void ItemBattleDebuf::OnSetup(KELParams& param)
{
    m_deBuff = param.Get<IUIBuff>();
    m_consumableBattle = param.Get<IUIConsumable>();
    if (m_deBuff)
    {
        m_progress = New<Clamper>(float(Cut(m_deBuff->Time())));
        // A refresh only replaces the clock. The running chain of calls reads m_progress anew at
        // each tick, so it carries on with the new time.
        if (const bool isRefresh = param.Bool(); !isRefresh)
            ShowBuff();
    }
    else if (m_consumableBattle)
    {
        m_progress = New<Clamper>(*m_consumableBattle->ActiveTime());   // a copy: the battle counts the original down
        View().SetWidget("Image", m_consumableBattle->Sprite());
        View().SetWidget("Background", NIMBOTools::LoadSprite("cell_buff"));
        StartCountdown();
    }
}

void ItemBattleDebuf::ShowBuff()
{
    constexpr auto debuffPulses = KELAnimationEvent::Custom1;
    View().SetWidget("Image", NIMBOTools::LoadSprite(m_deBuff->NameIcon()));
    View().SetWidget("Background", NIMBOTools::LoadSprite(m_deBuff->IsNegative() ? "cell_debuff" : "cell_buff"));
    StartCountdown();
    if (!m_deBuff->IsNegative())
        return;
    m_shine->SetActive(true);
    View().PlayAnimation(debuffPulses);
}

void ItemBattleDebuf::StartCountdown()
{
    // The same cell can be set up again while it is counting. Without this, two chains would run
    // and take off two seconds per second.
    CancelCalls();
    LifeTime();
}

/// Timed calls, unlike routines, go on while the settings window hides the panel.
void ItemBattleDebuf::LifeTime()
{
    constexpr float consumableLingers = 0.5f;
    if (m_progress->Minimum())
    {
        // A buff's cell just stops here, as the end of the buff is announced separately.
        if (m_consumableBattle)
            DelayedFunction(consumableLingers, [this] { View().Kill(); });
        return;
    }
    // With 7 of 10 seconds left the fill is 1 - 0.7 = 0.3.
    m_progressImage->SetFillAmount(1 - m_progress->Percent());
    DelayedFunction(1, [this] {
        *m_progress -= 1;
        LifeTime();
    });
}
}
