/*
 * Turns scene files into live objects and replaces one scene by the next. A request only notes the
 * file and hands back a SceneLoad that shares its state; SwitchWhenReady later reads the file,
 * ends the old scene, opens the new one and raises Activated. Requested additions are then built
 * into the scene that is active. Opening keeps a fixed order: services, object tree, installer,
 * bindings, members of the parts, and last the handlers of the scene's keys.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/scene/inject/Making.h"
#include "engine/scene/templates/Template.h"
#include "engine/scene/templates/TreeContext.h"

namespace engine
{
namespace
{
using KeyHandler = std::function<void(const Json& value, const std::string& file)>;

// A function-local static is constructed at its first use, so OnKey can be called from any file's
// static initialiser, whatever their order.
std::vector<std::pair<std::string, KeyHandler>>& KeyHandlers()
{
    static std::vector<std::pair<std::string, KeyHandler>> handlers;   // filled during static initialisation
    return handlers;
}
}

/// Holds the active scene and the pending request for the next.
class SceneSwitcher
{
public:
    // Nothing is read yet. The returned SceneLoad and m_load point to one state, through which the
    // caller sees the outcome. After requests for A and then B in one frame, A reads as Done and
    // only B is loaded.
    SceneLoad Request(const std::string& file, const std::string& name)
    {
        if (m_load)
            *m_load = SceneLoad::State::Done;   // superseded by another request
        m_file = file;
        m_name = name;
        m_load = std::make_shared<SceneLoad::State>(SceneLoad::State::Waiting);
        SceneLoad load;
        load.m_state = m_load;
        return load;
    }

    // Unlike switches, additions don't replace one another: each has its own state, and they are
    // built in the order of the requests.
    SceneLoad RequestAddition(const std::string& file, const std::string& name)
    {
        SceneLoad load;
        load.m_state = std::make_shared<SceneLoad::State>(SceneLoad::State::Waiting);
        m_additions.push_back({file, name, load});
        return load;
    }

    void AddRequested()
    {
        // The list is taken out first, so an addition that is requested while these are built
        // waits for the next call and doesn't disturb the loop.
        for (const Addition& addition : std::exchange(m_additions, {}))
        {
            const bool isWhole = World::Guard("a scene can't be added", nullptr, [&] { Add(addition); });
            *addition.load.m_state = isWhole ? SceneLoad::State::Done : SceneLoad::State::Failed;
        }
    }

    void SwitchWhenReady()
    {
        if (!m_load)
            return;
        // Taken out before any work, so that a Request from code that runs during the switch
        // doesn't mark this load as superseded and stays pending for the next call. Name and file
        // are copied because such a request overwrites the members.
        std::shared_ptr<SceneLoad::State> load = std::exchange(m_load, nullptr);
        std::string name = m_name;
        std::string file = m_file;
        // Read before End, so that a missing file, or one whose top level is no object, leaves the
        // running scene untouched.
        std::shared_ptr<const Json> json = Files::ReadJson(file);
        if (!json || !json->IsObject())
        {
            Log::Error("the scene " + name + " can't be loaded");
            *load = SceneLoad::State::Failed;
            return;
        }
        // The old scene's destruction steps run in here, while ActiveName still gives its own
        // name.
        End();
        activeName = name;
        Time().BeginScene();
        const bool isWhole =
            World::Guard("the scene did not open wholly", nullptr, [&] { Open(WithExtensions(*json, file), file); });
        *load = isWhole ? SceneLoad::State::Done : SceneLoad::State::Failed;
        // The state is set before this, so a listener that asks its SceneLoad finds it finished. A
        // scene that opened only in part isn't announced.
        if (isWhole)
            World::Guard("a listener of the new scene failed", nullptr, [&] { activated(); });
    }

    /// Destroys the scene's objects, then its services.
    void End()
    {
        // Objects go first, since their last steps may still use the services. Then the scene root
        // and the staying objects let go of the services, before these are freed.
        World::Current().DestroyAll(World::Current().SceneRoot());
        World::Current().SceneRoot().SetServices(nullptr);
        if (m_services)
            Leave(World::Current().StayingRoot());
        m_services.reset();
        m_installer.reset();
    }

    /// Detaches objects that survive the scene from its services.
    void Leave(SceneObject& object)
    {
        if (&object.TheServices() == m_services.get())
            object.SetServices(nullptr);
        // The children are visited even when this object uses other services, as each may have its
        // own.
        object.ForEachChild([&](SceneObject& child) { Leave(child); });
    }

    std::string activeName;
    Action<> activated;

private:
    // The copied SceneLoad shares its state with the one that the caller holds.
    struct Addition
    {
        std::string file;
        std::string name;
        SceneLoad load;
    };

    static void Add(const Addition& addition)
    {
        // Failure is thrown, as AddRequested runs this within World::Guard and derives Failed from
        // the result.
        std::shared_ptr<const Json> json = Files::ReadJson(addition.file);
        if (!json || !json->IsObject())
            throw std::runtime_error("the scene " + addition.name + " can't be loaded");
        const Json scene = WithExtensions(*json, addition.file);
        // The file's objects get a common root: objects a and b, added under the name "Shop",
        // become Shop with the children a and b.
        const Template tree(
            std::make_shared<const Json>(Json::Object({{"name", addition.name}, {"children", scene["objects"]}})),
            addition.file);
        Services::Active().Adopt(tree.Make(), World::Current().SceneRoot());
    }

    void Open(const Json& scene, const std::string& file)
    {
        World& world = World::Current();
        m_services = MakeOwned<Services>(&Services::Project());
        // The services are in place before Template::Make creates the first object.
        m_services->BecomeActive();
        world.SceneRoot().SetServices(m_services.get());

        // The scene's objects are created under a common root, from which reference paths are resolved.
        TreeContext context(file);
        Json whole = Json::Object({{"name", activeName}, {"children", scene["objects"]}});
        Template::Made made = Template::Make(whole, context);
        for (const Ref<SceneObject>& child : made.root->Children())
            world.Adopt(child->Detach(), world.SceneRoot());
        // The objects have moved away from the made root, so paths that are resolved from here on,
        // as for the installer's settings, start at the scene root.
        context.root = world.SceneRoot();

        // Created last, so that it is destroyed last.
        m_services->SetRoot(MakeObject("Services"));
        Making making(*m_services);
        Binder binder(*m_services);
        // The installer's bindings and those under "bind" come before making.Add, so all of them
        // exist when the parts are handed over.
        World::Guard("the scene's installer failed", nullptr, [&] { Install(scene["installer"], context, binder); });
        for (const Json& name : scene["bind"].Items())
            BindStanding(name.Text(), made, file, binder);
        m_services->MakeAtOnce();
        for (auto& [part, members] : made.parts)
            making.Add(*part, std::move(members));
        making.Finish();

        // Each handler has a Guard of its own, so that one failure doesn't cost the others their
        // settings.
        for (const auto& [key, handler] : KeyHandlers())
            World::Guard("a setting of the scene failed", nullptr, [&] { handler(scene[key], file); });
    }

    /// `{ "BattleInstaller": { its settings } }`
    void Install(const Json& json, TreeContext& context, Binder& binder)
    {
        if (json.Count() == 0)
            return;
        // Only the first member counts: `{ "A": {}, "B": {} }` installs A.
        const auto& [name, settings] = json.Members()[0];
        const Creatable* creatable = Creatable::Find(name);
        m_installer = creatable ? creatable->make() : nullptr;
        // The cast is null both for an unknown name and for a class that is no Installer; both end
        // in the same error.
        Installer* installer = Cast<Installer>(m_installer.get());
        if (!installer)
            return Log::Error(context.File() + ": there is no installer " + name);
        FieldSource source(settings, context, name);
        FieldList fields(source);
        installer->Fields(fields);
        fields.CloseReading();
        context.FindAll();
        // Runs after the fields are read and context.FindAll is through, so it can use its
        // settings.
        installer->Install(binder);
    }

    // Binds the first part whose own class has exactly this name; the name of a base class finds
    // nothing.
    static void BindStanding(
        const std::string& name, const Template::Made& made, const std::string& file, Binder& binder)
    {
        for (const auto& [part, members] : made.parts)
            if (Class::Of(typeid(*part)).Name() == name)
                return binder.Interfaces(*part);
        Log::Error(file + ": no " + name + " stands in the scene to be bound");
    }

    Owned<Services> m_services;
    Owned<Object> m_installer;
    // This and m_name belong to the pending request and mean nothing while m_load is null.
    std::string m_file;
    std::string m_name;
    std::shared_ptr<SceneLoad::State> m_load;   // null without a pending request
    std::vector<Addition> m_additions;
};

namespace
{
std::unique_ptr<SceneSwitcher> switcher;

SceneSwitcher& Switcher()
{
    if (!switcher)
        switcher = std::make_unique<SceneSwitcher>();
    return *switcher;
}
}

// A default-constructed SceneLoad has no state and counts as done. So does a failed one; HasFailed
// tells them apart.
bool SceneLoad::IsDone() const { return !m_state || *m_state != State::Waiting; }

bool SceneLoad::HasFailed() const { return m_state && *m_state == State::Failed; }

namespace Scenes
{
// Load("menu") reads /scenes/menu.scene.json.
SceneLoad Load(const std::string& name) { return LoadFile("/scenes/" + name + ".scene.json", name); }
SceneLoad LoadFile(const std::string& file, const std::string& name) { return Switcher().Request(file, name); }
SceneLoad AddFile(const std::string& file, const std::string& name) { return Switcher().RequestAddition(file, name); }

const std::string& ActiveName() { return Switcher().activeName; }
Action<>& Activated() { return Switcher().activated; }
void SwitchWhenReady()
{
    // The switch comes first, so that an addition requested together with a new scene joins that
    // scene instead of ending with the old one.
    Switcher().SwitchWhenReady();
    Switcher().AddRequested();
}

void OnKey(const std::string& key, std::function<void(const Json&, const std::string&)> handler)
{
    KeyHandlers().emplace_back(key, std::move(handler));
}

void End()
{
    // Needs a living World, since World::Current throws without one.
    Switcher().End();
    switcher.reset();
}
}
}
