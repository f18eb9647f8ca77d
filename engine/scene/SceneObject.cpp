/*
 * Keeps the scene tree, its transforms and the components on its nodes. Local values are the
 * source of truth; world poses are cached, marked dirty down the subtree by a move and recomputed
 * on the next read. Tree changes go through Detach and AttachChild, which handle ownership and
 * movement but run no steps, so SetParent adds the notices to the place keeper and the world.
 * Dying objects stay in the child lists until they are removed, and the queries here skip them.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Making.h"
#include "engine/scene/inject/Services.h"

namespace engine
{
namespace
{
// Each thread counts for itself, so stamps can be compared only among objects that were moved on
// the same thread.
thread_local constinit uint64_t lastMove = 0;
thread_local constinit uint64_t lastTrackedMove = 0;

Vec3 InFullTurn(Vec3 angles) { return {Repeat(angles.x, 360), Repeat(angles.y, 360), Repeat(angles.z, 360)}; }

Vec3 Divided(Vec3 v, Vec3 by)
{
    // An axis with scale 0 gives 0 instead of infinity or NaN: {4, 6, 2} by {2, 0, 1} is {2, 0,
    // 2}.
    auto part = [](float x, float d) { return d == 0 ? 0 : x / d; };
    return {part(v.x, by.x), part(v.y, by.y), part(v.z, by.z)};
}
}

SceneObject::SceneObject(std::string name) : Name(std::move(name)) {}

SceneObject::~SceneObject() {}

// The tree

Ref<SceneObject> SceneObject::Parent() const
{
    // The world's two roots are hidden from callers.
    return m_parent && m_parent->m_parent ? Ref<SceneObject>(m_parent) : Ref<SceneObject>();
}

SceneObject& SceneObject::Root()
{
    SceneObject* object = this;
    while (object->m_parent && object->m_parent->m_parent)
        object = object->m_parent;
    return *object;
}

bool SceneObject::IsDying() const
{
    // Destroying marks an object but not its descendants, so the whole path upwards has to be
    // looked at.
    for (const SceneObject* object = this; object; object = object->m_parent)
        if (object->m_isDoomed)
            return true;
    return false;
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    const SceneObject* object = this;
    while (object && object != &other)
        object = object->m_parent;
    return object;
}

std::vector<Ref<SceneObject>> SceneObject::Children() const
{
    std::vector<Ref<SceneObject>> children;
    // The child's own flag decides here, not IsDying, so a dying object still lists its children.
    for (const Owned<SceneObject>& child : m_children)
        if (!child->m_isDoomed)
            children.push_back(child.get());
    return children;
}

int SceneObject::ChildCount() const
{
    return int(std::ranges::count_if(m_children, [](const Owned<SceneObject>& child) { return !child->m_isDoomed; }));
}

Ref<SceneObject> SceneObject::Child(int index) const
{
    // The index drops only at living children: in A, dying B, C, index 1 gives C. A negative index
    // gives none.
    for (const Owned<SceneObject>& child : m_children)
        if (!child->m_isDoomed && index-- == 0)
            return child.get();
    return {};
}

int SceneObject::SiblingIndex() const
{
    int index = 0;
    if (m_parent)
        for (const Owned<SceneObject>& sibling : m_parent->m_children)
        {
            // An object without a parent has index 0, and dying siblings before this one don't
            // count.
            if (sibling.get() == this)
                return index;
            index += !sibling->m_isDoomed;
        }
    return index;
}

void SceneObject::MoveToIndex(int index)
{
    if (!m_parent)
        return;
    SceneObject& parent = *m_parent;
    Owned<SceneObject> self = Detach();
    auto place = parent.m_children.begin();
    // The object is already detached, so the index counts its living siblings without it. In A,
    // dying B, C, index 1 passes A and then B, and inserts before C. An index of -1 or beyond the
    // count runs to the end.
    while (place != parent.m_children.end() && (index != 0 || (*place)->m_isDoomed))
        index -= !(*place++)->m_isDoomed;
    m_parent = &parent;
    parent.m_children.insert(place, std::move(self));
    if (m_keeper)
        m_keeper->SiblingsChange();
}

Owned<SceneObject> SceneObject::Detach()
{
    // The object must have a parent. The caller takes over ownership, and dropping the result
    // destroys the object.
    auto& siblings = m_parent->m_children;
    auto place = std::ranges::find(siblings, this, &Owned<SceneObject>::get);
    Owned<SceneObject> self = std::move(*place);
    siblings.erase(place);
    m_parent = nullptr;
    return self;
}

SceneObject& SceneObject::AttachChild(Owned<SceneObject> child)
{
    child->m_parent = this;
    m_children.push_back(std::move(child));
    SceneObject& attached = *m_children.back();
    // Everything above a tracked object must be tracked too, and the new ancestors may not be yet.
    if (attached.m_isTracked)
        TrackMoves();
    // The local values are the same, but the new parent changes the world pose, so this counts as
    // a move.
    attached.MovedLocally();
    return attached;
}

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep)
{
    World& world = World::Current();
    // Without a parent the object goes to the top of the tree that it is in, so one that stays
    // across scenes goes on staying.
    SceneObject* above = parent ? &*parent : IsBelow(world.StayingRoot()) ? &world.StayingRoot() : &world.SceneRoot();
    if (!m_parent || above == m_parent || above->IsBelow(*this))
        return;   // a root, no change, or a cycle
    // Both depend on the old ancestors, so they are read before the object is detached.
    Pose pose = WorldPose();
    bool wasDying = IsDying();
    // This notice goes out while the old parent is still set; ParentChanged follows once the new
    // one is.
    if (m_keeper)
        m_keeper->SiblingsChange();
    above->AttachChild(Detach());
    if (m_keeper)
        m_keeper->ParentChanged(keep);
    if (keep == Keep::World)
    {
        SetPose(pose.position, pose.turn);
        // A world scale of 6 below a parent with scale 2 becomes a local scale of 3. Where the
        // parent's scale is 0, the old size can't be kept and the local scale becomes 0.
        SetLocalScale(Divided(pose.scale, above->WorldScale()));
    }
    if (IsDying() != wasDying)
        world.HaltBelow(*this, !wasDying);   // it left a tree that is being destroyed, or came into one
    // The refresh comes after the pose is written, so whatever it sets off sees the final
    // transform.
    world.RefreshBelow(*this);
}

void SceneObject::StayAcrossScenes()
{
    SceneObject& root = World::Current().StayingRoot();
    if (!IsBelow(root))
        SetParent(root);
}

void SceneObject::SetActive(bool active)
{
    // The keeper is told before the flag changes, and only if it does change.
    if (m_keeper && active != m_isActive)
        m_keeper->SiblingsChange();
    m_isActive = active;
    // An object without a parent just records the flag.
    if (m_parent)
        World::Current().RefreshBelow(*this);
}

/// Writes the flags of the whole subtree before any step runs, so that every step reads them right.
void SceneObject::SetActiveInTree()
{
    // The parent's flag must be right already, so the walk goes from the top down.
    m_isActiveInTree = m_isActive && (!m_parent || m_parent->m_isActiveInTree);
    for (const Owned<SceneObject>& child : m_children)
        child->SetActiveInTree();
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const
{
    size_t end = path.find('/');
    std::string_view name = path.substr(0, end);
    // The first living child with the name is the only one searched. Given two children named A,
    // "A/B" isn't found if just the second has a B.
    for (const Owned<SceneObject>& child : m_children)
        if (child->Name == name && !child->m_isDoomed)
            return end == std::string_view::npos ? Ref<SceneObject>(child.get()) : child->Find(path.substr(end + 1));
    return {};
}

// The transform

const SceneObject::Pose& SceneObject::UpdateWorldPose() const
{
    m_pose = {m_localPosition, m_localTurn, m_localScale};
    if (m_parent)
    {
        // Reading the parent's pose first cleans all dirty ancestors. That keeps the rule on which
        // Moved relies: nothing below a dirty object is clean.
        const Pose& above = m_parent->WorldPose();
        // For a parent at x = 10 with scale 2 and no turn, a local x of 1 lands at 10 + 2 * 1 =
        // 12.
        m_pose = {above.position + above.turn * (above.scale * m_localPosition), above.turn * m_localTurn,
            above.scale * m_localScale};
    }
    m_isPoseOld = false;
    return m_pose;
}

/// Stamps the object from a global counter, so that the newest stamp along a path reveals any change on it.
void SceneObject::MovedLocally()
{
    // The stamp is taken here and not in Moved, which returns early on a dirty pose and would miss
    // repeated moves between two reads.
    m_localMoves = ++lastMove;
    if (m_isTracked)
        lastTrackedMove = lastMove;
    Moved();
}

void SceneObject::TrackMoves()
{
    // The walk can stop at the first tracked object, since everything above that is tracked
    // already.
    for (SceneObject* object = this; object && !object->m_isTracked; object = object->m_parent)
        object->m_isTracked = true;
}

uint64_t SceneObject::TrackedMoves() { return lastTrackedMove; }

/// Marks the world pose as dirty. The descendants of a dirty object are dirty already, so the walk ends there.
void SceneObject::Moved()
{
    if (m_isPoseOld)
        return;
    m_isPoseOld = true;
    ++m_moves;
    for (const Owned<SceneObject>& child : m_children)
        child->Moved();
}

Vec3 SceneObject::Angles() const
{
    // Below an unturned parent, world and local angles are the same, so the caller gets back the
    // angles as written instead of derived ones.
    bool isLocal = !m_parent || m_parent->Turn() == Rotation();
    return isLocal ? LocalAngles() : Turn().Angles();
}

Vec3 SceneObject::LocalAngles() const { return m_hasWrittenAngles ? m_writtenAngles : m_localTurn.Angles(); }

void SceneObject::SetLocalPosition(Vec3 position)
{
    if (position == m_localPosition)
        return;
    m_localPosition = position;
    MovedLocally();
    if (m_keeper)
        m_keeper->PositionWritten();
}

void SceneObject::SetLocalTurn(Rotation turn)
{
    if (turn == m_localTurn)
        return;
    m_localTurn = Normalised(turn);
    // Written angles describe the turn they were set with, so a new turn makes them invalid.
    m_hasWrittenAngles = false;
    MovedLocally();
}

void SceneObject::SetLocalAngles(Vec3 angles)
{
    SetLocalTurn(Rotation::FromAngles(angles));
    // These lines must follow SetLocalTurn, which drops the written angles. They also run when the
    // turn is unchanged, because different angles can give the same turn.
    m_writtenAngles = InFullTurn(angles);
    m_hasWrittenAngles = true;
}

void SceneObject::SetLocalScale(Vec3 scale)
{
    if (scale == m_localScale)
        return;
    m_localScale = scale;
    MovedLocally();
}

void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position); }

void SceneObject::SetTurn(Rotation turn) { SetLocalTurn(m_parent ? m_parent->Turn().Inverse() * turn : turn); }

void SceneObject::SetAngles(Vec3 angles)
{
    if (!m_parent || m_parent->Turn() == Rotation())
        SetLocalAngles(angles);
    else
        SetTurn(Rotation::FromAngles(angles));
}

void SceneObject::SetPose(Vec3 position, Rotation turn)
{
    SetPosition(position);
    SetTurn(turn);
}

Vec3 SceneObject::ToWorld(Vec3 point) const
{
    const Pose& pose = WorldPose();
    return pose.position + pose.turn * (pose.scale * point);
}

Vec3 SceneObject::ToLocal(Vec3 point) const
{
    const Pose& pose = WorldPose();
    // Undoes ToWorld in reverse order: position, turn, then scale. On an axis with scale 0 the
    // result is 0.
    return Divided(pose.turn.Inverse() * (point - pose.position), pose.scale);
}

void SceneObject::LookAt(Vec3 point, Vec3 up) { SetTurn(Rotation::Facing(point - Position(), up)); }

// Components

Component& SceneObject::Attach(Owned<Component> part, uint8_t steps)
{
    part->m_here = this;
    part->m_steps = steps;
    m_parts.push_back(std::move(part));
    return *m_parts.back();
}

Ref<Component> SceneObject::Add(std::string_view className)
{
    const Creatable* creatable = Creatable::Find(className);
    Component* part = creatable ? AddPart(creatable->make, creatable->steps) : nullptr;
    if (!part)
        Log::Error("there is no component " + std::string(className), this);
    return part;
}

Component* SceneObject::AddPart(Owned<Object> (*make)(), uint8_t steps)
{
    InjectionNotes notes;
    Owned<Object> made = make();
    Component* part = Cast<Component>(made.get());
    if (!part)
        return nullptr;
    // Ownership is released only after the cast has succeeded; until then `made` still destroys an
    // object that is no component.
    made.release();
    // The component is attached before it is made ready, so it knows its object by then.
    Attach(Owned<Component>(part), steps);
    Making making(TheServices());
    making.Add(*part, notes.Take());
    making.Finish();
    return part;
}

Services& SceneObject::TheServices() const
{
    // The nearest services on the path upwards win; without any, the active ones serve.
    for (const SceneObject* object = this; object; object = object->m_parent)
        if (object->m_services)
            return *object->m_services;
    return Services::Active();
}

SceneObject& MakeObject(std::string name, Ref<SceneObject> parent)
{
    SceneObject& above = parent ? *parent : World::Current().SceneRoot();
    return World::Current().Adopt(MakeOwned<SceneObject>(std::move(name)), above);
}
}
