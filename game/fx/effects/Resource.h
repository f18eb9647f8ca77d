#pragma once

#include "engine/base/objects/Object.h"

#include <string>

namespace engine
{
class FieldList;
}

namespace KV
{
/// A row in the table of effects or sounds.
class Resource : public engine::Object
{
public:
    Resource() = default;
    Resource(int id, std::string path) : m_id(id), m_resource(std::move(path)) {}

    virtual void Fields(engine::FieldList& fields);

    int ID() const { return m_id; }
    const std::string& Name() const { return m_resource; }
    void SetName(std::string name) { m_resource = std::move(name); }
    /// The path in its bundle. That of an effect depends on the current quality and map.
    virtual std::string Path() const { return m_resource; }
    virtual void SetPath(std::string path) { SetName(std::move(path)); }
    /// A kind number; for an effect, its EffectTarget.
    int Type() const { return m_type; }
    void SetType(int type) { m_type = type; }

private:
    int m_id = -1;
    std::string m_resource;
    int m_type = 0;
};

class ShellResource final : public Resource
{
public:
    using Resource::Resource;
};
}
