#pragma once

#include "engine/base/objects/Injected.h"

#include <vector>

namespace engine
{
class Component;
class Services;

/// A batch of components that are created together. Injection may create their dependencies; every StepCreate waits
/// until the outermost batch is injected, and they then run dependencies first.
class Making
{
public:
    explicit Making(Services& services);
    ~Making();

    void Add(Component& part, std::vector<InjectedBase*> members);
    void Finish();

private:
    struct Part
    {
        Component* part;
        std::vector<InjectedBase*> members;
    };

    Services& m_services;
    Making* m_outer;
    std::vector<Part> m_parts;
    std::vector<Component*> m_ready;   // injected, in the order of their creation steps
};
}
