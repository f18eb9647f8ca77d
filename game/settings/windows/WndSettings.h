#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The settings: two pages under a strip of tabs. In battle it is also the way out of the battle.
class WndSettings final : public VNController
{
public:
    void ChangePanel(int index);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Quit = 99,
        Ok = 100,
    };

    void Quit();

    engine::Ref<VNController> m_title;
    engine::Ref<VNController> m_panelMain;
    engine::Ref<VNController> m_panelNew;   // picture and controls
    // Pages that a template may hold. No tab leads to them.
    engine::Ref<VNController> m_panelGraphics;
    engine::Ref<VNController> m_panelControls;
    engine::Ref<VNController> m_panelMarkers;
    engine::Ref<VNController> m_panelSound;
    engine::Ref<VNController> m_buttonQuit;
    engine::Ref<VNController> m_buttonBack;   // in battle, where there is no top panel
};
}
