/*
 * Fills the marker over a vehicle with name, clan and health, and lays out its parts by the
 * player's options. OnSetup binds the vehicle first, because everything after it reads
 * m_unitIndicator. ApplyOptions and ShowDistance both end in DisplayFullInfo, which decides on the
 * name and then moves the debuff row. Hits change the health bar at once and let a second bar
 * follow, with a flying number for enemies.
 */
#include "game/ui/battle/markers/ItemBattleTankIndicator.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/core/text/ShownName.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/UnitMarkerType.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleTankIndicator)

void ItemBattleTankIndicator::Fields(FieldList& fields)
{
    TankIndicatorBase::Fields(fields);
    fields("allyFillingColor", m_allyFillingColor)("enemyFillingColor", m_enemyFillingColor);
    fields("allyPlateColor", m_allyPlateColor)("enemyPlateColor", m_enemyPlateColor);
}

void ItemBattleTankIndicator::OnSetup(KELParams& param)
{
    if (param.Bool() && !param.Get<IUnitIndicator>())   // the vehicle has gone before the marker started
        return;
    BindVehicle(param);
    View().SetPlainWidget("TextNamePlayer", ShownName(m_unitIndicator->Nick()));
    ShowClan();
    // Trail and bar start at the same value, so a fresh marker shows no loss of health.
    View().SetWidget("ProgressDeltaHP", m_unitIndicator->Percent());
    View().SetWidget("Filling", m_unitIndicator->Percent());
    View().SetWidget("Filling", m_unitIndicator->IsAlly() ? m_allyFillingColor : m_enemyFillingColor);
    for (const char* name : {"Plate", "Point"})
        View().SetWidget(name, m_unitIndicator->IsAlly() ? m_allyPlateColor : m_enemyPlateColor);
    View().EnableWidget("Point", !m_unitIndicator->IsAlly());
    // A marker can be set up again for another vehicle. A second subscription would run
    // FollowCamera twice for each camera change.
    if (!WasSetup())
        m_battleDataContainer->CameraPointChangedAction.Add(Bind<&ItemBattleTankIndicator::FollowCamera>(this));
}

void ItemBattleTankIndicator::ShowClan()
{
    Ref<IUIPlayer> owner = m_maindata->PlayerListInfo().GetPlayer(m_unitIndicator->Data().PlayerID());
    // The colour is set before the return, so it applies also to a player without a clan or one
    // missing from the list.
    View().SetWidget("ClanName", BaseColor());
    if (!owner || !owner->HasClan())
        return;
    View().SetPlainWidget("ClanName", owner->ClanName());
    View().SetWidget("ClanRank", owner->ClanRankSprite());
    View().SetWidget("ClanIcon", owner->ClanSprite());
}

void ItemBattleTankIndicator::ApplyOptions(Ref<IOptions> options)
{
    // Options passed in take precedence over the stored ones; with none given the stored ones are
    // used.
    const IOptions& chosen = options ? *options : *m_options;
    m_displayPlayerName = chosen.GetMarker(UnitMarkerType::Nick);
    m_displayHP = chosen.GetMarker(UnitMarkerType::HP);
    View().EnableWidget("ProgressHP", m_displayHP);
    View().EnableWidget("Background", m_displayHP);
    DisplayFullInfo();
}

void ItemBattleTankIndicator::DisplayFullInfo()
{
    // The name needs both the option and m_fullInfo, which ShowDistance switches on.
    View().EnableWidget("TextNamePlayer", m_fullInfo && m_displayPlayerName);
    RecalculateWidgetsPositions();
}

void ItemBattleTankIndicator::SetCurrentColor(Colour color)
{
    if (m_displayPlayerName)
        TintListWidget(0, color);
}

void ItemBattleTankIndicator::ShowDistance(float distance)
{
    constexpr float invisibleFrom = 1000;   // metres
    // The marker fades evenly with distance: 250 metres give an alpha of 0.75, and 1000 metres
    // give 0.
    SetAlpha(1 - distance / invisibleFrom);
    m_fullInfo = true;
    DisplayFullInfo();
}

/// The debuff row stands above the topmost line.
void ItemBattleTankIndicator::RecalculateWidgetsPositions()
{
    constexpr float gap = 10;
    if (!m_buffsExist)
        return;
    const LayoutRect& nick = Widget("TextNamePlayer").Rect();
    // With the name at y 20 and 30 units high, the row goes to 20 + 30 + 10 = 60.
    const Vec2 aboveNick{0, nick.AnchoredPosition().y + nick.Height() + gap};
    // This goes by the option alone, so the name's place stays reserved even while m_fullInfo
    // keeps the name hidden. Without the name the row moves down to the place for the health bar,
    // and without both to its own default.
    Widget("Buffs").Rect().SetAnchoredPosition(m_displayPlayerName ? aboveNick
            : m_displayHP                                          ? m_hpPosition
                                                                   : m_buffsPosition);
}

void ItemBattleTankIndicator::ShowHit(const KELParams& param, float percent)
{
    const int damage = param.Int();
    View().SetWidget("Filling", percent);
    // Two tweens would write the same fill amount. The new one reads the present fill as its
    // start, so a hit during the slide carries on from there without a jump.
    if (m_tweener)
        m_tweener->Kill();
    Ref<Image> trail = Widget("ProgressDeltaHP").Image();
    // The lambdas outlive this call and therefore hold their own reference to the image. Damage
    // below 1 gets a duration of 0, so the trail doesn't slide.
    m_tweener = Tween::To<float>([trail] { return trail->FillAmount(); },
        [trail](float now) { trail->SetFillAmount(now); }, percent, damage >= 1 ? m_maindata->DurationDeltaHP() : 0)
                    .Bound(*this);

    constexpr float lanes[] = {-40, 40, -120, 120};   // numbers in quick fire don't cover each other
    constexpr int lowest = 75, highest = 135;
    // The lane advances only when a number is really shown: the first four go to -40, 40, -120 and
    // 120, and the fifth is back at -40.
    if (m_options->ShowDamage() && !m_battleController->SpectatorMode() && !m_unitIndicator->IsAlly() &&
        !m_unitIndicator->IsMine() && !m_isBehindCamera)
        CreateFlyingText(damage, {lanes[m_numbers++ % std::size(lanes)], float(KELTools::GetRandom(lowest, highest))});
}

void ItemBattleTankIndicator::SetDataMessageChat(const std::string& icon, const std::string& commandMessage)
{
    View().SetWidget("ChatImage", NIMBOTools::LoadSprite(icon));
    ShowChatMessage(commandMessage);

    constexpr float mostWidth = 260;
    const KELWidget& line = Widget("ChatMessage");
    // The width is measured after the message has been passed on, as it depends on the text. A
    // preferred width of 180 gives 181, and one of 400 is cut to 260.
    line.Rect().SetSizeAlong(0, std::min(line.Text()->PreferredWidth() + 1, mostWidth));
}
}
