#pragma once

#include "game/ui/battle/hud/BattleClock.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Text;
}

namespace KV
{
class IBattleController;

/// The remaining time of the battle, shown in the settings window. Outside a battle it shows nothing.
class WndBattleSettings final : public VNController
{
public:
    std::string Timer() const;
    void SetTimer(const std::string& text);

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    engine::Ref<engine::Text> m_timer;
    BattleClock m_clock;
    engine::Injected<IBattleController> m_battleController{engine::Optional};
};
}
