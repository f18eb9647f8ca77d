#pragma once

#include "engine/scene/Tween.h"
#include "game/ui/battle/markers/TankIndicatorBase.h"

namespace KV
{
class BattleDataContainer;
class IBattleController;

/// The marker over a vehicle in battle: name, class, a health bar with a second one that trails it, debuffs and chat.
class ItemBattleTankIndicator final : public TankIndicatorBase
{
public:
    void ApplyOptions(engine::Ref<IOptions> options) override;
    void SetCurrentColor(engine::Colour color) override;
    void DisplayFullInfo() override;
    void SetDataMessageChat(const std::string& icon, const std::string& commandMessage);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    void ShowHit(const KELParams& param, float percent) override;
    void ShowDistance(float distance) override;
    void RecalculateWidgetsPositions() override;

    void ShowClan();
    void FollowCamera() { Refresh(/*byUpdate*/ true); }

    engine::Colour m_allyFillingColor = engine::Colour::Green;
    engine::Colour m_enemyFillingColor = engine::Colour::Red;
    engine::Colour m_allyPlateColor = engine::Colour::Black;
    engine::Colour m_enemyPlateColor = engine::Colour::Black;

    bool m_displayPlayerName = true;
    std::optional<engine::Tween> m_tweener;   // of the trailing bar
    int m_numbers = 0;   // that have flown up
    engine::Injected<BattleDataContainer> m_battleDataContainer;
    engine::Injected<IBattleController> m_battleController;
};
}
