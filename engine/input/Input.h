#pragma once

namespace engine
{
class Json;

/// All devices together, for the program.
namespace Input
{
/// The action maps of the project's data.
void Begin(const Json& maps);
/// Applies what the devices have reported since the last frame.
void BeginFrame();
}
}
