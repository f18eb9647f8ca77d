#pragma once

#include "engine/scene/inject/Services.h"

namespace engine
{
namespace detail
{
enum class Source : uint8_t
{
    None,
    Plain,   // New<Implementation>
    NewObject,   // a component on a new scene object
    Template,
    Scene,   // an existing component of the scene
    Instance,
    Function,
};

enum class Sharing : uint8_t
{
    Single,   // one instance for each implementation and context, for all its single bindings
    PerBinding,
    PerConsumer,
};

struct Binding
{
    int contract = 0;
    const Class* contractClass = nullptr;
    std::string id;
    Source source = Source::None;
    Sharing sharing = Sharing::Single;
    bool isAtOnce = false;
    Inactive inactive = Inactive::Include;
    std::string path;
    const Class* implementation = nullptr;   // the key of a single instance
    Ref<Object> (*construct)() = nullptr;   // plain
    Owned<Component> (*part)() = nullptr;   // on a new object
    uint8_t steps = 0;   // of that component
    std::function<Ref<Object>(Services&)> make;   // a factory function
    Ref<Object> instance;   // once it is made
    bool isBeingMade = false;
};
}

/// The fluent part of `bind.Contract<IBattleServer>().To<Http::BattleServer>().OnNewObject();`
class BindingBuilder
{
public:
    explicit BindingBuilder(detail::Binding& binding) : m_binding(binding) {}

    template<class Implementation> BindingBuilder& To()
    {
        m_binding.implementation = &Class::Of<Implementation>();
        if constexpr (std::is_base_of_v<Component, Implementation>)
        {
            m_binding.source = detail::Source::NewObject;
            m_binding.part = [] { return Owned<Component>(new Implementation()); };
            m_binding.steps = detail::StepsOf<Implementation>();
        }
        else
        {
            m_binding.source = detail::Source::Plain;
            m_binding.construct = []() -> Ref<Object> { return New<Implementation>(); };
        }
        return *this;
    }
    BindingBuilder& OnNewObject() { return *this; }   // only documents what To does for a component
    BindingBuilder& FromTemplate(std::string path);
    BindingBuilder& FromScene(Inactive inactive);
    BindingBuilder& FromInstance(const Ref<Object>& instance);
    BindingBuilder& FromFunction(std::function<Ref<Object>(Services&)> make);

    BindingBuilder& PerBinding();
    BindingBuilder& PerBinding(std::function<Ref<Object>(Services&)> make)
    {
        return FromFunction(std::move(make)).PerBinding();
    }
    BindingBuilder& PerConsumer();
    /// Creates the instance eagerly, in binding order, once the installation has finished.
    BindingBuilder& AtOnce();

private:
    detail::Binding& m_binding;
};

/// Declares which class or instance serves each contract.
class Binder
{
public:
    explicit Binder(Services& services) : m_services(services) {}

    template<class T> BindingBuilder Contract(std::string id = "")
    {
        return Add(detail::ContractOf<T>(), Class::Of<T>(), std::move(id));
    }
    /// Binds the instance to a class or interface that is known only at run time.
    void As(const Class& contract, const Ref<Object>& instance, std::string id = "");
    /// Binds the instance to all its interfaces.
    void Interfaces(const Ref<Object>& instance);

    template<class T> bool Has(std::string_view id = "") const { return m_services.Has<T>(id); }
    Services& TheServices() { return m_services; }

private:
    BindingBuilder Add(int contract, const Class& contractClass, std::string id);

    Services& m_services;
};

/// Binds what a context needs. Scene files name the installer and its settings.
class Installer : public Object
{
public:
    virtual void Fields(class FieldList& fields) {}
    virtual void Install(Binder& bind) = 0;
};
}
