#pragma once

#include "game/battle/flow/BattleController.h"

namespace KV
{
/// The battle controller of the tutorial's map. The battle stands still until the tutorial lets it go on.
class TutorialController final : public BattleController
{
public:
    bool BattleIsOn() const override { return BattleStarted() && !m_tutorialPaused; }
    bool IsTutorial() const override { return true; }
    void SetBattlePausedFlag(bool value) override { m_tutorialPaused = value; }

private:
    bool m_tutorialPaused = true;
};
}
