#pragma once

#include "engine/base/objects/Object.h"
#include "engine/scene/Routine.h"

#include <string>

namespace engine
{
class Collider;
class Component;
class FieldList;
class SceneObject;
class Services;
struct Contact;

namespace detail
{
/// The per-frame steps that a class overrides. A frame calls only those.
enum Steps : uint8_t
{
    HasPhysicsStep = 1,
    HasFrameStep = 2,
    HasLateStep = 4,
};

template<class T> constexpr uint8_t StepsOf();
}

/// A behaviour attached to a scene object. Its steps run in the order in which they are declared here. The components
/// of an object, and the objects of a tree, take each step in file order, parents first.
class Component : public Object
{
public:
    /// The scene object that it is attached to.
    SceneObject& Here() const { return *m_here; }
    bool IsAttached() const { return m_here; }   // Here() may be called

    bool SwitchedOn() const { return m_isSwitchedOn; }
    void SwitchOn(bool on);
    /// Switched on, and its object is active in the tree.
    bool IsLive() const { return m_isLive; }
    /// Returns whether it or its object was destroyed. It is removed at the end of the frame.
    bool IsDying() const { return m_isHalted; }

    /// Declares the fields that templates and scenes may set. An override calls its base class's first.
    virtual void Fields(FieldList& fields);
    /// Override it for dependencies that no Injected member can express, such as lists. Call the base class's.
    virtual void Inject(Services& services) {}

    virtual void StepCreate() {}   // once; parent, pose, fields and injected members are set
    virtual void StepActivate() {}   // each time it becomes live
    virtual void StepStart() {}   // once, while live, before its first physics, frame or late step
    virtual void StepPhysics() {}   // every 0.02 s of game time
    virtual void StepFrame() {}
    virtual void StepLate() {}   // after all frame steps, routines and tweens
    virtual void StepDeactivate() {}   // each time it stops being live
    virtual void StepDestroy() {}   // once, when StepCreate ran

    virtual void ContactBegan(const Contact& contact) {}
    virtual void ContactEnded(const Contact& contact) {}
    virtual void TriggerEntered(Collider& other) {}
    virtual void TriggerStayed(Collider& other) {}
    virtual void TriggerLeft(Collider& other) {}

    /// Starts a routine and runs it at once up to its first wait. It is stopped when the component is destroyed or its
    /// object deactivated. On an inactive object it is refused.
    Run RunRoutine(Routine routine);
    void StopRoutine(Run& run);
    void StopRoutines();

    /// Timers in game time; they never fire inside the call. They keep running while the object is inactive and end
    /// with the component.
    void CallAfter(double seconds, std::function<void()> action, const std::string& key = "");
    void CallEvery(double delay, double period, std::function<void()> action, const std::string& key = "");
    void CancelCalls(const std::string& key);
    void CancelCalls();
    bool IsCallPending(const std::string& key) const;

private:
    friend class SceneObject;
    friend class World;
    friend class Routines;

    SceneObject* m_here = nullptr;
    uint64_t m_order = 0;   // its place in the world's step lists
    uint8_t m_steps = 0;
    bool m_isSwitchedOn = true;
    bool m_isCreated = false;   // its creation step has begun
    bool m_isReady = false;   // its whole batch has run StepCreate, so it may become live
    bool m_isLive = false;
    bool m_isStarted = false;
    bool m_isDoomed = false;   // Destroy was called on this component
    bool m_isHalted = false;   // it or an ancestor is destroyed: only StepDeactivate and StepDestroy remain
    bool m_hasRuns = false;   // routines or timed calls
};

namespace detail
{
// Detects overridden steps: an override has another member pointer type than the base's, or is inaccessible from here.
template<class T> constexpr uint8_t StepsOf()
{
    using Step = void (Component::*)();
    uint8_t steps = HasPhysicsStep | HasFrameStep | HasLateStep;
    if constexpr (requires { requires std::is_same_v<decltype(&T::StepPhysics), Step>; })
        steps &= ~HasPhysicsStep;
    if constexpr (requires { requires std::is_same_v<decltype(&T::StepFrame), Step>; })
        steps &= ~HasFrameStep;
    if constexpr (requires { requires std::is_same_v<decltype(&T::StepLate), Step>; })
        steps &= ~HasLateStep;
    return steps;
}
}
}
