#pragma once

namespace engine
{
class Json;

/// The interface as a whole, for the program.
namespace Widgets
{
/// What the project's data say: "font" names the asset for texts without one of their own.
void Begin(const Json& project);
/// Pointer and selection events of this frame.
void Frame();
}
}
