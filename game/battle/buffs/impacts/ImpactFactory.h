#pragma once

#include "engine/base/Global.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace KV
{
class IImpact;

/// Makes the impact for the first ImpactType and the first Settings among the parameters.
class ImpactFactory : public engine::Component
{
public:
    /// Asks the factory that was created last. Returns none without a factory, and for types without an impact.
    static engine::Ref<IImpact> CreateImpact(const engine::ValueList& parameters);

    void StepCreate() override { m_instance = engine::Ref<ImpactFactory>(*this); }

protected:
    virtual engine::Ref<IImpact> Create(const engine::ValueList& parameters) const;

private:
    static inline engine::Global<engine::Ref<ImpactFactory>> m_instance;
};
}
