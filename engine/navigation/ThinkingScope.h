#pragma once

#include "engine/base/Global.h"

#include <memory>

namespace engine
{
/// A profiling scope that marks AI work, so that a tool can time it. Scopes may nest. Without a meter they do nothing.
class ThinkingScope
{
public:
    class IMeter
    {
    public:
        virtual ~IMeter() = default;
        virtual void Begin(const char* work) = 0;
        virtual void End() = 0;
    };
    static inline Global<std::shared_ptr<IMeter>> Meter;

    explicit ThinkingScope(const char* work)
    {
        if (*Meter)
            (*Meter)->Begin(work);
    }
    ~ThinkingScope()
    {
        if (*Meter)
            (*Meter)->End();
    }
    ThinkingScope(const ThinkingScope&) = delete;
    ThinkingScope& operator=(const ThinkingScope&) = delete;
};
}
