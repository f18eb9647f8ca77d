/*
 * Defines the states of a player as separate bits, so that Self and Vip combine to 18, and a
 * component that keeps the last state set.
 */
#pragma once

#include "game/ui/framework/parts/StateVisualizer.h"

namespace KV
{
/// Flags of a player.
ENGINE_ENUM(PlayerVisualState, None = 1, Self = 2, Online = 4, Offline = 8, Vip = 16)
using VisualStateOfPlayer = VisualState<PlayerVisualState>;

class PlayerStateVisualizer final : public StateVisualizer
{
public:
    PlayerVisualState State() const { return m_playerState; }
    void SetState(PlayerVisualState state);

    void Fields(engine::FieldList& fields) override;

private:
    // None has a bit of its own and is not 0.
    PlayerVisualState m_playerState = PlayerVisualState::None;
    std::vector<VisualStateOfPlayer> m_states;
};
}
