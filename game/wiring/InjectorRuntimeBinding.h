#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace KV
{
ENGINE_ENUM(BindType, Self = 0, Interfaces, InterfacesAndSelf, Base)

/// Hands components of its template out as services of the scene, from its start on.
class InjectorRuntimeBinding final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    std::vector<engine::Ref<engine::Component>> m_components;
    std::string m_identifier;   // blanks alone are none
    BindType m_bindType = BindType::Self;
};
}
