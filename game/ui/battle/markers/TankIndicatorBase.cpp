/*
 * Ties a marker on the canvas to one vehicle and leaves its look to derived classes. BindVehicle
 * stores the vehicle, fills the widgets, records the original layout through Init and subscribes
 * to debuffs; StepDestroy lets go of both sources. Refresh then moves the marker and, at
 * intervals, scales it and calls ShowDistance. OnHit and Reaction bring in hits and debuffs, and
 * pass on to ShowHit and RecalculateWidgetsPositions for what a derived marker does its own way.
 */
#include "game/ui/battle/markers/TankIndicatorBase.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/IUIBuff.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/text/ChatLine.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
// SetScale sets the value of this animation before each play.
constexpr auto markerResizes = KELAnimationEvent::Custom1;
// Its end hides the message again, in OnViewAnimationCompleted.
constexpr auto chatMessageShows = KELAnimationEvent::Custom3;
constexpr auto markerIsHit = KELAnimationEvent::Custom4;

// Each name has to exist in the view, since Widget() dereferences what it finds. The order here is
// also the order of the icons in the row.
constexpr const char* debuffWidgets[] = {"IconSlowDawn", "IconFire", "IconStun", "IconTowerBlock", "IconReload"};
}

void TankIndicatorBase::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    // Three separate keys fill one array, which BindVehicle indexes with the unit's class.
    fields("nameTankOurLT", m_classSprites[0])("nameTankOurCT", m_classSprites[1])("nameTankOurTT", m_classSprites[2]);
    fields("allyColor", m_allyColor)("enemyColor", m_enemyColor)("flyingText", m_flyingText);
    fields("minScale", m_minScale)("maxScaleDistance", m_maxScaleDistance)(
        "checkDistanceInterval", m_checkDistanceInterval);
    fields("hpPosition", m_hpPosition)("buffsPosition", m_buffsPosition);
    fields("patchSprites", m_patchSprites)("listWidgets", m_listWidgets)("damageValueColors", m_damageValueColors);
}

KELWidget& TankIndicatorBase::Widget(const std::string& name) const { return *View().GetWidget(name); }

void TankIndicatorBase::TintListWidget(size_t place, Colour color)
{
    // A list shorter than the caller expects is allowed; the surplus places are skipped.
    if (place < m_listWidgets.size())
        m_listWidgets[place]->SetTint(color);
}

Colour TankIndicatorBase::BaseColor() const
{
    // Without a vehicle the marker takes the enemy colour.
    return m_unitIndicator && m_unitIndicator->IsAlly() ? m_allyColor : m_enemyColor;
}

void TankIndicatorBase::Init()
{
    // A second run would record positions that the layout has since changed, and would apply the
    // resolution factor to a scale that SetScale may have altered.
    if (std::exchange(m_inited, true))
        return;
    m_flagPosition = Widget("Flag").Rect().AnchoredPosition();
    m_unitTypePosition = Widget("ImageTypeTank").Rect().AnchoredPosition();
    m_levelPosition = Widget("TextLevelTank").Rect().AnchoredPosition();
    KELDebug::Log(KELDebug::Source::Temp, "{0} {1} {2}", m_flagPosition, m_unitTypePosition, m_levelPosition);
    m_origScale = Here().LocalScale() * (m_input->IsMobile() ? 1 : m_ui->PCResolutionFactor());
}

void TankIndicatorBase::BindVehicle(const KELParams& param)
{
    // Otherwise the vehicle bound before is kept and its widgets are filled anew, so the first
    // call has to bring one.
    if (param.Bool())
    {
        ListenInstead(m_unitIndicator, param.Get<IUnitIndicator>());
        m_showDistances = param.Get<bool>(1);
        m_cameraTransform = param.Get<SceneObject>();
    }
    const IUnitIndicator& unit = *m_unitIndicator;
    View().SetWidget("TextTypeTank", unit.ModelTank());
    // Level 8 is shown as "(VIII)".
    View().SetWidget("TextLevelTank", "(" + KELTools::GetRomanNumber(unit.Level()) + ")");
    View().SetWidget("ProgressHP", unit.Percent());
    for (const char* name : {"TextTypeTank", "TextLevelTank", "TextNamePlayer", "ImageTypeTank"})
        View().SetWidget(name, BaseColor());
    // A class outside the array leaves the present picture. The cast turns a negative value into a
    // huge one, which fails the test as well.
    if (const size_t unitClass = size_t(unit.Class()); unitClass < m_classSprites.size())
        View().SetWidget("ImageTypeTank", NIMBOTools::LoadSprite(m_classSprites[unitClass]), /*setNativeSize*/ true);

    // The country comes from another player: one that has no flag shows none.
    if (Ref<IUIPlayer> owner = m_maindata->PlayerListInfo().GetPlayer(unit.Data().PlayerID());
        owner && !m_rooms->IsOffline())
        View().SetWidget("Flag", NIMBOTools::TryGetSprite(owner->Country() + "@1x"));

    // Has to precede ApplyOptions, which may move the very widgets whose places are recorded here.
    Init();
    ApplyOptions({});
    if (m_buffDispatcher)
        m_buffDispatcher->AddSubscriber(*this);
}

void TankIndicatorBase::StepDestroy()
{
    // Both subscriptions end before the base class is torn down, so that no hit or debuff reaches
    // a marker that is going away.
    ListenInstead(m_unitIndicator, {});
    if (m_buffDispatcher)
        m_buffDispatcher->RemoveSubscriber(*this);
    VNController::StepDestroy();
}

void TankIndicatorBase::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    if (&controller != this)
        return;
    // Once the marker has appeared, the interval starts afresh, and the next timed distance check
    // waits its full length.
    if (event == chatMessageShows)
        View().EnableWidget("ChatMessage", false);
    else if (event == KELAnimationEvent::Enable)
        m_checkDistanceLastTime = Time().Time();
}

// Place and size

void TankIndicatorBase::Refresh(bool byUpdate)
{
    // Before Init the original scale is unknown, and without the camera's transform there is
    // nothing to measure from.
    if (!m_unitIndicator || !m_cameraTransform || !m_inited || !View().IsEnabled())
        return;
    UpdatePosition();
    // The position follows every call, the costlier distance work only a forced one, the first one
    // or one after the interval. With an interval of 0.5 and a last check at 10.0, the next is due
    // at 10.5.
    if (!byUpdate || !m_checkDistanceLastTime || Time().Time() - *m_checkDistanceLastTime >= m_checkDistanceInterval)
        ActionsByDistance();
}

/// A marker behind the camera is moved off the screen, which is cheaper than deactivating it.
void TankIndicatorBase::UpdatePosition()
{
    constexpr Vec2 offScreen{-3000, -3000}, lift{0, 1};
    const Vec3 point = m_unitIndicator->IndicatorPointPosition();
    // The dot product is positive for a point ahead of the camera. The test matters because a
    // point behind it can project onto the screen mirrored.
    m_isBehindCamera = Dot(m_cameraTransform->Forward(), point + Vec3::Up - m_cameraTransform->Position()) <= 0;
    Rect().SetAnchoredPosition(m_isBehindCamera ? offScreen : m_ui->WorldToCanvasPoint(point, *m_mainCamera) + lift);
}

void TankIndicatorBase::ActionsByDistance()
{
    const float distance = Distance(m_cameraTransform->Position(), m_unitIndicator->IndicatorPointPosition());
    // Shrinks with distance down to a floor. With m_maxScaleDistance 400 and m_minScale 0.4, a
    // distance of 100 gives 0.75, while 300 would give 0.25 and is held at 0.4.
    SetScale(std::max(1 - Share(0, m_maxScaleDistance, distance), m_minScale));
    ShowDistance(distance);
    m_checkDistanceLastTime = Time().Time();
}

void TankIndicatorBase::SetScale(float scale)
{
    // Multiplies the scale recorded by Init, not the current one, so repeated calls don't add up.
    View().SetAnimationValue(
        markerResizes, KELAnimation::Type::Scale, {m_origScale.x * scale, m_origScale.y * scale, 0, 0});
    View().PlayAnimation(markerResizes);
}

// Hits and messages

void TankIndicatorBase::OnHit(const KELParams& param)
{
    // Hits on other vehicles arrive here too and are dropped.
    if (!m_unitIndicator || param.Get<IUnitIndicator>() != m_unitIndicator)
        return;
    // A destroyed vehicle's marker is dismissed at once, with no health update, hit animation or
    // flying number.
    if (m_unitIndicator->IsDestroyed())
    {
        KELDebug::Log(KELDebug::Source::Temp, "VIEW.KILL {0}", m_unitIndicator->Nick());
        return View().Kill();
    }
    const float percent = param.Get<Clamper>()->Percent();
    View().SetWidget("ProgressHP", percent);
    View().PlayAnimation(markerIsHit);
    ShowHit(param, percent);
}

KELView& TankIndicatorBase::CreateFlyingText(int damage, Vec2 target)
{
    KELView& number = AddChild(m_flyingText)->View();
    number.Rect().SetAnchoredPosition({target.x, number.Rect().AnchoredPosition().y});   // it flies straight up
    // Negative damage is healing: -30 is shown as "+30".
    number.SetWidget("Damage", damage < 0 ? Format("+{0}", -damage) : std::to_string(damage));
    // The goal has to be set before Kill(), which sets the number flying. The caller can still
    // colour and scale the returned view.
    number.SetAnimationValue(KELAnimationEvent::Kill, KELAnimation::Type::Move, {target.x, target.y, 0, 0});
    number.Kill();
    return number;
}

void TankIndicatorBase::ShowChatMessage(const std::string& message)
{
    View().SetPlainWidget("ChatMessage", ShownChatLine(message));
    // Enabled before the animation plays, because the end of the previous one has disabled it.
    View().EnableWidget("ChatMessage", true);
    View().PlayAnimation(chatMessageShows);
}

// Debuffs

void TankIndicatorBase::Reaction(Message message, Params& parameters)
{
    if (message != Message::DeBuff)
        return;
    if (Ref<IUIBuff> buff = PickByValue<IUIBuff>(parameters))
        OnDebuff(*buff, PickByValue<bool>(parameters));
}

void TankIndicatorBase::OnDebuff(const IUIBuff& buff, bool active)
{
    KELDebug::Log(KELDebug::Source::Temp, "DEBUFF {0} {1}", buff.NameIcon(), active);
    // Passes only negative buffs that ask for a notification and belong to this marker's vehicle.
    if (!buff.Notification() || !buff.IsNegative() || buff.Indicator() != m_unitIndicator)
        return;
    const Ref<Sprite> icon = NIMBOTools::TryGetSprite(buff.NameIcon());
    // A buff finds its widget by the picture: the one that already holds the same sprite is
    // switched.
    for (const char* name : debuffWidgets)
        if (Widget(name).Image()->Sprite() == icon)
            View().EnableWidget(name, active);
    // Only the first debuff lays out the lines again. The flag is set beforehand because
    // RecalculateWidgetsPositions may place the row only while it is set.
    if (active && !std::exchange(m_buffsExist, true))
        RecalculateWidgetsPositions();
    RecalculateBuffsPositions();
}

void TankIndicatorBase::RecalculateBuffsPositions()
{
    std::vector<LayoutRect*> shown;
    for (const char* name : debuffWidgets)
        if (LayoutRect& icon = Widget(name).Rect(); icon.Here().IsActive())
            shown.push_back(&icon);
    // Clearing the flag with the last icon lets the next debuff trigger a new layout.
    m_buffsExist = !shown.empty();
    View().EnableWidget("Buffs", m_buffsExist);
    // Places are counted among the shown icons alone, so a hidden one leaves no gap. The height
    // serves as the width, which suits square icons.
    for (int place = 0; LayoutRect * icon : shown)
        icon->SetAnchoredPosition(
            {KELTools::GetCenteredItemsPosition(int(shown.size()), place++, icon->Height(), 0), 0});
}
}
