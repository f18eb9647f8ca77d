#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"

namespace KV
{
class IControllerForItemProduction;

/// The productions that the player has bought on the global map, and the buffs that come from them.
class OwnProductions
{
public:
    void Set(std::vector<engine::Json> productions);
    const std::vector<engine::Json>& All() const { return m_productions; }

    /// Collects the ids of the buffs that have not expired.
    void FindBuffs();
    std::vector<int> buffs;

private:
    std::vector<engine::Json> m_productions;   // as the game server sent them
    engine::Injected<IControllerForItemProduction> m_controllerForItemProduction;
};
}
