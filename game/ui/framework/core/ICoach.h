#pragma once

namespace KV
{
/// The hangar's coach, as the other windows see him: the window Tutorial.
class ICoach
{
public:
    virtual ~ICoach() = default;

    virtual int AwaitedElement() const = 0;   // the tutorial number of the control whose click ends his step; -1: none
    virtual bool CanWait() const = 0;   // Esc puts the lesson off
};
}
