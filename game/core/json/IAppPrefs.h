#pragma once

#include "engine/base/text/Json.h"

#include <string>
#include <vector>

namespace KV
{
/// Reads a document value by value. Keys are paths such as "response/0/uid", relative to the open group; what is
/// missing or can't be converted gives the caller's default.
class IAppPrefs
{
public:
    virtual ~IAppPrefs() = default;

    virtual std::vector<std::string> ChildGroups() const = 0;   // members that are objects or lists
    virtual std::vector<std::string> ChildKeys() const = 0;   // all other members
    virtual std::string Group() const = 0;
    virtual void BeginGroup(const std::string& prefix) = 0;
    /// Closes the last part of the group path, so BeginGroup("a/b") needs two calls.
    virtual void EndGroup() = 0;
    virtual bool Contains(const std::string& key) const = 0;

    virtual const engine::Json& Value(const std::string& key) const = 0;   // a Null when there is none
    virtual bool ValueBool(const std::string& key, bool fallback) const = 0;
    virtual std::string ValueString(const std::string& key, const std::string& fallback) const = 0;
    virtual int ValueInt(const std::string& key, int fallback) const = 0;
    virtual int64_t ValueLong(const std::string& key, int64_t fallback) const = 0;
    virtual float ValueFloat(const std::string& key, float fallback) const = 0;
    virtual double ValueDouble(const std::string& key, double fallback) const = 0;
    virtual std::vector<engine::Json> ValueObjectList(
        const std::string& key, std::vector<engine::Json> fallback = {}) const = 0;
    virtual engine::Json ValueObjectDict(
        const std::string& key, engine::Json fallback = engine::Json::Object()) const = 0;
};
}
