/*
 * Finds the binding for a requested contract, nearest container first, and makes or reuses the
 * instance behind it. A request goes through Resolve to Instance, which handles reuse, and on to
 * MakeInstance, which builds by source. Filling an object's injected members calls Resolve again,
 * so one request can build a whole graph of services. Template objects are placed by Adopt and
 * injected as one Making batch before their creation steps run. Bindings, shared instances, owned
 * services and tick entries live in the container until End clears them.
 */
#include "engine/scene/inject/Services.h"

#include "engine/base/Log.h"
#include "engine/base/Stack.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/scene/inject/Making.h"
#include "engine/scene/templates/Template.h"

#include <cxxabi.h>
#include <stdexcept>

namespace engine
{
using detail::Binding;
using detail::Sharing;
using detail::Source;

namespace
{
Services* project = nullptr;
Services* active = nullptr;

/// Returns the object's subobject of a type known only at run time, or null.
void* PartOf(Object& object, const std::type_info& type)
{
    // The cast to void* gives the start of the complete object, and __do_upcast of the C++ ABI
    // moves it to the wanted base. A type that is no class leaves wanted null and gives null.
    auto* wanted = dynamic_cast<const abi::__class_type_info*>(&type);
    void* part = dynamic_cast<void*>(&object);
    return wanted && typeid(object).__do_upcast(wanted, &part) ? part : nullptr;
}

/// The scene tree is walked by functions that call themselves, for which a tree of content that grows without end would
/// be too deep.
void CheckDepth(Ref<SceneObject> parent)
{
    // The parent itself counts as 1, so a chain of 1000 objects passes and one of 1001 throws. No
    // parent means no check.
    constexpr int deepest = 1000;
    for (int depth = 0; parent; parent = parent->Parent())
        if (++depth > deepest)
            throw std::runtime_error("the scene tree grows too deep");
}
}

Services::Services(Services* parent) : m_parent(parent)
{
    if (!parent)
        project = this;
    active = parent ? this : nullptr;   // a new project begins without a scene
}

Services::~Services()
{
    // Runs while both pointers still lead here, so a service can call Active() or Project() from
    // its destructor.
    End();
    // Compared first, because a newer container may have taken the place already and must keep it.
    if (active == this)
        active = nullptr;
    if (project == this)
        project = nullptr;
}

void Services::BecomeActive() { active = this; }

Services& Services::Active() { return active ? *active : Project(); }

Services& Services::Project()
{
    if (!project)
        throw std::logic_error("no program is running");
    return *project;
}

// Looking up

const std::shared_ptr<Binding>* Services::FindBinding(int contract, std::string_view id) const
{
    // A given instance that is gone counts as unbound, so the search goes on to later bindings and
    // the parent. Bindings of other sources still match, since Instance can make their object
    // again.
    auto isGone = [](const Binding& binding) {
        return binding.source == Source::Instance && binding.instance.WasSet() && !binding.instance;
    };
    // The first match wins: of two bindings with the same contract and id, Resolve sees the
    // earlier, while ResolveAll returns both. The result points into m_bindings and holds only
    // until that list changes.
    for (const std::shared_ptr<Binding>& binding : m_bindings)
        if (binding->contract == contract && binding->id == id && !isGone(*binding))
            return &binding;
    return nullptr;
}

// Makes nothing. The container's own contract, which Resolve answers without a binding, isn't
// reported here.
bool Services::IsBound(int contract, std::string_view id) const
{
    return FindBinding(contract, id) || (m_parent && m_parent->IsBound(contract, id));
}

// Removes duplicates too, but only in this container, so a parent's binding can show through
// afterwards. An instance already made stays in m_singles, and a new single binding of the same
// class gets it again.
void Services::Unbind(int contract, std::string_view id)
{
    std::erase_if(m_bindings, [&](const auto& binding) { return binding->contract == contract && binding->id == id; });
}

Services::Found Services::Resolve(int contract, std::string_view id, bool isNeeded)
{
    // A consumer can ask for its container without a binding and gets the one where the request
    // began.
    static const int ownContract = detail::ContractOf<Services>();
    if (contract == ownContract)
        return {this, this};
    for (Services* context = this; context; context = context->m_parent)
        if (auto* binding = context->FindBinding(contract, id))
        {
            std::shared_ptr<Binding> kept = *binding;   // it may be unbound while it is made
            // Made by the container that holds the binding, so a project service gets its
            // dependencies from the project even when a scene asked. If making fails, the result
            // is empty and the parent isn't tried.
            return context->Instance(*kept);
        }
    if (isNeeded)
        Log::Error(
            "nothing is bound to " + detail::ContractName(contract) + (id.empty() ? "" : " as " + std::string(id)));
    return {};
}

std::vector<Services::Found> Services::ResolveAll(int contract)
{
    std::vector<Found> all;
    // Containers aren't merged: with two usable bindings in the scene and three in the project,
    // the result has the scene's two. The project's count only if the scene yields none.
    for (Services* context = this; context; context = context->m_parent)
    {
        // Walks a copy, since making a service may add or remove bindings.
        for (const std::shared_ptr<Binding>& binding : std::vector(context->m_bindings))
            if (binding->contract == contract)
                if (Found found = context->Instance(*binding); found.object)
                    all.push_back(found);
        if (!all.empty())
            return all;
    }
    return all;
}

// Making

Services::Found Services::Instance(Binding& binding)
{
    // With several bases the contract's subobject can start at another address than the object, so
    // the target pointer is worked out for each binding.
    auto typed = [&](const Ref<Object>& object) -> Found {
        void* part = object ? PartOf(*object, binding.contractClass->Type()) : nullptr;
        if (object && !part)
            Log::Error(Class::Of(typeid(*object)).Name() + " is no " + binding.contractClass->Name());
        return part ? Found{part, object} : Found{};
    };
    // Nothing is kept here, so each request builds anew, except that the sources Scene and
    // Instance hand out an existing object.
    if (binding.sharing == Sharing::PerConsumer)
        return typed(MakeInstance(binding));
    if (!binding.instance)
    {
        // Reached when the instance isn't registered yet, for example when a factory function asks
        // for its own contract. A cycle between plain services ends earlier, at the registered
        // instance.
        if (binding.isBeingMade)
        {
            Log::Error(binding.contractClass->Name() + " needs itself to be made");
            return {};
        }
        binding.isBeingMade = true;
        Ref<Object> made = MakeInstance(binding);
        binding.isBeingMade = false;
        // Most sources have registered the instance by now. This keeps the others: a single made
        // for another binding, or a component found in the scene.
        if (!binding.instance)
            binding.instance = made;
    }
    return typed(binding.instance);
}

/// A single instance serves every binding of its class in this context.
Ref<Object> Services::MakeInstance(Binding& binding)
{
    // With contracts A and B both bound to class C, the first request makes C and the second finds
    // it in m_singles. A factory bound without To has no implementation as a key, so each such
    // binding gets its own instance.
    const bool isShared = binding.sharing == Sharing::Single && binding.implementation;
    if (isShared)
        for (const auto& [implementation, instance] : m_singles)
            if (implementation == binding.implementation && instance)
                return instance;

    // Registered before it is injected, so that services may need each other.
    auto registered = [&](const Ref<Object>& made) {
        if (binding.sharing != Sharing::PerConsumer)
            binding.instance = made;
        if (isShared)
            m_singles.emplace_back(binding.implementation, made);
        if (Ref<ITick> tick = made.As<ITick>())
            m_ticks.push_back(tick);
    };
    // Happens before a plain service is filled, so it stands in m_owned ahead of the dependencies
    // made for it.
    auto own = [&](const Ref<Object>& made) {
        if (binding.sharing != Sharing::PerConsumer)
            m_owned.push_back(TakeOver(*made));
    };

    switch (binding.source)
    {
    case Source::Plain:
    {
        // Has to exist before the object is built, as it collects the Injected members constructed
        // meanwhile.
        InjectionNotes members;
        Ref<Object> made = binding.construct();
        registered(made);
        own(made);
        // If A needs B and B needs A, B is made in here and receives A while A's members are still
        // being filled.
        Fill(*made, members.Take());
        return made;
    }
    case Source::Function:
    {
        // The result isn't injected here. The function can use Make on the container it gets if
        // members need filling.
        Ref<Object> made = binding.make(*this);
        registered(made);
        if (made && !made.As<Asset>() && !made.As<Component>())
            own(made);
        return made;
    }
    case Source::NewObject:
    {
        SceneObject& object = MakeObject(binding.implementation->Name(), m_root);
        object.m_services = this;
        InjectionNotes members;
        Component& part = object.Attach(binding.part(), binding.steps);
        registered(part);
        // Inside another batch's injection, Finish passes the component to that batch, where its
        // StepCreate comes before its consumer's.
        Making making(*this);
        making.Add(part, members.Take());
        making.Finish();
        return part;
    }
    case Source::Template:
    {
        Ref<Template> made = Resources::Load<Template>(binding.path);
        if (!made)
        {
            Log::Error("there is no template " + binding.path);
            return {};
        }
        Ref<Object> instance;
        CreateAnd(made, {.parent = m_root}, [&](SceneObject& root) {
            instance = FindPart(root, *binding.contractClass, Inactive::Include);
            if (instance)
                registered(instance);
        });
        if (!instance)
            Log::Error("the template " + binding.path + " has no " + binding.contractClass->Name());
        return instance;
    }
    case Source::Scene:
        // Looks only below the scene root and logs nothing if it finds no match. The next request
        // then searches again.
        return FindPart(World::Current().SceneRoot(), *binding.contractClass, binding.inactive);
    default:
        return binding.instance;
    }
}

Ref<Object> Services::FindPart(SceneObject& root, const Class& wanted, Inactive inactive)
{
    for (const Ref<Component>& part : root.AllBelow<Component>(inactive))
        if (PartOf(*part, wanted.Type()))
            return part;
    return {};
}

Ref<SceneObject> Services::Create(std::string_view path, const Placement& placement)
{
    Ref<Template> made = Resources::Load<Template>(path);
    if (!made)
        Log::Error("there is no template " + std::string(path));
    return made ? Create(made, placement) : nullptr;
}

Ref<SceneObject> Services::Create(const Ref<Template>& made, const Placement& placement)
{
    return CreateAnd(made, placement, [](SceneObject&) {});
}

Ref<SceneObject> Services::CreateAnd(
    const Ref<Template>& made, const Placement& placement, const std::function<void(SceneObject&)>& beforeInjection)
{
    CheckStack();   // a template's creation steps may create it again
    CheckDepth(placement.parent);
    Template::Made parts = made->Make();
    SceneObject& above = placement.parent ? *placement.parent : World::Current().SceneRoot();
    return Adopt(std::move(parts), above, &placement, beforeInjection);
}

Ref<SceneObject> Services::Adopt(Template::Made made, SceneObject& parent, const Placement* placement,
    const std::function<void(SceneObject&)>& beforeInjection)
{
    made.root->m_services = this;
    SceneObject& root = World::Current().Adopt(std::move(made.root), parent);
    // Placed before injection and creation steps, so StepCreate already sees the final position
    // and turn.
    if (placement && placement->position)
        root.SetLocalPosition(*placement->position);
    if (placement && placement->turn)
        root.SetLocalTurn(*placement->turn);
    // A template service is registered here, so other parts of the same template that need it get
    // this component.
    beforeInjection(root);
    // The batch takes all parts before Finish, so no StepCreate runs while a sibling still lacks
    // its members.
    Making making(*this);
    for (auto& [part, members] : made.parts)
        making.Add(*part, std::move(members));
    making.Finish();
    return root;
}

void Services::Fill(Object& object, const std::vector<InjectedBase*>& members)
{
    // A member whose contract gives nothing is left as it is. Only one that isn't optional logs
    // the missing binding.
    for (InjectedBase* member : members)
        if (Found found = Resolve(member->m_contract, member->m_id, !member->m_isOptional); found.object)
            member->Fill(found.target, *found.object);
}

void Services::Fill(Asset& asset) { Fill(asset, asset.m_injected); }

void Services::MakeAtOnce()
{
    MakeEach([](const Binding& binding) { return binding.isAtOnce; });
}

void Services::MakeAll()
{
    MakeEach([](const Binding&) { return true; });
}

void Services::MakeEach(bool (*isMeant)(const Binding&))
{
    // Bindings added during the pass aren't visited. A failure is logged and the next binding
    // still gets its turn.
    for (const std::shared_ptr<Binding>& binding : std::vector(m_bindings))
        if (isMeant(*binding))
            World::Guard("a service can't be made", this, [&] { Instance(*binding); });
}

void Services::Tick()
{
    // Goes by index and reads the size anew, because a call may make services that join the list.
    // Those are ticked in the same pass.
    for (size_t i = 0; i < m_ticks.size(); ++i)
        if (Ref<ITick> tick = m_ticks[i])
        {
            // Entries below m_initialized have begun. With 2 begun and a third added, index 2 gets
            // Initialize, then its first Tick. The count moves on before the call, so a failing
            // Initialize isn't repeated.
            if (i >= m_initialized)
            {
                m_initialized = i + 1;
                World::Guard("a service can't begin", &*tick.As<Object>(), [&] { tick->Initialize(); });
            }
            World::Guard("a service's tick failed", &*tick.As<Object>(), [&] { tick->Tick(); });
        }
}

void Services::End()
{
    // A second call, such as the destructor's after an explicit End, finds empty lists. Component
    // services aren't in m_owned and aren't destroyed here.
    m_ticks.clear();
    m_singles.clear();
    m_bindings.clear();
    for (const Owned<Object>& service : m_owned)
        Forget(*service);   // null them all first, so that none uses a destroyed one
    // Popped from the back, since clear() promises no reverse order.
    while (!m_owned.empty())
        m_owned.pop_back();
}

Binder Services::Bind() { return Binder(*this); }

// Binding

BindingBuilder& BindingBuilder::FromTemplate(std::string path)
{
    // Replaces the source that To chose but keeps its implementation, which still serves as the
    // key for sharing.
    m_binding.source = Source::Template;
    m_binding.path = std::move(path);
    return *this;
}

BindingBuilder& BindingBuilder::FromScene(Inactive inactive)
{
    m_binding.source = Source::Scene;
    m_binding.inactive = inactive;
    return *this;
}

BindingBuilder& BindingBuilder::FromInstance(const Ref<Object>& instance)
{
    m_binding.source = Source::Instance;
    // Being set already, the instance is returned without passing MakeInstance, so it is neither
    // injected, owned nor ticked by this container.
    m_binding.instance = instance;
    return *this;
}

BindingBuilder& BindingBuilder::FromFunction(std::function<Ref<Object>(Services&)> make)
{
    m_binding.source = Source::Function;
    m_binding.make = std::move(make);
    return *this;
}

BindingBuilder& BindingBuilder::PerBinding()
{
    // Gives up sharing by class: two contracts bound to the same class then get one instance each.
    m_binding.sharing = Sharing::PerBinding;
    return *this;
}

BindingBuilder& BindingBuilder::PerConsumer()
{
    m_binding.sharing = Sharing::PerConsumer;
    return *this;
}

BindingBuilder& BindingBuilder::AtOnce()
{
    m_binding.isAtOnce = true;
    return *this;
}

BindingBuilder Binder::Add(int contract, const Class& contractClass, std::string id)
{
    auto binding = std::make_shared<detail::Binding>();
    binding->contract = contract;
    binding->contractClass = &contractClass;
    binding->id = std::move(id);
    // Listed before the builder fills it in. The builder holds a bare reference, which stays good
    // when the list grows but not once the binding is removed.
    m_services.m_bindings.push_back(binding);
    return BindingBuilder(*binding);
}

void Binder::Interfaces(const Ref<Object>& instance)
{
    // Goes by the run-time class, so a reference to a base type still binds every interface of the
    // actual object.
    for (const Class* contract : Class::Of(typeid(*instance)).Interfaces())
        As(*contract, instance);
}

void Binder::As(const Class& contract, const Ref<Object>& instance, std::string id)
{
    // No type is at hand at compile time, so the contract number comes from the class's full name.
    Add(detail::ContractNumber(contract.FullName()), contract, std::move(id)).FromInstance(instance);
}
}
