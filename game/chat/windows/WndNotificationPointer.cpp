/*
 * Places a speech bubble beside the hangar control that a notification is about. The
 * notification's type selects a control and a side from a fixed table. Init sets the text first,
 * because the bubble's final width is needed to place it and keep it on the screen. If the type or
 * the control is not found, the bubble keeps the template's place and no arrow is enabled.
 */
#include "game/chat/windows/WndNotificationPointer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/chat/NPointerType.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndNotificationPointer)

namespace
{
/// Where the bubble stands at its target.
struct BubbleSide
{
    // Anchor and pivot are fractions of the target's and the bubble's size, with y upwards. For
    // aboveTarget, the middle of the bubble's lower edge stands 80 above the middle of the
    // target's upper edge.
    Vec2 anchor, pivot, position;
    const char* arrow;
};
constexpr BubbleSide aboveTarget{{0.5f, 1}, {0.5f, 0}, {0, 80}, "ArrowB"};
constexpr BubbleSide leftOfTarget{{0, 0.5f}, {1, 0.5f}, {-50, 0}, "ArrowR"};
constexpr BubbleSide rightOfTarget{{1, 0.5f}, {0, 0.5f}, {50, 0}, "ArrowL"};

struct PointerTarget
{
    KELItem item;
    // The index tells apart controls that share an item; Decal and Camouflage point at the same
    // one.
    int index;   // -1: any
    BubbleSide side;
};

const std::map<NPointerType, PointerTarget> pointerTargets = {
    {NPointerType::Decal, {KELItem::EquipGroup, 0, aboveTarget}},
    {NPointerType::Gear, {KELItem::EquipGroup, 3, aboveTarget}},
    {NPointerType::Camouflage, {KELItem::EquipGroup, 0, aboveTarget}},
    {NPointerType::Ammunition, {KELItem::EquipGroup, 2, aboveTarget}},
    {NPointerType::Equipment, {KELItem::EquipGroup, 1, aboveTarget}},
    {NPointerType::Chat, {KELItem::ButtonChat, -1, leftOfTarget}},
    {NPointerType::Rating, {KELItem::ButtonRating, -1, rightOfTarget}},
};
}

void WndNotificationPointer::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("widget", m_widget);
}

void WndNotificationPointer::OnSetup(KELParams& param) { m_content = param.Get<IUINotificationPointer>(); }

void WndNotificationPointer::Init()
{
    DrawJustAbove(KELWindow::PanelBot);
    ShowText();
    PlaceAtTarget();
}

/// The second item of the opening animation unfolds the bubble to the text's width.
void WndNotificationPointer::ShowText()
{
    constexpr size_t longestShortText = 70;
    constexpr float longTextWidth = 700, margins = 40, height = 180;
    KELWidget& text = *View().GetWidget("Text");
    text.Set(m_content->Text());
    // Counts the characters of the text as shown. A long one gets the fixed width, so the bubble
    // becomes 700 + 40 = 740 wide; a short one keeps its own width.
    if (CountCharacters(text.Content()) > longestShortText)
        text.SetSize({longTextWidth, text.Size().y});
    const float width = text.Size().x + margins;
    m_widget->SetSizeAlong(0, width);
    View().SetAnimationValue(KELAnimationEvent::Open, 1, {width, height, 0, 0});
}

void WndNotificationPointer::PlaceAtTarget()
{
    auto found = pointerTargets.find(m_content->Type());
    Ref<KELController> target =
        found == pointerTargets.end() ? nullptr : KELGUI::GetController(found->second.item, found->second.index);
    if (!target)
        return;
    const BubbleSide& side = found->second.side;
    // The bubble becomes the target's child for a moment, so that anchors and position are
    // measured from the target. It then returns to this window with its world position kept.
    m_widget->Here().SetParent(target->Here());
    m_widget->SetAnchors(side.anchor, side.anchor);
    m_widget->SetPivot(side.pivot);
    m_widget->SetAnchoredPosition(side.position);
    m_widget->Here().SetParent(Here(), Keep::World);
    View().EnableWidget(side.arrow, true);
    KeepOnScreen();
    // Init has put the bubble above the bottom panel. It is raised further if the target's window
    // is drawn higher still, which would otherwise cover it.
    if (const KELWindow window = KELGUI::GetWindow(*target);
        KELGUI::GetWindowSiblingIndex(window) > Here().SiblingIndex())
        DrawJustAbove(window);
}

/// Moves the plate with its text; the arrow stays at the target.
void WndNotificationPointer::KeepOnScreen()
{
    constexpr Vec2 edge{20, 20};
    // The local position is that of the pivot, so the way to the centre is added to get the
    // bubble's middle.
    const Vec2 fromPivot = m_widget->Rect().Centre();
    const Vec3 place = m_widget->Here().LocalPosition();
    const Vec2 middle = Vec2{place.x, place.y} + fromPivot;
    // How far the middle may be from the window's centre. At 1920 wide with a bubble of 740, (1920
    // - 740) / 2 - 20 = 570, so a middle at 700 is shifted by -130.
    const Vec2 room = (Rect().Size() - m_widget->Size()) / 2 - edge;
    const Vec2 shift = Vec2{Limit(middle.x, -room.x, room.x), Limit(middle.y, -room.y, room.y)} - middle;
    for (const char* name : {"Plate", "Text"})
        View().GetWidget(name)->SetPos({shift.x, shift.y, 0});
}
}
