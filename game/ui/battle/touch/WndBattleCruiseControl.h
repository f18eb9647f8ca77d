#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;
class ISceneManager;
class IUnitBehaviour;

/// The switch of the cruise control. It shows the state that the vehicle announces.
class WndBattleCruiseControl final : public VNController
{
public:
    bool CruiseIsActive() const { return m_cruiseIsActive; }

    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewActivate() override { SetUnit(); }
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    void PlaceButton();
    void SetUnit();
    void OnChangeState(bool isActive);

    bool m_cruiseIsActive = false;
    engine::Ref<KELView> m_buttonView;   // gone on the tutorial's map
    engine::Ref<IUnitBehaviour> m_unit;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IBattleController> m_battleController;
};
}
