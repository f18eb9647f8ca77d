#pragma once

#include "engine/base/objects/Object.h"

#include <string>
#include <vector>

namespace engine
{
class Bundle;

/// The list of bundles that the packer wrote.
class AssetBundleManifest final : public Object
{
public:
    struct Entry
    {
        std::string name;
        std::string hash;   // of the file's content
        std::vector<std::string> dependencies;   // the bundles that it needs directly
    };

    /// Returns null when the bundle holds no manifest, or one that is too long. An entry is dropped when its name, its
    /// hash or a dependency would lead out of the folder.
    static Ref<AssetBundleManifest> Read(const Ref<Bundle>& bundle);

    const std::vector<Entry>& Bundles() const { return m_bundles; }
    const Entry* Find(const std::string& name) const;
    /// Returns the direct and indirect dependencies.
    std::vector<std::string> AllDependencies(const std::string& name) const;

private:
    std::vector<Entry> m_bundles;   // in the order of the file
};
}
