#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

#include <optional>
#include <vector>

namespace engine
{
class Services;

/// Whether a search looks at inactive objects too.
enum class Inactive
{
    Skip,
    Include,
};

enum class Keep
{
    World,   // keep the world transform
    Local,   // keep the local transform
};

/// A component that controls its object's position, such as a LayoutRect. An object has at most one.
class PlaceKeeper
{
public:
    /// Code has written the position.
    virtual void PositionWritten() = 0;
    /// The object has a new parent. With Keep::World its position is written next.
    virtual void ParentChanged(Keep keep) = 0;
    /// The object is added, removed, activated, deactivated or reordered among its siblings.
    virtual void SiblingsChange() = 0;

protected:
    ~PlaceKeeper() = default;
};

/// Where an instance of a template goes. What is left out stays as in the template.
struct Placement
{
    std::optional<Vec3> position = {};
    std::optional<Rotation> turn = {};
    Ref<class SceneObject> parent = {};   // position and turn are relative to it
};

/// A node of the scene tree with its transform. It owns its components and its children.
class SceneObject final : public Object
{
public:
    explicit SceneObject(std::string name = "");
    ~SceneObject() override;

    std::string Name;
    std::string Tag;
    int Layer = 0;

    bool IsActive() const { return m_isActive; }   // its own flag
    bool IsActiveInTree() const { return m_isActiveInTree; }   // it and all above it
    void SetActive(bool active);
    bool IsDying() const;   // it or something above it was destroyed
    bool IsStatic() const { return m_isStatic; }   // it must never move
    void SetStatic(bool isStatic) { m_isStatic = isStatic; }

    Ref<SceneObject> Parent() const;
    SceneObject& Root();
    /// Returns a copy without the dying ones, so a loop over it may destroy and reparent them.
    std::vector<Ref<SceneObject>> Children() const;
    int ChildCount() const;
    Ref<SceneObject> Child(int index) const;   // none beyond the end
    void SetParent(Ref<SceneObject> parent, Keep keep = Keep::World);
    int SiblingIndex() const;
    void MoveToIndex(int index);   // -1: behind all others
    bool IsBelow(const SceneObject& other) const;   // also true for itself

    Vec3 Position() const { return WorldPose().position; }
    Rotation Turn() const { return WorldPose().turn; }
    Vec3 Angles() const;   // pitch, yaw, roll in degrees
    Vec3 WorldScale() const { return WorldPose().scale; }
    Vec3 LocalPosition() const { return m_localPosition; }
    Rotation LocalTurn() const { return m_localTurn; }
    Vec3 LocalAngles() const;
    Vec3 LocalScale() const { return m_localScale; }
    void SetPosition(Vec3 position);
    void SetTurn(Rotation turn);
    void SetAngles(Vec3 angles);
    void SetPose(Vec3 position, Rotation turn);
    void SetLocalPosition(Vec3 position);
    void SetLocalTurn(Rotation turn);
    void SetLocalAngles(Vec3 angles);
    void SetLocalScale(Vec3 scale);

    Vec3 Forward() const { return Turn() * Vec3::Forward; }
    Vec3 Right() const { return Turn() * Vec3::Right; }
    Vec3 Up() const { return Turn() * Vec3::Up; }
    Vec3 ToWorld(Vec3 point) const;
    Vec3 ToLocal(Vec3 point) const;
    Vec3 DirectionToWorld(Vec3 direction) const { return Turn() * direction; }
    Vec3 DirectionToLocal(Vec3 direction) const { return Turn().Inverse() * direction; }
    void LookAt(Vec3 point, Vec3 up = Vec3::Up);
    /// A counter that grows whenever the object or an ancestor moves. Compare it with a stored copy to detect movement.
    uint32_t MoveCount() const
    {
        WorldPose();   // moves are only counted while the cached pose is clean
        return m_moves;
    }
    /// Like MoveCount, but it leaves out the moves of `ancestor` and above. Empty when that is not above the object.
    std::optional<uint64_t> MoveCountBelow(const SceneObject& ancestor) const
    {
        uint64_t moves = 0;
        for (const SceneObject* object = this; object; object = object->m_parent)
        {
            if (object == &ancestor)
                return moves;
            moves = std::max(moves, object->m_localMoves);
        }
        return {};
    }
    /// From now on, TrackedMoves() changes whenever the object or anything above it moves.
    void TrackMoves();
    static uint64_t TrackedMoves();

    // T is a class or an interface. The first three look at this object only.
    template<class T> Ref<T> Get() const;
    template<class T> std::vector<Ref<T>> GetAll() const;
    template<class T> T& GetOrAdd();
    /// These two start with the object itself and go depth first.
    template<class T> Ref<T> GetBelow(Inactive inactive) const;
    template<class T> std::vector<Ref<T>> AllBelow(Inactive inactive) const;
    /// Starts with the object itself; the nearest strict ancestor is Parent()->GetAbove.
    template<class T> Ref<T> GetAbove() const;
    /// Finds a descendant by a path such as "A/B/C". Inactive ones count.
    Ref<SceneObject> Find(std::string_view path) const;
    /// Visits every living child in order, without copying the list.
    template<class F> void ForEachChild(F function) const;

    /// Adds a component as a template would: injected, created, and activated if the object is active.
    template<class T> T& Add();
    /// Adds a component by its class name. Logs an error and returns null for an unknown one.
    Ref<Component> Add(std::string_view className);

    /// Visits every living component in order.
    template<class F> void ForEachPart(F function) const;

    void StayAcrossScenes();
    /// The services that it was made with.
    Services& TheServices() const;
    void SetServices(Services* services) { m_services = services; }

    // For object factories; these run no steps
    Component& Attach(Owned<Component> part, uint8_t steps);
    SceneObject& AttachChild(Owned<SceneObject> child);
    Owned<SceneObject> Detach();
    void SetKeeper(PlaceKeeper* keeper) { m_keeper = keeper; }
    PlaceKeeper* Keeper() const { return m_keeper; }
    PlaceKeeper* KeeperAbove() const { return m_parent ? m_parent->m_keeper : nullptr; }

private:
    friend class World;
    friend class Component;
    friend class Services;

    struct Pose
    {
        Vec3 position;
        Rotation turn;
        Vec3 scale{1, 1, 1};
    };
    const Pose& WorldPose() const { return m_isPoseOld ? UpdateWorldPose() : m_pose; }
    const Pose& UpdateWorldPose() const;
    void MovedLocally();
    void Moved();
    void SetActiveInTree();
    Component* AddPart(Owned<Object> (*make)(), uint8_t steps);   // null when it makes no component

    // What each move marks and each reader of a pose needs shares a cache line: from here to the pose's turn.
    alignas(64) std::vector<Owned<SceneObject>> m_children;
    uint32_t m_moves = 0;
    mutable bool m_isPoseOld = true;
    bool m_isActive = true;
    bool m_isActiveInTree = false;
    bool m_isDoomed = false;
    bool m_isStatic = false;
    bool m_isTracked = false;   // it or something below it
    bool m_hasWrittenAngles = false;
    mutable Pose m_pose;

    Vec3 m_localPosition;
    Rotation m_localTurn;
    Vec3 m_localScale{1, 1, 1};
    Vec3 m_writtenAngles;   // as last set, since Euler angles derived from a rotation can jump
    SceneObject* m_parent = nullptr;
    uint64_t m_localMoves = 0;

    std::vector<Owned<Component>> m_parts;
    Services* m_services = nullptr;   // null: inherited from the parent
    PlaceKeeper* m_keeper = nullptr;
};

/// Destroys the object and its descendants at the end of the frame. Until then its pose, children and components stay
/// usable. Destroying twice is harmless.
void Destroy(SceneObject& object);
void Destroy(Component& part);
inline void Destroy(const Ref<SceneObject>& object)
{
    if (object)
        Destroy(*object);
}

/// An empty object in the active scene.
SceneObject& MakeObject(std::string name = "", Ref<SceneObject> parent = {});

template<class F> void SceneObject::ForEachPart(F function) const
{
    for (size_t i = 0; i < m_parts.size(); ++i)   // the function may add components
        if (!m_parts[i]->m_isDoomed)
            function(*m_parts[i]);
}

template<class F> void SceneObject::ForEachChild(F function) const
{
    for (size_t i = 0; i < m_children.size(); ++i)
        if (!m_children[i]->m_isDoomed)
            function(*m_children[i]);
}

template<class T> Ref<T> SceneObject::Get() const
{
    for (const Owned<Component>& part : m_parts)
        if (!part->m_isDoomed)
            if (T* found = Cast<T>(part.get()))
                return found;
    return {};
}

template<class T> std::vector<Ref<T>> SceneObject::GetAll() const
{
    std::vector<Ref<T>> all;
    ForEachPart([&](Component& part) {
        if (T* found = Cast<T>(&part))
            all.push_back(found);
    });
    return all;
}

template<class T> Ref<T> SceneObject::GetBelow(Inactive inactive) const
{
    if (inactive == Inactive::Skip && !m_isActiveInTree)
        return {};
    if (Ref<T> found = Get<T>())
        return found;
    for (const Owned<SceneObject>& child : m_children)
        if (!child->m_isDoomed)
            if (Ref<T> found = child->GetBelow<T>(inactive))
                return found;
    return {};
}

template<class T> std::vector<Ref<T>> SceneObject::AllBelow(Inactive inactive) const
{
    std::vector<Ref<T>> all;
    if (inactive == Inactive::Skip && !m_isActiveInTree)
        return all;
    all = GetAll<T>();
    for (const Owned<SceneObject>& child : m_children)
        if (!child->m_isDoomed)
            for (Ref<T>& found : child->AllBelow<T>(inactive))
                all.push_back(std::move(found));
    return all;
}

template<class T> Ref<T> SceneObject::GetAbove() const
{
    for (const SceneObject* object = this; object; object = object->m_parent)
        if (Ref<T> found = object->Get<T>())
            return found;
    return {};
}

template<class T> T& SceneObject::Add()
{
    return static_cast<T&>(*AddPart([] { return Owned<Object>(new T()); }, detail::StepsOf<T>()));
}

template<class T> T& SceneObject::GetOrAdd()
{
    Ref<T> found = Get<T>();
    return found ? *found : Add<T>();
}
}
