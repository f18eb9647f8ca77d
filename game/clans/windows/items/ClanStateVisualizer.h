#pragma once

#include "game/ui/framework/parts/ClanVisualState.h"

namespace KV
{
/// Shows groups of objects by the flags of a clan. Templates call SetState from their events.
class ClanStateVisualizer final : public StateVisualizer
{
public:
    ClanVisualState State() const { return m_clanState; }
    void SetState(ClanVisualState state);

    void Fields(engine::FieldList& fields) override;

private:
    ClanVisualState m_clanState = ClanVisualState::None;
    std::vector<VisualStateOfClan> m_states{engine::Members<ClanVisualState>().size()};
};
}
