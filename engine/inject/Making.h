#pragma once

#include "engine/inject/Injected.h"

#include <vector>

namespace engine
{
class Component;
class Services;

/// Parts that are made together. Their collaborators may be made on the way; creation steps wait until everything that
/// the outermost request brought is injected, and then run, collaborators first.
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
