/*
 * Draws debug shapes for the units that a bot drives and that still stand. The public Draw filters
 * the units and passes each remaining bot to the private one, which asks ColourOf for the colour
 * of its badge and path. Nothing is drawn unless m_drawDebug is set, and m_drawPath adds the path
 * to the basic shapes.
 */
#include "game/bots/population/BotOverlay.h"

#include "engine/render/DebugDraw.h"
#include "game/bots/ai/BotAI.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
void BotOverlay::Fields(FieldList& fields)
{
    fields("drawDebug", m_drawDebug)("drawPath", m_drawPath)("colorsPathes", m_colorsPathes);
}

Colour BotOverlay::ColourOf(int botId) const
{
    // The id DEFAULT_BOT_ID takes entry 0, the next id entry 1. An id below it or past the end of
    // the list gets black.
    const int place = botId - IBotDispatcher::DEFAULT_BOT_ID;
    return place >= 0 && place < std::ssize(m_colorsPathes) ? m_colorsPathes[place] : Colour::Black;
}

void BotOverlay::Draw(const OrderedMap<int, Ref<IUnitBehaviour>>& units) const
{
    if (!m_drawDebug)
        return;
    for (const auto& [playerId, unit] : units)
        if (unit && !unit->IsDestroyed() && unit->BotAI())
            Draw(*unit->BotAI().As<BotAI>());
}

void BotOverlay::Draw(const BotAI& bot) const
{
    constexpr float axesLength = 10, badgeHeight = 10, badgeRadius = 0.8f;

    Vec3 position = bot.Position();
    Colour colour = ColourOf(bot.VehicleData().PlayerID());
    DebugDraw::Line(position, bot.CurrentWaypoint(), Colour::Black);
    DebugDraw::Line(position, position + Vec3{bot.XAxisControl(), 0, bot.YAxisControl()} * axesLength, Colour::Yellow);
    DebugDraw::Sphere(position + Vec3::Up * badgeHeight, badgeRadius, colour);
    // With m_drawPath off the path stays empty, so the loop draws nothing.
    std::vector<Vec3> path = m_drawPath ? bot.Path() : std::vector<Vec3>();
    for (size_t i = 0; i < path.size(); ++i)
    {
        DebugDraw::Sphere(path[i], path[i] == bot.CurrentWaypoint() ? 1 : 0.5f, colour);
        if (i > 0)
            DebugDraw::Line(path[i - 1], path[i], colour);
    }
}
}
