/*
 * Reads the list of bundles from the JSON file inside the manifest's bundle and answers questions
 * about it. Read checks each entry before it is stored, and the list doesn't change afterwards.
 * Find looks up one bundle, and AllDependencies uses it to follow dependencies to their end.
 */
#include "engine/bundles/AssetBundleManifest.h"

#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundlePacker.h"

namespace engine
{
namespace
{
constexpr size_t mostBundles = 500;   // ten times as many as the game has
}

Ref<AssetBundleManifest> AssetBundleManifest::Read(const Ref<Bundle>& bundle)
{
    std::optional<std::string> text = bundle ? bundle->Read("AssetBundleManifest.json") : std::nullopt;
    std::optional<Json> json = text ? Json::Parse(*text) : std::nullopt;
    if (!json || !json->IsObject())
        return {};
    if (json->Count() > mostBundles)
    {
        Log::Error("the manifest has more than " + std::to_string(mostBundles) + " bundles");
        return {};
    }

    Ref<AssetBundleManifest> manifest = New<AssetBundleManifest>();
    for (const auto& [name, about] : json->Members())
    {
        Entry entry{name, about["hash"].Text()};   // the hash names the bundle's file in the cache
        for (const Json& dependency : about["dependencies"].Items())
            entry.dependencies.push_back(dependency.Text());
        // These texts become parts of file paths: the name follows the base address and the hash
        // names the cached file. An empty hash is allowed and means that the bundle isn't cached.
        if (IsFileName(name) && (entry.hash.empty() || IsFileName(entry.hash)) &&
            entry.dependencies.size() <= mostBundles && std::ranges::all_of(entry.dependencies, IsFileName))
            manifest->m_bundles.push_back(std::move(entry));
        else
            Log::Warning("the manifest has a bundle whose name, hash or dependency is no safe file name: " + name);
    }
    return manifest;
}

const AssetBundleManifest::Entry* AssetBundleManifest::Find(const std::string& name) const
{
    // The pointer leads into m_bundles, so it is valid only as long as the manifest lives.
    auto found = std::ranges::find(m_bundles, name, &Entry::name);
    return found == m_bundles.end() ? nullptr : &*found;
}

std::vector<std::string> AssetBundleManifest::AllDependencies(const std::string& name) const
{
    // The list is also the queue of bundles still to visit. If a needs b and c, and b needs c, it
    // grows to a, b, c and the result is b, c. Starting with the name itself keeps a circle of
    // dependencies from listing it or running forever.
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
