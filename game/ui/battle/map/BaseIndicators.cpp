/*
 * Binds a base to its marker and turns capture progress into the fill of a bar, for the large
 * capture bar and for the minimap. Both go through SetBase first, which stores the indicator, the
 * team and the bar's colour, and later SetProgressBar calls refill the bar. The large bar also
 * compares its team with the player's and switches an alarm on and off.
 */
#include "game/ui/battle/map/BaseIndicators.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleBaseIndicator)
ENGINE_CLASS(ItemBattleBaseIndicatorForMiniMap)

void ItemBaseIndicator::Fields(FieldList& fields)
{
    ItemIndicatorMap::Fields(fields);
    fields("allyColor", m_allyColor)("enemyColor", m_enemyColor)("typeBattleItem", m_typeBattleItem);
}

void ItemBaseIndicator::SetBase(const Ref<IBaseIndicator>& base)
{
    SetIndicator(base);
    SetTeam(base->BaseID());
    // The colours are crossed on purpose: the player's own base can only be taken by the enemy, so
    // its bar has the enemy's colour.
    View().SetWidget("Bar1", base->IsMine() ? m_enemyColor : m_allyColor);
}

void ItemBaseIndicator::FillBar() { View().SetWidget("Bar1", 1 - ProgressBar()); }

void ItemBattleBaseIndicator::Set(KELParams& param)
{
    Ref<IBaseIndicator> base = param.Get<IIndicator>().As<IBaseIndicator>();
    if (!base)
        return Log::Error(
            Format("The base indicator is missing on the {0}", m_rooms->IsMaster() ? "master" : "client"), this);
    SetBase(base);
    View().SetWidget("Flag", NIMBOTools::LoadSprite(base->IsMine() ? "flag_green" : "flag_red"));
}

void ItemBattleBaseIndicator::SetProgressBar(float progress)
{
    constexpr float nearlyLost = 0.15f;
    constexpr auto alarmBegins = KELAnimationEvent::Custom1;
    constexpr auto alarmEnds = KELAnimationEvent::Custom2;

    // The progress is stored even while the view is closed; only the drawing is skipped.
    ItemIndicatorMap::SetProgressBar(progress);
    if (View().IsOpened())
        FillBar();
    if (Team() != m_maindata->PlayerListInfo().MyTeam())
        return;
    const bool isAlarming = progress < nearlyLost;
    // The sound is requested on every update below 0.15, whereas the animations further down start
    // only when the alarm changes.
    if (isAlarming)
        NIMBOTools::PlaySound(Sound());
    if (std::exchange(m_isAlarmed, isAlarming) == isAlarming)
        return;
    if (!isAlarming)
        View().StopCyclicAnimations();
    View().PlayAnimation(isAlarming ? alarmBegins : alarmEnds);
}

void ItemBattleBaseIndicatorForMiniMap::OnSetup(KELParams& param)
{
    Ref<IBaseIndicator> base = param.Get<IIndicator>().As<IBaseIndicator>();
    SetBase(base);
    // The stored progress starts at 0, which would draw a full bar, so an untouched base has to be
    // set to 1 here.
    SetProgressBar(1);
    UpdateItemPosition();
    View().SetWidget("Flag", base->IsMine() ? m_allyColor : m_enemyColor);
}

void ItemBattleBaseIndicatorForMiniMap::SetProgressBar(float progress)
{
    ItemIndicatorMap::SetProgressBar(progress);
    FillBar();
}
}
