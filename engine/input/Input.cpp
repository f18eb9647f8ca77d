/*
 * Hands the action maps to the InputPlayer and begins each frame with the devices, since its
 * actions read their state.
 */
#include "engine/input/Input.h"

#include "engine/input/Gamepads.h"
#include "engine/input/InputPlayer.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"

namespace engine
{
void Input::Begin(const Json& maps) { InputPlayer::Get().Load(maps); }

void Input::BeginFrame()
{
    Keyboard::BeginFrame();
    Pointer::BeginFrame();
    Touches::BeginFrame();
    Gamepads::BeginFrame();
    InputPlayer::Get().BeginFrame();
}
}
