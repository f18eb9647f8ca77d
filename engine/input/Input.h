#pragma once

namespace engine
{
class Json;

/// Updates all input devices; called by the frame loop.
namespace Input
{
/// The action maps of the project's data.
void Begin(const Json& maps);
/// Applies what the devices have reported since the last frame.
void BeginFrame();
}
}
