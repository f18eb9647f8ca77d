#pragma once

#include "engine/base/objects/Object.h"

#include <string>
#include <vector>

namespace engine
{
class FieldList;
class InjectedBase;
class Json;

/// Shared data that is loaded from a file. It may hold run-time state, which is never written back.
class Asset : public Object
{
public:
    std::string AssetName;

    /// Declares the serialised fields. An override calls its base class's first.
    virtual void Fields(FieldList& fields) {}
    /// Runs once, when the asset was read for the first time.
    virtual void StepLoad() {}

    /// Where it was loaded from; empty for one made by code.
    const std::string& AssetPath() const { return m_assetPath; }

private:
    friend class Services;
    friend class AssetCache;

    std::string m_assetPath;
    std::vector<InjectedBase*> m_injected;   // members that a container can fill
};
}
