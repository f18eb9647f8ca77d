#include "game/data/bundles/AssetBundleDownloader.h"

#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/bundles/AssetBundleManifest.h"
#include "engine/bundles/Bundle.h"
#include "engine/bundles/BundlePacker.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;
namespace fs = std::filesystem;

namespace KV
{
namespace
{
std::optional<Json> ReadSizes(const std::string& file)
{
    std::optional<std::string> text = ReadFile(file);
    return text ? std::optional(Json::Parse(*text).value_or(Json())) : std::nullopt;
}
}

void AssetBundleDownloader::StepCreate()
{
    AssetBundleDownloaderAbstract::StepCreate();
    m_assetsPath = App::DataFolder() / "assets";
    m_basePath = m_assetsPath + "/" + bundlePlatform;
    fs::create_directories(m_basePath);
}

void AssetBundleDownloader::StepStart() { RunRoutine(Begin()); }

Routine AssetBundleDownloader::Begin()
{
    Log::Info("[AssetBundleDownloader] Start");
    Routine check = CheckLocalStore();
    co_await check;
    Routine manifest = LoadRemoteManifest();
    co_await manifest;

    if (!m_remoteBundles)
    {
        m_isDone = m_isLocalAssetsGood;
        if (!m_isDone)
            GameData::CriticalError("Can't download game assets.");
        co_return;
    }
    bool isOld = RemoveDropped() || !m_isLocalAssetsGood;
    for (const Bundleinfo& bundle : *m_remoteBundles)
    {
        const std::string file = FileOf(bundle.bundleName);
        const bool isListed = IsStored(bundle);   // an interrupted run may have stored it without the manifest
        if (isListed || (!bundle.hash.empty() && BundleHash(file) == bundle.hash))
            m_storedBytes += int64_t(fs::file_size(file));
        else
            Download(bundle, file);
        isOld |= !isListed;
    }
    if (isOld)
        DownloadManifestsLast(FileOf(bundlePlatform));
    BeginDownloads();
}

bool AssetBundleDownloader::IsStored(const Bundleinfo& bundle) const
{
    return std::ranges::any_of(m_localBundles, [&](const Bundleinfo& local) { return local.IsSame(bundle); });
}

/// Deletes what the server no longer lists, also what interrupted runs have left.
bool AssetBundleDownloader::RemoveDropped()
{
    std::set<fs::path> listed{FileOf(bundlePlatform), FileOf(bundlePlatform) + ".json"};
    for (const Bundleinfo& bundle : *m_remoteBundles)
        listed.insert(FileOf(bundle.bundleName));
    std::set<fs::path, std::greater<>> stored;   // what a folder holds comes before it
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(m_basePath))
        stored.insert(entry.path());
    bool hasRemoved = false;
    std::error_code isFullFolder;
    for (const fs::path& path : stored)
        hasRemoved |= !listed.contains(path) && fs::remove(path, isFullFolder);
    return hasRemoved;
}

Routine AssetBundleDownloader::CheckLocalStore()
{
    std::string file = FileOf(bundlePlatform);
    Ref<AssetBundleManifest> manifest = fs::exists(file) ? AssetBundleManifest::Read(Bundle::Open(file)) : nullptr;
    if (!manifest)
        co_return;
    std::optional<Json> sizes = ReadSizes(file + ".json");
    if (!sizes)
        Log::Warning("JSON manifest does not exist. Skipping bundles size checking.");
    std::vector<Run> checks;
    for (const AssetBundleManifest::Entry& entry : manifest->Bundles())
        checks.push_back(RunRoutine(CheckBundle(entry.name, entry.hash, sizes ? SizeOf(*sizes, entry.name) : 0)));
    for (const Run& check : checks)
        co_await check;
    m_isLocalAssetsGood = m_localBundles.size() == manifest->Bundles().size();
}

Routine AssetBundleDownloader::CheckBundle(std::string name, std::string hash, int64_t size)
{
    std::string file = FileOf(name);
    if (!fs::exists(file))
    {
        Log::Warning(Format("Local bundle does not exist: '{0}'", name));
        co_return;
    }
    int64_t length = int64_t(fs::file_size(file));
    if (size > 0 && length != size)
    {
        Log::Warning(Format("Loaded bundle size not equal required in JSON manifest: '{0}' ({1}), requred size: {2}",
            name, length, size));
        co_return;
    }
    BundleOpening opening = Bundle::OpenAsync(file);
    co_await Until(opening);
    if (opening.Result())
        m_localBundles.push_back({name, file, hash, length});
    else
        Log::Warning(Format("Test load local bundle failed! '{0}'", name));
}
}
