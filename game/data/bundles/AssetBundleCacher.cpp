/*
 * Queues a download for each listed bundle whose content is not in the cache yet; the inherited
 * StepFrame then fetches them.
 */
#include "game/data/bundles/AssetBundleCacher.h"

#include "engine/bundles/AssetBundleLoadOperation.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
Routine AssetBundleCacher::Begin()
{
    Routine manifest = LoadRemoteManifest();
    co_await manifest;
    if (!m_remoteBundles)
        co_return GameData::CriticalError("Can't download game assets.");

    std::set<std::string> hashes;   // bundles of equal content share one file
    for (const Bundleinfo& bundle : *m_remoteBundles)
    {
        const std::filesystem::path file = AssetBundleDownloadWebRequestOperation::CacheFileOf(bundle.hash);
        // The hash is noted first, so of two bundles with equal content only the first is queued.
        if (hashes.insert(bundle.hash).second && !std::filesystem::exists(file))
            Download(bundle, file);
    }
    BeginDownloads();
}
}
