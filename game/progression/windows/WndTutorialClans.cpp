/*
 * Builds a step of the clan tutorial at once, without waiting or an arrow: it writes the text,
 * places and sizes the coach, and lifts the step's controls. A click on a child clears the step
 * and reports it through SendSkip.
 */
#include "game/progression/windows/WndTutorialClans.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndTutorialClans)

void WndTutorialClans::OnSetup(KELParams& param)
{
    const float textMargins = IsBq() ? 70 : 40;
    Clear();
    View().SetWidget("Text", param.GetLast<std::string>());
    PlaceCoach(param.GetLast<Vec2>());
    // The text's height is read next and would be the previous text's if the layout weren't
    // updated first.
    Rect().UpdateNow();
    // A text 200 high gives a background of 240, or 270 in the alternative layout.
    View().GetWidget("Background")->Rect().SetSizeAlong(1, View().GetWidget("Text")->Rect().Height() + textMargins);
    LogElement(param.GetLast<int>());
    for (const Ref<VNController>& control : FindControls(param.GetLast<int>()))
        Lift(*control);
    for (const Ref<KELController>& child : Children())   // they catch the click, also over a lifted control
        child->Here().MoveToIndex(-1);
}

// Columns and rows count from 1: code (2, 3) gives anchors from 0.25 to 0.75 and a height of -800.
// A 0 becomes a huge unsigned index, fails the test and keeps the present column or row.
void WndTutorialClans::PlaceCoach(Vec2 code)
{
    constexpr float columnStarts[] = {0, 0.25f, 0.5f};
    constexpr float rows[] = {-200, -500, -800};
    constexpr float width = 0.5f;
    LayoutRect& coach = View().GetWidget("Background")->Rect();
    if (const size_t column = size_t(Cut(code.x) - 1); column < std::size(columnStarts))
        coach.SetAnchors(
            {columnStarts[column], coach.AnchorMin().y}, {columnStarts[column] + width, coach.AnchorMax().y});
    if (const size_t row = size_t(Cut(code.y) - 1); row < std::size(rows))
        coach.SetAnchoredPosition({coach.AnchoredPosition().x, rows[row]});
}

void WndTutorialClans::OnChildClick(const KELViewEventArgs&)
{
    // Comes before SendSkip so that it can't wipe a step that the skip sets up.
    Clear();
    SendSkip();
}
}
