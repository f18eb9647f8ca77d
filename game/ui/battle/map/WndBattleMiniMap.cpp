/*
 * Keeps one marker per listed indicator and converts between world positions, picture positions
 * and cells. Init takes the picture, measures the map by its corner objects and only then creates
 * markers, since without corners there is no scale. Events add and remove markers, StepFrame moves
 * them, and the base dispatcher's messages pass on capture progress. A press on the map goes out
 * as a button event with its cell, and chat messages come in as a blinking marker or a warning
 * mark. The projection is static, so that markers can place themselves without knowing the window.
 */
#include "game/ui/battle/map/WndBattleMiniMap.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/map/ItemIndicatorMap.h"
#include "game/ui/battle/map/StateUnitIndicator.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleMiniMap)

Global<WndBattleMiniMap::Projection> WndBattleMiniMap::m_projection;

namespace
{
constexpr int cellsPerSide = 10;

// Types without a minimap item give no value, and AddUnitIndicator then creates nothing for them.
std::optional<KELItem> MarkerKind(TypeMapIndicator type)
{
    switch (type)
    {
    case TypeMapIndicator::AnyUnit:
        return KELItem::BattleMapIndicatorAnyUnit;
    case TypeMapIndicator::MineUnit:
        return KELItem::BattleMapIndicatorMineUnit;
    case TypeMapIndicator::Base:
        return KELItem::BattleBaseIndicatorForMiniMap;
    case TypeMapIndicator::Common:
        return KELItem::BattleCommonIndicatorForMiniMap;
    default:
        return std::nullopt;
    }
}
}

void WndBattleMiniMap::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelTankIndicators", m_panelTankIndicators);
}

void WndBattleMiniMap::Init()
{
    KELWidget& picture = *m_panelTankIndicators->View().GetWidget("Background");
    // FindCorners divides by the size of this picture, so it must be set first.
    m_picture = picture.Rect();
    picture.Set(m_sceneManager->CurrentMap()->Minimap());
    m_hasCorners = FindCorners();
    // With this return the window is not subscribed either, and RefreshIndicators does nothing on
    // later events.
    if (!m_hasCorners)
        return Log::Error("Cant find corner objects for minimap. Disabling it...", this);
    RefreshIndicators();
    if (m_baseDispatcher)
        m_baseDispatcher->AddSubscriber(*this);
}

void WndBattleMiniMap::StepDestroy()
{
    VNController::StepDestroy();
    if (m_baseDispatcher)
        m_baseDispatcher->RemoveSubscriber(*this);
}

/// The bottom left corner lies at the origin of the corners' parent, so the other one's local position is the map's
/// size.
bool WndBattleMiniMap::FindCorners()
{
    Ref<SceneObject> topRight = FindObject("MapCornerTR");
    if (!topRight || !FindObject("MapCornerBL"))
        return false;
    // The height y plays no part; the world's x and z become the picture's x and y. A map of 500
    // by 400 metres on a picture of 250 by 200 units gives a scale of 0.5 on both axes.
    const Vec2 extent{std::abs(topRight->LocalPosition().x), std::abs(topRight->LocalPosition().z)};
    // An extent of 0 would make the division below meaningless, so it counts as missing corners.
    if (extent.x == 0 || extent.y == 0)
        return false;
    *m_projection = {topRight->Position(), m_picture->Size() / extent};
    return true;
}

Vec2 WndBattleMiniMap::ToMinimap(Vec3 position)
{
    // The result is negative because it leads left and down from the top right corner. With that
    // corner at x 500, z 400 and a scale of 0.5, a vehicle at x 300, z 100 lies at -100, -150.
    const Vec3 way = m_projection->topRight - position;
    return -Vec2{std::abs(way.x), std::abs(way.z)} * m_projection->scale;
}

void WndBattleMiniMap::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::WindowClosed:
        // The map was hidden while the vehicle selection was open. It comes back when that closes,
        // except after the end of the battle.
        if (param.Get<KELWindow>() == KELWindow::UnitSelection && !m_maindata->BattleEnded())
            View().Enable();
        return;
    case KELEvent::WindowOpened:
        if (param.Get<KELWindow>() == KELWindow::UnitSelection)
            View().Disable();
        return;
    case KELEvent::AddIndicator:
        // The whole list is gone through again instead of taking the one indicator from the event;
        // those that have a marker already are skipped.
        if (IsListedFor(param, KELWindow::BattleMiniMap))
            RefreshIndicators();
        return;
    case KELEvent::UnitBattleGot:
        return RefreshIndicators();
    case KELEvent::RemoveUnitIndicator:
        if (IsListedFor(param, KELWindow::BattleMiniMap))
            RemoveIndicator(param.Get<IIndicator>());
        return;
    case KELEvent::ChatMessage:
        return ShowCallOut(param);
    default:
        return;
    }
}

// Markers

Ref<ItemIndicatorMap> WndBattleMiniMap::MarkerOf(const Ref<IIndicator>& indicator) const
{
    const auto marker = std::ranges::find(m_markers, indicator, &Marker::indicator);
    return marker == m_markers.end() ? nullptr : marker->item;
}

void WndBattleMiniMap::RefreshIndicators()
{
    if (!m_hasCorners)
        return;
    for (const Ref<IIndicator>& indicator : IndicatorsOf(*m_ui, KELWindow::BattleMiniMap))
        AddUnitIndicator(indicator);
    // This follows the adding, because new markers could otherwise end up above the own vehicle.
    // Indicators of objects that are gone stay in the list until the next removal, hence the null
    // check.
    for (const auto& [indicator, item] : m_markers)
        if (indicator && indicator->CurrentTypeMapIndicator() == TypeMapIndicator::MineUnit)
            item->Here().MoveToIndex(-1);   // else the cars around the own one hide it
}

void WndBattleMiniMap::AddUnitIndicator(const Ref<IIndicator>& indicator)
{
    const std::optional<KELItem> kind = MarkerKind(indicator->CurrentTypeMapIndicator());
    // An indicator has at most one marker, which makes repeated refreshes harmless.
    if (!kind || MarkerOf(indicator))
        return;
    Ref<ItemIndicatorMap> item = m_panelTankIndicators->AddChild(*kind, m_picture->Here()).As<ItemIndicatorMap>();
    // The leading true tells the marker to bind the indicator that follows.
    item->Setup({true, indicator});
    // It is drawn once before the next step moves it.
    item->Rect().SetAnchoredPosition(ToMinimap(indicator->Position()));
    m_markers.push_back({indicator, item});
}

/// Also removes the markers of objects that are gone.
void WndBattleMiniMap::RemoveIndicator(const Ref<IIndicator>& indicator)
{
    // The predicate runs exactly once for each marker, so destroying the item inside it is sound.
    std::erase_if(m_markers, [&](const Marker& marker) {
        const bool goes = !marker.indicator || marker.indicator == indicator;
        if (goes && marker.item)
            marker.item->Destroy();
        return goes;
    });
}

void WndBattleMiniMap::StepFrame()
{
    // The own vehicle's marker reads the current unit without a check, so no marker moves while
    // there is none.
    if (!m_battleController || !m_battleController->CurrentUnit())
        return;
    // The item's own indicator is checked first, as it is empty until the item has been bound.
    // Hidden vehicles keep their last place, and bases stay where they were put when created.
    for (const auto& [indicator, item] : m_markers)
        if (item->Indicator() && !indicator->IsHidden() &&
            indicator->CurrentTypeMapIndicator() != TypeMapIndicator::Base)
            item->UpdateItemPosition();
}

void WndBattleMiniMap::Reaction(Message message, Params& parameters)
{
    if (message != Message::CaptureBase)
        return;
    // The parameters carry the base's number as the int and its progress as the float, and each is
    // picked out by type.
    for (const auto& [indicator, item] : m_markers)
        if (Ref<IBaseIndicator> base = indicator.As<IBaseIndicator>();
            base && base->BaseID() == PickByValue<int>(parameters))
            item->SetProgressBar(PickByValue<float>(parameters));
}

// Call-outs

float WndBattleMiniMap::CellSize() const { return m_picture->Width() / cellsPerSide; }

void WndBattleMiniMap::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (m_battleController->SpectatorMode() || e.controller.Here().Name != "PanelForClick")
        return;
    const Rectangle area = m_picture->Rect();
    // The mouse position is brought to canvas units before it is made local to the picture.
    const Vec2 point = m_picture->ToLocal(e.param.Vector2() * m_ui->CanvasCoefficient());
    // On a picture 200 units wide whose left edge is at -100, x 35 gives 135 / 20 = 6.75 and so
    // column 6. The right edge itself would give 10, which the limit brings back to 9.
    const int column = Limit(Cut((point.x - area.x) / CellSize()), 0, cellsPerSide - 1);
    // Rows count down from the top edge. They use the cell's width as well, so the picture has to
    // be square. With the top at 100, y 38 gives 3.1, row 3, and the cell is called D6.
    const int row = Limit(Cut((area.Max().y - point.y) / CellSize()), 0, cellsPerSide - 1);
    const std::string cellName = char('A' + row) + std::to_string(column);
    KELGUI::Event(
        KELEvent::Button, {ButtonKey::MiniMap, "UI_Chat_MapAttention", cellName, Vec2{float(column), float(row)}});
}

void WndBattleMiniMap::ShowCallOut(const KELParams& param)
{
    const auto kind = param.Get<ChatMessage>();
    if (kind == ChatMessage::MiniMap)
        return ShowWarning(param.Vector2());
    Ref<IIndicator> sender = param.Get<IIndicator>();
    // The player's own marker does not react to his own messages. The false flag keeps the
    // marker's vehicle, and a text message adds the state that brings another player's marker to
    // the front and makes it blink.
    if (Ref<ItemIndicatorMap> marker = sender && !sender->IsMine() ? MarkerOf(sender) : nullptr)
        marker->Setup(KELParams::New({false, kind})
                          ->AddIf(kind == ChatMessage::TextMessage, {StateUnitIndicator::UnitSendMessageForChat}));
}

/// The cell comes from another player, so it is limited to the picture.
void WndBattleMiniMap::ShowWarning(Vec2 cell)
{
    // The result is the cell's near edge: column 6 and row 3 at 20 units per cell give 120 and,
    // negated below for downwards, -60. Unlike ToMinimap, this counts to the right.
    const auto toUnits = [this](float place) { return CellSize() * float(Limit(Cut(place), 0, cellsPerSide - 1)); };
    // The mark is not added to m_markers, so neither StepFrame nor RemoveIndicator touches it.
    Ref<KELController> mark = m_panelTankIndicators->AddChild(KELItem::BattleMapIndicatorWarning, m_picture->Here());
    mark->Rect().SetAnchoredPosition({toUnits(cell.x), -toUnits(cell.y)});
    mark->View().Kill();
}
}
