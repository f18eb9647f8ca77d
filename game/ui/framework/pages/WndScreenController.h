#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A button that stays above all windows and shows whether the game fills the screen.
class WndScreenController final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override { EnableUpdate(true); }
    void UpdateEventHandler(KELUpdateType type) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    engine::Ref<VNController> m_button;
};
}
