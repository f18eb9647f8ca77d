/*
 * Binds the listed components to the services of their object when the start step runs, under
 * contracts worked out from each component's runtime class.
 */
#include "game/wiring/InjectorRuntimeBinding.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Binder.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(InjectorRuntimeBinding)

namespace
{
// For a class A with parent B and interface I, Self gives {A}, Base {B}, Interfaces {I} and
// InterfacesAndSelf {I, A}.
std::vector<const Class*> Contracts(const Class& own, BindType type)
{
    if (type == BindType::Self)
        return {&own};
    if (type == BindType::Base)
        return {own.Parent()};
    std::vector<const Class*> contracts = own.Interfaces();
    if (type == BindType::InterfacesAndSelf)
        contracts.push_back(&own);
    return contracts;
}
}

void InjectorRuntimeBinding::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("components", m_components)("identifier", m_identifier)("bindType", m_bindType);
}

void InjectorRuntimeBinding::StepStart()
{
    if (m_components.empty())
        return Log::Warning(Format("Found empty list of components on InjectorBinding on object '{0}'", Here().Name));
    if (!IsMember(m_bindType))
        return Log::Error(Format("the object '{0}' has the unknown bind type {1}", Here().Name, m_bindType));
    // Trimming only tests for a blank: "  " becomes "", but " a " keeps its spaces.
    std::string id = Trimmed(m_identifier).empty() ? "" : m_identifier;
    Binder bind = Here().TheServices().Bind();
    for (const Ref<Component>& component : m_components)
    {
        if (!component)
        {
            // A null entry is skipped with a warning, and the rest of the list is still bound.
            Log::Warning(Format("Found null component in InjectorRuntimeBinding on object '{0}'", Here().Name));
            continue;
        }
        for (const Class* contract : Contracts(Class::Of(typeid(*component)), m_bindType))
            bind.As(*contract, component, id);
    }
}
}
