#pragma once

#include "engine/base/Math.h"

namespace engine
{
class Object;
}

namespace KV
{
/// Coloured lines in the engine's log, at info level.
namespace ColoredDebug
{
/// The whole line, behind the local time, in one colour.
void Log(const std::string& message, const engine::Object* context, engine::Colour color);
/// Each part in square brackets in the next of the colours, which are named as in markup. The brackets are left out.
void Log(const std::string& message, const engine::Object* context, const std::vector<std::string>& colors);
}
}
