#pragma once

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Class.h"
#include "engine/scene/World.h"

namespace KV
{
/// A singleton component that is found or created on first use.
template<class T> class NodeSingleton : public engine::Component
{
public:
    static T& instance()
    {
        if (!*m_instance)
            m_instance = engine::FindFirst<T>(engine::Inactive::Skip);
        if (!*m_instance)
        {
            std::string name = engine::Class::Of<T>().FullName();
            engine::Log::Info("No instance of " + name + ", a temporary one is created.");
            engine::MakeObject("Temp Instance of " + name).template Add<T>();
        }
        if (NodeSingleton& found = **m_instance; !std::exchange(found.m_isInited, true))
            found.Init();
        return **m_instance;
    }
    /// Called once, on the component that becomes the instance.
    virtual void Init() {}

    void StepCreate() override
    {
        if (!*m_instance)
            m_instance = engine::Ref<T>(static_cast<T*>(this));
        instance();
    }

private:
    static inline engine::Global<engine::Ref<T>> m_instance;
    bool m_isInited = false;
};

/// A singleton component. A second instance destroys its own object.
template<class T> class SingletonNodeBehaviour : public engine::Component
{
public:
    /// Logs an error and returns null when there is no instance.
    static engine::Ref<T> Instance()
    {
        if (!*m_instance)
            m_instance = engine::FindFirst<T>(engine::Inactive::Skip);
        if (!*m_instance)
            engine::Log::Error(
                engine::Format("_instance of type({0}) do not exist", engine::Class::Of<T>().FullName()));
        return *m_instance;
    }

    void StepCreate() override
    {
        if (!*m_instance ||
            *m_instance == engine::Ref<T>(static_cast<T*>(this)))   // Instance() may have found it before
        {
            m_instance = engine::Ref<T>(static_cast<T*>(this));
            return;
        }
        engine::Log::Error(engine::Format("_instance for type({0}) already exis. {1} Destroyed (Duplicate)",
            engine::Class::Of<T>().FullName(), Here().Name));
        engine::Destroy(Here());
    }
    void StepDestroy() override
    {
        if (*m_instance == engine::Ref<T>(static_cast<T*>(this)))
            m_instance = engine::Ref<T>();
    }

private:
    static inline engine::Global<engine::Ref<T>> m_instance;
};
}
