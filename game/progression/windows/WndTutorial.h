#pragma once

#include "engine/scene/Routine.h"
#include "game/interfaces/progression/tutorial/ArrowSides.h"
#include "game/progression/windows/WndCoach.h"
#include "game/ui/framework/core/ICoach.h"

namespace KV
{
class VNController;

/// The coach of the hangar tutorial. An arrow points at the control whose click ends the step.
class WndTutorial final : public WndCoach, public virtual ICoach
{
public:
    void Clear() override;
    int AwaitedElement() const override { return m_element; }
    bool CanWait() const override { return m_canWait; }

    void Fields(engine::FieldList& fields) override;
    /// The tutorial number, the text, "Start" for a step that can't be skipped, the arrow's side, seconds to wait.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    struct Animation;

    void SetCurrentElement(int elementID);
    engine::Routine Point(int elementID, float delay);
    void PointAnew();
    void ClickForGamepad();
    void ShowArrow(const engine::LayoutRect& control);
    void MakeWayFor(const engine::LayoutRect& control);

    engine::Ref<VNController> m_btnAction;   // skips the tutorial
    engine::Ref<engine::LayoutRect> m_arrowParent;   // unturned, its arrow points left
    float m_upperY = -200;   // the two places of the coach
    float m_lowerY = -780;

    int m_element = noElement;
    bool m_canWait = false;
    ArrowSides m_arrowSide = ArrowSides::Left;
    float m_instructorY = 0;
    engine::Run m_pointing;
    engine::Ref<VNController> m_pointedAt;
    bool m_isWaitingForClick = false;
};
}
