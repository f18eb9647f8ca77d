/*
 * Runs the life of components and scene objects. Created numbers the parts and calls StepCreate;
 * Refresh then decides which of them are live. A live part is listed for its start and, once
 * started, for the steps that it has. Destruction has two stages: Doom marks and halts at once,
 * and RemoveDestroyed later runs the last steps and deletes. Steps may create, move or destroy
 * other things, so most walks here are built to bear changes.
 */
#include "engine/scene/World.h"

#include "engine/base/Log.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Tween.h"

namespace engine
{
namespace
{
World* current = nullptr;
}

World::World(Clock& clock)
    : m_clock(clock),
      m_routines(std::make_unique<Routines>(clock)),
      m_tweens(std::make_unique<Tweens>())
{
    current = this;
    // The roots have no parent from which their active state could follow, so it is set by hand.
    for (Owned<SceneObject>* root : {&m_sceneRoot, &m_stayingRoot})
    {
        *root = MakeOwned<SceneObject>();
        (*root)->m_isActiveInTree = true;
    }
}

World::~World()
{
    // The objects end while current is still set, since their last steps may call Destroy or Time.
    DestroyAll(*m_sceneRoot);
    DestroyAll(*m_stayingRoot);
    m_sceneRoot.reset();
    m_stayingRoot.reset();
    current = nullptr;
}

World& World::Current()
{
    if (!current)
        throw std::logic_error("no program is running");
    return *current;
}

bool World::Exists() { return current; }

Clock& Time() { return World::Current().TheClock(); }

void World::LogFailure(const char* doing, const Object* about) { Log::Exception(doing, about); }

SceneObject& World::Adopt(Owned<SceneObject> object, SceneObject& parent)
{
    SceneObject& adopted = parent.AttachChild(std::move(object));
    // Worked out after attaching, as it depends on the new parent.
    adopted.SetActiveInTree();
    return adopted;
}

// Creation and start

void World::Created(const std::vector<Component*>& parts)
{
    // The whole group gets its StepCreate before the second loop makes any part live, so a
    // StepActivate finds its neighbours created.
    for (Component* part : parts)
    {
        part->m_isHalted |= part->Here().IsDying();   // no component starts in a tree that is being destroyed
        if (part->m_isHalted)
            continue;
        part->m_isCreated = true;
        // Orders start at 1; StepList uses 0 for the state outside a walk.
        part->m_order = ++m_lastOrder;
        Guard("the creation step failed", part, [&] { part->StepCreate(); });
    }
    for (Component* part : parts)
    {
        // A part that was halted before its StepCreate stays unready. One that is destroyed by its
        // own StepCreate is held back by Refresh.
        part->m_isReady = part->m_isCreated;
        Refresh(*part);
    }
}

void World::StartWaiting()
{
    // Live parts that a StepStart creates have higher orders, so this same walk still reaches
    // them.
    m_waitingForStart.Walk([this](Component& part) {   // a StepStart may create more
        if (part.m_isHalted)
            return;
        // Taken out under the old order and the old m_isStarted, since these decide which list is
        // searched and for what. Changing them first would leave the entry behind.
        List(part, false);
        part.m_isStarted = true;
        // The new number makes the later steps follow the order of starting, not that of creation.
        part.m_order = ++m_lastOrder;
        List(part, true);
        // Already listed for its steps here, so a StepStart that switches its own part off finds
        // entries to remove.
        Guard("the start step failed", &part, [&] { part.StepStart(); });
    });
}

// Steps

/// Adds the component to the lists of the steps that it is due for, or removes it from them.
void World::List(Component& part, bool isListed)
{
    auto update = [&](StepList& list) { isListed ? list.Add(part.m_order, part) : list.Remove(part.m_order); };
    // A part that hasn't started is in this list alone, so no frame step can come before its
    // StepStart.
    if (!part.m_isStarted)
        return update(m_waitingForStart);
    if (part.m_steps & detail::HasPhysicsStep)
        update(m_withPhysicsStep);
    if (part.m_steps & detail::HasFrameStep)
        update(m_withFrameStep);
    if (part.m_steps & detail::HasLateStep)
        update(m_withLateStep);
}

void World::Walk(StepList& list, const char* doing, void (Component::*step)())
{
    // Parts that are halted by Doom stay listed until their removal, so they are skipped here.
    list.Walk([&](Component& part) {
        if (!part.m_isHalted)
            Guard(doing, &part, [&] { (part.*step)(); });
    });
}

void World::PhysicsSteps() { Walk(m_withPhysicsStep, "the physics step failed", &Component::StepPhysics); }
void World::FrameSteps() { Walk(m_withFrameStep, "the frame step failed", &Component::StepFrame); }
void World::LateSteps() { Walk(m_withLateStep, "the late step failed", &Component::StepLate); }

// Activation

void World::Refresh(Component& part)
{
    bool isLive = part.m_isReady && part.m_isSwitchedOn && !part.m_isHalted && part.Here().IsActiveInTree();
    // A halted part keeps its state. If it is being destroyed, TakeLastSteps deactivates it just
    // before the destruction steps.
    if (!part.m_isHalted)
        SetLive(part, isLive);
}

void World::SetLive(Component& part, bool isLive)
{
    // Only a change goes further, so repeated refreshes neither list a part twice nor repeat its
    // step. The new state is stored before the step runs, so a refresh from within the step
    // compares with it.
    if (std::exchange(part.m_isLive, isLive) == isLive)
        return;
    List(part, isLive);
    if (isLive)
        Guard("the activation step failed", &part, [&] { part.StepActivate(); });
    else
        Guard("the deactivation step failed", &part, [&] { part.StepDeactivate(); });
}

void World::RefreshBelow(SceneObject& object)
{
    bool wasActive = object.m_isActiveInTree;
    object.SetActiveInTree();
    // An unchanged object spares the walk. RefreshParts doesn't work out the children's flags
    // itself; it relies on SetActiveInTree for them.
    if (object.m_isActiveInTree != wasActive)
        RefreshParts(object);
}

void World::RefreshParts(SceneObject& object)
{
    // Goes by index and reads the size anew, since a step that Refresh runs may add parts or
    // children and move the vectors.
    for (size_t i = 0; i < object.m_parts.size(); ++i)
    {
        Component& part = *object.m_parts[i];
        // Done before Refresh, so the routines are stopped when StepDeactivate runs.
        if (!object.m_isActiveInTree)
            part.StopRoutines();
        Refresh(part);
    }
    for (size_t i = 0; i < object.m_children.size(); ++i)
        RefreshParts(*object.m_children[i]);
}

// Destruction

void Destroy(SceneObject& object) { World::Current().Doom(object); }
void Destroy(Component& part) { World::Current().Doom(part); }

void World::Doom(SceneObject& object)
{
    // A second call does nothing, and neither does one for a root, which has no parent.
    if (object.m_isDoomed || !object.m_parent)
        return;
    if (object.m_keeper)
        object.m_keeper->SiblingsChange();
    object.m_isDoomed = true;
    m_doomedObjects.push_back(object);
    // The whole subtree is halted now, while its last steps and deletion wait for RemoveDestroyed.
    HaltBelow(object, true);
}

void World::Doom(Component& part)
{
    if (std::exchange(part.m_isDoomed, true))
        return;
    m_doomedParts.push_back(part);
    Halt(part, true);
}

void World::Halt(Component& part, bool isHalted)
{
    // A doomed part can't be released: it stays halted even when isHalted is false.
    part.m_isHalted = isHalted || part.m_isDoomed;
    if (!part.m_isHalted)
        return;
    part.StopRoutines();
    part.CancelCalls();
}

void World::HaltBelow(SceneObject& object, bool isHalted)
{
    for (const Owned<Component>& part : object.m_parts)
        Halt(*part, isHalted);
    // Halting reaches every child, but releasing leaves out doomed ones, so everything below them
    // stays halted.
    for (const Owned<SceneObject>& child : object.m_children)
        if (isHalted || !child->m_isDoomed)
            HaltBelow(*child, isHalted);
}

void World::RemoveDestroyed()
{
    // Last steps may doom more, so this repeats until both queues stay empty. Each queue is
    // emptied before End runs, which leaves it free for the newcomers.
    while (!m_doomedObjects.empty() || !m_doomedParts.empty())
    {
        std::vector<SceneObject*> objects;
        std::vector<Component*> parts;
        for (const Ref<SceneObject>& object : std::exchange(m_doomedObjects, {}))
            if (object && !object->m_parent->IsDying())   // else it is removed with its ancestor
                objects.push_back(&*object);
        // A part of a dying object goes with that object and must not be listed a second time.
        for (const Ref<Component>& part : std::exchange(m_doomedParts, {}))
            if (part && !part->Here().IsDying())
                parts.push_back(&*part);
        End(objects, parts);
    }
}

void World::DestroyAll(SceneObject& root)
{
    // The root itself stays.
    for (const Ref<SceneObject>& child : root.Children())
        Destroy(*child);
    // Empties the queues entirely, so doomed objects under the other root go now too.
    RemoveDestroyed();
}

/// Runs StepDeactivate and StepDestroy where they are still due. Returns whether any StepDestroy ran.
bool World::TakeLastSteps(const std::vector<Component*>& parts)
{
    bool hasAny = false;
    // Every part is deactivated before the first StepDestroy runs.
    for (Component* part : parts)
        SetLive(*part, false);
    // Clearing m_isCreated keeps a further round from repeating StepDestroy, and a part without a
    // StepCreate gets none.
    for (Component* part : parts)
        if (std::exchange(part->m_isCreated, false))
        {
            hasAny = true;
            Guard("the destruction step failed", part, [&] { part->StepDestroy(); });
        }
    return hasAny;
}

void World::Collect(SceneObject& object, std::vector<SceneObject*>& objects)
{
    objects.push_back(&object);
    for (const Owned<SceneObject>& child : object.m_children)
        Collect(*child, objects);
}

/// Runs the last steps of everything that is destroyed, and only then nulls the references, so that a StepDestroy still
/// finds its neighbours. Objects that a step moves below them are destroyed too.
void World::End(const std::vector<SceneObject*>& roots, const std::vector<Component*>& singleParts)
{
    std::vector<SceneObject*> objects;
    std::vector<Component*> parts;
    // Collected anew until a round runs no StepDestroy. If a step moves another object below a
    // root, round 1 ends the first objects, round 2 the newcomer, and round 3 finds nothing due.
    do
    {
        objects.clear();
        for (SceneObject* root : roots)
            Collect(*root, objects);
        parts = singleParts;
        for (SceneObject* object : objects)
            for (const Owned<Component>& part : object->m_parts)
                parts.push_back(part.get());
    } while (TakeLastSteps(parts));

    // All parts and objects are forgotten before the first one is deleted.
    for (Component* part : parts)
        Forget(*part);
    for (SceneObject* object : objects)
        Forget(*object);

    // These parts leave objects that live on, so their owning entries are erased one by one. The
    // other parts go with their objects.
    for (Component* part : singleParts)
        std::erase_if(part->Here().m_parts, [&](const Owned<Component>& other) { return other.get() == part; });
    for (SceneObject* root : roots)
        root->Detach();   // also deletes it
}

// Searches

namespace
{
template<class Test>
void FindObjects(
    const std::vector<Ref<SceneObject>>& objects, bool wantsOne, Test test, std::vector<Ref<SceneObject>>& found)
{
    for (const Ref<SceneObject>& object : objects)
    {
        // An inactive object hides everything below it, even children that would match. Once one
        // match is enough and found, the remaining objects are passed over.
        if (!object->IsActiveInTree() || (wantsOne && !found.empty()))
            continue;
        if (test(*object))
            found.push_back(object);
        // A match doesn't end the descent, so a search for all finds a tagged object and its
        // tagged descendants, parents first.
        FindObjects(object->Children(), wantsOne, test, found);
    }
}

template<class Test> std::vector<Ref<SceneObject>> FindObjects(bool wantsOne, Test test)
{
    std::vector<Ref<SceneObject>> found;
    // The scene is searched before the staying objects, so its object wins when both have the same
    // name.
    FindObjects(World::Current().SceneRoot().Children(), wantsOne, test, found);
    FindObjects(World::Current().StayingRoot().Children(), wantsOne, test, found);
    return found;
}
}

Ref<SceneObject> FindObject(std::string_view name)
{
    auto found = FindObjects(true, [&](const SceneObject& object) { return object.Name == name; });
    return found.empty() ? nullptr : found[0];
}

Ref<SceneObject> FindByTag(std::string_view tag)
{
    auto found = FindObjects(true, [&](const SceneObject& object) { return object.Tag == tag; });
    return found.empty() ? nullptr : found[0];
}

std::vector<Ref<SceneObject>> FindAllByTag(std::string_view tag)
{
    return FindObjects(false, [&](const SceneObject& object) { return object.Tag == tag; });
}
}
