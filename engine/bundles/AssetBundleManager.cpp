/*
 * Turns requests for assets and scenes into queued operations and keeps the bundles they need. A
 * request resolves the bundle's name through the manifest, queues downloads for the bundle and its
 * dependencies, and then queues an operation for the content. StepFrame updates the queue and
 * files each finished download under loaded or errors. The content operations read both through
 * GetLoadedAssetBundle to learn whether they can begin. The source address has to be set before
 * Initialize, and Initialize has to finish before other loads.
 */
#include "engine/bundles/AssetBundleManager.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{
constexpr std::string_view logMark = "[AssetBundleManager] ";

// Shared by the static methods. The maps and the set use full bundle names as keys, with the
// variant included. A name in loading has its download in operations; when that ends, the name
// moves to loaded or errors.
struct State
{
    AssetBundleManager::LogMode logMode = AssetBundleManager::LogMode::JustErrors;
    std::string baseUrl;
    Ref<AssetBundleManager> manager;
    Ref<AssetBundleManifest> manifest;
    std::vector<std::string> activeVariants;
    std::map<std::string, Ref<LoadedAssetBundle>> loaded;
    std::map<std::string, std::vector<std::string>> dependencies;   // with their variants chosen
    std::map<std::string, std::string> errors;
    std::set<std::string> loading;
    std::vector<Ref<AssetBundleLoadOperation>> operations;
};
Global<State> state;

void Info(const std::string& text)
{
    if (state->logMode == AssetBundleManager::LogMode::All)
        Log::Info(std::string(logMark) + text);
}

std::string WithSlash(std::string path) { return path.ends_with('/') ? path : path + "/"; }

bool IsWebAddress(const std::string& address)
{
    return address.starts_with("http://") || address.starts_with("https://");
}
}

void AssetBundleManager::SetLogMode(LogMode mode) { state->logMode = mode; }

void AssetBundleManager::SetSourceAssetBundleURL(std::string path)
{
    const bool hasDriveLetter = path.size() > 1 && path[1] == ':';
    SetSourceAssetBundleAbsolteDirectory(path.starts_with('/') || hasDriveLetter ? "file://" + path : path);
}

void AssetBundleManager::SetSourceAssetBundleAbsolteDirectory(std::string path)
{
    state->baseUrl = WithSlash(std::move(path)) + bundlePlatform + "/";
}

const std::string& AssetBundleManager::BaseDownloadingURL() { return state->baseUrl; }

void AssetBundleManager::SetActiveVariants(std::vector<std::string> variants)
{
    state->activeVariants = std::move(variants);
}

AssetBundleManager& AssetBundleManager::Instance()
{
    if (!state->manager)
    {
        SceneObject& object = MakeObject("AssetBundleManager");
        // The queue advances only through this component's StepFrame, so the object has to outlive
        // the scene in which the first load was started.
        object.StayAcrossScenes();
        state->manager = Ref<AssetBundleManager>(object.Add<AssetBundleManager>());
    }
    return *state->manager;
}

Ref<AssetBundleManifest> AssetBundleManager::AssetBundleManifestObject() { return state->manifest; }

void AssetBundleManager::SetManifest(const Ref<AssetBundleManifest>& manifest) { state->manifest = manifest; }

template<class Operation> Ref<Operation> AssetBundleManager::Start(const Ref<Operation>& operation)
{
    // Makes sure that the component exists, since nothing would update the queue without it.
    Instance();
    state->operations.push_back(operation);
    return operation;
}

Ref<AssetBundleLoadOperation> AssetBundleManager::Initialize()
{
    // The manifest's bundle has the platform's name. It can't go through LoadAssetBundle, which
    // refuses to work without a manifest. It has no list of dependencies, so its operation waits
    // for this bundle alone.
    BeginLoading(bundlePlatform);
    return Start(New<AssetBundleLoadManifestOperation>(bundlePlatform));
}

Ref<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(
    const std::string& bundle, const std::string& asset)
{
    // RequestBundle runs before Start, so the downloads it adds stand ahead of this operation in
    // the queue. For an unknown bundle the name is empty, and the operation ends with an error at
    // its first update.
    return Start(New<AssetBundleLoadAssetOperationFull>(RequestBundle(bundle, asset), asset));
}

Ref<AssetBundleLoadLevelOperation> AssetBundleManager::LoadLevelAsync(
    const std::string& bundle, const std::string& level, bool isAdditive)
{
    return Start(New<AssetBundleLoadLevelOperation>(RequestBundle(bundle, level), level, isAdditive));
}

void AssetBundleManager::UnloadAssets(const std::string& bundle)
{
    // The name is not resolved here: a variant is found only by its full name, such as "cars.hd".
    auto found = state->loaded.find(bundle);
    if (found == state->loaded.end())
        return;
    found->second->assetBundle->UnloadAssets();
    found->second->Unloaded();
}

/// Starts loading the bundle that a name resolves to, and returns its full name.
std::string AssetBundleManager::RequestBundle(const std::string& bundle, const std::string& content)
{
    const std::string found = FindAssetBundle(bundle);
    Info("Loading " + content + " from " + found + " bundle");
    const std::string name = RemapVariantName(found);
    LoadAssetBundle(name);
    return name;
}

/// Returns the preferred variant of the bundle, or the name itself when it has no variants.
std::string AssetBundleManager::RemapVariantName(const std::string& name)
{
    if (!state->manifest)
        return name;
    const std::vector<std::string>& active = state->activeVariants;
    const std::string prefix = name.substr(0, name.find('.')) + ".";
    std::string best = name;
    // SIZE_MAX means that no variant was seen, in which case the name is returned unchanged. This
    // differs from active.size(), the rank of a variant that is not in the active list.
    size_t bestRank = SIZE_MAX;
    for (const AssetBundleManifest::Entry& entry : state->manifest->Bundles())
    {
        if (!entry.name.starts_with(prefix))
            continue;
        // With the active variants "sd", "hd", the bundle "cars.sd" has rank 0 and "cars.hd" has
        // rank 1, so "cars.sd" wins. Variants outside the list all rank active.size(), and the
        // first of them in the manifest is kept.
        const size_t rank = std::ranges::find(active, entry.name.substr(prefix.size())) - active.begin();
        if (rank < bestRank)
        {
            best = entry.name;
            bestRank = rank;
        }
    }
    if (bestRank == active.size() && state->logMode == LogMode::All)
        Log::Warning(std::string(logMark) +
            "Ambigious asset bundle variant chosen because there was no matching active variant: " + best);
    return best;
}

/// Returns the bundle of this name, or else the first whose name continues with "_". Empty when there is none.
std::string AssetBundleManager::FindAssetBundle(const std::string& name)
{
    // An exact match wins wherever it stands in the manifest, because "cars" sorts before any
    // "cars_...". Among longer names the smallest in sort order wins: "cars_a" before "cars_b".
    std::string best;
    if (state->manifest)
        for (const AssetBundleManifest::Entry& entry : state->manifest->Bundles())
            if (entry.name == name || (entry.name.starts_with(name + "_") && (best.empty() || entry.name < best)))
                best = entry.name;
    if (best.empty())
        Log::Error("No assets bundle found with name '" + name + "'");
    return best;
}

void AssetBundleManager::LoadAssetBundle(const std::string& name)
{
    if (!state->manifest)
        return Log::Error(
            std::string(logMark) + "Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
    BeginLoading(name);
    // The dependencies are resolved at the first request for a bundle and then kept. Active
    // variants that are set later don't change this list.
    const auto [dependencies, isFirstRequest] = state->dependencies.try_emplace(name);
    if (isFirstRequest)
        for (const std::string& dependency : state->manifest->AllDependencies(name))
            dependencies->second.push_back(RemapVariantName(dependency));
    // A repeated request starts only the dependencies that have failed, to give them another try.
    // The others are already loading or loaded.
    for (const std::string& dependency : dependencies->second)
        if (isFirstRequest || state->errors.contains(dependency))
            BeginLoading(dependency);
}

/// Clears an earlier error, so that a repaired bundle can be loaded.
void AssetBundleManager::BeginLoading(const std::string& name)
{
    Info("Loading Asset Bundle " + name);
    if (auto loaded = state->loaded.find(name); loaded != state->loaded.end())
        ++loaded->second->referencedCount;
    // This keeps a bundle from being queued twice. An empty name comes from a search that found
    // nothing.
    if (state->loaded.contains(name) || state->loading.contains(name) || name.empty())
        return;
    // An old error has to go before the new try, or GetLoadedAssetBundle would go on reporting it
    // and waiting operations would fail at once.
    state->errors.erase(name);

    std::string address = state->baseUrl + name;
    if (address.starts_with("file://"))
        address.erase(0, 7);
    Ref<AssetBundleDownloadOperation> operation;
    if (IsWebAddress(address))
    {
        // The hash lets the download be cached. While there is no manifest, as during the first
        // Initialize, it is empty and the bundle is requested anew.
        const AssetBundleManifest::Entry* entry = state->manifest ? state->manifest->Find(name) : nullptr;
        operation = New<AssetBundleDownloadWebRequestOperation>(name, address, entry ? entry->hash : "");
    }
    else if (address.find("://") == std::string::npos)
        operation = New<AssetBundleDownloadFileOperation>(name, address);
    else
    {
        // No operation is queued for such an address. The content operation finds this error at
        // its next update.
        state->errors[name] = "the bundle " + name + " can't be loaded from this kind of address: " + address;
        return;
    }
    state->loading.insert(name);
    state->operations.push_back(operation);
}

AssetBundleManager::Loaded AssetBundleManager::GetLoadedAssetBundle(const std::string& name)
{
    if (name.empty())
        return {{}, "there is no such bundle"};
    auto dependencies = state->dependencies.find(name);
    // A copy, since the bundle itself is added to it below and must not enter the stored list.
    std::vector<std::string> needed =
        dependencies != state->dependencies.end() ? dependencies->second : std::vector<std::string>();
    needed.push_back(name);
    // Errors are checked first, so one failed dependency ends the wait even while others are still
    // loading.
    for (const std::string& bundle : needed)
        if (auto error = state->errors.find(bundle); error != state->errors.end())
            return {{}, error->second};
    bool isWhole =
        std::ranges::all_of(needed, [](const std::string& bundle) { return state->loaded.contains(bundle); });
    // The lookup with [] runs only when the bundle is present, so it can't add an empty entry.
    return {isWhole ? state->loaded[name] : nullptr, ""};
}

void AssetBundleManager::StepFrame()
{
    for (size_t i = 0; i < state->operations.size();)
    {
        // This reference keeps the operation alive after it is erased from the queue, as its
        // result is read below.
        Ref<AssetBundleLoadOperation> operation = state->operations[i];
        if (operation->Update())
        {
            ++i;
            continue;
        }
        // The next operation moves into this place, so i stays. Results are filed at once, so a
        // content operation further back in the queue can begin in the same frame.
        state->operations.erase(state->operations.begin() + i);
        if (auto download = operation.As<AssetBundleDownloadOperation>())
        {
            // Done after a failure too, since a name left in loading would block each later try.
            state->loading.erase(download->assetBundleName);
            if (download->error.empty())
                state->loaded[download->assetBundleName] = New<LoadedAssetBundle>(download->assetBundle);
            else
                state->errors[download->assetBundleName] = Format("Failed downloading bundle {0} from {1}: {2}",
                    download->assetBundleName, download->GetSourceURL(), download->error);
        }
    }
}

namespace
{
// The parameters are taken by value because the routine goes on after its caller has returned.
// When the answer is no longer wanted, only the waiting ends; the operation itself stays in the
// queue.
Routine Wait(Ref<AssetBundleLoadOperation> operation, std::function<bool()> isWanted, std::function<void()> action)
{
    // IsDone is asked, not the queue: a content operation leaves the queue once it has begun,
    // which can be before its asset is there.
    while (!operation->IsDone() && isWanted())
        co_await NextFrame();
    if (isWanted())
        action();
}
}

void AssetBundleManager::WhenDone(
    const Ref<AssetBundleLoadOperation>& operation, std::function<bool()> isWanted, std::function<void()> action)
{
    Instance().RunRoutine(Wait(operation, std::move(isWanted), std::move(action)));
}
}
