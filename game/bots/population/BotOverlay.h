/*
 * Draws debug shapes for bots from a map of units, with switches and colours that are exposed
 * through Fields.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/resources/Fields.h"

namespace KV
{
class BotAI;
class IUnitBehaviour;

/// Shows developers where each bot is heading. A scene switches it on.
class BotOverlay
{
public:
    void Fields(engine::FieldList& fields);
    engine::Colour ColourOf(int botId) const;
    void Draw(const engine::OrderedMap<int, engine::Ref<IUnitBehaviour>>& units) const;

private:
    void Draw(const BotAI& bot) const;

    bool m_drawDebug = false;
    bool m_drawPath = false;
    // Indexed by the bot's distance from the first bot id, so the order decides which bot gets
    // which colour.
    std::vector<engine::Colour> m_colorsPathes = {engine::Colour::Blue, engine::Colour::Green, engine::Colour::Red,
        {1, 0, 1}, engine::Colour::White, {0, 1, 1}, {0.5f, 0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, engine::Colour::Black};
};
}
