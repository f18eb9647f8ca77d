#pragma once

#include "engine/base/Object.h"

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
    virtual void Fields(engine::FieldList& fields);

    int ID() const { return m_id; }
    const std::string& Name() const { return m_resource; }
    /// Where it lies in its bundle now: some look different with quality and map.
    virtual std::string Path() const { return m_resource; }

private:
    int m_id = -1;
    std::string m_resource;
};
}
