#include "game/clans/windows/items/ClanStateVisualizer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/ui/framework/parts/StateVisualizer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanStateVisualizer)

void ClanStateVisualizer::Fields(FieldList& fields)
{
    StateVisualizer::Fields(fields);
    fields("states", m_states).Operation("SetState", this, &ClanStateVisualizer::SetState);
}

void ClanStateVisualizer::SetState(ClanVisualState state)
{
    m_clanState = state;
    StateVisualizer::SetState(state, m_states);
}
}
