#pragma once

namespace engine
{
class SharedView;

/// A component that hears that its object was made through the room: after its creation step, before its start step.
class ISpawned
{
public:
    virtual ~ISpawned() = default;
    virtual void OnSpawned(int sender, double time, SharedView& view) = 0;
};
}
