#pragma once

#include "engine/base/Clock.h"
#include "engine/base/objects/Action.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepList.h"

namespace engine
{
class Routines;
class Tweens;

/// The scene tree of a program and the scheduling of its components' steps. The frame loop calls the stages; physics,
/// widgets and drawing run between them.
class World final : public Object
{
public:
    explicit World(Clock& clock);
    ~World() override;
    /// The one of the running program.
    static World& Current();
    static bool Exists();

    Clock& TheClock() { return m_clock; }
    Routines& TheRoutines() { return *m_routines; }
    Tweens& TheTweens() { return *m_tweens; }

    // Objects without a parent belong to one of these two hidden roots.
    SceneObject& SceneRoot() { return *m_sceneRoot; }
    SceneObject& StayingRoot() { return *m_stayingRoot; }

    /// Hooks at points of the frame that have no component step.
    Action<>& AtFrameStart() { return m_atFrameStart; }   // before physics: incoming data is delivered
    Action<>& AtFrameEnd() { return m_atFrameEnd; }   // after the late steps: outgoing data is sent

    // Stages of a frame
    void StartWaiting();
    void PhysicsSteps();   // calls every StepPhysics, before the bodies move
    void FrameSteps();
    void LateSteps();
    void RemoveDestroyed();

    /// Runs StepCreate, then StepActivate, of components that were just created and injected.
    void Created(const std::vector<Component*>& parts);
    void Doom(SceneObject& object);
    void Doom(Component& part);
    void DestroyAll(SceneObject& root);
    SceneObject& Adopt(Owned<SceneObject> object, SceneObject& parent);

    /// Runs a function and logs its exception. Returns whether it finished without one.
    template<class F> static bool Guard(const char* doing, const Object* about, F step)
    {
        try
        {
            step();
            return true;
        }
        catch (...)
        {
            LogFailure(doing, about);
            return false;
        }
    }

private:
    friend class Component;
    friend class SceneObject;

    static void LogFailure(const char* doing, const Object* about);
    void Refresh(Component& part);   // activates or deactivates it after a change above it
    void RefreshBelow(SceneObject& object);
    void RefreshParts(SceneObject& object);
    void HaltBelow(SceneObject& object, bool halted);
    void Halt(Component& part, bool halted);
    void SetLive(Component& part, bool isLive);
    void List(Component& part, bool isListed);
    bool TakeLastSteps(const std::vector<Component*>& parts);
    static void Collect(SceneObject& object, std::vector<SceneObject*>& objects);
    void End(const std::vector<SceneObject*>& roots, const std::vector<Component*>& singleParts);
    void Walk(StepList& list, const char* doing, void (Component::*step)());

    Clock& m_clock;
    std::unique_ptr<Routines> m_routines;
    std::unique_ptr<Tweens> m_tweens;
    Owned<SceneObject> m_sceneRoot;
    Owned<SceneObject> m_stayingRoot;

    uint64_t m_lastOrder = 0;
    StepList m_waitingForStart;   // in the order of their creation steps
    StepList m_withPhysicsStep;   // these three in the order of their start steps
    StepList m_withFrameStep;
    StepList m_withLateStep;
    Action<> m_atFrameStart;
    Action<> m_atFrameEnd;
    std::vector<Ref<SceneObject>> m_doomedObjects;
    std::vector<Ref<Component>> m_doomedParts;
};

/// The clock of the running program.
Clock& Time();

// Searches in the whole scene, in its order
Ref<SceneObject> FindObject(std::string_view name);   // active ones
Ref<SceneObject> FindByTag(std::string_view tag);
std::vector<Ref<SceneObject>> FindAllByTag(std::string_view tag);

template<class T> Ref<T> FindFirst(Inactive inactive)
{
    for (SceneObject* root : {&World::Current().SceneRoot(), &World::Current().StayingRoot()})
        if (Ref<T> found = root->GetBelow<T>(inactive))
            return found;
    return {};
}

template<class T> std::vector<Ref<T>> FindAll(Inactive inactive)
{
    std::vector<Ref<T>> all = World::Current().SceneRoot().AllBelow<T>(inactive);
    for (Ref<T>& found : World::Current().StayingRoot().AllBelow<T>(inactive))
        all.push_back(std::move(found));
    return all;
}
}
