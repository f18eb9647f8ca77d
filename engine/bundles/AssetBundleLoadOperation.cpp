/*
 * Runs the operations that AssetBundleManager updates once per frame until they return false.
 * Download operations wait for a file or a request and then leave either an open bundle or an
 * error. Content operations poll the manager for that bundle and its dependencies, and call Begin
 * once when all of them are there.
 */
#include "engine/bundles/AssetBundleLoadOperation.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bundles/AssetBundleManager.h"

namespace engine
{
bool AssetBundleDownloadOperation::Update()
{
    if (!m_isDone && DownloadIsDone())
    {
        FinishDownload();
        // Set last, so that whoever sees IsDone also finds the bundle or the error in place.
        m_isDone = true;
    }
    return !m_isDone;
}

AssetBundleDownloadFileOperation::AssetBundleDownloadFileOperation(std::string name, std::string file)
    : AssetBundleDownloadOperation(std::move(name)),
      m_file(std::move(file)),
      m_opening(Bundle::OpenAsync(m_file))
{
}

void AssetBundleDownloadFileOperation::FinishDownload()
{
    assetBundle = m_opening.Result();
    if (!assetBundle)
        error = Format("failed to load assetBundle {0}.", assetBundleName);
}

AssetBundleDownloadWebRequestOperation::AssetBundleDownloadWebRequestOperation(
    std::string name, std::string url, const std::string& hash)
    : AssetBundleDownloadOperation(std::move(name)),
      m_url(std::move(url)),
      m_file(CacheFileOf(hash.empty() ? assetBundleName : hash))
{
    // Without a hash nothing tells whether a file under the bundle's name is current, so it is
    // downloaded each time.
    if (hash.empty() || !std::filesystem::exists(m_file))
        m_call = Send({.Url = m_url, .SaveTo = m_file.string() + ".part", .LongestTime = 0});
}

std::filesystem::path AssetBundleDownloadWebRequestOperation::CacheFileOf(const std::string& hash)
{
    return App::DataFolder() / "cache" / hash;
}

void AssetBundleDownloadWebRequestOperation::FinishDownload()
{
    if (m_call)
    {
        error = m_call->TransportError();
        if (!error.empty())
            return;
        // The download gets its final name only when it is complete. An interrupted one stays a
        // ".part" file and is not taken for a cached bundle.
        std::filesystem::rename(m_file.string() + ".part", m_file);
    }
    assetBundle = Bundle::Open(m_file);
    if (!assetBundle)
    {
        // A bad file left in the cache would be found by its hash and fail at each later load.
        // Once it is removed, the next load downloads it again.
        std::filesystem::remove(m_file);
        error = Format("{0} is not a valid asset bundle.", assetBundleName);
    }
}

template<class Base> bool AssetBundleContentOperation<Base>::Update()
{
    auto [bundle, error] = AssetBundleManager::GetLoadedAssetBundle(m_bundle);
    if (!error.empty())
    {
        Log::Error(error);
        m_hasNoBundle = true;
        return false;
    }
    // Neither a bundle nor an error means that something is still loading, so ask again next
    // frame.
    if (!bundle)
        return true;
    Begin(bundle->assetBundle);
    m_hasBegun = true;
    return false;
}

// Update is defined here and not in the header, so each base class in use has to be instantiated
// here.
template class AssetBundleContentOperation<AssetBundleLoadOperation>;
template class AssetBundleContentOperation<AssetBundleLoadAssetOperation>;

void AssetBundleLoadManifestOperation::Begin(const Ref<Bundle>& bundle)
{
    AssetBundleManager::SetManifest(AssetBundleManifest::Read(bundle));
}
}
