#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace KV
{
ENGINE_ENUM(BindType, Self = 0, Interfaces, InterfacesAndSelf, Base)

/// Binds components as services of the scene in its start step. Objects that were injected earlier don't see them.
class InjectorRuntimeBinding final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

    const std::vector<engine::Ref<engine::Component>>& Components() const { return m_components; }
    const std::string& Identifier() const { return m_identifier; }
    KV::BindType BindType() const { return m_bindType; }

private:
    std::vector<engine::Ref<engine::Component>> m_components;
    std::string m_identifier;   // empty or blank: no identifier
    KV::BindType m_bindType = KV::BindType::Self;
};
}
