#include "engine/bundles/AssetBundleManifest.h"

#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "engine/bundles/Bundle.h"

namespace engine
{
namespace
{
bool StaysBelowItsFolder(const std::string& name)
{
    for (const std::string& part : Split(name, "/"))
        if (part.empty() || part == "." || part == "..")
            return false;
    return name.find('\\') == std::string::npos;
}
}

Ref<AssetBundleManifest> AssetBundleManifest::Read(const Ref<Bundle>& bundle)
{
    std::optional<std::string> text = bundle ? bundle->Read("AssetBundleManifest.json") : std::nullopt;
    std::optional<Json> json = text ? Json::Parse(*text) : std::nullopt;
    if (!json || !json->IsObject())
        return {};

    Ref<AssetBundleManifest> manifest = New<AssetBundleManifest>();
    for (const auto& [name, about] : json->Members())
    {
        const std::string& hash = about["hash"].Text();   // it names the bundle's file in the cache
        if (!StaysBelowItsFolder(name) || (!hash.empty() && !StaysBelowItsFolder(hash)))
        {
            Log::Warning("the manifest has a bundle whose name or hash is no safe file name: " + name);
            continue;
        }
        Entry& entry = manifest->m_bundles.emplace_back(name, hash);
        for (const Json& dependency : about["dependencies"].Items())
            entry.dependencies.push_back(dependency.Text());
    }
    return manifest;
}

const AssetBundleManifest::Entry* AssetBundleManifest::Find(const std::string& name) const
{
    auto found = std::ranges::find(m_bundles, name, &Entry::name);
    return found == m_bundles.end() ? nullptr : &*found;
}

std::vector<std::string> AssetBundleManifest::AllDependencies(const std::string& name) const
{
    std::vector<std::string> all{name};
    for (size_t i = 0; i < all.size(); ++i)
        if (const Entry* entry = Find(all[i]))
            for (const std::string& dependency : entry->dependencies)
                if (std::ranges::find(all, dependency) == all.end())
                    all.push_back(dependency);
    all.erase(all.begin());
    return all;
}
}
