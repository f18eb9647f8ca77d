#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIBattleResult;
class IUIItemBottom;
class IUIPlayer;

/// The player's own result: his row and main statistics, his vehicles, and what the consumables have cost.
class PanelResultPersonal final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;

private:
    void ShowCosts();
    void ShowCars();
    void ShowStatistics();

    engine::Ref<VNController> m_scrollL;
    engine::Ref<VNController> m_scrollR;
    engine::Ref<engine::SceneObject> m_gridL;
    engine::Ref<engine::SceneObject> m_gridR;

    engine::Ref<IUIBattleResult> m_stat;
    std::vector<engine::Ref<IUIItemBottom>> m_carsBought;
    engine::Ref<IUIPlayer> m_me;
};
}
