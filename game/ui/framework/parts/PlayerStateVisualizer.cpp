/*
 * Remembers the state that was set last and passes it on to the base class, together with the list
 * of states loaded through Fields.
 */
#include "game/ui/framework/parts/PlayerStateVisualizer.h"

#include "engine/base/objects/Creatable.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PlayerStateVisualizer)

void PlayerStateVisualizer::Fields(FieldList& fields)
{
    StateVisualizer::Fields(fields);
    fields("states", m_states).Operation("SetState", this, &PlayerStateVisualizer::SetState);
}

void PlayerStateVisualizer::SetState(PlayerVisualState state)
{
    m_playerState = state;
    StateVisualizer::SetState(state, m_states);
}
}
