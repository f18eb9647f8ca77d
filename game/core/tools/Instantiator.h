#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// The step in which an Instantiator creates its objects. With None it waits for Instantiate().
ENGINE_ENUM(Method, None = 0, Awake, Start)

/// Instantiates each template of a folder below its object, then sends Instantiated.
class Instantiator final : public NodeSenderBase
{
public:
    static Instantiator& Create(engine::SceneObject& object, const std::string& path);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;

    /// Returns whether Instantiate() has found any template, even if it skipped them all.
    bool Instantiated() const { return !m_instantiated.empty(); }
    void Instantiate();
    /// Instantiates them and returns this component of each: one entry for each template, null where it is missing.
    template<class T> std::vector<engine::Ref<T>> InstantiateAll();
    /// Destroys the created objects and this component.
    void DestroyAll();

private:
    static void LogMissing(const engine::SceneObject& object, const engine::Class& wanted);

    std::string m_path = "UI/Battle";
    bool m_setParent = true;
    bool m_check = false;   // skips a template when an active object has its name
    Method m_method = Method::Start;
    std::vector<engine::Ref<engine::SceneObject>> m_instantiated;
    engine::Injected<engine::Services> m_container;
};

template<class T> std::vector<engine::Ref<T>> Instantiator::InstantiateAll()
{
    Instantiate();
    std::vector<engine::Ref<T>> parts;
    for (const engine::Ref<engine::SceneObject>& object : m_instantiated)
    {
        parts.push_back(object ? object->Get<T>() : engine::Ref<T>());
        if (object && !parts.back())
            LogMissing(*object, engine::Class::Of<T>());
    }
    return parts;
}
}
