#pragma once

#include "engine/base/objects/Class.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"

#include <functional>
#include <memory>
#include <string>
#include <type_traits>

namespace engine
{
class Binder;

/// A service that is no component but wants to be called each frame.
class ITick
{
public:
    virtual ~ITick() = default;
    virtual void Initialize() {}   // once, after the services marked "at once" are made
    virtual void Tick() {}
};

namespace detail
{
struct Binding;
}

/// A dependency injection container. The project has one for the whole run, and each scene has its own. A scene's
/// services see the scene's bindings first, then the project's. Project services never see a scene's; they ask Active()
/// when they need one.
class Services final : public Object
{
public:
    explicit Services(Services* parent = nullptr);
    ~Services() override;

    /// The scene's services, or the project's while there is no scene.
    static Services& Active();
    static Services& Project();

    /// Logs an error and returns null when T is unbound.
    template<class T> Ref<T> Get(std::string_view id = "")
    {
        return Typed<T>(Resolve(detail::ContractOf<T>(), id, true));
    }
    /// Unbound: none.
    template<class T> Ref<T> Find(std::string_view id = "")
    {
        return Typed<T>(Resolve(detail::ContractOf<T>(), id, false));
    }
    template<class T> bool Has(std::string_view id = "") const { return IsBound(detail::ContractOf<T>(), id); }
    /// Every binding in binding order, whatever its id.
    template<class T> std::vector<Ref<T>> All()
    {
        std::vector<Ref<T>> all;
        for (const Found& found : ResolveAll(detail::ContractOf<T>()))
            all.push_back(Typed<T>(found));
        return all;
    }

    /// Creates a record and fills its Injected members. For a contract that is bound per consumer, it creates a new
    /// instance of the binding whose id is the argument.
    template<class T, class... A> Ref<T> Make(A&&... arguments)
    {
        if constexpr (std::is_abstract_v<T>)
            return Typed<T>(Resolve(detail::ContractOf<T>(), std::forward<A>(arguments)..., true));
        else
        {
            InjectionNotes notes;
            Ref<T> made = New<T>(std::forward<A>(arguments)...);
            Fill(*made, notes.Take());
            return made;
        }
    }

    /// Makes an object from a template: injected, created, activated. Its start steps follow later.
    Ref<SceneObject> Create(const Ref<Template>& made, const Placement& placement = {});
    Ref<SceneObject> Create(
        std::string_view path, const Placement& placement = {});   // none, with an error line, if missing
    /// Fills the members of a data asset that was loaded earlier.
    void Fill(class Asset& asset);

    /// Adds bindings. Consumers that were already injected keep what they have.
    Binder Bind();
    template<class T> void Unbind(std::string_view id = "") { Unbind(detail::ContractOf<T>(), id); }

    // For object factories
    Ref<SceneObject> Adopt(
        Template::Made made, SceneObject& parent, const Placement* placement = nullptr,
        const std::function<void(SceneObject&)>& beforeInjection = [](SceneObject&) {});
    void Fill(Object& object, const std::vector<InjectedBase*>& members);
    void BecomeActive();   // as those of the scene
    /// Creates the eager services, those marked AtOnce. The others are created on first use.
    void MakeAtOnce();
    /// Creates every bound service, to check that each can be created.
    void MakeAll();
    void Tick();
    /// Destroys the services that it created, in reverse order.
    void End();
    /// Sets the parent of the objects that are created for component services.
    void SetRoot(Ref<SceneObject> root) { m_root = root; }
    Ref<SceneObject> Root() const { return m_root; }

private:
    friend class Binder;
    friend class BindingBuilder;

    struct Found
    {
        void* target = nullptr;   // the subobject of the requested type
        Ref<Object> object;
    };
    template<class T> static Ref<T> Typed(const Found& found)
    {
        return found.object ? Ref<T>::FromParts(found.target, *found.object) : Ref<T>();
    }

    Found Resolve(int contract, std::string_view id, bool isNeeded);
    Found Resolve(int contract, bool isNeeded) { return Resolve(contract, "", isNeeded); }
    std::vector<Found> ResolveAll(int contract);
    bool IsBound(int contract, std::string_view id) const;
    void Unbind(int contract, std::string_view id);
    const std::shared_ptr<detail::Binding>* FindBinding(int contract, std::string_view id) const;
    Found Instance(detail::Binding& binding);
    void MakeEach(bool (*isMeant)(const detail::Binding& binding));
    Ref<Object> MakeInstance(detail::Binding& binding);
    Ref<SceneObject> CreateAnd(const Ref<Template>& made, const Placement& placement,
        const std::function<void(SceneObject&)>& beforeInjection);
    static Ref<Object> FindPart(SceneObject& root, const Class& wanted, Inactive inactive);

    Services* m_parent;
    Ref<SceneObject> m_root;
    std::vector<std::shared_ptr<detail::Binding>> m_bindings;   // in binding order
    std::vector<std::pair<const Class*, Ref<Object>>> m_singles;   // one instance for each implementation
    std::vector<Owned<Object>> m_owned;   // plain services
    std::vector<Ref<ITick>> m_ticks;
    size_t m_initialized = 0;
};
}
