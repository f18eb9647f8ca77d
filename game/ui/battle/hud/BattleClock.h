#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Text;
}

namespace KV
{
/// Writes the remaining time of a battle into a text, whenever its whole seconds have changed.
class BattleClock
{
public:
    void Show(engine::Text& timer, int timeRemaining);

private:
    std::optional<int> m_prevTimeRemaining;
};
}
