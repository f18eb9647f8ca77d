/*
 * Fills and lays out the marker preview on top of TankIndicatorBase, which handles place, scale,
 * hits and debuffs. ApplyOptions turns the options into m_hiddenParts, which Shows() then answers
 * from, so the set has to be current before lines are stacked or tinted. m_fullInfo decides
 * whether the text lines are seen: FollowMark and ShowDistance change it, and DisplayFullInfo
 * brings the widgets into line.
 */
#include "game/ui/battle/markers/ItemBattleTankIndicatorHangar.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/clans/ClanRank.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleTankIndicatorHangar)

namespace
{
struct MarkerPart
{
    UnitMarkerType option;
    const char* widget;
    // Class and health opt out, so ApplyOptions shows them by their option alone.
    bool needsFullInfo = true;
};

constexpr MarkerPart nickPart{UnitMarkerType::Nick, "TextNamePlayer"};
constexpr MarkerPart flagPart{UnitMarkerType::Flag, "Flag"};
constexpr MarkerPart modelPart{UnitMarkerType::UnitName, "TextTypeTank"};
constexpr MarkerPart levelPart{UnitMarkerType::Level, "TextLevelTank"};
constexpr MarkerPart clanPart{UnitMarkerType::ClanName, "ClanName"};
constexpr MarkerPart rankPart{UnitMarkerType::ClanRank, "ClanRank"};
constexpr MarkerPart classPart{.option = UnitMarkerType::Class, .widget = "ImageTypeTank", .needsFullInfo = false};
constexpr MarkerPart healthPart{.option = UnitMarkerType::HP, .widget = "ProgressHP", .needsFullInfo = false};

constexpr float debuffRowGap = 10;
}

void ItemBattleTankIndicatorHangar::OnSetup(KELParams& param)
{
    // Comes first because it binds m_unitIndicator, which the lines below read.
    BindVehicle(param);
    View().SetPlainWidget("TextNamePlayer", m_unitIndicator->Nick());
    View().SetWidget("ProgressHP", BaseColor());
    FollowMark();
}

void ItemBattleTankIndicatorHangar::Refresh(bool byUpdate)
{
    // Runs before the base, which can return early and whose ShowDistance reads m_fullInfo.
    FollowMark();
    TankIndicatorBase::Refresh(byUpdate);
}

/// An enemy's text lines are shown only while it is marked.
void ItemBattleTankIndicatorHangar::FollowMark()
{
    // Past this test the unit is an enemy whose mark differs from m_fullInfo, so flipping the flag
    // makes the two agree.
    if (!m_unitIndicator || m_unitIndicator->IsAlly() || m_unitIndicator->IsMarked() == m_fullInfo)
        return;
    m_fullInfo = !m_fullInfo;
    DisplayFullInfo();
}

void ItemBattleTankIndicatorHangar::ApplyOptions(Ref<IOptions> options)
{
    // Null options, as BindVehicle passes them, stand for the marker's own m_options.
    const IOptions& chosen = options ? *options : *m_options;
    m_hiddenParts.clear();
    for (const MarkerPart& part : {nickPart, flagPart, modelPart, levelPart, clanPart, rankPart, classPart, healthPart})
    {
        if (!chosen.GetMarker(part.option))
            m_hiddenParts.insert(part.option);
        View().EnableWidget(part.widget, Shows(part.option) && (m_fullInfo || !part.needsFullInfo));
    }
    // Set before the layout below, which starts from another place when the health bar is off.
    m_displayHP = Shows(UnitMarkerType::HP);
    View().EnableWidget("Background", m_displayHP);
    RecalculateWidgetsPositions();
}

void ItemBattleTankIndicatorHangar::DisplayFullInfo()
{
    for (const MarkerPart& part : {nickPart, modelPart, levelPart, flagPart})
        View().EnableWidget(part.widget, m_fullInfo && Shows(part.option));
    if (!m_buffsExist)
        return;
    RecalculateWidgetsPositions();
    // Without the text lines the debuffs sit lower. With m_hpPosition.y at 20 they go to 30 over a
    // health bar, or to 20 if the class is shown without the bar. This has to follow
    // RecalculateWidgetsPositions, which moves them too.
    const float lowY = m_displayHP     ? m_hpPosition.y + debuffRowGap
        : Shows(UnitMarkerType::Class) ? m_hpPosition.y
                                       : m_buffsPosition.y;
    if (!m_fullInfo)
        Widget("Buffs").Rect().SetAnchoredPosition({0, lowY});
}

void ItemBattleTankIndicatorHangar::RecalculateWidgetsPositions()
{
    constexpr float lineHeight = 40, roomForCompanion = 25, classDrop = 15;
    const Vec2 lowest = m_displayHP ? m_hpPosition : m_buffsPosition;
    Vec2 aboveAll = lowest;
    float y = lowest.y;
    // Puts a line at y and moves y up for the next. From y = 20 the first line lands at 20 and the
    // second at 60; if that one is 30 high, aboveAll.y becomes 60 + 30 + 10 = 100.
    const auto stack = [&](LayoutRect& line, float x) {
        line.SetAnchoredPosition({x, std::exchange(y, y + lineHeight)});
        aboveAll = line.AnchoredPosition() + Vec2{0, line.Height() + debuffRowGap};
    };

    // From the bottom up. A pair with both parts hidden takes no height.
    for (auto [line, companion, place] : {std::tuple(modelPart, levelPart, m_levelPosition),
             std::tuple(clanPart, rankPart, m_flagPosition), std::tuple(nickPart, flagPart, m_flagPosition)})
    {
        const bool hasCompanion = Shows(companion.option);
        // As a child of its line the companion moves along with it, whatever height the line gets.
        if (Shows(line.option) && hasCompanion)
            RecalculateCombinedWidgets(companion.widget, line.widget, {0, 0.5f}, place, /*toParent*/ false);
        // A companion whose line is hidden takes that line's place in the stack, on the line's
        // parent.
        if (Shows(line.option))
            stack(Widget(line.widget).Rect(), hasCompanion ? roomForCompanion : 0);
        else if (hasCompanion)
            stack(RecalculateCombinedWidgets(companion.widget, line.widget, {0.5f, 0}, {}, /*toParent*/ true), 0);
    }

    Widget("ImageTypeTank").Rect().SetAnchoredPosition(m_unitTypePosition - Vec2{0, m_displayHP ? 0 : classDrop});
    if (m_buffsExist)
        Widget("Buffs").Rect().SetAnchoredPosition(aboveAll);
}

LayoutRect& ItemBattleTankIndicatorHangar::RecalculateCombinedWidgets(
    const char* companion, const char* line, Vec2 anchor, Vec2 position, bool toParent)
{
    LayoutRect& moved = Widget(companion).Rect();
    Ref<SceneObject> holder = Widget(line).Rect().Here();
    moved.SetAnchors(anchor, anchor);
    moved.Here().SetParent(toParent ? holder->Parent() : holder);
    // Measured from the parent and the anchors, so it is written after both.
    moved.SetAnchoredPosition(position);
    KELDebug::Log(KELDebug::Source::Temp, "pos {0}", position);
    KELDebug::Log(KELDebug::Source::Temp, "targetRect.anchoredPosition  {0}", moved.AnchoredPosition());
    return moved;
}

void ItemBattleTankIndicatorHangar::ShowDistance(float distance)
{
    constexpr float invisibleFrom = 500;   // metres
    // 125 metres give an alpha of 0.75, and 500 give 0.
    SetAlpha(1 - distance / invisibleFrom);
    SetDistance(m_showDistances ? Cut(distance) : -1);
    // An ally gets its full information here. An enemy without it is left to FollowMark, and one
    // that has it is just displayed again.
    if (m_unitIndicator->IsAlly() == m_fullInfo)
        return;
    m_fullInfo = true;
    DisplayFullInfo();
}

void ItemBattleTankIndicatorHangar::SetDistance(int metres)
{
    View().EnableWidget("TestDistance", metres >= 0);
    if (metres >= 0)
        View().SetWidget("TestDistance", metres);
}

void ItemBattleTankIndicatorHangar::SetCurrentColor(Colour color)
{
    // The order has to match m_listWidgets, because the index alone links a part to its widget.
    constexpr MarkerPart listed[] = {nickPart, modelPart, healthPart, levelPart, classPart};
    for (size_t place = 0; place < std::size(listed); ++place)
        if (Shows(listed[place].option))
            TintListWidget(place, color);
}

void ItemBattleTankIndicatorHangar::ShowHit(const KELParams& param, float)
{
    // Two flashes at once would both write the colour.
    if (m_tweener)
        m_tweener->Kill();
    // Runs to white and back. It starts from BaseColor(), not from the current tint, so a flash
    // that cuts another short still returns to the marker's own colour.
    m_tweener = Tween::To<Colour>(
        [this] { return BaseColor(); }, [this](Colour now) { SetCurrentColor(now); }, Colour::White, param.Float())
                    .Loops(2, Loop::BackAndForth)
                    .Bound(*this);

    constexpr int leftmost = 25, rightmost = 100, lowest = 65, highest = 115;
    constexpr Vec2 ownHitScale{1.3f, 1.3f};
    const int damage = param.Int();
    const bool isOwnHit =
        PickByName<KELEvent::Hit, int>(param, "attackerId") == m_maindata->PlayerListInfo().MyPlayer()->ID();
    KELView& number = CreateFlyingText(
        damage, {float(KELTools::GetRandom(leftmost, rightmost)), float(KELTools::GetRandom(lowest, highest))});
    // Healing arrives as negative damage and takes the Heal colour whoever caused it, while the
    // size below goes by the attacker alone. The entries of m_damageValueColors have to follow the
    // order of DamageColor.
    number.SetWidget("Damage", m_damageValueColors[damage < 0 ? Heal : isOwnHit ? OwnHit : OtherHit]);
    if (isOwnHit)
        number.GetWidget("Damage")->SetScale(ownHitScale);
}

void ItemBattleTankIndicatorHangar::SetDataMessageChat(const std::string& commandMessage)
{
    // The command's text doubles as the name of its sprite.
    View().SetWidget("ImageMessageChat", NIMBOTools::LoadSprite(commandMessage));
    ShowChatMessage(commandMessage);
}
}
