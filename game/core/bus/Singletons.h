#pragma once

#include "engine/base/Class.h"
#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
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
            engine::MakeObject("Temp Instance of " + name).template Add<T>();   // takes the place by itself
        }
        return **m_instance;
    }
    virtual void Init() {}

    void StepCreate() override
    {
        if (*m_instance && *m_instance != engine::Ref<T>(static_cast<T*>(this)))   // a look-up may have found this one
            return;
        m_instance = engine::Ref<T>(static_cast<T*>(this));
        Init();
    }

private:
    static inline engine::Global<engine::Ref<T>> m_instance;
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
        if (!*m_instance || *m_instance == engine::Ref<T>(static_cast<T*>(this)))   // a look-up may have found this one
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
