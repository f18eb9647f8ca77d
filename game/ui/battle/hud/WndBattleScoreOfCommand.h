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

/// The scores of both teams and the remaining time; in a Deathmatch the own score and the best rival's. A press on it
/// asks for the table of players.
class WndBattleScoreOfCommand final : public VNController
{
public:
    std::string Timer() const;
    void SetTimer(const std::string& text);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepFrame() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    void ShowDeathmatchScore();
    void ShowScore(int ours, int enemy);

    engine::Ref<engine::Text> m_timer;
    engine::Ref<engine::Text> m_ourTeamCountLabels;
    engine::Ref<engine::Text> m_enemyTeamCountLabels;
    engine::Ref<engine::SceneObject> m_backRect;   // turned to the leading side; may be none

    BattleClock m_clock;
    engine::Injected<IBattleController> m_battleController;
};
}
