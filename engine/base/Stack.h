#pragma once

namespace engine
{
/// Throws when half of the stack is in use. No honest call comes near it: it takes functions that call each other
/// without end, such as a window of somebody's content that closes when it is closed.
void CheckStack();
}
