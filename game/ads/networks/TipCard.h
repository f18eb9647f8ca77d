#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Covers the screen with a tip for some seconds. Its one button skips it.
class TipCard final : public VNController
{
public:
    /// Whether it was seen to its end.
    engine::Action<bool> Ended;

    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    void End(bool isComplete);

    float m_duration = 7;   // s; the game server pays for 5 or more
    float m_shown = 0;
};
}
