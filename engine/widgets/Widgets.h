#pragma once

namespace engine
{
class Json;

/// Starts and updates the widget system; called by the frame loop.
namespace Widgets
{
/// Reads the project's data: "font" names the default font.
void Begin(const Json& project);
/// Pointer and selection events of this frame.
void Frame();
}
}
