#pragma once

#include "engine/scene/Tween.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/modules/LevelBars.h"

namespace KV
{
class IUIModule;

/// A row of the module list: name, picture and level bars. The bar of a level that is being delivered pulses.
class ItemUpgrade final : public VNController
{
public:
    /// The module.
    void OnSetup(KELParams& param) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void Fields(engine::FieldList& fields) override;

private:
    void Refresh();
    void ShowTime();

    engine::Vec2 m_barSize{28, 12};
    engine::Ref<engine::SceneObject> m_barsParent;
    engine::Ref<engine::Template> m_barTemplate;
    LevelBars::Colours m_colours;
    int m_maxBarSize = 30;
    int m_maxBarSpacing = 6;

    engine::Ref<IUIModule> m_module;
    std::optional<engine::Tween> m_barTween;
    LevelBars m_bars;
};
}
