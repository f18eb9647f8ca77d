#pragma once

#include "engine/base/objects/Injected.h"
#include "game/ui/framework/pages/BattleLayoutMode.h"

namespace KV
{
class IInput;
class IMainData;
class IOptions;
class NIMBOManager;

/// The windows over a battle: controls for a driver, news for whoever has no car.
class BattleHud final : public engine::Object
{
public:
    explicit BattleHud(NIMBOManager& windows) : m_windows(windows) {}

    BattleLayoutMode Mode() const { return m_mode; }
    /// A spectator keeps his windows in Normal, too.
    void LayOut(BattleLayoutMode mode);
    /// What somebody without a car can see of the battle.
    void ShowNews();

    bool IsSpectator() const { return m_isSpectator; }
    void BattleLeft() { m_isSpectator = false; }

private:
    void ShowControls();
    void HideControls();
    void LayOutNews();

    BattleLayoutMode m_mode = BattleLayoutMode::Normal;
    bool m_isSpectator = false;

    engine::Ref<NIMBOManager> m_windows;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IInput> m_input;
    engine::Injected<IOptions> m_options;
};
}
