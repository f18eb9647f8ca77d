#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;
class IMainCamera;
class IUnitBehaviour;

/// Names the player whom a spectator watches. On a touch screen it also has arrows to the next one.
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

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainCamera> m_mainCamera;
};
}
