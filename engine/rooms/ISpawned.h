#pragma once

namespace engine
{
class SharedView;

/// For components of networked objects: called after StepCreate and before StepStart when the room spawned the object.
class ISpawned
{
public:
    virtual ~ISpawned() = default;
    virtual void OnSpawned(int sender, double time, SharedView& view) = 0;
};
}
