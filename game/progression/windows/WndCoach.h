#pragma once

#include "engine/scene/Routine.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// What the coaches of the hangar and of the clans share: the window stays above the others, lifts the controls of a
/// step out of their windows onto its sheet, frames them, and puts them back afterwards.
class WndCoach : public VNController
{
public:
    /// Puts the lifted controls back and points at nothing.
    virtual void Clear();

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewClose() override;
    void OnViewDestroy() override;

protected:
    static constexpr int noElement = -1;

    /// The visible controls with this tutorial number.
    static std::vector<engine::Ref<VNController>> FindControls(int elementID);
    static void LogElement(int elementID);
    void Lift(VNController& control);
    void PutBack();
    static void SendSkip();

private:
    struct Lifted
    {
        engine::Ref<VNController> control;
        engine::Ref<engine::SceneObject> placeholder;   // keeps its place, so that a row or grid does not close up
        engine::Vec2 anchorMin, anchorMax, sizeDelta;
        engine::Vec3 position;
    };

    void Frame(engine::LayoutRect& frame, VNController& control);
    engine::Routine Pulse(engine::Vec3 scale);

    std::vector<engine::Ref<engine::LayoutRect>> m_shine;   // one frame for each lifted control, as far as they go
    float m_shineMargin = 30;
    std::vector<Lifted> m_lifted;
    engine::Run m_pulse;
};
}
