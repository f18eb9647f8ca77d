#pragma once

namespace engine
{
class Json;

/// All devices together, for the program.
namespace Input
{
/// The action maps of the project's data.
void Begin(const Json& maps);
/// What devices reported since the last frame counts from now on.
void BeginFrame();
}
}
