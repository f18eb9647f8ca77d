/*
 * Brings the platform's folder in line with the server's manifest. Begin checks the stored files,
 * loads the remote manifest, deletes what is no longer listed and queues the bundles whose hash
 * differs; the inherited StepFrame then downloads them. Without a manifest, a complete local store
 * is enough to finish, and otherwise a critical error is raised. StepCreate has to run before
 * Begin, since it sets the folder that FileOf builds on.
 */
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
    // An unreadable file gives none, but broken JSON gives an empty Json, so the check goes on
    // with unknown sizes.
    return text ? std::optional(Json::Parse(*text).value_or(Json())) : std::nullopt;
}

/// Returns whether the file is the one that a manifest lists. Only its own hash tells: another host may have listed
/// this hash too, and sent what he liked.
bool IsStored(const std::string& file, const std::string& hash) { return !hash.empty() && BundleHash(file) == hash; }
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
    // Checked before anything is deleted or downloaded, as this result decides whether the game
    // may start when no manifest comes.
    const bool isStoreGood = CheckLocalStore();
    Routine manifest = LoadRemoteManifest();
    co_await manifest;

    if (!m_remoteBundles)
    {
        m_isDone = isStoreGood;
        if (!m_isDone)
            GameData::CriticalError("Can't download game assets.");
        co_return;
    }
    RemoveDropped();
    for (const Bundleinfo& bundle : *m_remoteBundles)
    {
        const std::string file = FileOf(bundle.bundleName);
        // The limit on bytes covers all bundles together, so those that need no download are added
        // here.
        if (IsStored(file, bundle.hash))
            m_storedBytes += int64_t(fs::file_size(file));
        else
            Download(bundle, file);
    }
    const std::string manifestFile = FileOf(bundlePlatform);
    if (!isStoreGood || !IsStored(manifestFile, BundleHash(RemoteManifestFile())))
        DownloadManifestsLast(manifestFile);
    BeginDownloads();
}

/// Deletes what the server no longer lists, also what interrupted runs have left.
void AssetBundleDownloader::RemoveDropped()
{
    // Both manifest files are named here because the loop below adds only the bundles, and they
    // would be deleted otherwise.
    std::set<fs::path> listed{FileOf(bundlePlatform), FileOf(bundlePlatform) + ".json"};
    for (const Bundleinfo& bundle : *m_remoteBundles)
        listed.insert(FileOf(bundle.bundleName));
    std::set<fs::path, std::greater<>> stored;   // what a folder holds comes before it
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(m_basePath))
        stored.insert(entry.path());
    // A folder that still holds a listed bundle can't be removed; with the error code this does
    // not throw.
    std::error_code isFullFolder;
    for (const fs::path& path : stored)
        if (!listed.contains(path))
            fs::remove(path, isFullFolder);
}

/// Returns whether the game can start without a server.
bool AssetBundleDownloader::CheckLocalStore() const
{
    std::string file = FileOf(bundlePlatform);
    Ref<AssetBundleManifest> manifest = fs::exists(file) ? AssetBundleManifest::Read(Bundle::Open(file)) : nullptr;
    if (!manifest)
        return false;
    std::optional<Json> sizes = ReadSizes(file + ".json");
    if (!sizes)
        Log::Warning("JSON manifest does not exist. Skipping bundles size checking.");
    bool isGood = true;
    // The &= calls CheckBundle even after a failure, so the log names each bad bundle.
    for (const AssetBundleManifest::Entry& entry : manifest->Bundles())
        isGood &= CheckBundle(entry.name, entry.hash, sizes ? SizeOf(*sizes, entry.name) : 0);
    return isGood;
}

bool AssetBundleDownloader::CheckBundle(const std::string& name, const std::string& hash, int64_t size) const
{
    std::string file = FileOf(name);
    if (!fs::is_regular_file(file))
    {
        Log::Warning(Format("Local bundle does not exist: '{0}'", name));
        return false;
    }
    int64_t length = int64_t(fs::file_size(file));
    // Comparing lengths spares hashing the file: with a listed size of 4711, a file of 4000 bytes
    // fails here. A size of 0 is unknown and leaves the decision to the hash.
    if (size > 0 && length != size)
    {
        Log::Warning(Format("Loaded bundle size not equal required in JSON manifest: '{0}' ({1}), requred size: {2}",
            name, length, size));
        return false;
    }
    if (IsStored(file, hash))
        return true;
    Log::Warning(Format("Test load local bundle failed! '{0}'", name));
    return false;
}
}
