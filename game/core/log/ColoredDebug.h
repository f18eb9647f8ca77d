#pragma once

#include "engine/base/maths/Math.h"

namespace engine
{
class Object;
}

namespace KV
{
/// Coloured lines in the engine's log, at info level.
namespace ColoredDebug
{
/// Logs the local time and the message in one colour.
void Log(const std::string& message, const engine::Object* context, engine::Colour color);
/// Logs each part in square brackets in the next colour of the list, without the brackets. Colours are markup names.
void Log(const std::string& message, const engine::Object* context, const std::vector<std::string>& colors);
}
}
