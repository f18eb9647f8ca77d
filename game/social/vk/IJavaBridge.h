#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Static calls into the Java side of an Android build. It is bound only there.
class IJavaBridge
{
public:
    virtual ~IJavaBridge() = default;

    /// Listeners among the arguments may be called later, from any thread. A Java object is returned as a ValueMap of
    /// its fields.
    virtual engine::Value CallStatic(
        const std::string& javaClass, const std::string& method, const engine::ValueList& arguments) = 0;
};
}
