#pragma once

#include "engine/base/Watched.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "game/core/log/LogLevel.h"

namespace engine
{
class FieldList;
}

namespace KV::Logger
{
/// A log channel. Its level may change while the game runs, and its loggers follow.
class ChannelOptions final : public engine::Object
{
public:
    explicit ChannelOptions(
        std::string name = "", LogLevel level = LogLevel::Warning, engine::Colour color = {}, bool useColor = false)
        : name(std::move(name)),
          level(level),
          useColor(useColor),
          color(color)
    {
    }
    void Fields(engine::FieldList& fields);

    std::string name;
    engine::Watched<LogLevel> level;
    engine::Watched<bool> useColor;
    engine::Watched<engine::Colour> color;   // for tools that show the log; the lines themselves are plain
};
}
