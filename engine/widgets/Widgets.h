#pragma once

namespace engine
{
class Json;

/// The interface as a whole, for the program.
namespace Widgets
{
/// Reads the project's data: "font" names the default font.
void Begin(const Json& project);
/// Pointer and selection events of this frame.
void Frame();
}
}
