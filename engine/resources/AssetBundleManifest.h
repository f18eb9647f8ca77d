#pragma once

#include "engine/base/Object.h"

#include <string>
#include <vector>

namespace engine
{
class Bundle;

/// Which bundles there are, as their packer wrote it down.
class AssetBundleManifest final : public Object
{
public:
    struct Entry
    {
        std::string name;
        std::string hash;   // of the file; two with the same one hold the same
        std::vector<std::string> dependencies;   // bundles that it can't be used without
    };

    /// None when this is no bundle with a manifest. Names that lead out of the bundles' folder are left out.
    static Ref<AssetBundleManifest> Read(const Ref<Bundle>& bundle);

    const std::vector<Entry>& Bundles() const { return m_bundles; }
    const Entry* Find(const std::string& name) const;
    /// Those too that its dependencies need.
    std::vector<std::string> AllDependencies(const std::string& name) const;

private:
    std::vector<Entry> m_bundles;   // in the order of the file
};
}
