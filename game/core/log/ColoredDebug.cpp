/*
 * Writes coloured lines to the engine log, either a whole message in one colour with the time in
 * front, or a message whose bracketed parts each get their own colour.
 */
#include "game/core/log/ColoredDebug.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "game/core/text/TextTools.h"

using namespace engine;

namespace KV
{
void ColoredDebug::Log(const std::string& message, const Object* context, Colour color)
{
    const std::tm now = Time().LocalNow();
    // Converts to a 12-hour clock: 0 gives 12, and 13 gives 1.
    const int hour = (now.tm_hour + 11) % 12 + 1;
    engine::Log::Info(FormatString(Format("[{0:D2}:{1:D2}] {2}", hour, now.tm_min, message), color), context);
}

void ColoredDebug::Log(const std::string& message, const Object* context, const std::vector<std::string>& colors)
{
    const std::vector<std::string> parts = Split(message, "[");
    // "hp [5] of [9]" splits into three parts and so needs two colours. With too few, the whole
    // message takes the first colour, or none.
    if (colors.size() < parts.size() - 1)
    {
        engine::Log::Info(Format("Parts: {0}; Colors: {1}", int(parts.size()), int(colors.size())));
        return engine::Log::Info(colors.empty() ? message : FormatString(message, "color:" + colors[0]), context);
    }
    std::string line = parts[0];
    for (size_t i = 1; i < parts.size(); ++i)
    {
        const std::vector<std::string> pieces = Split(parts[i], "]");
        line += FormatString(pieces[0], "color:" + colors[i - 1]) + (pieces.size() > 1 ? pieces[1] : "");
    }
    engine::Log::Info(line, context);
}
}
