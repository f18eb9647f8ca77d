/*
 * Plays an input device at rest: the movement queries say no, while platform, control scheme and
 * cursor lock are fields that a test can set or read.
 */
#pragma once

#include "engine/input/Pointer.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Nobody touches a key.
class FakeInput final : public FakeService<IInput>
{
public:
    bool isMobile{};
    KV::ControlsType controlsType{};
    bool isCursorLocked{};

    bool IsMobile() const override { return isMobile; }
    KV::ControlsType ControlsType() const override { return controlsType; }
    bool ForceGamepad() const override { return false; }
    bool IsMove() const override { return false; }
    bool IsMoveOnCheckPoint() const override { return false; }
    void LockCursor(bool doLocking) override
    {
        isCursorLocked = doLocking;
        // Visibility is the inverse of the lock, so LockCursor(true) hides the engine's cursor.
        engine::Cursor::SetVisible(!doLocking);
    }
};
}
