/*
 * A press stores its position, which lets StepFrame move the knob; the release clears the position
 * and so stops it. That position is the only state shared between the calls. The marker and the
 * knob are placed in canvas units, so each pixel value is multiplied by CanvasCoefficient.
 */
#include "game/ui/battle/controls/WndBattleControls.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleControls)

namespace
{
constexpr auto pressMarkAppears = KELAnimationEvent::Custom1;
constexpr auto pressMarkVanishes = KELAnimationEvent::Custom2;
}

void WndBattleControls::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("indicator", m_indicator)("indicatorFloat", m_indicatorFloat)("maxDeltaFloat", m_maxDeltaFloat);
}

void WndBattleControls::OnViewMouseDown(const KELViewEventArgs& e)
{
    m_startPositionIndicator = e.param.Vector2();
    m_indicator->Rect().SetAnchoredPosition(*m_startPositionIndicator * m_ui->CanvasCoefficient());
    m_indicator->PlayAnimation(pressMarkAppears);
}

void WndBattleControls::StepFrame()
{
    if (!m_startPositionIndicator)
        return;
    const float way = Pointer::Position().x - m_startPositionIndicator->x;
    // The limit applies to pixels, before the conversion. Beyond it the knob isn't moved to the
    // edge but stays where it was: after 30, a jump to 70 leaves it at 30.
    if (std::abs(way) < m_maxDeltaFloat)
        LayoutRect::Of(*m_indicatorFloat).SetAnchoredPosition({way * m_ui->CanvasCoefficient(), 0});
}

void WndBattleControls::OnViewMouseUp()
{
    m_startPositionIndicator.reset();
    m_indicator->PlayAnimation(pressMarkVanishes);
}
}
