#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace engine
{
/// The mouse. Pixels count from the lower left corner. Button 0 is the primary one, 1 the secondary, 2 the wheel.
namespace Pointer
{
/// In a frame that presses or releases a button, the place where that happened.
Vec2 Position();
Vec2 Movement();   // since the last frame; goes on while the cursor is locked
float Wheel();   // notches since the last frame, positive away from the player
bool Held(int button);
bool Pressed(int button);
bool Released(int button);
bool Cancelled();   // the window has lost the focus, so the release of a held button is no click

// For devices and tests. It takes effect in the next frame.
void MoveTo(Vec2 position);
void MoveBy(Vec2 movement);   // of a locked cursor
void Set(int button, bool isDown);
void Turn(float notches);
void Cancel();
void BeginFrame();
}

struct Touch
{
    int Id = 0;
    Vec2 Position;   // in pixels
    Vec2 Movement;   // since the last frame
    bool IsMoving = false;
};

/// The active touches, oldest first. While the cursor is unlocked, the primary mouse button counts as the first touch.
namespace Touches
{
constexpr int MouseId = 0;

const std::vector<Touch>& All();

// For devices and tests. It takes effect in the next frame; a tap lasts at least one frame.
void Set(int id, Vec2 position);   // ids from 1 on
void Lift(int id);
void BeginFrame();
}

/// A locked cursor stays where it is, and widgets don't get the mouse.
namespace Cursor
{
bool IsVisible();
bool IsLocked();
void SetVisible(bool visible);
void SetLocked(bool locked);
}
}
