#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The frame around the zoomed view and, on a touch screen, the zoom button.
class WndBattleBinoculars final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void PlaceButton();
    void ShowZoom(bool zoomed);

    engine::Ref<KELView> m_panelFrame;
    engine::Ref<KELView> m_buttonBinocularView;   // gone on a desktop
    bool m_isZoomed = false;
};
}
