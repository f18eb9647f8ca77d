#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;
class IMainCamera;
class IUnitBehaviour;

/// Names the player whom a spectator watches, and moves on to the next one when that vehicle is destroyed.
class WndBattleSpectator final : public VNController
{
public:
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Previous = 0,
        Next = 1,
        Quit = 100,
    };

    void Watch(const engine::Ref<IUnitBehaviour>& unit);
    void LeaveWreck();

    engine::Ref<IUnitBehaviour> m_currentUnit;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainCamera> m_mainCamera;
};
}
